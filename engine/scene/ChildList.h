#pragma once

#include <cstddef>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

class Node;

// The children of a node at one moment. Copies share their memory until one of them is edited, so a walk over the
// list costs no allocation and does not notice what happens to the node meanwhile.
class ChildList {
public:
    using Nodes = std::vector<RefPtr<Node>>;

    size_t size() const { return nodes().size(); }
    bool empty() const { return nodes().empty(); }
    auto begin() const { return nodes().begin(); }
    auto end() const { return nodes().end(); }
    auto rbegin() const { return nodes().rbegin(); }
    auto rend() const { return nodes().rend(); }
    const RefPtr<Node>& operator[](size_t index) const { return nodes()[index]; }
    const RefPtr<Node>& at(size_t index) const { return nodes().at(index); }
    const RefPtr<Node>& front() const { return nodes().front(); }
    const RefPtr<Node>& back() const { return nodes().back(); }

    // The nodes for their owner to change; while others still walk the list, it is copied first.
    Nodes& edit();

private:
    struct Shared : Ref {
        Nodes nodes;
    };

    const Nodes& nodes() const { return _shared ? _shared->nodes : NONE; }

    static const Nodes NONE;
    RefPtr<Shared> _shared;
};

}  // namespace engine
