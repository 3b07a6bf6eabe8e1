// The map on which dungeons are chosen: the whole world, its four chapters, and what marks the places on it.

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

#include "Glyphs.h"
#include "Kinds.h"
#include "Models.h"
#include "Noise.h"
#include "Ornaments.h"
#include "Terrain.h"

namespace artwork {
namespace {

// The seed of all noise that shapes the world. The map and the pictures laid over it are drawn
// separately and must agree on every coast and border, so they use this and not the picture's own
// seed.
constexpr uint32_t WORLD = 42;

// Takes shares of the map from 0 to 1, not pixels.
float worldHeight(float u, float v) {
    const float coast = clouds(u * 4, v * 4, WORLD, 6) - 0.5f;
    // An oval distance from the middle. Its term gives 0.73 at the centre and about -0.1 at the
    // middle of the left side, so the noise decides where the coast runs and the corners sink into
    // the sea.
    const float edge = std::hypot((u - 0.5f) * 1.95f, (v - 0.49f) * 2.05f);
    const float hills = ridges(u * 6, v * 6, WORLD + 1, 6);
    // The fourth region carries the great range.
    const Region& range = getRegion(4);
    // 1 at the fourth region's centre and 0.37 at a distance of 0.16. It raises the weight of the
    // hills from 0.14 up to 0.64.
    const float high = std::exp(-std::pow(std::hypot(u - range.x, v - range.y) / 0.16f, 2.0f));
    return (0.86f - edge) * 0.85f + coast * 0.9f + (hills - 0.4f) * (0.14f + 0.5f * high);
}

// The chapter whose land a point belongs to; borders wander.
int regionAt(float u, float v) {
    // The point is moved by noise before distances are compared, by up to about 0.15 each way.
    // Straight borders between the regions' centres become winding ones.
    const float strayU = u + (clouds(u * 7, v * 7, WORLD + 5, 4) - 0.5f) * 0.3f;
    const float strayV = v + (clouds(u * 7 + 9, v * 7, WORLD + 6, 4) - 0.5f) * 0.3f;
    int nearest = 1;
    // Larger than any distance on the map, so the first chapter is always taken at first. On a tie
    // the lower chapter stays.
    float best = 9;
    for (int chapter = 1; chapter <= REGION_COUNT; ++chapter) {
        const float distance = std::hypot(strayU - getRegion(chapter).x, strayV - getRegion(chapter).y);
        if (distance < best) {
            best = distance;
            nearest = chapter;
        }
    }
    return nearest;
}

// One chapter's land. The world's pictures have one size, so all four are found in a single pass.
const Mask& regionShape(const Canvas& canvas, int chapter) {
    // Filled at the first call, with the size of that call's canvas, and kept until the program
    // ends. Later calls get the stored masks, so the noise is computed once for all chapters.
    static const std::vector<Mask> SHAPES = [&] {
        std::vector<Mask> shapes(REGION_COUNT, Mask(canvas.getWidth(), canvas.getHeight()));
        for (int y = 0; y < canvas.getHeight(); ++y) {
            for (int x = 0; x < canvas.getWidth(); ++x) {
                const float u = static_cast<float>(x) / canvas.width();
                const float v = static_cast<float>(y) / canvas.height();
                const float land = smoothstep(-0.004f, 0.01f, worldHeight(u, v));
                // Each point of land goes into exactly one chapter's mask, so the shapes never
                // overlap. Points at sea skip the costly search for a region.
                if (land > 0) shapes[static_cast<size_t>(regionAt(u, v) - 1)].at(x, y) = land;
            }
        }
        return shapes;
    }();
    const Mask& shape = SHAPES.at(static_cast<size_t>(std::clamp(chapter, 1, REGION_COUNT) - 1));
    // The masks have the size of the first canvas. One of another size would not fit them, so it
    // is refused.
    if (shape.getWidth() != canvas.getWidth() || shape.getHeight() != canvas.getHeight()) {
        throw std::invalid_argument("all pictures of the world have one size");
    }
    return shape;
}

Color regionColor(int chapter, float height, float x, float y) {
    const Region& region = getRegion(chapter);
    const float patches = clouds(x / 34, y / 34, WORLD + 9, 4) - 0.5f;
    // Higher ground takes more of the high colour, and the patches break up the bands: a height of
    // 0.3 gives 0.51, give or take the noise.
    return mix(region.low, region.high, clamp01(height * 1.7f + patches * 0.9f));
}

// Scatters landmarks in groups over land, upper ones first so that lower ones overlap them.
void addLandmarks(Canvas& canvas, int count, float size, uint32_t seed,
                  const std::function<int(float, float)>& chapterAt, const std::function<float(float, float)>& height) {
    Random random(seed);
    const int side = static_cast<int>(size * 2);
    // Each model is drawn once and its picture placed again for every further landmark of that
    // kind.
    std::map<std::string, Canvas> pictures;
    for (int i = 0; i < count; ++i) {
        const float x = random.between(0.06f, 0.94f);
        // Moves down evenly with each step, from 0.08 to just under 0.94. This is what puts the
        // upper landmarks first, without sorting.
        const float y = 0.08f + 0.86f * static_cast<float>(i) / static_cast<float>(count);
        // Drawn before the test below, so a skipped spot uses as many random numbers as a filled
        // one and does not change those after it.
        const int kind = random.below(static_cast<int>(std::size(Region{}.landmarks)));
        // Leaves out water and the lowest land. The noise then clears whole areas, and what
        // remains stands in groups.
        if (height(x, y) < 0.06f || clouds(x * 8, y * 8, seed + 2, 3) < 0.47f) continue;
        const std::string model = getRegion(chapterAt(x, y)).landmarks[kind];
        const auto [picture, isNew] = pictures.try_emplace(model, side, side);
        if (isNew) drawModel(picture->second, model, {.zoom = size * 0.6f, .foot = 0.78f});
        // The picture is two sizes wide and high. These offsets put the chosen point in its middle
        // and three quarters down, near the model's foot.
        canvas.place(picture->second, static_cast<int>(x * canvas.width() - size),
                     static_cast<int>(y * canvas.height() - size * 1.5f));
    }
}

void ageMap(Canvas& canvas) {
    // Thin lines of latitude and a brown edge, as on an old chart.
    const Mask lines = canvas.shape([&](Pen& pen) {
        // Five lines each way cut the map into six parts.
        for (int i = 1; i < 6; ++i) {
            const float x = canvas.width() * static_cast<float>(i) / 6;
            const float y = canvas.height() * static_cast<float>(i) / 6;
            pen.moveTo(x, 0).lineTo(x, canvas.height()).moveTo(0, y).lineTo(canvas.width(), y);
        }
        pen.stroke(1);
    });
    canvas.paint(lines, rgb(0xf0e0b0, 0.13f));
    canvas.innerShadow(canvas.everything(), 26, rgb(0x24160a, 0.85f));
}

void drawWorld(Canvas& canvas, const Picture&) {
    const float w = canvas.width();
    const float h = canvas.height();
    // The terrain asks in pixels, while the world's functions want shares, hence the divisions by
    // w and h.
    paintTerrain(canvas, {.height = [&](float x, float y) { return worldHeight(x / w, y / h); },
                          .color = [&](float x, float y,
                                       float height) { return regionColor(regionAt(x / w, y / h), height, x, y); }});
    for (int chapter = 1; chapter <= REGION_COUNT; ++chapter) {
        const Mask& shape = regionShape(canvas, chapter);
        // The shape without its shrunken self leaves a thin line just inside the border.
        canvas.paint(shape - shape.shrunk(1.5f), rgb(0x2a1c0c, 0.55f));
    }
    addLandmarks(
        canvas, 260, 19, 5, [](float x, float y) { return regionAt(x, y); }, worldHeight);
    drawGlyph(canvas, "compass", {w * 0.92f, h * 0.9f, 44});
    // Comes last, so that the lines and the brown edge lie over land, landmarks and compass alike.
    ageMap(canvas);
}

// One region lit up, to lie over the world while its name is touched.
void drawRegionLight(Canvas& canvas, const Picture& picture) {
    const Mask& shape = regionShape(canvas, picture.number);
    canvas.paint(shape, rgb(0xffe080, 0.28f));
    // The blurred outside reaches a little way into the region, and multiplying by the shape cuts
    // off what lies beyond it. The glow is strongest at the border and fades inwards.
    canvas.shine(shape * shape.inverted().blurred(9), rgb(0xffc840), 1.8f);
}

// One region under clouds, as long as nobody may go there.
void drawRegionCover(Canvas& canvas, const Picture& picture) {
    const Mask& shape = regionShape(canvas, picture.number);
    canvas.paint(shape.blurred(3), [&](float x, float y) {
        const float veil = clouds(x / 38, y / 30, picture.seed, 5);
        // Compares the veil with the same noise a little to the upper left. Where the veil is
        // thicker than there, it turns towards the light and gets brighter.
        const float lit = clamp01(0.4f + (veil - clouds(x / 38 - 0.15f, y / 30 - 0.2f, picture.seed, 5)) * 4);
        return mix(rgb(0x14141c), rgb(0x5a5e6c), lit).withAlpha(0.62f + 0.34f * veil);
    });
}

// "x,y;x,y" in points from the upper left.
std::vector<std::pair<float, float>> readPlaces(const std::string& text) {
    std::vector<std::pair<float, float>> places;
    std::istringstream input(text);
    char separator = 0;
    // Reads "10,20;30,40" as two places. It stops at the first pair it cannot read in full, so
    // "10,20;30" gives one place and an empty text none.
    for (float x = 0, y = 0; input >> x >> separator >> y; input >> separator) places.emplace_back(x, y);
    return places;
}

// A chapter from close by. Option: places, where its dungeons need free land.
void drawChapterMap(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const int chapter = picture.number;
    // Chapter 2 gets 242, for example. With steps of 100 the small offsets added to a seed cannot
    // run into another chapter's.
    const uint32_t seed = WORLD + 100 * static_cast<uint32_t>(chapter);
    const float wild = chapter == 4 ? 0.55f : 0.25f;
    const float wet = chapter == 2 ? 0.17f : 0.05f;
    const auto places = readPlaces(picture.text("places"));
    // How near a dungeon is: 1 at its place, 0 some way off.
    const auto nearness = [&](float u, float v) {
        float nearest = 0;
        for (const auto& [x, y] : places) {
            // Places are given in points, two pixels each, so pixels are halved before they are
            // compared. Nearness falls to 0.37 at 17 points.
            const float distance = std::hypot(u * w / 2 - x, v * h / 2 - y);
            nearest = std::max(nearest, std::exp(-std::pow(distance / 17, 2.0f)));
        }
        return nearest;
    };
    const auto height = [&](float u, float v) {
        // The fifth power keeps the middle almost untouched, 0.03 halfway out, and rises to 1 at
        // the sides, where it presses the land down.
        const float edge = std::pow(std::max(std::abs(u - 0.5f), std::abs(v - 0.5f)) * 2, 5.0f);
        // Nearness lifts the ground by up to 0.35 around each dungeon, so that it is more likely
        // to stand on land. A larger wet lowers the whole chapter.
        return clouds(u * 5, v * 4.4f, seed, 6) * 0.9f - 0.28f - wet - edge * 0.5f +
               (ridges(u * 5, v * 5, seed + 1, 6) - 0.35f) * wild + nearness(u, v) * 0.35f;
    };
    const Color seas[] = {rgb(0x2a6a8a), rgb(0x2c4a3c), rgb(0x2a2438), rgb(0x7a2a14)};
    // Halved coordinates make the patches of colour twice as large as on the world map, to suit
    // the closer view.
    paintTerrain(canvas, {.height = [&](float x, float y) { return height(x / w, y / h); },
                          .color = [&](float x, float y,
                                       float at) { return regionColor(chapter, at * 0.9f, x * 0.5f, y * 0.5f); },
                          .sea = seas[std::clamp(chapter, 1, 4) - 1],
                          .steepness = 80});
    // For landmarks alone the ground near a dungeon counts as lower by up to 1, which pushes it
    // below their limit of 0.06. The painted land is not changed.
    const auto freeLand = [&](float u, float v) { return height(u, v) - nearness(u, v); };
    addLandmarks(
        canvas, 240, 27, seed, [=](float, float) { return chapter; }, freeLand);
    ageMap(canvas);
}

// The dot of a dungeon. Option: color.
void drawPlace(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::GOLD);
    const float x = canvas.width() / 2;
    const float y = canvas.height() / 2;
    const float radius = std::min(x, y);
    // The same four-pointed shape at any radius. It is painted four times from the outside in:
    // dark rim, gold, dark groove, coloured stone.
    const auto gem = [&](float r) { return canvas.shape([&](Pen& pen) { pen.star(x, y, r, r * 0.82f, 4).fill(); }); };
    canvas.paint(gem(radius), palette::INK);
    canvas.relief(gem(radius - 1.5f), getMaterial("gold"), 2);
    canvas.paint(gem(radius * 0.66f), palette::INK);
    canvas.relief(gem(radius * 0.58f), makeMaterial(color, 0.9f), 3);
}

// A soft dark strip behind names on the map.
void drawNameStrip(Canvas& canvas, const Picture&) {
    const float w = canvas.width();
    canvas.paint(canvas.everything(), [&](float x, float) {
        // Full strength from a tenth to nine tenths of the width, and fading to nothing at both
        // ends.
        return palette::INK.withAlpha(0.78f * smoothstep(0, 0.1f, x / w) * smoothstep(1, 0.9f, x / w));
    });
}

// The altar of honor by night, in place of a dungeon's picture.
void drawAltar(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    canvas.paint(canvas.everything(), vertical(rgb(0x1a1030), rgb(0x6a2a3a), 0, h));
    canvas.shine(canvas.everything(), radial(rgb(0xffb060, 0.9f), rgb(0xffb060, 0), w / 2, h * 0.5f, h * 0.9f));
    for (const float side : {-1.0f, 1.0f}) {
        for (int i = 1; i <= 3; ++i) {
            // Mirrored by side, the three pillars stand 0.62, 1.04 and 1.46 heights from the
            // middle. A narrow picture cuts off the outer ones.
            const float x = w / 2 + side * h * (0.2f + 0.42f * static_cast<float>(i));
            const Mask pillar =
                canvas.shape([&](Pen& pen) { pen.box(x - h * 0.06f, h * 0.12f, h * 0.12f, h * 0.76f, 2).fill(); });
            canvas.outline(pillar, 1.5f, palette::INK);
            canvas.relief(pillar, getMaterial("stone"), h * 0.04f);
        }
    }
    const Mask steps = canvas.shape([&](Pen& pen) {
        for (int i = 0; i < 3; ++i) {
            // Each lower step reaches 0.16 * h further out on both sides. The three are 0.08 * h
            // high and start at 0.76, so the last one ends at the picture's foot.
            const float reach = h * (0.36f + 0.16f * static_cast<float>(i));
            pen.box(w / 2 - reach, h * (0.76f + 0.08f * static_cast<float>(i)), reach * 2, h * 0.08f, 1).fill();
        }
    });
    canvas.outline(steps, 1.5f, palette::INK);
    canvas.relief(steps, getMaterial("stone"), 2);
    // Before the sword, so that the grain roughens the background and the stone but not the sword.
    canvas.grain(canvas.everything(), 0.2f, 14, picture.seed);
    drawGlyph(canvas, "fire_sword", {w / 2, h * 0.43f, h * 0.72f});
    canvas.innerShadow(canvas.everything(), h * 0.2f, palette::INK);
}

}  // namespace

Kinds worldMapKinds() {
    return {{"world", drawWorld},
            {"regionlight", drawRegionLight},
            {"regioncover", drawRegionCover},
            {"chaptermap", drawChapterMap},
            {"place", drawPlace},
            {"namestrip", drawNameStrip},
            {"altar", drawAltar}};
}

}  // namespace artwork
