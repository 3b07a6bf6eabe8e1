/*
 * Shows what flies out of a skill and, once it has arrived, lets the battlefield's landings
 * resolve the skill. startAnimation makes the bullet with its head and sound, joinAnimation flies
 * or lands at once, and endAnimation reports. Skill and unit must be set before the start, since
 * both are read there.
 */
#include "battle/unit/SkillEffect.h"

#include "battle/unit/BattleField.h"
#include "battle/unit/Landings.h"
#include "battle/unit/UnitEffects.h"
#include "core/SoundManager.h"
#include "model/Effect.h"
#include "model/EffectNumbers.h"
#include "model/GameData.h"
#include "model/SkillNumbers.h"
#include "toolkit/EffectSprite.h"

namespace game {
namespace {

constexpr int FLYING = 2;
constexpr int HEAD_Z = 100;
constexpr int COMET = 236;  // its tail follows later

}  // namespace

// Types below 2 make no bullet: the skill then lands as soon as its delay is over.
bool SkillEffect::hasBullet() const {
    return _skill->getEffectData()["bulletType"].asInt() >= FLYING;
}

// What goes on sounding can be stopped through the hero that it is meant for.
void SkillEffect::playOnTarget(int effectNo, bool loop) const {
    const int id = playEffectSound(effectNo, loop);
    if (_target && _target->getUnitType() == UnitType::Hero) _target->setSoundId(id, effectNo);
}

// Needs the bullet, whose place and depth it takes. The head begins fully transparent, and an
// unknown effect leaves the skill without one.
void SkillEffect::makeHead(int effectNo) {
    const Effect* effect = gameData().findEffect(effectNo);
    _bulletHead = effect ? makeEffectSprite(*effect) : nullptr;
    if (!_bulletHead) return;
    _bulletHead->setPosition(_bullet->getPosition());
    _bulletHead->setOpacity(0);
    addChild(_bulletHead, _bullet->getZOrder() + HEAD_Z);
}

void SkillEffect::startAnimation(float delay, const Vec2* start) {
    if (hasBullet()) {
        const JsonDocument& effects = _skill->getEffectData();
        const int bullet = effects["bullet"].asInt();
        makeBullet(bullet, start ? *start : getHands(*_unit), bullet == COMET ? 0.05f : 0);
        if (_bullet) makeHead(effects["bulletHead"].asInt());
        // Lightning crackles until it has struck.
        playOnTarget(bullet, bullet == EFFECT_CHAIN_LIGHTNING);
    }
    joinAfter(delay);
}

void SkillEffect::joinAnimation() {
    if (hasBullet()) {
        fly();
        return;
    }
    // Landing may take this effect off the map, where onExit drops _skill; this reference keeps
    // the skill for the lines below.
    const RefPtr<Skill> skill = _skill;
    land();
    if (skill->getNo() == SKILL_RALLY) {
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_thief_vox11.mp3", false, 0.6f, 0, 1);
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_9.mp3", false, 0.5f, 0, 1);
    }
    const int message = skill->getEffectData()["mes"].asInt();
    if (message != EFFECT_HEAVY_BLOW) playOnTarget(message, false);
}

// An effect without a field resolves nothing and just goes. SkillUse leaves the field out for the
// later shots of a volley, so that the skill counts once.
void SkillEffect::endAnimation() {
    if (_field) {
        _field->getLandings().endSkillEffect(this);
    } else {
        removeSoon();
    }
}

void SkillEffect::onExit() {
    FlyingEffect::onExit();
    _skill = nullptr;
}

}  // namespace game
