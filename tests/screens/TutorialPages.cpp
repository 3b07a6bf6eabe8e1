/*
 * Plays the tutorial battle up to a chosen point and ends a gallery page there. The show functions
 * build on one another: the talk starts the battle, the first guide taps through the talk, and the
 * panels follow a tap on the dragon. Each later page therefore replays the earlier steps from the
 * start, and a changed wait or number of taps shifts the pages that come after it.
 */
#include "battle/unit/BattleManager.h"
#include "screens/ShowBattle.h"

namespace game {
namespace {

// Used in the setup and again to find the monster in the battle data, so both must name the same
// number.
constexpr int DRAGON = 1302;

const BattleSetup FIRST_BATTLE{
    .players = {{"Garam", {48, 36}, 1000}},
    .monsters = {{.no = DRAGON, .cell = {58, 33}, .hp = 990, .kind = 20, .name = "Dragon", .size = 5, .scale = 1.3f}},
    .dungeon = 17,
    .isTutorial = true};

void tap(Gallery& gallery, BattleLayer* layer, Vec2 point, int times = 1) {
    for (int i = 0; i < times; ++i) {
        const RefPtr<Touch> touch = new Touch(0, point);
        // The touch is born with one reference and RefPtr adds its own. Dropping the first leaves
        // RefPtr as the owner, which frees it after the round.
        touch->release();
        layer->onTouchBegan(touch);
        layer->onTouchEnded(touch);
        gallery.run(0.6f);
    }
}

const GalleryPage opening("tutorial_1_opening", [](Gallery& gallery) {
    showBattle(gallery, FIRST_BATTLE);
    gallery.run(5);
});

BattleLayer* showTalk(Gallery& gallery) {
    BattleLayer* layer = showBattle(gallery, FIRST_BATTLE);
    gallery.run(18);
    return layer;
}

const GalleryPage talk("tutorial_2_talk", [](Gallery& gallery) {
    showTalk(gallery);
    gallery.run(3);
});

BattleLayer* showFirstGuide(Gallery& gallery) {
    BattleLayer* layer = showTalk(gallery);
    tap(gallery, layer, {}, 6);
    gallery.run(0.6f);
    return layer;
}

const GalleryPage aim("tutorial_3_aim", [](Gallery& gallery) { showFirstGuide(gallery); });

BattleLayer* showPanels(Gallery& gallery, int page) {
    BattleLayer* layer = showFirstGuide(gallery);
    const Node* boss = battleData()->getMonster(DRAGON)->getFootBoard();
    // The middle of the foot board is in the board's own coordinates, while tap() expects a point
    // on the stage.
    tap(gallery, layer, boss->convertToStageSpace({boss->getWidth() / 2, boss->getHeight() / 2}));
    gallery.run(8);
    tap(gallery, layer, {}, page);
    return layer;
}

// The number is how many taps follow the first panel: 0 stays on it and 6 reaches the start page.
// The defeat and end pages use 7 to get past that.
const GalleryPage skills("tutorial_4_skills", [](Gallery& gallery) { showPanels(gallery, 0); });
const GalleryPage items("tutorial_4_items", [](Gallery& gallery) { showPanels(gallery, 1); });
const GalleryPage me("tutorial_4_me", [](Gallery& gallery) { showPanels(gallery, 2); });
const GalleryPage target("tutorial_4_target", [](Gallery& gallery) { showPanels(gallery, 3); });
const GalleryPage time("tutorial_4_time", [](Gallery& gallery) { showPanels(gallery, 4); });
const GalleryPage menu("tutorial_4_menu", [](Gallery& gallery) { showPanels(gallery, 5); });
const GalleryPage start("tutorial_4_start", [](Gallery& gallery) { showPanels(gallery, 6); });

const GalleryPage defeat("tutorial_5_defeat", [](Gallery& gallery) {
    BattleLayer* layer = showPanels(gallery, 7);
    layer->getHeroActions().die(battleData()->getMyHero());
    gallery.run(6);
});

const GalleryPage end("tutorial_6_end", [](Gallery& gallery) {
    BattleLayer* layer = showPanels(gallery, 7);
    layer->getHeroActions().die(battleData()->getMyHero());
    // The defeat needs time to play before the taps can move its talk on.
    gallery.run(4);
    tap(gallery, layer, {}, 4);
    gallery.run(5);
});

}  // namespace
}  // namespace game
