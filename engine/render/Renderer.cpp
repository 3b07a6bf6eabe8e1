/*
 * Gathers quads and triangles into batches and hands them to OpenGL ES when flush() runs. Blend
 * mode, shader and clip travel with each shape, but target and stencils do not, so whatever
 * changes those flushes first. Clips, stencils and targets are stacks, and each target sees only
 * the entries pushed after it. A frame runs from beginFrame() to endFrame(), with all stacks empty
 * at its start. Without a graphics context the stacks are still kept, so that pushes and pops stay
 * paired, but nothing is drawn.
 */
#include "engine/render/Renderer.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <cassert>

#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/render/Batches.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/ShaderImpl.h"
#include "engine/render/TextureImpl.h"

namespace engine {
namespace {

// One bit of an eight-bit stencil buffer for each level of nesting.
constexpr int STENCIL_LEVELS = 8;

// The area of the stage that a framebuffer shows.
struct View {
    Rect area;
    int left = 0;
    int bottom = 0;
    int width = 0;
    int height = 0;
    unsigned int framebuffer = 0;
    // A texture's first row is its uppermost, the screen's the lowest.
    bool isFlipped = false;
    // Clips and stencils of outer views do not count here.
    size_t firstClip = 0;
    size_t firstStencil = 0;
};

// An id of 0 means not built yet; OpenGL ignores values set at location -1.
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
// The first kind that fits is taken, so the order runs from cheap to costly. The last one can do
// everything, so a batch of up to MAXIMUM_PICTURES pictures finds a match.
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
        // The picture number arrives as an interpolated float, so it is compared with halves. With
        // two pictures, numbers below 0.5 read the first and the rest the second; the last picture
        // needs no test.
        if (i + 1 < kind.pictures) text += "    if (v_picture < " + number + ".5) ";
        text += "pixel = texture2D(u_picture" + number + ", v_texCoord);\n";
        if (i + 1 < kind.pictures) text += "    else\n";
    }
    // Plain colour has a negative picture number, which also passes the first test above. This
    // line must therefore come after the look-ups, to put white in place of what they read.
    if (kind.pictures > 0 && kind.drawsPlainColor) text += "    if (v_picture < -0.5) pixel = vec4(1.0);\n";
    if (kind.tints) text += "    pixel *= v_color;\n";
    // Follows the tint, so a shape's opacity counts towards the threshold. At a threshold of 0
    // only wholly transparent pixels are dropped.
    if (isStencil) text += "    if (pixel.a <= u_threshold) discard;\n";
    return text + "    gl_FragColor = pixel;\n}\n";
}

Rect intersect(const Rect& a, const Rect& b) {
    const float left = std::max(a.minX(), b.minX());
    const float bottom = std::max(a.minY(), b.minY());
    // Rectangles that do not meet give a size of 0, not a negative one: 0 to 10 and 20 to 30 give
    // a width of 0 at 20.
    return {left, bottom, std::max(std::min(a.maxX(), b.maxX()) - left, 0.0f),
            std::max(std::min(a.maxY(), b.maxY()) - bottom, 0.0f)};
}

