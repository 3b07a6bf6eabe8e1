/*
 * Applies changes of hit points, mana, buffs and revival counts to units, with sounds, floating
 * numbers and effects, and has the HUD redraw what they touch. The update methods take in what was
 * decided elsewhere, while countBuffs and countCoolTimes run on passing time and report what has
 * run out. Revival is a loop: updateRevivalCount starts a second's wait on the stage, countRevival
 * then reports if this client is the owner, and the next count starts the wait again.
 */
#include "battle/scene/BattleUpdates.h"

#include <algorithm>

#include "battle/hud/BattlePartyLayer.h"
#include "battle/scene/BattleEffects.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleHud.h"
#include "battle/unit/BattleData.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Marks.h"
#include "battle/unit/UnitEffects.h"
#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "lib/Numbers.h"
#include "lib/TextFormat.h"
#include "model/Effect.h"
#include "model/EffectNumbers.h"
#include "model/GameData.h"
#include "model/SkillNumbers.h"
#include "model/TerrainNumbers.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int HEAL_EFFECT = 59;
constexpr int CONCENTRATION_EFFECT = 71;
constexpr int Z_NUMBER = 400;

constexpr int TAG_REVIVAL = 2600;  // and a slot; an action of the battle

constexpr Color3B YELLOW{255, 255, 0};
constexpr Color3B GREEN{0, 255, 0};

// What floats up from a unit whose hit points change.
struct HpLook {
    std::string_view type;
    const char* format;  // null: the text of `key`
    const char* key;
    Color3B color;
    Color3B colorOfMine;  // when the player's own unit did it
    float scale = 1.2f;
    bool isDamage = false;
    bool isHeal = false;
};
// Rows without a flag at the end count as neither a blow nor a heal, and rows without a format
// show a fixed text in place of the value.
constexpr HpLook HP_LOOKS[] = {
    {"normalDmg", "%d", nullptr, WHITE, YELLOW, 1.2f, true},
    {"criticalDmg", "%d!!", nullptr, WHITE, COLOR_SCARLET, 1.4f, true},
    {"normalHeal", "%d", nullptr, GREEN, GREEN, 1.2f, false, true},
    {"criticalHeal", "%d!!", nullptr, GREEN, GREEN, 1.4f, false, true},
    {"avoid", nullptr, "0662", WHITE, YELLOW},
    {"immune", nullptr, "0663", WHITE, YELLOW},
    {"reflect", nullptr, "0664", WHITE, YELLOW},
};
// Stands in for types that the table lacks: a white number that is neither damage nor healing.
constexpr HpLook OTHER_LOOK{"", "%d", nullptr, WHITE, WHITE};

const HpLook& findLook(std::string_view type) {
    const auto* look = std::find_if(std::begin(HP_LOOKS), std::end(HP_LOOKS),
                                    [type](const HpLook& candidate) { return candidate.type == type; });
    return look == std::end(HP_LOOKS) ? OTHER_LOOK : *look;
}

// Buffs from other sources than skills and terrain, and numbers not listed here, stay silent.
void playBuffSound(const Buff& buff, Cell cell) {
    const auto play = [&](const char* file) {
        SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, file, false, getHearingDistance(cell));
    };
    if (buff.source == Buff::Source::Skill) {
        if (buff.no == SKILL_CHALLENGE)
            playEffectSound(EFFECT_TAUNT, cell);
        else if (isOneOf(buff.no, {SKILL_CHARGE, SKILL_RAM, SKILL_WAVE_BREAKER, SKILL_VENOM_BLADE, SKILL_TREMOR,
                                   SKILL_QUAKE, SKILL_STARE, SKILL_EARTHQUAKE}))
            playEffectSound(EFFECT_HEAVY_BLOW, cell);
    } else if (buff.source == Buff::Source::Terrain) {
        if (buff.no == TERRAIN_HEALING_SPRING || buff.no == TERRAIN_MANA_SPRING)
            play("fx_heal.mp3");
        else if (buff.no >= TERRAIN_FIRST_BLESSING && buff.no <= TERRAIN_TREASURE)
            play("fx_buff.mp3");
    }
}

}  // namespace

