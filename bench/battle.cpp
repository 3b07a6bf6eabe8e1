// What units on the battlefield ask for all the time.

#include <benchmark/benchmark.h>

#include "battle/rules/Path.h"

namespace game {
namespace {

// All over the field until the search gives up, for units of different size.
void searchInVain(benchmark::State& state) {
    BattleGrid grid;
    const Cell goal{90, 34};
    for (int x = -4; x <= 4; ++x)
        for (int y = -4; y <= 4; ++y)
            if (x != 0 || y != 0) grid.setCost(goal + Cell{x, y}, BattleGrid::BLOCKED);
    const Cell start{5, 34};
    const int size = static_cast<int>(state.range(0));
    for (auto _ : state) benchmark::DoNotOptimize(findPath(grid, start, goal, size));
}
BENCHMARK(searchInVain)->Arg(1)->Arg(3)->Arg(5)->Arg(9)->Unit(benchmark::kMicrosecond);

void walkAroundWall(benchmark::State& state) {
    BattleGrid grid;
    for (int y = 22; y < 47; ++y) grid.setCost({20, y}, BattleGrid::BLOCKED);
    const Cell start{15, 34};
    const Cell goal{25, 34};
    if (findStraightPath(grid, start, goal, 1, start).empty()) state.SkipWithError("no way");
    for (auto _ : state) benchmark::DoNotOptimize(findStraightPath(grid, start, goal, 1, start));
}
BENCHMARK(walkAroundWall)->Unit(benchmark::kMicrosecond);

void walkStraight(benchmark::State& state) {
    const BattleGrid grid;
    const Cell start{5, 5};
    for (auto _ : state) benchmark::DoNotOptimize(findStraightPath(grid, start, Cell{90, 60}, 1));
}
BENCHMARK(walkStraight)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