void applyBlend(Blend blend) {
    switch (blend) {
        case Blend::Alpha:
        case Blend::Additive:
            // Colours are already multiplied by their alpha, hence GL_ONE for the source. With
            // these factors a pixel of alpha 1 replaces what is there and one of alpha 0 is purely
            // added to it, so one setting can serve both modes.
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
    // Both arrays have the same order as PROGRAM_KINDS; the stencil ones discard pixels up to the
    // threshold.
    std::array<Program, PROGRAM_KINDS.size()> programs;
    std::array<Program, PROGRAM_KINDS.size()> stencilPrograms;
    GLuint vertexBuffer = 0;
    GLuint indexBuffer = 0;
    RefPtr<Texture> white;

    // --- What is still to be drawn, and where it goes ---
    Batches batches;
    View view;
    std::vector<View> outerViews;
    std::vector<Rect> clips;
    std::vector<StencilLevel> stencils;

    // Counts up during a frame, while lastDrawCalls keeps the total of the last finished one for
    // getDrawCalls().
    int drawCalls = 0;
    int lastDrawCalls = 0;

    // False without a graphics context. Gives up what an old one held.
    bool prepare() {
        if (context != getContextNumber()) {
            context = getContextNumber();
            // The names belonged to the old context and went with it, so they are forgotten rather
            // than deleted: in the new context they might name something else.
            programs = stencilPrograms = {};
            if (context) glGenBuffers(1, &vertexBuffer);
            if (context) glGenBuffers(1, &indexBuffer);
        }
        return context != 0;
    }
    // Built when a batch first needs it.
    const Program& getProgram(size_t kind, bool isStencil);

    // Shaders of the game always read a picture.
    Texture* getWhite() {
        if (!white) white = Texture::create(Image{1, 1, {255, 255, 255, 255}});
        return white;
    }

    bool isClipping() const { return clips.size() > view.firstClip; }
    // Without a clip this is the whole view, so shapes beside it are skipped as well. The
    // reference points into the clips and holds only until they change.
    const Rect& getClip() const { return isClipping() ? clips.back() : view.area; }
    // Everything drawn from now on goes there.
    void applyView();
    void applyScissor(const Rect& clip) const;
    void applyStencil() const;
    // The number of pictures that it may look at.
    int applyProgram(const Batch& batch);

    void draw(const Batch& batch);
    // Draws all that was gathered, before anything changes that it depends on.
    void flush();
};

const Program& Renderer::State::getProgram(size_t kind, bool isStencil) {
    Program& program = (isStencil ? stencilPrograms : programs)[kind];
    if (program.id) return program;

    const std::string shader = makeFragmentShader(PROGRAM_KINDS[kind], isStencil);
    program.id = buildProgram("of the renderer", shader.c_str());
    program.view = glGetUniformLocation(program.id, "u_view");
    program.threshold = glGetUniformLocation(program.id, "u_threshold");
    // glUniform1i writes to the program in use. The program keeps its picture units, so they are
    // set just once, here.
    glUseProgram(program.id);
    for (int unit = 0; unit < PROGRAM_KINDS[kind].pictures; ++unit)
        glUniform1i(glGetUniformLocation(program.id, ("u_picture" + std::to_string(unit)).c_str()), unit);
    return program;
}

void Renderer::State::applyView() {
    batches.setView(view.area, {static_cast<float>(view.width) / view.area.size.width,
                                static_cast<float>(view.height) / view.area.size.height});
    glBindFramebuffer(GL_FRAMEBUFFER, view.framebuffer);
    glViewport(view.left, view.bottom, view.width, view.height);
    // Each view counts its stencils from bit 0, so a change of view changes the test and the
    // colour mask too. The scissor can wait, as each batch sets its own.
    applyStencil();
}

void Renderer::State::applyScissor(const Rect& clip) const {
    // An empty rectangle at the origin stands for no clip at all.
    if (clip == Rect()) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    const float scaleX = static_cast<float>(view.width) / view.area.size.width;
    const float scaleY = static_cast<float>(view.height) / view.area.size.height;
    // In a texture the rows run downwards: in an area 100 high, a clip from 10 to 30 covers the
    // rows 70 to 90, so lower is 70.
    const float lower = view.isFlipped ? view.area.maxY() - clip.maxY() : clip.minY() - view.area.minY();
    // Edges are rounded, not sizes, so that neighbouring clips meet exactly. At a scale of 1.5,
    // clips from 0 to 1 and from 1 to 2 share the edge at pixel 2; two rounded widths of 2 would
    // overlap.
    const auto left = view.left + static_cast<GLint>(std::lround((clip.minX() - view.area.minX()) * scaleX));
    const auto right = view.left + static_cast<GLint>(std::lround((clip.maxX() - view.area.minX()) * scaleX));
    const auto bottom = view.bottom + static_cast<GLint>(std::lround(lower * scaleY));
    const auto top = view.bottom + static_cast<GLint>(std::lround((lower + clip.size.height) * scaleY));
    glEnable(GL_SCISSOR_TEST);
    // glScissor refuses negative sizes.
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
    // While a stencil is drawn, its shape must not show on the screen.
    const GLboolean showsColor = drawn == 0 ? GL_TRUE : GL_FALSE;
    glColorMask(showsColor, showsColor, showsColor, showsColor);
    if (cutting == 0 && drawn == 0) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    glEnable(GL_STENCIL_TEST);
    glStencilMask(drawn);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    // With level 0 cutting and level 1 being drawn, cutting is 1 and drawn is 2. The reference 3
    // is compared in bit 0 only, and the write mask lets only bit 1 of it through, so the shape is
    // marked where level 0 allows it. If inverted, the reference is 1 and the shape clears bit 1
    // instead. Once both levels cut, drawn is 0, nothing is written and both bits must be set.
    glStencilFunc(GL_EQUAL, static_cast<GLint>(cutting | (isInverted ? 0 : drawn)), cutting);
}

int Renderer::State::applyProgram(const Batch& batch) {
    // One untinted picture takes the second kind; three pictures take the one for four.
    const auto kind = std::find_if(PROGRAM_KINDS.begin(), PROGRAM_KINDS.end(), [&batch](const ProgramKind& candidate) {
        return candidate.pictures >= batch.pictureCount && (candidate.drawsPlainColor || !batch.hasPlainColor) &&
               (candidate.tints || !batch.isTinted);
    });
    const std::span levels = std::span(stencils).subspan(view.firstStencil);
    const auto drawn = std::find_if(levels.rbegin(), levels.rend(), [](auto& level) { return level.isBeingDrawn; });
    const bool isStencil = drawn != levels.rend();
    const Program& plain = getProgram(kind - PROGRAM_KINDS.begin(), isStencil);

    // A game's shader does not discard by the threshold, so stencils are drawn with the renderer's
    // own program. That one also steps in when the shader has no program.
    const GLuint own = batch.shader && !isStencil ? batch.shader->impl().getProgram() : 0;
    glUseProgram(own ? own : plain.id);
    if (isStencil) glUniform1f(plain.threshold, drawn->threshold);

    // Maps the area to the range from -1 to 1. For x from 100 to 300 the scale is 0.01 and the
    // offset -2, so 100 becomes -1 and 300 becomes 1. In a texture y is negated, which puts the
    // uppermost row first.
    const float scaleX = 2 / view.area.size.width;
    const float scaleY = (view.isFlipped ? -2 : 2) / view.area.size.height;
    glUniform4f(own ? glGetUniformLocation(own, "u_view") : plain.view, scaleX, scaleY, -view.area.midX() * scaleX,
                -view.area.midY() * scaleY);
    return own ? batch.pictureCount : kind->pictures;
}

void Renderer::State::draw(const Batch& batch) {
    const int pictureCount = applyProgram(batch);
    applyBlend(batch.blend);
    applyScissor(batch.scissor);
    // Where there are fewer, the first one takes the place of whatever was left there.
    for (int i = 0; i < pictureCount; ++i) {
        glActiveTexture(GL_TEXTURE0 + i);
        // A batch without pictures gets the kind that has none, so the first picture exists
        // whenever this is reached.
        batch.pictures[i < batch.pictureCount ? i : 0]->impl().bind(!batch.isResized);
    }
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(batch.vertices.size() * sizeof(PlacedVertex)),
                 batch.vertices.data(), GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(batch.indices.size() * sizeof(uint16_t)),
                 batch.indices.data(), GL_STREAM_DRAW);
    // With a buffer bound, OpenGL takes these pointers as byte offsets into it.
    const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    for (GLuint attribute = 0; attribute < 3; ++attribute) glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(PlacedVertex), offset(0));
    // GL_TRUE turns colour bytes from 0 to 255 into values from 0 to 1.
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(PlacedVertex), offset(offsetof(PlacedVertex, color)));
    glVertexAttribPointer(2, 1, GL_FLOAT, GL_FALSE, sizeof(PlacedVertex), offset(offsetof(PlacedVertex, picture)));
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indices.size()), GL_UNSIGNED_SHORT, nullptr);
}

