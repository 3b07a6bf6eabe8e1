/*
 * Feeds a table with rows made from numbered entries. When the table loads, the number of entries
 * is noted in `_shownCount`, and row numbers are turned into entry numbers by that count until the
 * next load. Making a cell or touching one first compares the noted count with the present one; if
 * they differ, nothing is looked up and a reload is scheduled. A list that has more to come gets
 * one extra row at its end, and making that row is what asks for the next page.
 */
#include "toolkit/ListView.h"

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/scene/Layer.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float TOUCHED_SCALE = 0.98f;
constexpr float TOUCH_SECONDS = 0.1f;
constexpr int TOUCH_ACTION = 98;
constexpr Size ROW_MARGIN{4, 1};  // in all
constexpr float EMPTY_TEXT_SIZE = 10;
constexpr Color4B LINE_COLOR{COLOR_DARK_GREY, 128};
constexpr float LINE_WIDTH = 0.5f;
constexpr float LINE_HEIGHT = 0.6f;  // in parts of the row

constexpr const char* ASKED = "asked";
constexpr float LONGEST_WAIT = 15;

float getBorder(ListBox look) {
    return look == ListBox::Framed ? 4 : 3;
}

void scaleRow(const TableViewCell* cell, float scale) {
    // A cell has no child when `makeRow` returned null, since `addAt` adds nothing then.
    if (cell->getChildrenCount() == 0) return;
    Node* row = cell->getChildren().front();
    // A quick tap ends before the shrinking does; without the stop, both scalings would work on
    // the row at once.
    row->stopActionByTag(TOUCH_ACTION);
    row->runAction(action::scaleTo(TOUCH_SECONDS, scale), TOUCH_ACTION);
}

}  // namespace

bool ListView::init(Size size, Count count, ListOptions<int> options) {
    // Stored before the table's own `init`, which receives this list as its delegate, so that the
    // callbacks find them whenever they are first asked.
    _count = std::move(count);
    _options = std::move(options);
    _emptyLabel = addAt(this,
                        Label::create({.text = _options.emptyText,
                                       .font = FONT_REGULAR,
                                       .size = EMPTY_TEXT_SIZE,
                                       .color = COLOR_SILVER,
                                       .box = {size.width - ROW_MARGIN.width, 0},
                                       .shadow = SHADOW_SMALL}),
                        {size.width / 2, size.height / 2}, ANCHOR_CENTER, 1);
    return TableView::init(this, size, _options.direction, TableFill::TopDown);
}

void ListView::setEmptyText(const std::string& text) {
    _emptyLabel->setText(text);
}

void ListView::showPage(bool isFirst, bool hasMore) {
    // The answer has come, so the next waiting row may ask at once instead of sitting out the rest
    // of the wait.
    unschedule(ASKED);
    _hasMore = hasMore;
    reloadData(!isFirst);
}

// The screen may change its entries long before it shows them, and a row's number means another one by then.
bool ListView::isOutdated() {
    if (_count() == _shownCount) return false;
    // Put off by a timer because this is called from within the table's own callbacks, where its
    // cells are in use.
    scheduleOnce("outdated", 0, [this](float) { reloadData(true); });
    return true;
}

// --- Rows ---

int ListView::numberOfCellsInTableView(TableView*) {
    _shownCount = _count();
    // With no entries the empty text stands alone, even if more is announced. With 20 entries and
    // more to come there are 21 rows, and row 20 is the waiting one.
    const bool hasWaitingRow = _hasMore && _shownCount > 0;
    _emptyLabel->setVisible(_shownCount == 0);
    return _shownCount + (hasWaitingRow ? 1 : 0);
}

Size ListView::tableCellSizeForIndex(TableView*, int index) {
    // The waiting row has no entry to measure, so it takes the common height.
    const bool isOwnHeight = _options.getRowHeight && index < _shownCount;
    const float length = isOwnHeight ? _options.getRowHeight(entryAt(index), getWidth()) : _options.rowHeight;
    return _options.direction == ScrollDirection::Horizontal ? Size{length, getHeight()} : Size{getWidth(), length};
}

TableViewCell* ListView::tableCellAtIndex(TableView*, int index) {
    // The row number may point past the end of a vector that has shrunk; the scheduled reload
    // makes the row instead.
    if (isOutdated()) return nullptr;
    const Size size = getCellRect(index).size;
    const RowPlace place{index, size.width, size.height};
    TableViewCell* cell = TableViewCell::create();
    addAt(cell, index < _shownCount ? _options.makeRow(entryAt(index), place) : makeWaitingRow(place),
          {size.width / 2, size.height / 2});
    return cell;
}

Node* ListView::makeWaitingRow(RowPlace place) {
    // Should no answer come, the reader may try again.
    if (_options.askForMore && !isScheduled(ASKED)) {
        // The empty timer is only a mark that a request is under way. It is set before asking, so
        // that an answer given at once can clear it through `showPage`; the other way round the
        // mark would outlast the answer and hold back the next request.
        scheduleOnce(ASKED, LONGEST_WAIT, [](float) {});
        _options.askForMore();
    }
    Node* row = Node::create();
    row->setContentSize({place.width, place.height});
    addAt(row, makeLabel(text("0073"), EMPTY_TEXT_SIZE, COLOR_SILVER), centreOf(row));
    return row;
}

bool ListView::takesTouch(const TableViewCell* cell) {
    const int index = cell->getIndex();
    // The upper bound shuts out the waiting row, whose index equals `_shownCount`.
    if (index < 0 || index >= _shownCount || isOutdated()) return false;
    return !_options.isHeading || !_options.isHeading(entryAt(index));
}

void ListView::tableCellTouched(TableView*, TableViewCell* cell, Vec2) {
    if (!_options.onTouchRow || !takesTouch(cell)) return;
    SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
    _options.onTouchRow(entryAt(cell->getIndex()));
}

void ListView::tableCellHighlight(TableView*, TableViewCell* cell) {
    if (takesTouch(cell)) scaleRow(cell, TOUCHED_SCALE);
}

void ListView::tableCellUnhighlight(TableView*, TableViewCell* cell) {
    // Not tied to `takesTouch`: a row that shrank must grow back even if the entries changed under
    // the finger.
    scaleRow(cell, 1);
}

// --- Boxes and what rows are made of ---

Size getListSize(Size box, ListBox look) {
    // The border counts on both sides: a framed box of 100 by 60 holds a list of 92 by 52.
    const float border = getBorder(look);
    return {box.width - 2 * border, box.height - 2 * border};
}

ListView* putInBox(Node* panel, Rect place, ListBox look, ListView* list) {
    const bool isFramed = look == ListBox::Framed;
    NinePatch* box = addAt(panel, NinePatch::create(isFramed ? "popup_box.png" : "info_bg.png", place.size),
                           place.origin, ANCHOR_BOTTOM_LEFT, 1);
    addAt(box, list, {getBorder(look), getBorder(look)}, ANCHOR_BOTTOM_LEFT);
    // Lies above the list, so that rows scroll beneath the frame's edge.
    if (isFramed) addAt(box, NinePatch::create("popup_box_frame.png", place.size), {}, ANCHOR_BOTTOM_LEFT, 1);
    return list;
}

NinePatch* makeListRow(RowPlace place, const std::string& picture) {
    return NinePatch::create(picture, {place.width - ROW_MARGIN.width, place.height - ROW_MARGIN.height});
}

void addSeparator(Node* row, float x) {
    addAt(row, ColorLayer::create(LINE_COLOR, {LINE_WIDTH, row->getHeight() * LINE_HEIGHT}), {x, row->getHeight() / 2});
}

}  // namespace game
