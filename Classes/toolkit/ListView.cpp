#include "toolkit/ListView.h"

#include "constants/Colours.h"
#include "core/ConfigManager.h"
#include "core/SoundManager.h"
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
constexpr float FRAME_BORDER = 4;
constexpr float PLAIN_BORDER = 3;
constexpr float EMPTY_TEXT_SIZE = 10;
constexpr Color4B LINE_COLOR{COLOR_DARK_GREY, 128};
constexpr float LINE_WIDTH = 0.5f;
constexpr float LINE_HEIGHT = 0.6f;  // in parts of the row

void scaleRow(const TableViewCell* cell, float scale) {
    if (cell->getChildrenCount() == 0) return;
    Node* row = cell->getChildren().front();
    row->stopActionByTag(TOUCH_ACTION);
    row->runAction(action::scaleTo(TOUCH_SECONDS, scale), TOUCH_ACTION);
}

}  // namespace

ListView* ListView::create(ListOptions options) {
    return make<ListView>(std::move(options));
}

bool ListView::init(ListOptions options) {
    _options = std::move(options);
    const Vec2 middle{_options.size.width / 2, _options.size.height / 2};
    _emptyLabel = addAt(this, makeLabel(_options.emptyText, EMPTY_TEXT_SIZE, COLOR_SILVER), middle, ANCHOR_CENTER, 1);
    return TableView::init(this, _options.size, _options.direction, TableFill::TopDown);
}

void ListView::setEmptyText(const std::string& text) {
    _emptyLabel->setText(text);
}

int ListView::numberOfCellsInTableView(TableView*) {
    const int count = _options.count();
    _emptyLabel->setVisible(count == 0);
    return count;
}

Size ListView::tableCellSizeForIndex(TableView*, int index) {
    const float length = _options.getRowHeight ? _options.getRowHeight(index, _options.size.width) : _options.rowHeight;
    return _options.direction == ScrollDirection::Horizontal ? Size{length, _options.size.height}
                                                             : Size{_options.size.width, length};
}

TableViewCell* ListView::tableCellAtIndex(TableView*, int index) {
    TableViewCell* cell = TableViewCell::create();
    const Size size = tableCellSizeForIndex(this, index);
    addAt(cell, _options.makeRow(index, size.width), {size.width / 2, size.height / 2});
    return cell;
}

void ListView::tableCellTouched(TableView*, TableViewCell* cell, Vec2) {
    if (!_options.onTouchRow) return;
    SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
    _options.onTouchRow(cell->getIndex());
}

void ListView::tableCellHighlight(TableView*, TableViewCell* cell) {
    scaleRow(cell, TOUCHED_SCALE);
}

void ListView::tableCellUnhighlight(TableView*, TableViewCell* cell) {
    scaleRow(cell, 1);
}

ListView* addListBox(Node* panel, Rect place, ListBox look, ListOptions options) {
    const bool isFramed = look == ListBox::Framed;
    NinePatch* box = addAt(panel, NinePatch::create(isFramed ? "popup_box.png" : "info_bg.png", place.size),
                           place.origin, ANCHOR_BOTTOM_LEFT, 1);

    const float border = isFramed ? FRAME_BORDER : PLAIN_BORDER;
    options.size = {place.size.width - 2 * border, place.size.height - 2 * border};
    ListView* list = addAt(box, ListView::create(std::move(options)), {border, border}, ANCHOR_BOTTOM_LEFT);
    if (isFramed) addAt(box, NinePatch::create("popup_box_frame.png", place.size), {}, ANCHOR_BOTTOM_LEFT, 1);
    return list;
}

NinePatch* makeListRow(float width, const std::string& picture, float height) {
    return NinePatch::create(picture, {width, height});
}

void addSeparator(Node* row, float x) {
    addAt(row, ColorLayer::create(LINE_COLOR, {LINE_WIDTH, row->getHeight() * LINE_HEIGHT}), {x, row->getHeight() / 2});
}

Node* makeWaitingRow(float width) {
    NinePatch* row = makeListRow(width);
    addAt(row, makeLabel(text("0073"), EMPTY_TEXT_SIZE, COLOR_CHARCOAL, {}), {width / 2, row->getHeight() / 2});
    return row;
}

}  // namespace game
