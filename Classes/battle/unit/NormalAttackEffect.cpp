/*
 * Plays one normal attack, from the attacker's hands to whom it struck. startAnimation makes a
 * bullet if the unit shoots and joins the rest after the delay; joinAnimation then lets it fly or
 * lands at once; endAnimation works out the result, draws hits and blasts from it and gives it to
 * the battlefield's landings. Numbers of pictures and sounds come from the "natt" part of the
 * unit's effect data, where those below 1 show nothing at the landing. Unit, target, cell and
 * field are to be set before startAnimation.
 */
#include "battle/unit/NormalAttackEffect.h"

#include <array>

#include "battle/model/CellPlaces.h"
#include "battle/rules/NormalAttacks.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Landings.h"
#include "battle/unit/UnitEffects.h"
#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "model/Effect.h"
#include "model/EffectNumbers.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "model/MonsterNumbers.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// Beyond it a unit shoots.
constexpr int BLOW_RANGE = 3;
constexpr int STRONG = 3;
constexpr int HIT_Z = 300;

// How the ice is turned, by the side of the dragon that it strikes.
constexpr std::array<float, 8> ICE_TURNS{90, 135, 180, -135, -90, -45, 0, 45};

// Gives 0 for whatever isn't a monster, so that another unit whose id has the same number isn't
// taken for a dragon.
int getMonsterNo(const Unit* unit) {
    return unit->getUnitType() == UnitType::Monster ? unit->getId().no : 0;
}

// A monster, or a hero without a job, counts as job 0 and so has the sound; only heroes of jobs 4
// and 7 lack it.
bool hasBladeSound(const Unit* unit) {
    const auto* hero = dynamic_cast<const Hero*>(unit);
    const int job = hero && hero->getJob() ? hero->getJob()->getNo() : 0;
    return job != 4 && job != 7;
}

// Both branches play the same number and differ in channel and file. An attack on a bare cell has
// no target and is heard as from distance 0.
void playHit(const Unit* attacker, const Unit* target, int effectNo) {
    const int distance = target ? getHearingDistance(target->getCell()) : 0;
    if (effectNo == EFFECT_SLASH && hasBladeSound(attacker)) {
        SoundManager::playNumberedEffect(CHANNEL_EFFECT, effectNo, "fx_effect_5.mp3", false, distance);
    } else {
        SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, effectNo, "fx_long_damage.mp3", false, distance);
    }
}

}  // namespace

// A range of 3 is still a blow and 4 is a shot, but the ice dragon never shoots, however far it
// reaches.
bool NormalAttackEffect::isShot() const {
    return _unit->getAttackRange() > BLOW_RANGE && getMonsterNo(_unit) != ICE_DRAGON;
}

// Being special isn't enough: a special attack whose "spk" isn't 3 gets the milder show in
// hitAnimation.
bool NormalAttackEffect::isStrong() const {
    return _isSpecial && _unit->getEffectData()["natt"]["spk"].asInt() == STRONG;
}

void NormalAttackEffect::startAnimation(float delay) {
    if (isShot()) {
        const JsonView bullet = _unit->getEffectData()["natt"]["bullet"];
        const Effect* effect = gameData().findEffect(bullet.asInt());
        makeBullet(bullet.asInt(), getHands(*_unit), effect && effect->getImgNo() == 218 ? 0.075f : 0);
        showTail();  // gathers before the shot
    }
    // A strong blow has no bullet to colour; it shows its strength only in hitAnimation.
    if (_bullet && isStrong()) {
        _bullet->setColor({255, 255, 0});
        const Effect* glow = gameData().findEffect(EFFECT_GLOW);
        if (Sprite* sprite = glow ? makeEffectSprite(*glow) : nullptr) {
            sprite->setScale(1.8f, 0.5f);
            sprite->setOpacity(200);
            addAt(_bullet.get(), sprite, centreOf(_bullet), ANCHOR_CENTER, 2);
        }
    }
    joinAfter(delay);
}

void NormalAttackEffect::joinAnimation() {
    if (isShot()) {
        fly();
    } else {
        land();
    }
}

// Without a battle the result stays empty: no unit and no cell is drawn, though the sounds are
// still played. Without a field the effect merely removes itself, and nobody hears whom it struck.
void NormalAttackEffect::endAnimation() {
    const BattleData* battle = battleData();
    const NormalAttackResult result =
        battle ? landNormalAttack({*battle, *_unit, _target, _targetCell}) : NormalAttackResult{};
    const JsonView effects = _unit->getEffectData()["natt"];
    hitAnimation(effects["hit"].asInt(), result.struck);
    blastAnimation(effects["blast"].asInt(), result.cells);
    blastAnimation(effects["blast2"].asInt(), result.cells);
    if (_field) {
        _field->getLandings().endNormalAttackEffect(this, result.struck, _isSpecial);
    } else {
        removeSoon();
    }
}

void NormalAttackEffect::hitAnimation(int effectNo, const std::vector<RefPtr<Combatant>>& units) const {
    if (effectNo < 1) return;
    // Once for the attack, not for each unit, and even when nobody was struck.
    playHit(_unit, _target, effectNo);
    const Effect* effect = gameData().findEffect(effectNo);
    for (const auto& unit : units) {
        Sprite* hit = makeEffectOn(unit, effect);
        if (!hit) continue;
        // Strong attacks are special too, so this must be asked first, or the second branch would
        // take them all.
        if (isStrong()) {
            hit->setScale(hit->getScale() * 2);
            hit->setColor(COLOR_IVORY);
        } else if (_isSpecial) {
            hit->setScale(1);
        }
        unit->getRoot()->addChild(hit, HIT_Z);
    }
    // One more sound for the whole attack, left out if it struck nobody.
    if (isStrong() && !units.empty())
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_168.mp3", false, 1, 0, 1);
}

// The sound is for any attacker, the pictures only for the dragons. Their numbers must stay in one
// run from ICE_DRAGON to DARK_DRAGON, since only the two ends are compared.
void NormalAttackEffect::blastAnimation(int effectNo, const std::vector<BlastCell>& cells) const {
    if (effectNo < 1) return;
    playEffectSound(effectNo, _unit->getCell());
    const int dragon = getMonsterNo(_unit);
    const Effect* effect = gameData().findEffect(effectNo);
    if (!effect || !_field || dragon < ICE_DRAGON || dragon > DARK_DRAGON) return;

    const Direction side = directionTo(_unit->getDirection(), _unit->getCell(), _targetCell, _unit->getHalfSize());
    const bool isTurned = dragon == ICE_DRAGON && effect->isTurning();
    constexpr int LATE_ICE = 212;  // comes out of the first
    const float lag = dragon == ICE_DRAGON && effectNo == LATE_ICE ? 0.1f : 0;
    for (const auto& [cell, delay] : cells) {
        // Each cell has its own delay, to which the lag is added: a cell due at 0.2 s shows the
        // late ice at 0.3 s.
        Sprite* blast = makeEffectSprite(*effect, 1, delay + lag);
        if (!blast) continue;
        // The direction serves as an index, so ICE_TURNS must keep the order of Direction and have
        // an angle for each of its values.
        if (isTurned) blast->setRotation(ICE_TURNS[static_cast<size_t>(side)]);
        if (dragon == FIRE_DRAGON) blast->setScale(0.7f);
        blast->setPosition(positionOf(cell));
        _field->getMap()->addChild(blast, _field->getDepth(blast->getPositionY()) + effect->getZOrder());
    }
}

}  // namespace game
