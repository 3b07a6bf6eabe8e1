#include "network/BattleRequests.h"

#include "battle/model/BattleManager.h"
#include "constants/RequestKeys.h"
#include "network/Request.h"

namespace game {

void BattleRequests::enterBattle(const std::string& st) {
    tellInBattle("battle", KEY_ENTER_BATTLE, {{"st", st}});
}

void BattleRequests::createTutorialRoom() {
    tellInBattle("battle", KEY_CREATE_TUTORIAL_ROOM);
}

void BattleRequests::getBattleDetail(int roomNo) {
    tellInBattle("battle", KEY_GET_BATTLE_DETAIL, {{"roomNo", roomNo}});
}

void BattleRequests::requestBattleDetail(int roomNo, int reqSlotNo) {
    tellInBattle("battle", KEY_REQUEST_BATTLE_DETAIL, {{"roomNo", roomNo}, {"reqSlotNo", reqSlotNo}});
}

void BattleRequests::battleDataLoading(ValueList userList) {
    tellInBattle("battle", KEY_BATTLE_DATA_LOADING, {{"userList", std::move(userList)}});
}

void BattleRequests::checkCharacterState(const std::string& unitType, int no) {
    if (const BattleData* battle = battleData())
        tellInBattle("battle", KEY_CHECK_CHARACTER_STATE,
                     {{"roomNo", battle->getRoomNo()}, {"unitType", unitType}, {"no", no}});
}

void BattleRequests::exitBattleRoom(int isPenalty) {
    tellInBattle("battle", KEY_EXIT_BATTLE_ROOM, {{"isPenalty", isPenalty}});
}

void BattleRequests::reqUpdateData() {
    if (const BattleData* battle = battleData())
        tellWithoutEnvelope("battleCommon", KEY_RUD, {{"roomNo", battle->getRoomNo()}, {"slotNo", battle->getMySlotNo()}});
}

void BattleRequests::dungeonClear(int clearType) {
    if (const BattleData* battle = battleData())
        tellInBattle("battleCommon", KEY_DUNGEON_CLEAR,
                     {{"roomNo", battle->getRoomNo()}, {"clearTime", battle->getClearTime()}, {"clearType", clearType}});
}

void BattleRequests::giveupOwner() {
    if (const BattleData* battle = battleData())
        tellInBattle("battleCommon", KEY_GIVEUP_OWNER, {{"roomNo", battle->getRoomNo()}});
}

void BattleRequests::battleDisconnectAlert() {
    tellInBattle("battleCommon", KEY_BATTLE_DISCONNECT_ALERT);
}

}  // namespace game
