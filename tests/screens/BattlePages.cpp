#include "battle/scene/BattleLayer.h"
#include "core/DataManager.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

// A party of five in the middle of a fight for the boss.
const BattleSetup FIGHT{
    .players = {{"가람", {52, 36}, 620, 1},
                {"Moonlight", {49, 34}, 480, 2},
                {"새벽별", {53, 32}, 250, 3},
                {"Rowan", {47, 38}, 900, 4},
                {"하늬", {45, 33}, 0, 5}},
    .monsters =
        {{.no = 101, .cell = {58, 38}, .hp = 540, .kind = 4, .name = "Boar Chieftain", .size = 3, .scale = 1.3f},
         {.no = 102, .cell = {54, 37}, .hp = 300, .kind = 1},
         {.no = 103, .cell = {55, 33}, .hp = 800, .kind = 2, .name = "Hound"},
         {.no = 104, .cell = {53, 41}, .hp = 700, .kind = 1},
         {.no = 105, .cell = {60, 33}, .hp = 950, .kind = 2, .name = "Hound"},
         {.no = 106, .cell = {50, 43}, .hp = 1000, .kind = 3, .name = "Golem"}},
    .tileObjects = R"([{"tileObjectKey": "a", "type": "TERRAIN", "no": 1, "time": 30, "xyList": [
        {"x": 57, "y": 33}, {"x": 58, "y": 33}, {"x": 57, "y": 34}, {"x": 58, "y": 34}]}])"};

BattleLayer* showBattle(Gallery& gallery, const BattleSetup& setup) {
    loadGameData();
    setup.start();
    gallery.show(EmptyScreen::create(ScreenRole::BattleScene));
    return gallery.show(BattleLayer::create());
}

const GalleryPage battle("battle", [](Gallery& gallery) {
    BattleLayer* layer = showBattle(gallery, FIGHT);
    gallery.run(0.5f);
    const BattleData* data = battleData();
    BCharacter* me = data->getMyCharacter();
    me->setDirection(1);
    me->actionNormalAttack(data->getMonster(102), false);
    data->getCharacter(2)->actionNormalAttack(data->getMonster(103), false);
    data->getMonster(103)->actionNormalAttack(data->getCharacter(2), {});
    data->getMonster(104)->actionWalk({53, 41}, {52, 40});
    layer->updateHp(me, data->getMonster(102), 300, {{"criticalDmg", -184}});
    layer->updateHp(data->getCharacter(1), data->getMonster(101), 540, {{"normalDmg", -72}});
    layer->updateHp(data->getCharacter(3), data->getCharacter(2), 250, {{"normalHeal", 120}});
    gallery.run(0.25f);
});

}  // namespace
}  // namespace game
