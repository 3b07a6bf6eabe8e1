#pragma once

#include <string>

namespace game {

struct CharacterSelectRequests {
    static void getUserCharacters(int page);
    static void createCharacter(int slotNo, const std::string& cName, int jNo);
    static void removeCharacter(int slotNo);
    static void addCharacterSlot(int page);
};

}  // namespace game
