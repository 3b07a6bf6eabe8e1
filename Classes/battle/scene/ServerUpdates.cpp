/*
 * Each handler here carries out one kind of message from the server, and a table pairs the
 * handlers with their message types for the caller to register. A handler gets the message as a
 * RelayItem, finds the units it names and passes the change on to the battle's data, the field's
 * updates and panels, or the sounds. Units that cannot be found are passed over. Aggro depends on
 * who owns the battle: the owner's client changes its monsters' tables and reports them, and the
 * other clients copy what arrives.
 */
#include <algorithm>

#include "battle/scene/RelayItem.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/UnitEffects.h"
#include "constants/RelayTypes.h"
#include "core/DownloadedPicture.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "lib/Numbers.h"
#include "model/Effect.h"
#include "model/EffectNumbers.h"
#include "model/GameData.h"
#include "model/Item.h"
#include "toolkit/Alert.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/ShortMessages.h"

// What the server alone decides: numbers, deaths, revivals, drops, who owns the battle, who joins it.
namespace game {
namespace {

using HpChange = UnitUpdates::HpChange;

constexpr int FREE = 0;
// Replaces a hero's revival count once they live again.
constexpr int NO_REVIVAL = -1;
constexpr int EFFECT_AGGRO = 112;
constexpr int Z_UNIT_EFFECT = 300;
// Limits the sprites of one drop, whatever count the server sends.
constexpr int MOST_COINS = 100;

// --- Hit points and mana ---

// A new maximum, which gauges divide by.
int sumOfMaximum(const JsonView& record, const char* before) {
    // A loss may outweigh the old maximum: 500 with 120 gives 620, but 50 with -80 would give -30
    // and becomes 1.
    return std::max(1, addSafely(record[before].asInt(), record["maxValue"].asInt()));
}

HpChange readChange(const JsonView& json) {
    return {
        .type = json["valueType"].asText(), .value = json["value"].asInt(), .effectSkill = json["isEffect"].asInt()};
}

std::vector<HpChange> readChanges(const JsonView& record) {
    // Without a list the record itself is the single change, so callers get at least that one.
    if (!record["valueList"]) return {readChange(record)};
    std::vector<HpChange> changes;
    for (const JsonView part : record["valueList"]) changes.push_back(readChange(part));
    return changes;
}

// Calls the function for everyone on the list who exists.
template <class F>
void forEachListed(const RelayItem& item, F function) {
    for (const JsonView record : item["recUnitList"])
        if (Unit* unit = item.battle.getUnit(readListedUnit(record))) function(unit, record);
}

void changeHp(const RelayItem& item, Unit* unit, const JsonView& record, const std::vector<HpChange>& changes) {
    // The hit points before the change come from the record and not from the unit, so the server's
    // count is the one that is built upon.
    item.field.getUpdates().updateHp(item.getUnit(), unit, record["beforeHp"].asInt(), changes);
    if (unit->getUnitType() == UnitType::Hero) item.field.getPanels().updatePartyHp(unit);
}

void onHp(const RelayItem& item) {
    forEachListed(item, [&](Unit* unit, const JsonView& record) { changeHp(item, unit, record, readChanges(record)); });
}

void onMaxHp(const RelayItem& item) {
    forEachListed(item, [&](Unit* unit, const JsonView& record) {
        // The maximum is set first, so that updateHp already works with the new one.
        unit->setMaxHp(sumOfMaximum(record, "beforeMaxHp"));
        changeHp(item, unit, record, {readChange(record)});
    });
}

void onMp(const RelayItem& item) {
    forEachListed(item, [&](Unit* unit, const JsonView& record) {
        item.field.getUpdates().updateMp(item.getUnit(), unit, record["beforeMp"].asInt(), record["value"].asInt());
    });
}

void onMaxMp(const RelayItem& item) {
    forEachListed(item,
                  [](Unit* unit, const JsonView& record) { unit->setMaxMp(sumOfMaximum(record, "beforeMaxMp")); });
    // The same records also hold the mana itself. This second pass comes after every listed unit
    // has its new maximum.
    onMp(item);
}

void onBuff(const RelayItem& item) {
    forEachListed(item, [&](Unit* unit, const JsonView& record) {
        // Created anew for each record, so that no two units share one buff and its time.
        Buff* buff = Buff::create(record["buffInfo"]);
        // It begins now.
        buff->useTime.reset();
        item.field.getUpdates().updateBuff(unit, buff);
    });
}

// --- Life and death ---

void onDie(const RelayItem& item) {
    // The id names either a monster or a hero. Only a hero's death goes on to the aggro tables
    // below.
    if (Monster* monster = item.getMonster()) item.field.getMonsterActions().die(monster);
    Hero* hero = item.getHero();
    if (!hero) return;
    item.field.getHeroActions().die(hero);
    // The tables are the owner's to change. The other clients learn of it from the reports sent in
    // the loop.
    if (!item.battle.isOwner()) return;
    for (const auto& [no, monster] : item.battle.getAllMonsters()) {
        // A dead hero's row drops to 0 in each monster's table, whatever it held before.
        monster->getAggro().updateAggro(hero->getSlotNo(), "replace", 0);
        report::sendAggro(monster);
    }
}

void onRevivalCount(const RelayItem& item) {
    if (item.battle.isTutorial()) return;
    item.field.getUpdates().updateRevivalCount(item.getId(), item["count"].asInt(), item["price"].asInt64());
}

void onRevival(const RelayItem& item) {
    Unit* unit = item.getUnit();
    if (!unit) return;
    Cell cell = readCell(item.json);
    // A cell outside the grid means that the unit revives where it lies.
    if (!BattleGrid::contains(cell)) cell = unit->getCell();
    if (Hero* hero = item.getHero()) {
        hero->setRevivalCount(NO_REVIVAL);
        item.field.getHeroActions().revive(hero, cell);
        item.field.getPanels().updatePartyLayer(hero->getSlotNo());
        SoundManager::playSound(CHANNEL_EFFECT, "fx_revival.mp3");
    } else if (Monster* monster = item.getMonster()) {
        // A monster comes back without the buffs it had when it died.
        monster->getBuffs().removeAllBuffs();
    }
    // The same message lists the new hit points. They come last, when the hero has been revived or
    // the monster's buffs are gone.
    onHp(item);
}

void onDiamond(const RelayItem& item) {
    if (Hero* hero = item.getHero()) hero->setDiamond(item["value"].asInt64());
}

// --- Aggro ---

void changeAggro(const RelayItem& item, Monster* monster, const JsonView& change) {
    // recNo is the hero's slot, the key of the row in the monster's table. Both callers are
    // reached on the owner's client only, which is why the result is reported.
    monster->getAggro().updateAggro(change["recNo"].asInt(), change["aggroType"].asText(), change["value"].asInt());
    item.field.getPanels().updateAggroGauge(monster);
    report::sendAggro(monster);
}

// Of one monster, which notices the whole party with the first who provokes it.
void changeAggroOfOne(const RelayItem& item, Monster* monster, const JsonView& change) {
    if (!monster || monster->isDead()) return;
    // A row at 0 means that this hero has not provoked the monster yet. Then each row first gets a
    // "normal" update of 1, and the hero's own change follows on top. The test has to come before
    // the loop, which writes to the same rows.
    if (const AggroRow* own = monster->findAggro(change["recNo"].asInt()); own && own->aggro == 0)
        for (const auto& [slot, row] : monster->getAggro()) monster->getAggro().updateAggro(slot, "normal", 1);
    changeAggro(item, monster, change);
}

// Of all who fight and hate that hero already.
void changeAggroOfAll(const RelayItem& item, const JsonView& change) {
    for (const auto& [no, monster] : item.battle.getAllMonsters()) {
        // A monster is left out if it has no row for the hero, a row at 0, is dead or has no
        // target. A hero's skill thus wakes nobody who is not fighting yet.
        const AggroRow* own = monster->findAggro(change["recNo"].asInt());
        if (own && own->aggro > 0 && !monster->isDead() && monster->getTarget()) changeAggro(item, monster, change);
    }
}

// The tables change on the owner's client alone, but the effect on the hero is shown by every
// client. Records before the first hero's are skipped, and that hero's record ends the loop.
void onAggroChange(const RelayItem& item) {
    for (const JsonView change : item["recUnitList"]) {
        const UnitId id = readListedUnit(change);
        if (id.type != UnitType::Hero) continue;
        if (item.battle.isOwner()) {
            // "C", also taken when the field is missing, means all monsters that fight the hero.
            // Anything else names one monster by its number, where -1 stands for a missing number.
            const std::string target = change["targetUnitType"].asText("C");
            if (target == "C") {
                changeAggroOfAll(item, change);
            } else {
                changeAggroOfOne(item, item.battle.getMonster(change["targetUnitNo"].asInt(-1)), change);
            }
        }
        const Hero* hero = item.battle.getHero(id.no);
        if (!hero || change["isEffect"].asInt() != 1) return;
        if (Sprite* sprite = makeEffectOn(hero, gameData().findEffect(EFFECT_AGGRO)))
            hero->getRoot()->addChild(sprite, Z_UNIT_EFFECT);
        // One change comes at a time.
        return;
    }
}

void onAggroOfOwner(const RelayItem& item) {
    Monster* monster = item.getId().type == UnitType::Monster ? item.getMonster() : nullptr;
    // The owner's table is the source of these numbers, so the owner does not take them back.
    if (!monster || item.battle.isOwner()) return;
    // Here recUnitList is looked up by slot and not walked through: the row of slot 2 is under the
    // key "2". Rows without an entry keep their value.
    const JsonView table = item["recUnitList"];
    for (const auto& [slot, row] : monster->getAggro())
        if (const JsonView entry = table[std::to_string(slot)])
            monster->getAggro().updateAggro(slot, "replace", entry["aggro"].asInt());
    item.field.getPanels().updateAggroGauge(monster);
}

void onAggroReset(const RelayItem& item) {
    Monster* monster = item.getMonster();
    if (!monster) return;
    monster->getAggro().resetAggro();
    item.field.getPanels().updateAggroGauge(monster);
}

// --- The battlefield ---

void onMatrix(const RelayItem& item) {
    if (!item.isAccepted()) return;
    // The old cells are freed before the new ones are blocked. If a unit moves from cells 3 and 4
    // to cells 4 and 5, cell 4 is in both lists and must end up blocked.
    for (const Cell cell : readCells(item["updateData"]["oldPoints"])) item.battle.setCost(cell, FREE);
    for (const Cell cell : readCells(item["updateData"]["newPoints"])) item.battle.setCost(cell, BattleGrid::BLOCKED);
}

void onTiles(const RelayItem& item) {
    for (const JsonView element : item["tileObjectList"]) item.field.updateTileObject(TileObject::create(element));
}

void onLocation(const RelayItem& item) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_effect_65.mp3");
    const Cell cell = readCell(item.json);
    Hero* hero = item.getHero();
    // A cell outside the grid leaves the hero where they stand.
    if (hero && BattleGrid::contains(cell))
        item.field.getHeroActions().teleport(hero, cell, item["valueType"].asText(), item["valueNo"].asInt());
}

// Springs from the unit and flies towards the corner of the screen.
void throwCoin(const Node* unit) {
    Sprite* coin = createSpriteFromWritablePath("event_point.png");
    // The coin hangs on the unit's parent, so that it flies on its own and does not follow the
    // unit.
    if (!coin || !unit->getParent()) return;
    const auto scatter = [] { return static_cast<float>(randomInt(-20, 19)); };
    coin->setPosition(unit->getPosition() + Vec2{scatter(), scatter()});
    coin->setOpacity(0);
    coin->setRotation(static_cast<float>(randomInt(-180, 179)));
    unit->getParent()->addChild(coin, unit->getZOrder());
    // The coin starts unseen and waits 0.3 to 1.2 seconds, so that many coins do not rise at once.
    // With 0.3 seconds of fading in, 0.6 of rest and 1.8 of flight, it is gone after 3.0 to 3.9
    // seconds.
    coin->runAction(action::sequence({action::delay(static_cast<float>(randomInt(3, 12)) / 10), action::fadeIn(0.3f),
                                      action::delay(0.6f),
                                      action::together({action::moveBy(1.8f, {-300, 300}), action::fadeOut(1.6f),
                                                        action::rotateBy(0.6f, randomInt(0, 1) == 1 ? 180 : -180)}),
                                      action::removeSelf()}));
}

void onDrop(const RelayItem& item) {
    const Monster* monster = item.getMonster();
    // A drop of 250 shows 100 coins. Without a monster, or with a count of 0 or less, the loop
    // does not run.
    const int count = monster ? std::min(item["count"].asInt(), MOST_COINS) : 0;
    for (int i = 0; i < count; ++i) throwCoin(monster->getRoot());
}

// --- Words for one player ---

void onError(const RelayItem& item) {
    if (!item.isAboutMe()) return;
    // Other kinds of message are passed over without a word.
    const std::string kind = item["msgType"].asText();
    if (kind == "errorAlert") showError(item["msg"].asText());
    if (kind == "alert") showMessage(item["msg"].asText());
}

void onNotice(const RelayItem& item) {
    if (item.isAboutMe() && item["msgType"].asText() == "alert")
        showBelow(Item::getGradeColor(item["grade"].asInt()), item["subject"].asText(), item["msg"].asText());
}

// --- Who is there, and who runs the battle ---

void onOwner(const RelayItem& item) {
    // A missing slot becomes -1. If no hero has that slot, the present owner stays.
    const int slot = item["slotNo"].asInt(-1);
    LOG_INFO("===== TYPE_UPDATE_OWNER 방장 변경 -> 신규 방장 slotNo : %d =====", slot);
    if (!item.battle.getHero(slot)) return;
    const bool isMe = slot == item.battle.getMySlotNo();
    // Must be asked before the loop below moves the mark, since isOwner() is what tells the old
    // owner's client to stop. If the battle passes from slot 0 to slot 1, client 0 stops its
    // simulation, client 1 starts one, and the others only redraw.
    if (!isMe && item.battle.isOwner()) item.field.stopSimulation();
    // Written for every hero, so that the old owner loses the mark in the same pass.
    for (const auto& [other, hero] : item.battle.getAllHeroes()) hero->setOwner(other == slot);
    item.field.getPanels().updateMyOwnerMark();
    // Comes after the marks are set, so that the simulation begins on a client that already counts
    // as the owner's.
    if (isMe) item.field.startSimulation();
    item.field.getPanels().makePartyLayer({});
}

void arrive(const RelayItem& item, Monster* monster) {
    // The monster is put on the field first, as the light below is fixed to its root sprite.
    item.field.makeMonster(monster);
    Sprite* root = monster->getRoot();
    const Effect* effect = gameData().findEffect(EFFECT_LIGHT_OF_REVIVAL);
    if (Sprite* sprite = effect ? makeEffectSprite(*effect) : nullptr) {
        sprite->setAnchorPoint({0.5f, 0});
        sprite->setPosition(root->getWidth() / 2, -18);
        sprite->setColor({224, 40, 28});
        root->addChild(sprite, Z_UNIT_EFFECT);
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_41.mp3", false, 1.1f, 0, 1);
    }
    // Only the owner's client thinks for the monsters.
    if (item.battle.isOwner()) monster->startAi();
    item.field.getUpdates().applyFirstBuffs(monster);
}

void onMonsters(const RelayItem& item) {
    item.battle.addMembers(item.json);
    // A copy, so that the loop does not depend on the battle's own container while the monsters
    // arrive.
    const BattleData::Monsters monsters = item.battle.getAllMonsters();
    for (const auto& [no, monster] : monsters)
        if (!monster->getField()) arrive(item, monster);
}

// Adding monsters has two message types, which share one handler.
constexpr RelayHandler UPDATES[] = {
    {TYPE_UPDATE_MATRIX, onMatrix},
    {TYPE_DIE, onDie},
    {TYPE_UPDATE_HP, onHp},
    {TYPE_UPDATE_MP, onMp},
    {TYPE_UPDATE_REVIVAL, onRevival},
    {TYPE_UPDATE_REVIVAL_COUNT, onRevivalCount},
    {TYPE_PROCESS_ERROR, onError},
    {TYPE_PROCESS_MSG, onNotice},
    {TYPE_UPDATE_DIAMOND, onDiamond},
    {TYPE_UPDATE_BUFF, onBuff},
    {TYPE_UPDATE_MAX_HP, onMaxHp},
    {TYPE_UPDATE_AGGRO_EXCEPT_OWNER, onAggroChange},
    {TYPE_UPDATE_AGGRO, onAggroOfOwner},
    {TYPE_UPDATE_TILE, onTiles},
    {TYPE_RESET_AGGRO, onAggroReset},
    {TYPE_UPDATE_LOCATION, onLocation},
    {TYPE_UPDATE_OWNER, onOwner},
    {TYPE_UPDATE_MAX_MP, onMaxMp},
    {TYPE_EVENT_ITEM_DROP, onDrop},
    {TYPE_ADD_MONSTER, onMonsters},
    {KEY_ADD_MONSTER, onMonsters},
};

}  // namespace

// The span points to a constant table that lasts as long as the program, so the caller may keep
// it.
std::span<const RelayHandler> getServerUpdates() {
    return UPDATES;
}

}  // namespace game
