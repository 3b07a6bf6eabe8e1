#pragma once

#include "growth/GrowthBoard.h"

namespace game {

class Talent;
class Skill;

// Two talents for each active skill, which takes one of them.
class TalentBoard : public GrowthBoard {
public:
    static TalentBoard* create() { return make<TalentBoard>(); }

protected:
    void showCharacter(Node* board, const Character& me) override;
    void showChosen(const Character& me) override;
    int getFirstNo(const Character& me) const override;

private:
    enum class Side { Left, Right };

    void addTalent(Node* box, float y, Side side, const Talent& talent, const Skill& skill, int learnedNo);
};

}  // namespace game
