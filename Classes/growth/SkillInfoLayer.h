#pragma once

#include "growth/SkillTable.h"
#include "model/Skill.h"
#include "toolkit/ListPage.h"

namespace game {

class RVKControlButton;

// One skill: what it does at its level and at the next one, and the button that spends a point on it. The board beside
// it says which skill.
class SkillInfoLayer : public ListPage {
public:
    static SkillInfoLayer* create() { return make<SkillInfoLayer>(); }

    void updateUi(const Skill& skill, int skillPoints);

protected:
    void build() override;

private:
    void makeUpgradeButton();
    void onClickUpgradeBtn();

    RefPtr<Skill> _skill = Skill::create();
    int _skillPoints = 0;
    Node* _card = nullptr;
    SkillTable* _table = nullptr;
    RVKControlButton* _upgrade = nullptr;
};

}  // namespace game
