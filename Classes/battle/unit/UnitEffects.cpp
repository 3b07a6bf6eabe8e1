/*
 * Places effect pictures on a unit, finds the point its bullets start from, and plays numbered
 * effect sounds. Pictures are sized and placed by the unit's size. A sound with a cell takes its
 * distance from the player's own hero; one without a cell is played at distance 0.
 */
#include "battle/unit/UnitEffects.h"

#include <string>

#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "core/SoundManager.h"
#include "lib/Geometry.h"
#include "model/Effect.h"
#include "model/MonsterNumbers.h"
#include "toolkit/EffectSprite.h"

namespace game {
namespace {

int play(int effectNo, bool loop, int distance) {
    const std::string file = "fx_effect_" + std::to_string(effectNo) + ".mp3";
    return SoundManager::playNumberedEffect(CHANNEL_EFFECT, effectNo, file, loop, distance);
}

// Where a unit's hands are, from the middle of its body: to the right and upwards.
constexpr int DIRECTIONS = 8;
// Indexed by direction, clockwise from straight up. These are steps along the axes, not unit
// vectors, so diagonal hands end up farther out.
constexpr Vec2 HANDS[DIRECTIONS] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
struct BossHands {
    int monsterNo;
    Vec2 hands[DIRECTIONS];
};
constexpr BossHands BOSS_HANDS[] = {
    {FIRE_DRAGON, {{0, 40}, {60, 10}, {80, -50}, {55, -100}, {0, -120}, {-55, -100}, {-80, -50}, {-60, 10}}},
    {DARK_DRAGON, {{0, 65}, {60, 25}, {100, -50}, {75, -110}, {0, -130}, {-75, -100}, {-100, -50}, {-60, 25}}},
};

// The listed bosses have fixed offsets. Other units scale their step by size: facing right, size 1
// gives {17, 0} and size 3 gives {25, 0}. The modulo keeps the index inside the tables.
Vec2 getHandsFromMiddle(const Combatant& unit) {
    const auto direction = static_cast<size_t>(unit.getDirection()) % DIRECTIONS;
    const UnitId id = unit.getId();
    for (const BossHands& boss : BOSS_HANDS)
        if (id == UnitId{UnitType::Monster, boss.monsterNo}) return boss.hands[direction];
    return HANDS[direction] * static_cast<float>(4 * unit.getSize() + 13);
}

}  // namespace

Sprite* makeEffectOn(const Combatant* unit, const Effect* effect, int loops) {
    Sprite* sprite = effect ? makeEffectSprite(*effect, loops, 0) : nullptr;
    // Returns before the effect is read below, as it may be null too.
    if (!sprite) return nullptr;
    sprite->setScale(effect->getScaleFor(unit->getSize()));
    sprite->setPosition(effect->getPositionFor(unit->getSize(), unit->getRoot()->getContentSize()));
    return sprite;
}

Vec2 getHands(const Combatant& unit) {
    // The body's middle lies above the root's position: 26 for size 1, 40 for size 2.
    const Vec2 middle = unit.getRoot()->getPosition() + Vec2{0, static_cast<float>(14 * unit.getSize() + 12)};
    return middle + getHandsFromMiddle(unit);
}

int getHearingDistance(Cell cell) {
    const Hero* listener = myHero();
    // Without a hero the distance is 0, just as for a sound that has no cell.
    return listener ? distanceInTenths(listener->getCell(), cell) : 0;
}

int playEffectSound(int effectNo, Cell cell, bool loop) {
    return play(effectNo, loop, getHearingDistance(cell));
}

int playEffectSound(int effectNo, bool loop) {
    return play(effectNo, loop, 0);
}

}  // namespace game
