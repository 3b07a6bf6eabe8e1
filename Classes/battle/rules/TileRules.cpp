/*
 * Works out whom an object on the ground hits in one tick and returns that as a TileImpact. For a
 * skill's object, a table looked up by option key gives the side it acts on and whether it works
 * from its first cell or from each. A terrain's object works from each of its cells. Both gather
 * their hits through the same helper, and an object of another type gives an impact without hits.
 */
#include "battle/rules/TileRules.h"

#include <algorithm>

#include "battle/rules/Reach.h"

namespace game {
namespace {

enum class Side { Team, Enemies, Everybody };

// Whom what a skill has left on the ground acts on.
struct TileRule {
    std::string_view optionKey;
    Side side;
    // From each of its cells, or from the first only.
    bool isWide;
};
// A key must stand here once only: tickSkill doesn't stop at the first match, so a second entry
// would add its hits, too. An object whose key is not listed hits nobody.
constexpr TileRule TILE_RULES[] = {
    {"healTotem", Side::Team, false},       {"absorbTotem", Side::Team, false},
    {"speedTotem", Side::Team, false},      {"liberty", Side::Enemies, false},
    {"tileFire", Side::Enemies, true},      {"tileFireUpgrade", Side::Enemies, true},
    {"trap", Side::Enemies, true},          {"tileVine", Side::Enemies, true},
    {"tileIcicle", Side::Enemies, true},    {"tileSwamp", Side::Enemies, true},
    {"tileBind", Side::Enemies, true},      {"tileBlizzard", Side::Enemies, true},
    {"tileWhirlwind", Side::Enemies, true}, {"tileSmog", Side::Enemies, true},
    {"tileMeteor", Side::Enemies, true},    {"tileLightning", Side::Enemies, true},
    {"tileLandslide", Side::Enemies, true}, {"prismStone", Side::Enemies, true},
    {"tileHeal", Side::Everybody, true},
};

std::vector<Combatant*> getSide(const Battleground& ground, Side side, UnitId sender) {
    switch (side) {
        case Side::Team:
            return ground.getCombatantsOnSideOf(sender);
        case Side::Enemies:
            return ground.getCombatantsAgainst(sender);
        default:
            return ground.getCombatants(UnitType::None);
    }
}

void hitAround(const std::vector<Cell>& cells, int range, const std::vector<Combatant*>& units, TileImpact& impact) {
    for (const Cell cell : cells) {
        // Hits are appended cell by cell and not merged, so a unit found from two cells is in the
        // list twice.
        const std::vector<Hit> hits = findHits(range, cell, units, false);
        impact.hits.insert(impact.hits.end(), hits.begin(), hits.end());
    }
}

void tickSkill(const Battleground& ground, const TileObject& object, TileImpact& impact) {
    impact.sender = object.sender;
    for (const TileRule& rule : TILE_RULES) {
        if (rule.optionKey != object.optionKey) continue;
        // The minimum also covers an object without cells: the count is then 0 and the range below
        // stays empty.
        const size_t count = rule.isWide ? object.cells.size() : std::min<size_t>(object.cells.size(), 1);
        const auto first = object.cells.begin();
        hitAround({first, first + static_cast<ptrdiff_t>(count)}, object.range,
                  getSide(ground, rule.side, object.sender), impact);
    }
}

void tickTerrain(const Battleground& ground, const TileObject& object, TileImpact& impact) {
    // Outside of an arena only heroes are looked for.
    const UnitType victims = ground.isArena() ? UnitType::None : UnitType::Hero;
    hitAround(object.cells, object.terrain ? object.terrain->getRange() : 0, ground.getCombatants(victims), impact);
    // It takes nobody into a wall.
    const bool isBlocked = !object.target.isNone() && !ground.getGrid().isFree(object.target);
    if (isBlocked) impact.hits.clear();
}

}  // namespace

TileImpact strikeAround(const Battleground& ground, const TileObject& object) {
    // The sender is filled in for skills only; terrain leaves it at its default.
    TileImpact impact{.tileObjectKey = object.key, .type = object.type, .skillNo = object.no};
    if (object.type == TileObject::Type::Skill) tickSkill(ground, object, impact);
    if (object.type == TileObject::Type::Terrain) tickTerrain(ground, object, impact);
    return impact;
}

}  // namespace game
