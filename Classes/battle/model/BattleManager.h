#pragma once

#include <optional>

namespace game {

// The battle that is running, as the connection knows it.
struct BattleData {
    int roomNo = 0;
    int clearTime = 0;
    int mySlotNo = 0;
    // This client runs the shared simulation.
    bool isOwner = false;

    int characterCount = 0;
    bool hasSurrender = false;
    bool isBossHurt = false;

    // Whether another player may still join.
    bool isOpenToOthers() const { return !hasSurrender && characterCount <= 4 && !isBossHurt; }
};

class BattleManager {
public:
    static BattleManager* getInstance() {
        static auto* instance = new BattleManager();
        return instance;
    }

    // Null while there is no battle.
    const BattleData* getBattleData() const { return _battle ? &*_battle : nullptr; }
    void setBattleData(std::optional<BattleData> battle) { _battle = battle; }

private:
    BattleManager() = default;

    std::optional<BattleData> _battle;
};

}  // namespace game
