// Views of the dungeons, as they are seen on buttons and in the lobby.

#include <cmath>
#include <stdexcept>

#include "Kinds.h"
#include "Landscape.h"
#include "Noise.h"
#include "Ornaments.h"

namespace artwork {
namespace {

struct NamedMood {
    const char* name;
    Mood mood;
};
constexpr NamedMood MOODS[] = {
    {"night", moods::NIGHT}, {"dusk", moods::DUSK}, {"meadow", moods::MEADOW}, {"swamp", moods::SWAMP},
    {"tomb", moods::TOMB},   {"ice", moods::ICE},   {"fire", moods::FIRE},
};

// The reference points into the constant table, so it stays valid for the whole run.
const Mood& findMood(const std::string& name) {
    for (const NamedMood& each : MOODS) {
        if (name == each.name) return each.mood;
    }
    throw std::invalid_argument("there is no mood " + name);
}

// Still water that mirrors the sky, with a path of light on it.
void drawWater(Canvas& canvas, const Mood& mood, float top, uint32_t seed) {
    const float w = canvas.width(), h = canvas.height();
    const Mask water = canvas.shape([&](Pen& pen) {
        // The far shore is a shallow curve around `top`, so some water lies slightly above it,
        // where depth falls a little below 0.
        pen.moveTo(0, top).curveTo(w * 0.3f, top - h * 0.05f, w * 0.6f, top + h * 0.06f, w, top - h * 0.02f);
        pen.lineTo(w, h).lineTo(0, h).close().fill();
    });
    canvas.paint(water, [&](float x, float y) {
        const float depth = (y - top) / (h - top);
        // Waves grow towards the viewer: the noise is 3 pixels high at the shore and 8 at the
        // lower edge.
        const float waves = clouds(x / 40, y / (3 + 5 * depth), seed, 3);
        // A bell curve around 60 percent of the width. Its factor falls from 5 to 3 with depth, so
        // the path of light widens towards the viewer.
        const float path = std::exp(-std::pow((x / w - 0.6f) * (5 - 2 * depth), 2.0f));
        return mix(mix(mood.horizon, mood.ground, 0.35f + 0.5f * depth), mood.light,
                   clamp01((waves - 0.5f) * 2.5f) * (0.25f + 0.7f * path));
    });
}

// Crooked crosses and stones in the grass.
void drawGraves(Canvas& canvas, const Mood& mood, float base, float size, int count, uint32_t seed) {
    Random random(seed);
    for (int i = 0; i < count; ++i) {
        // Each grave keeps to its own slot: with 4 graves on 400 pixels the second stands
        // somewhere between 120 and 180, so they are uneven but spread out.
        const float x =
            canvas.width() * (static_cast<float>(i) + random.between(0.2f, 0.8f)) / static_cast<float>(count);
        const float height = size * random.between(0.7f, 1.1f), width = height * 0.5f;
        // Every third grave from the second on is a cross: indices 1, 4, 7.
        const bool isCross = i % 3 == 1;
        const Mask stone = canvas.shape([&](Pen& pen) {
            // The pen is moved to the foot and turned first, so the boxes are given around that
            // point and lean together.
            pen.move(x, base + random.between(0, size * 0.3f)).turn(random.between(-11, 11));
            if (isCross) {
                pen.box(-width * 0.14f, -height, width * 0.28f, height * 1.2f, 1)
                    .box(-width * 0.5f, -height * 0.78f, width, width * 0.28f, 1)
                    .fill();
            } else {
                pen.box(-width / 2, -height * 0.75f, width, height, width * 0.42f).fill();
            }
        });
        canvas.outline(stone, 1, mood.ground);
        canvas.paint(stone, [&](float px, float py) {
            // Falls from left to right across the stone, to match light from the upper left, with
            // noise added for a worn surface.
            const float lit = clamp01(0.75f - (px - x) / width + 0.5f * (clouds(px / 8, py / 8, seed, 3) - 0.5f));
            return mix(mood.ground, mix(mood.horizon, mood.light, 0.35f), 0.2f + 0.6f * lit);
        });
    }
}

// The inside of a mountain: a vault of rock around a distant light.
void drawCave(Canvas& canvas, const Mood& mood, uint32_t seed) {
    const float w = canvas.width(), h = canvas.height();
    canvas.paint(canvas.everything(),
                 radial(mix(mood.light, mood.horizon, 0.35f), mood.zenith, w * 0.55f, h * 0.5f, w * 0.42f));
    drawMountains(canvas, mood, h * 0.8f, h * 0.36f, 0.5f, seed + 5);
    drawFog(canvas, mood, h * 0.66f, h * 0.14f, 0.6f, seed + 6);
    // Painted from far to near. The opening grows from 0.46 over 0.59 to 0.72, so each nearer
    // layer leaves a rim of the one behind it in view.
    for (int layer = 0; layer < 3; ++layer) {
        const float open = 0.46f + 0.13f * static_cast<float>(layer);
        const uint32_t own = seed + static_cast<uint32_t>(layer) * 17;
        Mask rock(canvas.getWidth(), canvas.getHeight());
        for (int y = 0; y < canvas.getHeight(); ++y) {
            for (int x = 0; x < canvas.getWidth(); ++x) {
                const float u = (static_cast<float>(x) / w - 0.55f) * 2, v = (static_cast<float>(y) / h - 0.47f) * 2;
                // The noise depends on the column alone within each half, so the teeth stand
                // upright. Ceiling and floor read different rows of it, and the factor |v| lets
                // the teeth fade out at middle height.
                const float teeth = 0.4f * ridges(static_cast<float>(x) / h * 3.2f, v > 0 ? 9.0f : 2.0f, own, 4);
                const float edge = std::hypot(u * 0.8f, v * 1.0f) + teeth * std::abs(v);
                // The narrow band softens the edge of the rock: for the farthest layer cover rises
                // from 0 at 0.62 to 1 at 0.65.
                rock.at(x, y) = smoothstep(open + 0.16f, open + 0.19f, edge);
            }
        }
        // Runs 0.55, 0.3, 0.05: far layers take on more of the horizon and the light, near ones
        // more of the dark ground.
        const float distance = 0.55f - 0.25f * static_cast<float>(layer);
        const Mood rockMood = {mood.zenith, mix(mood.ground, mood.horizon, distance + 0.2f),
                               mix(mood.horizon, mood.light, distance), mood.ground};
        paintRock(canvas, rock, rockMood, h * 0.2f, own);
    }
}

// Small lights that float about: wisps, sparks, fireflies. Falling snow when they are many.
void drawMotes(Canvas& canvas, Color color, int count, float size, uint32_t seed) {
    Random random(seed);
    for (int i = 0; i < count; ++i) {
        const float x = random.unit() * canvas.width(), y = canvas.height() * random.between(0.15f, 0.95f);
        const float radius = size * random.between(0.5f, 1.2f);
        const Mask mote = canvas.shape([&](Pen& pen) { pen.circle(x, y, radius).fill(); });
        // From 20 motes on the glow is left out. Each glow blurs a mask of the whole canvas, so it
        // would add up with many.
        if (count < 20) canvas.glow(mote, radius * 3, color, 1.3f);
        canvas.paint(mote, mix(color, palette::WHITE, 0.6f), 0.9f);
    }
}

// A view of a dungeon. Options: mood; sky (clouds, 0 to 1); moon, mountains, forest and castle (their size as a share
// of the height); graves (their number); water=yes; cave=yes; motes (number) with motecolor and motesize; fog.
void drawDungeonView(Canvas& canvas, const Picture& picture) {
    // Paints from the far sky to the near ground, because each layer covers what is behind it.
    // Graves, motes and the vignette are shared by landscape and cave.
    const float w = canvas.width(), h = canvas.height();
    const Mood mood = findMood(picture.text("mood", "night"));
    // The factor keeps the seeds of neighbouring pictures 977 apart, more than the small offsets
    // added for the single layers, so two views do not share a pattern.
    const auto seed = static_cast<uint32_t>(picture.number) * 977;
    const float sky = picture.value("sky", 0.5f), moon = picture.value("moon", 0);
    const float mountains = picture.value("mountains", 0), forest = picture.value("forest", 0);
    const float castle = picture.value("castle", 0), fog = picture.value("fog", 0.4f);
    const int graves = static_cast<int>(picture.value("graves", 0)),
              motes = static_cast<int>(picture.value("motes", 0));
    const bool hasWater = picture.text("water", "no") == "yes";
    const Color moteColor = picture.color("motecolor", palette::GOLD);
    const float moteSize = picture.value("motesize", 1);

    // The cave replaces the whole landscape, so sky, moon, mountains, forest, castle, water and
    // fog have no effect with it.
    if (picture.text("cave", "no") == "yes") {
        drawCave(canvas, mood, seed);
    } else {
        drawSky(canvas, mood, h * 0.7f, seed, sky);
        if (moon > 0) drawMoon(canvas, mood, w * 0.72f, h * 0.27f, h * moon);
        if (mountains > 0) {
            // Two ranges give depth: the second stands lower and is 0.7 times as high, so the
            // first looks over it.
            drawMountains(canvas, mood, h * 0.72f, h * mountains, 0.6f, seed + 1);
            drawMountains(canvas, mood, h * 0.78f, h * mountains * 0.7f, 0.3f, seed + 2);
        }
        if (castle > 0) drawCastle(canvas, mood, w * 0.4f, h * 0.7f, h * castle, 0.15f, seed);
        if (forest > 0) drawForest(canvas, mood, h * 0.72f, h * forest * 0.7f, 0.45f, seed + 3);
        drawFog(canvas, mood, h * 0.68f, h * 0.12f, fog, seed + 4);
        if (hasWater)
            drawWater(canvas, mood, h * 0.72f, seed);
        else
            drawGround(canvas, mood, h * 0.76f, h * 0.07f, 0.08f, seed + 5);
        // The near forest has its foot just below the lower edge, in front of water or ground,
        // while the smaller one drawn earlier stands behind the fog.
        if (forest > 0) drawForest(canvas, mood, h * 1.02f, h * forest, 0.04f, seed + 6);
    }
    if (graves > 0) drawGraves(canvas, mood, h * 0.9f, h * 0.24f, graves, seed);
    if (motes > 0) drawMotes(canvas, moteColor, motes, moteSize * 2, seed + 7);
    // Comes last so that it darkens the edges of everything drawn before.
    drawVignette(canvas, 0.55f);
}

// An announcement before such a landscape. Options: those of dungeonview, text, textsize (points), material, small (a
// second line).
void drawPoster(Canvas& canvas, const Picture& picture) {
    constexpr const char* FONT = "NanumBarunGothicBold.ttf";  // it has Korean letters
    drawDungeonView(canvas, picture);
    // Given in points of two pixels: the default 20 makes letters 40 pixels high.
    const float size = picture.value("textsize", 20) * 2;
    const float x = canvas.width() / 2;
    // Moves up to make room for a second line. On a canvas 200 high with 40 pixel letters the
    // lines are centred at 80 and 118.
    const float y = canvas.height() * (picture.has("small") ? 0.4f : 0.5f);
    const auto write = [&](const std::string& text, float height, float middle) {
        return canvas.shape([&](Pen& pen) {
            pen.text(text, FONT, height, x, middle, height * 0.02f);
            pen.fill();
        });
    };
    // The landscape is already on the canvas here, so the word is cast over it.
    castWord(canvas, write(picture.words("text"), size, y), picture.material("material", "gold"), size);
    if (!picture.has("small")) return;
    const Mask small = write(picture.words("small"), size * 0.5f, y + size * 0.95f);
    // The shadow is taken from a grown shape, so a dark fringe remains around the small letters
    // and keeps them readable on bright skies.
    canvas.shadow(small.grown(2), 5, 0, 1, 0.9f);
    canvas.paint(small, palette::WHITE);
}

}  // namespace

// Poster calls drawDungeonView itself, so a change to the view's options or defaults alters both
// kinds.
Kinds dungeonKinds() {
    return {{"dungeonview", drawDungeonView}, {"poster", drawPoster}};
}

}  // namespace artwork
