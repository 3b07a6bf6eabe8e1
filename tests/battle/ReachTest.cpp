/*
 * Checks the rules about distance, sides and movement that skills and monsters build on. start()
 * takes the heroes first and the monsters second, and hero() and monster() fetch them again; the
 * tests then move units, block cells and ask the rule functions directly. Cells are the middles of
 * units, so a size of 3 covers one more cell on either side, and most expected numbers follow from
 * that.
 */
#include "BattleRulesTest.h"

#include "battle/rules/Reach.h"
#include "battle/rules/SkillAreas.h"
#include "battle/rules/Ways.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/UnitEffects.h"

namespace game {
namespace {

class ReachTest : public BattleRulesTest {};

TEST_F(ReachTest, UnitsReachAsFarAsTheirSquaresAllow) {
    start({{.cell = {10, 10}}}, {{.cell = {13, 10}, .size = 3}});
    const struct {
        Cell target;
        int range;
        bool isReached;
    } CASES[] = {
        {{12, 12}, 1, true}, {{13, 10}, 1, false}, {{10, 7}, 1, false}, {{10, 7}, 2, true}, {{10, 10}, 0, true}};
    for (const auto& c : CASES) {
        // The distance runs between the edges of both squares. With the monster's middle at (13,
        // 10) its edge is at x 12, 2 cells from the hero, so a range of 1 is too short. Swapping
        // the two units must not change the answer.
        monster()->setCell(c.target);
        EXPECT_EQ(isInRange(c.range, hero(), monster()), c.isReached) << c.range;
        EXPECT_EQ(isInRange(c.range, monster(), hero()), c.isReached) << c.range;
    }
    EXPECT_FALSE(isInRange(99, hero(), nullptr));
}

TEST_F(ReachTest, SidesOfABattle) {
    start({{}, {}}, {{.no = 101}, {.no = 102}});
    EXPECT_TRUE(isEnemy(hero(0), monster(101)));
    EXPECT_TRUE(isEnemy(monster(101), hero(1)));
    EXPECT_FALSE(isEnemy(hero(0), hero(1)));
    EXPECT_FALSE(isEnemy(monster(101), monster(102)));
    EXPECT_FALSE(isEnemy(hero(0), nullptr));
    // A mere id will do. Hero 7 is not in this party and counts as an opponent, while an empty id
    // is nobody's enemy.
    EXPECT_TRUE(isEnemy(UnitId{UnitType::Hero, 7}, hero(0)));
    EXPECT_FALSE(isEnemy(UnitId(), hero(0)));
}

TEST_F(ReachTest, TheNearestAndTheFarthest) {
    start({{.cell = {10, 10}}},
          {{.no = 1, .cell = {12, 10}}, {.no = 2, .cell = {10, 12}}, {.no = 3, .cell = {13, 10}, .hp = 0}});
    const std::vector<Combatant*> units = battle->getCombatants(UnitType::Monster);
    // Monsters 1 and 2 are both 2 cells away, and such a tie goes to the first in the list, for
    // the farthest as well. Number 3 would be farther, but has no hp and is passed over.
    EXPECT_EQ(findNearest(5, hero(), units), monster(1));
    EXPECT_EQ(findFarthest(5, hero(), units), monster(1));
    EXPECT_EQ(findNearest(1, hero(), units), nullptr);
    EXPECT_EQ(findHits(3, {10, 10}, units, false).size(), 2u);
    // The last argument lets the dead in. Number 3 still covers its cell, yet does not keep others
    // from entering it.
    EXPECT_EQ(findHits(3, {10, 10}, units, true).size(), 3u);
    EXPECT_TRUE(monster(3)->covers({13, 10}));
    EXPECT_FALSE(battle->isTaken({13, 10}));
}

TEST_F(ReachTest, WhereAUnitGoesToStrike) {
    start({{.cell = {10, 10}}}, {{.cell = {20, 10}}});
    const BattleGrid& grid = battle->getGrid();
    // The place lies at the range plus half the given size from the target: 20 - 1 is 19, and
    // below 20 - (4 + 1) is 15.
    EXPECT_EQ(findApproach(grid, {10, 10}, 1, {20, 10}, 1), (Cell{19, 9}));
    EXPECT_EQ(findApproach(grid, {10, 10}, 4, {20, 10}, 3), (Cell{15, 9}));
    // It stands there already.
    EXPECT_TRUE(findApproach(grid, {19, 11}, 1, {20, 10}, 1).isNone());

    // The next ring, when there is no place beside the target.
    for (int x = 19; x <= 21; ++x)
        for (int y = 9; y <= 11; ++y) block({x, y});
    EXPECT_EQ(findApproach(grid, {10, 10}, 1, {20, 10}, 1), (Cell{18, 9}));
    // A large one needs a place for its whole square.
    EXPECT_EQ(findRoomyApproach(grid, {10, 10}, 1, {20, 10}, 3), (Cell{17, 9}));

    // The range comes from the selected skill here: 20 - 4 is 16.
    hero()->setSelectedSkill(makeSkill(13, 4, 0));
    EXPECT_EQ(findPlaceToStrike(grid, *hero(), *monster(), true), (Cell{16, 9}));
}

TEST_F(ReachTest, AChargeEndsAtWallsAndEnemies) {
    start({{.cell = {10, 10}}}, {{.cell = {20, 20}}});
    const auto mayStep = [](int half, Direction direction) {
        return canCharge(*battleData(), {UnitType::Hero, 0}, half, {10, 10}, direction);
    };
    EXPECT_TRUE(mayStep(0, 0));
    EXPECT_TRUE(mayStep(1, 0));
    // In the way of the large one's flank only.
    block({10, 12});
    EXPECT_TRUE(mayStep(0, 0));
    // Direction 0 leads to (11, 11), where the large square would cover 10 to 12 both ways and
    // take in the block. Direction 7 leads to (10, 11) and meets it too, but direction 1 leads to
    // (11, 10) and keeps to the rows 9 to 11.
    EXPECT_FALSE(mayStep(1, 0));
    EXPECT_FALSE(mayStep(1, 7));
    EXPECT_TRUE(mayStep(1, 1));
    // Opponents of an arena are no obstacle to themselves or their friends.
    monster()->setCell({40, 40});
    EXPECT_TRUE(canCharge(*battleData(), {UnitType::Hero, 5}, 0, {40, 40}, 1));
    monster()->setCell({11, 10});
    EXPECT_FALSE(mayStep(0, 1));
    EXPECT_TRUE(mayStep(0, 5));
    // The enemy is already inside the large square, which spans 9 to 11, so even turning away from
    // it doesn't help. The small one beside it may leave.
    EXPECT_FALSE(mayStep(1, 5));
}

TEST_F(ReachTest, BulletsLeaveTheHands) {
    start({{}}, {{.no = 101, .size = 1}, {.no = 1302, .size = 5}});
    const auto offsetOf = [](Unit* unit, Direction direction) {
        unit->setDirection(direction);
        // Taken relative to the root, so that the numbers don't depend on where the unit stands.
        return getHands(*unit) - unit->getRoot()->getPosition();
    };
    EXPECT_EQ(offsetOf(monster(101), 2), (Vec2{17, 26}));
    EXPECT_EQ(offsetOf(monster(101), 5), (Vec2{-17, 9}));
    EXPECT_EQ(offsetOf(monster(1302), 3), (Vec2{75, -28}));
}

}  // namespace
}  // namespace game
