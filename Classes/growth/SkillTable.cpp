/*
 * Shows a skill's lines for its level on the left and for the next level on the right, in one
 * list. show reads both levels into _rows; the list was given a pointer to _rows in init, so a
 * change of the rows has to be followed by reloadData. The two notes for a column without lines
 * are made once in init, and show turns them on and off.
 */
#include "growth/SkillTable.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "model/Skill.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float HEADING_HEIGHT = 17;
constexpr Color4B LINE{100, 100, 100, 120};

constexpr float ROW_HEIGHT = 24.5f;
constexpr float VALUE_HEIGHT = 13;

// Without a line this half of the row stays empty, which happens when one level has fewer lines
// than the other.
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

bool SkillTable::init(float width) {
    setContentSize({width, HEIGHT});
    addAt(this, NinePatch::create("info_bg.png", getContentSize()), centreOf(this));
    const Vec2 now{width / 4, HEIGHT - 10};
    const Vec2 next{width * 3 / 4, HEIGHT - 10};
    addAt(this, makeLabel(text("0064"), 8, WHITE, SHADOW_MEDIUM), now);
    addAt(this, makeLabel(text("0065"), 8, COLOR_GOLD, SHADOW_MEDIUM), next);
    addAt(this, ColorLayer::create(LINE, {1, HEIGHT - 10}), centreOf(this));
    addAt(this, ColorLayer::create(LINE, {width - 10, 1}), {width / 2, HEIGHT - HEADING_HEIGHT});

    const Size size{width - 6, HEIGHT - HEADING_HEIGHT - 4};
    _list = addAt(this, ListView::create(size, &_rows, {.makeRow = makeRow, .rowHeight = ROW_HEIGHT}), {3, 3},
                  ANCHOR_BOTTOM_LEFT);
    // The list is 105 - 17 - 4 = 84 high and starts 3 above the bottom edge, so its middle lies at
    // 45.
    const float middle = size.height / 2 + 3;
    _notLearned = addAt(this, makeLabel(text("0053"), 10, WHITE, SHADOW_MEDIUM), {now.x, middle});
    _isMastered = addAt(this, makeLabel(text("0417"), 10, COLOR_GOLD, SHADOW_MEDIUM), {next.x, middle});
    return Node::init();
}

void SkillTable::show(const Skill& skill) {
    // Compared before _skillNo is overwritten; afterwards each skill would look like the one shown
    // last.
    const bool isSame = skill.getNo() == _skillNo;
    _skillNo = skill.getNo();
    readLines(skill);
    _list->reloadData(isSame);
    _list->setTouchEnabled(_rows.size() > 2);
    // A negative number stands for no skill, and then neither note is shown.
    const bool isBlank = skill.getNo() < 0;
    _notLearned->setVisible(!isBlank && skill.getLevel() < 1);
    _isMastered->setVisible(!isBlank && skill.getLevel() >= skill.getMaxLevel());
}

void SkillTable::readLines(const Skill& skill) {
    const std::vector<SkillLine> now = describeLevel(skill, skill.getLevel());
    const std::vector<SkillLine> next = describeLevel(skill, skill.getLevel() + 1);
    // The longer level sets the number of rows, and assign also drops those of the skill before.
    // With three lines now and five next, the last two rows have only their right half.
    _rows.assign(std::max(now.size(), next.size()), {});
    for (size_t i = 0; i < now.size(); ++i) _rows[i].now = now[i];
    for (size_t i = 0; i < next.size(); ++i) _rows[i].next = next[i];
}

Node* SkillTable::makeRow(const Row& row, RowPlace place) {
    Node* node = Node::create();
    node->setContentSize({place.width, place.height});
    // Each column is centred in its half of the row and 8 narrower, which leaves 4 free on either
    // side of the dividing line.
    const float width = place.width / 2 - 8;
    addColumn(node, row.now, place.width / 4, width, WHITE);
    addColumn(node, row.next, place.width * 3 / 4, width, COLOR_GOLD);
    return node;
}

}  // namespace game
