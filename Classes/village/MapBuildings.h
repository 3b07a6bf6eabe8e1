#pragma once

#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace engine {
class Sprite;
}

namespace game {

class Building;
class Structure;

// The buildings on the village's island, with the counts of what waits in them.
class MapBuildings : public Node {
public:
    // The z-order of signs that stand before all buildings, but behind the counts.
    static constexpr int Z_SIGNS = 900;
    // The z-order at a place: what stands nearer hides what is behind it.
    static int getDepth(Vec2 place);

    // Makes the player's structures that have a place.
    static MapBuildings* create() { return make<MapBuildings>(); }
    bool init() override;

    const std::vector<Building*>& getBuildings() const { return _buildings; }
    // The building of a number, or null.
    Building* find(int structureNo) const;
    // The building at a stage point; null for empty ground.
    Building* findAt(Vec2 stagePoint) const;
    // Whether the point is on the building itself, rather than on the grass around it.
    bool isOn(const Building* building, Vec2 stagePoint) const;

    // A held building grows a little, and light falls on it.
    void press(Building* building);
    void release();

    // A building with something to do works; 0 ends it.
    void updateNews(int structureNo, int count);
    // Lets a building's new grade appear out of a gathering light.
    void upgrade(int structureNo);
    // Shows all as they are now, without a word.
    void showGrades();

private:
    void add(Structure* structure, Vec2 place);

    std::vector<Building*> _buildings;
    Sprite* _light = nullptr;
    Building* _pressed = nullptr;
};

}  // namespace game
