/*
 * Hands fingers and keys to the nodes that listen for them, front-most first. When a finger goes
 * down, the listeners on the stage are collected and offered the touch; those that accept are its
 * claimers, and its moves and its end go to them alone. The held touches with their claimers are
 * the state that links these calls. Handlers may remove nodes, take touches over or end them, so
 * the code walks copies and looks a touch up again rather than trust a pointer into the list. A
 * node that leaves the stage is struck out by `forget`.
 */
#include "engine/scene/TouchDispatcher.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Director.h"
#include "engine/scene/Layer.h"

namespace engine {
namespace {

using Nodes = std::vector<RefPtr<Node>>;

bool isBelow(const Node* node, const Node* ancestor) {
    // Starts at the parent, so a node is not below itself.
    for (const Node* parent = node->getParent(); parent; parent = parent->getParent()) {
        if (parent == ancestor) return true;
    }
    return false;
}

// Front-most first: the reverse of the drawing order.
template <class Visitor>
void walkFromFront(Node* node, const Visitor& visitor) {
    if (!visitor.enters(node)) return;
    const ChildList children = node->getChildren();
    auto child = children.rbegin();
    // One iterator serves both loops: children with z of 0 or more, then the node itself, then
    // those drawn under it. A node that clips its children away is still taken itself.
    if (visitor.entersChildren(node)) {
        for (; child != children.rend() && (*child)->getZOrder() >= 0; ++child) walkFromFront(child->get(), visitor);
    }
    visitor.take(node);
    if (visitor.entersChildren(node)) {
        for (; child != children.rend(); ++child) walkFromFront(child->get(), visitor);
    }
}

template <class Visitor>
void walkStageFromFront(const Visitor& visitor) {
    const Director* director = Director::getInstance();
    // Comes before the scene, so its nodes can swallow a touch first.
    if (Node* node = director->getNotificationNode()) walkFromFront(node, visitor);
    if (Node* scene = director->getRunningScene()) walkFromFront(scene, visitor);
}

struct TouchListeners {
    Nodes& found;
    Vec2 location;

    bool enters(const Node* node) const { return node->isVisible(); }
    bool entersChildren(const Node* node) const { return !node->isClippedAway(location); }
    void take(Node* node) const {
        if (node->isRunning() && node->isTouchEnabled()) found.emplace_back(node);
    }
};

struct KeyListeners {
    Nodes& found;

    // Unlike touches, keys also reach nodes that are hidden or clipped away.
    bool enters(const Node*) const { return true; }
    bool entersChildren(const Node*) const { return true; }
    void take(Node* node) const {
        if (node->isRunning() && node->isKeyEnabled()) found.emplace_back(node);
    }
};

// Asked again just before the call: listeners in front may have changed the stage.
bool canBeTouched(const Node* node, Vec2 location) {
    if (!node->isRunning() || !node->isTouchEnabled() || !node->isVisible()) return false;
    for (const Node* parent = node->getParent(); parent; parent = parent->getParent()) {
        if (!parent->isVisible() || parent->isClippedAway(location)) return false;
    }
    return node->isTouchable(location);
}

}  // namespace

struct TouchDispatcher::State {
    struct Held {
        RefPtr<Touch> touch;
        Nodes claimers;  // front-most first
    };

    // Pointers into this vector may go stale when a touch begins or ends, which a handler can
    // cause.
    std::vector<Held> held;
    Nodes spare;  // keeps its room, so that a finger that moves allocates nothing
    std::function<void(Vec2)> watcher;

    Held* find(int id) {
        const auto match =
            std::find_if(held.begin(), held.end(), [id](const Held& h) { return h.touch->getId() == id; });
        return match == held.end() ? nullptr : &*match;
    }

    Held* find(const Touch* touch) {
        const auto match = std::find_if(held.begin(), held.end(), [touch](const Held& h) { return h.touch == touch; });
        return match == held.end() ? nullptr : &*match;
    }

    bool isHolding(const Node* node) const {
        return std::any_of(held.begin(), held.end(), [node](const Held& h) {
            return std::find(h.claimers.begin(), h.claimers.end(), node) != h.claimers.end();
        });
    }

    // False once the node has lost the touch or left the stage.
    bool isClaimedBy(const Touch* touch, const Node* node) {
        const Held* h = find(touch);
        return h && std::find(h->claimers.begin(), h->claimers.end(), node) != h->claimers.end();
    }

    void drop(const Touch* touch, const Node* node) {
        if (Held* h = find(touch)) std::erase(h->claimers, node);
    }

    void cancel(Touch* touch, Node* node) {
        // Dropped before the call, so that whatever the handler sets off no longer finds this
        // claim and can't cancel it twice.
        drop(touch, node);
        node->onTouchCancelled(touch);
    }

    // Tells all claimers, some of whom may go while it does so.
    void tell(Touch* touch, void (Node::*handler)(Touch*)) {
        const Held* h = find(touch);
        if (!h) return;
        // Borrows the spare list for its room. If a handler leads to another `tell`, that one
        // finds an empty list here and fills its own.
        Nodes told = std::exchange(spare, {});
        // The copy also keeps the nodes alive while their claims are erased.
        told = h->claimers;
        for (const auto& node : told) {
            // An earlier handler in this round may have cost the node its claim.
            if (!isClaimedBy(touch, node)) continue;
            if (node->isTouchEnabled()) {
                (node->*handler)(touch);
            } else {
                cancel(touch, node);
            }
        }
        told.clear();
        spare = std::move(told);
    }

