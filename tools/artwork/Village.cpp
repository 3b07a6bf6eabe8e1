// The village: its island in the clouds, its houses at every grade, and the lights in its trees.

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "Glyphs.h"
#include "Isometric.h"
#include "Kinds.h"
#include "Landscape.h"
#include "Noise.h"
#include "Terrain.h"

namespace artwork {
namespace {

constexpr Color WARM_LIGHT = rgb(0xffd070);

// How a house differs from its neighbours.
struct HouseStyle {
    Color wall, roof;
    Surface surface;
    const char* sign;
};

const HouseStyle& getHouseStyle(int structure) {
    static const std::map<int, HouseStyle> STYLES = {
        {1, {rgb(0x9a6a3c), rgb(0x6a4a30), Surface::PLANKS, "chest"}},
        {2, {rgb(0xd8c49a), rgb(0xa8382a), Surface::PLASTER, "bag"}},
        {3, {rgb(0xa890b8), rgb(0x5a2f80), Surface::PLASTER, "dice"}},
        {4, {rgb(0x8a8880), rgb(0x3c4048), Surface::STONE, "anvil"}},
        {5, {rgb(0xa8a498), rgb(0x2a4f8a), Surface::STONE, "shield"}},
        {6, {rgb(0xe4dccc), rgb(0xc8982c), Surface::MARBLE, "crown"}},
        {7, {rgb(0xc8bca4), rgb(0x2c7a6a), Surface::STONE, "trophy"}},
        {8, {rgb(0xc8a878), rgb(0xb04a2a), Surface::PLANKS, "letter"}},
        {9, {rgb(0xd0c4a8), rgb(0x3c7a3a), Surface::PLASTER, "scales"}},
        {11, {rgb(0x6a6874), rgb(0x2c2a3a), Surface::STONE, "lock"}},
        {12, {rgb(0xe0ceA0), rgb(0x5a9a3c), Surface::PLASTER, "paw"}},
    };
    const auto found = STYLES.find(structure);
    return found == STYLES.end() ? STYLES.at(1) : found->second;
}

// The ground around a building's base darkens, most to its right.
void castShadow(Canvas& canvas, const IsometricPainter& painter, Place3 far) {
    const Mask base = canvas.shape([&](Pen& pen) {
        pen.polygon({painter.project({-0.1f, -0.1f, 0}), painter.project({far.x + 0.2f, -0.1f, 0}),
                     painter.project({far.x + 0.2f, far.y + 0.05f, 0}), painter.project({-0.1f, far.y + 0.05f, 0})});
        pen.fill();
    });
    canvas.paint(base.blurred(canvas.width() * 0.025f), palette::BLACK, 0.45f);
}

void hangSign(Canvas& canvas, const IsometricPainter& painter, Place3 place, const char* glyph, float size) {
    const Point at = painter.project(place);
    const Mask board = canvas.shape([&](Pen& pen) { pen.circle(at.x, at.y, size * 0.56f).fill(); });
    canvas.outline(board, 1.2f, palette::INK.withAlpha(0.85f));
    canvas.relief(board, getMaterial("gold"), 2);
    const Mask face = canvas.shape([&](Pen& pen) { pen.circle(at.x, at.y, size * 0.46f).fill(); });
    canvas.relief(face, getMaterial("wood"), 1);
    drawGlyph(canvas, glyph, {at.x, at.y, size * 0.74f});
}

void drawWing(IsometricPainter& painter, const HouseStyle& style, Color light) {
    const Place3 wing = {0.72f, 0.72f, 0.08f};
    const Place3 wingSize = {0.5f, 0.42f, 0.36f};
    painter.block(wing, wingSize, style.wall, style.surface);
    painter.window(wing, wingSize, true, 0.25f, 0.2f, 0.14f, 0.18f, light);
    painter.pyramidRoof({wing.x, wing.y, wing.z + wingSize.z}, {wingSize.x, wingSize.y, 0.3f}, style.roof);
}

// Golden balls on both gables.
void drawBalls(Canvas& canvas, const IsometricPainter& painter, float eaves) {
    const Mask all = canvas.shape([&](Pen& pen) {
        for (const Place3& ball : {Place3{0, 0.48f, eaves + 0.55f}, Place3{1.2f, 0.48f, eaves + 0.55f}}) {
            const Point at = painter.project(ball);
            pen.circle(at.x, at.y, canvas.width() * 0.025f).fill();
        }
    });
    canvas.outline(all, 1, palette::INK);
    canvas.relief(all, getMaterial("gold"), 1.5f);
}

// A house grows with its grade: a side wing, an upper floor, a tower, gold and flags.
// Options: number (which building), grade, wave (0 to 1: the flag's movement), lit (yes for bright windows).
void drawHouse(Canvas& canvas, const Picture& picture) {
    const int structure = static_cast<int>(picture.value("number", 1));
    const int grade = static_cast<int>(picture.value("grade", 1));
    const float wave = picture.value("wave", 0.1f);
    const Color light = picture.text("lit", "no") == "yes" ? rgb(0xfff0a0) : WARM_LIGHT;
    const HouseStyle& style = getHouseStyle(structure);
    const float w = canvas.width();
    const float h = canvas.height();
    const float unit = w * 0.27f;
    IsometricPainter painter(canvas, w * 0.5f, h * 0.6f, unit);

    castShadow(canvas, painter, {1.37f, 1.22f, 0});

    const float floors = grade >= 3 ? 0.98f : 0.62f;
    const Place3 main = {0.05f, 0.05f, 0.08f};
    const Place3 size = {1.1f, 0.85f, floors};
    painter.block({-0.08f, -0.08f, 0}, {1.45f, 1.3f, 0.08f}, rgb(0x8a867c), Surface::STONE);
    if (grade >= 4) {
        const Place3 tower = {0.28f, 0.18f, 0.08f};
        painter.cylinder(tower, 0.2f, floors + 0.42f, style.wall, Surface::STONE);
        painter.cone({tower.x, tower.y, tower.z + floors + 0.42f}, 0.27f, 0.45f, style.roof);
        painter.flag({tower.x, tower.y, tower.z + floors + 0.84f}, 0.26f, palette::BLOOD, wave);
    }
    painter.block(main, size, style.wall, style.surface);
    for (const float along : {0.27f, 0.83f}) {
        painter.window(main, size, true, along, 0.34f, 0.16f, 0.22f, light);
        if (floors > 0.9f) painter.window(main, size, true, along, 0.74f, 0.16f, 0.2f, light);
    }
    painter.window(main, size, false, 0.42f, 0.36f, 0.18f, 0.24f, light);
    if (floors > 0.9f) painter.window(main, size, false, 0.42f, 0.76f, 0.18f, 0.2f, light);
    painter.window(main, size, true, 0.55f, 0.2f, 0.2f, 0.38f, rgb(0x3a2414));
    const Place3 eaves = {main.x, main.y, main.z + floors};
    painter.gableRoof(eaves, {size.x, size.y, 0.52f}, style.roof, style.wall);
    if (structure == 4) {
        painter.block({0.2f, 0.25f, eaves.z + 0.2f}, {0.16f, 0.16f, 0.5f}, rgb(0x7a4a3c), Surface::STONE);
        const Point fire = painter.project({0.28f, 0.33f, eaves.z + 0.75f});
        canvas.glow(canvas.shape([&](Pen& pen) { pen.circle(fire.x, fire.y, w * 0.02f).fill(); }), w * 0.03f,
                    palette::EMBER, 2);
    }
    if (grade >= 2) drawWing(painter, style, light);
    if (grade >= 5) drawBalls(canvas, painter, eaves.z);
    hangSign(canvas, painter, {0.18f, 1.2f, 0.42f}, style.sign, w * 0.25f);
}

// The guild's hall: a keep that gains towers with each grade. Options: grade, wave.
void drawKeep(Canvas& canvas, const Picture& picture) {
    const int grade = static_cast<int>(picture.value("grade", 1));
    const float wave = static_cast<float>(picture.number) / 3;
    const HouseStyle& style = getHouseStyle(5);
    const float w = canvas.width();
    const float h = canvas.height();
    IsometricPainter painter(canvas, w * 0.5f, h * 0.6f, w * 0.215f);
    castShadow(canvas, painter, {1.62f, 1.62f, 0});

    const auto tower = [&](float x, float y, float height, bool hasFlag) {
        painter.cylinder({x, y, 0.1f}, 0.2f, height, style.wall, Surface::STONE);
        painter.cylinder({x, y, 0.1f + height}, 0.24f, 0.12f, style.wall, Surface::STONE);
        painter.cone({x, y, 0.22f + height}, 0.24f, 0.48f, style.roof);
        if (hasFlag) painter.flag({x, y, 0.68f + height}, 0.34f, palette::BLOOD, wave + x * 0.3f);
    };
    painter.block({-0.12f, -0.12f, 0}, {1.74f, 1.74f, 0.1f}, rgb(0x7c7a74), Surface::STONE);
    const float rise = 0.12f * static_cast<float>(grade);
    if (grade >= 2) tower(0.15f, 0.15f, 0.9f + rise, true);
    if (grade >= 4) tower(1.3f, 0.15f, 0.6f + rise, false);
    if (grade >= 3) tower(0.15f, 1.3f, 0.6f + rise, false);
    const Place3 keep = {0.3f, 0.3f, 0.1f};
    const Place3 size = {0.95f, 0.95f, 0.72f + rise};
    painter.block(keep, size, style.wall, Surface::STONE);
    for (const bool isLeft : {true, false}) {
        for (const float along : {0.25f, 0.7f})
            painter.window(keep, size, isLeft, along, 0.58f + rise * 0.6f, 0.13f, 0.22f, WARM_LIGHT);
    }
    painter.window(keep, size, true, 0.48f, 0.22f, 0.26f, 0.42f, rgb(0x3a2414));
    painter.pyramidRoof({keep.x, keep.y, keep.z + size.z}, {size.x, size.y, 0.62f}, style.roof);
    painter.flag({0.78f, 0.78f, keep.z + size.z + 0.58f}, 0.4f, palette::GOLD, wave);
    if (grade >= 5) tower(1.32f, 1.32f, 0.36f + rise * 0.5f, true);
    hangSign(canvas, painter, {0.4f, 1.42f, 0.55f}, style.sign, w * 0.19f);
}

// What glows around a building when it has something new. Option: color.
void drawAura(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Color color = picture.color("color", palette::GOLD);
    canvas.shine(canvas.everything(), [&](float x, float y) {
        const float dx = (x / w - 0.5f) * 2.1f;
        const float dy = (y / h - 0.55f) * 2.1f;
        const float distance = std::hypot(dx, dy);
        const float rays = 0.6f + 0.4f * std::cos(std::atan2(dy, dx) * 14);
        return color.withAlpha(1.1f * rays * std::exp(-distance * distance * 2.2f) * smoothstep(1, 0.75f, distance));
    });
}

// Fireflies in one tree.
void drawTreeLights(Canvas& canvas, const Picture& picture) {
    Random random(picture.seed);
    const Mask sparks = canvas.shape([&](Pen& pen) {
        for (int i = 0; i < 5; ++i) {
            pen.circle(canvas.width() * random.between(0.2f, 0.8f), canvas.height() * random.between(0.2f, 0.8f),
                       random.between(0.9f, 2))
                .fill();
        }
    });
    canvas.shine(sparks.blurred(3), picture.color("color", rgb(0xffe080)), 3);
    canvas.paint(sparks, rgb(0xfffbe0));
}

// Where things stand on the island, in points from its lower left corner.
constexpr float ISLAND_HEIGHT = 740;
constexpr Point TREES[] = {{490, 420}, {358, 573}, {415, 635}, {435, 582}, {502, 588}, {558, 615},
                           {383, 499}, {424, 522}, {482, 468}, {568, 520}, {595, 526}};
constexpr Point HOUSES[] = {{690, 287}, {675, 354}, {448, 285}, {448, 345}, {335, 347}, {714, 465},
                            {780, 460}, {493, 235}, {599, 380}, {470, 445}, {565, 305}, {625, 450}};
constexpr Point PLAZA = {565, 360};

float distanceToSegment(Point p, Point a, Point b) {
    const float dx = b.x - a.x;
    const float dy = b.y - a.y;
    const float t = clamp01(((p.x - a.x) * dx + (p.y - a.y) * dy) / (dx * dx + dy * dy));
    return std::hypot(p.x - a.x - dx * t, p.y - a.y - dy * t);
}

void drawRoundTree(Canvas& canvas, float x, float y, float size, uint32_t seed) {
    Random random(seed);
    const Mask shadow =
        canvas.shape([&](Pen& pen) { pen.ellipse(x + size * 0.15f, y, size * 0.42f, size * 0.16f).fill(); });
    canvas.paint(shadow.blurred(4), palette::BLACK, 0.4f);
    canvas.relief(canvas.shape([&](Pen& pen) {
        pen.box(x - size * 0.06f, y - size * 0.4f, size * 0.12f, size * 0.42f, 3).fill();
    }),
                  getMaterial("wood"), 2);
    const Color leaves = mix(rgb(0x3c7a34), rgb(0x7aa83c), random.unit());
    for (int layer = 0; layer < 3; ++layer) {
        const float lift = static_cast<float>(layer) * 0.16f;
        const Mask crown = canvas.shape([&](Pen& pen) {
            for (int i = 0; i < 6; ++i) {
                const float angle = static_cast<float>(i) * 1.047f + random.unit();
                const float reach = size * (0.24f - 0.06f * static_cast<float>(layer));
                pen.circle(x + std::cos(angle) * reach, y - size * (0.52f + lift) + std::sin(angle) * reach * 0.6f,
                           size * (0.2f - 0.03f * static_cast<float>(layer)))
                    .fill();
            }
        });
        canvas.outline(crown, 1, rgb(0x16301a, 0.7f));
        canvas.relief(crown, makeMaterial(shade(leaves, 0.75f + 0.22f * static_cast<float>(layer)), 0.05f),
                      size * 0.05f);
        canvas.grain(crown, 0.45f, 5, seed);
    }
}

// Island points go up, picture pixels down.
Point toIsland(float x, float y, float scale) {
    return {x / scale, ISLAND_HEIGHT - y / scale};
}

// 1 in the middle of the island, 0 at the rim of its meadow.
float meadowAt(Point p) {
    const float dx = (p.x - 560) / 430;
    const float dy = (p.y - 415) / 280;
    return 1 - std::sqrt(dx * dx + dy * dy) + (clouds(p.x / 130, p.y / 130, 21, 5) - 0.5f) * 0.4f;
}

// Grass, and paths from the plaza to every house.
void paintMeadow(Canvas& canvas, const Mask& top, const Mask& field, float scale) {
    canvas.paint(top, [&](float x, float y) {
        const Point p = toIsland(x, y, scale);
        const float patches = clouds(p.x / 60, p.y / 44, 31, 5);
        const float slope = clouds(p.x / 26, p.y / 18, 33, 4) - clouds(p.x / 26 - 0.12f, p.y / 18 + 0.14f, 33, 4);
        Color grass = mix(rgb(0x3f6a2a), rgb(0x8fae4a), clamp01(patches * 1.5f - 0.25f + slope * 1.6f));
        float road = std::hypot((p.x - PLAZA.x) / 1.5f, p.y - PLAZA.y) - 30;
        for (const Point& house : HOUSES)
            road = std::min(road, distanceToSegment(p, PLAZA, {house.x, house.y - 26}) - 7);
        road += (clouds(p.x / 14, p.y / 12, 35, 3) - 0.5f) * 9;
        const float pebbles = noise(p.x / 3.2f, p.y / 2.4f, 37) * 0.35f + 0.75f;
        grass = mix(shade(rgb(0xb89a6a), pebbles), grass, smoothstep(-1.5f, 1.5f, road));
        return mix(rgb(0x2c4420), grass, smoothstep(0, 0.06f, field.at(static_cast<int>(x), static_cast<int>(y))));
    });
}

struct Tree {
    Point at;
    float size;
};

// From back to front.
std::vector<Tree> chooseTrees() {
    Random random(9);
    std::vector<Tree> trees;
    for (const Point& tree : TREES) trees.push_back({tree, 62});
    while (trees.size() < 60) {
        const Point p = {random.between(150, 980), random.between(170, 690)};
        const bool isFree = std::none_of(std::begin(HOUSES), std::end(HOUSES), [&](const Point& house) {
            return std::hypot(house.x - p.x, house.y - p.y) < 65;
        });
        if (!isFree || meadowAt(p) < 0.07f || meadowAt(p) > 0.3f) continue;
        trees.push_back({p, random.between(26, 48)});
    }
    std::stable_sort(trees.begin(), trees.end(), [](const Tree& a, const Tree& b) { return a.at.y > b.at.y; });
    return trees;
}

void plantTrees(Canvas& canvas, float scale) {
    const std::vector<Tree> trees = chooseTrees();
    for (size_t i = 0; i < trees.size(); ++i) {
        const auto& [at, size] = trees[i];
        const Point foot{at.x * scale, (ISLAND_HEIGHT - (at.y - size * 0.5f)) * scale};
        const float side = size * 1.3f * scale;
        const int frame = static_cast<int>(side * 1.5f);
        Canvas tile(frame, frame);
        drawRoundTree(tile, static_cast<float>(frame) / 2, static_cast<float>(frame) * 0.85f, side * 0.9f,
                      static_cast<uint32_t>(i));
        canvas.place(tile, static_cast<int>(foot.x) - frame / 2,
                     static_cast<int>(foot.y - static_cast<float>(frame) * 0.85f));
    }
}

Canvas paintIsland(int width, int height) {
    Canvas canvas(width, height);
    const float scale = canvas.height() / ISLAND_HEIGHT;
    Mask field(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x)
            field.at(x, y) = meadowAt(toIsland(static_cast<float>(x), static_cast<float>(y), scale));
    }
    Mask top(width, height);
    Mask rock(width, height);
    for (int x = 0; x < width; ++x) {
        // The cliff hangs below the rim and ends in ragged points.
        const float across = static_cast<float>(x) / scale;
        const float hang =
            (30 + 130 * ridges(across / 90, 0.3f, 23, 4)) * (1.1f - std::abs(across - 560) / 560) * scale;
        float sinceRim = hang;
        for (int y = 0; y < height; ++y) {
            const float inside = field.at(x, y);
            top.at(x, y) = smoothstep(-0.004f, 0.004f, inside);
            sinceRim = inside > 0 ? 0 : sinceRim + 1;
            rock.at(x, y) = std::max(top.at(x, y), clamp01(hang - sinceRim));
        }
    }
    const Mood mood = {rgb(0x2c3a5a), rgb(0x9a8a78), rgb(0xfff0c8), rgb(0x1c1a1c)};
    paintRock(canvas, rock, mood, 60, 5);
    canvas.paint(rock * top.moved(0, 14).blurred(10), palette::INK, 0.55f);

