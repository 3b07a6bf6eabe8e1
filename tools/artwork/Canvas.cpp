/*
 * Blends colours into a grid of premultiplied pixels through masks that tell how much of each
 * pixel is covered. Outline, shadow, inner shadow and gloss derive a new mask and hand it to
 * paint, and glow hands its own to shine; the other drawing methods change pixels themselves. Each
 * call works on what earlier calls left, so the order of calls is the order of layers. No colour
 * part may exceed its alpha, because toImage divides by alpha at the end to get straight colours.
 */
#include "Canvas.h"

#include <cmath>

#include "Noise.h"

namespace artwork {

// The colours are held beyond both ends. With top 10 and bottom 30, y 15 gives a quarter of the
// way. The two ends must differ, as their distance is a divisor. Everything is captured by value,
// so the paint may outlive the call.
Paint vertical(Color upper, Color lower, float top, float bottom) {
    return [=](float, float y) { return mix(upper, lower, clamp01((y - top) / (bottom - top))); };
}

// Beyond the radius the outer colour goes on unchanged. The radius must be above zero.
Paint radial(Color inner, Color outer, float x, float y, float radius) {
    return [=](float px, float py) { return mix(inner, outer, clamp01(std::hypot(px - x, py - y) / radius)); };
}

Canvas::Canvas(int width, int height)
    : _width(width), _height(height), _pixels(static_cast<size_t>(width) * static_cast<size_t>(height)) {}

// The mask is read at every canvas pixel, so it needs the canvas's size, as the masks from shape()
// have.
void Canvas::paint(const Mask& mask, const Paint& paint, float opacity) {
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < _width; ++x) {
            const float cover = mask.at(x, y) * opacity;
            if (cover <= 0) continue;
            // Paints are asked at the middle of the pixel, hence the added half.
            const Color color = paint(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
            // Opacity may be above 1 to firm up soft edges; the clamp keeps the blend valid.
            const float alpha = clamp01(cover * color.a);
            Pixel& pixel = at(x, y);
            const float rest = 1 - alpha;
            // The paint's colour is straight and is multiplied by alpha here, while the pixel
            // already is premultiplied and is just scaled by the rest.
            pixel = {color.r * alpha + pixel.r * rest, color.g * alpha + pixel.g * rest,
                     color.b * alpha + pixel.b * rest, alpha + pixel.a * rest};
        }
    }
}

void Canvas::shine(const Mask& mask, const Paint& paint, float strength) {
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < _width; ++x) {
            const float cover = mask.at(x, y) * strength;
            if (cover <= 0) continue;
            const Color color = paint(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
            // Strong light saturates softly and so keeps its colour. On a solid surface it adds up; where nothing lies
            // behind, it covers fainter light.
            const float light = 1 - std::exp(-cover * color.a);
            Pixel& pixel = at(x, y);
            // The fourth power lets only nearly solid pixels count as a surface: alpha 0.5 gives
            // 0.06, so old light there is mostly covered, while alpha 1 makes rest 1 and the light
            // is purely added.
            const float solid = pixel.a * pixel.a * pixel.a * pixel.a;
            const float rest = 1 - light * (1 - solid);
            pixel.r = pixel.r * rest + color.r * light;
            pixel.g = pixel.g * rest + color.g * light;
            pixel.b = pixel.b * rest + color.b * light;
            pixel.a += (1 - pixel.a) * light;
            // Alpha has to be raised before this. The cap keeps the pixel validly premultiplied;
            // on a solid pixel the sum stops at 1.
            pixel.r = std::min(pixel.r, pixel.a);
            pixel.g = std::min(pixel.g, pixel.a);
            pixel.b = std::min(pixel.b, pixel.a);
        }
    }
}

void Canvas::erase(const Mask& mask) {
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < _width; ++x) {
            // Scaling the four parts alike fades the pixel without changing its colour.
            const float rest = 1 - clamp01(mask.at(x, y));
            Pixel& pixel = at(x, y);
            pixel = {pixel.r * rest, pixel.g * rest, pixel.b * rest, pixel.a * rest};
        }
    }
}

