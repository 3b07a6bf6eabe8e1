// One frame of the village's map while a finger scrolls it: logic and batching, without the driver's part.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>

#include "Allocations.h"
#include "IdleDriver.h"
#include "core/GameSetup.h"
#include "engine/base/Director.h"
#include "engine/platform/Application.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layer.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/storage/Files.h"
#include "support/game/VillageSetup.h"
#include "village/MapLayer.h"

namespace game {
namespace {

constexpr float FRAME = 1.0f / 60;

Director& director() {
    return *Director::getInstance();
}

void run(float seconds) {
    for (float time = 0; time < seconds; time += FRAME) director().step(FRAME);
}

MapLayer* openVillage() {
    const std::filesystem::path resources = std::getenv("GAME_RESOURCES");
    Files::getInstance()->setResourceRoot(resources);
    Files::getInstance()->setWritablePath(resources.parent_path() / "download/");
    openWindow({.title = "Benchmark", .size = {960, 640}, .hidden = true});
    director().setDrawing(true);
    setUpFiles();
    setUpStage();
    loadStructures();
    director().replaceScene(Scene::create());
    director().step(0);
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
    director().replaceScene(Scene::create());
    director().step(0);
    closeWindow();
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
