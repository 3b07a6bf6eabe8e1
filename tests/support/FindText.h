#pragma once

#include <string>
#include <string_view>

#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"

namespace engine {

// What a node itself says, in whatever letters; null when it shows no text.
inline const std::string* getShownText(const Node* node) {
    if (const auto* label = dynamic_cast<const Label*>(node)) return &label->getText();
    if (const auto* label = dynamic_cast<const BitmapLabel*>(node)) return &label->getText();
    return nullptr;
}

// Of the texts in sight on a node and below it, the first one that says just that, or else the first that begins so;
// null when there is none.
inline Node* findText(Node* node, std::string_view words) {
    Node* beginning = nullptr;
    const auto find = [&](const auto& self, Node* part) -> Node* {
        if (!part->isVisible()) return nullptr;
        const std::string* shown = getShownText(part);
        if (shown && *shown == words) return part;
        if (!beginning && shown && shown->starts_with(words)) beginning = part;
        for (const auto& child : part->getChildren())
            if (Node* whole = self(self, child)) return whole;
        return nullptr;
    };
    Node* whole = find(find, node);
    return whole ? whole : beginning;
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
