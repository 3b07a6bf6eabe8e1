#include "battle/rules/SkillAims.h"

#include <algorithm>

#include "battle/rules/SkillShapes.h"
#include "engine/base/Clock.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

struct MonsterAim {
    const Combatant& monster;
    const Combatant* target;
    const BattleGrid& grid;
    int skillNo;
    int range;
    int blast;

    // Towards the target; it has one, and stands elsewhere.
    Direction getFacing() const {
        return directionTo(monster.getDirection(), monster.getCell(), target->getCell(), monster.getHalfSize());
    }
    bool isOnTarget() const { return monster.getCell() == target->getCell(); }
    // Whether the whole blast has free ground there.
    bool isOpen(Cell cell) const {
        for (int x = cell.x - blast; x <= cell.x + blast; ++x)
            for (int y = cell.y - blast; y <= cell.y + blast; ++y)
                if (!grid.isFree({x, y})) return false;
        return true;
    }
};

bool isAlive(const Combatant* unit) {
    return unit && !unit->isDead();
}

Cell aimAtTarget(const MonsterAim& aim) {
    return isAlive(aim.target) ? aim.target->getCell() : Cell();
}

Cell aimAtItself(const MonsterAim& aim) {
    return isAlive(&aim.monster) ? aim.monster.getCell() : Cell();
}

// What travels leaves from the monster's edge.
Cell aimBeyondEdge(const MonsterAim& aim, int distance) {
    if (!aim.target || aim.isOnTarget()) return {};
    const Cell step = STEPS[static_cast<size_t>(aim.getFacing())];
    return aim.monster.getCell() + step * (aim.monster.getHalfSize() + distance);
}

Cell aimAhead(const MonsterAim& aim) {
    return aimBeyondEdge(aim, aim.range);
}

Cell aimBesideItself(const MonsterAim& aim) {
    return aimBeyondEdge(aim, 1);
}

// Only who is near the aimed cell is spared: it lies on the far side from the target, or as far round as it must.
Cell aimAwayFromTarget(const MonsterAim& aim) {
    static constexpr Direction TRIES[8][8] = {
        {4, 5, 3, 6, 2, 7, 1, 0}, {5, 6, 4, 7, 3, 0, 2, 1}, {6, 7, 5, 0, 4, 1, 2, 3}, {7, 0, 6, 1, 5, 2, 4, 3},
        {0, 7, 1, 6, 2, 5, 3, 4}, {1, 0, 2, 7, 3, 6, 4, 5}, {2, 1, 3, 0, 4, 7, 5, 6}, {3, 4, 2, 5, 1, 6, 0, 7},
    };
    if (!aim.target) return {};
    const int distance = aim.monster.getHalfSize() + 2 * aim.blast;
    for (int i = 0; i < 8; ++i) {
        const Direction direction = aim.isOnTarget() ? randomInt(0, 7) : TRIES[aim.getFacing()][i];
        const Cell cell = aim.monster.getCell() + STEPS[static_cast<size_t>(direction)] * distance;
        const Cells shelter = squareAround(cell, aim.blast);
        if (std::any_of(shelter.begin(), shelter.end(), [&](Cell place) { return aim.grid.isFree(place); }))
            return cell;
    }
    return {};
}

// On the target where nine cells around it are free, as a common blast needs. A wider one, or one near a wall, falls on
// the first cell beside it that has room for all of it: whoever is quick gets away.
Cell aimAtOpenGround(const MonsterAim& aim) {
    constexpr size_t COMMON_BLAST = 9;
    if (!isAlive(aim.target)) return {};
    Cells cells = squareAround(aim.target->getCell(), aim.blast);
    std::erase_if(cells, [&](Cell cell) { return !aim.grid.isFree(cell); });
    if (cells.size() == COMMON_BLAST) return aim.target->getCell();
    const auto found = std::find_if(cells.begin(), cells.end(), [&](Cell cell) { return aim.isOpen(cell); });
    return found == cells.end() ? Cell() : *found;
}

struct AimRule {
    std::initializer_list<int> skills;
    Cell (*getCell)(const MonsterAim& aim);
};
// All other skills are aimed at the target.
const AimRule AIM_RULES[] = {
    {{SKILL_CHARGE, SKILL_RAM, SKILL_WAVE_BREAKER, SKILL_BROAD_WAVE, SKILL_SWIPE, SKILL_WILD_SWIPE}, aimAhead},
    {{SKILL_FIRE_BREATH}, aimBesideItself},
    {{SKILL_RAIN_OF_FIRE}, aimAwayFromTarget},
    {SKILLS_ON_OPEN_GROUND, aimAtOpenGround},
    {{SKILL_CALL_MINIONS, SKILL_AURA}, aimAtItself},
};

using enum AimedCells;
// Each skill with the cells that are marked, and those that are accepted.
constexpr CellRule CELL_RULES[] = {
    {SKILL_THRIFTY_CASTING, Any, Free},
    {SKILL_LIGHTNING_STEP, Free, Any},
    {SKILL_LEAP, Free, Any},
    {SKILL_WALL_OF_FIRE, Free, Free},
    {SKILL_HEALING_TOTEM, Free, Free},
    {SKILL_GALE_TOTEM, Free, Free},
    {SKILL_TRAP, Free, Free},
    {SKILL_WAVE_BREAKER, OtherFree, OtherFree},
    {SKILL_BROAD_WAVE, OtherFree, OtherFree},
    {SKILL_SWIPE, OtherFree, OtherFree},
    {SKILL_WILD_SWIPE, Any, OtherFree},
    {SKILL_CHARGE, StraightAhead, OtherFree},
    {SKILL_RAM, StraightAhead, OtherFree},
};
constexpr CellRule ANY_OTHER{0, Any, Any};

}  // namespace

const CellRule& findCellRule(int skillNo) {
    const auto* found = std::ranges::find(CELL_RULES, skillNo, &CellRule::skillNo);
    return found == std::end(CELL_RULES) ? ANY_OTHER : *found;
}

Cell aimSelectedSkill(const BattleGrid& grid, const Combatant& monster, const Combatant* target) {
    const Skill* skill = monster.getSelectedSkill();
    if (!skill) return {};
    const Aim reach = Aim::create({}, 0, {}, skill->getRange(), skill->getBlastRange());
    const MonsterAim aim{monster, target, grid, skill->getNo(), reach.range, reach.blast};
    for (const AimRule& rule : AIM_RULES)
        if (isOneOf(aim.skillNo, rule.skills)) return rule.getCell(aim);
    return aimAtTarget(aim);
}

}  // namespace game
