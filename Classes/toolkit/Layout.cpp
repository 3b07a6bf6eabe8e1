#include "toolkit/Layout.h"

#include <algorithm>

namespace game {

void layOutRow(const Node* parent, const std::vector<Node*>& nodes, float gap) {
    float width = gap * static_cast<float>(nodes.size() - 1);
    for (const Node* node : nodes) width += node->getWidth() * node->getScale();
    float x = (parent->getWidth() - width) / 2;
    for (Node* node : nodes) {
        node->setAnchorPoint(ANCHOR_LEFT);
        node->setPosition(x, parent->getHeight() / 2);
        x += node->getWidth() * node->getScale() + gap;
    }
}

void fitWidth(Node* node, float width) {
    node->setScale(node->getWidth() > width ? width / node->getWidth() : 1);
}

}  // namespace game