// --- Hit points and mana ---

void BattleUpdates::updateHp(Unit* attacker, Unit* unit, int beforeHp, const std::vector<HpChange>& changes) {
    // A blow that arrives late wakes nobody up.
    if (!unit || unit->isDead()) return;
    // Counts from the hit points handed in, not from what the unit has now: 100 with changes of
    // -30 and 10 sets 70 and then 80. Death is checked once, before the loop, so the rest of the
    // list still applies after a change that kills.
    int hp = beforeHp;
    float delay = 0;
    for (const HpChange& change : changes) {
        hp = addSafely(hp, change.value);
        const Skill* skill = attacker && change.effectSkill > 0 ? attacker->getSkill(change.effectSkill) : nullptr;
        if (skill) BattleEffects::hitAnimation(0, skill->getEffectData()["buffHit"].asInt(), {unit});
        // A change of type "none" moves the hit points without a number, but still takes its share
        // of the delay.
        if (change.type != "none") showHpChange(attacker, unit, change, delay);
        // Just the numbers wait: the third one rises after 0.4 seconds, while the hit points are
        // all set within this call.
        delay += 0.2f;
        if (findLook(change.type).isHeal) showHeal(unit);
        unit->updateHp(hp);
        if (findLook(change.type).isDamage) unit->showBlow();
    }
    _hud.updateInfo(unit);
}

void BattleUpdates::showHpChange(Unit* attacker, Unit* unit, const HpChange& change, float delay) {
    const HpLook& look = findLook(change.type);
    // A unit that hurts itself with a normal blow gets the plain colour, so that it doesn't look
    // like a hit landed on somebody else.
    const bool isSelfHit = attacker == unit && change.type == "normalDmg";
    const bool isMine = attacker && attacker->isMine() && !isSelfHit;
    Node* root = unit->getRoot();
    Label* label =
        makeLabel(look.format ? formatText(look.format, change.value) : text(look.key), 14,
                  isMine ? look.colorOfMine : look.color, SHADOW_MEDIUM, look.format ? FONT_NUMBER : FONT_BOLD);
    label->setScale(look.scale);
    // Invisible until its delay is over, or the numbers of one list would lie on top of each other
    // from the start.
    label->setOpacity(0);
    addAt(root, label, {root->getWidth() / 2, root->getHeight() * 0.9f}, ANCHOR_BOTTOM, Z_NUMBER);
    label->runAction(action::sequence(
        {action::delay(delay), action::fadeTo(0, 255),
         action::together({action::moveBy(0.6f, {0, 40}), action::scaleTo(0.6f, 0.9f), action::fadeTo(0.9f, 50)}),
         action::removeSelf()}));
}

void BattleUpdates::showHeal(Unit* unit) {
    const Effect* effect = gameData().findEffect(HEAL_EFFECT);
    if (!effect) return;
    if (Sprite* picture = makeEffectOn(unit, effect)) unit->getRoot()->addChild(picture, effect->getZOrder());
}

void BattleUpdates::updateMp(Unit*, Unit* unit, int beforeMp, int value) {
    if (!unit) return;
    // A dead unit keeps its mana, but its display is refreshed all the same.
    if (!unit->isDead()) unit->updateMp(addSafely(beforeMp, value));
    _hud.updateInfo(unit);
}

// --- Buffs ---

void BattleUpdates::updateBuff(Unit* unit, Buff* buff) {
    if (!unit) return;
    // A kind other than these two leaves the buffs as they are and just redraws the icons.
    if (buff->kind == "ADD") {
        playBuffSound(*buff, unit->getCell());
        if (buff->is("psr")) {
            // It lasts as long as the stone that it comes from.
            const Unit* sender = _battle.getUnit(buff->sender);
            // When the sender or its stone is gone, the buff keeps the time it came with.
            const Buff* stone = sender ? sender->findBuff("prismStone") : nullptr;
            if (stone) buff->time = stone->time;
        }
        unit->getBuffs().addBuff(buff);
    } else if (buff->kind == "REMOVE") {
        unit->getBuffs().removeBuff(buff->key);
        if (buff->is("concentration") && unit->getUnitType() == UnitType::Hero)
            SoundManager::stopEffect(unit->getSoundId(CONCENTRATION_EFFECT));
    }
    _hud.updateBuffIcons(unit);
}

