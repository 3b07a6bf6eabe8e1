/*
 * Gallery pages of a running battle. Some start a fixed setup, FIGHT or ARENA, and push changes
 * through the parts of the layer: getUpdates for health and buffs, getHud for boxes and buttons,
 * the hero and monster actions for moves and spells. The ground pages take their battle from a
 * Node process that prints the server's messages, and call showBattle without a setup, after the
 * battle is loaded. How long a page runs after each step decides how far its animations have come.
 */
#include "battle/hud/BattleQuickSlotLayer.h"
#include "battle/hud/BattleSkillLayer.h"
#include "battle/model/CellPlaces.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/SurrenderVote.h"
#include "battle/unit/BattleManager.h"
#include "core/Texts.h"
#include "lib/TextFormat.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "model/TerrainNumbers.h"
#include "screens/ShowBattle.h"
#include "support/ChildProcess.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"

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

// Three heroes against three others, who are listed as opponents while the list of monsters stays
// empty.
const BattleSetup ARENA{
    .players = {{"가람", {52, 36}, 620, 1}, {"Moonlight", {49, 34}, 480, 2}, {"새벽별", {53, 32}, 250}},
    .monsters = {},
    .opponents = {{"Ash", {57, 36}, 700, 6}, {"Duskwalker", {58, 33}, 300, 7}, {"Ivy", {56, 39}, 0, 8}}};

const GalleryPage battle("battle", [](Gallery& gallery) {
    BattleLayer* layer = showBattle(gallery, FIGHT);
    gallery.run(0.5f);
    const BattleData* data = battleData();
    Hero* me = data->getMyHero();
    me->setDirection(1);
    me->attack(data->getMonster(102), false);
    data->getHero(2)->attack(data->getMonster(103), false);
    data->getMonster(103)->attack(data->getHero(2), {});
    // One diagonal step, which starts at the cell that FIGHT gives this monster.
    data->getMonster(104)->walk({53, 41}, {52, 40});
    // The third argument is the health after the change and repeats what FIGHT already gives the
    // target: 300, 540 and 250. So the numbers of the hits and the healing appear while the health
    // stays as it was set up.
    layer->getUpdates().updateHp(me, data->getMonster(102), 300, {{"criticalDmg", -184}});
    layer->getUpdates().updateHp(data->getHero(1), data->getMonster(101), 540, {{"normalDmg", -72}});
    layer->getUpdates().updateHp(data->getHero(3), data->getHero(2), 250, {{"normalHeal", 120}});
    gallery.run(0.25f);
});

// Seven of them, of three seconds to twenty-one.
void addBuffs(BattleLayer* layer, Unit* unit, bool areBoons) {
    // The first buff has key "1", skill 5 and a time of 3, the last one key "7", skill 11 and a
    // time of 21. The keys differ within a unit but are the same for both units of the page.
    for (int i = 1; i <= 7; ++i)
        layer->getUpdates().updateBuff(
            unit, Buff::create(JsonDocument::parse(formatText(
                      R"({"kind": "ADD", "type": "SKILL", "buffKey": "%d", "no": %d, "time": %d, "isBuff": %d})", i,
                      i + 4, i * 3, areBoons ? 1 : 0))));
}

// Everything around the map at once: buffs, a chosen boss, what rests and what a held button tells.
const GalleryPage hud("battle_hud", [](Gallery& gallery) {
    // A copy, because FIGHT is shared with the other pages and must keep its players without
    // items.
    BattleSetup setup = FIGHT;
    setup.players[0].items = {{.slot = -100},
                              {.slot = -101, .kind = 3, .count = 12, .group = 2},
                              {.slot = -102, .kind = 5, .group = 3},
                              {.slot = -9, .kind = 41}};
    BattleLayer* layer = showBattle(gallery, setup);
    Hero* me = battleData()->getMyHero();
    Monster* boss = battleData()->getMonster(101);
    addBuffs(layer, me, true);
    addBuffs(layer, boss, false);
    constexpr int AGGRO[] = {840, 620, 1, 190, 35};
    // One value for each of the five slots, far apart from 840 down to 1 and not in order of size.
    for (int slot = 0; slot < 5; ++slot) boss->getAggro().updateAggro(slot, "normal", AGGRO[slot]);
    layer->getHud().makeTargetBox(boss);

    const auto& skills = me->getCharacter()->getActiveSkillList();
    BattleSkillLayer* bar = layer->getHud().getBattleSkillLayer();
    bar->beginCoolTime(skills[1]->getNo());
    bar->markUpgradedSkill(skills[2]->getNo(), true);
    layer->getHud().getBattleQuickSlotLayer()->beginCoolTime(-101);
    // Slot 4 is the player whom FIGHT starts with 0 health.
    layer->getUpdates().updateRevivalCount({UnitType::Hero, 4}, 7, 0);
    gallery.run(3);
    // Comes after the run, so the cool times above have had 3 to pass while the touch has only
    // begun. It needs at least four active skills in the list.
    layer->getHud().beginLongTouch(skills[3], bar->convertToStageSpace({-20, 41}));
});

