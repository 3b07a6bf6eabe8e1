#pragma once

#include <string>
#include <vector>

#include "battle/model/Cell.h"
#include "battle/unit/AttackPattern.h"

namespace game {

class Monster;
class Skill;
class Unit;

// The patterns by which a monster uses its skills, on the owner's client. One runs at a time, step by step.
class MonsterPatterns {
public:
    // Seconds from one look at the patterns to the next.
    static constexpr float AI_INTERVAL = 0.25f;

    explicit MonsterPatterns(Monster& monster) : _monster(monster) {}

    void setPatterns(std::vector<AttackPattern> patterns) { _patterns = std::move(patterns); }
    // Reads how much longer the times between two patterns are here, by difficulty.
    void readFactors(const JsonView& json);

    void countTime() { _aiTime += AI_INTERVAL; }
    // Whether one begins as soon as the monster has finished what it is about.
    bool isPending() const;
    void cancelPending();
    // Begins the first one that is due; false when none is.
    bool beginPattern();
    void continuePattern();
    // A buff keeps the monster from walking freely.
    void hinder();

    // --- Where the running one is; the owner tells the others, who may have to go on with it ---
    bool isInPattern() const { return _patternIndex >= 0; }
    void setPattern(int index, int detailIndex);
    void setAiTime(float seconds) { _aiTime = seconds; }
    void setPatternIndex(int index) { _patternIndex = index; }
    void setPatternDetailIndex(int index) { _patternDetailIndex = index; }

private:
    PatternStep* findStep();
    bool isStepRunning(PatternStep& step);
    // Whether something keeps it from walking freely now.
    bool isHindered() const;
    int checkPattern();
    float getPatternFactor() const;
    bool isPatternDue(AttackPattern& pattern, float factor) const;
    bool isRandomTimeOver(AttackPattern& pattern, float factor) const;
    void startPatternWhenIdle();
    void startPattern();

    // --- Skills ---
    void useSkillPattern(PatternStep& step, bool first);
    Skill* selectSkill(int skillNo);
    void reviseTarget(const Skill& skill);
    Unit* findAim(const std::string& kind, int range) const;
    void wait();
    void cast(Skill* skill, Unit* target, Cell cell);
    void castAtUnit(Skill* skill, const std::string& aimKind, bool first);
    void castAtCell(Skill* skill, const std::string& aimKind);
    void castAround(Skill* skill);
    void castEverywhere(Skill* skill);

    Monster& _monster;
    std::vector<AttackPattern> _patterns;
    float _factorN = 0;
    float _factorH = 0;
    float _aiTime = 0;
    int _patternIndex = -1;
    int _patternDetailIndex = -1;
    // Whether it walks in order to use a skill.
    bool _isSkillMoving = false;
};

}  // namespace game
