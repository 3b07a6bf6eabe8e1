// The village's island: a meadow in the clouds with paths, a stream that falls off its edge, and trees.

#include <algorithm>
#include <cmath>
#include <span>
#include <stdexcept>

#include "Kinds.h"
#include "Landscape.h"
#include "Models.h"
#include "Noise.h"

namespace artwork {
namespace {

// Places are points from the island's lower left corner, y up, as the game counts them.
constexpr float HEIGHT = 740;
constexpr Point HOUSES[] = {{690, 287}, {675, 354}, {448, 285}, {448, 345}, {335, 347}, {714, 465},
                            {780, 460}, {493, 235}, {599, 380}, {478, 424}, {565, 305}, {625, 450}};
// The game hangs lights into the crowns of these, and around the gate.
constexpr Point LIT_TREES[] = {{358, 573}, {415, 635}, {435, 582}, {502, 588}, {558, 615},
                               {383, 499}, {424, 522}, {482, 468}, {568, 520}, {595, 526}};
constexpr Point GATE = {478, 415};
constexpr Point PLAZA = {545, 372};
// From the spring to the fall; the order matters, as neighbours are joined into segments.
constexpr Point STREAM[] = {{655, 590}, {720, 575}, {790, 545}, {850, 500},
                            {872, 430}, {850, 360}, {810, 300}, {800, 150}};

// The clamped t is the nearest place along the segment. From (0, 0) to (10, 0), the point (5, 3)
// has t = 0.5 and distance 3, and (14, 3) has t = 1 and distance 5. The ends must differ, since
// their squared distance divides.
float distanceToSegment(Point p, Point a, Point b) {
    const float dx = b.x - a.x;
    const float dy = b.y - a.y;
    const float t = clamp01(((p.x - a.x) * dx + (p.y - a.y) * dy) / (dx * dx + dy * dy));
    return std::hypot(p.x - a.x - dx * t, p.y - a.y - dy * t);
}

// Negative in the water and positive on land. The stream reaches 9 units to either side of its
// line, and the pond is 33 wide and 22 high from its middle.
float distanceToStream(Point p) {
    float distance = std::hypot((p.x - STREAM[0].x) / 1.5f, p.y - STREAM[0].y) - 22;  // its spring is a pond
    for (size_t i = 1; i < std::size(STREAM); ++i)
        distance = std::min(distance, distanceToSegment(p, STREAM[i - 1], STREAM[i]) - 9);
    return distance;
}

// Negative on a way, like the stream's distance. It joins the plaza, a straight way 13 units wide
// from there to each door, and a flat oval yard around each house.
float distanceToPaths(Point p) {
    float distance = std::hypot((p.x - PLAZA.x) / 1.5f, p.y - PLAZA.y) - 26;
    for (const Point& house : HOUSES) {
        const Point door{house.x - 8, house.y - 24};
        distance = std::min(distance, distanceToSegment(p, PLAZA, door) - 6.5f);
        distance = std::min(distance, std::hypot((p.x - house.x) / 1.6f, p.y - house.y + 12) - 19);
    }
    return distance;
}

// 1 in the middle of the island, 0 at the rim of its meadow.
float meadowAt(Point p) {
    // Without the noise this is an ellipse, 430 by 280 units from its middle, so (775, 415) gives
    // 0.5. The noise frays the rim, and values below 0 lie outside the meadow.
    const float dx = (p.x - 560) / 430;
    const float dy = (p.y - 415) / 280;
    return 1 - std::sqrt(dx * dx + dy * dy) + (clouds(p.x / 130, p.y / 130, 21, 4) - 0.5f) * 0.4f;
}

Color paintWater(Point p, float depth, float fine) {
    // Rounding turns the smooth noise into steps, which look like flat strokes of a brush.
    const float ripple = 0.09f * std::round(fine * 8);
    const Color water = shade(mix(rgb(0x8fe0e8), rgb(0x3a98c8), smoothstep(0, 9, depth)), 1 + ripple);
    // The noise is stretched almost four times as far across as up, so glints become short level
    // dashes.
    const float glint = noise(p.x / 9, p.y / 2.4f, 51);
    return mix(water, palette::WHITE, 0.5f * smoothstep(0.8f, 0.86f, glint));
}

Color paintPath(Point p, float inside, float fine) {
    // Flat stones lie in the sand, closer together towards the middle of the way.
    const float row = std::floor(p.y / 5);
    // Stones are 8 by 5 units, and alternate rows shift by half a stone like bricks.
    const float column = p.x / 8 + (std::fmod(row, 2.0f) < 1 ? 0.5f : 0);
    // Taken at the stone's whole numbers, so it is constant within a stone. It sets both whether
    // the stone shows and how bright it is.
    const float own = noise(std::floor(column) * 4.7f, row * 3.3f, 43);
    // 0 on the line between two stones and 1 once the distance reaches the width: with a width of
    // 0.2, the value 7.1 gives 0.5 and 7.5 gives 1.
    const auto joint = [](float value, float width) {
        const float part = value - std::floor(value);
        return smoothstep(0, width, std::min(part, 1 - part));
    };
    // A stone with 0.3 of its own is missing at the edge of the way but shows fully 4 units
    // inside, where the sum is 0.5.
    const float stone = joint(column, 0.2f) * joint(p.y / 5, 0.26f) * smoothstep(0.35f, 0.5f, own + 0.05f * inside);
    const Color sand = shade(rgb(0xd8bc84), 1 + 0.07f * std::round(fine * 7));
    return mix(sand, shade(rgb(0xe6dac0), 0.82f + 0.3f * own), stone);
}

// Tufts and flat patches, as if laid down with a brush.
Color paintGrass(Point p, float fine) {
    const float patches = clouds(p.x / 110, p.y / 80, 31, 3) + 0.09f * fine;
    // The steps between the three greens are just 0.04 wide, so the patches get crisp borders.
    Color grass = mix(rgb(0x6a9c46), rgb(0x7cae50), smoothstep(0.42f, 0.46f, patches));
    grass = mix(grass, rgb(0x90bf5c), smoothstep(0.57f, 0.61f, patches));
    return shade(grass, 1 + 0.05f * std::round(fine * 6));
}

// Grass, way, bank, water and rim are laid over each other in this order, so the stream cuts
// through a way that crosses it. The same fine noise frays the borders and tints the surfaces.
Color paintGround(Point p, float inside) {
    const float fine = clouds(p.x / 13, p.y / 9.5f, 35, 3) - 0.5f;
    Color color = paintGrass(p, fine);
    // The sign is turned round, so positive means inside the way.
    const float path = -distanceToPaths(p) + fine * 11;
    // The grass darkens by up to 24 percent in the last units before the way, which makes the way
    // look sunken.
    color =
        mix(shade(color, 1 - 0.24f * smoothstep(-5, -1, path)), paintPath(p, path, fine), smoothstep(-1, 0.6f, path));
    const float depth = -distanceToStream(p) + fine * 8;
    // The bank begins 5 units outside the water and darkens towards it; the water then covers it
    // from depth 0.
    color = mix(color, mix(rgb(0xc8b088), rgb(0x7c6a58), smoothstep(-3, 0, depth)), smoothstep(-5, -3.5f, depth));
    color = mix(color, paintWater(p, depth, fine), smoothstep(0, 0.8f, depth));
    // The turf bends down at the rim and catches the light there.
    const float rim = inside - 0.02f * fine;
    // The difference of two steps is a narrow band: it rises from 0.004 to 0.012 and is gone at
    // 0.035.
    color = mix(color, rgb(0xc4e878), 0.55f * (smoothstep(0.004f, 0.012f, rim) - smoothstep(0.012f, 0.035f, rim)));
    return mix(rgb(0x3a6a34), color, smoothstep(0, 0.009f, rim));
}

// A model that grows or stands somewhere.
struct Plant {
    Point at;  // its foot
    std::string model;
    float zoom;  // pixels a unit
};

// What has a place of its own.
const Plant LANDMARKS[] = {
    {GATE, "dungeongate", 58},    {{PLAZA.x, PLAZA.y - 4}, "well", 46},
    {{861, 398}, "bridge", 36},   {{508, 356}, "lantern", 48},
    {{590, 352}, "lantern", 48},  {{520, 396}, "lantern", 48},
    {{640, 318}, "lantern", 48},  {{400, 322}, "lantern", 48},
    {{742, 428}, "lantern", 48},  {{262, 440}, "haystack", 40},
    {{245, 405}, "haystack", 40}, {{278, 408}, "haystack", 40},
    {{300, 470}, "sheep", 40},    {{330, 490}, "sheep", 40},
    {{285, 500}, "sheep", 40},    {{345, 455}, "sheep", 40},
    {{760, 395}, "sheep", 40},    {{790, 380}, "sheep", 40},
};

// A larger room keeps a plant further from houses, ways and water. For room 9 that is 43 units
// above or below a point just under the house, about 54 to its sides, and 5.4 from ways and water.
bool isOpenGround(Point p, float room) {
    const bool isNearHouse = std::any_of(std::begin(HOUSES), std::end(HOUSES), [&](const Point& house) {
        return std::hypot((house.x - p.x) * 0.8f, house.y - 16 - p.y) < 34 + room;
    });
    return !isNearHouse && distanceToPaths(p) > room * 0.6f && distanceToStream(p) > room * 0.6f;
}

// Throws random points and keeps those that fit. Here rim is not a place: x and y are the lowest
// and highest meadowAt allowed. The loop ends only when the count is reached, so the range and the
// room must leave open ground.
void scatter(std::vector<Plant>& plants, Random& random, int count, float room, Point rim,
             std::span<const char* const> models, float low, float high) {
    while (count > 0) {
        const Point p = {random.between(130, 990), random.between(140, 700)};
        const float inside = meadowAt(p);
        if (inside < rim.x || inside > rim.y || !isOpenGround(p, room)) continue;
        const char* model = models[static_cast<size_t>(random.below(static_cast<int>(models.size())))];
        plants.push_back({p, model, random.between(low, high)});
        --count;
    }
}

// From back to front.
std::vector<Plant> choosePlants() {
    // Names that are repeated are chosen more often: a fir comes up in two of five draws.
    constexpr const char* TREES[] = {"roundtree", "roundtree", "fir", "fir", "blossomtree"};
    constexpr const char* LOW[] = {"shrub", "boulder", "tuft", "flowers", "flowers", "flowers"};
    // One generator serves the three scatter calls in turn, so a change to an earlier count or
    // room also moves the plants scattered later.
    Random random(9);
    std::vector<Plant> plants;
    for (size_t i = 0; i < std::size(LIT_TREES); ++i) {
        const Point crown = LIT_TREES[i];
        // The given point is the crown, so the foot goes 26 units below it.
        plants.push_back({{crown.x, crown.y - 26}, i % 5 == 3 ? "blossomtree" : "roundtree", 44});
    }
    // A dense belt of trees near the rim, then fewer trees with more room further in, then low
    // plants almost everywhere.
    scatter(plants, random, 150, 9, {0.05f, 0.24f}, TREES, 26, 42);
    scatter(plants, random, 26, 16, {0.24f, 0.75f}, TREES, 28, 38);
    scatter(plants, random, 120, 4, {0.03f, 0.95f}, LOW, 22, 34);
    plants.insert(plants.end(), std::begin(LANDMARKS), std::end(LANDMARKS));
    // As y points up, a larger y is further back and is painted first, so nearer plants cover it.
    std::stable_sort(plants.begin(), plants.end(), [](const Plant& a, const Plant& b) { return a.at.y > b.at.y; });
    return plants;
}

// Others are seen from any side.
bool hasFront(const std::string& model) {
    return model == "dungeongate" || model == "bridge";
}

void plant(Canvas& canvas, float scale) {
    for (const auto& [at, model, zoom] : choosePlants()) {
        // The tile is 3.6 model units wide, or 4.4 for the gate. Zoom 40 at scale 2 gives 144
        // pixels.
        const int side = static_cast<int>(zoom * (model == "dungeongate" ? 4.4f : 3.6f) * scale / 2);
        constexpr float FOOT = 0.78f;
        Canvas tile(side, side);
        // Models without a front are turned by their x, so neighbours of the same kind do not look
        // alike.
        drawModel(tile, model, {.zoom = zoom * scale / 2, .foot = FOOT, .yaw = hasFront(model) ? -24 : -40 + at.x});
        // Puts the foot, 0.78 of the way down the tile, on the plant's point: a tile of 144 starts
        // about 112 pixels above it.
        canvas.place(tile, static_cast<int>(at.x * scale) - side / 2,
                     static_cast<int>((HEIGHT - at.y) * scale - static_cast<float>(side) * FOOT));
    }
}

// White water over the rock, until it is lost in spray.
void pourFall(Canvas& canvas, const Mask& top, const Mask& rock, float scale) {
    canvas.paint(canvas.everything(), [&](float x, float y) {
        const Point p = {x / scale, HEIGHT - y / scale};
        const auto column = static_cast<int>(x), line = static_cast<int>(y);
        // Outside the fall's narrow strip, and where the meadow covers the rock, nothing is
        // painted. This also spares the noise for most of the canvas.
        if (p.x < 770 || p.x > 832 || p.y > 230 || top.at(column, line) > 0.5f) return palette::WHITE.withAlpha(0);
        const float middle = 801 + 3 * std::sin(p.y / 17);
        // The fall widens on its way down: 11 units to either side at y = 200 and 14.5 at y = 100.
        const float width = 11 + (200 - p.y) * 0.035f;
        const float streaks = clouds(p.x / 2.6f, p.y / 34, 61, 3);
        const float body = smoothstep(width, width * 0.55f, std::abs(p.x - middle) + 5 * (streaks - 0.5f));
        // The water fades out between y = 80 and y = 5, and keeps 35 percent of its strength where
        // no rock is behind it.
        const float spray = smoothstep(5, 80, p.y) * (0.35f + 0.65f * rock.at(column, line));
        return mix(rgb(0x68bce0), rgb(0xf4fdff), smoothstep(0.4f, 0.62f, streaks)).withAlpha(body * spray);
    });
}

Canvas paintIsland(int width, int height) {
    Canvas canvas(width, height);
    const float scale = canvas.height() / HEIGHT;
    const auto toIsland = [&](float x, float y) { return Point{x / scale, HEIGHT - y / scale}; };
    // The field keeps the meadow's value for each pixel, as both the masks and the later painting
    // of the ground need it.
    Mask field(width, height), top(width, height), rock(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x)
            field.at(x, y) = meadowAt(toIsland(static_cast<float>(x), static_cast<float>(y)));
    }
    for (int x = 0; x < width; ++x) {
        // The cliff hangs below the rim and ends in ragged points.
        const float across = static_cast<float>(x) / scale;
        // The length of the cliff in pixels for this column. The last factor shortens it towards
        // the sides, from 1.1 at x = 560 to about 0.33 at x = 130.
        const float hang =
            (30 + 150 * ridges(across / 90, 0.3f, 23, 4)) * (1.1f - std::abs(across - 560) / 560) * scale;
        // Starting at the full length keeps the sky above the meadow free of rock. The count goes
        // back to 0 on the meadow and then grows by one a pixel below it.
        float sinceRim = hang;
        for (int y = 0; y < height; ++y) {
            const float inside = field.at(x, y);
            top.at(x, y) = smoothstep(-0.004f, 0.004f, inside);
            sinceRim = inside > 0 ? 0 : sinceRim + 1;
            // With a hang of 40.5 the rock is solid for 39 pixels below the rim and half covered
            // at the 40th, which smooths the tips.
            rock.at(x, y) = std::max(top.at(x, y), clamp01(hang - sinceRim));
        }
    }
    const Mood mood = {rgb(0x5a5a8a), rgb(0xc0a890), rgb(0xfff0d0), rgb(0x3a3048)};
    paintRock(canvas, rock, mood, 70, 5);
    // The turf's shadow on the cliff: its shape moved down 14 pixels, blurred and limited to the
    // rock.
    canvas.paint(rock * top.moved(0, 14).blurred(10), rgb(0x2a2440), 0.6f);
    pourFall(canvas, top, rock, scale);
    // Painted after the shadow and the fall, so the turf lies over the upper ends of both.
    canvas.paint(top, [&](float x, float y) {
        return paintGround(toIsland(x, y), field.at(static_cast<int>(x), static_cast<int>(y)));
    });
    plant(canvas, scale);
    return canvas;
}

// One half of the island. Option: half (left or right).
void drawIsland(Canvas& canvas, const Picture& picture) {
    // Both halves are cut from one painting.
    static const Canvas ISLAND = paintIsland(canvas.getWidth() * 2, canvas.getHeight());
    // The first call paints the whole island at twice its own width, and later calls reuse it. A
    // half of another width would not fit the cut.
    if (ISLAND.getWidth() != canvas.getWidth() * 2) throw std::invalid_argument("both halves have one size");
    // For the right half the painting is moved left by one canvas width, so a canvas of 600 shows
    // its pixels from 600 on.
    canvas.place(ISLAND, picture.text("half", "left") == "right" ? -canvas.getWidth() : 0, 0);
}

}  // namespace

Kinds islandKinds() {
    return {{"island", drawIsland}};
}

}  // namespace artwork
