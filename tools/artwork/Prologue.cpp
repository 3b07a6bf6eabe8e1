// The five pages of the old tale: the great tree, the black seed, the broken earth, the last light, the eyes.

#include <cmath>

#include "Glyphs.h"
#include "Kinds.h"
#include "Landscape.h"
#include "Noise.h"
#include "Ornaments.h"

namespace artwork {
namespace {

constexpr Mood GOLDEN_AGE = {rgb(0x2c4a8c), rgb(0xf0c890), rgb(0xfff4d0), rgb(0x1a2a1c)};
constexpr Mood STORM = {rgb(0x0c0a1c), rgb(0x54406a), rgb(0xd0c0ff), rgb(0x06050c)};
constexpr Mood RUIN = {rgb(0x2a1410), rgb(0xc07840), rgb(0xffdca0), rgb(0x120a08)};
constexpr Mood HOPE = {rgb(0x0e1630), rgb(0x4a6a98), rgb(0xffe8a8), rgb(0x080c16)};

// Numbers outside 1 to 5 are clamped: 0, which a name without digits yields, gets the mood of page
// 1, and 9 that of page 5.
Mood moodOfPage(int page) {
    constexpr Mood MOODS[] = {GOLDEN_AGE, STORM, RUIN, HOPE, moods::TOMB};
    return MOODS[std::clamp(page, 1, 5) - 1];
}

// Something huge breathes in the dark.
void drawBeast(Canvas& canvas, uint32_t seed) {
    const float w = canvas.width();
    const float h = canvas.height();
    canvas.paint(canvas.everything(), vertical(rgb(0x0c0812), rgb(0x020104), 0, h));
    drawCloud(canvas, rgb(0x3a2440), rgb(0x0a060e), 0.6f, seed);
    // The red light is centred on the same point as the head, so the head stands before it as a
    // dark outline.
    canvas.shine(canvas.everything(), radial(rgb(0x801810, 0.4f), rgb(0x801810, 0), w * 0.5f, h * 0.44f, h * 0.8f));
    const Mask head = canvas.shape([&](Pen& pen) {
        // From here the head is drawn around its own middle in units of 1/300 of the height. Both
        // axes use the height, so a wider page does not stretch it.
        pen.move(w * 0.5f, h * 0.44f).scale(h / 300, h / 300);
        for (int side = 0; side < 2; ++side) {
            // Each half begins and ends at x = -1, a little across the middle line, so that no
            // seam shows between the two.
            pen.moveTo(-1, -30)
                .lineTo(26, -34)
                .curveTo(60, -70, 110, -110, 150, -112)
                .curveTo(120, -80, 92, -50, 78, -14);
            pen.curveTo(110, -10, 130, 6, 150, 30).curveTo(110, 22, 90, 26, 72, 32).curveTo(60, 80, 34, 130, 16, 150);
            pen.lineTo(-1, 156).close().fill();
            // Mirrors the pen for the other half. After the second round it is the right way about
            // again for the neck and shoulders.
            pen.scale(-1, 1);
        }
        pen.moveTo(-330, 240)
            .curveTo(-230, 150, -110, 130, -60, 40)
            .lineTo(60, 40)
            .curveTo(110, 130, 230, 150, 330, 240)
            .close()
            .fill();
    });
    canvas.paint(head, vertical(rgb(0x180c14), rgb(0x050308), 0, h));
    // Taking away a copy moved right and down leaves a thin sliver along the upper left edges, as
    // if light caught them.
    canvas.paint(head - head.moved(2, 3), rgb(0x8a3a30, 0.5f));
}

// A page's background. Its number is the last one in the name.
void drawPage(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Mood mood = moodOfPage(picture.number);
    const uint32_t seed = picture.seed;
    // Within each page the layers go from far to near, since later calls cover earlier ones. The
    // vignette after the switch darkens whatever was drawn.
    switch (picture.number) {
        case 1:
            drawSky(canvas, mood, h * 0.95f, seed, 0.6f);
            drawLightShafts(canvas, mood, w * 0.5f, h * 0.1f, h * 1.6f, 0.4f, seed);
            drawMountains(canvas, mood, h * 0.95f, h * 0.5f, 0.72f, seed);
            // The nearer range gets seed + 1 so that its ridge does not repeat the one behind it.
            drawMountains(canvas, mood, h * 1.05f, h * 0.4f, 0.45f, seed + 1);
            drawFog(canvas, mood, h * 0.85f, h * 0.14f, 0.7f, seed);
            break;
        case 2:
            drawSky(canvas, mood, h * 1.1f, seed, 1);
            // The rent in the sky through which the seed falls.
            canvas.shine(canvas.everything(), [&](float x, float y) {
                // This noise changes with y alone, so it bends the rent sideways as a whole
                // instead of fraying it.
                const float edge = (clouds(y / 40, 2, seed, 4) - 0.5f) * w * 0.16f;
                // The distance from the bent, slanting line, measured in widths of the rent. That
                // width shrinks from 1.2 to 0.2 times 0.035 w on the way down; starting from 1.2
                // keeps the divisor above zero at the lower edge.
                const float away = (x - w * 0.5f - edge - (y - h * 0.4f) * 0.2f) / (w * 0.035f * (1.2f - y / h));
                // The squared falloff gives a narrow white core, the plain one a wider violet
                // halo. The smoothstep has its edges from high to low: full light above 0.4 of the
                // height, none below 0.95.
                return mix(rgb(0xc050ff), palette::WHITE, std::exp(-away * away * 3))
                    .withAlpha(1.5f * std::exp(-std::abs(away)) * smoothstep(h * 0.95f, h * 0.4f, y));
            });
            // Drawn after the rent, so the mountains stand dark before its lower end.
            drawMountains(canvas, mood, h * 1.02f, h * 0.3f, 0.2f, seed);
            break;
        case 3:
            drawSky(canvas, mood, h * 1.1f, seed, 0.9f);
            drawCastle(canvas, mood, w * 0.5f, h * 0.72f, w * 0.24f, 0.5f, seed);
            // Comes after the castle to hide its foot behind the ridge.
            drawMountains(canvas, mood, h * 0.95f, h * 0.3f, 0.4f, seed);
            canvas.shine(canvas.everything(), [&](float x, float y) {
                // Distance from a wavering crack, in units of its width. The cube keeps it narrow
                // for long and then opens it fast: about 0.046 of the picture's width at 0.6 of
                // the height, where the glow begins, and 0.14 at the foot.
                const float away = (x / w - 0.5f - (clouds(y / 30, 1, seed, 4) - 0.5f) * 0.12f) /
                                   (0.02f + 0.12f * std::pow(y / h, 3.0f));
                return rgb(0xff5a18).withAlpha(1.6f * std::exp(-away * away) * smoothstep(0.6f, 1, y / h));
            });
            break;
        case 4:
            drawSky(canvas, mood, h * 1.2f, seed, 0.7f);
            canvas.shine(canvas.everything(), radial(rgb(0xffd890, 0.9f), rgb(0xffd890, 0), w / 2, h * 0.38f, h * 0.9f),
                         0.8f);
            // Laid over the light, so that the fog veils its lower part.
            drawFog(canvas, mood, h * 0.95f, h * 0.2f, 0.8f, seed);
            break;
        // Page 5 and every number outside 1 to 4 come here, 0 included. The beast has its own
        // colours and does not use the mood.
        default:
            drawBeast(canvas, seed);
            break;
    }
    drawVignette(canvas, 0.55f);
}

// The hills below the great tree.
void drawHills(Canvas& canvas, const Picture& picture) {
    drawGround(canvas, GOLDEN_AGE, canvas.height() * 0.35f, canvas.height() * 0.22f, 0.2f, picture.seed);
}

// Options: page (whose light it stands in), leaves (colour).
void drawTree(Canvas& canvas, const Picture& picture) {
    // The cast drops a fraction, and moodOfPage clamps the rest, so an odd page number still gives
    // a mood; text that is no number throws in value.
    const Mood mood = moodOfPage(static_cast<int>(picture.value("page", 1)));
    drawGreatTree(canvas, mood, canvas.width() / 2, canvas.height() * 0.97f, canvas.height() * 0.84f,
                  picture.color("leaves", rgb(0x5a9a3a)), 4);
}

// Roots that hold the broken land together.
void drawRoots(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    // All roots draw from this one sequence, so one more or one less call changes every root after
    // it.
    Random random(picture.seed);
    for (int i = 0; i < 15; ++i) {
        // i runs from 0 to 14, which takes side from -1 over 0 at i = 7 to 1: seven roots on each
        // side and one in the middle.
        const float side = static_cast<float>(i) / 7 - 1;
        const float thick = h * random.between(0.04f, 0.11f);
        const Mask root = canvas.shape([&](Pen& pen) {
            // Its beginning is hidden behind the trunk.
            pen.moveTo(w / 2 + side * w * 0.015f, h * 0.2f);
            pen.curveTo(w / 2 + side * w * 0.07f, h * random.between(0.3f, 0.6f), w / 2 + side * w * 0.26f,
                        h * random.between(0.05f, 0.4f), w / 2 + side * w * random.between(0.36f, 0.47f),
                        h * random.between(0.5f, 0.92f));
            pen.stroke(thick);
        });
        // Each root is finished before the next begins, so where they cross, the later one lies on
        // top with its own outline.
        canvas.outline(root, 1.5f, HOPE.ground);
        canvas.relief(root, getMaterial("wood"), thick * 0.3f);
    }
    canvas.grain(canvas.everything(), 0.35f, 7, picture.seed);
}

// Light among the leaves, to fade in and out over the tree.
void drawLeafLight(Canvas& canvas, const Picture& picture) {
    Random random(picture.seed);
    const Mask sparks = canvas.shape([&](Pen& pen) {
        for (int i = 0; i < 110; ++i) {
            const float angle = random.between(0, 6.283f);
            // The square root spreads the sparks evenly over the disc; without it they would crowd
            // in the middle. A quarter of them fall within half the reach, which is also a quarter
            // of the area. The factor 0.43 leaves a margin for the blur.
            const float reach = std::sqrt(random.unit()) * 0.43f;
            pen.circle(canvas.width() * (0.5f + reach * std::cos(angle)),
                       canvas.height() * (0.5f + reach * std::sin(angle)), random.between(1, 3.4f))
                .fill();
        }
    });
    // The soft halo comes first and the sharp sparks on top, so each keeps a bright core.
    canvas.shine(sparks.blurred(6), rgb(0xffb840), 2.5f);
    canvas.shine(sparks, rgb(0xfff4c0), 2);
}

// The stone of light, turning: six cells side by side.
void drawHeartGem(Canvas& canvas, const Picture&) {
    constexpr int FRAMES = 6;
    drawCells(canvas, FRAMES, 1, [&](Canvas& cell, int index) {
        const float w = cell.width();
        const float h = cell.height();
        // Runs from 0 in the first cell to 5/6 in the last and shifts the inner edges by that part
        // of a side.
        const float phase = static_cast<float>(index) / FRAMES;
        const Mask glow = cell.shape([&](Pen& pen) { pen.ellipse(w / 2, h / 2, w * 0.2f, h * 0.26f).fill(); });
        cell.glow(glow, w * 0.12f, rgb(0x60e0ff), 1.3f);
        const float top = h * 0.16f;
        const float foot = h * 0.84f;
        const float half = w * 0.27f;
        // The edges between its four sides wander as it turns.
        constexpr int SIDES = 4;
        for (int side = 0; side < SIDES; ++side) {
            const auto edge = [&](int i) {
                // Equal turns give unequal steps across, as on a round body seen from the front.
                // At phase 0, edges 1, 2 and 3 lie at -0.71, 0 and 0.71 of half, so the outer
                // sides look narrower.
                return -std::cos((static_cast<float>(i) + phase) / SIDES * 3.1416f) * half;
            };
            // The outermost edges are pinned to the full width, so the outline stands still while
            // the inner ones wander.
            const float left = side == 0 ? -half : edge(side);
            const float right = side == SIDES - 1 ? half : edge(side + 1);
            // The fraction is the middle of the side, 0 at the far left and 1 at the far right, so
            // brightness falls from 1.5 to 0.6. At phase 0 the first side gets about 1.43 and the
            // last 0.67.
            const float light = 1.5f - 0.9f * (left + right + 2 * half) / (4 * half);
            const Mask upper = cell.shape([&](Pen& pen) {
                pen.polygon({{w / 2, top}, {w / 2 + right, h * 0.42f}, {w / 2 + left, h * 0.42f}}).fill();
            });
            const Mask lower = cell.shape([&](Pen& pen) {
                pen.polygon({{w / 2, foot}, {w / 2 + right, h * 0.42f}, {w / 2 + left, h * 0.42f}}).fill();
            });
            cell.paint(upper, mix(shade(rgb(0x40c8e8), light), palette::WHITE, 0.25f));
            cell.paint(lower,
                       vertical(shade(rgb(0x30a8e0), light * 0.95f), shade(rgb(0x1850a8), light), h * 0.42f, foot));
        }
    });
}

// The guardian with spread wings, seen from behind: a cloak, and a hood that hides the face.
void drawGuardian(Canvas& canvas, const Picture&) {
    const float w = canvas.width();
    const float h = canvas.height();
    const auto draw = [&](const std::function<void(Pen&)>& figure) {
        return canvas.shape([&](Pen& pen) {
            // Figures are given on a field of 100 by 100 with x = 0 on the middle line, which lets
            // both halves be mirrored. Each axis has its own scale, so the guardian stretches with
            // the picture.
            pen.move(w / 2, 0).scale(w / 100, h / 100);
            figure(pen);
        });
    };
    const Mask wings = draw([](Pen& pen) {
        for (int side = 0; side < 2; ++side) {
            for (int i = 0; i < 6; ++i) {
                // Six feathers fan out as t goes from 0 to 1: the tip moves from (45, 8), high and
                // wide, to (27, 68), low and close to the body.
                const float t = static_cast<float>(i) / 5;
                pen.moveTo(3, 36 + t * 8).curveTo(18, 14 + t * 26, 34 - t * 8, 6 + t * 38, 45 - t * 18, 8 + t * 60);
                pen.curveTo(32 - t * 8, 24 + t * 34, 18, 38 + t * 18, 3, 44 + t * 8).close().fill();
            }
            pen.scale(-1, 1);
        }
    });
    const Mask body = draw([](Pen& pen) {
        pen.moveTo(-2.4f, 29).curveTo(-9, 31, -8, 40, -4.4f, 47).curveTo(-6, 60, -13, 78, -15, 92);
        pen.curveTo(-6, 97, 6, 97, 15, 92)
            .curveTo(13, 78, 6, 60, 4.4f, 47)
            .curveTo(8, 40, 9, 31, 2.4f, 29)
            .close()
            .fill();
    });
    const Mask folds = draw([](Pen& pen) {
        // Three lines that spread downwards, from 2 apart at the waist to 8 apart near the hem.
        for (const float side : {-1.0f, 0.0f, 1.0f})
            pen.moveTo(side * 2, 46).curveTo(side * 3, 62, side * 6, 78, side * 8, 92).stroke(0.8f);
    });
    const Mask hem = draw([](Pen& pen) { pen.moveTo(-14.6f, 90).curveTo(-6, 95, 6, 95, 14.6f, 90).stroke(2.2f); });
    const Mask hood = draw([](Pen& pen) {
        pen.moveTo(0, 15).curveTo(-8, 17, -7, 27, -9, 35).curveTo(-6, 39, -2, 40, 0, 46);
        pen.curveTo(2, 40, 6, 39, 9, 35).curveTo(7, 27, 8, 17, 0, 15).close().fill();
    });
    // Painted from back to front: the cloak covers the inner ends of the wings, and the hood
    // covers the top of the cloak. Another order would bring hidden parts forward.
    canvas.glow(wings, w * 0.07f, rgb(0xffe8a0), 1.1f);
    canvas.relief(wings, getMaterial("white"), 2.5f, 1.2f);
    canvas.outline(body, 1, rgb(0x7a5a30, 0.6f));
    canvas.relief(body, getMaterial("paper"), 3);
    // The product clips the strokes to the cloak.
    canvas.paint(folds * body, rgb(0x7a5a30, 0.5f));
    canvas.relief(hem, getMaterial("gold"), 1);
    canvas.outline(hood, 1, rgb(0x7a5a30, 0.7f));
    canvas.relief(hood, getMaterial("white"), 3);
    const Mask halo = draw([](Pen& pen) { pen.ellipse(0, 11, 7, 2.2f).stroke(1.3f); });
    canvas.shine(halo.blurred(3), palette::GOLD, 2);
    canvas.paint(halo, rgb(0xffe890));
}

// Both curves are mirror images about the middle line. The glow is laid down before the body,
// which leaves it visible around the edge, and the veins are lit last on the finished surface.
void drawBlackSeed(Canvas& canvas, const Picture&) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Mask seed = canvas.shape([&](Pen& pen) {
        pen.moveTo(w * 0.5f, h * 0.1f).curveTo(w * 0.92f, h * 0.4f, w * 0.86f, h * 0.82f, w * 0.5f, h * 0.92f);
        pen.curveTo(w * 0.14f, h * 0.82f, w * 0.08f, h * 0.4f, w * 0.5f, h * 0.1f).close().fill();
    });
    canvas.glow(seed, w * 0.1f, rgb(0xb040ff), 1.4f);
    canvas.relief(seed, getMaterial("shade"), w * 0.12f, 1.4f);
    canvas.shine(seed, [&](float x, float y) {
        // Measures how far the noise is from 0.5. Only values within 0.06 of that level light up,
        // which gives thin winding lines along it instead of spots.
        const float vein = std::abs(noise(x / w * 5, y / h * 6, 3) - 0.5f);
        return rgb(0xff50d0).withAlpha(1.6f * smoothstep(0.06f, 0.0f, vein));
    });
}

// The burning trail above the falling seed.
void drawSeedTail(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    canvas.shine(canvas.everything(), [&](float x, float y) {
        const float down = y / h;
        const float flicker = (clouds(x / 16, y / 50, picture.seed, 4) - 0.5f) * 0.5f;
        // The distance from the middle is 1 at the side edges before it is divided by the trail's
        // width, which grows from 0.15 at the top to 0.75 at the foot. The flicker is added
        // afterwards and makes the borders lick in and out.
        const float across = std::abs(x / w - 0.5f) * 2 / (0.15f + 0.6f * down) + flicker;
        // The power lets the heat grow downwards, from 0 at the top to about 0.44 halfway. The
        // last factor puts it out over the lowest tenth, so the trail does not end in a hard cut.
        const float heat = std::exp(-across * across * 2.5f) * std::pow(down, 1.2f) * smoothstep(1, 0.9f, down);
        return mix(rgb(0x8030e0), rgb(0xffd0ff), heat).withAlpha(heat * 2);
    });
}

// Draws a jagged line in 11 strokes. Each corner has a chance of about a third to start a branch
// of half the width by calling this function again with depth - 1, and depth 0 ends the recursion.
// The depth of 2 from drawLightning thus allows branches and branches of those.
void addBolt(Pen& pen, Random& random, Point from, Point to, float width, int depth) {
    constexpr int STEPS = 11;
    Point current = from;
    for (int i = 1; i <= STEPS; ++i) {
        const float t = static_cast<float>(i) / STEPS;
        // The last step does not stray, so the bolt ends exactly at its target. The size follows
        // the height of the bolt, which makes short branches less jagged.
        const float stray = (to.y - from.y) * 0.07f * (i == STEPS ? 0 : 1.0f);
        const Point next = {from.x + (to.x - from.x) * t + random.between(-stray, stray), from.y + (to.y - from.y) * t};
        // Every piece is stroked by itself because the width changes along the way, from about
        // 1.04 of the given one down to 0.4.
        pen.moveTo(current.x, current.y).lineTo(next.x, next.y).stroke(width * (1.1f - 0.7f * t));
        if (depth > 0 && random.unit() < 0.35f) {
            const float reach = (to.y - from.y) * random.between(0.15f, 0.4f);
            addBolt(pen, random, next, {next.x + random.between(-0.7f, 0.7f) * reach, next.y + reach}, width * 0.5f,
                    depth - 1);
        }
        // The next piece starts where this one ended, which keeps the bolt in one line.
        current = next;
    }
}

// The same bolt is laid down three times: a wide violet haze, a narrow pale one, then the sharp
// white core, which must come last to stay crisp.
void drawLightning(Canvas& canvas, const Picture& picture) {
    Random random(picture.seed);
    const float w = canvas.width();
    const float h = canvas.height();
    const Mask bolt = canvas.shape([&](Pen& pen) {
        addBolt(pen, random, {w * 0.5f, 4}, {w * random.between(0.35f, 0.65f), h * 0.95f}, 5, 2);
    });
    canvas.shine(bolt.blurred(9), rgb(0x9060ff), 2.4f);
    canvas.shine(bolt.blurred(2), rgb(0xe0d0ff), 2);
    canvas.paint(bolt, palette::WHITE);
}

// Storm clouds and dust. Options: page, density.
void drawPageCloud(Canvas& canvas, const Picture& picture) {
    const Mood mood = moodOfPage(static_cast<int>(picture.value("page", 2)));
    // The lit colour leans from the horizon towards the light, the dark one from the ground
    // towards the zenith, so clouds match the page they drift over.
    drawCloud(canvas, mix(mood.horizon, mood.light, 0.3f), mix(mood.ground, mood.zenith, 0.6f),
              picture.value("density", 1), picture.seed);
}

// A wall of rock that comes in from one side. Options: page, side (left or right).
void drawCliff(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const bool isLeft = picture.text("side", "left") == "left";
    const Mask wall = canvas.shape([&](Pen& pen) {
        // The wall is described as if it stood on the left; flipping must come before its first
        // point. Any side other than "left" counts as right.
        if (!isLeft) pen.move(w, 0).scale(-1, 1);
        Random random(picture.seed);
        pen.moveTo(-4, h * random.between(0.1f, 0.3f));
        // Each round sets two points, a ragged ledge and the foot of it, so the edge goes down in
        // steps and outwards, from about 0.3 of the width to 0.94 just below the picture.
        for (int i = 0; i <= 7; ++i) {
            const float t = static_cast<float>(i) / 7;
            pen.lineTo(w * (0.3f + 0.6f * t * random.between(0.8f, 1.1f)),
                       h * (0.2f + 0.78f * t) - h * random.between(0, 0.07f));
            pen.lineTo(w * (0.36f + 0.58f * t), h * (0.24f + 0.78f * t));
        }
        // Closes 4 beyond the left and lower edges, so the contour of the wall is not seen there.
        pen.lineTo(w * 0.95f, h + 4).lineTo(-4, h + 4).close().fill();
    });
    paintRock(canvas, wall, moodOfPage(static_cast<int>(picture.value("page", 3))), 46, picture.seed);
}

// A piece of land that floats, with grass on top. Option: page.
void drawFloatingRock(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    // The rock takes its numbers from this sequence first and the grass goes on with it, so
    // changing the underside also changes the blades.
    Random random(picture.seed);
    const Mask rock = canvas.shape([&](Pen& pen) {
        pen.moveTo(w * 0.05f, h * 0.3f).curveTo(w * 0.3f, h * 0.18f, w * 0.7f, h * 0.18f, w * 0.95f, h * 0.3f);
        for (int i = 1; i < 9; ++i) {
            const float t = static_cast<float>(i) / 9;
            // Zero at both ends and 1 in the middle, so the underside hangs deepest there: at most
            // 0.96 of the height near the middle, but only about 0.54 at the first point.
            const float depth = std::sin(t * 3.1416f);
            pen.lineTo(w * (0.95f - 0.9f * t), h * (0.32f + depth * random.between(0.35f, 0.64f)));
        }
        pen.close().fill();
    });
    const Mood mood = moodOfPage(static_cast<int>(picture.value("page", 4)));
    paintRock(canvas, rock, mood, 34, picture.seed);
    // The product with the rock trims the grass to the land's upper outline, so this form needs
    // care only along its ragged lower edge.
    const Mask grass = rock * canvas.shape([&](Pen& pen) {
        pen.moveTo(0, 0).lineTo(w, 0).lineTo(w, h * 0.32f);
        for (float x = w; x > 0; x -= 5) pen.lineTo(x, h * (0.3f + random.between(0.0f, 0.09f)));
        pen.close().fill();
    });
    canvas.paint(grass, vertical(rgb(0x8ab05a), rgb(0x2c4a2a), h * 0.2f, h * 0.4f));
    canvas.grain(grass, 0.4f, 4, picture.seed);
}

// Two slits of fire.
void drawDragonEyes(Canvas& canvas, const Picture&) {
    const float w = canvas.width();
    const float h = canvas.height();
    // The open factor scales the bulge of the lids while the corners stay in place; the calls
    // below pass 1.
    const auto eyes = [&](float open) {
        return canvas.shape([&](Pen& pen) {
            pen.move(w / 2, h / 2);
            for (int side = 0; side < 2; ++side) {
                // Measured from the middle of the picture, the inner corner lies low and the outer
                // one high, which gives the eyes their fierce slant. The flip at the end of the
                // round makes the second eye.
                pen.moveTo(w * 0.08f, h * 0.14f)
                    .curveTo(w * 0.16f, -h * 0.3f * open, w * 0.3f, -h * 0.34f * open, w * 0.4f, -h * 0.2f);
                pen.curveTo(w * 0.34f, h * 0.2f * open, w * 0.2f, h * 0.3f * open, w * 0.08f, h * 0.14f).close().fill();
                pen.scale(-1, 1);
            }
        });
    };
    canvas.glow(eyes(1), h * 0.17f, rgb(0xff3010), 2);
    canvas.paint(eyes(1), vertical(rgb(0xffe070), rgb(0xff5a10), h * 0.2f, h * 0.8f));
    const Mask pupils = canvas.shape([&](Pen& pen) {
        for (const float side : {-1.0f, 1.0f}) {
            // The turn changes sign with the side, so the slits lean as mirror images. They sit at
            // 0.235 of the width, about midway between the corners at 0.08 and 0.4.
            pen.save()
                .move(w / 2 + side * w * 0.235f, h * 0.5f)
                .turn(side * 12)
                .ellipse(0, 0, w * 0.014f, h * 0.28f)
                .fill();
            pen.restore();
        }
    });
    // Clipped to the eyes, since a slit may be taller than the opening.
    canvas.paint(pupils * eyes(1), rgb(0x200404));
}

}  // namespace

// Only "page" takes its number from the picture's name. The tree, page cloud, cliff and floating
// rock read an option called page instead, with 1, 2, 3 and 4 as their defaults, so their names
// can number something else.
Kinds prologueKinds() {
    return {{"page", drawPage},
            {"hills", drawHills},
            {"greattree", drawTree},
            {"roots", drawRoots},
            {"leaflight", drawLeafLight},
            {"heartgem", drawHeartGem},
            {"guardian", drawGuardian},
            {"blackseed", drawBlackSeed},
            {"seedtail", drawSeedTail},
            {"lightning", drawLightning},
            {"pagecloud", drawPageCloud},
            {"cliff", drawCliff},
            {"floatingrock", drawFloatingRock},
            {"dragoneyes", drawDragonEyes}};
}

}  // namespace artwork
