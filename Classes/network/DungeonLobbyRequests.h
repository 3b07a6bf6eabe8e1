#pragma once

#include <string>

namespace game {

// What the owner of a new room chooses. An arena room has no other choices.
struct RoomOptions {
    int channelNo = 0;
    std::string roomName;
    std::string difficulty;
    int chapter = 0;
    int dNo = 0;
    int lockState = 0;
    bool isArena = false;
};

struct DungeonLobbyRequests {
    static void checkQuickRoom(int result, int roomNo, int targetUserNo);
    static void getChannelInfoList();
    static void enterDungeonLobby(int channelNo);
    static void exitDungeonLobby();
    static void getRoomInfoList(const std::string& difficulty, int chapter, int dNo);
    static void createRoom(const RoomOptions& room);
    static void enterRoom(int channelNo, int roomNo);
    static void quickEnterRoom(int channelNo, const std::string& roomName, const std::string& difficulty, int chapter,
                               int dNo, int reqCnt);
    static void updateQuickEnter(int isQuick, int roomNo);
    static void exitRoom();
    static void getUserAndSlotInfoList(int channelNo, int roomNo);
    static void editSlotLockState(int channelNo, int roomNo, int slotNo, int lockState);
    static void editDungeonInRoom(int channelNo, int roomNo, const std::string& difficulty, int chapter, int dNo);
    static void editRoomName(int channelNo, int roomNo, const std::string& roomName);
    static void inputReadyBtn(int channelNo, int roomNo);
    static void inputStartBattleBtn(int channelNo, int roomNo);
    static void checkBattleStartCount(int channelNo, int roomNo, int count);
    static void throwOutOtherUser(int throwOutUserNo);
    static void inviteCharacter(int channelNo, int roomNo, int inviteUserNo, int inviteCNo, int slotNo);
    static void inviteCount(int roomNo);
    static void getInviteList();
    static void checkArenaTicket();
    static void getRoomInfo();
    static void finishBattle();
    static void getBattleResult(int clearNo);
    static void getAltarResult(int clearNo);
    static void getBattleReward(int clearNo);
    static void getBattleRewardList(int clearNo);
    static void getBattleRewardInvenList(int clearNo);
    static void getBattleRewardItem(int rewardNo);
};

}  // namespace game
