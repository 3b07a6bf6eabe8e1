/*
 * Brings pictures to OpenGL ES textures and makes them again when the context has changed. `bind`
 * is the way in: it sends just the changed rows of a texture that is there, or else creates one
 * and lets `upload` fill it, with pixels that `takePixels` gets ready. Pixels with a path are
 * dropped after that and read again when needed, while those without one stay in memory as the
 * only copy. The OpenGL calls need a current context on the calling thread.
 */
#include "engine/render/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstring>

#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/render/GraphicsContext.h"
#include "engine/render/TextureImpl.h"

namespace engine {
namespace {

uint8_t* pixelAt(Image& image, int x, int y) {
    return image.pixels.data() + (size_t{4} * image.width * y) + (size_t{4} * x);
}

void copyColumn(Image& image, int from, int to, int top, int bottom) {
    if (to < 0 || to >= image.width) return;
    for (int y = std::max(top, 0); y < std::min(bottom, image.height); ++y)
        std::memcpy(pixelAt(image, to, y), pixelAt(image, from, y), 4);
}

void copyRow(Image& image, int from, int to, int left, int right) {
    if (to < 0 || to >= image.height) return;
    left = std::max(left, 0);
    right = std::min(right, image.width);
    std::memcpy(pixelAt(image, left, to), pixelAt(image, left, from), size_t{4} * (right - left));
}

// The columns go first, so that the rows, widened by one pixel beside each repeated edge, pick up
// the corners too. An area of 4 x 4 pixels at (10, 10) with four edges fills columns 9 and 14 in
// rows 10 to 13, then rows 9 and 14 from column 9 to 14.
void repeatEdges(Image& image, const PictureArea& area) {
    const int right = area.left + area.width;
    const int bottom = area.top + area.height;
    if (area.edgeLeft) copyColumn(image, area.left, area.left - 1, area.top, bottom);
    if (area.edgeRight) copyColumn(image, right - 1, right, area.top, bottom);
    if (area.edgeTop) copyRow(image, area.top, area.top - 1, area.left - area.edgeLeft, right + area.edgeRight);
    if (area.edgeBottom) copyRow(image, bottom - 1, bottom, area.left - area.edgeLeft, right + area.edgeRight);
}

size_t totalBytes = 0;

// Each new pixel is the rounded mean of a 2 x 2 block: 1, 1, 2 and 2 give (6 + 2) / 4 = 2. An odd
// last column or row is left out, so 5 pixels become 2.
Image halve(const Image& image) {
    Image half{std::max(image.width / 2, 1), std::max(image.height / 2, 1), {}};
    half.pixels.resize(size_t{4} * half.width * half.height);
    for (int y = 0; y < half.height; ++y) {
        for (int x = 0; x < half.width; ++x) {
            const size_t from = (size_t{4} * image.width * (2 * y)) + (size_t{8} * x);
            // A side of one pixel has no second neighbour; the offset 0 then counts the same pixel
            // twice instead of reading beyond the data.
            const size_t right = image.width > 1 ? 4 : 0;
            const size_t below = image.height > 1 ? size_t{4} * image.width : 0;
            for (size_t c = 0; c < 4; ++c) {
                const uint8_t* p = image.pixels.data() + from + c;
                half.pixels[(size_t{4} * half.width * y) + (size_t{4} * x) + c] =
                    static_cast<uint8_t>((p[0] + p[right] + p[below] + p[right + below] + 2) / 4);
            }
        }
    }
    return half;
}

}  // namespace

// A second run would darken the colours again, which is why `premultiplied` is tracked. Colour 200
// at alpha 128 becomes (25600 + 127) / 255 = 100.
void premultiply(Image& image) {
    for (size_t i = 0; i + 3 < image.pixels.size(); i += 4) {
        uint8_t* pixel = image.pixels.data() + i;
        const unsigned alpha = pixel[3];
        if (alpha == 255) continue;
        for (int c = 0; c < 3; ++c) pixel[c] = static_cast<uint8_t>((pixel[c] * alpha + 127) / 255);
    }
}

// Names from a lost context are not deleted, as the new context may have given the same numbers to
// other objects.
Texture::Impl::~Impl() {
    if (!isOnGraphicsUnit()) return;
    glDeleteTextures(1, &id);
    if (framebuffer) glDeleteFramebuffers(1, &framebuffer);
    if (stencilBuffer) glDeleteRenderbuffers(1, &stencilBuffer);
}

bool Texture::Impl::isOnGraphicsUnit() const {
    return id != 0 && context == getContextNumber();
}

void Texture::Impl::bind(bool fitsPixels) {
    if (isOnGraphicsUnit()) {
        glBindTexture(GL_TEXTURE_2D, id);
        if (changedFrom < changedTo) {
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, changedFrom, width, changedTo - changedFrom, GL_RGBA, GL_UNSIGNED_BYTE,
                            pixels.pixels.data() + (size_t{4} * width * changedFrom));
        }
    } else {
        // These names went with the old context; zero makes `getFramebuffer` create new ones.
        framebuffer = stencilBuffer = 0;
        context = getContextNumber();
        glGenTextures(1, &id);
        glBindTexture(GL_TEXTURE_2D, id);
        upload();
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        // Zero equals neither filter, so `applyFilter` surely sets both. OpenGL's default for
        // shrinking needs mipmaps, which are not made here.
        filter = 0;
    }
    changedFrom = changedTo = 0;
    applyFilter(fitsPixels);
}

