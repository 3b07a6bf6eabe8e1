/*
 * Turns the JSON description of a monster's attack patterns into AttackPattern values, from the
 * list down to pattern, step and skill. The order of patterns and steps is kept. Only the
 * described part is filled in; the fields that change while a pattern runs keep their starting
 * values from the header.
 */
#include "battle/unit/AttackPattern.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"

namespace game {
namespace {

using Condition = AttackPattern::Condition;

constexpr std::pair<std::string_view, Condition> CONDITIONS[] = {
    {"timeout", Condition::Timeout},     {"debuff", Condition::Debuff},         {"lowHP", Condition::LowHp},
    {"lowHpLoop", Condition::LowHpLoop}, {"normalLoop", Condition::NormalLoop}, {"randLoop", Condition::RandLoop},
};

Condition readCondition(const std::string& text) {
    const auto* row = std::find_if(std::begin(CONDITIONS), std::end(CONDITIONS),
                                   [&text](const auto& condition) { return condition.first == text; });
    // An unknown name does not reject the pattern: it stays in the list with Never as its
    // condition, and a warning is logged.
    if (row != std::end(CONDITIONS)) return row->second;
    LOG_WARNING("잘못된 condition(%s) 입니다.", text.c_str());
    return Condition::Never;
}

PatternSkill readSkill(const JsonView& json) {
    PatternSkill skill;
    read(json, "skillNo", skill.skillNo);
    read(json, "kTarget", skill.target);
    // "default" and an empty text mean the same, the monster's own target, so later code has one
    // case to check.
    if (skill.target == "default") skill.target.clear();
    return skill;
}

// A type not handled here, or a "move" to anywhere but "start", stays Type::Other and keeps its
// place among the steps.
PatternStep readStep(const JsonView& json) {
    using Type = PatternStep::Type;
    PatternStep step;
    const std::string type = json["type"].asText();
    if (type == "wait") {
        step.type = Type::Wait;
        read(json, "waitTime", step.waitTime);
    } else if (type == "move" && json["coordType"].asText() == "start") {
        step.type = Type::MoveHome;
    } else if (type == "useSkill") {
        step.type = Type::UseSkill;
        // One skill goes into the same list as several, so both kinds of step can run as UseSkill;
        // a single entry leaves chance nothing to decide.
        step.skills.push_back(readSkill(json));
    } else if (type == "randUseSkill") {
        step.type = Type::UseSkill;
        for (const JsonView skill : json["detail"]) step.skills.push_back(readSkill(skill));
    }
    return step;
}

AttackPattern readPattern(const JsonView& json) {
    AttackPattern pattern;
    pattern.condition = readCondition(json["condition"].asText());
    read(json, "patternCnt", pattern.count);
    read(json, "limitTime", pattern.limitTime);
    read(json, "hpCondition", pattern.hpPercent);
    // The condition must be read before this, as the default hangs on it: without "randCondition",
    // LowHp gets 100 percent and the other conditions 0.
    pattern.chancePercent = json["randCondition"].asInt(pattern.condition == Condition::LowHp ? 100 : 0);
    read(json, "repeatTime", pattern.repeatTime);
    read(json, "minRepeatTime", pattern.minRepeatTime);
    read(json, "maxRepeatTime", pattern.maxRepeatTime);
    for (const JsonView step : json["detail"]) pattern.steps.push_back(readStep(step));
    return pattern;
}

}  // namespace

std::vector<AttackPattern> readAttackPatterns(const JsonView& patterns) {
    std::vector<AttackPattern> list;
    for (const JsonView pattern : patterns) list.push_back(readPattern(pattern));
    return list;
}

}  // namespace game
