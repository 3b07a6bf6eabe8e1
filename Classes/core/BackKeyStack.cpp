#include "core/BackKeyStack.h"

#include <algorithm>

namespace game {

BackKeyStack& backKeyStack() {
    static auto* instance = new BackKeyStack();
    return *instance;
}

void BackKeyStack::add(Ref* node) {
    if (node) _nodes.insert(_nodes.begin(), node);
}

void BackKeyStack::remove(Ref* node) {
    const auto found = std::find(_nodes.begin(), _nodes.end(), node);
    if (!node || found == _nodes.end()) return;
    // The stack may hold the last reference, and the node's end may change the stack.
    const RefPtr<Ref> removed = *found;
    _nodes.erase(found);
}

}  // namespace game