void Renderer::State::flush() {
    for (const Batch& batch : batches.get()) draw(batch);
    // Each batch is one glDrawElements call.
    drawCalls += static_cast<int>(batches.get().size());
    batches.clear();
}

Renderer::Renderer() : _state(std::make_unique<State>()) {}

Renderer::~Renderer() = default;

void Renderer::drawQuad(Texture* texture, const Vertex (&corners)[4], Blend blend, Shader* shader) {
    State& state = *_state;
    if (!state.context) return;
    const Bounds bounds(corners);
    const Rect& clip = state.getClip();
    if (bounds.isOutside(clip)) return;

    // A shape wholly within the clip needs no cutting and is passed on without it.
    const bool isClipped = state.isClipping() && !bounds.isInside(clip);
    state.batches.addQuad(shader && !texture ? state.getWhite() : texture, corners, blend, shader,
                          isClipped ? &clip : nullptr);
}

void Renderer::drawTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                             Blend blend, Shader* shader) {
    State& state = *_state;
    if (!state.context || vertices.empty() || indices.empty()) return;
    // Indices have 16 bits, and a shape is not split, so one that is too large is left out whole.
    if (vertices.size() > MAXIMUM_VERTICES) {
        LOG_ERROR("A shape of %zu corners is too large to draw", vertices.size());
        return;
    }
    const Bounds bounds(vertices);
    const Rect& clip = state.getClip();
    if (bounds.isOutside(clip)) return;

    const bool isClipped = state.isClipping() && !bounds.isInside(clip);
    state.batches.addTriangles(shader && !texture ? state.getWhite() : texture, vertices, indices, blend, shader,
                               isClipped ? &clip : nullptr);
}

void Renderer::pushClip(Rect rect) {
    // Cut to the clip around it, so an inner clip never shows more than an outer one. No flush is
    // needed, since shapes take their clip along when they are gathered.
    _state->clips.push_back(intersect(rect, _state->getClip()));
}

