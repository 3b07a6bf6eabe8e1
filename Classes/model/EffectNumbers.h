#pragma once

namespace game {

// The effects that some place treats in a way of its own. Their sounds have the same numbers.
inline constexpr int EFFECT_GLOW = 3;
inline constexpr int EFFECT_SLASH = 5;
inline constexpr int EFFECT_SHOCK_WAVE = 8;
inline constexpr int EFFECT_HEALING_LIGHT = 10;
inline constexpr int EFFECT_LIGHT_OF_REVIVAL = 14;
inline constexpr int EFFECT_TAUNT = 17;
inline constexpr int EFFECT_HEAVY_BLOW = 23;
inline constexpr int EFFECT_SLOWNESS = 27;
inline constexpr int EFFECT_DUST = 69;
inline constexpr int EFFECT_METEOR = 92;
inline constexpr int EFFECT_FLARE = 136;
inline constexpr int EFFECT_CHAIN_LIGHTNING = 147;
inline constexpr int EFFECT_THUNDERBOLT = 162;
inline constexpr int EFFECT_ROCKFALL = 165;
inline constexpr int EFFECT_FALLING_ROCK = 166;
inline constexpr int EFFECT_OMEN = 168;
inline constexpr int EFFECT_RUMBLE = 181;
inline constexpr int EFFECT_PUDDLE = 182;
inline constexpr int EFFECT_OUTBURST = 184;
inline constexpr int EFFECT_COLLAPSE = 221;

}  // namespace game
