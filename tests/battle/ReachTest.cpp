#include "BattleRulesTest.h"
#include "battle/rules/BattleLibrary.h"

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
        monster()->setUnitPosition(c.target);
        EXPECT_EQ(BattleLibrary::isExistTargetInCastRange(c.range, character(), monster()), c.isReached) << c.range;
        EXPECT_EQ(BattleLibrary::isExistTargetInCastRange(c.range, monster(), character()), c.isReached) << c.range;
    }
    EXPECT_FALSE(BattleLibrary::isExistTargetInCastRange(99, character(), nullptr));
}

TEST_F(ReachTest, SidesOfABattle) {
    start({{}, {}}, {{.no = 101}, {.no = 102}});
    EXPECT_TRUE(BattleLibrary::isEnemy(character(0), monster(101)));
    EXPECT_TRUE(BattleLibrary::isEnemy(monster(101), character(1)));
    EXPECT_FALSE(BattleLibrary::isEnemy(character(0), character(1)));
    EXPECT_FALSE(BattleLibrary::isEnemy(monster(101), monster(102)));
    EXPECT_FALSE(BattleLibrary::isEnemy(character(0), nullptr));
    EXPECT_TRUE(BattleLibrary::isEnemy(UnitId{UnitType::Character, 7}, character(0)));
    EXPECT_FALSE(BattleLibrary::isEnemy(UnitId(), character(0)));
}

TEST_F(ReachTest, TheNearestAndTheFarthest) {
    start({{.cell = {10, 10}}},
          {{.no = 1, .cell = {12, 10}}, {.no = 2, .cell = {10, 12}}, {.no = 3, .cell = {13, 10}, .hp = 0}});
    const std::vector<Unit*> units = BattleLibrary::getUnits(UnitType::Monster);
    EXPECT_EQ(BattleLibrary::getNearUnitContainRange(5, character(), units), monster(1));
    EXPECT_EQ(BattleLibrary::getDistanceUnitContainRange(5, character(), units), monster(1));
    EXPECT_EQ(BattleLibrary::getNearUnitContainRange(1, character(), units), nullptr);
    EXPECT_EQ(BattleLibrary::getUnitContainRange(3, {10, 10}, units, false).size(), 2u);
    EXPECT_EQ(BattleLibrary::getUnitContainRange(3, {10, 10}, units, true).size(), 3u);
    EXPECT_TRUE(BattleLibrary::isExistUnit(UnitType::None, {13, 10}));
    EXPECT_FALSE(BattleLibrary::isExistAliveUnit(UnitType::None, {13, 10}));
}

TEST_F(ReachTest, WhereAUnitGoesToStrike) {
    start({{.cell = {10, 10}}}, {{.cell = {20, 10}}});
    const BattleGrid& grid = battle->getMatrixDataList();
    EXPECT_EQ(BattleLibrary::getTargetCoord(grid, {10, 10}, 1, {20, 10}, 1), (Cell{19, 9}));
    EXPECT_EQ(BattleLibrary::getTargetCoord(grid, {10, 10}, 4, {20, 10}, 3), (Cell{15, 9}));
    // It stands there already.
    EXPECT_TRUE(BattleLibrary::getTargetCoord(grid, {19, 11}, 1, {20, 10}, 1).isNone());

    // The next ring, when there is no place beside the target.
    for (int x = 19; x <= 21; ++x)
        for (int y = 9; y <= 11; ++y) block({x, y});
    EXPECT_EQ(BattleLibrary::getTargetCoord(grid, {10, 10}, 1, {20, 10}, 1), (Cell{18, 9}));
    // A large one needs a place for its whole square.
    EXPECT_EQ(BattleLibrary::getTargetCoord2(grid, {10, 10}, 1, {20, 10}, 3), (Cell{17, 9}));

    character()->setSelectedSkill(makeSkill(13, 4, 0));
    EXPECT_EQ(BattleLibrary::getTargetCoordOfCharacter(character(), monster(), true), (Cell{16, 9}));

    monster()->setUnitPosition({8, 12});
    EXPECT_EQ(BattleLibrary::getTargetCoordForSkillRuin(character(), monster()), (Cell{9, 11}));
    EXPECT_TRUE(BattleLibrary::getTargetCoordForSkillRuin(character(), nullptr).isNone());
}

TEST_F(ReachTest, AChargeEndsAtWallsAndEnemies) {
    start({{.cell = {10, 10}}}, {{.cell = {20, 20}}});
    const auto mayStep = [](int half, Direction direction) {
        return BattleLibrary::isValidCharge({UnitType::Character, 0}, half, {10, 10}, direction);
    };
    EXPECT_TRUE(mayStep(0, 0));
    EXPECT_TRUE(mayStep(1, 0));
    // In the way of the large one's flank only.
    block({10, 12});
    EXPECT_TRUE(mayStep(0, 0));
    EXPECT_FALSE(mayStep(1, 0));
    EXPECT_FALSE(mayStep(1, 7));
    EXPECT_TRUE(mayStep(1, 1));
    // Opponents of an arena are no obstacle to themselves or their friends.
    monster()->setUnitPosition({40, 40});
    EXPECT_TRUE(BattleLibrary::isValidCharge({UnitType::Character, 5}, 0, {40, 40}, 1));
    monster()->setUnitPosition({11, 10});
    EXPECT_FALSE(mayStep(0, 1));
    EXPECT_TRUE(mayStep(0, 5));
    EXPECT_FALSE(mayStep(1, 5));
}

TEST_F(ReachTest, BulletsLeaveTheHands) {
    start({{}}, {{.no = 101, .size = 1}, {.no = 1302, .size = 5}});
    const auto offsetOf = [](Unit* unit, Direction direction) {
        unit->setDirection(direction);
        return BattleLibrary::getBulletStartPt(unit) - unit->getParentSprite()->getPosition();
    };
    EXPECT_EQ(offsetOf(monster(101), 2), (Vec2{17, 26}));
    EXPECT_EQ(offsetOf(monster(101), 5), (Vec2{-17, 9}));
    EXPECT_EQ(offsetOf(monster(1302), 3), (Vec2{75, -28}));
    EXPECT_EQ(BattleLibrary::getBulletStartPt(nullptr), Vec2());
}

}  // namespace
}  // namespace game
