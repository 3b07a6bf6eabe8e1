#pragma once

#include <string>

#include "core/Game.h"
#include "engine/base/Value.h"

namespace game {

struct BattleRequests {
    static void enterBattle(const std::string& st);
    static void createTutorialRoom();
    static void getBattleDetail(int roomNo);
    static void requestBattleDetail(int roomNo, int reqSlotNo);
    static void battleDataLoading(ValueList userList);
    static void checkCharacterState(const std::string& unitType, int no);
    static void exitBattleRoom(int isPenalty);
    static void reqUpdateData();
    static void dungeonClear(int clearType);
    static void giveupOwner();
    static void battleDisconnectAlert();
};

}  // namespace game