    // Like `tell`, for the last time.
    void finish(Touch* touch, void (Node::*handler)(Touch*)) {
        // The callers pass a touch that `held` owns, and its entry is erased below.
        const RefPtr<Touch> kept = touch;
        tell(touch, handler);
        std::erase_if(held, [touch](const Held& h) { return h.touch == touch; });
    }
};

TouchDispatcher::TouchDispatcher() : _state(std::make_unique<State>()) {}
TouchDispatcher::~TouchDispatcher() = default;

void TouchDispatcher::touchBegan(int id, Vec2 location) {
    // If the id is still held, its old touch is cancelled first; otherwise a search by id could
    // find the wrong one.
    touchCancelled(id);
    // A copy is called, because the watcher may replace itself through `setWatcher` while it runs.
    if (const auto watcher = _state->watcher) watcher(location);

    const RefPtr<Touch> touch = new Touch(id, location);
    touch->release();
    _state->held.push_back({touch, {}});

    Nodes listeners;
    walkStageFromFront(TouchListeners{listeners, location});
    // A bare pointer is enough, since `listeners` keeps the node alive.
    const Node* swallower = nullptr;
    for (const auto& node : listeners) {
        // After a swallow, only sharing ancestors of the swallower are still asked: the list
        // around a button, but not a neighbour behind it.
        if (swallower && !(node->isSharingTouches() && isBelow(swallower, node))) continue;
        if (!canBeTouched(node, location)) continue;

        const bool swallows = node->isSwallowingTouches() && node->getTouchMode() != TouchMode::AllAtOnce;
        if (node->getTouchMode() == TouchMode::OneByOne && _state->isHolding(node)) {
            // It does not hear this finger, but still covers what lies behind.
            if (swallows && !swallower) swallower = node;
            continue;
        }
        // Claimed beforehand, so that the handler itself can take the touch over or leave the stage.
        State::Held* held = _state->find(touch);
        // A handler further in front may have ended this very touch; then the remaining listeners
        // don't hear of it.
        if (!held) return;
        held->claimers.push_back(node);
        if (!node->onTouchBegan(touch)) {
            _state->drop(touch, node);
        } else if (swallows && !swallower) {
            swallower = node;
        }
    }
}

void TouchDispatcher::touchMoved(int id, Vec2 location) {
    const State::Held* held = _state->find(id);
    // A report without movement is dropped, and the touch keeps its last delta.
    if (!held || held->touch->getLocation() == location) return;
    const RefPtr<Touch> touch = held->touch;
    touch->moveTo(location);
    _state->tell(touch, &Node::onTouchMoved);
}

void TouchDispatcher::touchEnded(int id, Vec2 location) {
    const State::Held* held = _state->find(id);
    if (!held) return;
    // Set before the handlers run, so they see the final place. If the finger ends where it last
    // was, the delta becomes zero.
    held->touch->moveTo(location);
    _state->finish(held->touch, &Node::onTouchEnded);
}

void TouchDispatcher::touchCancelled(int id) {
    if (const State::Held* held = _state->find(id)) _state->finish(held->touch, &Node::onTouchCancelled);
}

void TouchDispatcher::keyReleased(int keyCode) {
    Nodes listeners;
    walkStageFromFront(KeyListeners{listeners});
    for (const auto& node : listeners) {
        // Asked again, since an earlier handler may have switched the node off or removed it. Keys
        // are not swallowed; the walk goes on after a listener has heard one.
        if (node->isRunning() && node->isKeyEnabled()) node->onKeyReleased(keyCode);
    }
}

void TouchDispatcher::setWatcher(std::function<void(Vec2)> watcher) {
    _state->watcher = std::move(watcher);
}

bool TouchDispatcher::isHeldBelow(const Touch* touch, const Node* node) const {
    const State::Held* held = _state->find(touch);
    return held && std::any_of(held->claimers.begin(), held->claimers.end(),
                               [node](const auto& claimer) { return isBelow(claimer, node); });
}

void TouchDispatcher::takeOver(Touch* touch, Node* node) {
    const State::Held* held = _state->find(touch);
    if (!held) return;
    // Cancels the claimers below the node and the sharing ones above it; unrelated claimers keep
    // the touch. When a list takes over from its button, the button is cancelled and the list
    // keeps the claim it already has, for none is added here. The walk uses a copy, and the claim
    // is checked again, because cancelling runs handlers.
    for (const auto& claimer : Nodes(held->claimers)) {
        const bool shares = isBelow(claimer, node) || (claimer->isSharingTouches() && isBelow(node, claimer));
        if (shares && _state->isClaimedBy(touch, claimer)) _state->cancel(touch, claimer);
    }
}

void TouchDispatcher::forget(Node* node) {
    // Only the claims go. The touch stays held until its finger ends or is cancelled, and a `tell`
    // under way skips the node.
    for (State::Held& held : _state->held) std::erase(held.claimers, node);
}

}  // namespace engine
