#include <algorithm>
#include <cmath>

#include "battle/scene/BattleLayer.h"
#include "battle/unit/UnitEffects.h"
#include "core/DataManager.h"
#include "core/SoundManager.h"
#include "core/Util.h"
#include "engine/render/NinePatch.h"
#include "model/Effect.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int Z_ON_UNIT = 100;

// A hit of this skill is shown once on a unit, however often it comes.
constexpr int SKILL_ONCE = 94;
constexpr int TAG_ONCE = 1094;

constexpr int TAG_LINK = 2023;
constexpr int Z_LINK = 99999;
constexpr Color3B LINK_COLOR{110, 100, 230};
constexpr Color3B LINKED{100, 100, 255};
constexpr Color3B PLAYED_OPPONENT{10, 10, 10};

// How a hit sounds: as its skill, not at all, or as its effect. Gives the sound's id.
int playHitSound(int skillNo, int effectNo) {
    switch (skillNo) {
        case 76:
        case 100:
        case 107:
        case 110:
        case 111:
            return SoundManager::playSoundEffectOnly("non_effect", 0, "fx_skill_" + std::to_string(skillNo) + ".mp3",
                                                     false);
        case SKILL_ONCE:
        case 147:
            return SoundManager::NOT_PLAYED;
        case 155:
            return SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_181.mp3", false, 1.2f, 0, 1);
        default:
            return playEffectSound(effectNo);
    }
}

void tintBody(const Monster* monster, Color3B color) {
    if (monster->getBodySprite()->getColor() != color) monster->getBodySprite()->setColor(color);
}

}  // namespace

void BattleLayer::hitAnimation(int skillNo, int effectNo, const std::vector<RefPtr<Unit>>& units) {
    const Effect* effect = effectNo > 0 && !units.empty() ? DataManager::getInstance()->getEffect(effectNo) : nullptr;
    if (!effect) return;
    int sound = playHitSound(skillNo, effectNo);
    bool isShown = false;
    for (const auto& unit : units) {
        Sprite* root = unit->getParentSprite();
        if (skillNo == SKILL_ONCE && root->findChild(TAG_ONCE)) continue;
        Sprite* picture = makeEffectOn(unit, effect, skillNo == 107 ? 3 : 1);
        if (!picture) continue;
        if (skillNo == SKILL_ONCE) {
            picture->setTag(TAG_ONCE);
            sound = playEffectSound(effectNo);
        }
        root->addChild(picture, effect->getZOrder() + Z_ON_UNIT);
        unit->setSoundID(sound, effectNo);
        isShown = true;
    }
    if (skillNo == 147 && isShown) SoundManager::playSound(CHANNEL_EFFECT, "fx_effect_168.mp3");
}

void BattleLayer::drawEffect(Monster* monster) {
    for (const auto& buff : monster->getBuffList()) {
        if (!buff->isDot || !buff->is("spiritLink")) continue;
        tintBody(monster, LINKED);
        const Monster* other = buff->sender.type == UnitType::Monster ? _battle->getMonster(buff->sender.no) : nullptr;
        if (!buff->isLink)
            _bgMapLayer->removeChildByTag(TAG_LINK);
        else if (other)
            drawLink(monster->getParentSprite()->getPosition(), other->getParentSprite()->getPosition());
    }
    if (monster->getIsArenaAI()) tintBody(monster, PLAYED_OPPONENT);
}

void BattleLayer::drawLink(Vec2 from, Vec2 to) {
    Node* link = _bgMapLayer->findChild(TAG_LINK);
    if (!link) {
        link = addAt(_bgMapLayer, NinePatch::create("effect_link.png"), from, ANCHOR_LEFT, Z_LINK);
        link->setColor(LINK_COLOR);
        link->setTag(TAG_LINK);
    }
    link->setPosition(from);
    link->setContentSize({std::max(std::trunc(from.distance(to)), 14.0f), 11});
    link->setRotation(Util::getDegreeTwoPoint(from, to));
}

void BattleLayer::CallFuncSoundEffectDelay(int effectNo, int distance) {
    SoundManager::playSoundEffectOnly(CHANNEL_EFFECT, effectNo, "fx_effect_" + std::to_string(effectNo) + ".mp3", false,
                                      distance);
}

}  // namespace game
