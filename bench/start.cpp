// From a party's start to the first picture of its battle: the game's own work, with the pictures on the device. Beside
// it the game waits twice on purpose, a second each: while the party sees what it pays, and before the curtain rises.

#include <benchmark/benchmark.h>

#include <chrono>
#include <string>
#include <thread>

#include "GameWindow.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/BattleScene.h"
#include "engine/render/Renderer.h"
#include "engine/storage/Settings.h"
#include "lobby/RoomLayer.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "support/game/BattleSetup.h"
#include "support/game/HideNews.h"
#include "support/game/ServerData.h"
#include "title/GameDocument.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr int PARTY = 5;
constexpr int DUNGEON = 3;
constexpr int FIRST_MONSTER = 101;

// One frame, and all that the driver has to do for it.
void draw() {
    director().step(FRAME);
    // Reading the pixels back has to wait until the picture is drawn, so the driver's work falls
    // within the measured time.
    director().getRenderer().readScreen();
}

// Plays the server: wraps bare JSON members in an answer and draws one frame, so that each
// answer's consequences are measured. The text in `more` has no outer braces and must not be
// empty, as a comma stands before it.
void receive(const std::string& key, const std::string& more) {
    NetworkManager::getInstance()->onMessage(R"({"mKey": "dungeonLobby", "result": 1, "sKey": ")" + key + "\", " +
                                             more + "}");
    draw();
}

// At the pace of a clock: pictures are loaded meanwhile.
void wait(benchmark::State& state, float seconds) {
    state.PauseTiming();
    for (float time = 0; time < seconds; time += FRAME) {
        director().step(FRAME);
        std::this_thread::sleep_for(std::chrono::duration<float>(FRAME));
    }
    state.ResumeTiming();
}

// Slot 0 is the owner and has the player's own number; the others count on from it.
std::string listParty(const std::string& state) {
    std::string members;
    for (int slot = 0; slot < PARTY; ++slot) {
        const std::string no = std::to_string(BattleSetup::FIRST_NUMBER + slot);
        // The inner parentheses make a std::string first; otherwise two plain character pointers
        // would be added, which doesn't compile.
        members += (slot == 0 ? "" : ",") + (R"({"userNo": )" + no) + R"(, "cNo": )" + no +
                   R"(, "cName": "Garam", "jNo": 1, "jobSkin": 1, "roomNo": 7, "onOff": 1, "slotNo": )" +
                   std::to_string(slot) + R"(, "owner": )" + (slot == 0 ? "1" : "0") + R"(, "state": ")" + state +
                   "\"}";
    }
    return "\"userList\": [" + members + "]";
}

BattleSetup makeBattle() {
    BattleSetup setup{.players = {}, .monsters = {}, .dungeon = DUNGEON};
    for (int i = 0; i < PARTY; ++i) setup.players.push_back({.cell = {44 + i * 2, 36}, .job = i + 1});
    // Five columns and four rows, three cells apart: at i = 7 the monster has number 108, cell
    // {50, 45} and kind 4.
    for (int i = 0; i < 20; ++i)
        setup.monsters.push_back(
            {.no = FIRST_MONSTER + i, .cell = {44 + i % 5 * 3, 42 + i / 5 * 3}, .kind = 1 + i % 4});
    return setup;
}

void gatherParty() {
    Character* me = Character::create();
    me->setNo(BattleSetup::FIRST_NUMBER);
    player().setCharacter(me);
    director().replaceScene(VillageScene::scene());
    director().step(0);
    VillageScene::find()->open(
        RoomLayer::create({.room = {.channelNo = 1, .roomNo = 7, .dungeon = gameData().findDungeon(DUNGEON)}}));
    run(1);
    receive("getUserAndSlotInfoList", listParty("READY"));
}

void startedBattle(benchmark::State& state) {
    openGame();
    hideNews();
    // What the game sends is dropped; receive() supplies the answers in their order.
    NetworkManager::getInstance()->setWire([](const std::string&) {});
    NetworkManager::getInstance()->setConnected(true);
    GameDocument::apply(JsonDocument::parse(getGameDocument()));
    Settings::getInstance()->setInt("userNo", BattleSetup::FIRST_NUMBER);
    // receive() adds its own braces, so the detail loses its first character here and its last one
    // when it is handed over: {"a": 1} becomes "a": 1.
    const std::string detail = makeBattle().getDetail().substr(1);
    for (auto _ : state) {
        state.PauseTiming();
        gatherParty();
        state.ResumeTiming();

        receive("inputStartBattleBtn", R"("count": 4)");
        wait(state, 1);
        receive("checkBattleStartCount", R"("count": 0, "isGoBattle": 1)");
        receive("enterBattle", R"("battleDetailPartCnt": 1, "roomInfo": {"d_no": )" + std::to_string(DUNGEON) + ", " +
                                   listParty("READY") + "}");
        receive("getBattleDetail", detail.substr(0, detail.size() - 1));
        for (int slot = 0; slot < PARTY; ++slot)
            receive("battleDataLoading",
                    R"("state": "DATALOADED", "loadedUserNo": )" + std::to_string(BattleSetup::FIRST_NUMBER + slot));
        // Stops short of the full second, so that the battle's layer comes up in the timed frames
        // below and not in the untimed wait.
        wait(state, 0.95f);
        auto* stage = director().getRunningScene()->findChild<BattleScene>();
        // The layer is looked for before the count goes up, so 60 means that 59 pictures went by
        // without it.
        int frames = 0;
        while (!stage->findChild<BattleLayer>() && ++frames < 60) draw();
        draw();
        if (frames == 60) state.SkipWithError("no battle");
    }
    closeGame();
}
// A fixed count, as each round also spends about two untimed seconds in wait(), which the library
// would not consider when choosing one.
BENCHMARK(startedBattle)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
