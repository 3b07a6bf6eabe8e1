/*
 * Draws the objects that lie on cells, counts their time down and lets meteors, rocks and bolts
 * come down on them. Messages add and remove objects by key. Objects without an interval strike on
 * every countDown, while the others go through announceFalls, letFall and endFall, and strike when
 * the fall ends. The owner's client alone reports strikes and ends, and starts the falls. An
 * object's bullet marks it as falling: if it is removed meanwhile, it stays until endFall has let
 * it strike.
 */
#include "battle/scene/TileObjects.h"

#include <algorithm>

#include "battle/model/CellPlaces.h"
#include "battle/model/PrismStone.h"
#include "battle/rules/TileRules.h"
#include "battle/unit/BattleData.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/Unit.h"
#include "battle/unit/UnitEffects.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "model/Effect.h"
#include "model/EffectNumbers.h"
#include "model/GameData.h"
#include "model/SkillNumbers.h"
#include "model/TerrainNumbers.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int Z_GROUND = 10;
constexpr int Z_FALLING = 9999;  // above whoever stands there

constexpr int SCREECH = 211;  // a meteor's way down is heard
constexpr Vec2 FALL_FROM{80, 240};

// Terrains that are used up, and how that sounds.
struct UsedUp {
    int terrainNo;
    const char* sound;
};
constexpr UsedUp USED_UP[] = {
    {TERRAIN_HEALING_SPRING, "fx_heal.mp3"}, {TERRAIN_MANA_SPRING, "fx_heal.mp3"}, {TERRAIN_CHARM, "fx_buff.mp3"},
    {TERRAIN_GREAT_CHARM, "fx_buff.mp3"},    {TERRAIN_TREASURE, "fx_sell.mp3"},
};

const Skill* findSkill(const BattleData& battle, const TileObject* object) {
    // The skill belongs to the unit that used it, so there is none once that unit cannot be found.
    const Unit* sender = battle.getUnit(object->sender);
    return sender ? sender->getSkill(object->no) : nullptr;
}

JsonView findEffectData(const BattleData& battle, const TileObject* object) {
    // Terrains bring their own effects, and skills those of their sender. Anything else gets an
    // empty view.
    if (object->type == TileObject::Type::Terrain)
        return object->terrain ? JsonView(object->terrain->getEffectData()) : JsonView();
    const Skill* skill = object->type == TileObject::Type::Skill ? findSkill(battle, object) : nullptr;
    return skill ? JsonView(skill->getEffectData()) : JsonView();
}

// Seconds between two strikes; 0 for what acts all the time.
float findInterval(const BattleData& battle, const TileObject* object) {
    if (object->type == TileObject::Type::Terrain) return object->terrain ? object->terrain->getInterval() : 0;
    const Skill* skill = object->type == TileObject::Type::Skill ? findSkill(battle, object) : nullptr;
    if (!skill) return 0;
    // The first option with a positive interval counts: of 0, 2.5 and 1 it is 2.5.
    for (const JsonView option : skill->getCurrentLevelData()["options"])
        if (const float interval = option["interval"].asFloat(); interval > 0) return interval;
    return 0;
}

// Seen only while something falls on it.
bool isHidden(const TileObject* object) {
    // Numbers are compared together with the type, as terrains and skills are numbered apart.
    if (object->type == TileObject::Type::Terrain) return object->no == TERRAIN_FALLING_ROCKS;
    return object->type == TileObject::Type::Skill &&
           isOneOf(object->no, {SKILL_METEORS, SKILL_FALLING_ROCKS, SKILL_THUNDERBOLTS});
}

// The RefPtr matters for a tinted copy, which no one else holds.
RefPtr<Effect> findEffect(const JsonView& number, const std::string& color = {}) {
    Effect* effect = gameData().findEffect(number.asInt());
    if (!effect || color.empty()) return effect;
    // The record is everyone's, so that only a copy is tinted.
    Effect* tinted = copyRecord(*effect);
    tinted->setColor(colorOfPrismStone(color));
    return tinted;
}

// Adds whom it strikes; whether anybody stands there.
bool addImpact(const Battleground& ground, std::vector<TileImpact>& impacts, const TileObject* object) {
    TileImpact impact = strikeAround(ground, *object);
    // Strikes that hit nobody are left out, so that an empty list means there is nothing to
    // report.
    if (impact.hits.empty()) return false;
    impacts.push_back(std::move(impact));
    return true;
}

}  // namespace

void TileObjects::makeTileObjects() {
    for (const auto& object : _battle.getTileObjects()) drawTileObject(object);
}

void TileObjects::updateTileObject(TileObject* object) {
    if (object->kind == "ADD") {
        // A new object takes the place of an older one with the same key. If the older one is
        // falling, it stays beside the new one until it has struck.
        removeTileObject(object->key);
        _battle.getTileObjects().emplace_back(object);
        drawTileObject(object);
    } else if (object->kind == "REMOVE") {
        removeTileObject(object->key);
    }
}

// --- Coming and going ---

void TileObjects::drawTileObject(TileObject* object) {
    // Kept on the object for countDown and announceFalls. It is set before the return below, so
    // that an object without a picture has its interval too.
    object->interval = findInterval(_battle, object);
    const JsonView effects = findEffectData(_battle, object);
    // An option key of "3" looks for "tile_3" first and falls back on "tile".
    const JsonView variant = effects["tile_" + object->optionKey];
    const RefPtr<Effect> tile = findEffect(variant ? variant : effects["tile"], object->color);
    if (!tile) return;
    const RefPtr<Effect> ground = findEffect(effects["tile2"], object->color);
    playTileSound(object, tile);
    for (const Cell cell : object->cells) {
        const Vec2 point = positionOf(cell);
        const auto place = [&](const Effect* effect) {
            Sprite* sprite = effect ? makeEffectSprite(*effect) : nullptr;
            if (!sprite) return sprite;
            sprite->setPosition(effect->getPositionForTile(point));
            // Both sprites of each cell are remembered here, so that takeAway can remove them.
            object->effectSprites.emplace_back(sprite);
            return sprite;
        };
        if (Sprite* sprite = place(tile)) {
            _field.getMap()->addChild(sprite, _field.getDepth(sprite->getPositionY()) + tile->getZOrder());
            // Starts at no size. letFall makes it grow while something comes down, and endFall
            // hides it again.
            if (object->interval > 0 && isHidden(object)) sprite->setScale(0);
            if (object->interval <= 0 && object->terrain && object->terrain->showsName())
                addAt(sprite, makeLabel(object->terrain->getDesc(), 6.5f, WHITE, SHADOW_AROUND),
                      {sprite->getWidth() / 2, sprite->getHeight() * 0.8f});
        }
        if (Sprite* sprite = place(ground)) _field.getMap()->addChild(sprite, Z_GROUND);
    }
}

// Of all that one use of a skill leaves behind, only the first is heard. The sender can stop it.
void TileObjects::playTileSound(const TileObject* object, const Effect* tile) {
    Unit* sender = object->type == TileObject::Type::Skill ? _battle.getUnit(object->sender) : nullptr;
    if (!sender || object->index != 0) return;
    constexpr int SILENT_TILE = 222;  // has no sound of its own
    const int effectNo = tile->getNo() == SILENT_TILE ? EFFECT_HEALING_LIGHT : tile->getNo();
    // The sender remembers the sound, which is how it can be stopped later.
    sender->setSoundId(playEffectSound(effectNo, sender->getCell()), effectNo);
}

void TileObjects::removeTileObject(const std::string& key) {
    auto& objects = _battle.getTileObjects();
    const auto found = std::find_if(objects.begin(), objects.end(), [&key](const RefPtr<TileObject>& object) {
        // Objects whose end is reserved are skipped, so that a key shared with a successor finds
        // the successor.
        return object->key == key && !object->isEndReserved;
    });
    if (found == objects.end()) return;
    // What is falling already still strikes.
    if ((*found)->bullet)
        (*found)->isEndReserved = true;
    else
        takeAway(*found);
}

