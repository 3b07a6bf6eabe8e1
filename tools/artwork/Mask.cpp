/*
 * Draws vector shapes with cairo and turns them into grids of float coverage that can be blurred,
 * grown, shifted and multiplied. A Pen collects a path, and fill, stroke or cut uses it up. The
 * drawing constructor of Mask lends a Pen to its callback, then copies the finished 8-bit surface
 * into floats and frees cairo's objects. From there on the operations are plain arithmetic; they
 * return a new Mask and leave their source unchanged.
 */
#include "Mask.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "Fonts.h"

namespace artwork {

Pen& Pen::moveTo(float x, float y) {
    cairo_move_to(_context, x, y);
    return *this;
}

Pen& Pen::lineTo(float x, float y) {
    cairo_line_to(_context, x, y);
    return *this;
}

Pen& Pen::curveTo(float x1, float y1, float x2, float y2, float x, float y) {
    cairo_curve_to(_context, x1, y1, x2, y2, x, y);
    return *this;
}

Pen& Pen::close() {
    cairo_close_path(_context);
    return *this;
}

// Starting a new sub-path drops the current point, so cairo takes the first cairo_line_to as a
// move and no line joins this figure to an earlier one.
Pen& Pen::polygon(const std::vector<Point>& points) {
    cairo_new_sub_path(_context);
    for (const Point& point : points) cairo_line_to(_context, point.x, point.y);
    return close();
}

Pen& Pen::circle(float x, float y, float radius) {
    cairo_new_sub_path(_context);
    // Without the new sub-path cairo would draw a line from the current point to the start of the
    // arc.
    cairo_arc(_context, x, y, radius, 0, 2 * std::numbers::pi);
    return close();
}

// The path survives restore, but the scale does not, so a later stroke has the same width all
// round. Both radii must differ from 0, because cairo rejects a scale of 0.
Pen& Pen::ellipse(float x, float y, float radiusX, float radiusY) {
    save().move(x, y).scale(radiusX, radiusY).circle(0, 0, 1);
    return restore();
}

Pen& Pen::box(float x, float y, float width, float height, float radius) {
    // Keeps opposite corners from overlapping: a box of 40 by 10 with radius 8 gets 5.
    radius = std::min({radius, width / 2, height / 2});
    if (radius <= 0) {
        cairo_rectangle(_context, x, y, width, height);
        return *this;
    }
    constexpr double QUARTER = std::numbers::pi / 2;
    // Clockwise from the upper right corner; cairo adds the straight sides by joining each arc to
    // the end of the one before.
    cairo_new_sub_path(_context);
    cairo_arc(_context, x + width - radius, y + radius, radius, -QUARTER, 0);
    cairo_arc(_context, x + width - radius, y + height - radius, radius, 0, QUARTER);
    cairo_arc(_context, x + radius, y + height - radius, radius, QUARTER, 2 * QUARTER);
    cairo_arc(_context, x + radius, y + radius, radius, 2 * QUARTER, 3 * QUARTER);
    return close();
}

// `cut` should be at most half the shorter side, or the corners cross.
Pen& Pen::cutBox(float x, float y, float width, float height, float cut) {
    return polygon({{x + cut, y},
                    {x + width - cut, y},
                    {x + width, y + cut},
                    {x + width, y + height - cut},
                    {x + width - cut, y + height},
                    {x + cut, y + height},
                    {x, y + height - cut},
                    {x, y + cut}});
}

Pen& Pen::star(float x, float y, float outer, float inner, int points, float turn) {
    std::vector<Point> corners;
    for (int i = 0; i < points * 2; ++i) {
        // The -90 points the first tip upwards, since y runs down. Five points give steps of 36
        // degrees: a tip at -90, a notch at -54, the next tip at -18.
        const float angle =
            (turn - 90 + 180.0f * static_cast<float>(i) / static_cast<float>(points)) * std::numbers::pi_v<float> / 180;
        const float radius = i % 2 == 0 ? outer : inner;
        corners.push_back({x + radius * std::cos(angle), y + radius * std::sin(angle)});
    }
    return polygon(corners);
}

// Only adds the letters to the path, so the caller still has to fill or stroke them. At size 40
// the baseline lies 14 below `y`.
float Pen::text(const std::string& text, const std::string& font, float size, float x, float y, float spacing) {
    const float width = measureText(text, font, size, spacing);
    // Capitals and digits are about 0.7 of the size high.
    moveTo(x - width / 2, y + size * 0.35f);
    appendText(_context, text, font, size, spacing);
    return width;
}

void Pen::fill() {
    cairo_fill(_context);
}

void Pen::stroke(float width) {
    cairo_set_line_width(_context, width);
    cairo_set_line_join(_context, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(_context, CAIRO_LINE_CAP_ROUND);
    cairo_stroke(_context);
}

void Pen::cut() {
    // DEST_OUT keeps what the path does not cover: an edge pixel covered by half drops from 1 to
    // 0.5. The operator must go back to OVER, or later fills would erase too.
    cairo_set_operator(_context, CAIRO_OPERATOR_DEST_OUT);
    cairo_fill(_context);
    cairo_set_operator(_context, CAIRO_OPERATOR_OVER);
}

Pen& Pen::save() {
    cairo_save(_context);
    return *this;
}

Pen& Pen::restore() {
    cairo_restore(_context);
    return *this;
}

// Affects only points added afterwards. Of several transforms the last one called applies to them
// first.
Pen& Pen::move(float x, float y) {
    cairo_translate(_context, x, y);
    return *this;
}

Pen& Pen::scale(float x, float y) {
    cairo_scale(_context, x, y);
    return *this;
}

Pen& Pen::turn(float degrees) {
    cairo_rotate(_context, degrees * std::numbers::pi / 180);
    return *this;
}

Mask::Mask(int width, int height, const std::function<void(Pen&)>& draw) : Mask(width, height) {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, width, height);
    cairo_t* context = cairo_create(surface);
    cairo_set_antialias(context, CAIRO_ANTIALIAS_BEST);
    Pen pen(context);
    draw(pen);
    // Cairo may hold back drawing, so it has to be flushed before the bytes are read.
    cairo_surface_flush(surface);
    const unsigned char* data = cairo_image_surface_get_data(surface);
    // Rows are padded, so they must be stepped by the stride and not by the width.
    const int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) at(x, y) = static_cast<float>(data[y * stride + x]) / 255.0f;
    }
    cairo_destroy(context);
    cairo_surface_destroy(surface);
}

