#pragma once

#include "engine/scene/Node.h"

namespace engine {

// Shows its children only where the stencil is drawn (or, inverted, is not). A label can be the stencil.
class ClippingNode : public Node {
public:
    static ClippingNode* create(Node* stencil);

    void setStencil(Node* stencil);
    // Pixels of the stencil up to this alpha (0 to 1) count as not drawn.
    void setAlphaThreshold(float threshold) { _alphaThreshold = threshold; }
    void setInverted(bool inverted) { _inverted = inverted; }

    void onEnter() override;
    void onExit() override;
    // Touches are cut away outside the stencil's rectangle, whatever its shape.
    bool isClippedAway(Vec2 stagePoint) const override;
    void visit(Renderer& renderer, const Transform& parentToStage) override;

private:
    RefPtr<Node> _stencil;
    float _alphaThreshold = 0;
    bool _inverted = false;
};

// Shows its children only inside its own rectangle.
class ClippingRect : public Node {
public:
    static ClippingRect* create(Size size);

    bool isClippedAway(Vec2 stagePoint) const override;
    void visit(Renderer& renderer, const Transform& parentToStage) override;
};

}  // namespace engine
