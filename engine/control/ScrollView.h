#pragma once

#include <vector>

#include "engine/scene/Node.h"

namespace engine {

class ScrollView;

class ScrollViewDelegate {
public:
    virtual ~ScrollViewDelegate() = default;
    // The content has moved; not called when it stays where it was.
    virtual void scrollViewDidScroll(ScrollView*) {}
    virtual void scrollViewDidZoom(ScrollView*) {}
};

enum class ScrollDirection { None, Horizontal, Vertical, Both };

// A window, as large as its content size, onto a larger container. Offset (0, 0) shows the container's lower-left
// corner; other parts are at negative offsets. A drag that starts on a button inside takes the touch from it.
class ScrollView : public Node {
public:
    static ScrollView* create(Size viewSize, Node* container = nullptr);

    virtual bool init(Size viewSize, Node* container);

    void setDelegate(ScrollViewDelegate* delegate) { _delegate = delegate; }
    void setDirection(ScrollDirection direction) { _direction = direction; }
    ScrollDirection getDirection() const { return _direction; }
    void setBounceable(bool bounceable) { _bounceable = bounceable; }
    void setClipping(bool clipping) { _clipping = clipping; }

    // Sets the size of the container, which the view scrolls over.
    void setContainerSize(Size size);
    Size getContainerSize() const;
    Node* getContainer() const { return _container; }
    void setContainer(Node* container);

    virtual void setContentOffset(Vec2 offset, bool animated = false);
    virtual void setContentOffsetInDuration(Vec2 offset, float seconds);
    Vec2 getContentOffset() const;
    // The limits of the offset while nothing bounces.
    virtual Vec2 getMinimumOffset() const;
    virtual Vec2 getMaximumOffset() const;

    void setZoomLimits(float minimum, float maximum);
    void setZoom(float scale, bool animated = false);
    // Zooms around a stage point that stays where it is.
    void setZoomAround(float scale, Vec2 stagePoint);
    float getZoom() const;

    bool isDragging() const { return _dragging; }
    // True once the finger has left the dead zone.
    bool isTouchMoved() const { return _touchMoved; }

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
    // One frame of the way that the content goes on by itself after a drag.
    virtual void decelerate(float dt);
    // Brings the content to where it may rest.
    virtual void relocate(bool animated);
    virtual Vec2 getRestingOffset(Vec2 offset) const;
    virtual void didScroll();
    // The stage point that stays in its place while the program zooms: the middle of the view.
    virtual Vec2 getZoomCentre() const;
    // An animated move has ended.
    virtual void didArrive() {}
    void startDeceleration();
    void stopDeceleration();
    // Ends every move of the content, animated ones too.
    void stopMoving();

    std::vector<RefPtr<Touch>> _touches;
    Vec2 _touchPoint;      // of the last touch, or between the two of a pinch; on the stage
    Vec2 _scrollDistance;  // in the last frame
    bool _dragging = false;
    bool _touchMoved = false;

private:
    static constexpr int SCROLL_ACTION = 0x5343524c;
    static constexpr int ZOOM_ACTION = 0x5a4f4f4d;

    bool scrollsX() const { return _direction == ScrollDirection::Horizontal || _direction == ScrollDirection::Both; }
    bool scrollsY() const { return _direction == ScrollDirection::Vertical || _direction == ScrollDirection::Both; }
    Vec2 alongDirection(Vec2 way) const;
    void drag(Touch* touch);
    void letGo(Touch* touch);
    void pinch();

    ScrollViewDelegate* _delegate = nullptr;
    RefPtr<Node> _container;
    ScrollDirection _direction = ScrollDirection::Both;
    float _minimumZoom = 1;
    float _maximumZoom = 1;
    float _touchLength = 0;
    int _lastDragFrame = 0;
    bool _bounceable = true;
    bool _clipping = true;
};

}  // namespace engine
