/*
 * Sends the requests of the "gamble" group: the gamble items, the devil cube and the deal of the
 * devil. The three gamble item requests add the player's own job number, so callers never pass it.
 */
#include "network/GambleRequests.h"

#include "model/Me.h"
#include "network/Request.h"

namespace game {

namespace request {

void getGambleItemList(int gambleNo) {
    ask("gamble", KEY_GET_GAMBLE_ITEM_LIST, {{"jNo", myJobNo()}, {"gambleNo", gambleNo}});
}

void refreshGambleItem(int gambleNo) {
    trade("gamble", KEY_REFRESH_GAMBLE_ITEM, {{"jNo", myJobNo()}, {"gambleNo", gambleNo}});
}

// Job and level are both read at the moment of the call, so the purchase carries the player's
// present level.
void buyGambleItem(int rNo) {
    trade("gamble", KEY_BUY_GAMBLE_ITEM, {{"jNo", myJobNo()}, {"rNo", rNo}, {"cLv", myLevel()}});
}

void getDevilCubeList() {
    ask("gamble", KEY_GET_DEVIL_CUBE_LIST);
}

void getPriceDevilCube(int rNo) {
    ask("gamble", KEY_GET_PRICE_DEVIL_CUBE, {{"rNo", rNo}});
}

void registerDevilCube(int rNo) {
    trade("gamble", KEY_REGISTER_DEVIL_CUBE, {{"rNo", rNo}});
}

void takeoutDevilCube(int rNo) {
    ask("gamble", KEY_TAKEOUT_DEVIL_CUBE, {{"rNo", rNo}});
}

void getDevilItemInfo(int rNo) {
    ask("gamble", KEY_GET_DEVIL_ITEM_INFO, {{"rNo", rNo}});
}

void getDealOfDevilList() {
    ask("gamble", KEY_GET_DEAL_OF_DEVIL_LIST);
}

// The currency goes out under "type", in the form getSmallName gives.
void dealOfDevil(int phaseNo, Currency currency) {
    trade("gamble", KEY_DEAL_OF_DEVIL, {{"phaseNo", phaseNo}, {"type", getSmallName(currency)}});
}

}  // namespace request
}  // namespace game
