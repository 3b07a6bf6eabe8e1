#pragma once

#include <string_view>

#include "engine/base/Ref.h"
#include "engine/base/Scheduler.h"
#include "engine/base/Types.h"
#include "engine/scene/ChildList.h"
#include "engine/scene/Touch.h"

namespace engine {

class Action;
class Renderer;

// Whatever stands on the stage: it has a place, a size, children, actions and timers.
//
// A child's position counts from its parent's lower-left corner. A plain node is placed by its own lower-left corner
// and scales and turns about its centre; sprites, labels, nine-patches and controls are placed by their centre.
class Node : public Ref {
public:
    static Node* create();
    virtual bool init() { return true; }

    // --- Place and looks ---
    void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    void setPositionX(float x) { setPosition({x, _position.y}); }
    void setPositionY(float y) { setPosition({_position.x, y}); }
    Vec2 getPosition() const { return _position; }
    float getPositionX() const { return _position.x; }
    float getPositionY() const { return _position.y; }

    // The point, in parts of the size, by which a node is placed and about which it scales and turns.
    void setAnchorPoint(Vec2 anchor);
    Vec2 getAnchorPoint() const { return _anchor; }

    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);
    void setScaleX(float scale) { setScale(scale, _scaleY); }
    void setScaleY(float scale) { setScale(_scaleX, scale); }
    float getScale() const { return _scaleX; }
    float getScaleX() const { return _scaleX; }
    float getScaleY() const { return _scaleY; }

    // Turns the node, in degrees clockwise.
    void setRotation(float degrees);
    float getRotation() const { return _rotation; }
    // Turns the node about its vertical axis, seen without perspective: 90 degrees is edge-on.
    void setFlip(float degrees);
    float getFlip() const { return _flip; }

    // The node's size before scaling.
    virtual void setContentSize(Size size);
    Size getContentSize() const { return _contentSize; }
    float getWidth() const { return _contentSize.width; }
    float getHeight() const { return _contentSize.height; }
    // The rectangle around the scaled and turned node, in its parent's points.
    Rect getBoundingBox() const;

    // An invisible node hides its children too.
    void setVisible(bool visible) { _visible = visible; }
    bool isVisible() const { return _visible; }

    // Colour and opacity (0 to 255) do not pass to the children, except where a class says so.
    virtual void setOpacity(int opacity);
    int getOpacity() const { return _opacity; }
    virtual void setColor(Color3B color);
    Color3B getColor() const { return _color; }

    // --- Children ---
    // Adds a child. Lower z is drawn first; equal z in order of adding; a negative z lies under the parent. Null only
    // logs.
    void addChild(Node* child) { addChild(child, child ? child->_zOrder : 0); }
    void addChild(Node* child, int zOrder);
    void addChild(Node* child, int zOrder, int tag);
    // Takes a child away. With clean-up its timers and actions end; without, they wait for its return.
    virtual void removeChild(Node* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true) { removeChild(findChild(tag), cleanup); }
    void removeAllChildren(bool cleanup = true);
    void removeFromParent(bool cleanup = true);

    // The children in drawing order, as they are now: they may come and go while the list is walked.
    ChildList getChildren() const { return _children; }
    int getChildrenCount() const { return static_cast<int>(_children.size()); }
    Node* getParent() const { return _parent; }
    // Finds the first match among the direct children, or null.
    Node* findChild(int tag) const;
    template <class T>
    T* findChild(int tag) const {
        return dynamic_cast<T*>(findChild(tag));
    }
    template <class T>
    T* findChild() const {
        for (const auto& child : _children)
            if (auto* match = dynamic_cast<T*>(child.get())) return match;
        return nullptr;
    }

    void setZOrder(int zOrder);
    int getZOrder() const { return _zOrder; }
    void setTag(int tag) { _tag = tag; }
    int getTag() const { return _tag; }

