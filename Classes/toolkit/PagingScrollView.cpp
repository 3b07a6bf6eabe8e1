/*
 * Rounds the offset at which a scroll view would rest to whole pages, then lets the base class
 * have its say. Offsets fall as pages rise, hence the minus signs in the page getters.
 */
#include "toolkit/PagingScrollView.h"

#include <cmath>

namespace game {

PagingScrollView* PagingScrollView::create(Size viewSize, Node* container) {
    return make<PagingScrollView>(viewSize, container);
}

int PagingScrollView::pageAt(float offset, float pageLength) {
    // An axis without a page size counts as page 0, and nothing is divided by zero.
    return pageLength > 0 ? static_cast<int>(std::round(offset / pageLength)) : 0;
}

Vec2 PagingScrollView::getRestingOffset(Vec2 offset) const {
    if (_pageSize.width > 0) offset.x = static_cast<float>(pageAt(offset.x, _pageSize.width)) * _pageSize.width;
    if (_pageSize.height > 0) offset.y = static_cast<float>(pageAt(offset.y, _pageSize.height)) * _pageSize.height;
    return ScrollView::getRestingOffset(offset);
}

void PagingScrollView::moveContainer(bool forward) {
    // The page nearest to there is the next one, also while the content still moves.
    const float distance = 0.6f * _pageSize.width;
    // With pages 100 wide and an offset of -200, forward gives -260, which rounds to -300.
    const Vec2 target = getRestingOffset(getContentOffset() + Vec2{forward ? -distance : distance, 0});
    if (target != getContentOffset()) setContentOffset(target, true);
}

void PagingScrollView::onTouchEnded(Touch* touch) {
    // The handler may remove this view, so it is held until the method ends.
    const RefPtr<PagingScrollView> alive = this;
    ScrollView::onTouchEnded(touch);
    if (_onLift) _onLift();
}

void PagingScrollView::didArrive() {
    const RefPtr<PagingScrollView> alive = this;
    if (_onPage) _onPage();
}

}  // namespace game
