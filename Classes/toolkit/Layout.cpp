#include "toolkit/Layout.h"

#include <algorithm>

namespace game {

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

void fitWidth(Node* node, float width) {
    node->setScale(node->getWidth() > width ? width / node->getWidth() : 1);
}

}  // namespace game
