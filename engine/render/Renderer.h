#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/base/Types.h"
#include "engine/render/Texture.h"

namespace engine {

class Shader;

// A corner to draw: stage points, picture coordinates from 0 to 1 (v downwards), straight-alpha colour.
struct Vertex {
    float x, y;
    float u, v;
    Color4B color;
};

// How many corners one shape or draw call may have: 16-bit indices reach no further.
inline constexpr size_t MAXIMUM_VERTICES = 65536;

// Gathers what the nodes draw into as few draw calls as possible. Nodes see it in `draw` only.
class Renderer {
public:
    Renderer();
    ~Renderer();

    // Corners come as lower-left, lower-right, upper-left, upper-right. A null texture is plain white, a null shader
    // the plain one.
    void drawQuad(Texture* texture, const Vertex (&corners)[4], Blend blend = Blend::Alpha, Shader* shader = nullptr);
    void drawTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                       Blend blend = Blend::Alpha, Shader* shader = nullptr);

    // Clip rectangles, in stage points, cut each other.
    void pushClip(Rect rect);
    void popClip();

    // A stencil is drawn between the first two of these calls, what it cuts between the last two. Stencils nest.
    void beginStencil(float alphaThreshold, bool inverted);
    void beginStencilled();
    void endStencil();

    // Draws into the texture instead of the screen, until popped. `area` are the stage points that it shows.
    void pushTarget(Texture* target, Rect area);
    void popTarget();
    void clear(Color4B color);

    void beginFrame();
    void endFrame();
    // Reads back what the screen shows.
    Image readScreen();
    // Reads back what was drawn into a texture, with straight alpha.
    Image readTarget(Texture* target);

    // How many draw calls the last whole frame took.
    int getDrawCalls() const;

    // Makes textures, shaders and buffers anew after a lost context.
    void restore();

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine
