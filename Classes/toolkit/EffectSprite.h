#pragma once

#include "lib/Game.h"

namespace engine {
class Action;
class Sprite;
}  // namespace engine

namespace game {

class Effect;

// The tag of the text that a "MES" shows for a moment.
inline constexpr int EFFECT_MESSAGE_TAG = 602;

// A sprite that plays the effect with all that belongs to it; null when the sheet is missing.
Sprite* makeEffectSprite(const Effect& effect, int loops = 1, float delay = 0);
// The effect's frames as an action; null when the sheet is missing.
Action* makeEffectAnimation(const Effect& effect, int loops);
// Decodes the sheet beside the frames, before the battle shows it.
void loadEffectAhead(int effectNo);

}  // namespace game
