/*
 * Paints one battlefield as a single picture, in layers that must run from the ground up: earth,
 * paths and water for each pixel first, then grass, strewn litter and at last the tall things on
 * blocked cells. The plan's cells become soft shares that are sampled coarsely and smoothed, and
 * grass and litter ask the same shares where to keep off. One random generator passes through the
 * last three steps, so an extra draw in one of them shifts all that follow. The seed depends only
 * on the role's number.
 */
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

// The role's own colour wins over the book's. A name that neither of them knows ends in
// std::out_of_range.
Vector findColor(const Role& role, const ModelBook& book, const std::string& name) {
    const auto own = role.colors.find(name);
    return own != role.colors.end() ? own->second.color : book.getColors().at(name).color;
}

void setPixel(uint8_t* pixel, Vector color) {
    const float parts[] = {color.x, color.y, color.z};
    // Light and grain can lift a colour above 1. Without the clamp the byte would wrap: 1.1 gives
    // 281, which is stored as 25.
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

// A value that changes slowly over the field: worked out for few pixels and smoothed between them.
class Layer {
public:
    template <class F>
    explicit Layer(F valueAt) {
        // The function runs for 346 by 202 samples, about 70,000, instead of 4.4 million pixels.
        // The last column of samples lies at x = 2760, so each pixel has a sample to its right.
        for (int row = 0; row < ROWS; ++row) {
            for (int column = 0; column < COLUMNS; ++column) {
                at(column, row) = valueAt(Spot{static_cast<float>(column * STEP), static_cast<float>(row * STEP)});
            }
        }
    }

    // Rounds off corners, as far as a few steps go.
    Layer soften(int times) && {
        // Each round weighs neighbours 1, 2, 1, first along the rows and then down the columns: 0,
        // 0, 1, 1 becomes 0, 0.25, 0.75, 1. A value spreads by one step of 8 pixels a round.
        for (int i = 0; i < times; ++i) {
            for (const auto& [x, y] : {std::pair{1, 0}, std::pair{0, 1}}) {
                // The copy keeps values that this pass has already softened from leaking into
                // their neighbours.
                const Layer before = *this;
                // Samples at the rim lack a neighbour on one side and keep their value in this
                // pass.
                for (int row = y; row < ROWS - y; ++row) {
                    for (int column = x; column < COLUMNS - x; ++column) {
                        at(column, row) = (before.at(column - x, row - y) + 2 * before.at(column, row) +
                                           before.at(column + x, row + y)) /
                                          4;
                    }
                }
            }
        }
        return std::move(*this);
    }

    // Blends the four samples around a point. Points outside are held at the rim, which matters
    // because paths and water look up to 24 pixels farther back, even from the first row.
    float operator()(float x, float y) const {
        // The 1.01 keeps the whole part at 344 or less, so that c + 1 is at most the last column,
        // 345. Rows work alike.
        const float column = std::clamp(x / STEP, 0.0f, COLUMNS - 1.01f),
                    row = std::clamp(y / STEP, 0.0f, ROWS - 1.01f);
        const int c = static_cast<int>(column), r = static_cast<int>(row);
        const float right = column - static_cast<float>(c), down = row - static_cast<float>(r);
        return std::lerp(std::lerp(at(c, r), at(c + 1, r), right), std::lerp(at(c, r + 1), at(c + 1, r + 1), right),
                         down);
    }

private:
    static constexpr int STEP = 8;
    static constexpr int COLUMNS = WIDTH / STEP + 2, ROWS = HEIGHT / STEP + 2;

    float& at(int column, int row) { return _values[static_cast<size_t>(row * COLUMNS + column)]; }
    float at(int column, int row) const { return _values[static_cast<size_t>(row * COLUMNS + column)]; }

    // Stored row after row, and allocated before the constructor's body writes into it.
    std::vector<float> _values = std::vector<float>(static_cast<size_t>(COLUMNS) * ROWS);
};

// Paints earth, paths and water, whose edges are as round as the cells allow.
class Ground {
public:
    // Water, growth and paths get seeds of their own, so that their edges wander independently.
    Ground(const Earth& earth, const FieldPlan& plan, uint32_t seed)
        : _earth(earth),
          _seed(seed),
          _wet(makeCover(plan, '~', seed + 11)),
          _growth(makeCover(plan, '#', seed + 12)),
          _trodden(makeCover(plan, ':', seed + 13)),
          _meadow([seed](Spot spot) { return artwork::clouds(spot.x / 360, spot.y / 290, seed, 3); }),
          _light([seed](Spot spot) { return artwork::clouds(spot.x / 90, spot.y / 70, seed + 1, 2) - 0.5f; }) {}

    // The share of water decides: below 0.458 there is only soil, above 0.482 only water, and
    // between them both are painted and mixed. The early returns spare all other pixels the double
    // work.
    Vector paint(float x, float y) const {
        // Blades and crumbs, which also fray the edges.
        const float grain = artwork::noise(x / 2.2f, y / 5, _seed + 2) - 0.5f;
        const float wet = _wet(x, y);
        if (wet > SHORE + SHARP) return paintWater(x, y, wet, grain);
        // The bank is damp, and its edge catches the light.
        const float damp = smooth(0.26f, SHORE, wet), edge = smooth(SHORE - 0.05f, SHORE - 0.02f, wet);
        // Right at the shore both terms are full, 1 - 0.3 + 0.4 = 1.1, a bright rim. Where the
        // share is 0.42 the rim has ended and only the darkening is left.
        const Vector soil = paintSoil(x, y, grain) * (1 - 0.3f * damp + 0.4f * edge);
        if (wet < SHORE - SHARP) return soil;
        return mix(soil, paintWater(x, y, wet, grain), smooth(SHORE - SHARP, SHORE + SHARP, wet));
    }

    float getTrodden(float x, float y) const { return _trodden(x, y); }
    float getWet(float x, float y) const { return _wet(x, y); }

private:
    // The share of water at which the shore runs. The soil, the bank and the surface all take
    // their bounds from it, so they move together.
    static constexpr float SHORE = 0.47f;
    static constexpr float SHARP = 0.012f;  // half the width of an edge

    static Layer makeCover(const FieldPlan& plan, char kind, uint32_t seed) {
        return Layer([&](Spot spot) {
                   // Slow noise added to the share makes the edge wander off the lines between
                   // cells. The sum may leave the range from 0 to 1.
                   const float bend = artwork::clouds(spot.x / 70, spot.y / 56, seed, 2) - 0.5f;
                   return shareAt(plan, kind, spot) + 0.24f * bend;
               })
            .soften(5);
    }

    // Lays grass first and the path over it. The grain shifts the trodden share as well as the
    // colour, so blades fray the path's edge.
    Vector paintSoil(float x, float y, float grain) const {
        const float light = _light(x, y);
        Vector grass = mix(_earth.ground, _earth.patch, smooth(0.36f, 0.64f, _meadow(x, y) + 0.2f * light));
        grass = mix(grass, _earth.patch * 0.8f, smooth(0.2f, 0.75f, _growth(x, y)));
        grass = grass * (1 + 0.16f * light + 0.2f * grain);

        constexpr float EDGE = 0.45f;
        const float trodden = _trodden(x, y) + 0.05f * grain;
        // The shaded lip starts at 0.35 and the path itself at 0.438, so stopping below 0.33 cuts
        // off neither.
        if (trodden < EDGE - 0.12f) return grass;
        // The path lies lower: grass hangs over its far edge and throws a shadow on it.
        const float behind = _trodden(x, y - 9) + 0.05f * grain;
        const float crumbs = artwork::noise(x / 4, y / 3, _seed + 3);
        Vector path = _earth.path * (1 + 0.14f * light + 0.09f * grain + 0.12f * smooth(0.8f, 0.9f, crumbs));
        path = path * (1 - 0.3f * smooth(EDGE + 0.02f, EDGE - 0.08f, behind));
        // Where it is trodden most, the path turns by 60 percent into one lighter tone, which also
        // mutes its crumbs and grain.
        path = mix(path, _earth.path * 1.12f, 0.6f * smooth(0.6f, 0.9f, trodden));
        const float lip = smooth(EDGE - 0.1f, EDGE - 0.03f, trodden);
        return mix(grass * (1 - 0.2f * lip), path, smooth(EDGE - 0.012f, EDGE + 0.012f, trodden));
    }

    // Water lies lower than the ground: its far bank shows, and it is darker where it is deep.
    Vector paintWater(float x, float y, float wet, float grain) const {
        constexpr float BANK = 18, FOAM = 6;
        // The surface lies 18 pixels below the ground, so water shows only if the place 18 pixels
        // farther back is wet too. Otherwise the far bank is in view.
        const float atBank = _wet(x, y - BANK);
        const float depth = smooth(SHORE - 0.2f, SHORE, atBank);
        const Vector bank = mix(_earth.path, _earth.patch, 0.5f) * (0.74f - 0.36f * depth + 0.12f * grain);
        if (atBank < SHORE - SHARP) return bank;
        const float light = _light(x, y);
        // Foam appears where the smaller of two shares is low: the one here, along the near shore,
        // or the one 24 pixels farther back, at the foot of the far bank. The added 0.02 ends that
        // second strip sooner, at 0.48 instead of 0.5.
        const float foam = smooth(SHORE + 0.03f, SHORE + 0.01f, std::min(wet, _wet(x, y - BANK - FOAM) + 0.02f));
        // The light shifts the pattern sideways and down, so that its streaks, three times as wide
        // as high, do not run straight.
        const float wave = artwork::noise((x + 90 * light) / 30, (y + 60 * light) / 10, _seed + 4);
        const Vector deep = _earth.water * (1.14f - 0.32f * smooth(SHORE, 0.95f, wet) + 0.16f * light + 0.05f * grain);
        const Vector water = mix(deep, {1, 1, 1}, 0.4f * foam + 0.1f * smooth(0.7f, 0.9f, wave));
        return mix(bank, water, smooth(SHORE - SHARP, SHORE + SHARP, atBank));
    }

    Earth _earth;
    uint32_t _seed;
    Layer _wet, _growth, _trodden, _meadow, _light;
};

artwork::Image paintGround(const Ground& ground) {
    artwork::Image image(WIDTH, HEIGHT);
    for (int y = 0; y < HEIGHT; ++y) {
        for (int x = 0; x < WIDTH; ++x)
            setPixel(image.at(x, y), ground.paint(static_cast<float>(x), static_cast<float>(y)));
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
        // One build in the rest pose serves all sides, as only the camera turns.
        const Solids solids = build(book.getModel(model), {}, role.colors, book.getColors());
        for (int side = 0; side < SIDES; ++side) {
            // The foot stands at 120, 250, which leaves 250 pixels for what rises above it and 50
            // for what reaches forward.
            constexpr Camera CAMERA{.width = 240, .height = 300, .originX = 120, .originY = 250, .tilt = 26};
            Camera camera = CAMERA;
            camera.zoom = zoom;
            camera.yaw = static_cast<float>(side) * 130;
            Sprite sprite{photograph(solids, camera), camera.originX, camera.originY};
            // Empty rows at the top do not count: with an offset of 100, the height is 250 - 100 =
            // 150 pixels, and 150 / 28 gives 5 whole lines.
            const float height = camera.originY - static_cast<float>(artwork::trimFrame("", sprite.image).offsetY);
            sprite.linesBehind = static_cast<int>(height / CELL_HEIGHT);
            sprites.push_back(std::move(sprite));
        }
    }
    return sprites;
}

// The upper pixel's alpha is scaled by the opacity, and the lower one keeps its own alpha. At a
// half, 200 over 100 gives 150.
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
    // Things near the rim stick out of the picture, and some are planted below it, so each pixel
    // is tested before it is written.
    const auto inside = [&](int px, int py) { return px >= 0 && py >= 0 && px < image.width && py < image.height; };
    const auto reachX = static_cast<int>(shadow), reachY = reachX / 2;
    for (int dy = -reachY; dy <= reachY; ++dy) {
        for (int dx = -reachX; dx <= reachX; ++dx) {
            const int px = static_cast<int>(x + shadow * 0.3f) + dx, py = static_cast<int>(y) + dy;
            // Doubling dy makes the shadow twice as wide as it is high. The reach is a divisor
            // here and must be above 0.
            const float distance = std::hypot(static_cast<float>(dx), static_cast<float>(dy) * 2) / shadow;
            if (inside(px, py)) blend(image.at(px, py), DARK, 0.45f * smooth(1, 0.5f, distance));
        }
    }
    // Drawn after the shadow, so that the foot covers it.
    for (int sy = 0; sy < sprite.image.height; ++sy) {
        for (int sx = 0; sx < sprite.image.width; ++sx) {
            const int px = static_cast<int>(x - sprite.originX) + sx, py = static_cast<int>(y - sprite.originY) + sy;
            if (inside(px, py)) blend(image.at(px, py), sprite.image.at(sx, sy), 1);
        }
    }
}

