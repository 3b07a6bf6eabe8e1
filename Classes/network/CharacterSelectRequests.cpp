/*
 * Sends the requests for managing an account's characters under "characterSelect". The two that
 * name a page go through askAsAccountWithWallet, the two that name a slot through askAsAccount.
 */
#include "network/CharacterSelectRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void getUserCharacters(int page) {
    askAsAccountWithWallet("characterSelect", KEY_GET_USER_CHARACTERS, {{"page", page}});
}

void createCharacter(int slotNo, const std::string& cName, int jNo) {
    askAsAccount("characterSelect", KEY_CREATE_CHARACTER, {{"slotNo", slotNo}, {"cName", cName}, {"jNo", jNo}});
}

void removeCharacter(int slotNo) {
    askAsAccount("characterSelect", KEY_REMOVE_CHARACTER, {{"slotNo", slotNo}});
}

void addCharacterSlot(int page) {
    askAsAccountWithWallet("characterSelect", KEY_ADD_CHARACTER_SLOT, {{"page", page}});
}

}  // namespace request
}  // namespace game