    // --- Points ---
    const Transform& getTransformToParent() const {
        if (_transformDirty) updateTransform();
        return _transformToParent;
    }
    Transform getTransformToStage() const;
    Vec2 convertToNodeSpace(Vec2 stagePoint) const;
    Vec2 convertToStageSpace(Vec2 nodePoint) const;
    // Whether a stage point lies within this node's own rectangle.
    bool containsStagePoint(Vec2 stagePoint) const;

    // --- Life on the stage ---
    virtual void onEnter();
    virtual void onExit();
    bool isRunning() const { return _running; }

    // --- Actions ---
    Action* runAction(Action* action, int tag = -1);
    void stopActionByTag(int tag);
    void stopAllActions();
    Action* findAction(int tag) const;
    int getRunningActionsCount() const;

    // --- Timers; they and the actions wait while the node is off the stage ---
    void schedule(std::string_view key, float interval, Scheduler::Callback callback);
    void schedule(std::string_view key, const TimerOptions& options, Scheduler::Callback callback);
    void scheduleOnce(std::string_view key, float delay, Scheduler::Callback callback);
    void unschedule(std::string_view key);
    bool isScheduled(std::string_view key) const;
    // Calls `update` every frame.
    void scheduleUpdate(int priority = 0);
    void unscheduleUpdate();
    void unscheduleAll();
    virtual void update(float) {}

    // --- Touch and keys: off until switched on; apart from the children's ---
    void setTouchEnabled(bool enabled) { _touchEnabled = enabled; }
    bool isTouchEnabled() const { return _touchEnabled; }
    void setTouchMode(TouchMode mode) { _touchMode = mode; }
    TouchMode getTouchMode() const { return _touchMode; }
    void setSwallowsTouches(bool swallows) { _swallowsTouches = swallows; }
    bool isSwallowingTouches() const { return _swallowsTouches; }
    // Hears the touches that nodes below it swallow, too, and may take them over: a list scrolls from its buttons.
    void setSharesTouches(bool shares) { _sharesTouches = shares; }
    bool isSharingTouches() const { return _sharesTouches; }
    // Whether a touch that begins at a stage point is offered to this node. A plain node hears touches anywhere.
    virtual bool isTouchable(Vec2) const { return true; }
    // Whether this node cuts its children away at a stage point, so that they can't be touched there.
    virtual bool isClippedAway(Vec2) const { return false; }

    // A touch begins. Returning true claims it: only then do the other three calls follow.
    virtual bool onTouchBegan(Touch*) { return false; }
    virtual void onTouchMoved(Touch*) {}
    virtual void onTouchEnded(Touch*) {}
    virtual void onTouchCancelled(Touch*) {}

    void setKeyEnabled(bool enabled) { _keyEnabled = enabled; }
    bool isKeyEnabled() const { return _keyEnabled; }
    virtual void onKeyReleased(int) {}

    // --- Drawing ---
    // Draws the children below, the node itself and the children above.
    virtual void visit(Renderer& renderer, const Transform& parentToStage);
    virtual void draw(Renderer&, const Transform&) {}

protected:
    Node() = default;
    ~Node() override;

    // Lets the node turn and scale about another point than the anchor by which it is placed.
    void setPlacement(Vec2 anchor, Vec2 pivot);

private:
    friend class Director;

    void detach(Node* child, bool cleanup);
    void endActionsAndTimers();
    void updateTransform() const;

    ChildList _children;
    Node* _parent = nullptr;
    Vec2 _position;
    Vec2 _anchor{0, 0};
    Vec2 _pivot{0.5f, 0.5f};
    Size _contentSize;
    float _scaleX = 1;
    float _scaleY = 1;
    float _rotation = 0;
    float _flip = 0;
    int _zOrder = 0;
    int _tag = -1;
    int _opacity = 255;
    Color3B _color = WHITE;
    TouchMode _touchMode = TouchMode::OneByOne;
    bool _visible = true;
    bool _running = false;
    bool _leaving = false;
    bool _hasActions = false;
    bool _touchEnabled = false;
    bool _swallowsTouches = false;
    bool _sharesTouches = false;
    bool _keyEnabled = false;
    mutable bool _transformDirty = true;
    mutable Transform _transformToParent;
};

}  // namespace engine
