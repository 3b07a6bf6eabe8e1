/*
 * Declares the requests of general use and their keys: entering and reconnecting, chat, inventory,
 * exchanges, the favourite and black lists, free diamonds, quests and the tutorial. The functions
 * return nothing, and several take two or more ints in a row, so the order of the arguments is the
 * caller's to watch.
 */
#pragma once

#include <string>

namespace game {

inline constexpr const char* KEY_ENTER_GAME = "enterGame";
inline constexpr const char* KEY_UPDATE_SOCKET_FOR_RECONNECT = "updateSocketForReconnect";
inline constexpr const char* KEY_GET_NOTICE_LIST = "getNoticeList";
inline constexpr const char* KEY_GET_FAV_LIST = "getFavList";
inline constexpr const char* KEY_ADD_FAV_CHARACTER = "addFavCharacter";
inline constexpr const char* KEY_DELETE_FAV_CHARACTER = "deleteFavCharacter";
inline constexpr const char* KEY_DELETE_BLACK_CHARACTER = "deleteBlackCharacter";
// Sent by sendChatMsg, whose name the text doesn't follow.
inline constexpr const char* KEY_CHAT_MSG = "chatMsg";
inline constexpr const char* KEY_GET_INVEN_LIST = "getInvenList";
inline constexpr const char* KEY_AUTO_CLEAN_INVEN = "autoCleanInven";
inline constexpr const char* KEY_GET_RECOMMEND_INFO = "getRecommendInfo";
inline constexpr const char* KEY_SHARE_CODE = "shareCode";
inline constexpr const char* KEY_GET_FREE_DIAMOND_INFO = "getFreeDiamondInfo";
inline constexpr const char* KEY_RECEIVE_FREE_DIAMOND = "receiveFreeDiamond";
inline constexpr const char* KEY_GET_QUEST_INFO = "getQuestInfo";
inline constexpr const char* KEY_RECEIVE_QUEST_ITEM = "receiveQuestItem";
inline constexpr const char* KEY_PUSH_ON_OFF = "pushOnOff";
inline constexpr const char* KEY_ADD_INVEN_SLOT = "addInvenSlot";
inline constexpr const char* KEY_GET_ITEM_INFO = "getItemInfo";
inline constexpr const char* KEY_USE_CONSUME_ITEM = "useConsumeItem";
inline constexpr const char* KEY_MATERIAL_EXCHANGE = "materialExchange";
inline constexpr const char* KEY_EQUIP_EXCHANGE = "equipExchange";
inline constexpr const char* KEY_RECOMMENDER_WRITE = "recommenderWrite";
inline constexpr const char* KEY_ADD_BLACK_CHARACTER = "addBlackCharacter";
inline constexpr const char* KEY_END_TUTORIAL = "endTutorial";

namespace request {

void updateSocketForReconnect();
void sendChatMsg(const std::string& msg, const std::string& msgType);
void enterGame(const std::string& st);
void getNoticeList();
// Pass 0 as isCancel to send the code; with any other value userCode is ignored and may be empty.
void recommenderWrite(const std::string& userCode, int isCancel);
void getInvenList();
void autoCleanInven();
void addInvenSlot();
void getItemInfo(int rNo, int iNo, const std::string& type);
void getItemInfo(int rNo, int iNo, const std::string& type, int slotNo);
void useConsumeItem(int rNo);
// Takes iNo first and then rNo, the reverse of getItemInfo; both are ints, so a swap compiles
// unnoticed.
void materialExchange(int iNo, int rNo);
void equipExchange(int rNo, int targetRNo);
void getFavList(int type);
void addFavCharacter(int favCNo, const std::string& favCName);
// Takes number and name alike, as adding does; the two go out together and aren't checked against
// each other here.
void deleteFavCharacter(int favCNo, const std::string& favCName);
void addBlackCharacter(int blackCNo, const std::string& blackCName);
void deleteBlackCharacter(int blackCNo, const std::string& blackCName);
// Sends the type but no on or off state, so a caller can't say here which of the two it wants.
void pushOnOff(const std::string& type);
void getRecommendInfo();
void shareCode();
void getFreeDiamondInfo();
void receiveFreeDiamond(int pNo);
void getQuestInfo();
void receiveQuestItem();
void endTutorial();

}  // namespace request

}  // namespace game
