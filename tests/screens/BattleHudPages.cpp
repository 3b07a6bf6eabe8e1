/*
 * Gallery pages of what lies over a battle: the talk and guide of the first battle, the menu, and
 * the revival count beside a vote. showBattle starts a setup and puts a BattleLayer on an empty
 * battle screen; the pages then drive that layer or change the battle data behind it. The tutorial
 * pages build on each other by letting the same battle run for longer.
 */
#include "battle/hud/BattleMenuLayer.h"
#include "battle/hud/RevivalLayer.h"
#include "battle/hud/TalkLayer.h"
#include "battle/scene/BattleLayer.h"
#include "core/UserManager.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

BattleLayer* showBattle(Gallery& gallery, const BattleSetup& setup) {
    loadGameData();
    setup.start();
    // The screen with the battle's role is in place before the layer is created on top of it.
    gallery.show(EmptyScreen::create(ScreenRole::BattleScene));
    return gallery.show(BattleLayer::create());
}

// --- The first battle ---

const BattleSetup FIRST_BATTLE{
    .players = {{"가람", {53, 36}, 1000}},
    .monsters = {{.no = 27, .cell = {61, 36}, .hp = 1000, .kind = 20, .name = "잿빛 용", .size = 5, .scale = 1.3f}},
    .dungeon = 17,
    .isTutorial = true};

const GalleryPage opening("tutorial_opening", [](Gallery& gallery) {
    showBattle(gallery, FIRST_BATTLE);
    gallery.run(5);
});

BattleLayer* showTalk(Gallery& gallery) {
    BattleLayer* layer = showBattle(gallery, FIRST_BATTLE);
    // The pages rely on the talk being open after this run of 15; tutorial_talk ends 19 into the
    // battle.
    gallery.run(15);
    return layer;
}

const GalleryPage talk("tutorial_talk", [](Gallery& gallery) {
    showTalk(gallery);
    gallery.run(4);
});

const GalleryPage guide("tutorial_guide_attack", [](Gallery& gallery) {
    auto* lines = showTalk(gallery)->findChild<TalkLayer>();
    // Six touches with 0.3 between them lead through the talk, so the page ends 3.3 after showTalk
    // returns.
    for (int i = 0; i < 6; ++i) {
        lines->touchEnded();
        gallery.run(0.3f);
    }
    gallery.run(1.5f);
});

// --- Menu, votes and revival ---

const BattleSetup PARTY{.players = {{"가람", {52, 36}, 0, 1},
                                    {"Moonlight", {49, 34}, 480, 2},
                                    {"새벽별이빛나는밤", {53, 32}, 250, 3},
                                    {.name = "Rowan", .cell = {47, 38}, .isConnected = false}}};

const GalleryPage menu("battle_menu", [](Gallery& gallery) {
    BattleLayer* layer = showBattle(gallery, PARTY);
    Node* panels = layer->getInterfaceLayer();
    addAt(panels, BattleMenuLayer::create({}), {panels->getWidth() / 2, panels->getHeight()}, ANCHOR_BOTTOM_LEFT, 2);
    gallery.run(0.5f);
});

const GalleryPage revival("battle_revival", [](Gallery& gallery) {
    BattleLayer* layer = showBattle(gallery, PARTY);
    battleData()->getMyCharacter()->setDiamond(120);
    // updateSurrenLayer takes no arguments, so the vote has to be in the battle data before the
    // call.
    battleData()->getCharacter(1)->setSurren(true);
    layer->updateSurrenLayer();
    layer->updateRevivalCount({UnitType::Character, 0}, 9, 30);
    gallery.run(0.8f);
});

}  // namespace
}  // namespace game
