#include "network/GambleRequests.h"

#include "constants/RequestKeys.h"
#include "core/Me.h"
#include "network/Request.h"

namespace game {

void GambleRequests::getGambleItemList(int gambleNo) {
    ask("gamble", KEY_GET_GAMBLE_ITEM_LIST, {{"jNo", myJobNo()}, {"gambleNo", gambleNo}});
}

void GambleRequests::refreshGambleItem(int gambleNo) {
    ask("gamble", KEY_REFRESH_GAMBLE_ITEM, {{"jNo", myJobNo()}, {"gambleNo", gambleNo}});
}

void GambleRequests::buyGambleItem(int rNo) {
    ask("gamble", KEY_BUY_GAMBLE_ITEM, {{"jNo", myJobNo()}, {"rNo", rNo}, {"cLv", myLevel()}});
}

void GambleRequests::getDevilCubeList() {
    ask("gamble", KEY_GET_DEVIL_CUBE_LIST);
}

void GambleRequests::getPriceDevilCube(int rNo) {
    ask("gamble", KEY_GET_PRICE_DEVIL_CUBE, {{"rNo", rNo}});
}

void GambleRequests::registerDevilCube(int rNo) {
    ask("gamble", KEY_REGISTER_DEVIL_CUBE, {{"rNo", rNo}});
}

void GambleRequests::takeoutDevilCube(int rNo) {
    ask("gamble", KEY_TAKEOUT_DEVIL_CUBE, {{"rNo", rNo}});
}

void GambleRequests::getDevilItemInfo(int rNo) {
    ask("gamble", KEY_GET_DEVIL_ITEM_INFO, {{"rNo", rNo}});
}

void GambleRequests::getDealOfDevilList() {
    ask("gamble", KEY_GET_DEAL_OF_DEVIL_LIST);
}

void GambleRequests::dealOfDevil(int phaseNo, const std::string& type) {
    ask("gamble", KEY_DEAL_OF_DEVIL, {{"phaseNo", phaseNo}, {"type", type}});
}

}  // namespace game