void Texture::Impl::handOver() {
    if (getContextNumber() && !path.empty() && !pixels.pixels.empty()) bind();
}

// The range ends before `to`. Two ranges grow into one that spans both: 2 to 4 and 10 to 12 become
// 2 to 12, and the rows between are sent as well.
void Texture::Impl::rowsChanged(int from, int to) {
    premultiplied = true;
    if (changedFrom >= changedTo) {
        changedFrom = from;
        changedTo = to;
    } else {
        changedFrom = std::min(changedFrom, from);
        changedTo = std::max(changedTo, to);
    }
}

void Texture::Impl::takePixels() {
    if (pixels.pixels.empty() && !path.empty()) {
        pixels = Image::load(path);
        premultiplied = false;
    }
    const size_t expected = countBytes();
    if (pixels.pixels.size() != expected) {
        // The file went away or broke since its size was read.
        pixels = {width, height, std::vector<uint8_t>(expected, 0x80)};
        premultiplied = true;
    }
    if (!premultiplied) premultiply(pixels);
    premultiplied = true;
    for (const PictureArea& area : areas) repeatEdges(pixels, area);
}

void Texture::Impl::upload() {
    if (isTarget) {
        const std::vector<uint8_t> clear(countBytes());
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, clear.data());
        return;
    }
    // The full height is reserved, but `pixels` ends after the rows in use: 409600 bytes at a
    // width of 1024 make 100 rows. They are sent as they are, so they must be premultiplied
    // already.
    if (isGrowing) {
        const auto rows = static_cast<GLsizei>(pixels.pixels.size() / (size_t{4} * width));
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, rows, GL_RGBA, GL_UNSIGNED_BYTE, pixels.pixels.data());
        return;
    }
    takePixels();
    GLint largest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
    const Image* source = &pixels;
    Image smaller;
    // With a limit of 2048, 5000 x 3000 pixels are halved twice, to 1250 x 750, while `width` and
    // `height` keep the full size. Without the test for zero, a failed query would halve a single
    // pixel for ever.
    while (std::max(source->width, source->height) > largest && largest > 0) {
        smaller = halve(*source);
        source = &smaller;
    }
    isReduced = source != &pixels;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, source->width, source->height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 source->pixels.data());
    if (!path.empty()) pixels = {};
}

void Texture::Impl::applyFilter(bool fitsPixels) {
    const GLint newFilter = !fitsPixels || isReduced ? GL_LINEAR : GL_NEAREST;
    if (filter != newFilter) {
        filter = newFilter;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    }
}

unsigned int Texture::Impl::getFramebuffer() {
    if (!getContextNumber()) return 0;
    glActiveTexture(GL_TEXTURE0);
    // This comes before the test below, as it may replace the texture and reset `framebuffer`.
    bind();
    if (framebuffer) return framebuffer;

    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id, 0);
    glGenRenderbuffers(1, &stencilBuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, stencilBuffer);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencilBuffer);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        // Some units cannot join the two; then stencils do not cut inside this texture.
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, 0);
        LOG_INFO("No stencil for a canvas of %d x %d pixels", width, height);
    }
    return framebuffer;
}

Texture::Texture() : _impl(std::make_unique<Impl>()) {}

Texture::~Texture() {
    // This must be the size that `create` added, or the total drifts. `_impl` still lives here, as
    // members are destroyed after the body.
    totalBytes -= _impl->countBytes();
}

Texture* Texture::create(Image image) {
    auto* texture = new Texture();
    texture->autorelease();
    Impl& impl = texture->impl();
    impl.width = std::max(image.width, 1);
    impl.height = std::max(image.height, 1);
    impl.pixels = std::move(image);
    totalBytes += impl.countBytes();
    return texture;
}

size_t Texture::getTotalBytes() {
    return totalBytes;
}

int Texture::getPixelsWide() const {
    return _impl->width;
}

int Texture::getPixelsHigh() const {
    return _impl->height;
}

Size Texture::getContentSize() const {
    return Size{static_cast<float>(_impl->width), static_cast<float>(_impl->height)} /
           Director::getInstance()->getContentScaleFactor();
}

}  // namespace engine
