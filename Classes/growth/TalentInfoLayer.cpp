/*
 * Shows one talent beside its skill with a button that asks the server to learn it, first filled
 * with an empty pair by build() and then rebuilt by each updateUi().
 */
#include "growth/TalentInfoLayer.h"

#include "core/Texts.h"
#include "growth/InfoCard.h"
#include "growth/InfoPopup.h"
#include "growth/LearnButton.h"
#include "network/CharacterInfoRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float MARGIN = 12;
constexpr float CARD_TOP = 31.5f;  // below the frame's upper edge
constexpr float LEARN_Y = 24;

}  // namespace

void TalentInfoLayer::build() {
    makeFrame(text("0034"), HALF_WIDTH);
    updateUi(*Talent::create(), *Skill::create(), Talent::EMPTY_SLOT);
}

void TalentInfoLayer::updateUi(const Talent& talent, const Skill& skill, int chosenNo) {
    // The callback of the cards runs after this call has ended, so the layer keeps its own copy of
    // the skill for it.
    _skill = Skill::clone(skill);
    if (_cards) _cards->removeFromParent();
    _cards = addAt(
        getFrame(),
        makeTalentCards(talent, skill, chosenNo, getFrame()->getWidth() - 2 * MARGIN, [this] { showSkill(*_skill); }),
        {MARGIN, getFrame()->getHeight() - CARD_TOP}, ANCHOR_TOP_LEFT);

    if (_learn) _learn->removeFromParent();
    // The callback reads `_learn` only when it is clicked, and by then the member holds the button
    // made below.
    const auto learn = [this, no = talent.getNo()] {
        if (startWaiting(this, KEY_UPGRADE_ATTRIBUTE, _learn)) request::upgradeAttribute(no);
    };
    _learn =
        addAt(getFrame(), makeLearnButton(talent, skill, chosenNo, this, learn), {getFrame()->getWidth() / 2, LEARN_Y});
}

}  // namespace game