// A spell waits for its target, while the boss is about to strike.
const GalleryPage aim("battle_aim", [](Gallery& gallery) {
    BattleSetup setup = FIGHT;
    setup.players[0].job = 2;
    BattleLayer* layer = showBattle(gallery, setup);
    gallery.run(0.3f);
    for (const auto& skill : battleData()->getMyHero()->getCharacter()->getActiveSkillList()) {
        // Looks for the first active skill of this kind and leaves the loop after one click, so a
        // single skill is waiting for its target. The list is that of job 2, set above.
        if (skill->getTargeting() != "NON_TARGET") continue;
        layer->getHud().onClickSkill(skill);
        break;
    }
    showAbove(COLOR_CORAL, "Boar Chieftain", text("0610") + "Stampede" + text("0611"));
    gallery.run(0.2f);
});

constexpr int GROUND_SLAM = 96;
constexpr int DRAGONS_ROAR = 126;

// Works on a clone, so the level set here does not reach the skill in the shared game data. The
// number must exist there, since the result of findSkill is dereferenced at once. There is no
// target unit; the spell is aimed at the monster's own cell. Callers keep the result in a RefPtr.
Skill* cast(BattleLayer* layer, Monster* monster, int skillNo) {
    Skill* skill = Skill::clone(*gameData().findSkill(skillNo));
    skill->setLevel(1);
    layer->getMonsterActions().cast(monster, skill, nullptr, monster->getCell());
    return skill;
}

// Two monsters are about to strike: one all around it, the other everywhere. The player is on the way out.
const GalleryPage danger("battle_danger", [](Gallery& gallery) {
    BattleLayer* layer = showBattle(gallery, FIGHT);
    gallery.run(0.3f);
    // Both skills are held until the page function ends, and so through the run below.
    const RefPtr<Skill> slam = cast(layer, battleData()->getMonster(102), GROUND_SLAM);
    const RefPtr<Skill> roar = cast(layer, battleData()->getMonster(101), DRAGONS_ROAR);
    layer->getHeroActions().sendHero({50, 31}, 0, false);
    gallery.run(0.2f);
});

// The same while somebody wants to give up, which the player must see as well.
const GalleryPage dangerInVote("battle_danger_vote", [](Gallery& gallery) {
    BattleLayer* layer = showBattle(gallery, FIGHT);
    const RefPtr<Skill> slam = cast(layer, battleData()->getMonster(102), GROUND_SLAM);
    battleData()->getHero(1)->setVotesSurrender(true);
    layer->getHud().updateSurrenderLayer();
    // The second spell starts only after the vote is on the screen, the first one before it, so
    // the page covers both orders.
    const RefPtr<Skill> roar = cast(layer, battleData()->getMonster(101), DRAGONS_ROAR);
    for (int i = 0; i < 2; ++i) layer->getVote().voteToSurrender("C");
    gallery.run(0.5f);
});

const GalleryPage symbols("battle_symbols", [](Gallery& gallery) {
    gallery.allowCrowdedTexts();  // the symbols open over the party's names
    BattleLayer* layer = showBattle(gallery, FIGHT);
    const BattleData* data = battleData();
    layer->getHud().onClickFaceBox(layer->getHud().getMyUnitBox());
    gallery.run(0.3f);
    constexpr const char* SYMBOLS[] = {"go", "help", "thanks", "stepBack", "ready"};
    // The symbols are matched to slots by their index, so there must be as many as FIGHT has
    // players.
    for (int slot = 0; slot < 5; ++slot) layer->getHud().startSymbol(data->getHero(slot), SYMBOLS[slot]);
    gallery.run(0.5f);
});