// How many lines behind a cell nobody can stand on, where a tall thing would seem to be trodden on.
int countBlockedBehind(const FieldPlan& plan, int column, int line) {
    // Walks back from the cell until it meets a place to stand on. Beyond the plan's far edge
    // everything reads as blocked, so there only the bound of LINES ends the walk.
    int lines = 0;
    while (lines < FieldPlan::LINES) {
        const int next = line - lines - 1;
        // A blank is no cell of its own. It counts as blocked only if its left and right
        // neighbours both are.
        const bool isBetween = plan.at(column, next) == ' ';
        if (isBetween ? !plan.isBlocked(column - 1, next) || !plan.isBlocked(column + 1, next)
                      : !plan.isBlocked(column, next)) {
            break;
        }
        ++lines;
    }
    return lines;
}

// Draws among the sprites that hide at most one line more than is blocked: with room for 2 lines,
// those up to 3. If none is that low, the lowest is taken. The list must not be empty, and the
// result refers into it.
const Sprite& choose(const std::vector<Sprite>& sprites, int roomBehind, artwork::Random& random) {
    std::vector<const Sprite*> fitting;
    for (const Sprite& sprite : sprites) {
        if (sprite.linesBehind <= roomBehind + 1) fitting.push_back(&sprite);
    }
    if (fitting.empty()) return *std::ranges::min_element(sprites, {}, &Sprite::linesBehind);
    return *fitting[static_cast<size_t>(random.below(static_cast<int>(fitting.size())))];
}

