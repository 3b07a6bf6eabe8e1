// One frame of a battle's logic, undrawn, with a full party, twenty monsters and thirty buffs.

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

#include "battle/scene/BattleLayer.h"
#include "battle/unit/BattleManager.h"
#include "core/GameSetup.h"
#include "engine/base/Director.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "model/Effect.h"
#include "network/NetworkManager.h"
#include "session/Session.h"
#include "support/Allocations.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"
#include "support/game/ServerData.h"
#include "title/GameDocument.h"

namespace game {
namespace {

constexpr float FRAME = 1.0f / 60;

Director& director() {
    return *Director::getInstance();
}

// Five players stand in a row, with the monsters below in four rows of five. Monster i = 7 has
// number 108 and stands at x = 44 + 2 * 3 = 50, y = 42 + 1 * 3 = 45. The numbers 101 to 120 are
// used again by openBattle() and measure().
BattleSetup makeCrowd() {
    BattleSetup setup{.monsters = {}};
    setup.players.clear();
    for (int i = 0; i < 5; ++i) setup.players.push_back({.cell = {44 + i * 2, 36}, .job = i + 1});
    for (int i = 0; i < 20; ++i)
        setup.monsters.push_back(
            {.no = 101 + i, .cell = {44 + i % 5 * 3, 42 + i / 5 * 3}, .hp = 900, .sight = 4, .roam = 0});
    return setup;
}

BattleLayer* openBattle() {
    const std::filesystem::path resources = std::getenv("GAME_RESOURCES");
    Files::getInstance()->setResourceRoot(resources);
    Files::getInstance()->setWritablePath(resources.parent_path() / "download/");
    setUpFiles();
    startSession();
    NetworkManager::getInstance()->setWire([](const std::string&) {});
    GameDocument::apply(JsonDocument::parse(getGameDocument()));

    director().replaceScene(Scene::create());
    director().step(0);
    makeCrowd().start();
    director().getRunningScene()->addChild(EmptyScreen::create(ScreenRole::BattleScene));
    BattleLayer* layer = BattleLayer::create();
    director().getRunningScene()->addChild(layer);
    // Thirty buffs on twenty monsters: 101 to 110 carry two, the others one. The keys differ, so
    // monster 101 has both B0 and B20.
    for (int i = 0; i < 30; ++i) {
        Buff* buff = Buff::create();
        buff->kind = "ADD";
        buff->key = "B" + std::to_string(i);
        buff->source = Buff::Source::Terrain;
        buff->no = 1;
        buff->time = 1e6;
        layer->getUpdates().updateBuff(battleData()->getMonster(101 + i % 20), buff);
    }
    // Two seconds pass before anything is measured, which keeps the battle's opening out of the
    // result.
    for (int i = 0; i < 120; ++i) director().step(FRAME);
    return layer;
}

void measure(benchmark::State& state, int hitsPerSecond) {
    BattleLayer* layer = openBattle();
    // Frames from one hit to the next: 20 hits a second give 60 / 20 = 3. Zero means no hits, and
    // so would more than 60, as the division then gives 0.
    const int pause = hitsPerSecond > 0 ? 60 / hitsPerSecond : 0;
    int frame = 0;
    const int before = allocations;
    for (auto _ : state) {
        if (pause > 0 && frame % pause == 0) {
            // The hits go round the crowd: with a pause of 3, frame 0 hits monster 101, frame 3
            // hits 102, and frame 60 is back at 101.
            Monster* monster = battleData()->getMonster(101 + frame / pause % 20);
            // 900 is the hp that makeCrowd() gave the monsters, passed anew with each hit.
            layer->getUpdates().updateHp(battleData()->getMyHero(), monster, 900, {{"normalDmg", -12}});
        }
        ++frame;
        director().step(FRAME);
    }
    state.counters["allocations"] = benchmark::Counter(allocations - before, benchmark::Counter::kAvgIterations);
    // Takes the battle off the stage before the next benchmark opens its own.
    director().replaceScene(Scene::create());
    director().step(0);
}

void quietFrame(benchmark::State& state) {
    measure(state, 0);
}
BENCHMARK(quietFrame)->Unit(benchmark::kMicrosecond)->Iterations(50);

void busyFrame(benchmark::State& state) {
    measure(state, 20);
}
// 2000 frames with a hit in each third one make 667 hits, 33 or 34 for each monster.
BENCHMARK(busyFrame)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
