#pragma once

#include <functional>

#include "core/Game.h"
#include "engine/control/ScrollView.h"

namespace game {

// A scroll view that comes to rest on whole pages. Page 0 is the first one, at the container's left and lower edge.
class PagingScrollView : public ScrollView {
public:
    static PagingScrollView* create(Size viewSize, Node* container = nullptr);

    // An axis without a page size scrolls freely.
    void setPageSize(Size size) { _pageSize = size; }
    int getPageX() const { return -pageAt(getContentOffset().x, _pageSize.width); }
    // Goes one page on or back, softly; the first and last pages stay.
    void moveContainer(bool forward);
    // Runs when the content has settled on a page.
    void onPage(std::function<void()> handler) { _onPage = std::move(handler); }

protected:
    Vec2 getRestingOffset(Vec2 offset) const override;
    void didArrive() override;

private:
    static int pageAt(float offset, float pageLength);

    Size _pageSize;
    std::function<void()> _onPage;
};

}  // namespace game
