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
    // Draws any simple polygon, convex or not.
    void drawPolygon(std::span<const Vec2> points, Color4B fill, float borderWidth = 0, Color4B border = {});

    void draw(Renderer& renderer, const Transform& toStage) override;

private:
    // Draws a band along a closed outline, between two distances outwards from it.
    void addBand(std::span<const Vec2> outline, float inner, Color4B innerColor, float outer, Color4B outerColor);
    uint16_t addVertex(Vec2 point, Color4B color);
    void addTriangle(uint16_t a, uint16_t b, uint16_t c);

    std::vector<Vertex> _vertices;
    std::vector<uint16_t> _indices;
    std::vector<Vertex> _placed;
};

}  // namespace engine
