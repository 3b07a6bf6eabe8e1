#pragma once

#include "battle/unit/BattleData.h"

namespace game {

// Has the one battle that is running.
class BattleManager {
public:
    static BattleManager* getInstance() {
        static auto* instance = new BattleManager();
        return instance;
    }

    BattleData* createBattleData() {
        _battle = BattleData::create();
        return _battle;
    }
    // The running battle; null while there is none.
    BattleData* getBattleData() const { return _battle; }
    void removeBattleData() { _battle = nullptr; }

private:
    BattleManager() = default;

    RefPtr<BattleData> _battle;
};

// The running battle, for those who only live in one.
inline BattleData* battleData() {
    return BattleManager::getInstance()->getBattleData();
}

// The player's hero in the running battle; null when there is none.
inline Hero* myHero() {
    return battleData() ? battleData()->getMyHero() : nullptr;
}

}  // namespace game
