#pragma once

#include <string>
#include <vector>

#include "battle/model/UnitId.h"
#include "core/JsonView.h"
#include "engine/base/Ref.h"
#include "engine/scene/Node.h"
#include "model/Terrain.h"

namespace game {

// Something that lies on the battlefield and acts on who stands there: a terrain of the map or what a skill left.
class TileObject : public Ref {
public:
    enum class Type { Skill, Terrain, Other };

    static TileObject* create(const JsonView& json = {});
    bool init() { return true; }

    std::string key;
    std::string kind;
    // Of the skill or the terrain.
    int no = 0;
    Type type = Type::Other;
    int addTime = 0;
    UnitId sender;
    std::string optionKey;
    double time = 0;
    int value = 0;
    int range = 0;
    std::vector<Cell> cells;
    RefPtr<Terrain> terrain;
    // Where it takes those who step on it.
    Cell target;

    // --- While the battle runs ---
    // Its falling part is under way; an end that arrives meanwhile waits for it.
    bool isDoing = false;
    bool isEndReserved = false;
    std::vector<RefPtr<Node>> effectSprites;
};

}  // namespace game
