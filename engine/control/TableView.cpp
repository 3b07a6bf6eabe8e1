#include "engine/control/TableView.h"

#include <algorithm>
#include <utility>

#include "engine/base/Director.h"
#include "engine/scene/TouchDispatcher.h"

namespace engine {

TableViewCell* TableViewCell::create() {
    return make<TableViewCell>();
}

TableView* TableView::create(TableViewDelegate* delegate, Size viewSize, ScrollDirection direction, TableFill order) {
    return make<TableView>(delegate, viewSize, direction, order);
}

bool TableView::init(TableViewDelegate* delegate, Size viewSize, ScrollDirection direction, TableFill order) {
    if (!ScrollView::init(viewSize, nullptr)) return false;
    setDirection(direction);
    setDelegate(delegate);
    _tableDelegate = delegate;
    _fillOrder = order;
    reloadData();
    return true;
}

void TableView::setContentSize(Size size) {
    ScrollView::setContentSize(size);
    reloadData(true);
}

// --- Rows ---

void TableView::reloadData(bool keepOffset) {
    if (!_tableDelegate) return;
    // A row that is being built must not take the list away from under itself.
    if (_building) {
        scheduleOnce("reload", 0, [this, keepOffset](float) { reloadData(keepOffset); });
        return;
    }
    unhighlight();
    stopMoving();
    for (const auto& cell : std::exchange(_visible, {})) remove(cell);
    const Vec2 oldStart = getStart();
    measure();
    // Of a list that is read from its top, the distance from there is kept.
    const Vec2 kept =
        _fillOrder == TableFill::TopDown ? getContentOffset() + getStart() - oldStart : getContentOffset();
    getContainer()->setPosition(getRestingOffset(keepOffset ? kept : getStart()));
    showVisibleCells();
}

Vec2 TableView::getStart() const {
    return isVertical() ? Vec2{0, getMinimumOffset().y} : Vec2{};
}

void TableView::measure() {
    const int count = std::max(0, _tableDelegate->numberOfCellsInTableView(this));
    _edges.assign(1, 0);
    _edges.reserve(static_cast<size_t>(count) + 1);
    for (int i = 0; i < count; ++i) {
        const Size size = _tableDelegate->tableCellSizeForIndex(this, i);
        _edges.push_back(_edges.back() + (isVertical() ? size.height : size.width));
    }
    setContainerSize(isVertical() ? Size{getWidth(), _edges.back()} : Size{_edges.back(), getHeight()});
}

Rect TableView::getCellRect(int index) const {
    if (index < 0 || index >= getCellCount()) return {};
    const float from = _edges[static_cast<size_t>(index)];
    const float to = _edges[static_cast<size_t>(index) + 1];
    if (!isVertical()) return {from, 0, to - from, getHeight()};
    return {0, _fillOrder == TableFill::TopDown ? _edges.back() - to : from, getWidth(), to - from};
}

int TableView::indexAt(Vec2 containerPoint) const {
    if (!Rect({}, getContainerSize()).contains(containerPoint)) return -1;
    return indexAtDistance(isVertical() ? containerPoint.y : containerPoint.x);
}

int TableView::indexAtDistance(float distance) const {
    if (isVertical() && _fillOrder == TableFill::TopDown) distance = _edges.back() - distance;
    const auto next = std::upper_bound(_edges.begin(), _edges.end(), distance);
    return std::clamp(static_cast<int>(next - _edges.begin()) - 1, 0, getCellCount() - 1);
}

void TableView::showVisibleCells() {
    if (_building) return;
    _building = true;
    const Vec2 corner = -getContentOffset() / getZoom();
    // A row that only touches the edge is out of view.
    constexpr float EDGE = 0.01f;
    const float from = (isVertical() ? corner.y : corner.x) + EDGE;
    const float to = from + (isVertical() ? getHeight() : getWidth()) / getZoom() - 2 * EDGE;
    int first = 0;
    int last = -1;
    if (getCellCount() > 0 && to > 0 && from < _edges.back()) {
        first = indexAtDistance(from);
        last = indexAtDistance(to);
        if (first > last) std::swap(first, last);
    }

    for (size_t i = _visible.size(); i-- > 0;) {
        const RefPtr<TableViewCell> cell = _visible[i];
        if (cell->getIndex() >= first && cell->getIndex() <= last) continue;
        _visible.erase(_visible.begin() + static_cast<ptrdiff_t>(i));
        remove(cell);
    }
    for (int index = first; index <= last; ++index) {
        if (!cellAtIndex(index)) build(index);
    }
    _building = false;
}

void TableView::build(int index) {
    const RefPtr<TableViewCell> cell = _tableDelegate->tableCellAtIndex(this, index);
    if (!cell) return;
    const Rect place = getCellRect(index);
    cell->_index = index;
    cell->setAnchorPoint({0, 0});
    cell->setPosition(place.origin);
    if (cell->getContentSize() == Size()) cell->setContentSize(place.size);
    if (cell->getParent() != getContainer()) getContainer()->addChild(cell);
    const auto next = std::find_if(_visible.begin(), _visible.end(),
                                   [index](const auto& other) { return other->getIndex() > index; });
    _visible.insert(next, cell);
}

void TableView::remove(TableViewCell* cell) {
    if (cell == _touched) unhighlight();
    // A button in it may just be at work.
    cell->keepForFrame();
    cell->removeFromParent();
    cell->_index = -1;
}

TableViewCell* TableView::cellAtIndex(int index) const {
    for (const auto& cell : _visible) {
        if (cell->getIndex() == index) return cell;
    }
    return nullptr;
}

void TableView::didScroll() {
    showVisibleCells();
    ScrollView::didScroll();
}

// --- Touch ---

bool TableView::onTouchBegan(Touch* touch) {
    if (!ScrollView::onTouchBegan(touch)) return false;
    unhighlight();
    // A button in the row has the finger to itself, until it scrolls; a second finger taps nothing.
    const bool isFree = _touches.size() == 1 && !Director::getInstance()->getTouchDispatcher().isHeldBelow(touch, this);
    if (isFree) _touched = cellAtIndex(indexAt(getContainer()->convertToNodeSpace(touch->getLocation())));
    if (_touched) _tableDelegate->tableCellHighlight(this, _touched);
    return true;
}

void TableView::onTouchMoved(Touch* touch) {
    ScrollView::onTouchMoved(touch);
    if (isTouchMoved()) unhighlight();
}

void TableView::onTouchEnded(Touch* touch) {
    const RefPtr<TableView> kept = this;
    const RefPtr<TableViewCell> cell = _touched;
    unhighlight();
    ScrollView::onTouchEnded(touch);
    if (!cell || !containsStagePoint(touch->getLocation())) return;
    _tableDelegate->tableCellTouched(this, cell, cell->convertToNodeSpace(touch->getLocation()));
}

void TableView::onTouchCancelled(Touch* touch) {
    unhighlight();
    ScrollView::onTouchCancelled(touch);
}

void TableView::unhighlight() {
    const RefPtr<TableViewCell> cell = std::exchange(_touched, nullptr);
    if (cell) _tableDelegate->tableCellUnhighlight(this, cell);
}

}  // namespace engine
