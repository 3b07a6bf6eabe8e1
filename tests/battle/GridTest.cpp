/*
 * Checks the arithmetic between cells, points on the map and the eight directions. Cells are
 * turned into points and back over the whole grid, and directions are derived from single steps
 * and from distant targets.
 */
#include "battle/model/BattleGrid.h"
#include "battle/model/CellPlaces.h"
#include "battle/model/Direction.h"
#include "support/game/GameTest.h"
#include "support/game/Printers.h"

namespace game {

namespace {

class GridTest : public GameTest {};

TEST_F(GridTest, EveryCellIsFoundAtItsPlace) {
    const Vec2 origin = positionOf({0, 0});
    EXPECT_EQ(origin, (Vec2{240, -952}));
    EXPECT_EQ(positionOf({1, 0}) - origin, (Vec2{16, 14}));
    EXPECT_EQ(positionOf({0, 1}) - origin, (Vec2{-16, 14}));

    // Also where the middle of the screen lies between two points.
    for (const Size screen : {Size{960, 640}, Size{1333, 777}}) {
        // The screen is director state shared with other code, so it is set back at the end.
        director()->setScreenSize(screen);
        for (int x = 0; x < BattleGrid::WIDTH; ++x)
            for (int y = 0; y < BattleGrid::HEIGHT; ++y) ASSERT_EQ(cellAt(positionOf({x, y})), (Cell{x, y}));
    }
    director()->setScreenSize({960, 640});
}

TEST_F(GridTest, AStepIsSeenInItsDirection) {
    const Cell from{10, 10};
    for (int direction = 0; direction < 8; ++direction)
        EXPECT_EQ(directionOfStep(3, from, from + STEPS[static_cast<size_t>(direction)]), direction);
    // Without a step the direction given first is kept.
    EXPECT_EQ(directionOfStep(3, from, from), 3);
}

TEST_F(GridTest, LargeUnitsTurnOnlyWhenTheTargetLeavesTheirBand) {
    const Cell from{10, 10};
    // An offset within the tolerance counts as none. From 10:10 with 2, the target 20:12 is
    // straight along x, direction 1, while 20:13 is diagonal, direction 0. If both offsets lie
    // within it, y decides: 11:11 with 1 gives 7.
    const struct {
        Cell to;
        int tolerance;
        Direction direction;
    } CASES[] = {
        {{11, 11}, 0, 0}, {{11, 10}, 0, 1}, {{11, 9}, 0, 2},  {{10, 9}, 0, 3},  {{9, 9}, 0, 4},
        {{9, 10}, 0, 5},  {{9, 11}, 0, 6},  {{10, 11}, 0, 7}, {{10, 10}, 0, 4}, {{11, 11}, 1, 7},
        {{9, 9}, 1, 3},   {{11, 10}, 1, 1}, {{9, 10}, 1, 5},  {{20, 12}, 2, 1}, {{20, 13}, 2, 0},
    };
    for (const auto& c : CASES)
        EXPECT_EQ(directionTo(4, from, c.to, c.tolerance), c.direction)
            << c.to.x << ":" << c.to.y << " within " << c.tolerance;
}

}  // namespace
}  // namespace game
