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

namespace request {

void checkQuickRoom(int result, int roomNo, int targetUserNo);
void getChannelInfoList();
void enterDungeonLobby(int channelNo);
void exitDungeonLobby();
void getRoomInfoList(const std::string& difficulty, int chapter, int dNo);
void createRoom(const RoomOptions& room);
void enterRoom(int channelNo, int roomNo);
void quickEnterRoom(int channelNo, const std::string& roomName, const std::string& difficulty, int chapter, int dNo,
                    int reqCnt);
void updateQuickEnter(int isQuick, int roomNo);
void exitRoom();
void getUserAndSlotInfoList(int channelNo, int roomNo);
void editSlotLockState(int channelNo, int roomNo, int slotNo, int lockState);
void editDungeonInRoom(int channelNo, int roomNo, const std::string& difficulty, int chapter, int dNo);
void editRoomName(int channelNo, int roomNo, const std::string& roomName);
void inputReadyBtn(int channelNo, int roomNo);
void inputStartBattleBtn(int channelNo, int roomNo);
void checkBattleStartCount(int channelNo, int roomNo, int count);
void throwOutOtherUser(int throwOutUserNo);
void inviteCharacter(int channelNo, int roomNo, int inviteUserNo, int inviteCNo, int slotNo);
void inviteCount(int roomNo);
void getInviteList();
void checkArenaTicket();
void getRoomInfo();
void finishBattle();
void getBattleResult(int clearNo);
void getAltarResult(int clearNo);
void getBattleReward(int clearNo);
void getBattleRewardList(int clearNo);
void getBattleRewardInvenList(int clearNo);
void getBattleRewardItem(int rewardNo);

}  // namespace request

}  // namespace game
