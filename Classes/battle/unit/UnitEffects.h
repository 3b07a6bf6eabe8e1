#pragma once

#include "battle/model/Cell.h"

namespace engine {
class Sprite;
}

namespace game {

class Effect;
class Combatant;

// The z-order of what flies over the map.
inline constexpr int Z_FLYING = 9000000;

// An effect's picture, as large and where it belongs on that unit's root, for the caller to add there. Null without a
// picture.
Sprite* makeEffectOn(const Combatant* unit, const Effect* effect, int loops = 1);

// Where a unit's bullets begin: the point of the map before its hands.
Vec2 getHands(const Combatant& unit);

// How far the player's own unit is away from a cell, as the sounds take it.
int getHearingDistance(Cell cell);
// Plays "fx_effect_N.mp3" when the player is near enough. Returns the sound's id.
int playEffectSound(int effectNo, Cell cell, bool loop = false);
// Plays "fx_effect_N.mp3" wherever it happens.
int playEffectSound(int effectNo, bool loop = false);

}  // namespace game