// Short blades, lit at their tips, in the colour of the ground that they grow from.
void growGrass(artwork::Image& image, const Ground& ground, float amount, uint32_t seed, artwork::Random& random) {
    // A blade reaches less than 9 pixels sideways and at most 15 up, so this margin keeps it
    // inside the picture, which setPixel does not check.
    constexpr float TUFTS = 9000, MARGIN = 24;
    for (int i = 0; i < static_cast<int>(TUFTS * amount); ++i) {
        const Spot spot{random.between(MARGIN, WIDTH - MARGIN), random.between(MARGIN, HEIGHT - MARGIN)};
        const float density = artwork::clouds(spot.x / 120, spot.y / 95, seed + 6, 2);
        // The thinner the clouds, the more attempts fail, so tufts gather in patches and their
        // number stays open.
        if (random.unit() > smooth(0.35f, 0.7f, density)) continue;
        // Both limits lie below the edges at 0.45 and 0.47, so tufts stop short of paths and
        // shores.
        if (ground.getTrodden(spot.x, spot.y) > 0.4f || ground.getWet(spot.x, spot.y) > 0.38f) continue;
        // Asked of the ground instead of read from the image, so that overlapping tufts do not
        // brighten one another.
        const Vector color = ground.paint(spot.x, spot.y);
        const int blades = 3 + random.below(3);
        for (int blade = 0; blade < blades; ++blade) {
            // Spreads the blades evenly: three of them lean by -0.67, 0 and 0.67.
            const float lean = (static_cast<float>(blade) + 0.5f) / static_cast<float>(blades) * 2 - 1;
            const float height = random.between(8, 15) * (1 - 0.3f * std::abs(lean));
            for (float up = 0; up < height; ++up) {
                const float share = up / height;
                // The squared share bends the blade: it starts 3 * lean from the middle and ends
                // near 9 * lean.
                const int x = static_cast<int>(spot.x + lean * (3 + 6 * share * share));
                const int y = static_cast<int>(spot.y - up);
                // Thick at the foot, with the light from the left.
                setPixel(image.at(x, y), color * (0.85f + 0.5f * share));
                if (share < 0.7f) setPixel(image.at(x + 1, y), color * (0.72f + 0.35f * share));
            }
        }
    }
}

