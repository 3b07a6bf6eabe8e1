#include "engine/render/Renderer.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <cassert>

#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/ShaderImpl.h"
#include "engine/render/TextureImpl.h"

namespace engine {

namespace {

constexpr int MAXIMUM_PICTURES = 8;
// Of a batch: 16-bit indices reach no further.
constexpr size_t MAXIMUM_VERTICES = 65536;
constexpr int STENCIL_LEVELS = 8;
constexpr float PLAIN_COLOR = -1;

// A corner as the graphics unit gets it: premultiplied, with the number of its picture within the batch.
struct PlacedVertex {
    float x, y;
    float u, v;
    Color4B color;
    float picture;
};

// The area of the stage that a framebuffer shows.
struct View {
    Rect area;
    int width = 0;
    int height = 0;
    unsigned int framebuffer = 0;
    // A texture's first row is its uppermost, the screen's the lowest.
    bool isFlipped = false;
    // Clips and stencils of outer views do not count here.
    size_t firstClip = 0;
    size_t firstStencil = 0;
};

struct Program {
    GLuint id = 0;
    GLint view = -1;
    GLint threshold = -1;
};

// Each further picture costs one more look-up a pixel on software renderers and old phones, so the smallest program
// that serves a batch draws it.
struct ProgramKind {
    int pictures;
    bool drawsPlainColor;
    bool tints;
};
constexpr std::array<ProgramKind, 7> PROGRAM_KINDS{{{0, true, true},
                                                    {1, false, false},
                                                    {1, false, true},
                                                    {1, true, true},
                                                    {2, true, true},
                                                    {4, true, true},
                                                    {MAXIMUM_PICTURES, true, true}}};

std::string makeFragmentShader(ProgramKind kind, bool isStencil) {
    std::string text =
        "varying vec4 v_color;\nvarying vec2 v_texCoord;\nvarying float v_picture;\nuniform float u_threshold;\n";
    for (int i = 0; i < kind.pictures; ++i) text += "uniform sampler2D u_picture" + std::to_string(i) + ";\n";
    text += "void main() {\n    vec4 pixel = vec4(1.0);\n";
    for (int i = 0; i < kind.pictures; ++i) {
        const std::string number = std::to_string(i);
        if (i + 1 < kind.pictures) text += "    if (v_picture < " + number + ".5) ";
        text += "pixel = texture2D(u_picture" + number + ", v_texCoord);\n";
        if (i + 1 < kind.pictures) text += "    else\n";
    }
    if (kind.pictures > 0 && kind.drawsPlainColor) text += "    if (v_picture < -0.5) pixel = vec4(1.0);\n";
    if (kind.tints) text += "    pixel *= v_color;\n";
    if (isStencil) text += "    if (pixel.a <= u_threshold) discard;\n";
    return text + "    gl_FragColor = pixel;\n}\n";
}

// `a` times `b` / 255, rounded.
uint8_t multiply(unsigned a, unsigned b) {
    const unsigned product = a * b + 128;
    return static_cast<uint8_t>((product + (product >> 8)) >> 8);
}

Rect intersect(const Rect& a, const Rect& b) {
    const float left = std::max(a.minX(), b.minX());
    const float bottom = std::max(a.minY(), b.minY());
    return {left, bottom, std::max(std::min(a.maxX(), b.maxX()) - left, 0.0f),
            std::max(std::min(a.maxY(), b.maxY()) - bottom, 0.0f)};
}

struct Bounds {
    float left, bottom, right, top;

