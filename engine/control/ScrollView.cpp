/*
 * Moves and scales a container inside a view that can clip it. The container's position is the
 * offset itself, and changes to it go through `setContentOffset`, which applies the limits and
 * tells the delegate. One finger drags and two pinch; when the last one leaves, `letGo` either
 * starts the deceleration or sends the content back within its limits. The deceleration ends in
 * `relocate`, which glides to the nearest permitted offset. A new touch stops both the coasting
 * and the glide, so that they never pull against the finger.
 */
#include "engine/control/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/Renderer.h"
#include "engine/scene/TouchDispatcher.h"

namespace engine {
namespace {

// How far a finger may stray and still tap.
constexpr float DEAD_ZONE = 7;
constexpr float ANIMATION_SECONDS = 0.15f;
// What is left of the speed after each frame, within the limits and beyond them, and the distance a frame at which the
// content rests.
constexpr float SLOWING = 0.95f;
constexpr float SLOWING_BEYOND = 0.75f;
constexpr float RESTING_DISTANCE = 0.2f;
// Beyond its limits the content follows the finger slowly, and coasts this part of the view at most.
constexpr float RESISTANCE = 0.35f;
constexpr float BOUNCE_MARGIN = 0.2f;

bool isWithin(Vec2 offset, Vec2 minimum, Vec2 maximum) {
    return offset.x >= minimum.x && offset.x <= maximum.x && offset.y >= minimum.y && offset.y <= maximum.y;
}

Vec2 clampTo(Vec2 offset, Vec2 minimum, Vec2 maximum) {
    return {std::clamp(offset.x, minimum.x, maximum.x), std::clamp(offset.y, minimum.y, maximum.y)};
}

}  // namespace

ScrollView* ScrollView::create(Size viewSize, Node* container) {
    return make<ScrollView>(viewSize, container);
}

bool ScrollView::init(Size viewSize, Node* container) {
    setContentSize(viewSize);
    setTouchEnabled(true);
    setSwallowsTouches(true);
    setTouchMode(TouchMode::EachFinger);
    setSharesTouches(true);
    // There is a container from here on; the other methods use it without a check.
    setContainer(container ? container : Node::create());
    return Node::init();
}

// --- The container ---

void ScrollView::setContainer(Node* container) {
    // Null is ignored, so a container can be replaced but not taken away.
    if (!container || container == _container) return;
    if (_container) removeChild(_container);
    _container = container;
    // Its corner is what the offset moves and the zoom keeps.
    container->setAnchorPoint({0, 0});
    container->setPosition(0, 0);
    addChild(container);
}

void ScrollView::setContainerSize(Size size) {
    _container->setContentSize(size);
}

Size ScrollView::getContainerSize() const {
    return _container->getContentSize();
}

// --- Offset ---

Vec2 ScrollView::getContentOffset() const {
    return _container->getPosition();
}

// With a view of 100 by 100, content of 300 by 250 gives (-200, -150), which shows its right and
// upper edges. Content of 60 by 40 gives (0, 60).
Vec2 ScrollView::getMinimumOffset() const {
    // Content that is smaller than the view lies at its upper left.
    return {std::min(0.0f, getWidth() - _container->getWidth() * getZoom()),
            getHeight() - _container->getHeight() * getZoom()};
}

// Never below the minimum, as `std::clamp` requires. For content lower than the view both heights
// are equal, which pins it to the top.
Vec2 ScrollView::getMaximumOffset() const {
    return {0, std::max(0.0f, getMinimumOffset().y)};
}

void ScrollView::setContentOffset(Vec2 offset, bool animated) {
    if (animated) {
        setContentOffsetInDuration(offset, ANIMATION_SECONDS);
        return;
    }
    // A view that bounces takes offsets beyond the limits; `relocate` brings it back later.
    if (!_bounceable) offset = clampTo(offset, getMinimumOffset(), getMaximumOffset());
    // No move means no call to the delegate.
    if (offset == getContentOffset()) return;
    _container->setPosition(offset);
    didScroll();
}

// Each step goes through `setContentOffset`, so the delegate follows the whole glide. From -40 to
// 0, a part of 0.25 gives -30. The last step uses the target itself, free of rounding.
void ScrollView::setContentOffsetInDuration(Vec2 offset, float seconds) {
    const auto move = [this, start = getContentOffset(), offset](float part) {
        setContentOffset(part < 1 ? start + (offset - start) * part : offset);
    };
    // One glide at a time; a glide that is cut short does not reach its `didArrive`.
    stopActionByTag(SCROLL_ACTION);
    runAction(action::sequence({
                  action::ease(Ease::SineOut, action::tween(seconds, 0, 1, move)),
                  action::call([this] { didArrive(); }),
              }),
              SCROLL_ACTION);
}

void ScrollView::didScroll() {
    if (_delegate) _delegate->scrollViewDidScroll(this);
}

Vec2 ScrollView::getRestingOffset(Vec2 offset) const {
    return clampTo(offset, getMinimumOffset(), getMaximumOffset());
}

void ScrollView::relocate(bool animated) {
    const Vec2 resting = getRestingOffset(getContentOffset());
    if (resting != getContentOffset()) setContentOffset(resting, animated);
}

void ScrollView::startDeceleration() {
    schedule("deceleration", 0, [this](float dt) { decelerate(dt); });
}

void ScrollView::stopDeceleration() {
    unschedule("deceleration");
}

void ScrollView::stopMoving() {
    stopDeceleration();
    stopActionByTag(SCROLL_ACTION);
}

// Runs by frames, not by time: `_scrollDistance` is the way for one frame. Within the limits 10
// becomes 9.5 and then 9.025, and falls below the resting distance after 77 frames; beyond them 10
// becomes 7.5 at once.
void ScrollView::decelerate(float) {
    if (_dragging) {
        stopDeceleration();
        return;
    }
    const Vec2 before = getContentOffset();
    setContentOffset(before + _scrollDistance);
    const bool isBeyond = !isWithin(getContentOffset(), getMinimumOffset(), getMaximumOffset());
    _scrollDistance = _scrollDistance * (isBeyond ? SLOWING_BEYOND : SLOWING);

    // A view 200 wide may coast 40 past its sides; one that does not bounce has no margin.
    const Vec2 margin = _bounceable ? Vec2{getWidth(), getHeight()} * BOUNCE_MARGIN : Vec2{};
    const bool isSlow =
        std::abs(_scrollDistance.x) <= RESTING_DISTANCE && std::abs(_scrollDistance.y) <= RESTING_DISTANCE;
    const bool isTooFar = !isWithin(getContentOffset(), getMinimumOffset() - margin, getMaximumOffset() + margin);
    // An unchanged offset means that a view without bounce has reached its edge, where the
    // remaining speed leads nowhere.
    if (isSlow || isTooFar || getContentOffset() == before) {
        stopDeceleration();
        relocate(true);
    }
}

// --- Zoom ---

void ScrollView::setZoomLimits(float minimum, float maximum) {
    _minimumZoom = minimum;
    // Keeps the limits in order, as `std::clamp` needs a minimum that is not above the maximum.
    _maximumZoom = std::max(minimum, maximum);
    // Brings the present zoom within the new limits.
    setZoom(getZoom());
}

float ScrollView::getZoom() const {
    return _container->getScale();
}

void ScrollView::setZoom(float scale, bool animated) {
    stopActionByTag(ZOOM_ACTION);
    const auto zoomTo = [this](float value) {
        setZoomAround(value, getZoomCentre());
        // Near an edge the point gives way, so that nothing beyond the content shows.
        setContentOffset(clampTo(getContentOffset(), getMinimumOffset(), getMaximumOffset()));
    };
    if (!animated) {
        zoomTo(scale);
        return;
    }
    // The target is clamped before the animation starts. Otherwise, going from 1 to 4 with a limit
    // of 2 would stop growing after a third of the time.
    runAction(action::tween(ANIMATION_SECONDS, getZoom(), std::clamp(scale, _minimumZoom, _maximumZoom), zoomTo),
              ZOOM_ACTION);
}

Vec2 ScrollView::getZoomCentre() const {
    return convertToStageSpace({getWidth() / 2, getHeight() / 2});
}

// Keeps the content under `stagePoint` in place. It notes which point of the container lies there,
// scales, and moves the offset by the gap that opened. From offset 0, doubling the zoom around 50
// carries that point to 100, so the offset becomes -50.
void ScrollView::setZoomAround(float scale, Vec2 stagePoint) {
    scale = std::clamp(scale, _minimumZoom, _maximumZoom);
    if (scale == getZoom()) return;
    const Vec2 kept = _container->convertToNodeSpace(stagePoint);
    _container->setScale(scale);
    if (_delegate) _delegate->scrollViewDidZoom(this);
    setContentOffset(getContentOffset() + convertToNodeSpace(stagePoint) -
                     _container->getTransformToParent().apply(kept));
}

// --- Touch ---

bool ScrollView::isTouchable(Vec2 stagePoint) const {
    return isVisible() && containsStagePoint(stagePoint);
}

bool ScrollView::isClippedAway(Vec2 stagePoint) const {
    return _clipping && !containsStagePoint(stagePoint);
}

bool ScrollView::onTouchBegan(Touch* touch) {
    // A third finger is refused.
    if (_touches.size() >= 2 || !isTouchable(touch->getLocation())) return false;
    _touches.emplace_back(touch);
    _touchPoint = touch->getLocation();
    _scrollDistance = {};
    stopMoving();
    _dragging = true;
    if (_touches.size() == 2) {
        // Two fingers never tap, wherever they stand.
        _touchMoved = true;
        _touchPoint = (_touches[0]->getLocation() + _touches[1]->getLocation()) / 2;
        _touchLength = _touches[0]->getLocation().distance(_touches[1]->getLocation());
        // The loop runs over a copy, so that a change to `_touches` during `takeOver` cannot upset
        // it.
        const std::vector<RefPtr<Touch>> held = _touches;
        for (const auto& one : held) Director::getInstance()->getTouchDispatcher().takeOver(one, this);
    }
    return true;
}

void ScrollView::onTouchMoved(Touch* touch) {
    if (std::find(_touches.begin(), _touches.end(), touch) == _touches.end()) return;
    if (_touches.size() == 1) {
        drag(touch);
    } else {
        pinch();
    }
}

// Drops the part of a movement along an axis that does not scroll.
Vec2 ScrollView::alongDirection(Vec2 way) const {
    return {scrollsX() ? way.x : 0, scrollsY() ? way.y : 0};
}

void ScrollView::drag(Touch* touch) {
    _touchPoint = touch->getLocation();
    if (!_touchMoved) {
        // Measured from where the finger began and only along the scrolling direction, so straying
        // sideways does not turn a tap into a scroll.
        if (alongDirection(touch->getLocation() - touch->getStartLocation()).length() < DEAD_ZONE) return;
        _touchMoved = true;
        // From now on the finger scrolls, whatever it has started on.
        Director::getInstance()->getTouchDispatcher().takeOver(touch, this);
    }

    // Only the last step counts, not the way through the dead zone, so the content does not jump
    // when scrolling begins. Both ends are taken into the view's own space, which allows for a
    // scaled view.
    Vec2 distance =
        alongDirection(convertToNodeSpace(touch->getLocation()) - convertToNodeSpace(touch->getPreviousLocation()));
    // Beyond the limits a step of 10 moves the content by 3.5.
    if (!isWithin(getContentOffset(), getMinimumOffset(), getMaximumOffset())) distance = distance * RESISTANCE;
    const int frame = Director::getInstance()->getFrameCount();
    // Several moves may arrive in one frame. They are added up, so that 4 and 3 make a speed of 7
    // a frame; the next frame starts anew.
    _scrollDistance = frame == _lastDragFrame ? _scrollDistance + distance : distance;
    _lastDragFrame = frame;
    setContentOffset(getContentOffset() + distance);
}

void ScrollView::pinch() {
    const Vec2 one = _touches[0]->getLocation();
    const Vec2 other = _touches[1]->getLocation();
    // The content goes along with the fingers as well as growing between them.
    const Vec2 middle = (one + other) / 2;
    // Moves first and zooms afterwards, around the new middle of the fingers.
    setContentOffset(getContentOffset() + alongDirection(convertToNodeSpace(middle) - convertToNodeSpace(_touchPoint)));
    _touchPoint = middle;
    const float length = one.distance(other);
    // Fingers that go from 100 to 150 apart multiply the zoom by 1.5. A former length of zero
    // gives no ratio and is left out.
    if (_touchLength > 0) setZoomAround(getZoom() * length / _touchLength, _touchPoint);
    _touchLength = length;
}

void ScrollView::onTouchEnded(Touch* touch) {
    // A finger that rests before it leaves throws nothing.
    constexpr int RESTING_FRAMES = 3;
    // After a last drag in frame 100, lifting in frame 103 still throws, but lifting in frame 104
    // does not.
    if (Director::getInstance()->getFrameCount() - _lastDragFrame > RESTING_FRAMES) _scrollDistance = {};
    letGo(touch);
}

void ScrollView::onTouchCancelled(Touch* touch) {
    _scrollDistance = {};
    letGo(touch);
}

void ScrollView::letGo(Touch* touch) {
    // Ignores a touch that is not held, such as one that `onExit` has dropped. While another
    // finger stays, dragging goes on, and `_touchMoved` stays set, so that finger needs no new
    // dead zone.
    if (std::erase(_touches, touch) == 0 || !_touches.empty()) return;
    _dragging = false;
    if (std::exchange(_touchMoved, false)) {
        // Also right without any speed: the first step finds the content slow and relocates it.
        startDeceleration();
    } else {
        // A tap may have stopped it on its way back.
        relocate(true);
    }
}

void ScrollView::onExit() {
    // Forgets the fingers, so that a late end of their touches starts no movement.
    _touches.clear();
    _dragging = false;
    _touchMoved = false;
    Node::onExit();
}

// --- Drawing ---

void ScrollView::visit(Renderer& renderer, const Transform& parentToStage) {
    if (!isVisible()) return;
    if (!_clipping) {
        Node::visit(renderer, parentToStage);
        return;
    }
    // The clip is given in stage space, so the view's rectangle goes through both transforms. Each
    // push needs the pop below, which is why the early returns come first.
    renderer.pushClip((parentToStage * getTransformToParent()).apply(Rect{{}, getContentSize()}));
    Node::visit(renderer, parentToStage);
    renderer.popClip();
}

}  // namespace engine
