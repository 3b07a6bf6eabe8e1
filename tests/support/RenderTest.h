#pragma once

#include "engine/platform/Application.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "support/EngineTest.h"

namespace engine {

inline constexpr Color4B RED{255, 0, 0};
inline constexpr Color4B GREEN{0, 255, 0};
inline constexpr Color4B BLUE{0, 0, 255};

// An engine that draws, without any display: put nodes on the stage, `draw`, and look at the pixels.
class RenderTest : public EngineTest {
protected:
    void SetUp() override {
        ASSERT_TRUE(openWindow({.title = "Test", .size = {960, 640}, .hidden = true}));
        director()->setDrawing(true);
        EngineTest::SetUp();
    }

    // The window stays open for the next test, but tests without pictures need not draw.
    void TearDown() override {
        EngineTest::TearDown();
        director()->setDrawing(false);
    }

    void draw() {
        step(0);
        _screen = renderer().readScreen();
    }
    const Image& screen() const { return _screen; }

    // Of the pixel to the upper right of the stage point, as it was drawn last.
    Color4B colorAt(Vec2 point) const {
        const Vec2 pixel = (point - director()->getVisibleOrigin()) * director()->getPixelsPerPoint();
        return colorOf(_screen, static_cast<int>(pixel.x), _screen.height - 1 - static_cast<int>(pixel.y));
    }
    Color4B colorAt(float x, float y) const { return colorAt({x, y}); }

    static Color4B colorOf(const Image& image, int x, int y) {
        if (x < 0 || y < 0 || x >= image.width || y >= image.height) return {0, 0, 0, 0};
        const uint8_t* pixel = image.pixels.data() + 4 * (static_cast<size_t>(image.width) * y + x);
        return {pixel[0], pixel[1], pixel[2], pixel[3]};
    }

    // `color` is asked for each pixel, counted from the upper-left corner.
    template <class Function>
    static Image makeImage(int width, int height, Function color) {
        Image image{width, height, {}};
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                const Color4B pixel = color(x, y);
                image.pixels.insert(image.pixels.end(), {pixel.r, pixel.g, pixel.b, pixel.a});
            }
        }
        return image;
    }
    static Texture* makeTexture(int width, int height, Color4B color) {
        return Texture::create(makeImage(width, height, [color](int, int) { return color; }));
    }

    static Renderer& renderer() { return director()->getRenderer(); }

private:
    Image _screen;
};

// So that failed comparisons can be read.
inline void PrintTo(const Color4B& color, std::ostream* out) {
    *out << "(" << int{color.r} << ", " << int{color.g} << ", " << int{color.b} << ", " << int{color.a} << ")";
}

}  // namespace engine
