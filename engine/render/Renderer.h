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

// Of one shape or draw call: 16-bit indices reach no further.
inline constexpr size_t MAXIMUM_VERTICES = 65536;

// Gathers what the nodes draw into as few draw calls as possible. Nodes see it in `draw` only.
class Renderer {
public:
    Renderer();
    ~Renderer();

    // Lower-left, lower-right, upper-left, upper-right. A null texture is plain white, a null shader the plain one.
    void drawQuad(Texture* texture, const Vertex (&corners)[4], Blend blend = Blend::Alpha, Shader* shader = nullptr);
    void drawTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                       Blend blend = Blend::Alpha, Shader* shader = nullptr);

    // Clip rectangles, in stage points, cut each other.
    void pushClip(Rect rect);
    void popClip();

    // Between the first two calls the stencil is drawn, between the last two what it cuts. They nest.
    void beginStencil(float alphaThreshold, bool inverted);
    void beginStencilled();
    void endStencil();

    // Draws into the texture instead of the screen, until popped. `area` are the stage points that it shows.
    void pushTarget(Texture* target, Rect area);
    void popTarget();
    void clear(Color4B color);

    void beginFrame();
    void endFrame();
    // What the screen shows, read back.
    Image readScreen();
    // What was drawn into a texture, with straight alpha.
    Image readTarget(Texture* target);

    // Of the last whole frame.
    int getDrawCalls() const;

    // After a lost context: makes textures, shaders and buffers anew.
    void restore();

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine
