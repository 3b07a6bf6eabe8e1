#pragma once

#include <string_view>

#include "engine/text/Label.h"

namespace engine {

// The first text in sight that begins so, on a node or below it; null when there is none.
inline Label* findText(Node* node, std::string_view words) {
    if (!node->isVisible()) return nullptr;
    auto* label = dynamic_cast<Label*>(node);
    if (label && label->getText().starts_with(words)) return label;
    for (const auto& child : node->getChildren())
        if (Label* found = findText(child, words)) return found;
    return nullptr;
}

// The first node of a class below another one, at any depth; null when there is none.
template <class T>
T* findBelow(const Node* node) {
    for (const auto& child : node->getChildren()) {
        if (auto* match = dynamic_cast<T*>(child.get())) return match;
        if (T* found = findBelow<T>(child)) return found;
    }
    return nullptr;
}

}  // namespace engine
