// The battle's rules: whom charges and skills reach.

#include <algorithm>

#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/rules/SkillShapes.h"
#include "battle/unit/Unit.h"
#include "model/MonsterNumbers.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

// Ties a skill to the function that lists the cells it reaches. A skill may appear with the same
// function as another, as 76 and 100 do.
struct SkillArea {
    int skillNo;
    Cells (*getCells)(const Aim& aim);
};

constexpr SkillArea AREAS[] = {
    {76, halfTowardsTarget}, {77, sweptSquares},       {98, oddRings},
    {99, evenRings},         {100, halfTowardsTarget}, {125, coneFromTarget},
};
constexpr SkillArea CROSSES[] = {{101, diagonalCross}, {102, uprightCross}};

// One shared cell is enough, so a large unit is hit at its edge as well. No cells means no hit.
bool isOnAny(const Cells& cells, const Unit& unit) {
    return std::any_of(cells.begin(), cells.end(), [&](Cell cell) { return unit.covers(cell); });
}

// The table's length is deduced, so one function serves both tables. The number is compared first,
// and the cells are worked out only for the skill asked about. A skill that isn't in the table
// reaches nobody.
template <size_t N>
bool isInArea(const SkillArea (&areas)[N], int skillNo, const Aim& aim, const Unit& target) {
    return std::any_of(std::begin(areas), std::end(areas), [&](const SkillArea& area) {
        return area.skillNo == skillNo && isOnAny(area.getCells(aim), target);
    });
}

// Where a bullet leaves a unit's hands, from the middle of its body: to the right and upwards.
constexpr int DIRECTIONS = 8;
constexpr Vec2 HANDS[DIRECTIONS] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
// These offsets are used as they stand, while those in HANDS are directions that getHands
// multiplies by the unit's size.
struct BossHands {
    int monsterNo;
    Vec2 hands[DIRECTIONS];
};
constexpr BossHands BOSS_HANDS[] = {
    {FIRE_DRAGON, {{0, 40}, {60, 10}, {80, -50}, {55, -100}, {0, -120}, {-55, -100}, {-80, -50}, {-60, 10}}},
    {DARK_DRAGON, {{0, 65}, {60, 25}, {100, -50}, {75, -110}, {0, -130}, {-75, -100}, {-100, -50}, {-60, 25}}},
};

Vec2 getHands(const Unit& unit) {
    // The remainder keeps the index within the eight entries.
    const auto direction = static_cast<size_t>(unit.getDirection()) % DIRECTIONS;
    const UnitId id = unit.getId();
    for (const BossHands& boss : BOSS_HANDS)
        if (id == UnitId{UnitType::Monster, boss.monsterNo}) return boss.hands[direction];
    // Size 1 gives 17 points and size 2 gives 21. On a diagonal both axes get the full amount.
    return HANDS[direction] * static_cast<float>(4 * unit.getSize() + 13);
}

}  // namespace

// Tells whether a charging unit may stand at `cell` and go one step further. Its own square must
// be free of living enemies; the cells it would enter must also be valid on the battle's grid.
// Dead enemies don't block the way. Without a battle the answer is no.
bool BattleLibrary::isValidCharge(UnitId unit, int half, Cell cell, Direction direction) {
    const BattleData* battle = battleData();
    if (!battle) return false;
    const std::vector<Unit*> enemies = battle->getAllEnemy(unit);
    const auto isTaken = [&enemies](Cell place) {
        return std::any_of(enemies.begin(), enemies.end(),
                           [place](const Unit* enemy) { return !enemy->isDead() && enemy->covers(place); });
    };
    const Cells covered = squareAround(cell, half);
    if (std::any_of(covered.begin(), covered.end(), isTaken)) return false;
    const Cell step = STEPS[static_cast<size_t>(direction) % STEPS.size()];
    // Only the cells just beyond the square's leading edge are new. With `half` 1 at {5, 5} and a
    // step of {1, 0}, the front is taken around {7, 5}.
    const Cells entered = frontOf(cell + step * (half + 1), step, half);
    return std::all_of(entered.begin(), entered.end(), [&](Cell place) {
        return isValidOneCoord(battle->getMatrixDataList(), place) && !isTaken(place);
    });
}

int BattleLibrary::getSkillRange(int skillNo, int range) {
    // A range of 3 becomes 15 for this one skill and stays 3 for the others.
    return skillNo == SKILL_LIBERTY ? range * 5 : range;
}

Vec2 BattleLibrary::getBulletStartPt(const Unit* unit) {
    if (!unit || !unit->getParentSprite()) return {};
    // The body's middle rises with the unit's size: 26 points above the sprite's position for size
    // 1, 40 for size 2. A missing unit or sprite has already been answered with the zero point.
    const Vec2 middle = unit->getParentSprite()->getPosition() + Vec2{0, static_cast<float>(14 * unit->getSize() + 12)};
    return middle + getHands(*unit);
}

bool BattleLibrary::isExistTargetInRange2(int skillNo, int n, Cell point, const Unit* caster, const Unit* target) {
    if (!caster || !target) return false;
    // A missing caster or target counts as not reached, which spares the callers that check.
    return isInArea(AREAS, skillNo, Aim::create(caster->getCell(), caster->getHalfSize(), point, 0, n), *target);
}

bool BattleLibrary::isExistTargetInRangeForCross(int skillNo, Cell point, const Unit* caster, const Unit* target) {
    if (!caster || !target) return false;
    // Works like isExistTargetInRange2 but searches the crosses, for which the last number of the
    // aim is 0.
    return isInArea(CROSSES, skillNo, Aim::create(caster->getCell(), caster->getHalfSize(), point, 0, 0), *target);
}

bool BattleLibrary::isExistTargetInRangeForCharge(Cell point, const Unit* caster, const Unit* target) {
    if (!caster || !target) return false;
    // A target already within cast range 0 is hit whatever the direction, so the front is looked
    // at only for the rest.
    if (isExistTargetInCastRange(0, caster, target)) return true;
    const Cell step = STEPS[static_cast<size_t>(caster->getDirection()) % STEPS.size()];
    // Going straight, it stays in its own rows.
    const Cell lead{step.x == 0 ? caster->getX() : point.x, step.y == 0 ? caster->getY() : point.y};
    // With the caster at {3, 4}, a step of {1, 0} and the point {7, 5}, the lead is {7, 4}: the
    // row is the caster's and the column the point's. On a diagonal step the point is taken
    // unchanged.
    return isOnAny(frontOf(lead, step, caster->getHalfSize()), *target);
}

// Returns a count and not a yes or no: each cell of the wave that the target covers adds one, so a
// large target can score several. Zero means it was missed, or that a unit was null.
int BattleLibrary::isExistTargetInRangeForBlowOfWave(int n, const Unit* caster, const Unit* target) {
    if (!caster || !target) return 0;
    const Cell step = STEPS[static_cast<size_t>(caster->getDirection()) % STEPS.size()];
    const Cells waves = ray(caster->getCell(), step, caster->getHalfSize(), n);
    return static_cast<int>(std::count_if(waves.begin(), waves.end(), [&](Cell cell) { return target->covers(cell); }));
}

}  // namespace game
