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
void checkCharacterState(const std::string& unitType, int no);
void exitBattleRoom(int isPenalty);
void reqUpdateData();
void dungeonClear(int clearType);
void giveupOwner();
void battleDisconnectAlert();

}  // namespace request

}  // namespace game