void Renderer::popClip() {
    // Clips that belong to an outer target must not be popped from within this one.
    assert(_state->clips.size() > _state->view.firstClip);
    _state->clips.pop_back();
}

// The calls go in this order: beginStencil(), the shape, beginStencilled(), the content,
// endStencil(). Shapes gathered earlier are flushed before the new level is added, or they would
// be drawn into the stencil.
void Renderer::beginStencil(float alphaThreshold, bool inverted) {
    State& state = *_state;
    if (state.context) state.flush();
    state.stencils.push_back({alphaThreshold, inverted, true});
    if (!state.context) return;
    const size_t level = state.stencils.size() - state.view.firstStencil - 1;
    if (level >= STENCIL_LEVELS) LOG_ERROR("Stencils are nested too deeply");
    // glClear obeys both the scissor and the stencil mask: the first is lifted to clear the whole
    // buffer, the second spares the bits of outer levels.
    state.applyScissor(Rect());
    glStencilMask(1u << level);
    // An inverted level starts with its bit set everywhere, and the shape then takes it away.
    glClearStencil(inverted ? 0xFF : 0);
    glClear(GL_STENCIL_BUFFER_BIT);
    state.applyStencil();
}

void Renderer::beginStencilled() {
    State& state = *_state;
    assert(!state.stencils.empty());
    // The shape must be drawn while its level is still marked as being drawn, because
    // applyProgram() picks the stencil program by that mark.
    if (state.context) state.flush();
    state.stencils.back().isBeingDrawn = false;
    if (state.context) state.applyStencil();
}

void Renderer::endStencil() {
    State& state = *_state;
    assert(!state.stencils.empty());
    if (state.context) state.flush();
    // The level's bit stays in the buffer; the next beginStencil() at this depth clears it.
    state.stencils.pop_back();
    if (state.context) state.applyStencil();
}

void Renderer::pushTarget(Texture* target, Rect area) {
    State& state = *_state;
    // A canvas may be drawn before the first frame, so the context is prepared here as well. What
    // was gathered for the old view is flushed before the view changes.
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
    glEnable(GL_BLEND);
}

void Renderer::popTarget() {
    State& state = *_state;
    assert(!state.outerViews.empty());
    // Has to come before the view is restored, or the last shapes would land on the outer target.
    if (state.context) state.flush();
    state.view = state.outerViews.back();
    state.outerViews.pop_back();
    if (!state.context) return;
    state.applyView();
}

void Renderer::clear(Color4B color) {
    State& state = *_state;
    if (!state.context) return;
    // Keeps the order of drawing: shapes gathered earlier must not appear on top of the new
    // colour.
    state.flush();
    state.applyScissor(state.isClipping() ? state.clips.back() : Rect());
    const float alpha = static_cast<float>(color.a) / 255;
    // Multiplies the colour by its alpha, as the blending expects: red 255 at alpha 51 gives 0.2
    // for both.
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
    const Vec2 corner = director.getScreenCorner();
    state.view = {.area = {director.getVisibleOrigin(), director.getVisibleSize()},
                  .left = static_cast<int>(corner.x),
                  .bottom = static_cast<int>(corner.y),
                  .width = static_cast<int>(pixels.width),
                  .height = static_cast<int>(pixels.height)};
    state.batches.beginFrame();
    state.drawCalls = 0;
    if (!state.prepare()) return;
    state.applyView();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // glClear does not heed the viewport, so the margins around the stage turn black too.
    clear({0, 0, 0, 255});
}

void Renderer::endFrame() {
    State& state = *_state;
    if (state.context) state.flush();
    state.lastDrawCalls = state.drawCalls;
}

// Reads what has reached the screen; shapes that are still gathered are not in it. Without a
// context the image has its full size but holds zeros.
Image Renderer::readScreen() {
    State& state = *_state;
    const Size pixels = Director::getInstance()->getScreenSize();
    const Vec2 corner = Director::getInstance()->getScreenCorner();
    Image image{static_cast<int>(pixels.width), static_cast<int>(pixels.height), {}};
    image.pixels.resize(size_t{4} * image.width * image.height);
    if (!state.context) return image;

    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    std::vector<uint8_t> upsideDown(image.pixels.size());
    glReadPixels(static_cast<GLint>(corner.x), static_cast<GLint>(corner.y), image.width, image.height, GL_RGBA,
                 GL_UNSIGNED_BYTE, upsideDown.data());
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
    // No turning is needed here, since targets are drawn with their uppermost row first.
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

void Renderer::restore() {
    contextCreated();
    // With 0 here, prepare() sees a change whatever the number of the new context is, and makes
    // its buffers anew.
    _state->context = 0;
    _state->prepare();
}

}  // namespace engine
