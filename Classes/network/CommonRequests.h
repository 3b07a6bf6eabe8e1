#pragma once

#include <string>

namespace game {

namespace request {

void updateSocketForReconnect();
void sendChatMsg(const std::string& msg, const std::string& msgType);
void enterGame(const std::string& st);
void getNoticeList();
void recommenderWrite(const std::string& userCode, int isCancel);
void getInvenList();
void autoCleanInven();
void addInvenSlot();
void getItemInfo(int rNo, int iNo, const std::string& type);
void getItemInfo(int rNo, int iNo, const std::string& type, int slotNo);
void useConsumeItem(int rNo);
void materialExchange(int iNo, int rNo);
void equipExchange(int rNo, int targetRNo);
void getFavList(int type);
void addFavCharacter(int favCNo, const std::string& favCName);
void deleteFavCharacter(int favCNo, const std::string& favCName);
void addBlackCharacter(int blackCNo, const std::string& blackCName);
void deleteBlackCharacter(int blackCNo, const std::string& blackCName);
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
