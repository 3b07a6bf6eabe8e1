/*
 * Reports one finger on a scrolling table to a delegate, which may drag something out of a row.
 * The finger is held in _followed from its touch until it ends, is cancelled or the table exits;
 * other fingers reach the base table but not the delegate.
 */
#include "toolkit/RVKTableView.h"

namespace game {
namespace {

constexpr Vec2 DRAGGED_ABOVE_FINGER{0, 20};

}  // namespace

RVKTableView* RVKTableView::create(RVKTableViewDelegate* delegate, Size viewSize, TableFill order) {
    return make<RVKTableView>(delegate, viewSize, order);
}

bool RVKTableView::init(RVKTableViewDelegate* delegate, Size viewSize, TableFill order) {
    _touchDelegate = delegate;
    return TableView::init(delegate, viewSize, ScrollDirection::Vertical, order);
}

TableViewCell* RVKTableView::cellAt(Vec2 stagePoint) const {
    // Converting into the container's coordinates takes the scrolling into account.
    return cellAtIndex(indexAt(getContainer()->convertToNodeSpace(stagePoint)));
}

TableViewCell* RVKTableView::findTouchedCell(const Touch* touch) const {
    return cellAt(touch->getLocation() + DRAGGED_ABOVE_FINGER);
}

bool RVKTableView::onTouchBegan(Touch* touch) {
    if (!TableView::onTouchBegan(touch)) return false;
    if (_followed) return true;
    _followed = touch;
    _touchDelegate->tableOnTouchBegan(touch, cellAt(touch->getLocation()));
    return true;
}

void RVKTableView::onTouchMoved(Touch* touch) {
    // The delegate goes first, so a drag that it starts on this very move already keeps the table
    // from scrolling.
    if (touch == _followed) _touchDelegate->tableOnTouchMoved(touch);
    if (!_touchDelegate->isDragging()) TableView::onTouchMoved(touch);
}

void RVKTableView::onTouchEnded(Touch* touch) {
    // The callbacks may remove the table, whose members are still used after the first of them.
    const RefPtr<RVKTableView> alive = this;
    TableView::onTouchEnded(touch);
    if (touch != _followed) return;
    _followed = nullptr;
    _touchDelegate->tableOnTouchEnded(touch);
}

void RVKTableView::onTouchCancelled(Touch* touch) {
    const RefPtr<RVKTableView> alive = this;
    TableView::onTouchCancelled(touch);
    if (touch != _followed) return;
    _followed = nullptr;
    _touchDelegate->tableOnTouchCancelled(touch);
}

void RVKTableView::onExit() {
    // Forgets the finger without telling the delegate.
    _followed = nullptr;
    TableView::onExit();
}

}  // namespace game
