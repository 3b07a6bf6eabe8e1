#include "toolkit/MapScrollView.h"

#include <algorithm>

#include "engine/action/Action.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float LARGEST_ZOOM = 1.3f;
constexpr float ZOOM_SECONDS = 0.15f;
constexpr int TWEEN_ACTION = 0x4d41505a;

}  // namespace

MapScrollView* MapScrollView::create(Size viewSize, Node* container) {
    return make<MapScrollView>(viewSize, container);
}

bool MapScrollView::init(Size viewSize, Node* container) {
    if (!ScrollView::init(viewSize, container)) return false;
    setTouchEnabled(false);
    const Size map = getContainerSize();
    if (map.width > 0 && map.height > 0) _minScale = std::max(viewSize.width / map.width, viewSize.height / map.height);
    _maxScale = std::max(_minScale, LARGEST_ZOOM);
    setZoomLimits(_minScale, _maxScale);
    return true;
}

Vec2 MapScrollView::getFixedPoint() const {
    return _wasTouched ? _touchPoint : convertToStageSpace(centreOf(this));
}

void MapScrollView::setZoomScale(float scale, bool animated) {
    stopActionByTag(TWEEN_ACTION);
    if (!animated) {
        setZoomAround(scale, getFixedPoint());
        return;
    }
    runAction(action::tween(ZOOM_SECONDS, getZoom(), std::clamp(scale, _minScale, _maxScale),
                            [this](float value) { setZoomAround(value, getFixedPoint()); }),
              TWEEN_ACTION);
}

bool MapScrollView::onTouchBegan(Touch* touch) {
    _wasTouched = true;
    return ScrollView::onTouchBegan(touch);
}

}  // namespace game
