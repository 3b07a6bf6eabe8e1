// The large pictures behind the title, the selection of characters and the village.

#include <cmath>

#include "Kinds.h"
#include "Landscape.h"
#include "Noise.h"

namespace artwork {
namespace {

// The castle at the end of the road, seen by moonlight: the first thing a player sees.
void drawTitleScene(Canvas& canvas, const Picture& picture) {
    // Painted from back to front, so the order of the calls is the depth of the scene: sky and
    // moon, far mountains, nearer mountains, castle, then forests with fog between them. The
    // mountains, fogs and forests each add their own number to the seed, so no two of these layers
    // start from the same one.
    const float w = canvas.width();
    const float h = canvas.height();
    const Mood mood = {rgb(0x0b0e26), rgb(0x9a5048), rgb(0xffd8b0), rgb(0x08070e)};
    drawSky(canvas, mood, h * 0.72f, picture.seed, 0.65f);
    drawMoon(canvas, mood, w * 0.66f, h * 0.24f, h * 0.1f);
    drawMountains(canvas, mood, h * 0.74f, h * 0.42f, 0.62f, picture.seed + 1);
    drawFog(canvas, mood, h * 0.64f, h * 0.1f, 0.7f, picture.seed + 2);
    drawMountains(canvas, mood, h * 0.8f, h * 0.34f, 0.34f, picture.seed + 3);
    drawCastle(canvas, mood, w * 0.43f, h * 0.62f, w * 0.42f, 0.16f, picture.seed);
    // Starts at the same point that drawMoon gets, w * 0.66 and h * 0.24. Whoever moves the moon
    // must move both, or the light no longer comes from it.
    drawLightShafts(canvas, mood, w * 0.66f, h * 0.24f, h, 0.3f, picture.seed);
    drawFog(canvas, mood, h * 0.72f, h * 0.08f, 0.85f, picture.seed + 4);
    drawForest(canvas, mood, h * 0.82f, h * 0.12f, 0.3f, picture.seed + 5);
    drawFog(canvas, mood, h * 0.84f, h * 0.05f, 0.6f, picture.seed + 6);
    drawForest(canvas, mood, h * 0.95f, h * 0.22f, 0.06f, picture.seed + 7);
    drawVignette(canvas, 0.75f);
}

void drawPillar(Canvas& canvas, const Mood& mood, float x, float top, float foot, float width, uint32_t seed) {
    const Color bright = mix(mood.horizon, mood.light, 0.5f);
    const Mask pillar = canvas.shape([&](Pen& pen) {
        // Shaft, foot and capital go into one mask, so the outline and the stone treat them as a
        // single piece.
        pen.box(x - width / 2, top, width, foot - top)
            .box(x - width * 0.72f, foot - width * 0.4f, width * 1.44f, width * 0.4f, 4);
        pen.box(x - width * 0.66f, top, width * 1.32f, width * 0.3f, 4).fill();
    });
    canvas.outline(pillar, 2, mood.ground);
    canvas.paint(pillar, [&](float px, float py) {
        // Runs from 0 at the shaft's left edge to 1 at its right. The foot is wider than the
        // shaft, so there it goes from -0.22 to 1.22, and the share of shadow below has to be
        // clamped.
        const float side = (px - x) / width + 0.5f;
        // Six full waves across the shaft, which gives six flutes. A crest is taken off the share
        // of shadow and so looks brighter.
        const float flutes = 0.12f * std::cos(side * 6 * 6.2832f);
        const float wear = clouds(px / 30, py / 44, seed, 5) * 0.5f;
        // Moss starts where the noise passes 0.55 and is complete at 0.75, so it grows in patches
        // and leaves the rest of the stone bare.
        const float moss = smoothstep(0.55f, 0.75f, clouds(px / 50, py / 70, seed + 3, 4));
        // The share of shadow rises from 0.2 at the left edge to 0.95 at the right, before flutes
        // and wear: the light falls from the left.
        const Color stone = mix(bright, mood.ground, clamp01(0.2f + side * 0.75f - flutes + wear * 0.5f));
        return mix(stone, rgb(0x24401c), moss * 0.6f);
    });
}

// Paving that grows towards the viewer.
void drawPaving(Canvas& canvas, const Mood& mood) {
    const float w = canvas.width();
    const float h = canvas.height();
    // The upper edge bows upwards, from h * 0.68 at the sides to h * 0.65 in the middle.
    const Mask floor = canvas.shape([&](Pen& pen) {
        pen.moveTo(0, h * 0.68f)
            .curveTo(w * 0.3f, h * 0.64f, w * 0.7f, h * 0.64f, w, h * 0.68f)
            .lineTo(w, h)
            .lineTo(0, h)
            .close()
            .fill();
    });
    canvas.paint(floor, [&](float x, float y) {
        // The horizon for the perspective lies at h * 0.55, above the floor's highest point. Depth
        // therefore stays at about 0.1 or more, which matters because the next lines divide by it.
        // A floor that reached up to h * 0.55 would divide by zero.
        const float depth = (y - h * 0.55f) / h;
        const float u = (x - w / 2) / (depth * w) * 2.3f;
        // Dividing by depth squeezes the far rows together. Without the noise, v is 6 at the
        // floor's top (0.6 / 0.1) and 1.33 at the picture's foot (0.6 / 0.45), so with three rows
        // to a unit about 14 rows fit between them.
        const float v = 0.6f / depth + 0.07f * noise(u * 4, 0.6f / depth * 4, 3);
        const float row = std::floor(v * 3);
        // Every row is shifted by half a stone against the one above it, as in a laid floor, and
        // the noise keeps the joints from being straight.
        const float column = u * 3 + row * 0.5f + 0.2f * noise(u * 5, v * 5, 4);
        const float gapU = std::abs(column - std::floor(column) - 0.5f);
        const float gapV = std::abs(v * 3 - row - 0.5f);
        // Both gaps are 0 in the middle of a stone and 0.5 at its edge. The larger one decides, so
        // joints appear on all four sides, over the outer part from 0.42 on.
        const float joint = smoothstep(0.42f, 0.5f, std::max(gapU, gapV));
        // The first noise gets whole numbers for column and row, so it gives one tone to an entire
        // stone. The clouds then vary the tone within it.
        const float tone =
            0.16f + 0.2f * noise(std::floor(column) * 7.1f, row * 3.3f, 5) + 0.16f * clouds(x / 30, y / 12, 8, 4);
        // A pool of light down the middle: 1 at the centre and about 0.3 at the sides, so the
        // factor on the tone goes from 1.3 to about 0.74.
        const float pool = std::exp(-std::pow((x / w - 0.5f) * 2.2f, 2.0f));
        const Color stone = mix(mood.ground, mood.horizon, tone * (0.5f + 0.8f * pool));
        return mix(stone, rgb(0x10200e), joint * 0.8f);
    });
}

// One for each character.
void drawDiscs(Canvas& canvas, uint32_t seed) {
    const float w = canvas.width();
    const float h = canvas.height();
    for (const float slot : {-140.0f, 0.0f, 140.0f}) {
        // The distance between discs is fixed at 280 pixels, while their size and height follow
        // the canvas. Another canvas size changes how far apart they look.
        const float x = w / 2 + slot * 2;
        const float y = h * 0.735f;
        // A positive lift raises the disc and a negative one lowers it, since y points down.
        const auto disc = [&](float scale, float lift) {
            return canvas.shape(
                [&](Pen& pen) { pen.ellipse(x, y - lift, w * 0.115f * scale, h * 0.052f * scale).fill(); });
        };
        canvas.shadow(disc(1.08f, -12), 10, 0, 0, 0.9f);
        // The same disc ten pixels lower. The top is painted over it next, and what still shows
        // below is the stone's thickness.
        Mask side = disc(1, -10);
        canvas.paint(side, vertical(rgb(0x39423c), rgb(0x10140f), y, y + h * 0.07f));
        canvas.relief(disc(1, 0), {rgb(0x1c2522), rgb(0x55645c), rgb(0xb8c8b4), 0.1f}, 4);
        const Mask ring = disc(0.86f, 0) - disc(0.8f, 0);
        // The blurred ring goes on before the sharp one, so the gold line stays crisp within its
        // glow.
        canvas.shine(ring.blurred(4), rgb(0xffc860), 0.8f);
        canvas.paint(ring, rgb(0xe8b850), 0.7f);
        canvas.grain(disc(1, 0), 0.25f, 12, seed);
    }
}

// A ruined hall in the woods with three round stones on which the player's characters stand.
void drawGatheringScene(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Mood mood = {rgb(0x0c1a2c), rgb(0x5d8a84), rgb(0xf4f0c0), rgb(0x081010)};
    drawSky(canvas, mood, h * 0.7f, picture.seed, 0.3f);
    drawMountains(canvas, mood, h * 0.62f, h * 0.4f, 0.7f, picture.seed + 1);
    drawForest(canvas, mood, h * 0.6f, h * 0.26f, 0.55f, picture.seed + 2);
    drawFog(canvas, mood, h * 0.56f, h * 0.1f, 0.6f, picture.seed + 3);
    drawForest(canvas, mood, h * 0.64f, h * 0.42f, 0.28f, picture.seed + 4);
    drawFog(canvas, mood, h * 0.64f, h * 0.08f, 0.7f, picture.seed + 5);
    for (const float x : {0.04f, 0.345f, 0.655f, 0.96f}) {
        const bool isOuter = x < 0.2f || x > 0.8f;
        // The outer two pillars start above the picture and run out of it. The inner two end
        // inside it, at h * 0.1 on the left and h * 0.2 on the right, and so look broken off.
        drawPillar(canvas, mood, w * x, isOuter ? -20 : h * (x < 0.5f ? 0.1f : 0.2f), h * (isOuter ? 0.74f : 0.68f),
                   w * (isOuter ? 0.055f : 0.04f), picture.seed);
    }
    // Has to follow the pillars, because their feet reach below the floor's upper edge and the
    // paving is painted over them. The discs come next, as they lie on the floor.
    drawPaving(canvas, mood);
    drawDiscs(canvas, picture.seed);
    drawLightShafts(canvas, mood, w * 0.42f, -h * 0.25f, h * 1.5f, 0.75f, picture.seed);
    drawFog(canvas, mood, h * 0.95f, h * 0.1f, 0.25f, picture.seed + 6);
    drawVignette(canvas, 0.7f);
}

// Leaves that hang into the picture from below, near the viewer. Options: color, lean (-1 or 1: where they reach).
void drawFoliage(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Color color = picture.color("color", rgb(0x1c3c1c));
    const float lean = picture.value("lean", 1);
    // All leaves draw from this one sequence, so one more or one less draw in the loop changes
    // every leaf after it.
    Random random(picture.seed);
    constexpr int LEAVES = 26;
    for (int i = 0; i < LEAVES; ++i) {
        const float t = static_cast<float>(i) / LEAVES;
        const float angle = random.between(-62, 62) + lean * 12;
        // Nothing may touch the picture's sides.
        const float room = w * 0.33f / std::max(0.05f, std::abs(std::sin(angle * 0.01745f)));
        // A leaf reaches about length * sin(angle) to the side, and 0.01745 turns degrees into
        // radians. At the steepest lean, 74 degrees, the room is about 0.34 * w. As roots stand
        // between 0.4 and 0.6 of the width, a straight tip stays between 0.07 and 0.93. The lower
        // bound of 0.05 keeps the division finite for upright leaves.
        const float length = std::min(h * random.between(0.5f, 0.96f), room);
        const float width = length * random.between(0.07f, 0.13f);
        // The bend takes the sign of the angle, so leaves to the left and right curve as mirror
        // images.
        const float bend = length * random.between(0.05f, 0.22f) * (angle > 0 ? 1.0f : -1.0f);
        const float x = w * (0.5f + random.between(-0.1f, 0.1f));
        const auto blade = [&](bool isHalf) {
            return canvas.shape([&](Pen& pen) {
                // The root lies six pixels below the picture, which hides the point where the
                // blade starts. From here on the blade is drawn upright around its root and the
                // pen turns it.
                pen.move(x, h + 6).turn(angle);
                pen.moveTo(0, 0).curveTo(-width, -length * 0.35f, -width + bend * 0.4f, -length * 0.7f, bend, -length);
                // For a half blade the way back from the tip runs along the middle line instead of
                // the right edge, so that just the left half is filled.
                const float back = isHalf ? 0 : width;
                pen.curveTo(back + bend * 0.4f, -length * 0.7f, back, -length * 0.35f, 0, 0).close().fill();
            });
        };
        // Later leaves lie over earlier ones and are brighter: the first gets 0.45 of the colour,
        // the last up to about 1.5.
        const Color tone = shade(color, 0.45f + 0.9f * t * random.between(0.7f, 1.2f));
        canvas.paint(blade(false).grown(1), palette::INK.withAlpha(0.5f));
        canvas.paint(blade(false), vertical(mix(tone, rgb(0xd8e8a0), 0.22f), shade(tone, 0.4f), h * 0.1f, h));
        canvas.paint(blade(true), palette::WHITE.withAlpha(0.07f));
    }
}

}  // namespace

// Pairs the name of each kind of picture with the function that draws it. The functions sit in an
// unnamed namespace, so this table is the way to reach them from other files.
Kinds sceneryKinds() {
    return {{"titlescene", drawTitleScene}, {"gatheringscene", drawGatheringScene}, {"foliage", drawFoliage}};
}

}  // namespace artwork
