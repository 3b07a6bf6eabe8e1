#pragma once

#include <memory>

#include "engine/base/Types.h"

namespace engine {

// Hands touches and keys to the nodes, front-most first in drawing order. The window feeds it; so do tests.
class TouchDispatcher {
public:
    TouchDispatcher();
    ~TouchDispatcher();

    // Stage points.
    void touchBegan(int id, Vec2 location);
    void touchMoved(int id, Vec2 location);
    void touchEnded(int id, Vec2 location);
    void touchCancelled(int id);
    void keyReleased(int keyCode);

    void setEnabled(bool enabled);

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine
