#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "Color.h"
#include "Image.h"
#include "Mask.h"

namespace artwork {

// The colour at each pixel: one colour, a gradient, or any function of x and y.
class Paint {
public:
    Paint(Color color) : _color([color](float, float) { return color; }) {}
    template <class Function>
    requires std::is_invocable_r_v<Color, Function, float, float> Paint(Function color) : _color(std::move(color)) {}

    Color operator()(float x, float y) const { return _color(x, y); }

private:
    std::function<Color(float, float)> _color;
};

// From one colour at `top` to another at `bottom`, in pixels.
Paint vertical(Color upper, Color lower, float top, float bottom);
// From the middle outwards.
Paint radial(Color inner, Color outer, float x, float y, float radius);

// How a surface answers to light: its colour in shadow, in between and in full light, and its highlights.
struct Material {
    Color dark, mid, light;
    float shine = 0.3f;
};

// A named material ("gold", "steel", "wood" ...) or one made from a colour such as "#a03020".
// Throws std::invalid_argument when the name is unknown.
Material getMaterial(std::string_view name);
Material makeMaterial(Color color, float shine = 0.3f);
Color parseColor(std::string_view text);

// A picture in the making. Units are pixels, y down; light falls from the upper left.
class Canvas {
public:
    Canvas(int width, int height);

    int getWidth() const { return _width; }
    int getHeight() const { return _height; }
    float width() const { return static_cast<float>(_width); }
    float height() const { return static_cast<float>(_height); }
    Mask shape(const std::function<void(Pen&)>& draw) const { return Mask(_width, _height, draw); }
    Mask everything() const { return Mask(_width, _height, 1); }

    void paint(const Mask& mask, const Paint& paint, float opacity = 1);
    // Adds light, as fire and magic do; where nothing was painted it becomes a soft, half clear colour.
    void shine(const Mask& mask, const Paint& paint, float strength = 1);
    void erase(const Mask& mask);
    void place(const Canvas& picture, int x, int y, float opacity = 1);
    void place(const Image& picture, int x, int y);

    // A dark or coloured border of even width around the shape.
    void outline(const Mask& shape, float width, Color color);
    // What the shape casts on the ground behind it.
    void shadow(const Mask& shape, float blur, int dx, int dy, float opacity = 0.6f);
    void glow(const Mask& shape, float radius, Color color, float strength = 1);
    // Darkness along the inner edge, as if the shape were sunk in.
    void innerShadow(const Mask& shape, float blur, Color color, int dx = 0, int dy = 0);
    // The shape as a solid thing with rounded edges `bevel` pixels wide.
    void relief(const Mask& shape, const Material& material, float bevel, float strength = 1);
    // The bright upper half of polished buttons and gems.
    void gloss(const Mask& shape, float opacity = 0.35f, float share = 0.5f);
    // Makes the surface uneven: stone, metal, canvas. Only what is painted already changes.
    void grain(const Mask& mask, float amount, float size, uint32_t seed, float stretch = 1);

    Image toImage() const;

private:
    struct Pixel {
        float r = 0, g = 0, b = 0, a = 0;  // premultiplied
    };
    Pixel& at(int x, int y) {
        return _pixels[static_cast<size_t>(y) * static_cast<size_t>(_width) + static_cast<size_t>(x)];
    }
    const Pixel& at(int x, int y) const { return const_cast<Canvas*>(this)->at(x, y); }

    int _width;
    int _height;
    std::vector<Pixel> _pixels;
};

}  // namespace artwork
