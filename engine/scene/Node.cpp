/*
 * Keeps the tree of nodes and what follows from a node's place in it. A parent holds references to
 * its children, while a child's pointer to its parent is a bare one, cleared when the two
 * separate. Setters of place and size only mark the cached transform as stale; it is computed when
 * next read, and stage transforms are multiplied up through the parents. `onEnter` and `onExit`
 * pass down the tree, resuming or pausing timers and actions, which the director's managers run.
 * Entering, leaving and drawing walk a copy of the child list, because handlers may change the
 * tree.
 */
#include "engine/scene/Node.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/action/Action.h"
#include "engine/action/ActionManager.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/scene/TouchDispatcher.h"

namespace engine {
namespace {

float radians(float degrees) {
    return degrees * std::numbers::pi_v<float> / 180.0f;
}

Scheduler& scheduler() {
    return Director::getInstance()->getScheduler();
}
ActionManager& actions() {
    return Director::getInstance()->getActionManager();
}

bool isSelfOrAncestor(const Node* candidate, const Node* node) {
    while (node && node != candidate) node = node->getParent();
    return node != nullptr;
}

}  // namespace

Node* Node::create() {
    return make<Node>();
}

Node::~Node() {
    if (_hasActions) actions().forget(this);
    // A child that someone else still holds outlives its parent, so it must lose the bare pointer
    // and leave the stage.
    for (const auto& child : _children) {
        child->_parent = nullptr;
        if (child->_running) child->onExit();
    }
}

// --- Place and looks ---

void Node::setPosition(Vec2 position) {
    _position = position;
    _transformDirty = true;
}

void Node::setAnchorPoint(Vec2 anchor) {
    setPlacement(anchor, anchor);
}

void Node::setPlacement(Vec2 anchor, Vec2 pivot) {
    _anchor = anchor;
    _pivot = pivot;
    _transformDirty = true;
}

void Node::setScale(float x, float y) {
    _scaleX = x;
    _scaleY = y;
    _transformDirty = true;
}

void Node::setRotation(float degrees) {
    _rotation = degrees;
    _transformDirty = true;
}

void Node::setFlip(float degrees) {
    _flip = degrees;
    _transformDirty = true;
}

void Node::setContentSize(Size size) {
    _contentSize = size;
    _transformDirty = true;
}

Rect Node::getBoundingBox() const {
    return getTransformToParent().apply(Rect{{}, _contentSize});
}

void Node::setOpacity(int opacity) {
    _opacity = std::clamp(opacity, 0, 255);
}

void Node::setColor(Color3B color) {
    _color = color;
}

// --- Children ---

namespace {

// Behind all children of the same or a lower z.
auto placeFor(ChildList::Nodes& children, int zOrder) {
    // Among children with z of 0, 0 and 1, a new 0 goes in at index 2.
    return std::upper_bound(children.begin(), children.end(), zOrder,
                            [](int z, const auto& child) { return z < child->getZOrder(); });
}

// From the end: what came last is what leaves most often.
auto locate(ChildList::Nodes& children, const Node* child) {
    const auto found = std::find(children.rbegin(), children.rend(), child);
    // `base()` points one past the element that the reverse iterator stands on, hence the step
    // back.
    return found == children.rend() ? children.end() : found.base() - 1;
}

}  // namespace

void Node::addChild(Node* child, int zOrder) {
    addChild(child, zOrder, child ? child->_tag : -1);
}

void Node::addChild(Node* child, int zOrder, int tag) {
    // A node placed within itself or its own descendants would close a loop, and the walks up
    // through the parents would not end.
    if (!child || isSelfOrAncestor(child, this)) {
        LOG_ERROR("addChild: %s", child ? "a node can't lie within itself" : "no node");
        return;
    }
    const RefPtr<Node> kept = child;
    if (child->_parent) {
        LOG_WARNING("addChild: the node moves here from another parent");
        // Without clean-up, so that the timers and actions move along with the node.
        child->removeFromParent(false);
    }
    child->_zOrder = zOrder;
    child->_tag = tag;
    child->_parent = this;
    // Fetched only after the removal, which edits a child list too, perhaps this very one.
    ChildList::Nodes& children = _children.edit();
    children.insert(placeFor(children, zOrder), kept);
    if (_running && !child->_running) child->onEnter();
}

void Node::removeChild(Node* child, bool cleanup) {
    if (child && child->_parent == this) detach(child, cleanup);
}

void Node::removeAllChildren(bool cleanup) {
    // The copy stays whole while the list shrinks. A child that a handler has already taken away
    // is passed over, because `removeChild` compares the parent.
    const ChildList leaving = _children;
    for (auto child = leaving.rbegin(); child != leaving.rend(); ++child) removeChild(*child, cleanup);
}

void Node::removeFromParent(bool cleanup) {
    if (_parent) _parent->removeChild(this, cleanup);
}

void Node::detach(Node* child, bool cleanup) {
    // An `onExit` handler may ask for the same removal again; the second call ends here, and the
    // child is erased once.
    if (child->_leaving) return;
    child->_leaving = true;
    child->keepForFrame();
    if (child->_running) child->onExit();
    if (cleanup) child->endActionsAndTimers();
    // Cleared only after `onExit`, so that the handlers can still reach the parent.
    child->_parent = nullptr;
    // Fetched and searched this late because the handlers may have added or removed siblings,
    // which moves the child's place.
    ChildList::Nodes& children = _children.edit();
    children.erase(locate(children, child));
    child->_leaving = false;
}

void Node::endActionsAndTimers() {
    stopAllActions();
    unscheduleAll();
    // Goes down the whole subtree: descendants stay attached to the removed child, but their
    // timers and actions end with it.
    for (const auto& child : getChildren()) child->endActionsAndTimers();
}

Node* Node::findChild(int tag) const {
    for (const auto& child : _children) {
        if (child->_tag == tag) return child;
    }
    return nullptr;
}

void Node::setZOrder(int zOrder) {
    if (zOrder == _zOrder) return;
    if (!_parent) {
        _zOrder = zOrder;
        return;
    }
    ChildList::Nodes& siblings = _parent->_children.edit();
    const auto from = locate(siblings, this);
    // The place is sought among the others, which are still in order.
    const auto isLower = [](int z, const auto& sibling) { return z < sibling->_zOrder; };
    // The rotation shifts only the siblings between the old place and the new one. Raising the
    // first of z 0, 1, 1, 3 to 1 makes it the third, after its new equals; lowering a node also
    // puts it after its equals.
    if (zOrder > _zOrder) {
        std::rotate(from, from + 1, std::upper_bound(from + 1, siblings.end(), zOrder, isLower));
    } else {
        std::rotate(std::upper_bound(siblings.begin(), from, zOrder, isLower), from, from + 1);
    }
    _zOrder = zOrder;
}

// --- Points ---

void Node::updateTransform() const {
    const Vec2 anchor{_anchor.x * _contentSize.width, _anchor.y * _contentSize.height};
    const Vec2 pivot{_pivot.x * _contentSize.width, _pivot.y * _contentSize.height};
    Transform& t = _transformToParent;
    // A flip of 60 degrees halves the width. Between 90 and 270 degrees the cosine is negative,
    // and the node appears mirrored.
    t.a = _flip == 0 ? _scaleX : _scaleX * std::cos(radians(_flip));
    t.b = 0;
    t.c = 0;
    t.d = _scaleY;
    if (_rotation != 0) {
        const float cosine = std::cos(radians(_rotation));
        const float sine = std::sin(radians(_rotation));
        // `t.b` and `t.c` need the unturned `t.a` and `t.d`, so each is computed before its factor
        // is multiplied by the cosine. The minus sign makes positive degrees turn clockwise, with
        // y pointing up.
        t.b = -sine * t.a;
        t.a *= cosine;
        t.c = sine * t.d;
        t.d *= cosine;
    }
    // Whatever the scale and turn, the pivot lands at position - anchor + pivot. A 100 x 40 node
    // at (10, 20) with the default anchor and pivot and a scale of 2 gets tx = 10 - 0 + 50 - 100 =
    // -40 and ty = 20 - 0 + 20 - 40 = 0, so its centre stays at (60, 40).
    t.tx = _position.x - anchor.x + pivot.x - t.a * pivot.x - t.c * pivot.y;
    t.ty = _position.y - anchor.y + pivot.y - t.b * pivot.x - t.d * pivot.y;
    _transformDirty = false;
}

Transform Node::getTransformToStage() const {
    Transform toStage = getTransformToParent();
    // Ancestors multiply from the left, because the node's own transform applies to a point first.
    for (const Node* node = _parent; node; node = node->_parent) toStage = node->getTransformToParent() * toStage;
    return toStage;
}

Vec2 Node::convertToNodeSpace(Vec2 stagePoint) const {
    return getTransformToStage().inverse().apply(stagePoint);
}

Vec2 Node::convertToStageSpace(Vec2 nodePoint) const {
    return getTransformToStage().apply(nodePoint);
}

bool Node::containsStagePoint(Vec2 stagePoint) const {
    const Transform toStage = getTransformToStage();
    if (toStage.a * toStage.d == toStage.b * toStage.c) return false;  // edge-on or scaled to nothing
    return Rect{{}, _contentSize}.contains(toStage.inverse().apply(stagePoint));
}

// --- Life on the stage ---

void Node::onEnter() {
    if (_running) return;
    // Set before the handlers below run, so that a child they add enters through `addChild`; the
    // loop's older copy does not contain it.
    _running = true;
    scheduler().resume(this);
    if (_hasActions) actions().resume(this);
    for (const auto& child : getChildren()) {
        // An earlier child's `onEnter` may have taken this node off the stage, or moved or already
        // started the child.
        if (_running && child->_parent == this && !child->_running) child->onEnter();
    }
}

void Node::onExit() {
    if (!_running) return;
    _running = false;
    scheduler().pause(this);
    if (_hasActions) actions().pause(this);
    // The node's claims on touches vanish silently: `onTouchCancelled` is not called.
    Director::getInstance()->getTouchDispatcher().forget(this);
    for (const auto& child : getChildren()) {
        if (child->_parent == this && child->_running) child->onExit();
    }
}

// --- Actions ---

Action* Node::runAction(Action* action, int tag) {
    if (!action) {
        LOG_ERROR("runAction: no action");
        return nullptr;
    }
    // One that already runs can't serve twice.
    if (action->getTarget()) action = action->clone();
    if (tag != -1) action->setTag(tag);
    // Spares nodes that never ran an action the calls to the manager.
    _hasActions = true;
    actions().add(action, this, !_running);
    // This may be the clone, so callers who want to keep hold of the running action need this
    // pointer, not the one they passed.
    return action;
}

void Node::stopActionByTag(int tag) {
    if (_hasActions) actions().removeByTag(tag, this);
}

void Node::stopAllActions() {
    if (_hasActions) actions().removeAll(this);
}

Action* Node::findAction(int tag) const {
    return _hasActions ? actions().find(tag, this) : nullptr;
}

int Node::getRunningActionsCount() const {
    return _hasActions ? actions().getCount(this) : 0;
}

// --- Timers ---

void Node::schedule(std::string_view key, float interval, Scheduler::Callback callback) {
    schedule(key, TimerOptions{.interval = interval}, std::move(callback));
}

void Node::schedule(std::string_view key, const TimerOptions& options, Scheduler::Callback callback) {
    scheduler().schedule(this, key, options, std::move(callback));
    // A timer set while the node is off the stage waits until `onEnter` resumes it.
    if (!_running) scheduler().pause(this);
}

void Node::scheduleOnce(std::string_view key, float delay, Scheduler::Callback callback) {
    schedule(key, TimerOptions{.interval = delay, .repeat = 0}, std::move(callback));
}

void Node::unschedule(std::string_view key) {
    scheduler().unschedule(this, key);
}

bool Node::isScheduled(std::string_view key) const {
    return scheduler().isScheduled(this, key);
}

void Node::scheduleUpdate(int priority) {
    scheduler().scheduleUpdate(this, priority, [this](float dt) { update(dt); });
    if (!_running) scheduler().pause(this);
}

void Node::unscheduleUpdate() {
    scheduler().unscheduleUpdate(this);
}

void Node::unscheduleAll() {
    scheduler().unscheduleAll(this);
}

// --- Drawing ---

void Node::visit(Renderer& renderer, const Transform& parentToStage) {
    if (!_visible) return;
    const Transform toStage = parentToStage * getTransformToParent();
    // The copy keeps the iterator valid if drawing changes the children. They are sorted by z, so
    // the first loop stops at the first z that is not negative, and the last one carries on from
    // there.
    const ChildList children = _children;
    auto child = children.begin();
    for (; child != children.end() && (*child)->_zOrder < 0; ++child) (*child)->visit(renderer, toStage);
    draw(renderer, toStage);
    for (; child != children.end(); ++child) (*child)->visit(renderer, toStage);
}

}  // namespace engine