    paintMeadow(canvas, top, field, scale);
    plantTrees(canvas, scale);
    return canvas;
}

// One half of the island. Option: half (left or right).
void drawIsland(Canvas& canvas, const Picture& picture) {
    // Both halves are cut from one painting.
    static const Canvas ISLAND = paintIsland(canvas.getWidth() * 2, canvas.getHeight());
    if (ISLAND.getWidth() != canvas.getWidth() * 2) throw std::invalid_argument("both halves have one size");
    canvas.place(ISLAND, picture.text("half", "left") == "right" ? -canvas.getWidth() : 0, 0);
}

// The sky around and below the island.
void drawCloudSea(Canvas& canvas, const Picture& picture) {
    const float h = canvas.height();
    const Mood mood = {rgb(0x1f4a8a), rgb(0xb8d4e8), rgb(0xfff6e0), rgb(0x20304a)};
    drawSky(canvas, mood, h * 1.15f, picture.seed, 0.9f);
    for (int i = 0; i < 4; ++i)
        drawFog(canvas, mood, h * (0.55f + 0.15f * static_cast<float>(i)), h * 0.12f, 0.6f,
                picture.seed + static_cast<uint32_t>(i));
    drawVignette(canvas, 0.35f);
}

void drawDriftingCloud(Canvas& canvas, const Picture& picture) {
    drawCloud(canvas, rgb(0xffffff), rgb(0xa8bcd8), 0.85f, picture.seed);
}

}  // namespace

Kinds villageKinds() {
    return {{"house", drawHouse},           {"keep", drawKeep},     {"aura", drawAura},
            {"treelights", drawTreeLights}, {"island", drawIsland}, {"cloudsea", drawCloudSea},
            {"cloud", drawDriftingCloud}};
}

}  // namespace artwork
