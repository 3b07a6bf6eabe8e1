#include "growth/InfoPopup.h"

#include "growth/InfoCard.h"
#include "growth/SkillTable.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size PANEL{185.5f, 215};
constexpr float WIDTH = PANEL.width - 24;
constexpr float GAP = 4;

}  // namespace

bool InfoPopup::init(Node* content) {
    _content = content;
    return Popup::init();
}

void InfoPopup::build() {
    // A tap on a table that scrolls closes it, too.
    setSharesTouches(true);
    takeBackKey(this);
    makePanel({.size = PANEL, .picture = "popup4.png", .closeButton = false});
    addAt(getPanel(), _content.get(), centreOf(getPanel()));
}

InfoPopup* showSkill(const Skill& skill) {
    SkillTable* table = SkillTable::create(WIDTH);
    table->show(skill);
    return openPopup(InfoPopup::create(oneBelowAnother({makeSkillCard(skill, WIDTH), table}, GAP)));
}

InfoPopup* showTalent(const Attribute& talent, const Skill& skill, int chosenNo) {
    return openPopup(InfoPopup::create(makeTalentCards(talent, skill, chosenNo, WIDTH)));
}

}  // namespace game
