/*
 * Tests units against the cells that a skill covers. Two tables pair skill numbers with shape
 * functions, which build a cell list from an Aim, and a target is reached when it covers any cell
 * of that list. Charges and waves have no table entry; they follow the caster's direction instead.
 */
#include "battle/rules/SkillAreas.h"

#include <algorithm>

#include "battle/rules/Reach.h"
#include "battle/rules/SkillShapes.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

struct SkillArea {
    int skillNo;
    Cells (*getCells)(const Aim& aim);
};

constexpr SkillArea AREAS[] = {
    {SKILL_SWIPE, halfTowardsTarget}, {SKILL_WILD_SWIPE, halfTowardsTarget}, {SKILL_BROAD_WAVE, sweptSquares},
    {SKILL_ODD_RINGS, oddRings},      {SKILL_EVEN_RINGS, evenRings},         {SKILL_FIRE_BREATH, coneFromTarget},
};
constexpr SkillArea CROSSES[] = {{SKILL_DIAGONAL_CROSS, diagonalCross}, {SKILL_UPRIGHT_CROSS, uprightCross}};

bool isOnAny(const Cells& cells, const Combatant& unit) {
    return std::any_of(cells.begin(), cells.end(), [&](Cell cell) { return unit.covers(cell); });
}

template <size_t N>
bool isInAnyOf(const SkillArea (&areas)[N], int skillNo, const Aim& aim, const Combatant& target) {
    // A skill that is missing from the table reaches nobody.
    return std::any_of(std::begin(areas), std::end(areas), [&](const SkillArea& area) {
        return area.skillNo == skillNo && isOnAny(area.getCells(aim), target);
    });
}

}  // namespace

bool canCharge(const Battleground& ground, UnitId unit, int half, Cell cell, Direction direction) {
    const std::vector<Combatant*> enemies = ground.getCombatantsAgainst(unit);
    const auto isTaken = [&enemies](Cell place) {
        return std::any_of(enemies.begin(), enemies.end(),
                           [place](const Combatant* enemy) { return !enemy->isDead() && enemy->covers(place); });
    };
    // An enemy already under the unit's own square stops it before the ground ahead is looked at.
    const Cells covered = squareAround(cell, half);
    if (std::any_of(covered.begin(), covered.end(), isTaken)) return false;
    const Cell step = STEPS[static_cast<size_t>(direction) % STEPS.size()];
    // Only newly entered cells need testing. With half 1, a straight step enters 3 cells and a
    // diagonal one 5.
    const Cells entered = frontOf(cell + step * (half + 1), step, half);
    return std::all_of(entered.begin(), entered.end(),
                       [&](Cell place) { return ground.getGrid().isFree(place) && !isTaken(place); });
}

int getLibertyRange(const Skill& skill) {
    // Multiplying first keeps the half: range 3 gives 15 / 2 = 7, not 6.
    return skill.getRange() * 5 / 2;
}

bool isInArea(int skillNo, int reach, Cell aim, const Combatant& caster, const Combatant& target) {
    // The reach goes in as the blast, and the range stays 0, so a shape listed in AREAS must not
    // depend on the range.
    return isInAnyOf(AREAS, skillNo, Aim::create(caster.getCell(), caster.getHalfSize(), aim, 0, reach), target);
}

bool isInCross(int skillNo, Cell aim, const Combatant& caster, const Combatant& target) {
    // Crosses are built from the aimed cell and the caster's half size alone, so range and blast
    // are 0.
    return isInAnyOf(CROSSES, skillNo, Aim::create(caster.getCell(), caster.getHalfSize(), aim, 0, 0), target);
}

bool isInCharge(Cell aim, const Combatant& caster, const Combatant& target) {
    // Whoever touches the caster is hit, wherever the charge is aimed.
    if (isInRange(0, &caster, &target)) return true;
    const Cell step = STEPS[static_cast<size_t>(caster.getDirection()) % STEPS.size()];
    // Going straight, it stays in its own rows.
    const Cell lead{step.x == 0 ? caster.getCell().x : aim.x, step.y == 0 ? caster.getCell().y : aim.y};
    return isOnAny(frontOf(lead, step, caster.getHalfSize()), target);
}

int countWaves(int length, const Combatant& caster, const Combatant& target) {
    const Cell step = STEPS[static_cast<size_t>(caster.getDirection()) % STEPS.size()];
    // The ray is one cell wide and starts beyond the caster's edge. A target that covers two of
    // its cells counts 2.
    const Cells waves = ray(caster.getCell(), step, caster.getHalfSize(), length);
    return static_cast<int>(std::count_if(waves.begin(), waves.end(), [&](Cell cell) { return target.covers(cell); }));
}

}  // namespace game
