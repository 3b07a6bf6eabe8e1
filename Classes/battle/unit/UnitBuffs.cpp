/*
 * Keeps a unit's list of buffs and the pictures that belong to them in step. addBuff puts a new
 * buff at the end of the list or swaps it for the one with the same key, and then shows it;
 * removeBuff undoes both. countDown moves the clocks on, lets buffs act on the unit, and hands
 * back a buff that has run out without removing it. What a buff makes the unit do goes through the
 * order functions, and the onBuff functions hear of each stage.
 */
#include "battle/unit/UnitBuffs.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/model/CellPlaces.h"
#include "battle/model/PrismStone.h"
#include "battle/rules/Reach.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Monster.h"
#include "battle/unit/UnitEffects.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "lib/Colour.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/SkillNumbers.h"
#include "model/Terrain.h"
#include "toolkit/EffectSprite.h"

namespace game {
namespace {

constexpr int BEAM_EFFECT = 227;
constexpr int BEAM_Z = 11;
// The tag under which the body's tint runs, so that removePictures can stop just this action.
constexpr int TINT_ACTION = 1105;

// The view is empty for any other source and for a number that the game data doesn't know.
JsonView getEffectData(const Buff& buff) {
    if (buff.source == Buff::Source::Skill) {
        const Skill* skill = gameData().findSkill(buff.no);
        return skill ? JsonView(skill->getEffectData()) : JsonView();
    }
    if (buff.source == Buff::Source::Terrain) {
        const Terrain* terrain = gameData().findTerrain(buff.no);
        return terrain ? JsonView(terrain->getEffectData()) : JsonView();
    }
    return {};
}

BuffPictures findPictures(const Buff& buff) {
    const JsonView data = getEffectData(buff);
    BuffPictures pictures{data["mes"].asInt(), data["mes2"].asInt(), data["mes3"].asInt()};
    // Terrain buffs end here: body colour, charge and option key count for skills alone.
    if (buff.source != Buff::Source::Skill) return pictures;
    if (const JsonView color = data["bodyColor"]) pictures.bodyColor = parseColour(color.asText());
    if (buff.no == SKILL_CHARGE) {  // stuns others and shields its caster
        if (!buff.is("stun")) pictures.main = 0;
        if (!buff.is("fireArmor")) pictures.third = 0;
    }
    // An option key "fire" looks for "mes_fire". Without such an entry the main picture stays as
    // chosen above, even if the charge has set it to 0.
    if (!buff.optionKey.empty()) pictures.main = data["mes_" + buff.optionKey].asInt(pictures.main);
    return pictures;
}

// A beam from a monster's edge to a cell beside it. False when the buff names no such cell.
bool layBeam(const Buff& buff, Sprite* beam) {
    const BattleData* battle = battleData();
    const Monster* sender =
        battle && buff.sender.type == UnitType::Monster ? battle->getMonster(buff.sender.no) : nullptr;
    if (!sender || buff.tile.isNone() || !battle->getField()) return false;
    const Cell cell = sender->getCell();
    const int half = sender->getHalfSize();
    // Begins with the case of a cell at greater y; the branches below replace it, and x is looked
    // at before y. A monster on 10, 10 with half size 1 and a buff cell 8, 10 gets the edge 9, 10
    // and the rotation 45.
    Cell edge = cell + Cell{0, half};
    float rotation = 135;
    if (buff.tile.x < cell.x) {
        edge = cell - Cell{half, 0};
        rotation = 45;
    } else if (buff.tile.x > cell.x) {
        edge = cell + Cell{half, 0};
        rotation = -135;
    } else if (buff.tile.y < cell.y) {
        edge = cell - Cell{0, half};
        rotation = -45;
    }
    const Vec2 from = positionOf(edge);
    const Vec2 to = positionOf(buff.tile);
    // The beam is placed by its middle, halfway between edge and cell.
    beam->setPosition((from + to) / 2);
    beam->setRotation(rotation);
    battle->getField()->getMap()->addChild(beam, BEAM_Z);
    return true;
}

// Of a buff that began before this client knew of it. One that came later has lost nothing.
double getElapsedSeconds(int useTime) {
    const BattleData* battle = battleData();
    // The times are in milliseconds: server time 12000 and use time 9000 give 3 seconds.
    return battle ? std::max((static_cast<double>(battle->getServerTime()) - useTime) / 1000, 0.0) : 0;
}

}  // namespace

void UnitBuffs::addBuff(Buff* buff) {
    if (!acceptsBuff(*buff)) return;
    BuffList& buffs = _unit.getBuffList();
    const auto old =
        std::find_if(buffs.begin(), buffs.end(), [buff](const auto& other) { return other->key == buff->key; });
    const bool refresh = old != buffs.end();
    // The iterator found above is used again after this call, so onBuffAdded must not add to the
    // list or remove from it.
    onBuffAdded(*buff, refresh);
    if (refresh) {
        replaceBuff(*old, buff);
        return;
    }
    // Starting at 0 makes a damaging buff tick in its first countDown, not a second later.
    buff->tick = 0;
    buffs.emplace_back(buff);
    // A buff with a cell moves the unit there. The path goes, as it led on from the old cell. A
    // refreshed buff has returned above and moves nobody.
    if (!buff->cell.isNone()) {
        orderWait();
        LOG_DEBUG("%s is put on %d, %d", buff->key.c_str(), buff->cell.x, buff->cell.y);
        _unit.setCell(buff->cell);
        _unit.standOnCell();
        _unit.getPath().clear();
    }
    if (isCastBrokenBy(*buff)) orderCastCancel();
    showBuff(buff, false);
}

// It keeps its place and its clock.
void UnitBuffs::replaceBuff(RefPtr<Buff>& old, Buff* buff) {
    // The new buff takes over the tick, so a refresh neither skips nor repeats damage, and the
    // sprites, so that it can remove them later. Its remaining time is its own.
    buff->tick = old->tick;
    buff->sprites = old->sprites;
    old = buff;
    // Their pictures would begin anew with every wave.
    if (buff->source == Buff::Source::Skill &&
        isOneOf(buff->no, {SKILL_GALE_TOTEM, SKILL_ROOTS_OF_LIFE, SKILL_UNLEASHED_POWER}))
        return;
    removePictures(buff);
    showBuff(buff, true);
}

void UnitBuffs::removePictures(Buff* buff) {
    buff->removePictures();
    Sprite* body = _unit.getBody();
    // A buff without a body colour leaves the body alone, so the tint of another one survives its
    // end.
    if (!body || !findPictures(*buff).bodyColor) return;
    body->stopActionByTag(TINT_ACTION);
    body->setColor(WHITE);
}

void UnitBuffs::removeBuff(Buff* buff) {
    // The list may hold the last reference. This one keeps the buff alive through the erasing and
    // for onBuffRemoved.
    const RefPtr<Buff> kept = buff;
    removePictures(buff);
    std::erase(_unit.getBuffList(), kept);
    onBuffRemoved(*buff);
}

void UnitBuffs::removeBuff(std::string_view key) {
    BuffList& buffs = _unit.getBuffList();
    // addBuff keeps keys unique, so the first match is the only one.
    const auto found = std::find_if(buffs.begin(), buffs.end(), [key](const auto& buff) { return buff->key == key; });
    if (found != buffs.end()) removeBuff(*found);
}

void UnitBuffs::removeAllBuffs() {
    // Goes through a copy, since removeBuff erases from the list itself.
    for (const auto& buff : BuffList(_unit.getBuffList()))
        if (!buff->isOfSystem()) removeBuff(buff);
}

void UnitBuffs::showBuff(Buff* buff, bool refresh) {
    BuffPictures pictures = findPictures(*buff);
    onBuffShown(*buff, pictures, refresh);
    if (_unit.getBody() && pictures.bodyColor)
        _unit.getBody()->runAction(action::tintTo(0.3f, *pictures.bodyColor), TINT_ACTION);

    showBuffPicture(buff, 0, pictures.main, refresh);
    showBuffPicture(buff, 1, pictures.second, refresh);
    showBuffPicture(buff, 2, pictures.third, refresh);
    if (pictures.second > 0) _unit.setSoundId(playEffectSound(pictures.second), pictures.second);
}

void UnitBuffs::showBuffPicture(Buff* buff, size_t place, int effectNo, bool refresh) {
    // Numbers below 1 stand for no picture.
    if (effectNo < 1) return;
    const Effect* effect = gameData().findEffect(effectNo);
    Sprite* picture = makeEffectOn(&_unit, effect);
    if (!picture) return;
    // What it is called is told once.
    if (refresh) picture->removeChildByTag(EFFECT_MESSAGE_TAG);
    const std::string color = colorOfPrismStone(buff->color);
    if (place == 0 && !color.empty()) picture->setColor(parseColour(color));
    // layBeam adds the picture to the map itself when it succeeds. All others, and a beam without
    // a usable cell, go on the root, layered relative to the body.
    if (effectNo != BEAM_EFFECT || !layBeam(*buff, picture))
        _unit.getRoot()->addChild(picture, (_unit.getBody() ? _unit.getBody()->getZOrder() : 0) + effect->getZOrder());
    // The place is where the buff finds the picture again when its pictures are removed.
    buff->sprites[place] = picture;
}

// Returns the first buff whose time is up, or null. That buff is still in the list, and those
// behind it are not moved on in this call.
Buff* UnitBuffs::countDown(float dt) {
    const BattleData* battle = battleData();
    const bool isOwner = battle && battle->isOwner();
    BuffList& buffs = _unit.getBuffList();
    // By index: what a buff makes the unit do may bring and end others.
    for (size_t i = 0; i < buffs.size(); ++i) {
        // Holds the buff while its effects run, even if one of them takes it off the list.
        const RefPtr<Buff> buff = buffs[i];
        onBuffTime(*buff, buff->time ? static_cast<float>(*buff->time) : std::numeric_limits<float>::infinity());
        // Without a time a buff never runs out here. With a use time, the first round takes off
        // all that has passed since then, and later rounds take off dt: 10 seconds used 3 seconds
        // ago leave 7.
        if (buff->time) {
            *buff->time -= buff->useTime ? getElapsedSeconds(*buff->useTime) : dt;
            buff->useTime.reset();
            if (*buff->time <= 0) return buff;
        }
        if (isOwner && buff->isDot) {
            // Ticks when the clock passes a whole second: from -0.99 with dt 0.03 the floor falls
            // from -1 to -2. However long the frame, there is one tick at most.
            if (std::floor(buff->tick) > std::floor(buff->tick - dt)) tickBuff(*buff);
            buff->tick -= dt;
        }
        // Asked in every round, since a cast may begin while the buff is already there.
        if (isCastBrokenBy(*buff)) orderCastCancel();
        // The empty path and the waiting state let one frightened walk end before the next is
        // ordered.
        if (buff->is("nightmare") && _unit.getState() == UnitState::Wait && _unit.getPath().empty()) wanderInFear();
        obeyBuff(*buff);
    }
    return nullptr;
}

void UnitBuffs::leaveBattle() {
    BuffList& buffs = _unit.getBuffList();
    // Unlike removeAllBuffs, this clears the system's buffs too and doesn't call onBuffRemoved.
    for (const auto& buff : buffs) buff->removePictures();  // some lie on the map
    buffs.clear();
}

std::vector<Unit*> UnitBuffs::findLivingWithin(int range, const std::vector<Unit*>& units) const {
    std::vector<Unit*> found;
    for (Unit* unit : units)
        if (unit != &_unit && !unit->isDead() && isInRange(range, _unit.getCell(), unit)) found.push_back(unit);
    return found;
}

std::vector<Hit> UnitBuffs::toHits(const std::vector<Unit*>& units) {
    std::vector<Hit> hits;
    for (const Unit* unit : units) hits.push_back({unit->getId()});
    return hits;
}

void UnitBuffs::wanderInFear() {
    const BattleData* battle = battleData();
    if (!battle) return;
    std::vector<Cell> cells;
    for (const int x : {-1, 1, 3}) {
        for (const int y : {-1, 1, 3}) {
            const Cell cell = _unit.getCell() + Cell{x, y};
            if (battle->getGrid().isFree(cell)) cells.push_back(cell);
        }
    }
    // Picks one of the free cells at random. With none free no order is given, and a unit still
    // waiting tries again in the next countDown.
    if (!cells.empty()) orderWalk(cells[static_cast<size_t>(randomInt(0, static_cast<int>(cells.size()) - 1))]);
}

}  // namespace game