    explicit Bounds(std::span<const Vertex> vertices)
        : left(vertices[0].x), bottom(vertices[0].y), right(left), top(bottom) {
        for (const Vertex& vertex : vertices.subspan(1)) {
            left = std::min(left, vertex.x);
            right = std::max(right, vertex.x);
            bottom = std::min(bottom, vertex.y);
            top = std::max(top, vertex.y);
        }
    }
    bool isOutside(const Rect& rect) const {
        return left >= rect.maxX() || right <= rect.minX() || bottom >= rect.maxY() || top <= rect.minY();
    }
    bool isInside(const Rect& rect) const {
        return left >= rect.minX() && right <= rect.maxX() && bottom >= rect.minY() && top <= rect.maxY();
    }
    float getArea() const { return (right - left) * (top - bottom); }
};

// Upright, in one colour: such a quad can be cut without the graphics unit's help.
bool canBeCut(const Vertex (&q)[4]) {
    return q[0].x == q[2].x && q[1].x == q[3].x && q[0].y == q[1].y && q[2].y == q[3].y && q[0].color == q[1].color &&
           q[0].color == q[2].color && q[0].color == q[3].color && q[0].x != q[1].x && q[0].y != q[2].y;
}

bool isWhole(float number) {
    // Adding this much leaves no room for a fraction.
    constexpr float NO_FRACTION = 3 << 22;
    constexpr float NEARLY = 0.01f;
    return std::abs(number - ((number + NO_FRACTION) - NO_FRACTION)) < NEARLY;
}

// Whether each pixel of the picture falls on one of the target's, be it mirrored or turned by a right angle.
bool fitsPixels(const Vertex (&quad)[4], const Texture& texture, const View& view) {
    const Vec2 scale{static_cast<float>(view.width) / view.area.size.width,
                     static_cast<float>(view.height) / view.area.size.height};
    const Vec2 picture{static_cast<float>(texture.getPixelsWide()), static_cast<float>(texture.getPixelsHigh())};
    const auto isSide = [&](const Vertex& from, const Vertex& to) {
        constexpr float NEARLY = 0.01f;
        const float x = std::abs(to.x - from.x) * scale.x;
        const float y = std::abs(to.y - from.y) * scale.y;
        const float u = std::abs(to.u - from.u) * picture.x;
        const float v = std::abs(to.v - from.v) * picture.y;
        return std::min(x, y) < NEARLY && std::min(u, v) < NEARLY && std::abs(x + y - u - v) < NEARLY;
    };
    const Vertex& corner = quad[0];
    return isSide(corner, quad[1]) && isSide(corner, quad[2]) && isWhole((corner.x - view.area.minX()) * scale.x) &&
           isWhole((corner.y - view.area.minY()) * scale.y) && isWhole(corner.u * picture.x) &&
           isWhole(corner.v * picture.y);
}

void cut(Vertex (&quad)[4], const Rect& clip) {
    const Vertex whole[4] = {quad[0], quad[1], quad[2], quad[3]};
    for (Vertex& corner : quad) {
        corner.x = std::clamp(corner.x, clip.minX(), clip.maxX());
        corner.y = std::clamp(corner.y, clip.minY(), clip.maxY());
        const float right = (corner.x - whole[0].x) / (whole[1].x - whole[0].x);
        const float up = (corner.y - whole[0].y) / (whole[2].y - whole[0].y);
        corner.u = whole[0].u + (whole[1].u - whole[0].u) * right + (whole[2].u - whole[0].u) * up;
        corner.v = whole[0].v + (whole[1].v - whole[0].v) * right + (whole[2].v - whole[0].v) * up;
    }
}

// Adding light is covering without opacity of one's own, so both share a batch.
PlacedVertex place(const Vertex& vertex, float picture, Blend blend) {
    Color4B color = vertex.color;
    if (color.a != 255) {
        color.r = multiply(color.r, color.a);
        color.g = multiply(color.g, color.a);
        color.b = multiply(color.b, color.a);
    }
    if (blend == Blend::Additive) color.a = 0;
    return {vertex.x, vertex.y, vertex.u, vertex.v, color, picture};
}

// A stencil that is being drawn, or that cuts what is drawn. Each level has its own bit of the stencil buffer.
struct StencilLevel {
    float threshold;
    bool isInverted;
    bool isBeingDrawn;
};

}  // namespace

struct Renderer::State {
    // --- What the graphics unit holds ---
    int context = 0;
    std::array<Program, PROGRAM_KINDS.size()> programs;
    std::array<Program, PROGRAM_KINDS.size()> stencilPrograms;
    GLuint vertexBuffer = 0;
    GLuint indexBuffer = 0;
    RefPtr<Texture> white;

    // --- The batch that is being gathered ---
    std::vector<PlacedVertex> vertices;
    std::vector<uint16_t> indices;
    std::array<RefPtr<Texture>, MAXIMUM_PICTURES> pictures;
    int pictureCount = 0;
    bool hasPlainColor = false;
    bool fitsPixels = true;
    bool isTinted = false;
    Blend blend = Blend::Alpha;
    RefPtr<Shader> shader;
    // What the graphics unit itself must clip to; an empty one is no clip.
    Rect scissor;
    // In stage points; what lies twice counts twice.
    float area = 0;

    // --- Where it goes ---
    View view;
    std::vector<View> outerViews;
    std::vector<Rect> clips;
    std::vector<StencilLevel> stencils;

    int drawCalls = 0;
    int quads = 0;
    int lastDrawCalls = 0;
    int lastQuads = 0;

    // False without a graphics context. Makes what a new one lacks.
    bool prepare() {
        if (context != getContextNumber()) {
            context = getContextNumber();
            if (context) makePrograms();
        }
        return context != 0;
    }
    void makePrograms();

    const Rect& getClip() const { return clips.size() > view.firstClip ? clips.back() : view.area; }
    void applyView() const;
    void applyScissor(const Rect& clip) const;
    void applyStencil() const;
    void applyBlend() const;
    void applyProgram();

    // Makes sure that the next corners may join the batch, and gives the number of their picture in it.
    float join(Texture* texture, size_t corners, Blend newBlend, Shader* newShader, const Rect& newScissor,
               float newArea);
    float addPicture(Texture* texture, float newArea);
    void flush();
};

void Renderer::State::makePrograms() {
    for (const bool isStencil : {false, true}) {
        for (size_t i = 0; i < PROGRAM_KINDS.size(); ++i) {
            const std::string shader = makeFragmentShader(PROGRAM_KINDS[i], isStencil);
            Program& program = (isStencil ? stencilPrograms : programs)[i];
            program.id = buildProgram("of the renderer", shader.c_str());
            program.view = glGetUniformLocation(program.id, "u_view");
            program.threshold = glGetUniformLocation(program.id, "u_threshold");
            glUseProgram(program.id);
            for (int unit = 0; unit < PROGRAM_KINDS[i].pictures; ++unit)
                glUniform1i(glGetUniformLocation(program.id, ("u_picture" + std::to_string(unit)).c_str()), unit);
        }
    }
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
}

void Renderer::State::applyView() const {
    glBindFramebuffer(GL_FRAMEBUFFER, view.framebuffer);
    glViewport(0, 0, view.width, view.height);
}

void Renderer::State::applyScissor(const Rect& clip) const {
    if (clip == Rect()) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    const float scaleX = static_cast<float>(view.width) / view.area.size.width;
    const float scaleY = static_cast<float>(view.height) / view.area.size.height;
    const float lower = view.isFlipped ? view.area.maxY() - clip.maxY() : clip.minY() - view.area.minY();
    const auto left = static_cast<GLint>(std::lround((clip.minX() - view.area.minX()) * scaleX));
    const auto right = static_cast<GLint>(std::lround((clip.maxX() - view.area.minX()) * scaleX));
    const auto bottom = static_cast<GLint>(std::lround(lower * scaleY));
    const auto top = static_cast<GLint>(std::lround((lower + clip.size.height) * scaleY));
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
}

// What is drawn must lie in all stencils that cut. The innermost one that is being drawn takes it instead of the
// colours.
void Renderer::State::applyStencil() const {
    unsigned int cutting = 0;
    unsigned int drawn = 0;
    bool isInverted = false;
    for (size_t i = view.firstStencil; i < stencils.size(); ++i) {
        const unsigned int bit = 1u << (i - view.firstStencil);
        if (!stencils[i].isBeingDrawn) {
            cutting |= bit;
        } else {
            drawn = bit;
            isInverted = stencils[i].isInverted;
        }
    }
    const GLboolean showsColor = drawn == 0 ? GL_TRUE : GL_FALSE;
    glColorMask(showsColor, showsColor, showsColor, showsColor);
    if (cutting == 0 && drawn == 0) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    glEnable(GL_STENCIL_TEST);
    glStencilMask(drawn);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    glStencilFunc(GL_EQUAL, static_cast<GLint>(cutting | (isInverted ? 0 : drawn)), cutting);
}

void Renderer::State::applyBlend() const {
    switch (blend) {
        case Blend::Alpha:
        case Blend::Additive:
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Multiply:
            glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Screen:
            glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_COLOR);
            break;
        case Blend::None:
            glBlendFunc(GL_ONE, GL_ZERO);
            break;
    }
}

