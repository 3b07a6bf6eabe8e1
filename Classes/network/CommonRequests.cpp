#include "network/CommonRequests.h"

#include "constants/RequestKeys.h"
#include "engine/storage/Settings.h"
#include "network/Request.h"

namespace game {

void CommonRequests::updateSocketForReconnect() {
    tell("common", KEY_UPDATE_SOCKET_FOR_RECONNECT, {{"st", Settings::getInstance()->getText("st")}});
}

void CommonRequests::sendChatMsg(const std::string& msg, const std::string& msgType) {
    tell("common", KEY_CHAT_MSG, {{"msg", withoutTerminator(msg)}, {"msgType", msgType}});
}

void CommonRequests::enterGame(const std::string& st) {
    askAsAccount("common", KEY_ENTER_GAME, {{"st", st}});
}

void CommonRequests::getNoticeList() {
    askAsAccount("common", KEY_GET_NOTICE_LIST);
}

void CommonRequests::recommenderWrite(const std::string& userCode, int isCancel) {
    const ValueMap parameters = isCancel ? ValueMap{{"isCancel", isCancel}} : ValueMap{{"userCode", userCode}};
    askAsAccount("common", KEY_RECOMMENDER_WRITE, parameters);
}

void CommonRequests::getInvenList() {
    ask("common", KEY_GET_INVEN_LIST);
}

void CommonRequests::autoCleanInven() {
    ask("common", KEY_AUTO_CLEAN_INVEN);
}

void CommonRequests::addInvenSlot() {
    ask("common", KEY_ADD_INVEN_SLOT);
}

void CommonRequests::getItemInfo(int rNo, int iNo, const std::string& type) {
    ask("common", KEY_GET_ITEM_INFO, {{"rNo", rNo}, {"iNo", iNo}, {"type", type}});
}

void CommonRequests::getItemInfo(int rNo, int iNo, const std::string& type, int slotNo) {
    ask("common", KEY_GET_ITEM_INFO, {{"rNo", rNo}, {"iNo", iNo}, {"type", type}, {"slotNo", slotNo}});
}

void CommonRequests::useConsumeItem(int rNo) {
    ask("common", KEY_USE_CONSUME_ITEM, {{"rNo", rNo}});
}

void CommonRequests::materialExchange(int iNo, int rNo) {
    ask("common", KEY_MATERIAL_EXCHANGE, {{"iNo", iNo}, {"rNo", rNo}});
}

void CommonRequests::equipExchange(int rNo, int targetRNo) {
    ask("common", KEY_EQUIP_EXCHANGE, {{"rNo", rNo}, {"targetRNo", targetRNo}});
}

void CommonRequests::getFavList(int type) {
    ask("common", KEY_GET_FAV_LIST, {{"type", type}});
}

void CommonRequests::addFavCharacter(int favCNo, const std::string& favCName) {
    ask("common", KEY_ADD_FAV_CHARACTER, {{"favCNo", favCNo}, {"favCName", favCName}});
}

void CommonRequests::deleteFavCharacter(int favCNo, const std::string& favCName) {
    ask("common", KEY_DELETE_FAV_CHARACTER, {{"favCNo", favCNo}, {"favCName", favCName}});
}

void CommonRequests::addBlackCharacter(int blackCNo, const std::string& blackCName) {
    ask("common", KEY_ADD_BLACK_CHARACTER, {{"blackCNo", blackCNo}, {"blackCName", blackCName}});
}

void CommonRequests::deleteBlackCharacter(int blackCNo, const std::string& blackCName) {
    ask("common", KEY_DELETE_BLACK_CHARACTER, {{"blackCNo", blackCNo}, {"blackCName", blackCName}});
}

void CommonRequests::pushOnOff(const std::string& type) {
    ask("common", KEY_PUSH_ON_OFF, {{"type", type}});
}

void CommonRequests::getRecommendInfo() {
    ask("common", KEY_GET_RECOMMEND_INFO);
}

void CommonRequests::shareCode() {
    ask("common", KEY_SHARE_CODE);
}

void CommonRequests::getFreeDiamondInfo() {
    ask("common", KEY_GET_FREE_DIAMOND_INFO);
}

void CommonRequests::receiveFreeDiamond(int pNo) {
    ask("common", KEY_RECEIVE_FREE_DIAMOND, {{"pNo", pNo}});
}

void CommonRequests::getQuestInfo() {
    ask("common", KEY_GET_QUEST_INFO);
}

void CommonRequests::receiveQuestItem() {
    ask("common", KEY_RECEIVE_QUEST_ITEM);
}

void CommonRequests::endTutorial() {
    ask("common", KEY_END_TUTORIAL);
}

}  // namespace game
