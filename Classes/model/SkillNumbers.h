#pragma once

#include <algorithm>
#include <initializer_list>

namespace game {

// Skills that more than one place treats in a way of their own.
inline constexpr int SKILL_FIREBALL = 13;
// A skill that only its victim sees coming.
inline constexpr int SKILL_GAZE = 124;
inline constexpr int SKILL_CHAIN_LIGHTNING = 143;
// A skill that strikes everyone outside of a small circle.
inline constexpr int SKILL_SHELTER = 147;
// A skill that strikes the party at once, unless it is averted in time.
inline constexpr int SKILL_LIBERTY = 155;

// Whether a number is one of a few, for skills that one place alone treats so.
inline bool isOneOf(int number, std::initializer_list<int> numbers) {
    return std::find(numbers.begin(), numbers.end(), number) != numbers.end();
}

}  // namespace game
