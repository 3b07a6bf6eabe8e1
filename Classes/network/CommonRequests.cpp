/*
 * Sends a mix of requests, from entering the game to inventory, favourites and quests, all under
 * "common". They differ in their way out: reconnecting and chat go through tell, entering through
 * askAsAccountWithWallet, notices and the recommender through askAsAccount, adding an inventory
 * slot, using an item and taking free diamonds through trade, and the rest through ask.
 */
#include "network/CommonRequests.h"

#include "engine/storage/Settings.h"
#include "network/Request.h"

namespace game {

namespace request {

// Reads "st" from the settings at the moment of the call, so it must have been stored there
// before; enterGame sends the same name but takes the text from its caller.
void updateSocketForReconnect() {
    tell("common", KEY_UPDATE_SOCKET_FOR_RECONNECT, {{"st", Settings::getInstance()->getText("st")}});
}

// The message passes through withoutTerminator first, while the type goes out as given.
void sendChatMsg(const std::string& msg, const std::string& msgType) {
    tell("common", KEY_CHAT_MSG, {{"msg", withoutTerminator(msg)}, {"msgType", msgType}});
}

void enterGame(const std::string& st) {
    askAsAccountWithWallet("common", KEY_ENTER_GAME, {{"st", st}});
}

void getNoticeList() {
    askAsAccount("common", KEY_GET_NOTICE_LIST);
}

void recommenderWrite(const std::string& userCode, int isCancel) {
    // Either the flag or the code goes out, never both: with isCancel 1 the map holds isCancel
    // alone. ValueMap is written out in both branches because a bare braced list can't be an
    // operand of ?:.
    const ValueMap parameters = isCancel ? ValueMap{{"isCancel", isCancel}} : ValueMap{{"userCode", userCode}};
    askAsAccount("common", KEY_RECOMMENDER_WRITE, parameters);
}

void getInvenList() {
    ask("common", KEY_GET_INVEN_LIST);
}

void autoCleanInven() {
    ask("common", KEY_AUTO_CLEAN_INVEN);
}

void addInvenSlot() {
    trade("common", KEY_ADD_INVEN_SLOT);
}

void getItemInfo(int rNo, int iNo, const std::string& type) {
    ask("common", KEY_GET_ITEM_INFO, {{"rNo", rNo}, {"iNo", iNo}, {"type", type}});
}

// Adds slotNo under the same key; the shorter form leaves it out rather than sending a default.
void getItemInfo(int rNo, int iNo, const std::string& type, int slotNo) {
    ask("common", KEY_GET_ITEM_INFO, {{"rNo", rNo}, {"iNo", iNo}, {"type", type}, {"slotNo", slotNo}});
}

void useConsumeItem(int rNo) {
    trade("common", KEY_USE_CONSUME_ITEM, {{"rNo", rNo}});
}

void materialExchange(int iNo, int rNo) {
    ask("common", KEY_MATERIAL_EXCHANGE, {{"iNo", iNo}, {"rNo", rNo}});
}

void equipExchange(int rNo, int targetRNo) {
    ask("common", KEY_EQUIP_EXCHANGE, {{"rNo", rNo}, {"targetRNo", targetRNo}});
}

void getFavList(int type) {
    ask("common", KEY_GET_FAV_LIST, {{"type", type}});
}

void addFavCharacter(int favCNo, const std::string& favCName) {
    ask("common", KEY_ADD_FAV_CHARACTER, {{"favCNo", favCNo}, {"favCName", favCName}});
}

void deleteFavCharacter(int favCNo, const std::string& favCName) {
    ask("common", KEY_DELETE_FAV_CHARACTER, {{"favCNo", favCNo}, {"favCName", favCName}});
}

void addBlackCharacter(int blackCNo, const std::string& blackCName) {
    ask("common", KEY_ADD_BLACK_CHARACTER, {{"blackCNo", blackCNo}, {"blackCName", blackCName}});
}

void deleteBlackCharacter(int blackCNo, const std::string& blackCName) {
    ask("common", KEY_DELETE_BLACK_CHARACTER, {{"blackCNo", blackCNo}, {"blackCName", blackCName}});
}

void pushOnOff(const std::string& type) {
    ask("common", KEY_PUSH_ON_OFF, {{"type", type}});
}

void getRecommendInfo() {
    ask("common", KEY_GET_RECOMMEND_INFO);
}

void shareCode() {
    ask("common", KEY_SHARE_CODE);
}

void getFreeDiamondInfo() {
    ask("common", KEY_GET_FREE_DIAMOND_INFO);
}

void receiveFreeDiamond(int pNo) {
    trade("common", KEY_RECEIVE_FREE_DIAMOND, {{"pNo", pNo}});
}

void getQuestInfo() {
    ask("common", KEY_GET_QUEST_INFO);
}

void receiveQuestItem() {
    ask("common", KEY_RECEIVE_QUEST_ITEM);
}

void endTutorial() {
    ask("common", KEY_END_TUTORIAL);
}

}  // namespace request
}  // namespace game
