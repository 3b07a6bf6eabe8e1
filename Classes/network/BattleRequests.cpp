/*
 * Sends the battle's messages, the first seven under "battle" and the last four under
 * "battleCommon". All but one go through tellInBattle; reqUpdateData goes through
 * tellWithoutEnvelope instead. No room is remembered here, so each call that needs a room number
 * gets it from its caller.
 */
#include "network/BattleRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void enterBattle(const std::string& st) {
    tellInBattle("battle", KEY_ENTER_BATTLE, {{"st", st}});
}

void createTutorialRoom() {
    tellInBattle("battle", KEY_CREATE_TUTORIAL_ROOM);
}

void getBattleDetail(int roomNo) {
    tellInBattle("battle", KEY_GET_BATTLE_DETAIL, {{"roomNo", roomNo}});
}

void requestBattleDetail(int roomNo, int reqSlotNo) {
    tellInBattle("battle", KEY_REQUEST_BATTLE_DETAIL, {{"roomNo", roomNo}, {"reqSlotNo", reqSlotNo}});
}

// The list is taken by value and moved on, so a caller that is done with its own can pass it with
// std::move and spare a copy.
void battleDataLoading(ValueList userList) {
    tellInBattle("battle", KEY_BATTLE_DATA_LOADING, {{"userList", std::move(userList)}});
}

void checkCharacterState(int roomNo, const std::string& unitType, int no) {
    tellInBattle("battle", KEY_CHECK_CHARACTER_STATE, {{"roomNo", roomNo}, {"unitType", unitType}, {"no", no}});
}

// Names no room, unlike giveupOwner; the penalty is an int and goes out as the number given.
void exitBattleRoom(int isPenalty) {
    tellInBattle("battle", KEY_EXIT_BATTLE_ROOM, {{"isPenalty", isPenalty}});
}

void reqUpdateData(int roomNo, int slotNo) {
    tellWithoutEnvelope("battleCommon", KEY_RUD, {{"roomNo", roomNo}, {"slotNo", slotNo}});
}

void dungeonClear(int roomNo, int clearTime, int clearType) {
    tellInBattle("battleCommon", KEY_DUNGEON_CLEAR,
                 {{"roomNo", roomNo}, {"clearTime", clearTime}, {"clearType", clearType}});
}

void giveupOwner(int roomNo) {
    tellInBattle("battleCommon", KEY_GIVEUP_OWNER, {{"roomNo", roomNo}});
}

void battleDisconnectAlert() {
    tellInBattle("battleCommon", KEY_BATTLE_DISCONNECT_ALERT);
}

}  // namespace request
}  // namespace game
