#pragma once

#include <vector>

#include "growth/GrowthBoard.h"

namespace game {

class Skill;

// The skills with their levels, the points that are left, and the button that gives all points back.
class SkillBoard : public GrowthBoard {
public:
    static SkillBoard* create() { return make<SkillBoard>(); }

protected:
    void showCharacter(Node* board, const Character& me) override;
    void showChosen(const Character& me) override;
    int getFirstNo(const Character& me) const override;

private:
    void addSkills(Node* box, const std::vector<RefPtr<Skill>>& skills);
    void addResetButton(Node* board);
    void onClickResetBtn(const RefPtr<Control>& button);
};

}  // namespace game
