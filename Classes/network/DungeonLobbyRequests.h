/*
 * Declares the dungeon lobby's message names and the functions that send them. The names lie in
 * game, outside the request namespace, so other code can use the same constants without going
 * through the senders. A caller picks a function, gives it plain values or a RoomOptions, and gets
 * nothing back from the call itself.
 */
#pragma once

#include <string>

namespace game {

// Each constant holds the text that names the message to the server, so changing a value changes
// what is sent, while renaming the constant does not. They are plain C strings: compare them by
// content, for instance through std::string, since == between two const char* compares addresses.
inline constexpr const char* KEY_GET_CHANNEL_INFO_LIST = "getChannelInfoList";
inline constexpr const char* KEY_GET_ROOM_INFO_LIST = "getRoomInfoList";
inline constexpr const char* KEY_ENTER_DUNGEON_LOBBY = "enterDungeonLobby";
inline constexpr const char* KEY_EXIT_DUNGEON_LOBBY = "exitDungeonLobby";
inline constexpr const char* KEY_CREATE_ROOM = "createRoom";
inline constexpr const char* KEY_ENTER_ROOM = "enterRoom";
inline constexpr const char* KEY_EXIT_ROOM = "exitRoom";
inline constexpr const char* KEY_GET_USER_AND_SLOT_INFO_LIST = "getUserAndSlotInfoList";
inline constexpr const char* KEY_EDIT_SLOT_LOCK_STATE = "editSlotLockState";
inline constexpr const char* KEY_EDIT_DUNGEON_IN_ROOM = "editDungeonInRoom";
inline constexpr const char* KEY_EDIT_ROOM_NAME = "editRoomName";
inline constexpr const char* KEY_INPUT_READY_BTN = "inputReadyBtn";
inline constexpr const char* KEY_INPUT_START_BATTLE_BTN = "inputStartBattleBtn";
inline constexpr const char* KEY_CHECK_BATTLE_START_COUNT = "checkBattleStartCount";
inline constexpr const char* KEY_THROW_OUT_OTHER_USER = "throwOutOtherUser";
inline constexpr const char* KEY_INVITE_CHARACTER = "inviteCharacter";
inline constexpr const char* KEY_INVITE_COUNT = "inviteCount";
inline constexpr const char* KEY_GET_INVITE_LIST = "getInviteList";
inline constexpr const char* KEY_GET_ROOM_INFO = "getRoomInfo";
inline constexpr const char* KEY_FINISH_BATTLE = "finishBattle";
inline constexpr const char* KEY_GET_BATTLE_RESULT = "getBattleResult";
inline constexpr const char* KEY_GET_ALTAR_RESULT = "getAltarResult";
inline constexpr const char* KEY_GET_BATTLE_REWARD = "getBattleReward";
inline constexpr const char* KEY_GET_BATTLE_REWARD_LIST = "getBattleRewardList";
inline constexpr const char* KEY_GET_BATTLE_REWARD_INVEN_LIST = "getBattleRewardInvenList";
inline constexpr const char* KEY_GET_BATTLE_REWARD_ITEM = "getBattleRewardItem";
inline constexpr const char* KEY_QUICK_ENTER_ROOM = "quickEnterRoom";
inline constexpr const char* KEY_CHECK_QUICK_ROOM = "checkQuickRoom";
inline constexpr const char* KEY_UPDATE_QUICK_ENTER = "updateQuickEnter";
inline constexpr const char* KEY_CHECK_ARENA_TICKET = "checkArenaTicket";

// What the owner of a new room chooses. An arena room has no other choices.
struct RoomOptions {
    // A RoomOptions left at its defaults is an ordinary room: createRoom then sends zeros for the
    // numbers and empty text for the name and difficulty.
    int channelNo = 0;
    std::string roomName;
    std::string difficulty;
    int chapter = 0;
    int dNo = 0;
    // Starts at 0, whereas quickEnterRoom sends 1 for the parameter of the same name.
    int lockState = 0;
    // Decides which fields count. When it is true createRoom reads none of the fields above.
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
// The count comes from the caller on every call; no counter is kept here between attempts.
void quickEnterRoom(int channelNo, const std::string& roomName, const std::string& difficulty, int chapter, int dNo,
                    int reqCnt);
void updateQuickEnter(int isQuick, int roomNo);
void exitRoom();
void getUserAndSlotInfoList(int channelNo, int roomNo);
// The slot is found by channel, room and slot number together, so all three must belong to the
// same room.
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
// This and the four functions after it share the clearNo of one battle.
void getBattleResult(int clearNo);
void getAltarResult(int clearNo);
void getBattleReward(int clearNo);
void getBattleRewardList(int clearNo);
void getBattleRewardInvenList(int clearNo);
void getBattleRewardItem(int rewardNo);

}  // namespace request

}  // namespace game
