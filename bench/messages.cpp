// From the received text to the last of ten open screens, with and without the message cipher.

#include <benchmark/benchmark.h>

#include <cstdlib>

#include "core/MessageKey.h"
#include "core/Screens.h"
#include "engine/base/Director.h"
#include "engine/scene/Layer.h"
#include "engine/storage/Files.h"
#include "network/CharacterInfoRequests.h"
#include "network/CommonRequests.h"
#include "network/EnchantRequests.h"
#include "network/NetworkManager.h"
#include "network/ShopRequests.h"
#include "platform/JNIManager.h"
#include "platform/JavaCallbacks.h"
#include "session/Session.h"
#include "toolkit/Reply.h"

namespace game {
namespace {

constexpr const char* MESSAGE_KEY = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKL";

// Stands for an open screen that waits for several answers. All of them lead to the same count,
// whose sum shows afterwards whether the message has come through to this screen.
class BusyScreen : public Screen {
public:
    void onNetworkCallback(const ServerMessage& message) override {
        static constexpr Reply<BusyScreen> REPLIES[] = {
            {KEY_GET_INVEN_LIST, &BusyScreen::count},  {KEY_AUTO_CLEAN_INVEN, &BusyScreen::count},
            {KEY_ADD_INVEN_SLOT, &BusyScreen::count},  {KEY_USE_CONSUME_ITEM, &BusyScreen::count},
            {KEY_SELL_INVEN_ITEM, &BusyScreen::count}, {KEY_EQUIP_ITEM, &BusyScreen::count},
            {KEY_ENCHANT_ITEM, &BusyScreen::count},    {KEY_GET_ITEM_INFO, &BusyScreen::count},
        };
        answer(this, REPLIES, message);
    }
    void count(const ServerMessage& message) { gold += message["gold"].asInt64(); }

    int64_t gold = 0;
};

// An answer that brings this many items with it.
std::string makeReply(int items) {
    // The gold must not be 0, since deliver takes a sum of 0 for a message that wasn't heard. With
    // no items the list is just empty.
    std::string text = R"({"mKey":"common","sKey":"getItemInfo","result":1,"gold":125000,"diamond":340,"items":[)";
    for (int i = 0; i < items; ++i) {
        text += i ? "," : "";
        // All items are alike, so the length of the text grows evenly with their number. The
        // description is JSON within a string, with its quotes escaped, and so makes the parser
        // unescape it.
        text +=
            R"({"r_no":1041,"i_no":31,"i_imgNo":12,"i_name":"강철 대검","i_type":"EQUIP","i_part":"HAND","i_level":12,)"
            R"("i_orgGrade":1,"i_grade":3,"i_useJob":1,"i_reqLevel":10,"i_baseAbil":120,"i_dura":7,"i_price":12500,)"
            R"("i_priceType":"GOLD","i_desc":"{\"desc\":\"오래된 검입니다.\",\"buffGroup\":3}","i_slotNo":3,"i_cnt":1,)"
            R"("i_enchant":5,"i_magicEnchant":1,"i_orgAbil":"|12|0|7|","i_optAbil":"|3|8|21|","i_optValue":"|4|2|9|"})";
    }
    return text + "]}";
}

// The step of no time lets the director take up the new scene, so that the ten screens are there
// before the first message is delivered.
void openTenScreens() {
    Files::getInstance()->setResourceRoot(std::getenv("GAME_RESOURCES"));
    startSession();
    Scene* scene = Scene::create();
    for (int i = 0; i < 10; ++i) scene->addChild(make<BusyScreen>());
    Director::getInstance()->replaceScene(scene);
    Director::getInstance()->step(0);
}

// Only the delivery is timed: the text is made by the caller and the screens are opened before the
// loop. The last screen is asked because a message that has reached it has gone the whole way. The
// bytes are those of the text as received, so for an enciphered one they are the enciphered
// length.
void deliver(benchmark::State& state, const std::string& text) {
    openTenScreens();
    for (auto _ : state) NetworkManager::getInstance()->onMessage(text);
    const auto* last = static_cast<const BusyScreen*>(screens().getLast());
    if (last->gold == 0) state.SkipWithError("The last screen has heard nothing");
    state.counters["bytes"] = static_cast<double>(text.size());
    // The key belongs to the whole process, so the one that encipheredReply sets must not outlast
    // its run.
    messageKey().set("");
}

void plainReply(benchmark::State& state) {
    deliver(state, makeReply(static_cast<int>(state.range(0))));
}
BENCHMARK(plainReply)->Arg(1)->Arg(5)->Arg(80)->Unit(benchmark::kMicrosecond);

void encipheredReply(benchmark::State& state) {
    // The library calls this function again for each number of items and while it looks for the
    // number of rounds. Being static, the start of Java happens at the first call only, and its
    // result holds for the later ones.
    static const bool HAS_JAVA = startJava(std::getenv("GAME_JAVA_CLASSES"));
    if (!HAS_JAVA) {
        state.SkipWithError("No Java");
        return;
    }
    // The key has to be set first, as the text is enciphered with what getTurned() makes of it.
    // Enciphering is done before deliver is called and so isn't timed.
    messageKey().set(MESSAGE_KEY);
    deliver(state, JNI::JNIManager::encrypt(makeReply(static_cast<int>(state.range(0))), messageKey().getTurned()));
}
BENCHMARK(encipheredReply)->Arg(1)->Arg(5)->Arg(80)->Unit(benchmark::kMicrosecond);

// What the cipher takes of it.
void decipher(benchmark::State& state) {
    // The same key goes into both directions here, without getTurned(), and no screens are open:
    // what remains is the deciphering alone. Its share can be read off against encipheredReply
    // with the same number of items.
    const std::string key = MESSAGE_KEY;
    const std::string text = JNI::JNIManager::encrypt(makeReply(static_cast<int>(state.range(0))), key);
    for (auto _ : state) benchmark::DoNotOptimize(JNI::JNIManager::decrypt(text, key));
}
BENCHMARK(decipher)->Arg(1)->Arg(5)->Arg(80)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