// Takes the pointer by value on purpose. The caller may pass an element of the very list that is
// erased from below, and this copy keeps the object alive until the end.
void TileObjects::takeAway(RefPtr<TileObject> object) {
    const auto* usedUp = std::find_if(std::begin(USED_UP), std::end(USED_UP),
                                      [&object](const UsedUp& terrain) { return terrain.terrainNo == object->no; });
    if (usedUp != std::end(USED_UP) && !object->cells.empty())
        SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, usedUp->sound, false,
                                         getHearingDistance(object->cells.front()));
    for (const auto& sprite : object->effectSprites) sprite->removeFromParent();
    object->effectSprites.clear();
    std::erase(_battle.getTileObjects(), object);
}

// --- Ten times a second ---

void TileObjects::countDown(float dt) {
    const bool isOwner = _battle.isOwner();
    std::vector<TileImpact> impacts;
    for (const auto& object : _battle.getTileObjects()) {
        // The first count takes off all the time since the server added the object: with 5 seconds
        // left and 1300 ms gone by, 3.7 remain. addTime is then cleared, and later counts take off
        // only dt.
        object->time -= object->addTime ? (_battle.getServerTime() - *object->addTime) / 1000.0 : dt;
        object->addTime.reset();
        if (!isOwner) continue;
        // An object whose time is up no longer strikes. Its end is only reported here, and it
        // leaves the list by a REMOVE, so the loop does not change the list it walks.
        if (object->time <= 0)
            report::endTileObject(object->key);
        else if (object->interval <= 0)
            addImpact(_battle, impacts, object);
    }
    // All strikes of one count go out in one report.
    if (!impacts.empty()) report::tileImpact(impacts);
}

// --- What falls from the sky now and then ---

// The owner decides when, and tells everybody, itself included.
void TileObjects::announceFalls() {
    for (const auto& object : _battle.getTileObjects()) {
        // One fall at a time for each object, and none for those about to go.
        if (object->isFalling || object->isEndReserved || object->interval <= 0) continue;
        if (!findEffect(findEffectData(_battle, object)["bullet"])) continue;
        // An interval of 2.5 seconds gives 25 tenths, so the wait is 0.1 to 2.5 seconds. At least
        // 1 keeps the range valid for intervals under a tenth.
        const int tenths = std::max(1, static_cast<int>(object->interval * 10));
        // Set at once and not when the message comes back, or the next call would announce the
        // same object again.
        object->isFalling = true;
        report::beginTileAnimation(object->key, static_cast<float>(randomInt(1, tenths)) / 10,
                                   static_cast<float>(randomInt(5, 9)) / 10);
    }
}

