#pragma once

#include <optional>
#include <string>
#include <vector>

#include "battle/model/UnitId.h"
#include "engine/base/Ref.h"
#include "engine/scene/Node.h"
#include "lib/JsonView.h"
#include "model/Terrain.h"

namespace game {

// Something that lies on the battlefield and acts on who stands there: a terrain of the map or what a skill left.
class TileObject : public Ref {
public:
    enum class Type { Skill, Terrain, Other };

    static TileObject* create(const JsonView& json = {});
    bool init() { return true; }

    // What a message does with the object: it brings it, "ADD", or takes it away, "REMOVE".
    std::string kind;
    std::string key;
    // The number of the skill or the terrain.
    int no = 0;
    Type type = Type::Other;
    // When the object came, in the server's milliseconds, if it lay there at entry; only until the first countdown.
    std::optional<int> addTime;
    UnitId sender;
    std::string optionKey;
    double time = 0;
    int value = 0;
    int range = 0;
    // The colour: a prism stone's letter, or empty.
    std::string color;
    // The object's place among those that one use of a skill left; only the first is heard.
    int index = 0;
    std::vector<Cell> cells;
    RefPtr<Terrain> terrain;
    // The cell to which the object takes those who step on it.
    Cell target;

    // --- While the battle runs ---
    // Seconds between two strikes; 0 for what acts all the time.
    float interval = 0;
    // Whether the object's falling part is announced or under way.
    bool isFalling = false;
    // Whether the object's end has come while something falls, and waits for that.
    bool isEndReserved = false;
    std::vector<RefPtr<Node>> effectSprites;
    // The picture of what is falling on the object.
    RefPtr<Node> bullet;
};

}  // namespace game
