/*
 * Shows a talent beside its skill and lets the player choose it. updateUi() keeps the talent, the
 * skill and the number already chosen, and builds cards and button anew from them. A click on the
 * button checks those kept values, asks the player and then sends the request.
 */
#include "growth/AttributeInfoLayer.h"

#include <algorithm>

#include "constants/RequestKeys.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "growth/InfoCard.h"
#include "growth/InfoPopup.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/ErrorAlert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float MARGIN = 12;
constexpr float CARD_TOP = 31.5f;  // below the frame's upper edge
constexpr Size LEARN{79, 28};
constexpr float LEARN_Y = 24;

// Gives an empty name when no talent has this number.
std::string getTalentName(int no) {
    const auto& talents = DataManager::getInstance()->getCfgAttributeList();
    const auto found = std::ranges::find_if(talents, [no](const auto& talent) { return talent->getNo() == no; });
    return found == talents.end() ? std::string() : (*found)->getName();
}

}  // namespace

void AttributeInfoLayer::build() {
    makeFrame(text("0034"), HALF_WIDTH);
    // Starts as if nothing were chosen; a later updateUi() brings the real choice.
    updateUi(*_talent, *_skill, Attribute::EMPTY_SLOT);
}

void AttributeInfoLayer::updateUi(const Attribute& talent, const Skill& skill, int chosenNo) {
    _talent = Attribute::clone(talent);
    _skill = Skill::clone(skill);
    _chosenNo = chosenNo;

    // The old cards go first, or each update would lay another set over the last. The button below
    // is replaced in the same way.
    if (_cards) _cards->removeFromParent();
    _cards = addAt(
        getFrame(),
        makeTalentCards(talent, skill, chosenNo, getFrame()->getWidth() - 2 * MARGIN, [this] { showSkill(*_skill); }),
        {MARGIN, getFrame()->getHeight() - CARD_TOP}, ANCHOR_TOP_LEFT);

    const bool isOpen = chosenNo == Attribute::EMPTY_SLOT;
    if (_learn) _learn->removeFromParent();
    _learn = addAt(getFrame(),
                   makeButton({.picture = isOpen ? "button3.png" : "button1.png",
                               .size = LEARN,
                               .text = text(isOpen ? "0049" : "0581"),
                               .onClick = [this] { onClickUpgradeBtn(); }}),
                   {getFrame()->getWidth() / 2, LEARN_Y});
    // A talent without a positive number can be looked at but not chosen.
    _learn->setEnabled(talent.getNo() > 0);
}

void AttributeInfoLayer::onClickUpgradeBtn() {
    const auto refuse = [](const std::string& reason) { ErrorAlert::getInstance()->showErrorAlert(reason); };
    // The order decides which reason the player reads. With talent 3 chosen, a click on talent 3
    // gives 0583, and one on talent 4 gives 0584 with the name of talent 3. A skill below level 1
    // comes before both.
    if (_skill->getLv() < 1) return refuse(text("0586", _skill->getName()));
    if (_chosenNo == _talent->getNo()) return refuse(text("0583"));
    if (_chosenNo != Attribute::EMPTY_SLOT) return refuse(text("0584", getTalentName(_chosenNo)));
    // The number is copied when the question is put, so an update while it is open can't change
    // which talent is sent. Whether the page is busy is checked only after the answer.
    askPlayer(this, text("0585", _talent->getName()), [this, no = _talent->getNo()] {
        if (!refusesWhileBusy() && startWaiting(KEY_UPGRADE_ATTRIBUTE, _learn)) NetworkManager::upgradeAttribute(no);
    });
}

}  // namespace game
