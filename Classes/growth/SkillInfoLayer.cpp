#include "growth/SkillInfoLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "constants/RequestKeys.h"
#include "core/ConfigManager.h"
#include "core/Util.h"
#include "growth/InfoCard.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/ErrorAlert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float MARGIN = 12;
constexpr float CARD_TOP = 31.5f;  // below the frame's upper edge
constexpr Size UPGRADE{79, 28};
constexpr float UPGRADE_Y = 24;
constexpr float BOX_BOTTOM = 41;
constexpr float BOX_HEIGHT = 105;
constexpr float HEADING_HEIGHT = 17;
constexpr Color4B LINE{100, 100, 100, 120};

constexpr float ROW_HEIGHT = 24.5f;
constexpr float VALUE_HEIGHT = 13;

void addColumn(Node* row, const std::optional<SkillLine>& line, float centre, float width, Color3B color) {
    if (!line) return;
    Label* name = makeLabel(line->name, 8, COLOR_SILVER);
    Label* value = makeLabel(line->value, 7, color);
    for (Label* label : {name, value}) fitWidth(label, width - 4);
    addAt(row, name, {centre, row->getHeight() - 6.5f});
    ColorLayer* ground = addAt(row, ColorLayer::create({BLACK, 50}, {width, VALUE_HEIGHT}), {centre, 7.5f});
    addAt(ground, value, centreOf(ground));
}

}  // namespace

void SkillInfoLayer::build() {
    makeFrame(text("0034"), HALF_WIDTH);
    makeTable();
    updateUi(*_skill, 0);
}

void SkillInfoLayer::makeTable() {
    const Rect place{MARGIN, BOX_BOTTOM, getFrame()->getWidth() - 2 * MARGIN, BOX_HEIGHT};
    NinePatch* box = addAt(getFrame(), NinePatch::create("info_bg.png", place.size), place.origin, ANCHOR_BOTTOM_LEFT);
    const Vec2 now{place.size.width / 4, BOX_HEIGHT - 10};
    const Vec2 next{place.size.width * 3 / 4, BOX_HEIGHT - 10};
    addAt(box, makeLabel(text("0064"), 8, WHITE, SHADOW_MEDIUM), now);
    addAt(box, makeLabel(text("0065"), 8, COLOR_GOLD, SHADOW_MEDIUM), next);
    addAt(box, ColorLayer::create(LINE, {1, BOX_HEIGHT - 10}), centreOf(box));
    addAt(box, ColorLayer::create(LINE, {place.size.width - 10, 1}),
          {place.size.width / 2, BOX_HEIGHT - HEADING_HEIGHT});

    const Size size{place.size.width - 6, BOX_HEIGHT - HEADING_HEIGHT - 4};
    _table = addAt(box,
                   ListView::create(size, &_rows,
                                    {.makeRow = [this](const Row& row, RowPlace at) { return makeRow(row, at); },
                                     .rowHeight = ROW_HEIGHT}),
                   {3, 3}, ANCHOR_BOTTOM_LEFT);
    const float middle = size.height / 2 + 3;
    _notLearned = addAt(box, makeLabel(text("0053"), 10, WHITE, SHADOW_MEDIUM), {now.x, middle});
    _isMastered = addAt(box, makeLabel(text("0417"), 10, COLOR_GOLD, SHADOW_MEDIUM), {next.x, middle});
}

Node* SkillInfoLayer::makeRow(const Row& row, RowPlace place) const {
    Node* node = Node::create();
    node->setContentSize({place.width, place.height});
    const float width = place.width / 2 - 8;
    addColumn(node, row.now, place.width / 4, width, WHITE);
    addColumn(node, row.next, place.width * 3 / 4, width, COLOR_GOLD);
    return node;
}

void SkillInfoLayer::readLines() {
    const std::vector<SkillLine> now = describeLevel(*_skill, _skill->getLv());
    const std::vector<SkillLine> next = describeLevel(*_skill, _skill->getLv() + 1);
    _rows.assign(std::max(now.size(), next.size()), {});
    for (size_t i = 0; i < now.size(); ++i) _rows[i].now = now[i];
    for (size_t i = 0; i < next.size(); ++i) _rows[i].next = next[i];
}

void SkillInfoLayer::updateUi(const Skill& skill, int skillPoints) {
    const bool isSame = skill.getNo() == _skill->getNo();
    _skill = Skill::clone(skill);
    _skillPoints = skillPoints;

    if (_card) _card->removeFromParent();
    const float width = getFrame()->getWidth() - 2 * MARGIN;
    _card =
        addAt(getFrame(), makeSkillCard(skill, width), {MARGIN, getFrame()->getHeight() - CARD_TOP}, ANCHOR_TOP_LEFT);

    readLines();
    _table->reloadData(isSame);
    _table->setTouchEnabled(_rows.size() > 2);
    const bool isBlank = skill.getNo() < 0;
    _notLearned->setVisible(!isBlank && skill.getLv() < 1);
    _isMastered->setVisible(!isBlank && skill.getLv() >= skill.getMaxLv());
    makeUpgradeButton();
}

void SkillInfoLayer::makeUpgradeButton() {
    const bool isMastered = _skill->getLv() >= _skill->getMaxLv();
    const bool canUpgrade = !isMastered && _skillPoints > 0;
    if (_upgrade) _upgrade->removeFromParent();
    _upgrade = addAt(getFrame(),
                     makeButton({.picture = canUpgrade ? "button3.png" : "button1.png",
                                 .size = UPGRADE,
                                 .onClick = [this] { onClickUpgradeBtn(); }}),
                     {getFrame()->getWidth() / 2, UPGRADE_Y});
    if (_skill->getNo() < 0) {
        _upgrade->setEnabled(false);
        return;
    }
    std::vector<std::string> lines{text("0417")};
    if (!isMastered)
        lines = canUpgrade ? std::vector{text("0034") + ":", text("0439")} : std::vector{text("0440"), text("0441")};
    const float size = lines.size() == 1 ? 9 : 7;
    float y = UPGRADE.height / 2 + (lines.size() == 1 ? 0 : 5);
    for (const std::string& line : lines) {
        addAt(_upgrade, makeLabel(line, size, WHITE, SHADOW_MEDIUM), {UPGRADE.width / 2, y}, ANCHOR_CENTER, 1);
        y -= 10;
    }
}

void SkillInfoLayer::onClickUpgradeBtn() {
    const auto refuse = [](const char* reason) { ErrorAlert::getInstance()->showErrorAlert(text(reason)); };
    if (_skill->getNo() < 0) return refuse("0445");
    if (_skill->getLv() >= _skill->getMaxLv()) return refuse("0444");
    if (_skillPoints < 1) return refuse("0443");
    askPlayer(this, Util::stringFixJosa(text("0442", _skill->getName())), [this, no = _skill->getNo()] {
        if (!refusesWhileBusy() && startWaiting(KEY_UPGRADE_SKILL, _upgrade)) NetworkManager::upgradeSkill(no);
    });
}

}  // namespace game
