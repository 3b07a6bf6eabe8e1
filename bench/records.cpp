// Items from a server's reply, and a screen full of their icons.

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

#include "core/GameSetup.h"
#include "engine/base/Director.h"
#include "engine/platform/Application.h"
#include "engine/render/Renderer.h"
#include "engine/render/TextureCache.h"
#include "engine/scene/Layer.h"
#include "engine/storage/Files.h"
#include "model/Item.h"
#include "toolkit/ItemIcon.h"

namespace game {
namespace {

// Also the number of different pictures: item i asks for picture 1 + i % 40, so the forty icons of
// a screen share none of them.
constexpr int ICONS = 40;

// As an inventory's reply lists it, with marks of all kinds.
std::string makeItemJson(int number) {
    // The number decides what differs. Item 7 is a piece of equipment of grade 3 with picture 8;
    // item 9 can be divided by 3 and so is a potion, of type USE and in a bundle. The rest is the
    // same for all.
    const std::string no = std::to_string(number);
    const std::string grade = std::to_string(1 + number % 5);
    const bool isPotion = number % 3 == 0;
    return R"({"r_no":)" + no + R"(,"user_no":12,"c_no":34,"i_no":)" + no + R"(,"i_imgNo":)" +
           std::to_string(1 + number % ICONS) + R"(,"i_name":"강철 대검 )" + no + R"(","i_type":")" +
           (isPotion ? "USE" : "EQUIP") + R"(","i_part":"HAND","i_isBundle":)" + (isPotion ? "1" : "0") +
           R"(,"i_level":12,"i_orgGrade":1,"i_grade":)" + grade +
           R"(,"i_useJob":1,"i_reqLevel":10,"i_baseAbil":120,"i_defaultAbil":100,"i_dura":7,"i_price":12500,)"
           R"("i_priceType":"GOLD","i_desc":"{\"desc\":\"오래된 검입니다.\",\"buffGroup\":3}","i_isDrop":1,"i_isSale":1,)"
           R"("i_canAuction":1,"i_belong":0,"i_slotNo":)" +
           no +
           R"(,"i_cnt":12,"i_isUnknown":0,"i_enchant":5,)"
           R"("i_magicEnchant":1,"i_ownerNo":3,"i_orgAbil":"|12|0|7|","i_optAbil":"|3|8|21|","i_optValue":"|4|2|9|",)"
           R"("materialList":[],"setItems":[{"i_no":1,"i_name":"투구","isEquip":1},{"i_no":2,"i_name":"갑옷","isEquip":0}]})";
}

// A bare list without the envelope of a message, as it goes straight to readRecords. The items are
// numbered from 0, and a count of 0 gives "[]".
std::string makeReply(int count) {
    std::string text = "[";
    for (int i = 0; i < count; ++i) text += (i ? "," : "") + makeItemJson(i);
    return text + "]";
}

void readThousandItems(benchmark::State& state) {
    const std::string reply = makeReply(1000);
    for (auto _ : state) {
        // Parsing the text is timed along with making the items, and so is letting go of them in
        // the next line. Only the text itself is made beforehand.
        benchmark::DoNotOptimize(readRecords<Item>(JsonDocument::parse(reply)));
        drainAutoreleasePool();
    }
}
BENCHMARK(readThousandItems)->Unit(benchmark::kMillisecond);

// A screen full of downloaded pictures.
class IconScreen {
public:
    // The downloads are looked for beside the resources: "data/assets" leads to "data/download/".
    // With a slash at its end the path would lead to "data/assets/download/", as parent_path()
    // then takes off no more than the slash.
    IconScreen() {
        const std::filesystem::path resources = std::getenv("GAME_RESOURCES");
        Files::getInstance()->setResourceRoot(resources);
        Files::getInstance()->setWritablePath(resources.parent_path() / "download/");
        openWindow({.title = "Icons", .hidden = true});
        Director::getInstance()->setDrawing(true);
        setUpFiles();
        setUpStage();
        // The items are held by the member, so they outlive the draining of the pool after each
        // round, and every build can use them again.
        _items = readRecords<Item>(JsonDocument::parse(makeReply(ICONS)));
    }

    // Ten icons to a row, 40 apart: icon 23 sits at (160, 140). This class keeps no hold on the
    // scene, so whoever wants it beyond the next draining must hold it.
    Node* build() const {
        auto* screen = Scene::create();
        for (int i = 0; i < ICONS; ++i) {
            Node* icon = makeItemIcon(*_items[i], true, true);
            icon->setPosition(static_cast<float>(40 + i % 10 * 40), static_cast<float>(60 + i / 10 * 40));
            screen->addChild(icon);
        }
        return screen;
    }

private:
    std::vector<RefPtr<Item>> _items;
};

void buildFortyIcons(benchmark::State& state) {
    // Made once before the loop, so opening the window and reading the items aren't timed.
    const IconScreen screen;
    for (auto _ : state) {
        benchmark::DoNotOptimize(screen.build());
        drainAutoreleasePool();
    }
}
BENCHMARK(buildFortyIcons)->Unit(benchmark::kMillisecond);

// With every picture still to be read from its file.
void buildFortyIconsTheFirstTime(benchmark::State& state) {
    const IconScreen screen;
    for (auto _ : state) {
        state.PauseTiming();
        // Emptying the cache happens while the clock stands still; only the reading that it causes
        // is timed. The former round's icons have been drained by then.
        TextureCache::getInstance()->removeAll();
        state.ResumeTiming();
        benchmark::DoNotOptimize(screen.build());
        drainAutoreleasePool();
    }
}
BENCHMARK(buildFortyIconsTheFirstTime)->Unit(benchmark::kMillisecond);

void drawFortyIcons(benchmark::State& state) {
    const IconScreen screen;
    Director* director = Director::getInstance();
    // The cast holds because build() makes a Scene and hands it out as a Node. The step after it
    // brings the scene onto the stage and draws it once, so the first picture isn't among the
    // timed ones.
    director->replaceScene(static_cast<Scene*>(screen.build()));
    director->step(0);
    for (auto _ : state) director->step(1.0f / 60);
    state.counters["drawCalls"] = director->getRenderer().getDrawCalls();
    // An empty scene takes the place of the icons, and the step carries the change out while the
    // screen with its items still exists.
    director->replaceScene(Scene::create());
    director->step(0);
}
BENCHMARK(drawFortyIcons)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
