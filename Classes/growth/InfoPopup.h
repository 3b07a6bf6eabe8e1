#pragma once

#include "toolkit/Popup.h"

namespace game {

class Talent;
class Skill;

// All about a skill or a talent, to be read over everything else. A tap anywhere closes it.
class InfoPopup : public Popup {
public:
    // `button` hangs below the panel, if there is one.
    static InfoPopup* create(Node* content, Node* button = nullptr) { return make<InfoPopup>(content, button); }

    bool init(Node* content, Node* button);

    void onTouchEnded(Touch*) override { removeFromParent(); }

protected:
    void build() override;

private:
    RefPtr<Node> _content;
    RefPtr<Node> _button;
};

// What a skill does at its level and at the next one.
InfoPopup* showSkill(const Skill& skill);
// A talent below its skill, and the button that learns it. `chosenNo` is the one that the skill already has, or
// `Talent::EMPTY_SLOT`.
InfoPopup* showTalent(const Talent& talent, const Skill& skill, int chosenNo);

}  // namespace game