// Small things lie in groups, and rarely on paths.
void strewLitter(artwork::Image& image, const Ground& ground, const std::vector<Sprite>& litter, uint32_t seed,
                 artwork::Random& random) {
    constexpr int COUNT = 700;
    for (int i = 0; i < COUNT && !litter.empty(); ++i) {
        const Spot spot{random.unit() * WIDTH, random.unit() * HEIGHT};
        const Sprite& sprite = litter[static_cast<size_t>(random.below(static_cast<int>(litter.size())))];
        const float chance = smooth(0.45f, 0.7f, artwork::clouds(spot.x / 150, spot.y / 120, seed + 5, 2));
        const bool isOnPath = ground.getTrodden(spot.x, spot.y) > 0.36f;
        // Off the paths the chance runs from 0.15 to 1.15, so in the thick of a group each attempt
        // on dry ground succeeds. On paths it is 0.12 throughout.
        if (random.unit() > (isOnPath ? 0.12f : 0.15f + chance) || ground.getWet(spot.x, spot.y) > 0.36f) continue;
        place(image, sprite, spot.x, spot.y, 4);
    }
}

// Fills the blocked cells, from the farthest to the nearest.
void plant(artwork::Image& image, const FieldPlan& plan, const std::vector<Sprite>& border, artwork::Random& random) {
    constexpr int OUTSIDE = 3;  // lines below the picture whose tips still show
    constexpr float DENSITY = 0.8f, SHADOW = 44;
    // Nearer things must be drawn later to cover the feet of those behind. Lines past the plan's
    // end read as '#' and are planted too.
    for (int line = 0; line < FieldPlan::LINES + OUTSIDE && !border.empty(); ++line) {
        // Cells are staggered: even lines have them in odd columns, odd lines in even ones.
        for (int column = line % 2 == 0 ? 1 : 0; column < FieldPlan::COLUMNS; column += 2) {
            const int roomBehind = countBlockedBehind(plan, column, line);
            // With two or more blocked lines behind it, a cell stays empty about one time in five.
            // With less room it is planted without a draw, so that the rim of a thicket has no
            // gaps.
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
    // The order must match Earth's members, which are all plain vectors and would be swapped
    // unnoticed.
    const Ground ground({findColor(role, book, "ground"), findColor(role, book, "patch"), findColor(role, book, "path"),
                         findColor(role, book, "water")},
                        plan, seed);
    artwork::Image image = paintGround(ground);
    growGrass(image, ground, role.grass, seed, random);
    strewLitter(image, ground, photographProps(role.litter, 1.9f * ZOOM, role, book), seed, random);
    plant(image, plan, photographProps(role.border, 1.5f * ZOOM, role, book), random);
    return image;
}

}  // namespace figures
