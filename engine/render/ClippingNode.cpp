/*
 * Limits the drawing of a node and its children, either to the pixels of a stencil node or to the
 * node's own rectangle. The stencil is entered, left and drawn through the overrides here, and
 * `isClippedAway` tells whether a point falls outside.
 */
#include "engine/render/ClippingNode.h"

#include "engine/render/Renderer.h"

namespace engine {

ClippingNode* ClippingNode::create(Node* stencil) {
    auto* node = make<ClippingNode>();
    node->setStencil(stencil);
    return node;
}

void ClippingNode::setStencil(Node* stencil) {
    // Keeps the old stencil alive until its `onExit` has run.
    const RefPtr<Node> old = _stencil;
    _stencil = stencil;
    // Before the node runs there is nobody to notify; `onEnter` catches up on it.
    if (!isRunning() || old.get() == stencil) return;
    if (old) old->onExit();
    if (stencil) stencil->onEnter();
}

void ClippingNode::onEnter() {
    Node::onEnter();
    if (_stencil) _stencil->onEnter();
}

void ClippingNode::onExit() {
    if (_stencil) _stencil->onExit();
    Node::onExit();
}

bool ClippingNode::isClippedAway(Vec2 stagePoint) const {
    // Shapes have no size of their own and cut by their pixels alone.
    if (!_stencil || _inverted || _stencil->getContentSize() == Size()) return false;
    // Tests the stencil's box, not its pixels, so its transparent parts still count as inside.
    return !_stencil->getBoundingBox().contains(convertToNodeSpace(stagePoint));
}

void ClippingNode::visit(Renderer& renderer, const Transform& parentToStage) {
    if (!isVisible()) return;
    if (!_stencil) {
        Node::visit(renderer, parentToStage);
        return;
    }
    // The order matters: first the stencil's shape, then the content it limits, then the end.
    renderer.beginStencil(_alphaThreshold, _inverted);
    // The stencil lives in this node's space and so needs its transform included.
    _stencil->visit(renderer, parentToStage * getTransformToParent());
    renderer.beginStencilled();
    Node::visit(renderer, parentToStage);
    renderer.endStencil();
}

ClippingRect* ClippingRect::create(Size size) {
    auto* node = make<ClippingRect>();
    node->setContentSize(size);
    return node;
}

bool ClippingRect::isClippedAway(Vec2 stagePoint) const {
    return !containsStagePoint(stagePoint);
}

void ClippingRect::visit(Renderer& renderer, const Transform& parentToStage) {
    // Returns before the push, so that each `pushClip` keeps its `popClip`.
    if (!isVisible()) return;
    const Transform toStage = parentToStage * getTransformToParent();
    renderer.pushClip(toStage.apply(Rect{{}, getContentSize()}));
    Node::visit(renderer, parentToStage);
    renderer.popClip();
}

}  // namespace engine
