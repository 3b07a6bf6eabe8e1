#pragma once

namespace game {

class BattleData;
class BattleLayer;

// The part of the room's owner: monsters think, everybody recovers, things fall from the sky, hatred fades.
class BattleSimulation {
public:
    BattleSimulation(BattleLayer& layer, const BattleData& battle) : _layer(layer), _battle(battle) {}

    void startSimulation();
    void stopSimulation();

private:
    void regeneration() const;
    void fadeAggro() const;

    BattleLayer& _layer;
    const BattleData& _battle;
};

}  // namespace game
