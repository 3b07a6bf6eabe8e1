#pragma once

#include "battle/unit/SharedSimulation.h"

namespace game {

class BattleData;
class BattleLayer;

// The part of the room's owner: monsters think, everybody recovers, things fall from the sky, hatred fades.
class BattleSimulation : public SharedSimulation {
public:
    BattleSimulation(BattleLayer& layer, const BattleData& battle) : _layer(layer), _battle(battle) {}

    void operatingGame() override;
    void destroyGameSchedule() override;

private:
    void regeneration() const;
    void aggroDownSchedule() const;

    BattleLayer& _layer;
    const BattleData& _battle;
};

}  // namespace game