// The battle of a new knight in a dungeon of the local server.
BattleData* loadBattle(int dungeon) {
    loadGameData();
    Character* me = Character::create();
    me->setNo(1);
    // The player's character is set before the battle data is created and before the server's
    // messages are read into it.
    player().setCharacter(me);
    BattleData* battle = BattleManager::getInstance()->createBattleData();
    engine::ChildProcess server{{"node", engine::getProjectPath("server/support/soloBattle.js"),
                                 R"({"job": 1, "dungeon": )" + std::to_string(dungeon) + "}"}};
    server.readLine();  // the game's data
    // The server prints one JSON message a line, and each is applied in the order it arrives. An
    // empty line ends the battle's setup.
    for (std::string line = server.readLine(); !line.empty(); line = server.readLine())
        battle->setBattleData(JsonDocument::parse(line));
    return battle;
}

// Where nobody can walk on a battlefield, units included.
const GalleryPage blocked("battle_blocked", [](Gallery& gallery) {
    const BattleData* battle = loadBattle(1);
    BattleLayer* layer = showBattle(gallery);
    for (int x = 0; x < BattleGrid::WIDTH; ++x) {
        for (int y = 0; y < BattleGrid::HEIGHT; ++y) {
            // Goes through the whole grid, so a red tile stands for each cell that the loaded
            // battle counts as taken, whether by terrain or by a unit.
            if (battle->getGrid().isFree({x, y})) continue;
            Sprite* mark =
                addAt(layer->getMap(), Sprite::create("tile_area.png"), positionOf({x, y}), ANCHOR_CENTER, 3);
            mark->setColor(COLOR_RED);
            mark->setOpacity(100);
        }
    }
    gallery.run(0.3f);
});

// The hero stands before what its dungeon has on the ground, beside the springs.
void showGround(Gallery& gallery, int dungeon) {
    BattleData* battle = loadBattle(dungeon);
    const auto& tiles = battle->getTileObjects();
    // Picks the first object on the ground that is no spring. Without one the hero stays where the
    // server put it.
    const auto ground = std::ranges::find_if(
        tiles, [](const auto& tile) { return tile->no != TERRAIN_HEALING_SPRING && tile->no != TERRAIN_MANA_SPRING; });
    if (ground != tiles.end()) {
        const std::vector<Cell>& cells = (*ground)->cells;
        // With 5 cells the index is 2, the middle of the list; the hero is moved to 3 cells before
        // it along x. This happens before the layer is created, which then shows the hero in the
        // new place.
        battle->getMyHero()->setCell(cells[cells.size() / 2] - Cell{3, 0});
    }
    BattleLayer* layer = showBattle(gallery);
    // Only objects with an interval fall. The run below, 0.5, is shorter than the 0.7 given here.
    for (const auto& tile : tiles)
        if (tile->interval > 0) layer->getGround().letFall(tile->key, 0, 0.7f);
    gallery.run(0.5f);
}

// These pages differ only in the dungeon, from 2 to 12, whose ground the server decides.
const GalleryPage thorns("battle_thorns", [](Gallery& gallery) { showGround(gallery, 2); });
const GalleryPage rocks("battle_rocks", [](Gallery& gallery) { showGround(gallery, 3); });
const GalleryPage mire("battle_mire", [](Gallery& gallery) { showGround(gallery, 4); });
const GalleryPage fog("battle_fog", [](Gallery& gallery) { showGround(gallery, 5); });
const GalleryPage springboard("battle_springboard", [](Gallery& gallery) { showGround(gallery, 6); });
const GalleryPage poison("battle_poison", [](Gallery& gallery) { showGround(gallery, 7); });
const GalleryPage portal("battle_portal", [](Gallery& gallery) { showGround(gallery, 8); });
const GalleryPage lightning("battle_charged", [](Gallery& gallery) { showGround(gallery, 9); });
const GalleryPage wind("battle_tailwind", [](Gallery& gallery) { showGround(gallery, 10); });
const GalleryPage ice("battle_ice", [](Gallery& gallery) { showGround(gallery, 11); });
const GalleryPage lava("battle_lava", [](Gallery& gallery) { showGround(gallery, 12); });

const GalleryPage arena("battle_arena", [](Gallery& gallery) {
    BattleLayer* layer = showBattle(gallery, ARENA);
    gallery.run(0.3f);
    layer->getHud().makeTargetBox(battleData()->getMonster(5));
    gallery.run(0.3f);
});

}  // namespace
}  // namespace game
