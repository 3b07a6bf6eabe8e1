// The village: entering it, opening its menus, and one frame while a finger scrolls it, without the driver's part.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>
#include <ctime>

#include "GameWindow.h"
#include "IdleDriver.h"
#include "engine/render/Renderer.h"
#include "engine/scene/TouchDispatcher.h"
#include "lib/TextFormat.h"
#include "model/Character.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "support/Allocations.h"
#include "support/FindText.h"
#include "support/RunUntil.h"
#include "support/game/HideNews.h"
#include "support/game/ServerData.h"
#include "title/GameDocument.h"
#include "village/MapLayer.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// Hands the game an answer as if the server had sent it, but draws no frame, so several answers
// can fall into one step. The text in `more` is bare JSON members and must not be empty.
void reply(const std::string& key, const std::string& more) {
    NetworkManager::getInstance()->onMessage(R"({"mKey": "village", "result": 1, "sKey": ")" + key + "\", " + more +
                                             "}");
}

void startGame() {
    openGame();
    hideNews();
    GameDocument::apply(JsonDocument::parse(getGameDocument()));
    NetworkManager::getInstance()->setWire([](const std::string&) {});
    NetworkManager::getInstance()->setConnected(true);
    Character* me = Character::create();
    me->setName("Garam");
    me->setLevel(9);
    me->setSkillPoint(1);
    player().setCharacter(me);
}

// Ten members of the player's guild, each in other clothes.
std::string listGuild() {
    // The empty object at the head lets every member start with a comma.
    std::string list = "{}";
    // Jobs run from 2 to 8 and then from 1 to 3, while clothes run from 9 to 18: members 1 and 9
    // share job 2 but wear 9 and 17.
    for (int no = 1; no <= 10; ++no)
        list += formatText(R"(, {"c_no": %d, "c_name": "Member%d", "j_no": %d, "c_jobSkin": %d, "is_online": 1})", no,
                           no, no % 8 + 1, no + 8);
    return "\"guildPeople\": [" + list + "]";
}

// From the end of the screen before it to the first picture of the whole village, but for the server's part.
void enterVillage() {
    static const std::string structures = "\"structureList\": " + getStructureList();
    director().replaceScene(VillageScene::scene());
    director().step(0);
    reply("getStructureList", structures);
    reply("getGuildPeopleForVillageMap", listGuild());
    reply("getBadgeInfo", R"("newPostCount": 8, "fringCompleteCnt": 12, "guildReqCount": 5, "SHOP": 1, "PRIVATE": 1,
        "achievementCountList": [{"ach_type": "DAILY", "cnt": 7}], "purchaseEventInfo": {"desc": "10% more!"})");
    reply("getQuestInfo", R"("receive_level": 10, "itemInfo": {"i_name": "Sword"})");
    reply("serverTime", R"("time": "Mon Jan 06 2020 20:15:30")");
    director().step(FRAME);
}

void enteredVillage(benchmark::State& state) {
    startGame();
    // The first entry pays for whatever is made once and kept, such as the list of structures, so
    // it stays outside the measurement.
    enterVillage();
    for (auto _ : state) enterVillage();
    closeGame();
}
BENCHMARK(enteredVillage)->Unit(benchmark::kMillisecond)->Iterations(5);

void openedMenu(benchmark::State& state) {
    startGame();
    enterVillage();
    run(2);
    // Empties the driver's queue, so that drawing left over from the village isn't charged to the
    // first menu.
    glFinish();
    for (auto _ : state) {
        MenuLayer* menu = VillageScene::find()->openMenu(static_cast<int>(state.range(0)));
        director().step(FRAME);
        // Here the driver's part counts: the clock runs until the menu's first picture is drawn.
        glFinish();
        state.PauseTiming();
        menu->removeFromParent();
        run(0.5f);
        // Some drivers still have all of these frames to draw.
        glFinish();
        state.ResumeTiming();
    }
    closeGame();
}
BENCHMARK(openedMenu)->Unit(benchmark::kMillisecond)->DenseRange(0, 9)->Arg(12)->Iterations(3);

// What the processor has worked for this thread; other programs don't count.
double getThreadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

// The longest frame while people come into the village whose pictures have to be loaded, without the driver's part.
void peopleComing(benchmark::State& state) {
    startGame();
    for (auto _ : state) {
        enterVillage();
        run(1);
        isDriverIdle = true;
        double longest = 0;
        // The condition takes the step itself, so that the clock can be read right before and
        // after it. It ends at the name of the last of the ten guild members.
        runUntil([&] {
            const double start = getThreadSeconds();
            director().step(FRAME);
            // Work done by other threads doesn't count, since the clock is this thread's own.
            longest = std::max(longest, getThreadSeconds() - start);
            return findText(VillageScene::find(), "Member10") != nullptr;
        });
        isDriverIdle = false;
        // Frames of 3, 9 and 4 milliseconds report 9, and the benchmark then averages the longest
        // frames of its rounds.
        state.SetIterationTime(longest);
        state.counters["heapMegabytes"] = static_cast<double>(bytesInUse) / 1e6;
    }
    closeGame();
}
BENCHMARK(peopleComing)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);

template <bool IS_UPGRADING>
void scroll(benchmark::State& state) {
    startGame();
    enterVillage();
    // The people have to be there first, or the loading of their pictures would fall into the
    // measured frames.
    runUntil([] { return findText(VillageScene::find(), "Member10") != nullptr; });
    run(4);
    TouchDispatcher& finger = director().getTouchDispatcher();
    constexpr Vec2 START{240, 160};
    finger.touchBegan(0, START);
    isDriverIdle = true;
    int frame = 0;
    int calls = 0;
    // Read after the preparation; the difference is divided by the number of frames, so 4,000
    // allocations in 2,000 frames show as 2.
    const int before = allocations;
    for (auto _ : state) {
        // Seven upgrades in 2,000 frames: at 0, 300 and so on to 1,800.
        if (IS_UPGRADING && frame % 300 == 0) VillageScene::find()->getMapLayer()->upgradeBuilding(2);
        // The finger circles START at a distance of 100, one turn in about 126 frames (2 pi times
        // 20), so it moves in each frame.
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

// Results are listed by function name, so the two cases get plain names instead of template
// arguments.
void scrolledVillage(benchmark::State& state) {
    scroll<false>(state);
}
BENCHMARK(scrolledVillage)->Unit(benchmark::kMicrosecond)->Iterations(2000);

void scrolledVillageWhileUpgrading(benchmark::State& state) {
    scroll<true>(state);
}
BENCHMARK(scrolledVillageWhileUpgrading)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
