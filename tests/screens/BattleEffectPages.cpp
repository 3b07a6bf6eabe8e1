/*
 * Gallery pages that catch a small battle in motion. startBattle loads the game data, starts three
 * heroes against three monsters and stands them on a map in a shared fake field; each page then
 * adds its own flying attacks, buffs or blast boards. The pages fetch units from the battle data
 * which that start fills, so startBattle has to come first. Heroes are looked up by slot, from 0,
 * and monsters by their number, from 101.
 */
#include "battle/model/CellPlaces.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/NormalAttackEffect.h"
#include "battle/unit/SkillEffect.h"
#include "model/GameData.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/game/BattleSetup.h"
#include "support/game/FakeBattleField.h"

// Attacks on their way, hits, and what buffs look like on units.
namespace game {
namespace {

constexpr Color4B MEADOW{86, 120, 70, 255};

FakeBattleField& startBattle(Gallery& gallery) {
    // One field serves all pages here and is never deleted, so the pointers given to units,
    // effects and battle data outlast this call. Each start gives it a new map.
    static auto* field = new FakeBattleField();
    loadGameData();
    const BattleSetup setup{.players = {{.name = "Garam", .cell = {44, 40}, .job = 1},
                                        {.name = "Nari", .cell = {40, 44}, .job = 2},
                                        {.name = "Dodam", .cell = {42, 37}, .job = 3}},
                            .monsters = {{.no = 101, .cell = {50, 40}},
                                         {.no = 102, .cell = {47, 46}, .kind = 2, .name = "Hound"},
                                         {.no = 103, .cell = {46, 35}, .kind = 3, .name = "Golem"}}};
    BattleData* battle = setup.start();
    gallery.show(ColorLayer::create(MEADOW));
    field->map = Node::create();
    // The middle of the fight in the middle of the screen.
    field->map->setPosition(Vec2{240, 150} - positionOf({45, 41}));
    gallery.show(field->map.get());
    const auto enter = [](Unit* unit) {
        unit->setField(field);
        // The depth follows from the height of the unit's cell on the map, so it has to be worked
        // out for each unit from its own cell.
        unit->standOnMap(field->map, field->getDepth(positionOf(unit->getCell()).y));
        unit->wait();
    };
    for (const auto& [slot, hero] : battle->getAllHeroes()) enter(hero);
    for (const auto& [no, monster] : battle->getAllMonsters()) enter(monster);
    return *field;
}

// Gives the effect its unit, target and field before it joins the map. Callers start the animation
// themselves on the returned effect, after any further setup such as the skill in shoot.
template <class T>
T* launch(FakeBattleField& field, T* effect, Unit* unit, Unit* target) {
    effect->setUnit(unit);
    effect->setTarget(target);
    effect->setField(&field);
    field.map->addChild(effect, 9'000'000);
    return effect;
}

void showAttacks(Gallery& gallery) {
    FakeBattleField& field = startBattle(gallery);
    const BattleData* battle = battleData();
    const auto shoot = [&](int slot, int monster, int skillNo) {
        SkillEffect* effect = launch(field, SkillEffect::create(), battle->getHero(slot), battle->getMonster(monster));
        effect->setSkill(gameData().findSkill(skillNo));
        effect->startAnimation(0);
    };
    constexpr int FIREBALL = 13;
    shoot(1, 102, FIREBALL);
    launch(field, NormalAttackEffect::create(), battle->getHero(1), battle->getMonster(101))->startAnimation(0);
    // The runs add up: at the end the first two effects are 0.3 on their way, the one launched
    // between the runs only 0.1.
    gallery.run(0.2f);
    launch(field, NormalAttackEffect::create(), battle->getHero(0), battle->getMonster(103))->startAnimation(0);
    gallery.run(0.1f);
}

void showBuffs(Gallery& gallery) {
    startBattle(gallery);
    const BattleData* battle = battleData();
    const auto give = [](Unit* unit, int skillNo) {
        Buff* buff = Buff::create();
        buff->no = skillNo;
        unit->getBuffs().addBuff(buff);
    };
    give(battle->getHero(0), 24);       // a shield
    give(battle->getHero(1), 39);       // strength
    give(battle->getHero(2), 22);       // healing
    give(battle->getMonster(101), 5);   // stunned
    give(battle->getMonster(102), 7);   // provoked
    give(battle->getMonster(103), 14);  // frozen
    gallery.run(0.5f);
}

// What three skills are going to strike: the player's own, an ally's and an enemy's.
void showBlastBoards(Gallery& gallery) {
    FakeBattleField& field = startBattle(gallery);
    battleData()->setField(&field);
    // Builds a skill with a single level, whose "lv" matches setLevel(1), so that the blast range
    // is the caller's and not the game data's. A blast of 2 gives [{"lv": 1, "options":
    // [{"blastRange": 2}]}].
    const auto mark = [](int no, int blast, Unit* unit, Cell cell, BlastBoard::View view) {
        const RefPtr<Skill> skill = Skill::create();
        skill->setNo(no);
        skill->setLevel(1);
        skill->setLevels(
            JsonDocument::parse(R"([{"lv": 1, "options": [{"blastRange": )" + std::to_string(blast) + "}]}]"));
        unit->getBlastBoard().show(*skill, unit->getHalfSize(), unit->getCell(), cell, view);
    };
    const BattleData* battle = battleData();
    mark(78, 2, battle->getHero(0), {48, 44}, BlastBoard::View::Mine);
    mark(16, 3, battle->getHero(1), {40, 48}, BlastBoard::View::Ally);
    mark(125, 5, battle->getMonster(103), {46, 36}, BlastBoard::View::Enemy);
    gallery.run(0.2f);
}

const GalleryPage attacks("battle_attacks", showAttacks);
const GalleryPage buffs("battle_buffs", showBuffs);
const GalleryPage blastBoards("battle_blast_boards", showBlastBoards);

}  // namespace
}  // namespace game
