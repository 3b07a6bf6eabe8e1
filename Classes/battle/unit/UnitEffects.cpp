#include "battle/unit/UnitEffects.h"

#include <string>

#include "battle/model/BattleManager.h"
#include "battle/unit/BCharacter.h"
#include "core/SoundManager.h"
#include "lib/Geometry.h"
#include "model/Effect.h"
#include "toolkit/EffectSprite.h"

namespace game {
namespace {

int play(int effectNo, bool loop, int distance) {
    const std::string file = "fx_effect_" + std::to_string(effectNo) + ".mp3";
    return SoundManager::playSoundEffectOnly(CHANNEL_EFFECT, effectNo, file, loop, distance);
}

}  // namespace

Sprite* makeEffectOn(const Unit* unit, const Effect* effect, int loops) {
    Sprite* sprite = effect ? makeEffectSprite(*effect, loops, 0) : nullptr;
    if (!sprite) return nullptr;
    sprite->setScale(effect->getScaleForDraw(unit->getSize()));
    sprite->setPosition(effect->getPositionForDraw(unit->getSize(), unit->getParentSprite()->getContentSize()));
    return sprite;
}

int getHearingDistance(Cell cell) {
    const BCharacter* listener = myUnit();
    return listener ? distanceInTenths(listener->getCell(), cell) : 0;
}

int playEffectSound(int effectNo, Cell cell, bool loop) {
    return play(effectNo, loop, getHearingDistance(cell));
}

int playEffectSound(int effectNo, bool loop) {
    return play(effectNo, loop, 0);
}

}  // namespace game
