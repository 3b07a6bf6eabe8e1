/*
 * Gallery pages of the battle menu and of the revival count during a vote to surrender, both
 * opened through the layer's own HUD and updates on the same party of four.
 */
#include "battle/scene/BattleHud.h"
#include "battle/unit/BattleManager.h"
#include "screens/ShowBattle.h"

namespace game {
namespace {

const BattleSetup PARTY{.players = {{"가람", {52, 36}, 0, 1},
                                    {"Moonlight", {49, 34}, 480, 2},
                                    {"새벽별이빛나는밤", {53, 32}, 250, 3},
                                    {.name = "Rowan", .cell = {47, 38}, .isConnected = false}}};

BattleLayer* showVote(Gallery& gallery) {
    BattleLayer* layer = showBattle(gallery, PARTY);
    battleData()->getMyHero()->setDiamond(120);
    // The vote goes into the battle data first, because updateSurrenderLayer is told nothing about
    // who voted.
    battleData()->getHero(1)->setVotesSurrender(true);
    layer->getHud().updateSurrenderLayer();
    return layer;
}

const GalleryPage menu("battle_menu", [](Gallery& gallery) {
    showBattle(gallery, PARTY)->getHud().onClickMenuBtn();
    gallery.run(0.5f);
});

const GalleryPage revival("battle_revival", [](Gallery& gallery) {
    // Slot 0 is the first player of PARTY, who starts with 0 health.
    showVote(gallery)->getUpdates().updateRevivalCount({UnitType::Hero, 0}, 9, 30);
    gallery.run(0.8f);
});

}  // namespace
}  // namespace game
