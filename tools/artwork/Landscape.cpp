/*
 * Paints the layers of a landscape, such as sky, mountains, forest and castle, mostly by building
 * a mask and colouring its pixels from noise and the colours of a Mood. No state is kept between
 * calls except the pixels on the canvas, so the caller sets the depth by calling from back to
 * front. Where a `distance` is given, it pulls colours towards the horizon, which makes far layers
 * pale. Functions with a Random share one sequence among their steps, so an added or removed draw
 * changes whatever is drawn after it.
 */
#include "Landscape.h"

#include <cmath>

#include "Noise.h"

namespace artwork {
namespace {

Color throughAir(Color color, const Mood& mood, float distance) {
    return mix(color, mood.horizon, distance);
}

// For each column the height of a jagged line, measured upwards from its base, from 0 to 1.
float ridgeHeight(float x, uint32_t seed) {
    // The broad noise both lifts the line and scales the jagged part, so high ground is rough and
    // low ground calm. At 0 the ridges count for at most 0.26, at 1 for 0.65.
    const float broad = noise(x * 1.1f, 3.7f, seed);
    return 0.35f * broad + 0.65f * ridges(x, 0.5f, seed + 7, 5) * (0.4f + 0.6f * broad);
}

}  // namespace

void drawSky(Canvas& canvas, const Mood& mood, float horizon, uint32_t seed, float cloudiness) {
    const float w = canvas.width();
    // Stars need a dark zenith: a colour sum of 0.4 leaves a darkness of 0.52, and from about 0.84
    // on there are none.
    const float darkness = 1 - clamp01((mood.zenith.r + mood.zenith.g + mood.zenith.b) * 1.2f);
    canvas.paint(canvas.everything(), [&](float x, float y) {
        const float down = clamp01(y / horizon);
        // The power keeps the zenith's colour far down: halfway to the horizon only about 0.31 of
        // the change has happened.
        Color color = mix(mood.zenith, mood.horizon, std::pow(down, 1.7f));
        // Clouds flatten towards the horizon; their upper left sides catch the light.
        const float depth = 1.15f - down;
        // Dividing by the depth works as perspective. The picture spans about 2.8 units of noise
        // at the top and 21 at the horizon, so clouds shrink there. The 1.15 keeps the divisor at
        // 0.15 or more.
        const float cx = (x / w - 0.5f) * 3.2f / depth;
        const float cy = 2.6f / depth;
        const float density = clouds(cx, cy * 1.6f, seed, 6);
        // A second sample a little up and to the left. Where the cloud is denser here than there,
        // it faces the light and `lit` rises above 0.42.
        const float towardsLight = clouds(cx - 0.09f, cy * 1.6f - 0.12f, seed, 6);
        // More cloudiness lowers both limits: at 0 cover begins at a density of 0.62, at 1 already
        // at 0.34.
        const float cover = smoothstep(0.62f - cloudiness * 0.28f, 0.86f - cloudiness * 0.2f, density);
        const float lit = clamp01(0.42f + (density - towardsLight) * 5.5f);
        const Color cloud = mix(mix(mood.zenith, mood.horizon, 0.35f), mix(mood.horizon, mood.light, 0.65f), lit);
        color = mix(color, cloud, cover * 0.85f);
        return color;
    });
    if (darkness <= 0) return;
    Random random(seed);
    const Mask stars = canvas.shape([&](Pen& pen) {
        for (int i = 0; i < static_cast<int>(w / 5); ++i) {
            // The power crowds the stars towards the top, and the factor 0.8 keeps them clear of
            // the horizon.
            const float y = horizon * std::pow(random.unit(), 1.6f) * 0.8f;
            pen.circle(random.unit() * w, y, random.between(0.4f, 1.2f)).fill();
        }
    });
    canvas.shine(stars, [&](float x, float y) {
        // The limits stand in falling order, so the value is 1 where the noise is low and 0 where
        // it is high. Stars therefore gather in patches.
        return rgb(0xe8eeff).withAlpha(darkness * 1.4f * smoothstep(0.62f, 0.35f, clouds(x / 90, y / 50, seed + 3, 4)));
    });
}

void drawMoon(Canvas& canvas, const Mood& mood, float x, float y, float radius) {
    // A wide and a narrow glow are added: together 1.05 in the middle and about 0.25 at two radii.
    // The disc is painted afterwards so that it stays clear.
    canvas.shine(canvas.everything(), [&](float px, float py) {
        const float distance = std::hypot(px - x, py - y) / radius;
        return mood.light.withAlpha(0.55f * std::exp(-distance * 0.55f) + 0.5f * std::exp(-distance * distance * 0.5f));
    });
    const Mask disc = canvas.shape([&](Pen& pen) { pen.circle(x, y, radius).fill(); });
    canvas.paint(disc, [&](float px, float py) {
        const float spots = clouds(px / radius * 1.7f + 4, py / radius * 1.7f, 77, 5);
        const float edge = std::hypot(px - x, py - y) / radius;
        return mix(mix(mood.light, palette::WHITE, 0.5f), mix(mood.light, mood.horizon, 0.45f),
                   smoothstep(0.42f, 0.68f, spots) * 0.8f + edge * edge * 0.15f);
    });
}

void drawMountains(Canvas& canvas, const Mood& mood, float base, float height, float distance, uint32_t seed) {
    // The width cancels out, so the same range fits any picture size. It spans 2.56 units at
    // distance 0 and 5.76 at distance 1, which gives far mountains more and narrower peaks.
    const float scale = 3.2f / canvas.width() * (0.8f + distance);
    const Color rock = throughAir(mix(mood.ground, mood.zenith, 0.3f), mood, distance);
    const Color bright = throughAir(mix(mood.horizon, mood.light, 0.55f), mood, distance * 0.8f);
    // One height for each column, used for the mask and again for the colours, so that shading
    // follows exactly the edge that was cut.
    std::vector<float> crest(static_cast<size_t>(canvas.getWidth()));
    for (size_t i = 0; i < crest.size(); ++i) {
        crest[i] = base - height * ridgeHeight(static_cast<float>(i) * scale + 10, seed);
    }
    Mask shape(canvas.getWidth(), canvas.getHeight());
    for (int y = 0; y < canvas.getHeight(); ++y) {
        for (int x = 0; x < canvas.getWidth(); ++x) {
            // Gives the edge soft pixels: with a crest at 100.3, row 99 gets 0, row 100 gets 0.7
            // and row 101 gets 1.
            shape.at(x, y) = clamp01(static_cast<float>(y) + 1 - crest[static_cast<size_t>(x)]);
        }
    }
    canvas.paint(shape, [&](float x, float y) {
        const float top = crest[static_cast<size_t>(x)];
        const float depth = (y - top) / height;
        // Gullies run down from the crest; the slope towards the light is bright, snow lies high up.
        const float u = x * scale * 5;
        const float v = (y - base) / height * 3.2f;
        const float slope =
            ridges(u + v * 0.5f, v, seed + 31, 5) - ridges(u + v * 0.5f + 0.12f, v + 0.08f, seed + 31, 5);
        const float lit = clamp01(0.28f + slope * 2.6f);
        // Snow needs both a place close below the crest and real height. With base 500 and height
        // 200 it begins above row 440 and is full from row 360, so low crests stay bare.
        const float snow = smoothstep(0.35f, 0.05f, depth) * smoothstep(base - height * 0.3f, base - height * 0.7f, y);
        const Color color = mix(rock, bright, lit * (0.4f + 0.6f * snow));
        // Haze gathers towards the foot of the range, and more of it the farther away the range
        // is.
        return mix(color, mood.horizon, clamp01(depth * 0.9f) * (0.25f + 0.6f * distance));
    });
}

void drawGround(Canvas& canvas, const Mood& mood, float top, float relief, float distance, uint32_t seed) {
    const float w = canvas.width();
    // The smooth crest, without blades. Colours are measured from it, so the rough edge of the
    // mask does not show up as stripes in the light further down.
    const auto crestAt = [&](float x) { return top - relief * (clouds(x / w * 3, 1.3f, seed, 4) - 0.5f) * 2; };
    Mask shape(canvas.getWidth(), canvas.getHeight());
    for (int x = 0; x < canvas.getWidth(); ++x) {
        // Blades of grass roughen the edge.
        const float edge = crestAt(static_cast<float>(x)) - 3.5f * noise(static_cast<float>(x) * 0.7f, 0, seed + 5);
        // Starts just above the edge, as higher rows stay empty. The lower limit of 0 matters when
        // the crest lies above the picture.
        for (int y = std::max(0, static_cast<int>(edge) - 1); y < canvas.getHeight(); ++y) {
            shape.at(x, y) = clamp01(static_cast<float>(y) + 1 - edge);
        }
    }
    const Color dark = throughAir(mood.ground, mood, distance);
    const Color bright = throughAir(mix(mood.ground, mood.light, 0.4f), mood, distance);
    canvas.paint(shape, [&](float x, float y) {
        const float depth = y - crestAt(x);
        const float tufts = clouds(x / 26, y / 9, seed + 9, 4) - clouds(x / 26 + 0.14f, y / 9 + 0.2f, seed + 9, 4);
        // A bright rim along the crest that falls to about a third of its strength every 14
        // pixels; the tufts fade more slowly, over 120.
        const float rim = std::exp(-depth / 14) * 0.55f;
        return mix(dark, bright, clamp01(rim + 0.16f + tufts * 2.2f * std::exp(-depth / 120)));
    });
}

void drawForest(Canvas& canvas, const Mood& mood, float base, float height, float distance, uint32_t seed) {
    Random random(seed);
    const Color dark = throughAir(mood.ground, mood, distance);
    const Color bright = throughAir(mix(mood.ground, mood.light, 0.3f), mood, distance);
    // Trees and the ground beneath them use the same line, so trunks stand on it however it rolls.
    const auto floorAt = [&](float x) {
        return base + height * 0.5f * (clouds(x / height * 0.5f, 0.7f, seed, 3) - 0.5f);
    };
    const Mask trees = canvas.shape([&](Pen& pen) {
        // Begins and ends outside the picture so that trees are also cut by its sides. The steps
        // are small against the height, which makes the crowns overlap.
        for (float x = -height * 0.2f; x < canvas.width() + height * 0.2f; x += height * random.between(0.12f, 0.3f)) {
            const float size = height * random.between(0.55f, 1.0f);
            const float half = size * random.between(0.16f, 0.22f);
            const float foot = floorAt(x) + random.between(0, height * 0.12f);
            pen.box(x - size * 0.02f, foot - size * 0.2f, size * 0.04f, size * 0.3f).fill();
            const int tiers = std::clamp(static_cast<int>(size / 14), 6, 16);
            for (int tier = 0; tier < tiers; ++tier) {
                const float share = static_cast<float>(tier) / static_cast<float>(tiers);
                const float upper = foot - size + size * 0.86f * share;
                // Each tier is taller than the step to the next: with 10 tiers it takes 0.19 of
                // the size while the step is 0.086, so no gap opens between them.
                const float lower = upper + size * (0.1f + 0.9f / static_cast<float>(tiers));
                const float reach = half * (0.16f + 0.84f * share) * random.between(0.85f, 1.15f);
                const float droop = size * random.between(0.01f, 0.04f);
                pen.polygon({{x, upper},
                             {x + reach, lower},
                             {x + reach * 0.4f, lower - droop},
                             {x, lower},
                             {x - reach * 0.5f, lower - droop},
                             {x - reach, lower + droop * 0.4f}})
                    .fill();
            }
        }
        pen.moveTo(0, canvas.height());
        // Goes one step past the right side, so the ground reaches the border even when the width
        // is no multiple of 8.
        for (float x = 0; x <= canvas.width() + 8; x += 8) pen.lineTo(x, floorAt(x));
        pen.lineTo(canvas.width(), canvas.height()).close().fill();
    });
    // Mist lies between the trunks and thins out upwards.
    canvas.paint(trees, [&](float, float y) {
        return mix(dark, mood.horizon,
                   0.3f * smoothstep(base - height * 0.4f, base + height * 0.3f, y) * (0.4f + distance));
    });
    // Taking away a copy moved down and right leaves a thin rim on the upper left edges, which
    // gets the light.
    canvas.paint(trees - trees.moved(2, 2), bright, 0.5f);
}

namespace {

// Where a castle stands, and its stone in the shade and in the light.
struct CastleSite {
    // A reference, so a site must not outlive the mood it was made from.
    const Mood& mood;
    float x, base, width, distance;
    uint32_t seed;
    Color dark, bright;
};

// In shares of the castle's width, from its middle.
struct Tower {
    float x, width, height;
    bool isPointed;
};

void drawCrag(Canvas& canvas, const CastleSite& site, Random& random) {
    const Mask rock = canvas.shape([&](Pen& pen) {
        std::vector<Point> points = {{site.x - site.width * 0.8f, site.base + site.width * 0.5f}};
        for (int i = 0; i <= 12; ++i) {
            const float along = static_cast<float>(i) / 12 - 0.5f;
            const float edge = std::abs(along) * 2;
            // The cube keeps the top nearly level and lets it fall off at the ends: halfway out
            // the drop is 0.05 of the width, at the end 0.4.
            const float drop = edge * edge * edge * site.width * 0.4f;
            points.push_back(
                {site.x + along * site.width * 1.5f, site.base + drop + random.between(-0.02f, 0.03f) * site.width});
        }
        points.push_back({site.x + site.width * 0.8f, site.base + site.width * 0.5f});
        pen.polygon(points).fill();
    });
    const auto shadeRock = [&](float px, float py) {
        const float slope = ridges(px / site.width * 7, py / site.width * 4, site.seed, 4) -
                            ridges(px / site.width * 7 + 0.2f, py / site.width * 4 + 0.15f, site.seed, 4);
        return mix(mix(site.dark, site.bright, clamp01(0.2f + slope * 2)), site.mood.horizon,
                   clamp01((py - site.base) / (site.width * 0.5f)) * 0.6f);
    };
    canvas.paint(rock, shadeRock);
}

void drawRoof(Canvas& canvas, const CastleSite& site, float left, float top, float wide) {
    const float high = wide * 1.7f;
    const Mask roof = canvas.shape([&](Pen& pen) {
        pen.polygon({{left - wide * 0.2f, top}, {left + wide / 2, top - high}, {left + wide * 1.2f, top}}).fill();
        // The spike starts above the tip and ends a little below it, so the two join.
        pen.box(left + wide / 2 - wide * 0.03f, top - high * 1.2f, wide * 0.06f, high * 0.25f).fill();
    });
    const Color tile =
        throughAir(mix(mix(site.mood.ground, palette::BLOOD, 0.35f), site.mood.zenith, 0.2f), site.mood, site.distance);
    canvas.paint(roof, [&](float px, float) {
        return mix(mix(tile, site.mood.light, 0.4f), shade(tile, 0.55f),
                   clamp01((px - left + wide * 0.1f) / (wide * 0.9f)));
    });
}

// Adds the places of its windows.
void drawTower(Canvas& canvas, const CastleSite& site, const Tower& tower, Random& random,
               std::vector<Point>& windows) {
    const float left = site.x + (tower.x - tower.width / 2) * site.width;
    const float wide = tower.width * site.width;
    const float top = site.base - tower.height * site.width * 0.62f;
    const float merlon = site.width * 0.016f;
    const Mask wall = canvas.shape([&](Pen& pen) {
        // Reaches below the base, since the rock's upper edge is uneven there.
        pen.box(left, top, wide, site.base - top + site.width * 0.06f).fill();
        pen.box(left - merlon, top, wide + 2 * merlon, merlon * 1.6f).fill();
        for (float step = left - merlon; step < left + wide; step += merlon * 1.9f) {
            pen.box(step, top - merlon, merlon, merlon * 1.2f).fill();
        }
    });
    canvas.paint(wall, [&](float px, float py) {
        // Round towers turn away from the light, walls hardly.
        const float side = tower.width > 0.3f ? 0.35f : clamp01((px - left) / wide);
        const float stones = noise(px / wide * 9, py / wide * 16, site.seed) * 0.14f;
        const Color color = mix(site.bright, site.dark, clamp01(0.12f + side * 1.15f + stones));
        return mix(color, site.mood.horizon,
                   clamp01((py - site.base + site.width * 0.2f) / (site.width * 0.7f)) * 0.35f);
    });
    if (tower.isPointed) drawRoof(canvas, site, left, top, wide);
    // The step draws a random number for every row, but the test below draws only for narrow
    // towers, and a window's place only when one is added. Changing these conditions shifts all
    // later towers.
    for (float y = top + wide * 0.55f; y < site.base - wide * 0.2f; y += wide * random.between(0.7f, 1.3f)) {
        if (tower.width < 0.3f && random.unit() < 0.75f)
            windows.push_back({left + wide * random.between(0.35f, 0.6f), y});
    }
}

}  // namespace

void drawCastle(Canvas& canvas, const Mood& mood, float x, float base, float width, float distance, uint32_t seed) {
    Random random(seed);
    const CastleSite site{mood,
                          x,
                          base,
                          width,
                          distance,
                          seed,
                          throughAir(mix(mood.ground, mood.zenith, 0.35f), mood, distance),
                          throughAir(mix(mood.zenith, mood.light, 0.5f), mood, distance)};
    // From back to front.
    constexpr Tower TOWERS[] = {{0.02f, 0.13f, 0.94f, true}, {-0.12f, 0.09f, 0.74f, true}, {0.15f, 0.1f, 0.8f, true},
                                {-0.24f, 0.1f, 0.6f, true},  {0.27f, 0.1f, 0.52f, true},   {-0.03f, 0.2f, 0.52f, false},
                                {0.1f, 0.12f, 0.6f, true},   {0.0f, 0.8f, 0.17f, false},   {-0.4f, 0.11f, 0.36f, true},
                                {0.4f, 0.11f, 0.32f, true},  {0.0f, 0.17f, 0.27f, false}};
    // The rock goes first because the towers stand in front of it; it also takes the first numbers
    // from the shared sequence.
    drawCrag(canvas, site, random);

    std::vector<Point> windows;
    for (const Tower& tower : TOWERS) drawTower(canvas, site, tower, random, windows);
    const Mask lights = canvas.shape([&](Pen& pen) {
        // The boxes only collect in the path; the single fill after the larger middle box draws
        // them all.
        for (const Point& window : windows) pen.box(window.x, window.y, width * 0.014f, width * 0.03f, width * 0.007f);
        pen.box(x - width * 0.035f, base - width * 0.085f, width * 0.07f, width * 0.15f, width * 0.035f).fill();
    });
    // The blurred glow comes before the sharp lights, which would otherwise be washed out by it.
    canvas.shine(lights.blurred(width * 0.02f), palette::EMBER, 1.6f);
    canvas.paint(lights, rgb(0xffd27a));
}

void drawFog(Canvas& canvas, const Mood& mood, float y, float thickness, float strength, uint32_t seed) {
    const float w = canvas.width();
    canvas.paint(canvas.everything(), [&](float px, float py) {
        // Measured in thicknesses from the middle of the band: one thickness away the fog has
        // about 0.37 of its strength, so it has no hard border. `thickness` must not be 0.
        const float away = (py - y) / thickness;
        const float veil = clouds(px / w * 4, py / thickness * 1.1f, seed, 5);
        return mix(mood.horizon, mood.light, 0.2f)
            .withAlpha(strength * std::exp(-away * away) * smoothstep(0.25f, 0.75f, veil));
    });
}

void drawLightShafts(Canvas& canvas, const Mood& mood, float x, float y, float reach, float strength, uint32_t seed) {
    canvas.shine(canvas.everything(), [&](float px, float py) {
        const float angle = std::atan2(py - y, px - x);
        const float distance = std::hypot(px - x, py - y) / reach;
        // The noise depends only on the direction, so a beam keeps its value all along its way.
        // Using cosine and sine instead of the angle avoids a seam where atan2 jumps from pi to
        // -pi.
        const float comb = smoothstep(0.45f, 0.75f, clouds(std::cos(angle) * 5 + 9, std::sin(angle) * 5 + 9, seed, 3));
        // The last factor hides the area close to the source, where all beams would crowd
        // together.
        return mood.light.withAlpha(strength * comb * std::exp(-distance * 2.2f) * smoothstep(0.1f, 0.3f, distance));
    });
}

void drawVignette(Canvas& canvas, float strength) {
    const float w = canvas.width();
    const float h = canvas.height();
    canvas.paint(canvas.everything(), [&](float x, float y) {
        // Shares of width and height make the shade fit any format. A corner lies at about 1.2 and
        // gets 0.91 of the strength, the middle of a side at 0.85 and gets about 0.32.
        const float distance = std::hypot((x / w - 0.5f) * 1.7f, (y / h - 0.5f) * 1.7f);
        return palette::BLACK.withAlpha(strength * smoothstep(0.55f, 1.35f, distance));
    });
}

void paintRock(Canvas& canvas, const Mask& shape, const Mood& mood, float scale, uint32_t seed) {
    const Color dark = mix(mood.ground, mood.zenith, 0.25f);
    const Color bright = mix(mood.horizon, mood.light, 0.45f);
    // Painted first and slightly larger, so a dark outline remains around the rock.
    canvas.paint(shape.grown(1.5f), mood.ground);
    canvas.paint(shape, [&](float x, float y) {
        const float u = x / scale;
        const float v = y / scale * 0.7f;
        const float slope = ridges(u, v, seed, 5) - ridges(u + 0.1f, v + 0.1f, seed, 5);
        // Cracks follow the lines where the noise passes 0.5: full within 0.05 of it, gone from
        // 0.14 on.
        const float crack = smoothstep(0.14f, 0.05f, std::abs(noise(u * 1.3f, v * 1.3f, seed + 4) - 0.5f));
        return mix(mix(dark, bright, clamp01(0.3f + slope * 2.4f)), mood.ground, crack * 0.35f);
    });
    canvas.paint(shape - shape.moved(2, 2), mood.light.withAlpha(0.4f));
    canvas.innerShadow(shape, scale * 0.25f, mood.ground.withAlpha(0.8f), -4, -5);
}

void drawCloud(Canvas& canvas, Color bright, Color dark, float density, uint32_t seed) {
    const float w = canvas.width();
    const float h = canvas.height();
    const float size = std::min(w, h) * 0.5f;
    canvas.paint(canvas.everything(), [&](float x, float y) {
        const float body = clouds(x / size, y / size * 1.3f, seed, 6);
        const float above = clouds(x / size - 0.12f, y / size * 1.3f - 0.18f, seed, 6);
        const float dx = (x / w - 0.5f) * 2;
        const float dy = (y / h - 0.5f) * 2;
        const float room = clamp01(1 - std::sqrt(dx * dx + dy * dy));
        // `room` is 1 in the middle and 0 at the borders. It favours a closed body in the centre,
        // and the second factor brings the cover down to 0 before the cloud could be cut off by
        // the picture's edge.
        const float cover = smoothstep(0.32f, 0.75f, body * 0.75f + room * 1.3f - 0.3f) * smoothstep(0, 0.2f, room);
        return mix(dark, bright, clamp01(0.4f + (body - above) * 5)).withAlpha(cover * density);
    });
}

namespace {

// Draws one tapering piece and calls itself for the branches at its tip until `depth` is 0. An
// angle of 0 points straight up, and positive angles lean right.
void growBranch(Pen& pen, Random& random, Point foot, float angle, float length, float width, int depth,
                std::vector<Point>& tips) {
    const float bend = random.between(-0.22f, 0.22f);
    const Point tip = {foot.x + length * std::sin(angle + bend), foot.y - length * std::cos(angle + bend)};
    const float end = width * 0.66f;
    const float sideX = std::cos(angle);
    const float sideY = std::sin(angle);
    pen.moveTo(foot.x - sideX * width / 2, foot.y - sideY * width / 2);
    pen.lineTo(tip.x - sideX * end / 2, tip.y - sideY * end / 2)
        .lineTo(tip.x + sideX * end / 2, tip.y + sideY * end / 2);
    pen.lineTo(foot.x + sideX * width / 2, foot.y + sideY * width / 2).close().fill();
    // A round joint closes the notch between this piece and branches that leave at other angles.
    pen.circle(tip.x, tip.y, end / 2).fill();
    // Inner forks count as tips too, so the crown is also filled inside. Started with depth 5,
    // this gives 9 + 18 + 36 + 72 = 135 tips.
    if (depth <= 3) tips.push_back(tip);
    if (depth == 0) return;
    const int count = depth > 3 ? 3 : 2;
    for (int i = 0; i < count; ++i) {
        // Spreads three branches to -0.625, 0 and 0.625, two to the outer values. `count` must
        // stay above 1 because of the divisor.
        const float spread = (static_cast<float>(i) / static_cast<float>(count - 1) - 0.5f) * 1.25f;
        growBranch(pen, random, tip, angle * 0.8f + spread + random.between(-0.15f, 0.15f),
                   length * random.between(0.66f, 0.86f), end * (count == 3 ? 0.72f : 0.8f), depth - 1, tips);
    }
}

// One mass around the twigs' ends; noise frays it into leaves.
void drawCrown(Canvas& canvas, const Mood& mood, const std::vector<Point>& tips, float base, float height, Color leaves,
               uint32_t seed, Random& random) {
    Mask field(canvas.getWidth(), canvas.getHeight());
    for (const Point& tip : tips) {
        const float radius = height * random.between(0.05f, 0.085f);
        const int reach = static_cast<int>(radius * 2);
        for (int dy = -reach; dy <= reach; ++dy) {
            for (int dx = -reach; dx <= reach; ++dx) {
                const int px = static_cast<int>(tip.x) + dx;
                const int py = static_cast<int>(tip.y) + dy;
                if (px < 0 || py < 0 || px >= canvas.getWidth() || py >= canvas.getHeight()) continue;
                const float distance = std::hypot(static_cast<float>(dx), static_cast<float>(dy) * 1.25f) / radius;
                // Falls from 1 at a tip to 0 at two radii, which is why `reach` is twice the
                // radius. Taking the maximum instead of a sum keeps crowded tips from swelling the
                // crown.
                field.at(px, py) = std::max(field.at(px, py), 1 - distance * 0.5f);
            }
        }
    }
    const float leaf = height * 0.018f;
    Mask crown = field;
    for (int y = 0; y < canvas.getHeight(); ++y) {
        for (int cx = 0; cx < canvas.getWidth(); ++cx) {
            const float fray = clouds(static_cast<float>(cx) / leaf, static_cast<float>(y) / leaf, seed + 2, 3);
            // Noise moves the field by up to 0.275 either way. That frays the border and opens
            // holes, but an empty field stays below 0.5, so no leaves float far from a tip.
            crown.at(cx, y) = smoothstep(0.5f, 0.62f, field.at(cx, y) + (fray - 0.5f) * 0.55f);
        }
    }
    canvas.shadow(crown, height * 0.03f, 0, static_cast<int>(height * 0.03f), 0.5f);
    const Mask soft = field.blurred(height * 0.02f);
    canvas.paint(crown, [&](float px, float py) {
        const int ix = static_cast<int>(px);
        const int iy = static_cast<int>(py);
        const int step = static_cast<int>(height * 0.02f) + 1;
        // The blurred field serves as a height: where it rises towards the lower right, the crown
        // faces the upper left and is lit. The added 1 keeps the two samples apart on small trees.
        const float slope = soft.nearest(ix + step, iy + step) - soft.nearest(ix - step, iy - step);
        const float speckle = clouds(px / leaf * 1.4f, py / leaf * 1.4f, seed + 3, 2) - 0.5f;
        const float lit =
            clamp01(0.42f + slope * 1.4f + speckle * 0.95f - (py - base + height * 0.6f) / height * 0.35f);
        return mix(mix(mood.ground, leaves, 0.35f), mix(leaves, mood.light, 0.55f), lit);
    });
}

}  // namespace

void drawGreatTree(Canvas& canvas, const Mood& mood, float x, float base, float height, Color leaves, uint32_t seed) {
    Random random(seed);
    std::vector<Point> tips;
    const float trunk = height * 0.15f;
    const Mask wood = canvas.shape([&](Pen& pen) {
        for (int root = 0; root < 7; ++root) {
            const float side = static_cast<float>(root) / 3 - 1;
            const float reach = side * height * 0.3f;
            // Outer roots are thinner: 0.22 of the trunk at the sides against 0.34 in the middle.
            const float thick = trunk * (0.34f - 0.12f * std::abs(side));
            pen.moveTo(x + side * trunk * 0.12f - thick, base - height * 0.2f);
            pen.curveTo(x + side * trunk * 0.5f, base - height * 0.03f, x + reach * 0.6f, base - height * 0.03f,
                        x + reach, base + height * 0.02f);
            pen.curveTo(x + reach * 0.6f, base + thick * 0.4f, x + side * trunk * 0.6f + thick, base,
                        x + side * trunk * 0.12f + thick, base - height * 0.2f);
            pen.close().fill();
        }
        // Fills `tips` while the wood is drawn, so the crown can only be drawn after this mask is
        // made.
        growBranch(pen, random, {x, base - height * 0.04f}, 0, height * 0.29f, trunk, 5, tips);
    });
    canvas.paint(wood, [&](float px, float py) {
        // The noise runs much faster across than along the trunk, which draws it out into upright
        // streaks; the sine makes them wind a little.
        const float bark = ridges(px / height * 22 + std::sin(py / height * 14) * 0.5f, py / height * 5, seed, 4);
        const float side = clamp01(0.62f - (px - x) / trunk * 0.45f);
        return mix(mix(mood.ground, rgb(0x3a2418), 0.4f), mix(rgb(0x8a6038), mood.light, 0.35f),
                   clamp01(bark * side * 1.25f));
    });
    canvas.paint(wood - wood.moved(2, 1), mood.light.withAlpha(0.35f));

    drawCrown(canvas, mood, tips, base, height, leaves, seed, random);
}

}  // namespace artwork
