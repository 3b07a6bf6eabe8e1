#pragma once

#include <optional>
#include <vector>

#include "growth/SkillLines.h"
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
    struct Row {
        std::optional<SkillLine> now;
        std::optional<SkillLine> next;
    };

    void makeTable();
    void makeUpgradeButton();
    void readLines();
    Node* makeRow(const Row& row, RowPlace place) const;
    void onClickUpgradeBtn();

    RefPtr<Skill> _skill = Skill::create();
    int _skillPoints = 0;
    std::vector<Row> _rows;
    Node* _card = nullptr;
    ListView* _table = nullptr;
    Node* _notLearned = nullptr;
    Node* _isMastered = nullptr;
    RVKControlButton* _upgrade = nullptr;
};

}  // namespace game
