#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Types.h"

namespace engine {

// A picture in memory: RGBA, straight alpha, rows from top to bottom.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;

    bool isEmpty() const { return width <= 0 || height <= 0; }
    uint8_t alphaAt(int x, int y) const;

    // PNG or JPEG; empty, with one log line, when the data is neither or broken.
    static Image decode(const uint8_t* data, size_t size, const char* nameForLog);
    static Image load(const std::string& path);
    bool savePng(const std::string& path) const;
};

// A picture as the graphics unit holds it. It remembers where it came from and returns after a lost context.
class Texture : public Ref {
public:
    static Texture* create(Image image);

    // In picture pixels.
    int getPixelsWide() const;
    int getPixelsHigh() const;
    // In design points.
    Size getContentSize() const;
    // Off for artwork that must keep hard pixels.
    void setSmooth(bool smooth);

    struct Impl;
    Impl& impl() { return *_impl; }

private:
    friend class TextureCache;
    Texture();
    ~Texture() override;

    std::unique_ptr<Impl> _impl;
};

}  // namespace engine
