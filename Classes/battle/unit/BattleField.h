#pragma once

#include <string>

#include "lib/Game.h"
#include "lib/JsonView.h"

namespace engine {
class Node;
}

namespace game {

class BattlePanels;
class Hero;
class HeroActions;
class Landings;
class Monster;
class MonsterActions;
class TileObject;
class UnitUpdates;

// The running battle, as units, rules, effects and the relay's receiver know it: the map, and who sees to what there.
// Its screen implements it.
class BattleField {
public:
    virtual ~BattleField() = default;

    // --- Layers ---
    // The map; parent of every unit and effect.
    virtual Node* getMap() = 0;
    virtual Node* getInterfaceLayer() = 0;
    virtual Node* getIndicatorLayer() = 0;
    // The z-order at a height of the map: whoever stands lower is drawn over the others.
    virtual int getDepth(float y) = 0;
    virtual void showSmog(bool show) = 0;
    virtual void showOtherDimension(bool show) = 0;

    // --- Who sees to what ---
    virtual HeroActions& getHeroActions() = 0;
    virtual MonsterActions& getMonsterActions() = 0;
    virtual Landings& getLandings() = 0;
    virtual UnitUpdates& getUpdates() = 0;
    virtual BattlePanels& getPanels() = 0;

    // --- Who comes ---
    virtual void makeHero(Hero* hero) = 0;
    virtual void makeMonster(Monster* monster) = 0;
    virtual void addMonsterAggro(Monster* monster, Hero* hero) = 0;

    // --- What lies on the ground ---
    // Lays an object down or takes it away, as its kind says.
    virtual void updateTileObject(TileObject* object) = 0;
    virtual void letFall(const std::string& key, float interval, float duration) = 0;

    // --- What acts by itself; one client runs it for all, that of the room's owner ---
    virtual void startSimulation() = 0;
    // Ends it here, since another client goes on with it.
    virtual void stopSimulation() = 0;

    // --- The end ---
    // The server has found no majority for giving up.
    virtual void goOn() = 0;
    enum class ClearType { Dungeon = 1, Altar, Arena };
    // Lays the rewards over the battle; the reply tells what they are asked for with.
    virtual void openRewards(ClearType type, const JsonView& reply) = 0;
    // Takes the battle off the stage.
    virtual void leaveStage() = 0;
};

}  // namespace game
