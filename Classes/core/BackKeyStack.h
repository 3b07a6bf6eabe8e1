#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "lib/Game.h"

namespace game {

// What the device's back key acts on: the node that came last.
class BackKeyStack {
public:
    void add(Ref* node);
    void remove(Ref* node);
    void clear() { _nodes.clear(); }
    // The newest first.
    const std::vector<RefPtr<Ref>>& getAll() const { return _nodes; }
    Ref* getTop() const { return _nodes.empty() ? nullptr : _nodes.front().get(); }

private:
    std::vector<RefPtr<Ref>> _nodes;
};

BackKeyStack& backKeyStack();

}  // namespace game
