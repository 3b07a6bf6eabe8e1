#pragma once

#include "battle/unit/FlyingEffect.h"
#include "model/Skill.h"

namespace game {

// What flies out of one skill, if anything does; at the end the battlefield resolves the skill.
class SkillEffect : public FlyingEffect {
public:
    static SkillEffect* create() { return make<SkillEffect>(); }

    void setSkill(Skill* skill) { _skill = skill; }
    Skill* getSkill() const { return _skill; }

    // Begins at a point of the map, or at the unit when there is none.
    void startAnimation(float delay, const Vec2* start = nullptr);
    void onExit() override;

protected:
    void joinAnimation() override;
    void endAnimation() override;

private:
    bool hasBullet() const;
    void makeHead(int effectNo);
    void playOnTarget(int effectNo, bool loop) const;

    RefPtr<Skill> _skill;
};

}  // namespace game
