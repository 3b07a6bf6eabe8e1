/*
 * Sends the dungeon lobby's messages to the server: channels, rooms, slots, invitations, battles
 * and their rewards. Each function packs its arguments under named parameters and passes them,
 * with the group "dungeonLobby" and a KEY_ constant, to ask, tell or trade. Nothing is kept
 * between calls and nothing is returned, so the channel and room numbers have to come from the
 * caller each time a message needs them. The one thing read from elsewhere is the player's job
 * skin.
 */
#include "network/DungeonLobbyRequests.h"

#include "model/Me.h"
#include "network/Request.h"

namespace game {

namespace request {

// Goes out through tell, unlike the other messages of this group. It carries the outcome and the
// user it concerns, so the caller must already know both.
void checkQuickRoom(int result, int roomNo, int targetUserNo) {
    tell("dungeonLobby", KEY_CHECK_QUICK_ROOM,
         {{"result", result}, {"roomNo", roomNo}, {"targetUserNo", targetUserNo}});
}

void getChannelInfoList() {
    ask("dungeonLobby", KEY_GET_CHANNEL_INFO_LIST);
}

void enterDungeonLobby(int channelNo) {
    ask("dungeonLobby", KEY_ENTER_DUNGEON_LOBBY, {{"channelNo", channelNo}});
}

void exitDungeonLobby() {
    ask("dungeonLobby", KEY_EXIT_DUNGEON_LOBBY);
}

void getRoomInfoList(const std::string& difficulty, int chapter, int dNo) {
    ask("dungeonLobby", KEY_GET_ROOM_INFO_LIST, {{"difficulty", difficulty}, {"chapter", chapter}, {"dNo", dNo}});
}

// Sends one of two quite different parameter sets under the same key, chosen by isArena alone.
void createRoom(const RoomOptions& room) {
    if (room.isArena) {
        // An arena room sends just the flag and the player's job skin. Whatever else the caller
        // filled in, such as a room name or chapter 3, is dropped here.
        ask("dungeonLobby", KEY_CREATE_ROOM, {{"isArena", 1}, {"jobSkinNo", myJobSkinNo()}});
        return;
    }
    // An ordinary room sends neither isArena nor jobSkinNo; the flag is left out rather than sent
    // as 0.
    ask("dungeonLobby", KEY_CREATE_ROOM,
        {{"channelNo", room.channelNo},
         {"roomName", room.roomName},
         {"difficulty", room.difficulty},
         {"chapter", room.chapter},
         {"dNo", room.dNo},
         {"lockState", room.lockState}});
}

// The job skin is read at the moment of the call, so a skin changed earlier is the one that goes
// out.
void enterRoom(int channelNo, int roomNo) {
    ask("dungeonLobby", KEY_ENTER_ROOM, {{"channelNo", channelNo}, {"roomNo", roomNo}, {"jobSkinNo", myJobSkinNo()}});
}

// Describes the wanted room instead of naming one by number. Here lockState is fixed at 1, while
// createRoom takes it from its caller.
void quickEnterRoom(int channelNo, const std::string& roomName, const std::string& difficulty, int chapter, int dNo,
                    int reqCnt) {
    ask("dungeonLobby", KEY_QUICK_ENTER_ROOM,
        {{"channelNo", channelNo},
         {"roomName", roomName},
         {"difficulty", difficulty},
         {"chapter", chapter},
         {"dNo", dNo},
         {"lockState", 1},
         {"reqCnt", reqCnt}});
}

// The flag is an int and goes out exactly as given.
void updateQuickEnter(int isQuick, int roomNo) {
    ask("dungeonLobby", KEY_UPDATE_QUICK_ENTER, {{"isQuick", isQuick}, {"roomNo", roomNo}});
}

void exitRoom() {
    ask("dungeonLobby", KEY_EXIT_ROOM);
}

void getUserAndSlotInfoList(int channelNo, int roomNo) {
    ask("dungeonLobby", KEY_GET_USER_AND_SLOT_INFO_LIST, {{"channelNo", channelNo}, {"roomNo", roomNo}});
}

void editSlotLockState(int channelNo, int roomNo, int slotNo, int lockState) {
    ask("dungeonLobby", KEY_EDIT_SLOT_LOCK_STATE,
        {{"channelNo", channelNo}, {"roomNo", roomNo}, {"slotNo", slotNo}, {"lockState", lockState}});
}

void editDungeonInRoom(int channelNo, int roomNo, const std::string& difficulty, int chapter, int dNo) {
    ask("dungeonLobby", KEY_EDIT_DUNGEON_IN_ROOM,
        {{"channelNo", channelNo}, {"roomNo", roomNo}, {"difficulty", difficulty}, {"chapter", chapter}, {"dNo", dNo}});
}

void editRoomName(int channelNo, int roomNo, const std::string& roomName) {
    ask("dungeonLobby", KEY_EDIT_ROOM_NAME, {{"channelNo", channelNo}, {"roomNo", roomNo}, {"roomName", roomName}});
}

void inputReadyBtn(int channelNo, int roomNo) {
    ask("dungeonLobby", KEY_INPUT_READY_BTN, {{"channelNo", channelNo}, {"roomNo", roomNo}});
}

void inputStartBattleBtn(int channelNo, int roomNo) {
    ask("dungeonLobby", KEY_INPUT_START_BATTLE_BTN, {{"channelNo", channelNo}, {"roomNo", roomNo}});
}

void checkBattleStartCount(int channelNo, int roomNo, int count) {
    ask("dungeonLobby", KEY_CHECK_BATTLE_START_COUNT, {{"channelNo", channelNo}, {"roomNo", roomNo}, {"count", count}});
}

void throwOutOtherUser(int throwOutUserNo) {
    ask("dungeonLobby", KEY_THROW_OUT_OTHER_USER, {{"throwOutUserNo", throwOutUserNo}});
}

// The parameters are named, so their order in the map need not follow the order of the arguments.
// The arguments are five plain ints, and the compiler will not notice two of them swapped.
void inviteCharacter(int channelNo, int roomNo, int inviteUserNo, int inviteCNo, int slotNo) {
    ask("dungeonLobby", KEY_INVITE_CHARACTER,
        {{"inviteUserNo", inviteUserNo},
         {"inviteCNo", inviteCNo},
         {"slotNo", slotNo},
         {"channelNo", channelNo},
         {"roomNo", roomNo}});
}

void inviteCount(int roomNo) {
    ask("dungeonLobby", KEY_INVITE_COUNT, {{"roomNo", roomNo}});
}

void getInviteList() {
    ask("dungeonLobby", KEY_GET_INVITE_LIST);
}

void checkArenaTicket() {
    ask("dungeonLobby", KEY_CHECK_ARENA_TICKET);
}

void getRoomInfo() {
    ask("dungeonLobby", KEY_GET_ROOM_INFO);
}

void finishBattle() {
    ask("dungeonLobby", KEY_FINISH_BATTLE);
}

// The one request of this group that goes through trade; the other result and reward requests use
// ask.
void getBattleResult(int clearNo) {
    trade("dungeonLobby", KEY_GET_BATTLE_RESULT, {{"clearNo", clearNo}});
}

void getAltarResult(int clearNo) {
    ask("dungeonLobby", KEY_GET_ALTAR_RESULT, {{"clearNo", clearNo}});
}

void getBattleReward(int clearNo) {
    ask("dungeonLobby", KEY_GET_BATTLE_REWARD, {{"clearNo", clearNo}});
}

void getBattleRewardList(int clearNo) {
    ask("dungeonLobby", KEY_GET_BATTLE_REWARD_LIST, {{"clearNo", clearNo}});
}

void getBattleRewardInvenList(int clearNo) {
    ask("dungeonLobby", KEY_GET_BATTLE_REWARD_INVEN_LIST, {{"clearNo", clearNo}});
}

// Takes a rewardNo, where the reward requests above take the clearNo of the battle.
void getBattleRewardItem(int rewardNo) {
    ask("dungeonLobby", KEY_GET_BATTLE_REWARD_ITEM, {{"rewardNo", rewardNo}});
}

}  // namespace request
}  // namespace game
