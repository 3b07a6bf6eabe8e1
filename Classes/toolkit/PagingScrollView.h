#pragma once

#include <functional>

#include "engine/control/ScrollView.h"
#include "lib/Game.h"

namespace game {

// A scroll view that comes to rest on whole pages. Page 0 is the first one, at the container's left and lower edge.
class PagingScrollView : public ScrollView {
public:
    static PagingScrollView* create(Size viewSize, Node* container = nullptr);

    // An axis without a page size scrolls freely.
    void setPageSize(Size size) { _pageSize = size; }
    int getPageX() const { return -pageAt(getContentOffset().x, _pageSize.width); }
    int getPageY() const { return -pageAt(getContentOffset().y, _pageSize.height); }
    // Goes one page on or back, softly; the first and last pages stay.
    void moveContainer(bool forward);
    // Runs when the content has settled on a page.
    void onPage(std::function<void()> handler) { _onPage = std::move(handler); }
    // Runs when a finger has left the pages, whether it moved them or not.
    void onLift(std::function<void()> handler) { _onLift = std::move(handler); }

    void onTouchEnded(Touch* touch) override;

protected:
    Vec2 getRestingOffset(Vec2 offset) const override;
    void didArrive() override;

private:
    static int pageAt(float offset, float pageLength);

    Size _pageSize;
    std::function<void()> _onPage;
    std::function<void()> _onLift;
};

}  // namespace game
