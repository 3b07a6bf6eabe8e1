#pragma once

#include "toolkit/Popup.h"

namespace game {

class Attribute;
class Skill;

// All about a skill or a talent, to be read over everything else. A tap anywhere closes it.
class InfoPopup : public Popup {
public:
    static InfoPopup* create(Node* content) { return make<InfoPopup>(content); }

    bool init(Node* content);

    void onTouchEnded(Touch*) override { removeFromParent(); }

protected:
    void build() override;

private:
    RefPtr<Node> _content;
};

// What a skill does at its level and at the next one.
InfoPopup* showSkill(const Skill& skill);
// A talent below its skill. `chosenNo` is the one that the skill already has, or `Attribute::EMPTY_SLOT`.
InfoPopup* showTalent(const Attribute& talent, const Skill& skill, int chosenNo);

}  // namespace game
