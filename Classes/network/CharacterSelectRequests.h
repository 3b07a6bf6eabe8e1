#pragma once

#include <string>

namespace game {

namespace request {

void getUserCharacters(int page);
void createCharacter(int slotNo, const std::string& cName, int jNo);
void removeCharacter(int slotNo);
void addCharacterSlot(int page);

}  // namespace request

}  // namespace game
