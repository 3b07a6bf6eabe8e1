#include "Field.h"

#include <algorithm>
#include <cmath>

#include "Camera.h"
#include "artwork/Atlas.h"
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

// The grid that the game lays over the picture: its first column and line lie just outside, at the upper left.
constexpr float CELL_WIDTH = 32, CELL_HEIGHT = 28;  // a cell reaches two columns and two lines far
constexpr float FIRST_COLUMN = -64, FIRST_LINE = 32;

struct Spot {
    float x, y;
};

Spot middleOf(int column, int line) {
    return {FIRST_COLUMN + static_cast<float>(column) * CELL_WIDTH,
            FIRST_LINE + static_cast<float>(line) * CELL_HEIGHT};
}

float shareAt(const FieldPlan& plan, char kind, Spot spot) {
    return plan.shareOf(kind, (spot.x - FIRST_COLUMN) / CELL_WIDTH, (spot.y - FIRST_LINE) / CELL_HEIGHT);
}

// What the ground is made of.
struct Earth {
    Vector ground, patch, path, water;
};

// Water lies lower than the ground: its far bank shows, and it is darker where it is deep.
Vector paintWater(const Earth& earth, const FieldPlan& plan, Spot spot, float share, float fine) {
    constexpr float BANK = 20;
    const float behind = shareAt(plan, '~', {spot.x, spot.y - BANK}) + 0.3f * fine;
    if (behind < 0.5f) return mix(earth.path, earth.patch, 0.5f) * (0.45f + 0.25f * behind);
    const float ripple = 0.07f * std::round(fine * 9);
    return earth.water * (1.12f - 0.3f * smooth(0.6f, 1, share) + ripple);
}

Vector paintEarth(const Earth& earth, const FieldPlan& plan, Spot spot, uint32_t seed) {
    const float u = spot.x, v = spot.y * 1.25f;  // we look down at a slant
    const float fine = artwork::clouds(u / 46, v / 46, seed + 1, 3) - 0.5f;
    const float wet = shareAt(plan, '~', spot) + 0.3f * fine;

    const float growth = shareAt(plan, '#', spot) + 0.5f * fine;
    const float trodden = shareAt(plan, ':', spot) + 0.5f * fine;
    const float cloud = artwork::clouds(u / 330, v / 330, seed, 3) + 0.2f * fine;
    Vector color = mix(earth.ground, earth.patch, smooth(0.47f, 0.53f, cloud));
    color = mix(color, earth.patch * 0.82f, smooth(0.4f, 0.6f, growth));
    color = mix(color, earth.path, smooth(0.42f, 0.5f, trodden));
    const float pathEdge = smooth(0.34f, 0.42f, trodden) - smooth(0.42f, 0.5f, trodden);
    const float shore = smooth(0.3f, 0.5f, wet);
    color = color * (1 - 0.16f * pathEdge - 0.24f * shore + 0.08f * std::round(fine * 7));
    return wet < 0.48f ? color : mix(color, paintWater(earth, plan, spot, wet, fine), smooth(0.48f, 0.53f, wet));
}

// Drawn in blocks of equal colour, like brush strokes.
artwork::Image paintGround(const Role& role, const FieldPlan& plan, const ModelBook& book, uint32_t seed) {
    constexpr int STROKE = 2;
    const Earth earth{findColor(role, book, "ground"), findColor(role, book, "patch"), findColor(role, book, "path"),
                      findColor(role, book, "water")};
    artwork::Image image(WIDTH, HEIGHT);
    for (int y = 0; y < HEIGHT; y += STROKE) {
        for (int x = 0; x < WIDTH; x += STROKE) {
            const Vector color = paintEarth(earth, plan, {static_cast<float>(x), static_cast<float>(y)}, seed);
            for (int i = 0; i < STROKE * STROKE; ++i) setPixel(image.at(x + i % STROKE, y + i / STROKE), color);
        }
    }
    return image;
}

struct Sprite {
    artwork::Image image;
    float originX, originY;
    int linesBehind = 0;  // that it hides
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
            Sprite sprite{photograph(solids, camera), camera.originX, camera.originY};
            const float height = camera.originY - static_cast<float>(artwork::trimFrame("", sprite.image).offsetY);
            sprite.linesBehind = static_cast<int>(height / CELL_HEIGHT);
            sprites.push_back(std::move(sprite));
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

// How many lines behind a cell nobody can stand on, where a tall thing would seem to be trodden on.
int countBlockedBehind(const FieldPlan& plan, int column, int line) {
    int lines = 0;
    while (lines < FieldPlan::LINES) {
        const int next = line - lines - 1;
        const bool isBetween = plan.at(column, next) == ' ';
        if (isBetween ? !plan.isBlocked(column - 1, next) || !plan.isBlocked(column + 1, next)
                      : !plan.isBlocked(column, next)) {
            break;
        }
        ++lines;
    }
    return lines;
}

const Sprite& choose(const std::vector<Sprite>& sprites, int roomBehind, artwork::Random& random) {
    std::vector<const Sprite*> fitting;
    for (const Sprite& sprite : sprites) {
        if (sprite.linesBehind <= roomBehind + 1) fitting.push_back(&sprite);
    }
    if (fitting.empty()) return *std::ranges::min_element(sprites, {}, &Sprite::linesBehind);
    return *fitting[static_cast<size_t>(random.below(static_cast<int>(fitting.size())))];
}

void strewLitter(artwork::Image& image, const FieldPlan& plan, const std::vector<Sprite>& litter,
                 artwork::Random& random) {
    constexpr int COUNT = 360;
    for (int i = 0; i < COUNT && !litter.empty(); ++i) {
        const Spot spot{random.unit() * WIDTH, random.unit() * HEIGHT};
        const Sprite& sprite = litter[static_cast<size_t>(random.below(static_cast<int>(litter.size())))];
        if (shareAt(plan, '~', spot) < 0.1f) place(image, sprite, spot.x, spot.y, 5);
    }
}

// Fills the blocked cells, from the farthest to the nearest.
void plant(artwork::Image& image, const FieldPlan& plan, const std::vector<Sprite>& border, artwork::Random& random) {
    constexpr int OUTSIDE = 3;  // lines below the picture whose tips still show
    constexpr float DENSITY = 0.8f, SHADOW = 44;
    for (int line = 0; line < FieldPlan::LINES + OUTSIDE && !border.empty(); ++line) {
        for (int column = line % 2 == 0 ? 1 : 0; column < FieldPlan::COLUMNS; column += 2) {
            const int roomBehind = countBlockedBehind(plan, column, line);
            if (plan.at(column, line) != '#' || (roomBehind > 1 && random.unit() > DENSITY)) continue;
            const Spot spot = middleOf(column, line);
            place(image, choose(border, roomBehind, random), spot.x + random.between(-9, 9),
                  spot.y + random.between(-2, 12), SHADOW);
        }
    }
}

}  // namespace

artwork::Image paintField(const Role& role, const FieldPlan& plan, const ModelBook& book) {
    const uint32_t seed = artwork::hashOf("field " + role.number);
    artwork::Random random(seed);
    artwork::Image image = paintGround(role, plan, book, seed);
    strewLitter(image, plan, photographProps(role.litter, 2.2f * ZOOM, role, book), random);
    plant(image, plan, photographProps(role.border, 1.5f * ZOOM, role, book), random);
    return image;
}

}  // namespace figures
