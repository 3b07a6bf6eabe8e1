/*
 * Fills the page for one skill with a card, a table of two levels and an upgrade button. build
 * makes the frame and the table once; updateUi swaps in a new card and button for the skill and
 * points it is given, so it needs build to have run. A tap on the button passes the checks in
 * onClickUpgradeBtn, then a question to the player, before the request goes out.
 */
#include "growth/SkillInfoLayer.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "growth/InfoCard.h"
#include "network/CharacterInfoRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float MARGIN = 12;
constexpr float CARD_TOP = 31.5f;  // below the frame's upper edge
constexpr Size UPGRADE{79, 28};
constexpr float UPGRADE_Y = 24;
constexpr float TABLE_BOTTOM = 41;

}  // namespace

void SkillInfoLayer::build() {
    makeFrame(text("0034"), HALF_WIDTH);
    _table = addAt(getFrame(), SkillTable::create(getFrame()->getWidth() - 2 * MARGIN), {MARGIN, TABLE_BOTTOM},
                   ANCHOR_BOTTOM_LEFT);
    updateUi(*_skill, 0);
}

void SkillInfoLayer::updateUi(const Skill& skill, int skillPoints) {
    _skill = Skill::clone(skill);
    _skillPoints = skillPoints;
    if (_card) _card->removeFromParent();
    _card = addAt(getFrame(), makeSkillCard(skill, _table->getWidth()), {MARGIN, getFrame()->getHeight() - CARD_TOP},
                  ANCHOR_TOP_LEFT);
    _table->show(skill);
    makeUpgradeButton();
}

void SkillInfoLayer::makeUpgradeButton() {
    const bool isMastered = _skill->getLevel() >= _skill->getMaxLevel();
    const bool canUpgrade = !isMastered && _skillPoints > 0;
    if (_upgrade) _upgrade->removeFromParent();
    _upgrade = addAt(getFrame(),
                     makeButton({.picture = canUpgrade ? "button3.png" : "button1.png",
                                 .size = UPGRADE,
                                 .onClick = [this] { onClickUpgradeBtn(); }}),
                     {getFrame()->getWidth() / 2, UPGRADE_Y});
    // A negative number stands for no skill: the button gets no words and cannot be pressed.
    if (_skill->getNo() < 0) {
        _upgrade->setEnabled(false);
        return;
    }
    std::vector<std::string> lines{text("0417")};
    if (!isMastered)
        lines = canUpgrade ? std::vector{text("0034") + ":", text("0439")} : std::vector{text("0440"), text("0441")};
    const float size = lines.size() == 1 ? 9 : 7;
    // One line sits in the middle, at 28 / 2 = 14; two lines lie around it, at 19 and 9.
    float y = UPGRADE.height / 2 + (lines.size() == 1 ? 0 : 5);
    for (const std::string& line : lines) {
        addAt(_upgrade, makeLabel(line, size, WHITE, SHADOW_MEDIUM), {UPGRADE.width / 2, y}, ANCHOR_CENTER, 1);
        y -= 10;
    }
}

// The button stays enabled for a mastered skill or without points, so that a tap on it can tell
// the reason.
void SkillInfoLayer::onClickUpgradeBtn() {
    const auto refuse = [](const char* reason) { showError(text(reason)); };
    if (_skill->getNo() < 0) return refuse("0445");
    if (_skill->getLevel() >= _skill->getMaxLevel()) return refuse("0444");
    if (_skillPoints < 1) return refuse("0443");
    // The number is copied now, since updateUi may replace _skill while the question is open.
    askPlayer(this, text("0442", _skill->getName()), [this, no = _skill->getNo()] {
        if (startWaiting(this, KEY_UPGRADE_SKILL, _upgrade)) request::upgradeSkill(no);
    });
}

}  // namespace game
