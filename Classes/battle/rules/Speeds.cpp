/*
 * Turns a unit's attack, cast and move speeds into durations in seconds. The three public
 * functions add their buffs to the speed, run the sum through a curve and keep the result from
 * falling below a lower bound. Steps have a second stage, in which some buffs lengthen or shorten
 * the finished duration instead of the speed.
 */
#include "battle/rules/Speeds.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

// The server knows the same curves: what is rounded to a float on the way here is so there, too.

float addAttackSpeeds(int attSpeed, const BuffList& buffs) {
    float sum = 0;
    for (const auto& buff : buffs) {
        const auto value = static_cast<float>(buff->value);
        // Taken from the unbuffed speed, so percentages add up and don't compound: at 500, two
        // upAttSpd of 20 give 700, not 720.
        const float share = static_cast<float>(attSpeed) * value * 0.01f;
        if (buff->is("downAttSpd")) sum -= share;
        if (buff->is("upAttSpd")) sum += share;
        if (buff->is("senderUpAttSpdPlus") || buff->is("speedTotem") || buff->is("attSpeed")) sum += value;
    }
    return static_cast<float>(attSpeed) + sum;
}

int addCastSpeeds(const BuffList& buffs) {
    int sum = 0;
    for (const auto& buff : buffs) {
        if (buff->is("senderUpCastSpdPlus") || buff->is("magicUpgrade") || buff->is("castSpeed")) sum += buff->value;
        // Its cast speed is in value2, since addAttackSpeeds reads its value as attack speed.
        if (buff->is("speedTotem")) sum += buff->value2;
    }
    return sum;
}

// What the curve for higher speeds takes off.
double getHaste(float speed, float power) {
    if (speed < 400) return std::pow(speed / 2.2, 0.4) / 9;
    if (speed < 600) return (9000 - std::pow(power, 0.95)) / 8000 - 0.2;
    return (9000 - std::pow(power, 1.05)) / 8000 - 0.13;
}

}  // namespace

float secondsOfAttack(const Combatant& unit, int attackSpeed, const BuffList& buffs) {
    // Beyond, the curve falls below nothing.
    constexpr float TOP_SPEED = 1900;
    constexpr float SHORTEST = 0.05f;
    const float speed = std::clamp(addAttackSpeeds(attackSpeed, buffs), 0.0f, TOP_SPEED);
    const auto power = static_cast<float>(std::pow(speed, 1.05));
    // At speed 0 this is minus infinity, which makes `slow` infinite; the cap of 1.37 below then
    // applies.
    const double logarithm = std::log(static_cast<double>(speed));
    const auto slow = static_cast<float>(2 - logarithm / std::log(static_cast<double>(speed + 1000 - power)));
    const auto haste = static_cast<float>(getHaste(speed, power));
    const float duration = std::min(slow - haste, 1.37f);
    const double factor = unit.getAttackSpeedFactor();
    return std::max(static_cast<float>(duration + (4.9 - factor) * 0.05f), SHORTEST);
}

float secondsOfCast(int castSpeed, float castTime, const BuffList& buffs) {
    const auto speed = static_cast<float>(std::max(castSpeed + addCastSpeeds(buffs), 1));
    const float base = speed * 0.00285f + 0.6f;
    const auto share = static_cast<float>(1 / std::pow(static_cast<double>(base), 1.73f) * 0.41f);
    // At speed 140 the base is 0.999 and the share 0.411, which is rounded up to 42 percent of the
    // cast time.
    const double percent = std::ceil(share * 100);
    return std::max(static_cast<float>(std::ceil(castTime * (percent / 100) * 100) * 0.01), 0.0f);
}

float secondsOfStep(int moveSpeed, const BuffList& buffs) {
    constexpr float SHORTEST = 0.15f;
    for (const auto& buff : buffs)
        if (buff->is("moveSpeed")) moveSpeed += buff->value;
    // A negative number would make the power below NaN, hence the floor of 0, where a step takes
    // 0.52 seconds.
    const double speed = static_cast<float>(std::max(moveSpeed, 0)) * 0.00065f;
    const auto base = static_cast<float>(std::pow(speed, 0.6f) + 0.6f);
    const auto share = static_cast<float>(1 / std::pow(base, 1.5) * 0.24f);
    const float step = std::ceil(share * 100) / 100;
    float delay = 0;
    for (const auto& buff : buffs) {
        // Both kinds take their percentage of the same `step`, so they don't compound: 50 on a
        // step of 0.52 is 0.26 seconds.
        if (buff->is("moveSpdDown")) delay = static_cast<float>(delay + step * buff->value * 0.01);
        if (buff->is("moveSpdUp")) delay = static_cast<float>(delay - step * buff->value * 0.01);
    }
    return std::max(step + delay, SHORTEST);
}

}  // namespace game