void Renderer::State::applyProgram() {
    const auto kind = std::find_if(PROGRAM_KINDS.begin(), PROGRAM_KINDS.end(), [this](const ProgramKind& candidate) {
        return candidate.pictures >= pictureCount && (candidate.drawsPlainColor || !hasPlainColor) &&
               (candidate.tints || !isTinted);
    });
    const auto drawn = std::find_if(stencils.rbegin(), stencils.rend(), [](auto& level) { return level.isBeingDrawn; });
    const bool isStencil = drawn != stencils.rend();
    const Program& plain = (isStencil ? stencilPrograms : programs)[kind - PROGRAM_KINDS.begin()];

    const GLuint own = shader && !isStencil ? shader->impl().getProgram() : 0;
    glUseProgram(own ? own : plain.id);
    if (isStencil) glUniform1f(plain.threshold, drawn->threshold);

    const float scaleX = 2 / view.area.size.width;
    const float scaleY = (view.isFlipped ? -2 : 2) / view.area.size.height;
    glUniform4f(own ? glGetUniformLocation(own, "u_view") : plain.view, scaleX, scaleY, -view.area.midX() * scaleX,
                -view.area.midY() * scaleY);
}

float Renderer::State::join(Texture* texture, size_t corners, Blend newBlend, Shader* newShader, const Rect& newScissor,
                            float newArea) {
    if (newShader && !texture) {
        if (!white) white = Texture::create(Image{1, 1, {255, 255, 255, 255}});
        texture = white;
    }
    const bool isAlike = newBlend == blend && newShader == shader.get() && newScissor == scissor &&
                         (!newShader || texture == pictures[0].get());
    if (!isAlike || vertices.size() + corners > MAXIMUM_VERTICES) {
        flush();
        blend = newBlend;
        shader = newShader;
        scissor = newScissor;
    }
    const float picture = addPicture(texture, newArea);
    area += newArea;
    return picture;
}

// Each picture of a batch costs a look-up for all its pixels where the graphics unit is slow or missing. So large
// areas do not share a batch with other pictures.
float Renderer::State::addPicture(Texture* texture, float newArea) {
    const float large = view.area.size.width * view.area.size.height / 8;
    if (!texture) {
        if (newArea > large && pictureCount > 0) flush();
        hasPlainColor = true;
        return PLAIN_COLOR;
    }
    int number = 0;
    while (number < pictureCount && pictures[number].get() != texture) ++number;
    const bool isNew = number == pictureCount;
    const bool isCostly =
        isNew ? pictureCount > 0 && (newArea > large || area > 2 * large) : pictureCount > 1 && newArea > large;
    if (isCostly || number == MAXIMUM_PICTURES) {
        flush();
        number = 0;
    }
    if (number == pictureCount) pictures[pictureCount++] = texture;
    return static_cast<float>(number);
}

void Renderer::State::flush() {
    if (!indices.empty()) {
        applyProgram();
        applyBlend();
        applyScissor(scissor);
        for (int i = 0; i < pictureCount; ++i) {
            glActiveTexture(GL_TEXTURE0 + i);
            pictures[i]->impl().bind(fitsPixels);
        }
        glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(PlacedVertex)), vertices.data(),
                     GL_STREAM_DRAW);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint16_t)),
                     indices.data(), GL_STREAM_DRAW);
        const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
        for (GLuint attribute = 0; attribute < 3; ++attribute) glEnableVertexAttribArray(attribute);
        glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(PlacedVertex), offset(0));
        glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(PlacedVertex),
                              offset(offsetof(PlacedVertex, color)));
        glVertexAttribPointer(2, 1, GL_FLOAT, GL_FALSE, sizeof(PlacedVertex), offset(offsetof(PlacedVertex, picture)));
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices.size()), GL_UNSIGNED_SHORT, nullptr);
        ++drawCalls;
    }
    vertices.clear();
    indices.clear();
    for (int i = 0; i < pictureCount; ++i) pictures[i] = nullptr;
    pictureCount = 0;
    hasPlainColor = false;
    fitsPixels = true;
    isTinted = false;
    area = 0;
}

