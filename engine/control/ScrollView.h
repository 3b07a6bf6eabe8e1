#pragma once

#include <vector>

#include "engine/scene/Node.h"

namespace engine {

class ScrollView;

class ScrollViewDelegate {
public:
    virtual ~ScrollViewDelegate() = default;
    // Only on real movement.
    virtual void scrollViewDidScroll(ScrollView*) {}
    virtual void scrollViewDidZoom(ScrollView*) {}
};

enum class ScrollDirection { None, Horizontal, Vertical, Both };

// A window onto a larger container. Offset (0, 0) shows the container's lower-left corner; other parts are at
// negative offsets. A drag that starts on a button inside takes the touch from it.
class ScrollView : public Node {
public:
    static ScrollView* create(Size viewSize, Node* container = nullptr);

    virtual bool init(Size viewSize, Node* container);

    void setDelegate(ScrollViewDelegate* delegate) { _delegate = delegate; }
    ScrollViewDelegate* getDelegate() const { return _delegate; }
    void setDirection(ScrollDirection direction) { _direction = direction; }
    ScrollDirection getDirection() const { return _direction; }
    void setBounceable(bool bounceable) { _bounceable = bounceable; }
    bool isBounceable() const { return _bounceable; }
    void setClipping(bool clipping) { _clipping = clipping; }

    void setViewSize(Size size);
    Size getViewSize() const { return getContentSize(); }
    // Of the container; what the view scrolls over.
    void setContainerSize(Size size);
    Size getContainerSize() const;
    Node* getContainer() const { return _container; }
    void setContainer(Node* container);

    virtual void setContentOffset(Vec2 offset, bool animated = false);
    void setContentOffsetInDuration(Vec2 offset, float seconds);
    Vec2 getContentOffset() const;
    // The limits of the offset while nothing bounces.
    virtual Vec2 getMinimumOffset() const;
    virtual Vec2 getMaximumOffset() const;

    void setZoomLimits(float minimum, float maximum);
    void setZoom(float scale, bool animated = false);
    // Around a stage point that stays where it is.
    void setZoomAround(float scale, Vec2 stagePoint);
    float getZoom() const;

    bool isDragging() const { return _dragging; }
    // True once the finger has left the dead zone.
    bool isTouchMoved() const { return _touchMoved; }
    bool isNodeVisible(const Node* node) const;

    // Children go into the container.
    void addContent(Node* node, int zOrder = 0, int tag = -1);

    bool isTouchable(Vec2 stagePoint) const override;
    bool isClippedAway(Vec2 stagePoint) const override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;
    void visit(Renderer& renderer, const Transform& parentToStage) override;
    void onExit() override;

protected:
    ScrollView() = default;

    // The steps that a subclass may replace.
    virtual void decelerate(float dt);
    virtual void relocate(bool animated);
    virtual void didScroll();
    void startDeceleration();
    void stopDeceleration();

    std::vector<RefPtr<Touch>> _touches;
    Vec2 _scrollDistance;
    bool _dragging = false;
    bool _touchMoved = false;

private:
    ScrollViewDelegate* _delegate = nullptr;
    Node* _container = nullptr;
    ScrollDirection _direction = ScrollDirection::Both;
    float _minimumZoom = 1;
    float _maximumZoom = 1;
    float _touchLength = 0;
    bool _bounceable = true;
    bool _clipping = true;
};

}  // namespace engine
