/*
 * Measures nodes and places them by their drawn size, that is, width and height times scale. The
 * two stacking functions first add up the room, then make the holder and put the nodes in it, so a
 * node has to get its scale before it is handed over.
 */
#include "toolkit/Layout.h"

#include <algorithm>

#include "engine/base/Director.h"

namespace game {

Rect getStageRect(const Node* node) {
    return node->getTransformToStage().apply(Rect{{}, node->getContentSize()});
}

ColorLayer* coverScreen(Node* parent, int opacity, int zOrder) {
    const Director* director = Director::getInstance();
    ColorLayer* cover = ColorLayer::create({BLACK, static_cast<uint8_t>(opacity)}, director->getVisibleSize());
    cover->setPosition(director->getVisibleOrigin());
    parent->addChild(cover, zOrder);
    return cover;
}

// No node may be null, as each is measured. Widths 40 at scale 0.5 and 30 with a gap of 4 give 20
// + 4 + 30 = 54; the second stands at x = 24.
Node* sideBySide(const std::vector<Node*>& nodes, float gap) {
    Size size;
    for (const Node* node : nodes) {
        size.width += (node == nodes.front() ? 0 : gap) + node->getWidth() * node->getScaleX();
        size.height = std::max(size.height, node->getHeight() * node->getScaleY());
    }
    Node* row = Node::create();
    row->setContentSize(size);
    float x = 0;
    for (Node* node : nodes) {
        addAt(row, node, {x, size.height / 2}, ANCHOR_LEFT);
        x += node->getWidth() * node->getScaleX() + gap;
    }
    return row;
}

Node* oneBelowAnother(const std::vector<Node*>& nodes, float gap) {
    Size size;
    for (const Node* node : nodes) {
        size.width = std::max(size.width, node->getWidth() * node->getScaleX());
        size.height += (node == nodes.front() ? 0 : gap) + node->getHeight() * node->getScaleY();
    }
    Node* column = Node::create();
    column->setContentSize(size);
    // Points count upwards, so the first node hangs from the top edge.
    float y = size.height;
    for (Node* node : nodes) {
        addAt(column, node, {0, y}, ANCHOR_TOP_LEFT);
        y -= node->getHeight() * node->getScaleY() + gap;
    }
    return column;
}

void fitWidth(Node* node, float width) {
    // Replaces whatever scale was set before: 120 in a room of 90 gives 0.75, 80 gives 1.
    node->setScale(node->getWidth() > width ? width / node->getWidth() : 1);
}

}  // namespace game