Renderer::Renderer() : _state(std::make_unique<State>()) {}

Renderer::~Renderer() = default;

void Renderer::drawQuad(Texture* texture, const Vertex (&corners)[4], Blend blend, Shader* shader) {
    State& state = *_state;
    if (!state.context) return;
    const Bounds bounds(corners);
    const Rect& clip = state.getClip();
    if (bounds.isOutside(clip)) return;

    ++state.quads;
    const bool isCut = state.clips.size() > state.view.firstClip && !bounds.isInside(clip);
    const bool needsScissor = isCut && !canBeCut(corners);
    const float picture = state.join(texture, 4, blend == Blend::Additive ? Blend::Alpha : blend, shader,
                                     needsScissor ? clip : Rect(), bounds.getArea());

    if (texture && state.fitsPixels) state.fitsPixels = fitsPixels(corners, *texture, state.view);
    for (const Vertex& corner : corners) state.isTinted |= corner.color != Color4B() || blend == Blend::Additive;
    const auto first = static_cast<uint16_t>(state.vertices.size());
    if (isCut && !needsScissor) {
        Vertex rest[4] = {corners[0], corners[1], corners[2], corners[3]};
        cut(rest, clip);
        for (const Vertex& corner : rest) state.vertices.push_back(place(corner, picture, blend));
    } else {
        for (const Vertex& corner : corners) state.vertices.push_back(place(corner, picture, blend));
    }
    for (const int corner : {0, 1, 2, 1, 3, 2}) state.indices.push_back(static_cast<uint16_t>(first + corner));
}

void Renderer::drawTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                             Blend blend, Shader* shader) {
    State& state = *_state;
    if (!state.context || vertices.empty() || indices.empty()) return;
    if (vertices.size() > MAXIMUM_VERTICES) {
        LOG_ERROR("A shape of %zu corners is too large to draw", vertices.size());
        return;
    }
    const Bounds bounds(vertices);
    const Rect& clip = state.getClip();
    if (bounds.isOutside(clip)) return;

    const bool needsScissor = state.clips.size() > state.view.firstClip && !bounds.isInside(clip);
    const float picture = state.join(texture, vertices.size(), blend == Blend::Additive ? Blend::Alpha : blend, shader,
                                     needsScissor ? clip : Rect(), bounds.getArea());
    if (texture) state.fitsPixels = false;
    state.isTinted = true;
    const size_t first = state.vertices.size();
    for (const Vertex& vertex : vertices) state.vertices.push_back(place(vertex, picture, blend));
    for (const uint16_t index : indices) {
        assert(index < vertices.size());
        state.indices.push_back(static_cast<uint16_t>(first + index));
    }
}

void Renderer::pushClip(Rect rect) {
    _state->clips.push_back(intersect(rect, _state->getClip()));
}

void Renderer::popClip() {
    assert(_state->clips.size() > _state->view.firstClip);
    _state->clips.pop_back();
}

bool Renderer::isClippedAway(Rect rect) const {
    const Rect& clip = _state->getClip();
    return rect.minX() >= clip.maxX() || rect.maxX() <= clip.minX() || rect.minY() >= clip.maxY() ||
           rect.maxY() <= clip.minY();
}

void Renderer::beginStencil(float alphaThreshold, bool inverted) {
    State& state = *_state;
    if (state.context) state.flush();
    state.stencils.push_back({alphaThreshold, inverted, true});
    if (!state.context) return;
    const size_t level = state.stencils.size() - state.view.firstStencil - 1;
    if (level >= STENCIL_LEVELS) LOG_ERROR("Stencils are nested too deeply");
    state.applyScissor(Rect());
    glStencilMask(1u << level);
    glClearStencil(inverted ? 0xFF : 0);
    glClear(GL_STENCIL_BUFFER_BIT);
    state.applyStencil();
}