void Canvas::place(const Canvas& picture, int x, int y, float opacity) {
    // The bounds clip the picture to the canvas: with x -3 the first column read is 3, and with x
    // 8 on a canvas 10 wide only columns 0 and 1 are read.
    for (int py = std::max(0, -y); py < std::min(picture._height, _height - y); ++py) {
        for (int px = std::max(0, -x); px < std::min(picture._width, _width - x); ++px) {
            const Pixel& source = picture.at(px, py);
            Pixel& pixel = at(x + px, y + py);
            const float rest = 1 - source.a * opacity;
            pixel = {source.r * opacity + pixel.r * rest, source.g * opacity + pixel.g * rest,
                     source.b * opacity + pixel.b * rest, source.a * opacity + pixel.a * rest};
        }
    }
}

void Canvas::place(const Image& picture, int x, int y) {
    // An image holds straight bytes, so it is first turned into a premultiplied canvas, which the
    // other place can then blend.
    Canvas canvas(picture.width, picture.height);
    for (int py = 0; py < picture.height; ++py) {
        for (int px = 0; px < picture.width; ++px) {
            const uint8_t* from = picture.at(px, py);
            const float alpha = static_cast<float>(from[3]) / 255;
            const auto part = [&](int i) { return static_cast<float>(from[i]) / 255 * alpha; };
            canvas.at(px, py) = {part(0), part(1), part(2), alpha};
        }
    }
    place(canvas, x, y);
}

void Canvas::outline(const Mask& shape, float width, Color color) {
    // Covers the inside of the shape as well, so call it before painting the shape itself.
    paint(shape.grown(width), color);
}

void Canvas::shadow(const Mask& shape, float blur, int dx, int dy, float opacity) {
    paint(shape.moved(dx, dy).blurred(blur), palette::INK, opacity);
}

void Canvas::glow(const Mask& shape, float radius, Color color, float strength) {
    shine(shape.blurred(radius), color, strength);
}

void Canvas::innerShadow(const Mask& shape, float blur, Color color, int dx, int dy) {
    // The inverse of the moved shape is blurred first and then cut by the shape, so darkness
    // creeps in from the edges. A positive dy puts more of it along the top.
    paint(shape * shape.moved(dx, dy).inverted().blurred(blur), color);
}

void Canvas::relief(const Mask& shape, const Material& material, float bevel, float strength) {
    // The blurred mask serves as a height map: its differences between neighbouring pixels are the
    // slopes of the bevel.
    const Mask surface = shape.blurred(bevel);
    // Half way between the light and the eye, which looks straight down.
    constexpr float LIGHT_X = -0.48f, LIGHT_Y = -0.68f, LIGHT_Z = 0.55f;
    constexpr float HALF_X = -0.27f, HALF_Y = -0.39f, HALF_Z = 0.88f;
    // A wider blur makes flatter slopes, so the bevel is multiplied in again to keep the edges
    // equally marked.
    const float steepness = strength * bevel * 2.2f;
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < _width; ++x) {
            const float cover = shape.at(x, y);
            if (cover <= 0) continue;
            const float slopeX = (surface.nearest(x + 1, y) - surface.nearest(x - 1, y)) * 0.5f * steepness;
            const float slopeY = (surface.nearest(x, y + 1) - surface.nearest(x, y - 1)) * 0.5f * steepness;
            const float length = std::sqrt(slopeX * slopeX + slopeY * slopeY + 1);
            // The dot product of the surface normal and the light. On flat ground the slopes are 0
            // and the length is 1, so this is LIGHT_Z and the tone stays at 0.5 plus the sky.
            const float lit = (-slopeX * LIGHT_X - slopeY * LIGHT_Y + LIGHT_Z) / length;
            // The sky lights what is higher up a little more.
            const float sky = 0.16f * (0.5f - static_cast<float>(y) / height());
            const float tone = clamp01(0.5f + sky + (lit - LIGHT_Z) * 0.85f);
            // Tone 0.5 is the middle colour; 0.25 lies half way to dark and 0.75 half way to
            // light.
            Color color = tone < 0.5f ? mix(material.dark, material.mid, tone * 2)
                                      : mix(material.mid, material.light, tone * 2 - 1);
            const float mirrored = std::max(0.0f, (-slopeX * HALF_X - slopeY * HALF_Y + HALF_Z) / length);
            // The factor 1 - 1 / length is 0 on flat ground, so highlights appear on the bevel and
            // not across the face.
            color = mix(color, {1, 1, 1, color.a},
                        material.shine * smoothstep(0.965f, 1.0f, mirrored) * (1 - 1 / length) * 2);
            Pixel& pixel = at(x, y);
            const float alpha = cover * color.a;
            const float rest = 1 - alpha;
            pixel = {color.r * alpha + pixel.r * rest, color.g * alpha + pixel.g * rest,
                     color.b * alpha + pixel.b * rest, alpha + pixel.a * rest};
        }
    }
}

