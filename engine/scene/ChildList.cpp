/*
 * Gives a list that is about to change its own vector, copying the nodes if another list shares
 * them.
 */
#include "engine/scene/ChildList.h"

#include "engine/scene/Node.h"

namespace engine {

const ChildList::Nodes ChildList::NONE;

ChildList::Nodes& ChildList::edit() {
    if (!_shared || _shared->getReferenceCount() > 1) {
        auto* own = new Shared();
        own->nodes = nodes();
        _shared = own;
        own->release();
    }
    return _shared->nodes;
}

}  // namespace engine