void Renderer::beginStencilled() {
    State& state = *_state;
    assert(!state.stencils.empty());
    if (state.context) state.flush();
    state.stencils.back().isBeingDrawn = false;
    if (state.context) state.applyStencil();
}

void Renderer::endStencil() {
    State& state = *_state;
    assert(!state.stencils.empty());
    if (state.context) state.flush();
    state.stencils.pop_back();
    if (state.context) state.applyStencil();
}

void Renderer::pushTarget(Texture* target, Rect area) {
    State& state = *_state;
    const bool canDraw = state.prepare();
    if (canDraw) state.flush();
    state.outerViews.push_back(state.view);
    state.view = {.area = area,
                  .width = target->getPixelsWide(),
                  .height = target->getPixelsHigh(),
                  .framebuffer = target->impl().getFramebuffer(),
                  .isFlipped = true,
                  .firstClip = state.clips.size(),
                  .firstStencil = state.stencils.size()};
    if (!canDraw) return;
    state.applyView();
    state.applyStencil();
    glEnable(GL_BLEND);
}

void Renderer::popTarget() {
    State& state = *_state;
    assert(!state.outerViews.empty());
    if (state.context) state.flush();
    state.view = state.outerViews.back();
    state.outerViews.pop_back();
    if (!state.context) return;
    state.applyView();
    state.applyStencil();
}

void Renderer::clear(Color4B color) {
    State& state = *_state;
    if (!state.context) return;
    state.flush();
    state.applyScissor(state.clips.size() > state.view.firstClip ? state.clips.back() : Rect());
    const float alpha = static_cast<float>(color.a) / 255;
    const float scale = alpha / 255;
    glClearColor(static_cast<float>(color.r) * scale, static_cast<float>(color.g) * scale,
                 static_cast<float>(color.b) * scale, alpha);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::beginFrame() {
    State& state = *_state;
    assert(state.outerViews.empty() && state.clips.empty() && state.stencils.empty());
    const Director& director = *Director::getInstance();
    const Size pixels = director.getScreenSize();
    state.view = {.area = {director.getVisibleOrigin(), director.getVisibleSize()},
                  .width = static_cast<int>(pixels.width),
                  .height = static_cast<int>(pixels.height)};
    state.drawCalls = 0;
    state.quads = 0;
    if (!state.prepare()) return;
    state.applyView();
    state.applyStencil();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    clear({0, 0, 0, 255});
}

void Renderer::endFrame() {
    State& state = *_state;
    if (state.context) state.flush();
    state.lastDrawCalls = state.drawCalls;
    state.lastQuads = state.quads;
}

Image Renderer::readScreen() {
    State& state = *_state;
    const Size pixels = Director::getInstance()->getScreenSize();
    Image image{static_cast<int>(pixels.width), static_cast<int>(pixels.height), {}};
    image.pixels.resize(size_t{4} * image.width * image.height);
    if (!state.context) return image;

    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    std::vector<uint8_t> upsideDown(image.pixels.size());
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());
    const size_t row = size_t{4} * image.width;
    for (int y = 0; y < image.height; ++y)
        std::copy_n(upsideDown.data() + row * (image.height - 1 - y), row, image.pixels.data() + row * y);
    for (size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    return image;
}

Image Renderer::readTarget(Texture* target) {
    Image image{target->getPixelsWide(), target->getPixelsHigh(), {}};
    image.pixels.resize(size_t{4} * image.width * image.height);
    if (!_state->prepare()) return image;

    glBindFramebuffer(GL_FRAMEBUFFER, target->impl().getFramebuffer());
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, _state->view.framebuffer);
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        uint8_t* pixel = image.pixels.data() + i;
        for (int c = 0; c < 3 && pixel[3]; ++c)
            pixel[c] = static_cast<uint8_t>(std::min((pixel[c] * 255 + pixel[3] / 2) / pixel[3], 255));
    }
    return image;
}

int Renderer::getDrawCalls() const {
    return _state->lastDrawCalls;
}

int Renderer::getQuadCount() const {
    return _state->lastQuads;
}

void Renderer::restore() {
    contextCreated();
    _state->context = 0;
    _state->prepare();
}

}  // namespace engine