void BattleUpdates::removeAllBuffs(Unit* unit) {
    if (!unit) return;
    unit->getBuffs().removeAllBuffs();
    _hud.updateBuffIcons(unit);
}

// The owner ends what has run out; the others keep it until the server says so.
void BattleUpdates::countBuffs(float dt, Unit* unit) {
    // The reference keeps the buff alive after the unit has let go of it.
    const RefPtr<Buff> ended = unit->getBuffs().countDown(dt);
    if (!ended || !_battle.isOwner()) return;
    // The mark strikes before the report leaves, as its result is part of it. Both read the buff,
    // so it is removed last.
    report::endBuff(unit->getId(), ended->key, strikeWithMark(*unit, *ended));
    unit->getBuffs().removeBuff(ended);
    _hud.updateBuffIcons(unit);
}

// --- What the player can't use again yet ---

void BattleUpdates::countCoolTimes(float dt) {
    auto& coolTimes = _battle.getCoolTimes();
    bool hasEnded = false;
    for (CoolTime& coolTime : coolTimes) {
        // The first count after a use goes by the server's clock in milliseconds: 10 seconds used
        // at 5000 and counted at 7500 leave 7.5. Later counts take off the frame's time.
        if (coolTime.useTime)
            coolTime.coolTime -= (_battle.getServerTime() - *coolTime.useTime) / 1000.0;
        else
            coolTime.coolTime -= dt;
        // Without this, the whole time since the use would be taken off again in the next frame.
        coolTime.useTime.reset();
        if (coolTime.coolTime > 0) continue;
        hasEnded = true;
        report::endCoolTime({UnitType::Hero, _battle.getMySlotNo()}, coolTime.key);
    }
    // The buttons are freed by what has run out, so they look before it goes.
    _hud.updateCoolTime();
    // Erased after the loop, since erasing inside it would invalidate its iterators.
    if (hasEnded) std::erase_if(coolTimes, [](const CoolTime& coolTime) { return coolTime.coolTime <= 0; });
}

// --- Back to life ---

void BattleUpdates::updateRevivalCount(UnitId id, int count, int64_t price) {
    Hero* hero = id.type == UnitType::Hero ? _battle.getHero(id.no) : nullptr;
    if (!hero || !hero->isDead() || _end.isOver()) return;
    hero->setRevivalCount(count);
    // In an arena the count is stored, but nothing is shown and no further count is asked for from
    // here.
    if (_battle.isArena()) return;
    if (hero->isMine())
        _hud.showRevivalLayer(hero, count, price);
    else
        _hud.getBattlePartyLayer()->updateRevivalCount(hero, count);
    const int slot = hero->getSlotNo();
    // One wait per slot: a count that comes early replaces the one still running.
    _stage.stopActionByTag(TAG_REVIVAL + slot);
    // Captures the slot and not the hero, who is looked up again when the second is over.
    _stage.runAction(action::sequence({action::delay(1), action::call([this, slot] { countRevival(slot); })}),
                     TAG_REVIVAL + slot);
}

// The owner's client sets the pace: each of its reports brings the next count, so that one too many would double it.
void BattleUpdates::countRevival(int slot) {
    _stage.stopActionByTag(TAG_REVIVAL + slot);
    const Hero* hero = _battle.getHero(slot);
    // The hero may have risen or gone during that second.
    if (!hero || !hero->isDead() || !_battle.isOwner()) return;
    report::revivalCount(hero->getId(), _battle.getStartCell(slot));
}

}  // namespace game
