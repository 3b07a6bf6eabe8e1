#pragma once

#include <span>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

// Filled and outlined shapes with smooth edges, in the node's points.
class DrawNode : public Node {
public:
    static DrawNode* create();

    void drawDot(Vec2 centre, float radius, Color4B color);
    void drawLine(Vec2 from, Vec2 to, float width, Color4B color);
    void drawRect(Rect rect, Color4B fill, float borderWidth = 0, Color4B border = {});
    // Any simple polygon, convex or not.
    void drawPolygon(std::span<const Vec2> points, Color4B fill, float borderWidth = 0, Color4B border = {});
    void clear();

    void draw(Renderer& renderer, const Transform& toStage) override;

private:
    // A band along the closed outline, between two distances outwards from it.
    void addBand(std::span<const Vec2> outline, float inner, Color4B innerColor, float outer, Color4B outerColor);
    uint16_t addVertex(Vec2 point, Color4B color);
    void addTriangle(uint16_t a, uint16_t b, uint16_t c);

    std::vector<Vertex> _vertices;
    std::vector<uint16_t> _indices;
    std::vector<Vertex> _placed;
};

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
    // As far as the stencil's rectangle goes.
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
