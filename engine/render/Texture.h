#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "engine/base/Types.h"
#include "engine/render/Image.h"

namespace engine {

// A picture as the graphics unit holds it. It remembers where it came from and returns after a lost context.
class Texture : public Ref {
public:
    static Texture* create(Image image);
    // How many bytes the pixels of all living textures take on the graphics unit.
    static size_t getTotalBytes();

    // The texture's size in picture pixels.
    int getPixelsWide() const;
    int getPixelsHigh() const;
    // The texture's size in design points.
    Size getContentSize() const;

    struct Impl;
    Impl& impl() { return *_impl; }

private:
    friend class TextureCache;
    Texture();
    ~Texture() override;

    std::unique_ptr<Impl> _impl;
};

}  // namespace engine
