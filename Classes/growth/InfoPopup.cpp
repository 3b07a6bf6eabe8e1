/*
 * Opens a panel over the screen for one skill or talent. showSkill and showTalent build the
 * content first and hand it to the popup, which holds it until build places it in the panel.
 * Learning a talent is left to the screen below, because the popup is gone after the tap.
 */
#include "growth/InfoPopup.h"

#include "core/Screens.h"
#include "growth/InfoCard.h"
#include "growth/LearnButton.h"
#include "growth/SkillTable.h"
#include "model/Talent.h"
#include "network/CharacterInfoRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{185.5f, 215};
constexpr float WIDTH = PANEL.width - 24;
constexpr float GAP = 4;

}  // namespace

bool InfoPopup::init(Node* content, Node* button) {
    // Both are stored before Popup::init, so that they are there whenever build runs.
    _content = content;
    _button = button;
    return Popup::init();
}

void InfoPopup::build() {
    // A tap on a table that scrolls closes it, too.
    setSharesTouches(true);
    takeBackKey(this);
    makePanel({.size = PANEL, .picture = "popup4.png", .closeButton = false});
    addAt(getPanel(), _content.get(), centreOf(getPanel()));
    if (_button) addAt(getPanel(), _button.get(), {PANEL.width / 2, -GAP}, ANCHOR_TOP);
}

InfoPopup* showSkill(const Skill& skill) {
    SkillTable* table = SkillTable::create(WIDTH);
    table->show(skill);
    return openPopup(InfoPopup::create(oneBelowAnother({makeSkillCard(skill, WIDTH), table}, GAP)));
}

InfoPopup* showTalent(const Talent& talent, const Skill& skill, int chosenNo) {
    // The tap on the button closes the popup, too.
    Screen* asker = screens().getRoot();
    // The number is copied, so the callback doesn't depend on the talent's reference. No request
    // is sent if the waiting can't start.
    RVKControlButton* button = makeLearnButton(talent, skill, chosenNo, asker, [asker, no = talent.getNo()] {
        if (startWaiting(asker, KEY_UPGRADE_ATTRIBUTE)) request::upgradeAttribute(no);
    });
    return openPopup(InfoPopup::create(makeTalentCards(talent, skill, chosenNo, WIDTH), button));
}

}  // namespace game
