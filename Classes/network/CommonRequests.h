#pragma once

#include <string>

namespace game {

struct CommonRequests {
    static void updateSocketForReconnect();
    static void sendChatMsg(const std::string& msg, const std::string& msgType);
    static void enterGame(const std::string& st);
    static void getNoticeList();
    static void recommenderWrite(const std::string& userCode, int isCancel);
    static void getInvenList();
    static void autoCleanInven();
    static void addInvenSlot();
    static void getItemInfo(int rNo, int iNo, const std::string& type);
    static void getItemInfo(int rNo, int iNo, const std::string& type, int slotNo);
    static void useConsumeItem(int rNo);
    static void materialExchange(int iNo, int rNo);
    static void equipExchange(int rNo, int targetRNo);
    static void getFavList(int type);
    static void addFavCharacter(int favCNo, const std::string& favCName);
    static void deleteFavCharacter(int favCNo, const std::string& favCName);
    static void addBlackCharacter(int blackCNo, const std::string& blackCName);
    static void deleteBlackCharacter(int blackCNo, const std::string& blackCName);
    static void pushOnOff(const std::string& type);
    static void getRecommendInfo();
    static void shareCode();
    static void getFreeDiamondInfo();
    static void receiveFreeDiamond(int pNo);
    static void getQuestInfo();
    static void receiveQuestItem();
    static void endTutorial();
};

}  // namespace game
