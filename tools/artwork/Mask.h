#pragma once

#include <cairo.h>

#include <functional>
#include <string>
#include <vector>

namespace artwork {

struct Point {
    float x = 0, y = 0;
};

// Draws the outline of a mask. Pixels, y down. A path is built first, then filled, stroked or cut out.
class Pen {
public:
    explicit Pen(cairo_t* context) : _context(context) {}

    Pen& moveTo(float x, float y);
    Pen& lineTo(float x, float y);
    Pen& curveTo(float x1, float y1, float x2, float y2, float x, float y);
    Pen& close();
    Pen& polygon(const std::vector<Point>& points);
    Pen& circle(float x, float y, float radius);
    Pen& ellipse(float x, float y, float radiusX, float radiusY);
    Pen& box(float x, float y, float width, float height, float radius = 0);
    // A box whose corners are cut off at 45 degrees.
    Pen& cutBox(float x, float y, float width, float height, float cut);
    Pen& star(float x, float y, float outer, float inner, int points, float turn = 0);
    // Text centred on the point; returns its width.
    float text(const std::string& text, const std::string& font, float size, float x, float y, float spacing = 0);

    void fill();
    void stroke(float width);
    // Takes the path's inside away from what was drawn before.
    void cut();

    Pen& save();
    Pen& restore();
    Pen& move(float x, float y);
    Pen& scale(float x, float y);
    Pen& turn(float degrees);

    cairo_t* getContext() const { return _context; }

private:
    cairo_t* _context;
};

// A coverage from 0 to 1 for each pixel: a shape, its blur, or a height.
class Mask {
public:
    Mask(int width, int height, float value = 0)
        : _width(width), _height(height), _values(static_cast<size_t>(width) * static_cast<size_t>(height), value) {}
    Mask(int width, int height, const std::function<void(Pen&)>& draw);

    int getWidth() const { return _width; }
    int getHeight() const { return _height; }
    float& at(int x, int y) { return _values[index(x, y)]; }
    const float& at(int x, int y) const { return _values[index(x, y)]; }
    // Repeats the edge outside the mask.
    float nearest(int x, int y) const;

    Mask blurred(float radius) const;
    Mask grown(float radius) const;
    Mask shrunk(float radius) const { return inverted().grown(radius).inverted(); }
    Mask inverted() const;
    Mask moved(int dx, int dy) const;
    // Where both are.
    Mask operator*(const Mask& other) const;
    // What is left of this outside the other.
    Mask operator-(const Mask& other) const { return *this * other.inverted(); }

private:
    size_t index(int x, int y) const {
        return static_cast<size_t>(y) * static_cast<size_t>(_width) + static_cast<size_t>(x);
    }

    int _width;
    int _height;
    std::vector<float> _values;
};

}  // namespace artwork
