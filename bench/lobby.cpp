// A lobby of 200 rooms, beside the driver's part: the frame in which a new list arrives, and those in which a finger
// throws the list about. "worst" is the longest frame in microseconds; a phone has 16,000.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <string>

#include "GameWindow.h"
#include "IdleDriver.h"
#include "engine/scene/TouchDispatcher.h"
#include "lib/JsonView.h"
#include "lobby/DungeonLobbyLayer.h"
#include "model/Character.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "support/game/ServerData.h"
#include "title/GameDocument.h"

namespace game {
namespace {

constexpr int ROOMS = 200;

// Hands the text straight to the network manager, as a message that has arrived, so that no server
// is needed.
void receive(const std::string& json) {
    NetworkManager::getInstance()->onMessage(json);
}

// The room numbers run on from the first, so listRooms(1) gives 1 to 200 where listRooms(0) gave 0
// to 199: one room goes and one comes. The users run from 1 to 5, which makes every fifth room a
// full one, and the dungeons from 1 to 12.
std::string listRooms(int first) {
    std::string rooms;
    for (int i = 0; i < ROOMS; ++i) {
        const std::string no = std::to_string(first + i);
        rooms += (rooms.empty() ? "" : ",") + (R"({"roomNo": )" + no) + R"(, "roomName": "Come along, number )" + no +
                 R"(", "roomState": "STANBY", "dNo": )" + std::to_string(1 + i % 12) + R"(, "userCnt": )" +
                 std::to_string(1 + i % 5) + R"(, "maxUserCnt": 5})";
    }
    return R"({"mKey": "dungeonLobby", "sKey": "getRoomInfoList", "result": 1, "roomInfoList": [)" + rooms + "]}";
}

// The game data comes before the character and the layer, and the layer is in the running scene
// before the two answers arrive, so that there is a lobby for them.
void openLobby() {
    openGame();
    GameDocument::apply(JsonDocument::parse(getGameDocument()));
    player().setCharacter(Character::create(JsonDocument::parse(R"({"c_no": 1, "c_level": 12, "c_fatigue": 60})")));
    director().getRunningScene()->addChild(DungeonLobbyLayer::create({.channelNo = 1}));
    receive(R"({"mKey": "dungeonLobby", "sKey": "enterDungeonLobby", "result": 1, "channelNo": 1})");
    receive(listRooms(0));
    run(1);
}

// Of this thread, in microseconds: what other programs take does not count.
double getTimeSpent() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e6 + static_cast<double>(time.tv_nsec) / 1e3;
}

// The given function gets the number of the frame, from 0, and makes its input; the step after it
// is timed together with it. The driver is idle only during the loop: the lobby is opened and the
// game closed with the real one.
template <class Frame>
void measure(benchmark::State& state, Frame frame) {
    openLobby();
    isDriverIdle = true;
    double worst = 0;
    int number = 0;
    for (auto _ : state) {
        const double start = getTimeSpent();
        frame(number++);
        director().step(FRAME);
        worst = std::max(worst, getTimeSpent() - start);
    }
    isDriverIdle = false;
    state.counters["worst"] = worst;
    closeGame();
}

void refreshedRooms(benchmark::State& state) {
    // Frame 0 brings the same list that openLobby has shown, and each later one a list moved on by
    // one room.
    measure(state, [](int number) { receive(listRooms(number)); });
}
BENCHMARK(refreshedRooms)->Unit(benchmark::kMicrosecond)->Iterations(300);

void scrolledRooms(benchmark::State& state) {
    measure(state, [](int number) {
        constexpr int STROKE = 20;  // frames
        constexpr Vec2 START{100, 80};
        TouchDispatcher& finger = director().getTouchDispatcher();
        // A stroke begins at height 80 in step 0, moves by 6 a frame up to 188 in step 18, and
        // ends at 194 in step 19. Then the finger is set down at 80 again.
        const int step = number % STROKE;
        const Vec2 point = START + Vec2{0, static_cast<float>(step) * 6};
        if (step == 0) {
            finger.touchBegan(0, point);
        } else if (step == STROKE - 1) {
            finger.touchEnded(0, point);
        } else {
            finger.touchMoved(0, point);
        }
    });
}
// A multiple of the stroke's 20 frames: the last one, number 1499, is a step 19, so no touch is
// left open when the game closes.
BENCHMARK(scrolledRooms)->Unit(benchmark::kMicrosecond)->Iterations(1500);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
