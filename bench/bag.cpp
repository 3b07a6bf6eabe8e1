// A bag of 100 slots, all of them full: opening it with its pictures at hand, and one frame while an item is carried
// about, without the driver's part.

#include <benchmark/benchmark.h>

#include <cmath>

#include "GameWindow.h"
#include "IdleDriver.h"
#include "engine/scene/TouchDispatcher.h"
#include "inventory/InvenLayer.h"
#include "lib/JsonView.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "network/NetworkManager.h"
#include "support/Allocations.h"
#include "support/game/ServerData.h"
#include "title/GameDocument.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int SLOTS = 100;
// Must be the same as the c_no that startGame() writes into its character.
constexpr int ME = 5;

// As the server writes them: every kind of item that there is, one after the other.
std::string listItems() {
    // The index i runs from 0 to 99. The first item gets slot 1, count 1 and enchant 0; the last
    // gets slot 100, count 1 + 99 % 9 = 1 and enchant 99 % 7 = 1.
    return askGameData("Array.from({ length: " + std::to_string(SLOTS) +
                           " }, (_, i) => ({ ...data.items[i % data.items.length], r_no: i + 1, i_slotNo: i + 1, "
                           "i_cnt: 1 + i % 9, c_no: " +
                           std::to_string(ME) + ", i_enchant: i % 7 }))",
                       "en");
}

void startGame() {
    openGame();
    GameDocument::apply(JsonDocument::parse(getGameDocument()));
    // Set after the document is applied, so that this count is the one that stands.
    gameData().getGameConfig().invenSlotCount = SLOTS;
    // Requests go nowhere; openBag() hands in the answer itself.
    NetworkManager::getInstance()->setWire([](const std::string&) {});
    NetworkManager::getInstance()->setConnected(true);
    player().setCharacter(Character::create(JsonDocument::parse(R"({"c_no": 5, "c_level": 12, "j_no": 1})")));
}

InvenLayer* openBag() {
    // Static, so the text is put together on the first call only and not within the measured loop.
    static const std::string list = R"({"mKey": "common", "sKey": "getInvenList", "result": 1, "slotCnt": )" +
                                    std::to_string(SLOTS) + R"(, "invenItemList": )" + listItems() + "}";
    InvenLayer* bag = InvenLayer::create(STRUCTURE_STORAGE);
    director().getRunningScene()->addChild(bag);
    NetworkManager::getInstance()->onMessage(list);
    director().step(FRAME);
    return bag;
}

void openedBag(benchmark::State& state) {
    startGame();
    // Opened once beforehand with the driver at work, so the loop finds the pictures loaded.
    openBag()->removeFromParent();
    isDriverIdle = true;
    for (auto _ : state) openBag()->removeFromParent();
    isDriverIdle = false;
    closeGame();
}
BENCHMARK(openedBag)->Unit(benchmark::kMillisecond)->Iterations(50);

void draggedItem(benchmark::State& state) {
    startGame();
    const InvenLayer* bag = openBag();
    const Vec2 start = centreOf(bag->getItemTable()->getSlotRect(5));
    TouchDispatcher& finger = director().getTouchDispatcher();
    finger.touchBegan(0, start);
    // The finger rests for a second before it moves, so that the item is being carried when
    // measuring starts.
    run(1);
    isDriverIdle = true;
    int frame = 0;
    const int before = allocations;
    for (auto _ : state) {
        // A twentieth of a radian per frame: the finger circles at a distance of 60 and needs
        // about 126 frames for one round.
        const float angle = static_cast<float>(++frame) / 20;
        finger.touchMoved(0, start + Vec2{std::sin(angle), std::cos(angle)} * 60);
        director().step(FRAME);
    }
    isDriverIdle = false;
    // Divided by the number of iterations, so it tells the allocations of one frame.
    state.counters["allocations"] = benchmark::Counter(allocations - before, benchmark::Counter::kAvgIterations);
    // Ends the touch before the scene beneath it goes.
    finger.touchCancelled(0);
    closeGame();
}
BENCHMARK(draggedItem)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
