/*
 * Answers questions about the running battle: which units cover or touch a cell, which of several
 * is nearest or farthest, and which cell a unit heads for before it acts. Lookups by kind go
 * through findUnit, and the range tests end in isReached, which measures between squares of cells.
 * Cells beside a target come from findApproach, whose callers differ in what they count as free.
 * Nothing here changes the battle.
 */
#include "battle/rules/BattleLibrary.h"

#include <algorithm>
#include <limits>

#include "battle/model/BattleManager.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/Monster.h"
#include "lib/Geometry.h"
#include "model/Skill.h"

namespace game {
namespace {

// The first that passes; player units come first.
template <class Test>
Unit* findUnit(UnitType type, const Test& test) {
    const BattleData* battle = battleData();
    if (!battle) return nullptr;
    // None passes both conditions, so it searches both kinds.
    if (type != UnitType::Monster)
        for (const auto& [slot, character] : battle->getAllCharacters())
            if (test(*character)) return character;
    if (type != UnitType::Character)
        for (const auto& [no, monster] : battle->getAllMonsters())
            if (test(*monster)) return monster;
    return nullptr;
}

// Whether its square of cells touches the one around `cell`.
bool isReached(Cell cell, int range, const Unit* target) {
    // A target with half size 1 is reached at range 2 when its middle is up to 3 cells away.
    return target && isWithin(target->getCell(), cell, range + target->getHalfSize());
}

// Its two columns in full, and one cell of each of its rows: whoever comes attacks from the sides if possible.
std::vector<Cell> getApproaches(Cell centre, int radius) {
    // Radius 1 gives the three cells at x + 1, the three at x - 1 and the two at x itself. The
    // order matters: findApproach keeps the earlier of two equally near cells.
    std::vector<Cell> ring;
    for (const int side : {radius, -radius})
        for (int y = -radius; y <= radius; ++y) ring.push_back(centre + Cell{side, y});
    ring.push_back(centre + Cell{1 - radius, -radius});
    ring.push_back(centre + Cell{1 - radius, radius});
    return ring;
}

// The nearest cell of the innermost ring around the target that has one the unit may stand on.
template <class Test>
Cell findApproach(Cell from, int range, Cell target, int size, const Test& isFree) {
    constexpr int RINGS = 5;
    const int distance = std::max(std::abs(from.x - target.x), std::abs(from.y - target.y));
    // Counts from the target's edge, and a unit closer than its range starts with a smaller ring.
    // For size 3 and range 2, a unit 6 cells away starts at radius 1 + 2 = 3, one that is 1 cell
    // away at 1 + 1 = 2.
    const int nearest = size / 2 + std::min(std::max(distance, 1), range);
    for (int radius = nearest; radius < nearest + RINGS; ++radius) {
        Cell best;
        for (const Cell cell : getApproaches(target, radius)) {
            // Comes before the test for free cells, because the unit's own cell may count as
            // taken.
            if (cell == from) return {};
            if (!isFree(cell)) continue;
            if (best.isNone() || distanceInTenths(from, cell) < distanceInTenths(from, best)) best = cell;
        }
        if (!best.isNone()) return best;
    }
    // The same answer as for a unit that has already arrived, so callers can't tell the two apart.
    return {};
}

}  // namespace

// --- Cells ---

bool BattleLibrary::isValidCoordInSize(const BattleGrid& grid, Cell from, Cell to, int size) {
    // Size 1 gives 0 and a single cell, size 3 gives 1 and a square of 3 by 3; size 2 takes that
    // square too.
    const int half = size / 2;
    for (int x = to.x - half; x <= to.x + half; ++x) {
        for (int y = to.y - half; y <= to.y + half; ++y) {
            const Cell cell{x, y};
            if (!BattleGrid::contains(cell)) return false;
            // A unit is not in its own way.
            if (!grid.isFree(cell) && !isWithin(cell, from, half)) return false;
        }
    }
    return true;
}

// --- Reach ---

bool BattleLibrary::isExistTargetInAttRange(const Unit* unit, const Unit* target) {
    return unit && isExistTargetInCastRange(unit->getAttRange(), unit, target);
}

bool BattleLibrary::isExistTargetInCastRange(int range, const Unit* unit, const Unit* target) {
    return unit && isReached(unit->getCell(), unit->getHalfSize() + range, target);
}

bool BattleLibrary::isExistTargetInRange(int range, Cell cell, const Unit* target) {
    return isReached(cell, range, target);
}

// Unlike the range tests this ignores sizes and compares tenths, so the monster's sight has to be
// in tenths as well.
bool BattleLibrary::isExistTargetInSight(const Monster* monster, const BCharacter* character) {
    return monster && character && distanceInTenths(monster->getCell(), character->getCell()) <= monster->getSight();
}

// --- Who is there ---

std::vector<Unit*> BattleLibrary::getUnits(UnitType type) {
    std::vector<Unit*> units;
    // The test never passes, so findUnit goes through all units instead of stopping at the first.
    findUnit(type, [&](Unit& unit) {
        units.push_back(&unit);
        return false;
    });
    return units;
}

Unit* BattleLibrary::isExistUnit(UnitType type, Cell cell) {
    return findUnit(type, [cell](const Unit& unit) { return unit.covers(cell); });
}

bool BattleLibrary::isExistAliveUnit(UnitType type, Cell cell) {
    return findUnit(type, [cell](const Unit& unit) { return !unit.isDead() && unit.covers(cell); });
}

std::vector<Hit> BattleLibrary::getUnitContainRange(int range, Cell cell, const std::vector<Unit*>& units,
                                                    bool withDead) {
    std::vector<Hit> hits;
    for (const Unit* unit : units)
        if (isReached(cell, range, unit) && (withDead || !unit->isDead())) hits.push_back({unit->getId()});
    return hits;
}

Unit* BattleLibrary::getDistanceUnitContainRange(int range, const Unit* unit, const std::vector<Unit*>& units) {
    Unit* farthest = nullptr;
    // Below any distance, so that a unit at distance 0 can still be chosen.
    int longest = -1;
    for (Unit* other : units) {
        if (!isExistTargetInCastRange(range, unit, other) || other->isDead()) continue;
        const int distance = distanceInTenths(unit->getCell(), other->getCell());
        if (distance <= longest) continue;
        longest = distance;
        farthest = other;
    }
    return farthest;
}

Unit* BattleLibrary::getNearUnitContainRange(int range, const Unit* unit, const std::vector<Unit*>& units) {
    Unit* nearest = nullptr;
    // Also a limit: a unit 1000 tenths away or more is not chosen, even when the range would allow
    // it.
    int shortest = 1000;
    for (Unit* other : units) {
        if (!isExistTargetInCastRange(range, unit, other) || other->isDead()) continue;
        const int distance = distanceInTenths(unit->getCell(), other->getCell());
        if (distance >= shortest) continue;
        shortest = distance;
        nearest = other;
    }
    return nearest;
}

// Tests sight once, at the end. That suffices, since both steps use the same distance: when the
// nearest is out of sight, the others are too.
BCharacter* BattleLibrary::getTargetCharacter(const Monster* monster) {
    const BattleData* battle = battleData();
    if (!battle || !monster) return nullptr;
    BCharacter* nearest = nullptr;
    int shortest = std::numeric_limits<int>::max();
    for (const auto& [slot, character] : battle->getAllCharacters()) {
        const int distance = distanceInTenths(monster->getCell(), character->getCell());
        if (character->isDead() || distance >= shortest) continue;
        shortest = distance;
        nearest = character;
    }
    return isExistTargetInSight(monster, nearest) ? nearest : nullptr;
}

// --- Where a unit goes ---

Cell BattleLibrary::getTargetCoord(const BattleGrid& grid, Cell from, int range, Cell target, int size) {
    return findApproach(from, range, target, size, [&](Cell cell) { return grid.isFree(cell); });
}

// Here the size does two jobs: half of it widens the first ring around the target, and all of it
// is the room the unit needs.
Cell BattleLibrary::getTargetCoord2(const BattleGrid& grid, Cell from, int range, Cell target, int size) {
    return findApproach(from, range, target, size,
                        [&](Cell cell) { return grid.isFree(cell) && isValidCoordInSize(grid, from, cell, size); });
}

Cell BattleLibrary::getTargetCoordOfCharacter(const BCharacter* character, const Unit* target, bool useSkill) {
    const BattleData* battle = battleData();
    if (!battle || !character || !target) return {};
    const Skill* skill = useSkill ? character->getSelectedSkill() : nullptr;
    return getTargetCoord(battle->getMatrixDataList(), character->getCell(),
                          skill ? skill->getRange() : character->getAttRange(), target->getCell(), target->getSize());
}

// Takes the step that ends nearest to the target, the first of equals. The grid is not consulted,
// so the cell may be taken.
Cell BattleLibrary::getTargetCoordForSkillRuin(const BCharacter* character, const Unit* target) {
    if (!character || !target) return {};
    const auto distance = [&](Cell step) { return distanceInTenths(character->getCell() + step, target->getCell()); };
    return character->getCell() +
           *std::min_element(STEPS.begin(), STEPS.end(), [&](Cell a, Cell b) { return distance(a) < distance(b); });
}

// --- Sides ---

bool BattleLibrary::isEnemy(const Unit* a, const Unit* b) {
    return a && isEnemy(a->getId(), b);
}

bool BattleLibrary::isEnemy(UnitId a, const Unit* b) {
    return a.type != UnitType::None && b && BattleData::isOnPlayersSide(a) != BattleData::isOnPlayersSide(b->getId());
}

}  // namespace game
