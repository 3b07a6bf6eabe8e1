#pragma once

#include <string>

#include "engine/base/Value.h"
#include "lib/Game.h"

namespace game {

namespace request {

void enterBattle(const std::string& st);
void createTutorialRoom();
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
