#include "network/BattleRequests.h"

#include "battle/model/BattleManager.h"
#include "constants/RequestKeys.h"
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

void battleDataLoading(ValueList userList) {
    tellInBattle("battle", KEY_BATTLE_DATA_LOADING, {{"userList", std::move(userList)}});
}

void checkCharacterState(const std::string& unitType, int no) {
    if (const BattleData* battle = battleData())
        tellInBattle("battle", KEY_CHECK_CHARACTER_STATE,
                     {{"roomNo", battle->getRoomNo()}, {"unitType", unitType}, {"no", no}});
}

void exitBattleRoom(int isPenalty) {
    tellInBattle("battle", KEY_EXIT_BATTLE_ROOM, {{"isPenalty", isPenalty}});
}

void reqUpdateData() {
    if (const BattleData* battle = battleData())
        tellWithoutEnvelope("battleCommon", KEY_RUD, {{"roomNo", battle->getRoomNo()}, {"slotNo", battle->getMySlotNo()}});
}

void dungeonClear(int clearType) {
    if (const BattleData* battle = battleData())
        tellInBattle("battleCommon", KEY_DUNGEON_CLEAR,
                     {{"roomNo", battle->getRoomNo()}, {"clearTime", battle->getClearTime()}, {"clearType", clearType}});
}

void giveupOwner() {
    if (const BattleData* battle = battleData())
        tellInBattle("battleCommon", KEY_GIVEUP_OWNER, {{"roomNo", battle->getRoomNo()}});
}

void battleDisconnectAlert() {
    tellInBattle("battleCommon", KEY_BATTLE_DISCONNECT_ALERT);
}

}  // namespace request
}  // namespace game
