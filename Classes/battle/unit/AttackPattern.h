#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "lib/JsonView.h"

namespace game {

// A skill that a pattern uses, and whom it aims at.
struct PatternSkill {
    int skillNo = 0;
    // Whom the skill aims at: "lowestHp", "randUnit" ...; empty is the monster's target.
    std::string target;
};

// One thing that a monster does in a pattern.
struct PatternStep {
    enum class Type { Other, Wait, MoveHome, UseSkill };

    Type type = Type::Other;
    float waitTime = 0;
    // The skills of which one is used; chance decides between several.
    std::vector<PatternSkill> skills;

    // --- While it runs ---
    // The AI time at which the wait is over.
    float waitUntil = 0;
    // The index in `skills` of the one that the monster walks into reach for; -1 is none.
    int chosen = -1;
};

// What a monster does beside plain fighting, and when it begins to.
struct AttackPattern {
    enum class Condition { Never, Timeout, Debuff, LowHp, LowHpLoop, NormalLoop, RandLoop };

    Condition condition = Condition::Never;
    // How often `Timeout` and `LowHp` may begin.
    int count = 1;
    float limitTime = 0;
    int hpPercent = 0;
    int chancePercent = 0;
    // Seconds between two loops, before the battle's factor.
    float repeatTime = 8;
    float minRepeatTime = 10;
    float maxRepeatTime = 20;
    std::vector<PatternStep> steps;

    // --- On the client that plays the monster ---
    int begun = 0;
    // Whether a hindering buff has come since the last look.
    bool isHindered = false;
    float nextTime = 0;
};

std::vector<AttackPattern> readAttackPatterns(const JsonView& patterns);

}  // namespace game
