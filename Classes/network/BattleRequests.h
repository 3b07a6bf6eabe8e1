/*
 * Declares the battle's messages with the keys they go out under. None returns a value, so a
 * caller can't tell from the call whether anything came of it.
 */
#pragma once

#include <string>

#include "engine/base/Value.h"
#include "lib/Game.h"

namespace game {

inline constexpr const char* KEY_ENTER_BATTLE = "enterBattle";
inline constexpr const char* KEY_CHECK_CHARACTER_STATE = "checkCharacterState";
inline constexpr const char* KEY_CREATE_TUTORIAL_ROOM = "createTutorialRoom";
inline constexpr const char* KEY_BATTLE_DISCONNECT_ALERT = "battleDisconnectAlert";
inline constexpr const char* KEY_GET_BATTLE_DETAIL = "getBattleDetail";
inline constexpr const char* KEY_REQUEST_BATTLE_DETAIL = "requestBattleDetail";
inline constexpr const char* KEY_DUNGEON_CLEAR = "dungeonClear";
inline constexpr const char* KEY_BATTLE_DATA_LOADING = "battleDataLoading";
// The text is shorter than the name of reqUpdateData, which sends it, so a search for the one
// won't find the other.
inline constexpr const char* KEY_RUD = "rud";
inline constexpr const char* KEY_EXIT_BATTLE_ROOM = "exitBattleRoom";
inline constexpr const char* KEY_GIVEUP_OWNER = "giveupOwner";

namespace request {

void enterBattle(const std::string& st);
void createTutorialRoom();
// Takes only the room, while requestBattleDetail also names a slot; the two go out under different
// keys and don't stand in for each other.
void getBattleDetail(int roomNo);
void requestBattleDetail(int roomNo, int reqSlotNo);
void battleDataLoading(ValueList userList);
void checkCharacterState(int roomNo, const std::string& unitType, int no);
void exitBattleRoom(int isPenalty);
void reqUpdateData(int roomNo, int slotNo);
void dungeonClear(int roomNo, int clearTime, int clearType);
void giveupOwner(int roomNo);
void battleDisconnectAlert();

}  // namespace request

}  // namespace game