void TileObjects::letFall(const std::string& key, float interval, float duration) {
    // Only an object with no bullet yet may start a fall.
    TileObject* object = findTileObject(key, false);
    if (!object) return;
    const RefPtr<Effect> bullet = findEffect(findEffectData(_battle, object)["bullet"]);
    Sprite* sprite = bullet && !object->cells.empty() ? makeEffectSprite(*bullet) : nullptr;
    const int bulletNo = bullet ? bullet->getNo() : 0;
    const bool falls = isOneOf(bulletNo, {EFFECT_METEOR, EFFECT_FALLING_ROCK});
    // Without a sprite or a known kind of bullet the mark set by announceFalls is taken back, so
    // that the object can be announced again.
    object->isFalling = sprite && (falls || bulletNo == EFFECT_THUNDERBOLT);
    if (!object->isFalling) return;

    Node* map = _field.getMap();
    const Cell cell = object->cells.front();
    const Vec2 point = positionOf(cell);
    Action* way = nullptr;
    if (falls) {
        // Begins to the side and above at five times its size, and shrinks to its own size as it
        // reaches the cell.
        sprite->setPosition(point + FALL_FROM);
        sprite->setScale(5);
        way =
            action::ease(Ease::SineIn, action::together({action::scaleTo(duration, 1), action::moveTo(duration, point),
                                                         action::fadeIn(duration / 1.5f)}));
        // The marked cells reach full size just as the bullet lands: with a wait of 1.2 and a fall
        // of 0.7 seconds, after 1.9.
        for (const auto& tile : object->effectSprites) tile->runAction(action::scaleTo(interval + duration, 1));
        if (bulletNo == EFFECT_METEOR)
            map->runAction(
                action::sequence({action::delay(interval), action::call([cell] { playEffectSound(SCREECH, cell); })}));
    } else {
        sprite->setPosition(bullet->getPositionForTile(point));
        // The bolt's animation must not run during the wait, so it is stopped here and played as
        // part of the way.
        sprite->stopAllActions();
        way = action::sequence({action::fadeIn(0.1f), makeEffectAnimation(*bullet, 1)});
    }
    // Unseen through the wait, until the way fades it in.
    sprite->setOpacity(0);
    map->addChild(sprite, _field.getDepth(sprite->getPositionY()) + Z_FALLING);
    // From here on the object counts as falling for findTileObject and removeTileObject.
    object->bullet = sprite;
    sprite->runAction(action::sequence({action::delay(interval), way, action::removeSelf()}));
    // Runs on the map, as the sprite removes itself. It carries the key and not the object, which
    // endFall looks up again. A falling thing strikes when it lands, a bolt as soon as it appears.
    map->runAction(action::sequence(
        {action::delay(interval + (falls ? duration : 0)), action::call([this, key] { endFall(key); })}));
}

// One that still falls may have a successor of the same key.
TileObject* TileObjects::findTileObject(const std::string& key, bool isFalling) const {
    for (const auto& object : _battle.getTileObjects())
        if (object->key == key && (object->bullet != nullptr) == isFalling) return object;
    return nullptr;
}

void TileObjects::endFall(const std::string& key) {
    // Holds the object through takeAway at the end.
    const RefPtr<TileObject> object = findTileObject(key, true);
    if (!object) return;
    object->bullet = nullptr;
    // Free for the next announcement.
    object->isFalling = false;
    const JsonView blast = findEffectData(_battle, object)["blast"];
    std::vector<TileImpact> impacts;
    for (const Cell cell : object->cells) {
        if (isHidden(object)) {
            if (object->no == SKILL_FALLING_ROCKS || object->no == TERRAIN_FALLING_ROCKS)
                playEffectSound(EFFECT_ROCKFALL, cell);
            // A hidden place strikes once, for its first cell, and the blast is heard only if
            // somebody is hit. Other objects add a strike and a sound for each cell.
            if (cell == object->cells.front() && addImpact(_battle, impacts, object))
                playEffectSound(blast.asInt(), cell);
        } else {
            playEffectSound(blast.asInt(), cell);
            addImpact(_battle, impacts, object);
        }
    }
    if (isHidden(object))
        for (const auto& tile : object->effectSprites) tile->setScale(0);
    // Every client works the strikes out, since the sound depends on them, but only the owner's
    // reports them.
    if (_battle.isOwner() && !impacts.empty()) report::tileImpact(impacts);
    // There is a last cell, because letFall starts no fall without cells.
    showTileBlast(blast.asInt(), object->cells.back());
    // Carries out the removal that came during the fall, now that the strike is done.
    if (object->isEndReserved) takeAway(object);
}

void TileObjects::showTileBlast(int effectNo, Cell cell) {
    const Effect* effect = gameData().findEffect(effectNo);
    Sprite* sprite = effect ? makeEffectSprite(*effect) : nullptr;
    if (!sprite) return;
    sprite->setPosition(effect->getPositionForTile(positionOf(cell)));
    _field.getMap()->addChild(sprite, effect->getZOrder());
    constexpr int IMPACT = 163;
    if (effectNo == IMPACT) SoundManager::playSound(CHANNEL_EFFECT, "fx_effect_167.mp3");
}

}  // namespace game
