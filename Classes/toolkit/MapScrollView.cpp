/*
 * Limits a scroll view's zoom by the sizes of view and map, and zooms around the last touch point
 * once a touch has been handed on.
 */
#include "toolkit/MapScrollView.h"

#include <algorithm>

namespace game {
namespace {

constexpr float LARGEST_ZOOM = 1.3f;

}  // namespace

MapScrollView* MapScrollView::create(Size viewSize, Node* container) {
    return make<MapScrollView>(viewSize, container);
}

bool MapScrollView::init(Size viewSize, Node* container) {
    if (!ScrollView::init(viewSize, container)) return false;
    setTouchEnabled(false);
    const Size map = getContainerSize();
    // The larger ratio leaves no bare edge: a 480 by 320 view on a 960 by 480 map gives 0.67, not
    // 0.5.
    if (map.width > 0 && map.height > 0) _minScale = std::max(viewSize.width / map.width, viewSize.height / map.height);
    _maxScale = std::max(_minScale, LARGEST_ZOOM);
    setZoomLimits(_minScale, _maxScale);
    return true;
}

Vec2 MapScrollView::getZoomCentre() const {
    return _wasTouched ? _touchPoint : ScrollView::getZoomCentre();
}

bool MapScrollView::onTouchBegan(Touch* touch) {
    _wasTouched = true;
    return ScrollView::onTouchBegan(touch);
}

}  // namespace game
