// One frame of the village's map while a finger scrolls it: logic and batching, without the driver's part.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>

#include "Allocations.h"
#include "GameWindow.h"
#include "IdleDriver.h"
#include "engine/render/Renderer.h"
#include "engine/scene/TouchDispatcher.h"
#include "support/game/VillageSetup.h"
#include "village/MapLayer.h"

namespace game {
namespace {

MapLayer* openVillage() {
    openGame();
    loadStructures();
    auto* map = MapLayer::create([](int) {});
    for (const int structureNo : {5, 6, 7, 8, 12}) map->updateBadge(structureNo, structureNo);
    director().getRunningScene()->addChild(map);
    run(1.5f);
    return map;
}

template <bool IS_UPGRADING>
void scroll(benchmark::State& state) {
    MapLayer* map = openVillage();
    TouchDispatcher& finger = director().getTouchDispatcher();
    constexpr Vec2 START{240, 160};
    finger.touchBegan(0, START);
    isDriverIdle = true;
    int frame = 0;
    int calls = 0;
    const int before = allocations;
    for (auto _ : state) {
        if (IS_UPGRADING && frame % 300 == 0) map->upgradeStructureSprite(2);
        const float angle = static_cast<float>(++frame) / 20;
        finger.touchMoved(0, START + Vec2{std::sin(angle), std::cos(angle)} * 100);
        director().step(FRAME);
        calls = std::max(calls, director().getRenderer().getDrawCalls());
    }
    isDriverIdle = false;
    state.counters["calls"] = calls;
    state.counters["allocations"] = benchmark::Counter(allocations - before, benchmark::Counter::kAvgIterations);
    finger.touchCancelled(0);
    closeGame();
}

void scrolledMap(benchmark::State& state) {
    scroll<false>(state);
}
BENCHMARK(scrolledMap)->Unit(benchmark::kMicrosecond)->Iterations(2000);

void scrolledMapWhileUpgrading(benchmark::State& state) {
    scroll<true>(state);
}
BENCHMARK(scrolledMapWhileUpgrading)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
