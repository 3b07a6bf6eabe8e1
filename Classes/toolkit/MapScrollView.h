#pragma once

#include "engine/control/ScrollView.h"
#include "lib/Game.h"

namespace game {

// A map to be dragged and zoomed, from where it just fills the view up to 1.3. It hears no touches itself: its owner,
// which tells taps on the map from drags, hands them on.
class MapScrollView : public ScrollView {
public:
    static MapScrollView* create(Size viewSize, Node* container);

    bool init(Size viewSize, Node* container) override;

    float getMinScale() const { return _minScale; }
    float getMaxScale() const { return _maxScale; }
    // Zooms around the last finger or, before the first touch, around the middle of the view.
    void setZoomScale(float scale, bool animated = false) { setZoom(scale, animated); }

    bool onTouchBegan(Touch* touch) override;

protected:
    Vec2 getZoomCentre() const override;

private:
    float _minScale = 1;
    float _maxScale = 1;
    bool _wasTouched = false;
};

}  // namespace game
