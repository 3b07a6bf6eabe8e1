#pragma once

#include "model/Skill.h"
#include "model/Talent.h"
#include "toolkit/ListPage.h"

namespace game {

class RVKControlButton;

// One talent with the skill that it changes, and the button that learns it. Each skill takes one of its two talents,
// until all skills are reset. The board beside it says which talent, and the skill's picture tells all about the skill.
class TalentInfoLayer : public ListPage {
public:
    static TalentInfoLayer* create() { return make<TalentInfoLayer>(); }

    // `chosenNo` is the talent that the skill already has, or `Talent::EMPTY_SLOT`.
    void updateUi(const Talent& talent, const Skill& skill, int chosenNo);

protected:
    void build() override;

private:
    RefPtr<Skill> _skill;
    Node* _cards = nullptr;
    RVKControlButton* _learn = nullptr;
};

}  // namespace game
