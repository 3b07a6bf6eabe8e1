/*
 * Declares the requests for listing, creating and removing characters and for adding a slot.
 * Removal names a character by its slot alone, so a wrong slot number means another character.
 */
#pragma once

#include <string>

namespace game {

inline constexpr const char* KEY_GET_USER_CHARACTERS = "getUserCharacters";
inline constexpr const char* KEY_CREATE_CHARACTER = "createCharacter";
inline constexpr const char* KEY_REMOVE_CHARACTER = "removeCharacter";
inline constexpr const char* KEY_ADD_CHARACTER_SLOT = "addCharacterSlot";

namespace request {

void getUserCharacters(int page);
void createCharacter(int slotNo, const std::string& cName, int jNo);
void removeCharacter(int slotNo);
void addCharacterSlot(int page);

}  // namespace request

}  // namespace game
