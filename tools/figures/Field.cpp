#include "Field.h"

#include <algorithm>
#include <cmath>

#include "Camera.h"
#include "artwork/Noise.h"

namespace figures {
namespace {

// The grid of cells that the game lays over a field reaches this far; 2 pixels a design point.
constexpr int WIDTH = 2752;
constexpr int HEIGHT = 1600;
constexpr float ZOOM = 36;  // as for the figures that walk here

Vector findColor(const Role& role, const ModelBook& book, const std::string& name) {
    const auto own = role.colors.find(name);
    return own != role.colors.end() ? own->second.color : book.getColors().at(name).color;
}

void setPixel(uint8_t* pixel, Vector color) {
    const float parts[] = {color.x, color.y, color.z};
    for (int i = 0; i < 3; ++i) pixel[i] = static_cast<uint8_t>(std::lround(std::clamp(parts[i], 0.0f, 1.0f) * 255));
    pixel[3] = 255;
}

// Patches of a second colour, and a path that winds through them. Drawn in blocks of equal colour, like brush strokes.
artwork::Image paintGround(const Role& role, const ModelBook& book, uint32_t seed) {
    constexpr int STROKE = 2;
    const Vector ground = findColor(role, book, "ground"), patch = findColor(role, book, "patch"),
                 path = findColor(role, book, "path");
    artwork::Image image(WIDTH, HEIGHT);
    for (int y = 0; y < HEIGHT; y += STROKE) {
        for (int x = 0; x < WIDTH; x += STROKE) {
            const auto u = static_cast<float>(x), v = static_cast<float>(y) * 1.25f;
            const float fine = artwork::clouds(u / 46, v / 46, seed + 1, 3) - 0.5f;
            const float winding = std::abs(artwork::clouds(u / 900, v / 900, seed + 2, 3) - 0.5f) + 0.05f * fine;
            Vector color =
                mix(ground, patch, smooth(0.47f, 0.53f, artwork::clouds(u / 330, v / 330, seed, 3) + 0.2f * fine));
            color = mix(color, path, smooth(0.042f, 0.03f, winding));
            const float edge = smooth(0.055f, 0.04f, winding) - smooth(0.042f, 0.03f, winding);
            color = color * (1 - 0.16f * edge + 0.08f * std::round(fine * 7));
            for (int i = 0; i < STROKE * STROKE; ++i) setPixel(image.at(x + i % STROKE, y + i / STROKE), color);
        }
    }
    return image;
}

struct Sprite {
    artwork::Image image;
    float originX, originY;
};

// Each model from a few sides.
std::vector<Sprite> photographProps(const std::vector<std::string>& models, float zoom, const Role& role,
                                    const ModelBook& book) {
    constexpr int SIDES = 3;
    std::vector<Sprite> sprites;
    for (const std::string& model : models) {
        const Solids solids = build(book.getModel(model), {}, role.colors, book.getColors());
        for (int side = 0; side < SIDES; ++side) {
            constexpr Camera CAMERA{.width = 240, .height = 300, .originX = 120, .originY = 250, .tilt = 26};
            Camera camera = CAMERA;
            camera.zoom = zoom;
            camera.yaw = static_cast<float>(side) * 130;
            sprites.push_back({photograph(solids, camera), camera.originX, camera.originY});
        }
    }
    return sprites;
}

void blend(uint8_t* pixel, const uint8_t* over, float opacity) {
    const float alpha = static_cast<float>(over[3]) / 255 * opacity;
    for (int i = 0; i < 3; ++i) {
        pixel[i] = static_cast<uint8_t>(
            std::lround(std::lerp(static_cast<float>(pixel[i]), static_cast<float>(over[i]), alpha)));
    }
}

// Puts a sprite's foot on the ground, with a soft shadow to its right.
void place(artwork::Image& image, const Sprite& sprite, float x, float y, float shadow) {
    constexpr uint8_t DARK[] = {16, 14, 26, 255};
    const auto inside = [&](int px, int py) { return px >= 0 && py >= 0 && px < image.width && py < image.height; };
    const auto reachX = static_cast<int>(shadow), reachY = reachX / 2;
    for (int dy = -reachY; dy <= reachY; ++dy) {
        for (int dx = -reachX; dx <= reachX; ++dx) {
            const int px = static_cast<int>(x + shadow * 0.3f) + dx, py = static_cast<int>(y) + dy;
            const float distance = std::hypot(static_cast<float>(dx), static_cast<float>(dy) * 2) / shadow;
            if (inside(px, py)) blend(image.at(px, py), DARK, 0.45f * smooth(1, 0.5f, distance));
        }
    }
    for (int sy = 0; sy < sprite.image.height; ++sy) {
        for (int sx = 0; sx < sprite.image.width; ++sx) {
            const int px = static_cast<int>(x - sprite.originX) + sx, py = static_cast<int>(y - sprite.originY) + sy;
            if (inside(px, py)) blend(image.at(px, py), sprite.image.at(sx, sy), 1);
        }
    }
}

struct Spot {
    float x, y;
};

// Along all edges; at the lower one only the tips show.
std::vector<Spot> findBorderSpots(artwork::Random& random) {
    constexpr float STEP = 74, DEPTH = 70;
    std::vector<Spot> spots;
    for (float x = 0; x < WIDTH; x += STEP) {
        for (const float y : {30.0f, 90.0f, HEIGHT + 70.0f}) {
            if (random.unit() < 0.8f) spots.push_back({x + random.between(-30, 30), y + random.between(-24, 30)});
        }
    }
    for (float y = 120; y < HEIGHT; y += STEP) {
        for (const float x : {0.0f, static_cast<float>(WIDTH)}) {
            const float inwards = random.between(-30, DEPTH);
            if (random.unit() < 0.8f) spots.push_back({x == 0 ? inwards : x - inwards, y});
        }
    }
    std::ranges::sort(spots, {}, &Spot::y);
    return spots;
}

}  // namespace

artwork::Image paintField(const Role& role, const ModelBook& book) {
    constexpr int LITTER = 280;
    const uint32_t seed = artwork::hashOf("field " + role.number);
    artwork::Random random(seed);
    artwork::Image image = paintGround(role, book, seed);
    const std::vector<Sprite> litter = photographProps(role.litter, 2.2f * ZOOM, role, book);
    for (int i = 0; i < LITTER && !litter.empty(); ++i) {
        const float x = random.unit() * WIDTH, y = random.unit() * HEIGHT;
        place(image, litter[static_cast<size_t>(random.below(static_cast<int>(litter.size())))], x, y, 5);
    }
    const std::vector<Sprite> border = photographProps(role.border, 1.7f * ZOOM, role, book);
    for (const Spot& spot : findBorderSpots(random)) {
        if (border.empty()) break;
        place(image, border[static_cast<size_t>(random.below(static_cast<int>(border.size())))], spot.x, spot.y, 52);
    }
    return image;
}

}  // namespace figures
