#pragma once

#include "growth/SkillAttributeLayer.h"

namespace game {

class Attribute;
class Skill;

// Two talents for each active skill, which takes one of them.
class TalentBoard : public SkillAttributeLayer {
public:
    static TalentBoard* create() { return make<TalentBoard>(); }

protected:
    void showCharacter(Node* board, const Character& me) override;
    void showChosen(const Character& me) override;
    int getFirstNo(const Character& me) const override;

private:
    enum class Side { Left, Right };

    void addTalent(Node* box, float y, Side side, const Attribute& talent, const Skill& skill, int learnedNo);
};

}  // namespace game
