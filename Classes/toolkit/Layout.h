#pragma once

#include <vector>

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

// The anchors: which part of a node is put somewhere.
inline constexpr Vec2 ANCHOR_CENTER{0.5f, 0.5f};
inline constexpr Vec2 ANCHOR_LEFT{0, 0.5f};
inline constexpr Vec2 ANCHOR_RIGHT{1, 0.5f};
inline constexpr Vec2 ANCHOR_TOP{0.5f, 1};
inline constexpr Vec2 ANCHOR_BOTTOM{0.5f, 0};
inline constexpr Vec2 ANCHOR_TOP_LEFT{0, 1};
inline constexpr Vec2 ANCHOR_TOP_RIGHT{1, 1};
inline constexpr Vec2 ANCHOR_BOTTOM_LEFT{0, 0};
inline constexpr Vec2 ANCHOR_BOTTOM_RIGHT{1, 0};

// The middle of a node's own rectangle, where a child in its middle goes.
inline Vec2 centreOf(const Node* node) {
    return {node->getWidth() / 2, node->getHeight() / 2};
}
inline Vec2 centreOf(const Rect& rect) {
    return {rect.midX(), rect.midY()};
}

// Where a node is seen on the stage.
Rect getStageRect(const Node* node);

// Adds a node at a point of its parent and returns it. Null, such as a picture that is missing, stays away.
template <class T>
T* addAt(Node* parent, T* node, Vec2 position, Vec2 anchor = ANCHOR_CENTER, int zOrder = 0) {
    if (!node) return nullptr;
    node->setAnchorPoint(anchor);
    node->setPosition(position);
    parent->addChild(node, zOrder);
    return node;
}

// A black layer over the part of the stage that the screen shows; its children count from the lower-left corner there.
ColorLayer* coverScreen(Node* parent, int opacity = 0, int zOrder = 0);
// A node that holds the others side by side and is just as large as they need.
Node* sideBySide(const std::vector<Node*>& nodes, float gap);
// A node that holds the others from top to bottom, flush left.
Node* oneBelowAnother(const std::vector<Node*>& nodes, float gap);
// Draws a node smaller when it would be wider than its room.
void fitWidth(Node* node, float width);

}  // namespace game
