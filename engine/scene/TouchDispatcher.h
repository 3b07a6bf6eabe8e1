#pragma once

#include <functional>
#include <memory>

#include "engine/base/Types.h"

namespace engine {

class Node;
class Touch;

// Hands touches and keys to the nodes, front-most first in drawing order. The window feeds it; so do tests.
class TouchDispatcher {
public:
    TouchDispatcher();
    ~TouchDispatcher();

    // What the window tells of a finger; locations are stage points.
    void touchBegan(int id, Vec2 location);
    void touchMoved(int id, Vec2 location);
    void touchEnded(int id, Vec2 location);
    void touchCancelled(int id);
    void keyReleased(int keyCode);

    // Hears where each touch begins before any node does; an empty function ends it.
    void setWatcher(std::function<void(Vec2)> watcher);

    // Whether a node below this one has claimed the touch.
    bool isHeldBelow(const Touch* touch, const Node* node) const;
    // Leaves the touch to this node alone, out of all that share it: those below and above it get "cancelled".
    void takeOver(Touch* touch, Node* node);

private:
    friend class Node;
    void forget(Node* node);

    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine
