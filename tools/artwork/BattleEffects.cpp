// Light and magic of battles: sheets of frames that the game lays over units and tiles.

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

#include "Glyphs.h"
#include "Kinds.h"
#include "Noise.h"
#include "Ornaments.h"

namespace artwork {
namespace {

constexpr float TURN = 2 * std::numbers::pi_v<float>;

// A point of a cell, from -1 to 1 both ways, y down, at a moment from 0 to 1.
struct Spot {
    float x, y, time;
    uint32_t seed;

    float radius() const { return std::hypot(x, y); }
    float angle() const { return std::atan2(y, x); }
};

float bell(float value, float width) {
    return std::exp(-value * value / (width * width));
}

// Noise that streams past and is back at its start when the time is.
float stream(const Spot& spot, float x, float y, float speedX, float speedY) {
    const auto at = [&](float time) { return clouds(x + speedX * time, y + speedY * time, spot.seed, 4); };
    return std::lerp(at(spot.time), at(spot.time - 1), spot.time);
}

float star(float x, float y, float size) {
    const float dx = std::abs(x) / size, dy = std::abs(y) / size;
    return std::exp(-dx * 4 - dy * dy * 60) + std::exp(-dy * 4 - dx * dx * 60) + std::exp(-(dx * dx + dy * dy) * 16);
}

float lightOrb(const Spot& spot) {
    const float r = spot.radius();
    const float swirl = clouds(3 + 2 * std::cos(spot.angle() + spot.time * TURN),
                               3 + 2 * std::sin(spot.angle() + spot.time * TURN) + r * 3, spot.seed, 3);
    return 2.2f * bell(r, 0.26f) + 1.5f * swirl * std::exp(-r * 3) * smoothstep(1, 0.6f, r);
}

float lightSpark(const Spot& spot) {
    return star(spot.x, spot.y, 0.5f + 0.35f * std::sin(spot.time * TURN)) * 1.6f * smoothstep(1, 0.8f, spot.radius());
}

// A blade's trail that sweeps down to the right.
float lightSlash(const Spot& spot) {
    const float r = std::hypot(spot.x + 0.1f, spot.y - 0.1f);
    const float angle = std::atan2(spot.y - 0.1f, spot.x + 0.1f);
    const float head = std::lerp(-0.9f, 1.5f, std::min(1.0f, spot.time * 1.8f));
    const float along = smoothstep(head - 2.2f, head - 1, angle) * smoothstep(head, head - 1, angle);
    return 3 * along * bell(r - 0.7f, 0.02f + 0.08f * along) * smoothstep(1, 0.55f, spot.time);
}

float lightImpact(const Spot& spot) {
    const float r = spot.radius();
    const float reach = 0.25f + 0.7f * std::sqrt(spot.time);
    const float rays =
        std::pow(0.5f + 0.5f * std::cos(spot.angle() * 9 + noise(spot.angle() * 2, 1, spot.seed) * 4), 6.0f);
    const float fade = 1 - spot.time;
    return fade *
           (2.2f * bell(r, 0.16f + 0.1f * fade) + 1.8f * rays * bell(r - reach * 0.7f, 0.22f) + bell(r - reach, 0.07f));
}

float lightBlast(const Spot& spot) {
    const float grown = 0.3f + 0.6f * std::sqrt(spot.time);
    const float billow = clouds(spot.x * 2.4f / grown, spot.y * 2.4f / grown + spot.time, spot.seed, 5);
    const float edge = smoothstep(1, 0.45f, spot.radius() / grown - (billow - 0.5f) * 0.7f);
    const float burnt = smoothstep(0.25f, 0.75f, billow + (1 - spot.time) * 0.75f - 0.35f);
    return 2.3f * edge * burnt * (1 - spot.time * spot.time);
}

// A ring that runs over the ground.
float lightWave(const Spot& spot) {
    const float r = std::hypot(spot.x, spot.y * 1.6f - 0.3f);
    const float reach = 0.12f + 0.8f * std::sqrt(spot.time);
    const float dust = 0.5f + clouds(spot.angle() * 2 + 9, r * 4, spot.seed, 3);
    return (1 - spot.time) * dust * (2 * bell(r - reach, 0.08f) + 0.8f * smoothstep(reach, 0, r) * (1 - spot.time));
}

// Cracked ice that encloses what stands there.
float lightIce(const Spot& spot) {
    const float edge =
        std::abs(spot.x) * 1.15f + std::abs(spot.y) * 0.72f + 0.16f * std::abs(std::sin(spot.angle() * 5));
    const float cracks = smoothstep(0.62f, 0.85f, ridges(spot.x * 1.6f, spot.y * 1.2f, spot.seed, 3));
    const float glint = bell(spot.x + spot.y * 0.5f - std::lerp(-1.8f, 1.8f, spot.time), 0.12f);
    return smoothstep(0.86f, 0.78f, edge) * (0.5f + 0.9f * cracks + 0.8f * glint + 0.7f * bell(edge - 0.78f, 0.05f));
}

// Crosses that rise in a soft column of light.
float lightHealing(const Spot& spot) {
    float light = 0.55f * bell(spot.x, 0.4f) * smoothstep(-1, 0.4f, spot.y) * smoothstep(1, 0.75f, spot.y);
    Random random(spot.seed);
    for (int i = 0; i < 8; ++i) {
        const float x = random.between(-0.65f, 0.65f), start = random.unit(), size = random.between(0.07f, 0.13f);
        const float way = std::fmod(start + spot.time, 1.0f);
        const float dx = std::abs(spot.x - x), dy = std::abs(spot.y - std::lerp(0.8f, -0.85f, way));
        const float cross = std::max(smoothstep(size, size * 0.8f, dx) * smoothstep(size * 0.36f, size * 0.25f, dy),
                                     smoothstep(size, size * 0.8f, dy) * smoothstep(size * 0.36f, size * 0.25f, dx));
        light += 2 * (cross + 0.3f * bell(std::hypot(dx, dy), size * 1.3f)) * std::sin(way * TURN / 2);
    }
    return light;
}

// Flames of strength around a body.
float lightAura(const Spot& spot) {
    const float flames = stream(spot, std::abs(spot.x) * 2.6f, spot.y * 1.3f, 0, 2);
    const float body = std::hypot(spot.x * 1.25f, spot.y * 0.9f - 0.12f);
    return 2.6f * smoothstep(0.42f, 0.75f, flames) * bell(body - 0.62f, 0.2f) * smoothstep(-1, -0.4f, spot.y) *
           smoothstep(1, 0.6f, spot.y) * smoothstep(1, 0.8f, body);
}

// Stars that circle over a head.
float lightDizziness(const Spot& spot) {
    float light = 0.35f * bell(std::hypot(spot.x, spot.y * 2.6f) - 0.68f, 0.05f);
    for (int i = 0; i < 4; ++i) {
        const float angle = (static_cast<float>(i) + spot.time) * TURN / 4;
        const float depth = 0.75f + 0.25f * std::sin(angle);
        light += depth * 1.8f * star(spot.x - 0.68f * std::cos(angle), spot.y - 0.26f * std::sin(angle), 0.3f * depth);
    }
    return light;
}

float lightShield(const Spot& spot) {
    const float r = spot.radius() / 0.92f;
    const float glint = bell(spot.x * 0.6f + spot.y - std::lerp(-1.6f, 1.6f, spot.time), 0.16f);
    const float inside = smoothstep(1, 0.96f, r);
    return inside * (0.14f + 1.5f * std::pow(std::min(r, 1.0f), 7.0f) + 0.5f * glint +
                     0.9f * bell(std::hypot(spot.x + 0.4f, spot.y + 0.45f), 0.12f));
}

float onTile(const Spot& spot) {
    return smoothstep(1, 0.8f, std::abs(spot.x) + std::abs(spot.y));
}

float lightBurningTile(const Spot& spot) {
    return 2.8f * onTile(spot) * smoothstep(0.4f, 0.78f, stream(spot, spot.x * 2.5f, spot.y * 2, 0, 1.5f));
}

float lightFrozenTile(const Spot& spot) {
    const float cracks = smoothstep(0.6f, 0.86f, ridges(spot.x * 1.5f, spot.y * 1.5f, spot.seed, 4));
    const float glint = bell(spot.x + spot.y - std::lerp(-2.2f, 2.2f, spot.time), 0.16f);
    return onTile(spot) * (0.45f + cracks + 0.7f * glint);
}

float lightBlessedTile(const Spot& spot) {
    const float r = spot.radius();
    const float pulse = spot.time;
    const float signs = 0.5f + 0.5f * std::cos(spot.angle() * 8 + spot.time * TURN);
    return onTile(spot) * (0.35f + 1.2f * bell(r - 0.5f, 0.04f) + 0.9f * signs * bell(r - 0.36f, 0.06f) +
                           (1 - pulse) * bell(r - pulse * 0.8f, 0.08f));
}

// Flies to the left and draws its flames behind it.
float lightComet(const Spot& spot) {
    const float behind = spot.x + 0.45f;
    const float flames = stream(spot, spot.x * 2, spot.y * 3, -2, 0);
    const float width = 0.3f * smoothstep(1.5f, -0.1f, behind);
    const float tail = smoothstep(-0.2f, 0.3f, behind) * bell(spot.y, width + 0.01f) *
                       smoothstep(0.3f, 0.65f, flames + 0.3f - behind * 0.25f);
    return 2.4f * bell(std::hypot(behind, spot.y), 0.27f) + 1.8f * tail * smoothstep(1.4f, 0.9f, behind);
}

float lightBolt(const Spot& spot) {
    const float frame = std::floor(spot.time * 6);
    const auto path = [&](float branch) {
        return (noise(spot.y * 3.5f + frame * 7, branch, spot.seed) - 0.5f) * 0.8f * (1.1f - spot.y * 0.9f) / 1.4f;
    };
    const float away = std::abs(spot.x - path(0.5f));
    // A branch that leaves it on the way down, in every other picture to the other side.
    const float turn = std::fmod(frame, 2.0f) > 0 ? 0.8f : -0.8f;
    const float side = std::abs(spot.x - path(0.5f) - (spot.y + 0.4f) * turn);
    const float branch = smoothstep(-0.42f, -0.38f, spot.y) * smoothstep(0.35f, -0.1f, spot.y);
    const float fade = smoothstep(1, 0.6f, spot.time);
    const float ground = bell(std::hypot(spot.x, (spot.y - 0.72f) * 2.8f), 0.3f);
    return fade *
           (1.6f * std::exp(-away * 26) + 0.8f * std::exp(-away * 7) + branch * std::exp(-side * 30) + 1.4f * ground) *
           smoothstep(1, 0.7f, std::abs(spot.x));
}

float lightPuff(const Spot& spot) {
    return 1.6f * smoothstep(0.95f, 0.2f, spot.radius() + (clouds(spot.x * 2, spot.y * 2, spot.seed, 4) - 0.5f) * 0.9f);
}

struct Look {
    const char* name;
    float (*light)(const Spot& spot);
};
constexpr Look LOOKS[] = {
    {"orb", lightOrb},           {"spark", lightSpark},         {"slash", lightSlash},   {"impact", lightImpact},
    {"blast", lightBlast},       {"wave", lightWave},           {"ice", lightIce},       {"healing", lightHealing},
    {"aura", lightAura},         {"dizziness", lightDizziness}, {"shield", lightShield}, {"burning", lightBurningTile},
    {"frozen", lightFrozenTile}, {"blessed", lightBlessedTile}, {"comet", lightComet},   {"bolt", lightBolt},
    {"puff", lightPuff},
};

// The game cuts a sheet into as many columns as rows, but at least three when there are more than two frames.
void drawFrames(Canvas& canvas, int frames, const std::function<void(Canvas& cell, float time)>& draw) {
    const int columns = frames <= 2 ? frames : std::max(3, static_cast<int>(std::ceil(std::sqrt(frames))));
    drawCells(canvas, columns, (frames + columns - 1) / columns, [&](Canvas& cell, int index) {
        if (index < frames) draw(cell, static_cast<float>(index) / static_cast<float>(frames));
    });
}

// An effect made of light. Options: look (a name from the table above), color, frames.
void drawBattleLight(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::EMBER);
    const std::string name = picture.text("look");
    const Look* look =
        std::find_if(std::begin(LOOKS), std::end(LOOKS), [&](const Look& each) { return name == each.name; });
    if (look == std::end(LOOKS)) throw std::invalid_argument("there is no look " + name);
    drawFrames(canvas, static_cast<int>(picture.value("frames", 1)), [&](Canvas& cell, float time) {
        const float w = cell.width(), h = cell.height();
        cell.paint(cell.everything(), [&](float x, float y) {
            const float light = look->light({x / w * 2 - 1, y / h * 2 - 1, time, picture.seed});
            return mix(color, palette::WHITE, clamp01(light * 0.55f - 0.45f)).withAlpha(1 - std::exp(-1.6f * light));
        });
    });
}

// A sign over a unit that beats like a heart. Options: glyph, color, turn, frames.
void drawBattleSign(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::GOLD);
    const std::string glyph = picture.text("glyph", "exclamation");
    const float turn = picture.value("turn", 0);
    drawFrames(canvas, static_cast<int>(picture.value("frames", 1)), [&](Canvas& cell, float time) {
        const float middle = cell.width() / 2;
        const float beat = std::pow(0.5f + 0.5f * std::cos(time * TURN), 3.0f);
        const GlyphPlace place{middle, middle, cell.width() * (0.6f + 0.14f * beat), turn};
        cell.glow(glyphShape(cell, glyph, place), middle * 0.2f, color, 0.6f + beat);
        drawGlyph(cell, glyph, place, makeMaterial(color, 0.6f));
    });
}

// An arrow on its way to the left.
void drawFlyingArrow(Canvas& canvas, const Picture&) {
    const float w = canvas.width(), middle = canvas.height() / 2;
    const auto part = [&](std::vector<Point> points) {
        return canvas.shape([&](Pen& pen) { pen.polygon(points).fill(); });
    };
    const Mask shaft = part({{w * 0.12f, middle - 1.6f},
                             {w * 0.94f, middle - 1.6f},
                             {w * 0.94f, middle + 1.6f},
                             {w * 0.12f, middle + 1.6f}});
    const Mask head = part({{2, middle}, {w * 0.2f, middle - 6}, {w * 0.16f, middle}, {w * 0.2f, middle + 6}});
    const Mask feathers = part({{w * 0.74f, middle},
                                {w * 0.82f, middle - 6},
                                {w - 2, middle - 6},
                                {w * 0.92f, middle},
                                {w - 2, middle + 6},
                                {w * 0.82f, middle + 6}});
    for (const Mask* mask : {&feathers, &shaft, &head}) canvas.outline(*mask, 1.4f, palette::INK);
    canvas.relief(feathers, getMaterial("#d8d0c0"), 1);
    canvas.relief(shaft, getMaterial("wood"), 1);
    canvas.relief(head, getMaterial("steel"), 2);
}

}  // namespace

Kinds battleEffectKinds() {
    return {{"battlelight", drawBattleLight}, {"battlesign", drawBattleSign}, {"flyingarrow", drawFlyingArrow}};
}

}  // namespace artwork