float Mask::nearest(int x, int y) const {
    return at(std::clamp(x, 0, _width - 1), std::clamp(y, 0, _height - 1));
}

namespace {

// Running means over `reach` values to both sides; what lies outside counts as 0.

void blurRow(float* row, int width, int reach, std::vector<float>& copy) {
    copy.assign(row, row + width);
    const float weight = 1.0f / static_cast<float>(2 * reach + 1);
    float sum = 0;
    // Holds the window for x = 0 except its last value, which the loop adds. With reach 1 the row
    // 0, 1, 0 becomes a third everywhere.
    for (int x = 0; x < std::min(reach, width); ++x) sum += copy[static_cast<size_t>(x)];
    for (int x = 0; x < width; ++x) {
        if (x + reach < width) sum += copy[static_cast<size_t>(x + reach)];
        if (x - reach - 1 >= 0) sum -= copy[static_cast<size_t>(x - reach - 1)];
        row[x] = sum * weight;
    }
}

// All columns at once, row by row, which suits the processor's cache.
void blurColumns(Mask& mask, int reach) {
    const int width = mask.getWidth();
    const int height = mask.getHeight();
    // Rows are overwritten while later windows still have to subtract their old values.
    const Mask copy = mask;
    const float weight = 1.0f / static_cast<float>(2 * reach + 1);
    std::vector<float> sums(static_cast<size_t>(width));
    const auto add = [&](int y, float sign) {
        if (y < 0 || y >= height) return;
        const float* row = &copy.at(0, y);
        for (size_t x = 0; x < sums.size(); ++x) sums[x] += sign * row[x];
    };
    for (int y = 0; y < reach; ++y) add(y, 1);
    for (int y = 0; y < height; ++y) {
        add(y + reach, 1);
        add(y - reach - 1, -1);
        float* row = &mask.at(0, y);
        for (size_t x = 0; x < sums.size(); ++x) row[x] = sums[x] * weight;
    }
}

}  // namespace

Mask Mask::blurred(float radius) const {
    Mask result = *this;
    if (radius <= 0) return result;
    // Three running means look like a Gaussian; the last ones carry the fraction.
    std::vector<float> copy;
    for (int pass = 0; pass < 3; ++pass) {
        // Radius 1 gives reaches of 0, 1 and 1, radius 6 gives 3, 4 and 4. Below about 0.27 all
        // three are 0 and nothing is blurred.
        const int reach = static_cast<int>(radius * 0.6f + static_cast<float>(pass) / 3 + 0.17f);
        if (reach < 1) continue;
        for (int y = 0; y < _height; ++y) blurRow(&result.at(0, y), _width, reach, copy);
        blurColumns(result, reach);
    }
    // Sums of many small numbers may end a trace below 0.
    for (float& value : result._values) value = std::max(value, 0.0f);
    return result;
}

Mask Mask::grown(float radius) const {
    Mask result = *this;
    const int reach = static_cast<int>(std::ceil(radius));
    for (int dy = -reach; dy <= reach; ++dy) {
        for (int dx = -reach; dx <= reach; ++dx) {
            const float distance = std::hypot(static_cast<float>(dx), static_cast<float>(dy));
            // Full weight up to the radius, then a fade over one pixel: with radius 1.5 a pixel at
            // distance 2 gets 0.5. A radius of 0 or less changes nothing.
            const float weight = std::clamp(radius + 1 - distance, 0.0f, 1.0f);
            if (weight <= 0) continue;
            for (int y = std::max(0, -dy); y < std::min(_height, _height - dy); ++y) {
                for (int x = std::max(0, -dx); x < std::min(_width, _width - dx); ++x) {
                    float& value = result.at(x + dx, y + dy);
                    // Reads from the source and not from `result`, or the growth would feed on
                    // itself.
                    value = std::max(value, at(x, y) * weight);
                }
            }
        }
    }
    return result;
}

Mask Mask::inverted() const {
    Mask result = *this;
    for (float& value : result._values) value = 1 - value;
    return result;
}

// Positive values move right and down. With dx = 3 the first three columns become 0 and the last
// three are lost.
Mask Mask::moved(int dx, int dy) const {
    Mask result(_width, _height);
    for (int y = std::max(0, dy); y < std::min(_height, _height + dy); ++y) {
        for (int x = std::max(0, dx); x < std::min(_width, _width + dx); ++x) result.at(x, y) = at(x - dx, y - dy);
    }
    return result;
}

// Both masks must have the same size, as the values are paired by index.
Mask Mask::operator*(const Mask& other) const {
    Mask result = *this;
    for (size_t i = 0; i < _values.size(); ++i) result._values[i] *= other._values[i];
    return result;
}

}  // namespace artwork
