/*
 * Tries findStraightPath on a grid of its own, without a battle around it. A path begins with the
 * start and stops one cell short of the goal; an empty one means that there is no way or no need
 * to go. The fixture's findPath() passes the start once more as the middle of the search window,
 * or nothing when the whole grid may be used.
 */
#include <algorithm>

#include "battle/model/BattleGrid.h"
#include "battle/rules/Path.h"
#include "support/game/Printers.h"

namespace game {
namespace {

using Path = std::vector<Cell>;

class PathTest : public testing::Test {
protected:
    // From `low` to `high` in the column `x`.
    void buildWall(int x, int low, int high) {
        for (int y = low; y <= high; ++y) grid.setCost({x, y}, BattleGrid::BLOCKED);
    }

    Path findPath(Cell start, Cell goal, int size = 1, bool wholeGrid = false) {
        return findStraightPath(grid, start, goal, size, wholeGrid ? std::nullopt : std::optional(start));
    }

    BattleGrid grid;
};

TEST_F(PathTest, StraightAheadWithoutTheGoal) {
    // Diagonal steps come first: three of them use up the difference of 3 in x, one straight step
    // follows, and the goal (13, 15) itself is left out.
    EXPECT_EQ(findPath({10, 10}, {13, 15}), (Path{{10, 10}, {11, 11}, {12, 12}, {13, 13}, {13, 14}}));
    EXPECT_EQ(findPath({10, 10}, {10, 10}), Path());
    EXPECT_EQ(findPath({10, 10}, {96, 10}), Path());
    EXPECT_EQ(findPath({-1, -1}, {10, 10}), Path());
}

TEST_F(PathTest, ThroughTheGapInAWall) {
    buildWall(12, 0, 68);
    // Cost 0 opens a single cell of the wall again, so a way across has to lead through it.
    grid.setCost({12, 14}, 0);
    const Path path = findPath({10, 10}, {14, 10});
    ASSERT_GE(path.size(), 2u);
    EXPECT_EQ(path.front(), (Cell{10, 10}));
    EXPECT_NE(std::find(path.begin(), path.end(), Cell{12, 14}), path.end());
    for (size_t i = 1; i < path.size(); ++i) {
        EXPECT_TRUE(grid.isFree(path[i]));
        // Holds only if neighbours in the path are one step apart; a jump over a cell would fail
        // here.
        EXPECT_EQ(path[i - 1] + stepTowards(path[i - 1], path[i]), path[i]);
    }
    // It has no room for a large one.
    EXPECT_EQ(findPath({10, 10}, {14, 10}, 3), Path());
}

TEST_F(PathTest, OfEqualWaysTheFirstFound) {
    buildWall(11, 10, 10);
    EXPECT_EQ(findPath({10, 10}, {12, 10}), (Path{{10, 10}, {11, 9}}));
}

TEST_F(PathTest, OnlyWithinTheWindowUnlessAllowed) {
    buildWall(14, 0, 40);
    // The wall's open end is at y 41, 19 rows from the start, which is farther than the window
    // reaches.
    EXPECT_EQ(findPath({10, 22}, {18, 22}), Path());
    EXPECT_FALSE(findPath({10, 22}, {18, 22}, 1, true).empty());
}

TEST_F(PathTest, ALargeUnitKeepsItsDistance) {
    buildWall(20, 8, 8);
    const Path path = findPath({10, 10}, {30, 10}, 5, true);
    EXPECT_GE(path.size(), 20u);
    // A square of 5 covers 2 cells to either side of its middle. Row 10 is just 2 away from the
    // block, so the straight way is barred and the path has to bend.
    for (const Cell cell : path) EXPECT_FALSE(isWithin({20, 8}, cell, 2));
    // Its square does not fit into the field there.
    EXPECT_EQ(findPath({10, 10}, {30, 1}, 5, true), Path());
}

}  // namespace
}  // namespace game