void Canvas::gloss(const Mask& shape, float opacity, float share) {
    int top = _height;
    int bottom = 0;
    // Only the middle column is searched for the shape's height, so a shape that misses it gets no
    // gloss. Rows 10 to 49 give top 10 and bottom 50, and a share of 0.5 ends the gloss at 30.
    for (int y = 0; y < _height; ++y) {
        if (shape.at(_width / 2, y) < 0.5f) continue;
        top = std::min(top, y);
        bottom = std::max(bottom, y + 1);
    }
    if (top >= bottom) return;
    const auto start = static_cast<float>(top);
    const float end = start + static_cast<float>(bottom - top) * share;
    // The parameter hides the method of the same name, hence this->.
    const Mask upper = shape * this->shape([&](Pen& pen) { pen.box(0, 0, width(), end).fill(); });
    paint(upper, vertical({1, 1, 1, opacity}, {1, 1, 1, opacity * 0.2f}, start, end));
}

void Canvas::grain(const Mask& mask, float amount, float size, uint32_t seed, float stretch) {
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < _width; ++x) {
            const float cover = mask.at(x, y);
            if (cover <= 0) continue;
            // Stretch divides only x, so values above 1 draw the grain out sideways.
            const float value = clouds(static_cast<float>(x) / (size * stretch), static_cast<float>(y) / size, seed, 3);
            // A noise value of 0.5 changes nothing; with amount 0.2 and full cover, 1 brightens to
            // 1.2 and 0 darkens to 0.8.
            const float factor = 1 + (value - 0.5f) * 2 * amount * cover;
            Pixel& pixel = at(x, y);
            pixel.r = std::min(pixel.r * factor, pixel.a);
            pixel.g = std::min(pixel.g * factor, pixel.a);
            pixel.b = std::min(pixel.b * factor, pixel.a);
        }
    }
}

Image Canvas::toImage() const {
    Image image(_width, _height);
    // The fixed seed makes the same canvas give the same image on each run.
    Random random(1);
    for (int y = 0; y < _height; ++y) {
        for (int x = 0; x < _width; ++x) {
            Pixel pixel = at(x, y);
            uint8_t* out = image.at(x, y);
            // Taken before neighbours are added, so a clear pixel stays clear and borrows just
            // their colour.
            const auto alpha = static_cast<uint8_t>(std::lround(clamp01(pixel.a) * 255));
            if (alpha == 0) {
                // A clear pixel takes its neighbours' colour, so that smooth scaling draws no dark seam.
                for (int dy = -1; dy <= 1; ++dy) {
                    for (int dx = -1; dx <= 1; ++dx) {
                        if (x + dx < 0 || y + dy < 0 || x + dx >= _width || y + dy >= _height) continue;
                        const Pixel& near = at(x + dx, y + dy);
                        // The sum includes alpha, so the division below yields an average in which
                        // more solid neighbours weigh more.
                        pixel = {pixel.r + near.r, pixel.g + near.g, pixel.b + near.b, pixel.a + near.a};
                    }
                }
            }
            // Nothing painted here or next to it: the pixel is left as the image was created, and
            // the division by zero is avoided.
            if (pixel.a <= 0) continue;
            // A trace of noise hides the steps in wide gradients.
            const float dither = random.unit() - 0.5f;
            const float parts[] = {pixel.r, pixel.g, pixel.b};
            // One dither value serves the three parts, so the noise alters brightness rather than
            // hue.
            for (int i = 0; i < 3; ++i) {
                out[i] = static_cast<uint8_t>(std::lround(std::clamp(parts[i] / pixel.a * 255 + dither, 0.0f, 255.0f)));
            }
            out[3] = alpha;
        }
    }
    return image;
}

}  // namespace artwork
