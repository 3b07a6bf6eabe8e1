// Light and magic. These pictures are added to or laid over others and turned, scaled and faded by the screens.

#include <cmath>
#include <numbers>

#include "Glyphs.h"
#include "Kinds.h"
#include "Noise.h"
#include "Ornaments.h"

namespace artwork {
namespace {

// Draws light effects, animated objects and ground markers, one function to a kind, and hands them
// out by name through the table at the end. Pure light is computed point by point: a lambda turns
// a position into a colour whose alpha is the strength. Solid things are built as masks, which are
// then outlined, given relief or painted from the lowest layer up. Animations split the canvas
// into cells and derive a phase from the cell's index. Where chance is used, the generator starts
// from the picture's seed, so the order of the draws decides the look.
constexpr float TURN = 2 * std::numbers::pi_v<float>;

// Angle and distance from the middle; the distance is 1 at the nearest edge.
struct Polar {
    float angle, distance;
};

// Distances are scaled by half the shorter side. On a canvas of 200 x 100, a point 50 pixels from
// the middle gets 1, while the left and right edges get 2. Values above 1 are therefore normal,
// and callers have to clamp or fade them. The angle is in radians and jumps from pi to -pi
// straight left of the middle.
Polar toPolar(const Canvas& canvas, float x, float y) {
    const float dx = x - canvas.width() / 2;
    const float dy = y - canvas.height() / 2;
    return {std::atan2(dy, dx), std::hypot(dx, dy) * 2 / std::min(canvas.width(), canvas.height())};
}

// A glowing border with a clear middle. Options: color, inset (points), line (a bright rim).
void drawHalo(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::GOLD);
    // The option is in points and the canvas in pixels, two to a point: the default 5 becomes 10.
    const float inset = picture.value("inset", 5) * 2;
    const Box box = wholeBox(canvas).inset(inset);
    const float corner = 9;
    // The difference of two rounded boxes leaves a band 3.5 pixels wide along the box's edge. The
    // corner radius grows and shrinks with the box, 10.5 outside and 7 inside, so the band keeps
    // its width around the corners.
    const Mask ring = boxShape(canvas, box.inset(-1.5f), corner + 1.5f) - boxShape(canvas, box.inset(2), corner - 2);
    // Both blurs follow the inset, 8 and 3 pixels at the default, so a wider margin also gets a
    // wider glow. The narrow, whiter one adds a hot line within the broad one.
    canvas.shine(ring.blurred(inset * 0.8f), color, 2.2f);
    canvas.shine(ring.blurred(inset * 0.3f), mix(color, palette::WHITE, 0.4f), 0.9f);
    if (picture.text("line", "no") == "yes") canvas.paint(ring, mix(color, palette::WHITE, 0.35f));
}

// Rays around a bright core, to be turned slowly. Options: color, rays (their number), core (its size, 0 to 1).
void drawRays(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::GOLD);
    // Use a whole number: a fraction would break the even spacing left of the middle, where the
    // angle jumps from pi to -pi.
    const float rays = picture.value("rays", 12);
    // Must be above 0, as the light of the core is divided by its square.
    const float core = picture.value("core", 0.3f);
    canvas.shine(canvas.everything(), [&](float x, float y) {
        const auto [angle, distance] = toPolar(canvas, x, y);
        // Two combs of different width look irregular and still close after a whole turn.
        const float broad = std::pow(0.5f + 0.5f * std::cos(angle * rays + std::sin(angle * 3)), 2.5f);
        // With 12 rays this comb has 27 teeth, and its higher power makes them thinner than the
        // broad ones.
        const float fine = std::pow(0.5f + 0.5f * std::cos(angle * (rays * 2 + 3)), 4.0f);
        // The corners of the canvas lie beyond distance 1. Without the clamp the base would be
        // negative there, and a negative base with a fractional exponent gives NaN.
        const float fade = std::pow(clamp01(1 - distance), 1.6f);
        // A bell curve that has fallen to about 0.37 where the distance equals core.
        const float heart = std::exp(-distance * distance / (core * core));
        // The smoothstep holds the rays back inside the core, where they would crowd together. At
        // the very middle they add nothing and the heart alone gives 0.9; from distance core
        // outwards they have their full share.
        const float light = fade * (0.75f * broad + 0.35f * fine) * smoothstep(0, core, distance) + heart * 0.9f * fade;
        return mix(color, palette::WHITE, clamp01(heart * 0.7f)).withAlpha(light * 1.5f);
    });
}

// One thin streak, brightest at its foot. Option: color.
void drawStreak(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::GOLD);
    const float w = canvas.width();
    const float h = canvas.height();
    canvas.shine(canvas.everything(), [&](float x, float y) {
        const float along = y / h;
        const float across = std::abs(x / w - 0.5f) * 2;
        // The light grows towards the lower edge and is taken back to nothing over the last 8
        // percent, so the foot isn't cut off hard. Dividing by 0.2 + along narrows the streak
        // upwards: halfway to the side, the last factor is about 0.29 at the foot but below 0.001
        // at the top.
        const float light =
            std::pow(along, 1.5f) * smoothstep(1, 0.92f, along) * std::exp(-across * across * 6 / (0.2f + along));
        return mix(color, palette::WHITE, light * 0.6f).withAlpha(light * 2.2f);
    });
}

// A shaft of light that falls from the upper edge, or rises (from=below). Options: color, from, lean (how far its end
// is moved, -1 to 1).
void drawBeam(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", rgb(0xffe0a0));
    const float w = canvas.width();
    const float h = canvas.height();
    const float lean = picture.value("lean", 0);
    Random random(picture.seed);
    const bool isRising = picture.text("from", "above") == "below";
    // Breadth is drawn before start. Swapping them, or drawing anything earlier, would change the
    // beam that a given seed yields.
    const float breadth = random.between(0.05f, 0.12f);
    const float start = random.between(-0.24f, 0.24f);
    canvas.shine(canvas.everything(), [&](float x, float y) {
        // Runs from 0 at the source to 1 at the far end, whichever edge the light comes from, so
        // the lines below need no second case.
        const float down = isRising ? 1 - y / h : y / h;
        // The source lies between 0.26 and 0.74 of the width. A lean of 1 moves the far end right
        // by 0.3 of the width, -1 moves it left by as much.
        const float middle = 0.5f + start + lean * 0.3f * down;
        // The shaft widens on its way: a breadth of 0.1 counts as 0.04 of the width at the source
        // and 0.19 at the far end.
        const float across = (x / w - middle) / (breadth * (0.4f + down * 1.5f));
        // The noise is stretched along the height, 160 pixels to 60 across, so the dust forms
        // upright wisps. A noise value of 0.5 gives a factor of 0.75.
        const float dust = 0.75f + 0.5f * (clouds(x / 60, y / 160, picture.seed, 3) - 0.5f);
        return color.withAlpha(std::exp(-across * across * 1.6f) * std::pow(1 - down, 1.3f) * dust * 0.75f);
    });
}

// A soft patch of light that fills the picture. Options: color, strength.
void drawFlash(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::WHITE);
    const float strength = picture.value("strength", 2);
    const float w = canvas.width();
    const float h = canvas.height();
    canvas.shine(canvas.everything(), [&](float x, float y) {
        // Each axis is scaled by its own side, unlike in toPolar, so the patch becomes an ellipse
        // that touches the four edges. The corners reach 1.41, which is why the next line clamps
        // before it takes the power.
        const float distance = std::hypot((x / w - 0.5f) * 2, (y / h - 0.5f) * 2);
        return color.withAlpha(std::pow(clamp01(1 - distance), 1.5f) * strength);
    });
}

// Adds a star with four arms to what is already on the canvas. Two products form the arms: a slow
// fall along one axis times a steep bell across it, so at a tenth of the size beside an arm's axis
// only about 0.4 is left. A round core whitens the middle. The edge factor brings the light to
// zero at 1.2 sizes from the middle, so the arms end instead of trailing on. Size is a divisor and
// must be above 0; strength scales the light but not the form.
void addStar(Canvas& canvas, float x, float y, float size, Color color, float strength = 1) {
    canvas.shine(canvas.everything(), [=](float px, float py) {
        const float dx = std::abs(px - x) / size;
        const float dy = std::abs(py - y) / size;
        const float cross = std::exp(-dx * 3) * std::exp(-dy * dy * 90) + std::exp(-dy * 3) * std::exp(-dx * dx * 90);
        const float core = std::exp(-(dx * dx + dy * dy) * 22);
        const float edge = clamp01(1.2f - std::max(dx, dy));
        return mix(color, palette::WHITE, clamp01(core * 1.5f)).withAlpha((cross + core) * strength * edge * 1.6f);
    });
}

// A star that lights up and dies away, frame by frame. Options: color, frames.
void drawSparkle(Canvas& canvas, const Picture& picture) {
    const int frames = static_cast<int>(picture.value("frames", 1));
    const Color color = picture.color("color", rgb(0xffd870));
    drawCells(canvas, frames, 1, [&](Canvas& cell, int index) {
        // A single picture takes the middle of the life, where the star is largest; its index 0
        // would otherwise give the faintest state. In a series the phase stays below 1, so the end
        // doesn't repeat the start.
        const float phase = frames == 1 ? 0.5f : static_cast<float>(index) / static_cast<float>(frames);
        // Half a sine wave, from 0 up to 1 and back. With 8 frames, frame 0 has a size of 0.12 of
        // the cell's width and strength 0.2, frame 4 has 0.48 and 1.2.
        const float life = std::sin(phase * TURN / 2);
        addStar(cell, cell.width() / 2, cell.height() / 2, cell.width() * (0.12f + 0.36f * life), color, 0.2f + life);
    });
}

// A coin that spins about its upright axis. Option: frames.
void drawCoinSpin(Canvas& canvas, const Picture& picture) {
    const int frames = static_cast<int>(picture.value("frames", 9));
    drawCells(canvas, frames, 1, [&](Canvas& cell, int index) {
        const float middle = cell.width() / 2;
        const float radius = cell.width() * 0.43f;
        // The frames cover half a turn, which is enough because both faces look alike. Frame 9 of
        // 9 would equal frame 0 and is left out, so the loop runs on without a doubled picture.
        const float turn = std::cos(TURN / 2 * static_cast<float>(index) / static_cast<float>(frames));
        // Keeps the coin visible when it stands edge on. With 8 frames the cosine is 0 in frame 4,
        // and the ellipses would have no width.
        const float narrow = std::max(std::abs(turn), 0.12f);
        const auto disc = [&](float r) {
            return cell.shape([&](Pen& pen) { pen.ellipse(middle, middle, r * narrow, r).fill(); });
        };
        cell.outline(disc(radius), 1, palette::INK.withAlpha(0.85f));
        // The discs are stacked from large to small: the bronze one shows only as a thin ring
        // between 0.76 and 0.68 of the radius, because gold covers its inside again.
        cell.relief(disc(radius), getMaterial("gold"), 2);
        cell.relief(disc(radius * 0.76f), getMaterial("bronze"), 1);
        cell.relief(disc(radius * 0.68f), getMaterial("gold"), 1);
        // The star is drawn around 0, 0 after the move to the middle, so narrowing squeezes it
        // about the coin's own axis and leaves it in place.
        cell.relief(cell.shape([&](Pen& pen) {
            pen.move(middle, middle).scale(narrow, 1).star(0, 0, radius * 0.52f, radius * 0.22f, 5).fill();
        }),
                    getMaterial("topaz"), 1);
    });
}

// A glyph over which a glint runs. Options: glyph, frames.
void drawGlint(Canvas& canvas, const Picture& picture) {
    const int frames = static_cast<int>(picture.value("frames", 9));
    drawCells(canvas, frames, 1, [&](Canvas& cell, int index) {
        const float side = cell.width();
        const GlyphPlace place{side / 2, side / 2, side * 0.95f};
        const std::string glyph = picture.text("glyph", "gem");
        drawGlyph(cell, glyph, place);
        // The first frame is the plain glyph, which can also serve as the picture at rest.
        if (index == 0) return;
        // The glint crosses x + 0.6y, which runs from 0 at the upper left to 1.6 sides at the
        // lower right. With 9 frames it goes from about 0.14 in frame 1 to 1.86 in frame 8, where
        // it has left the cell but for a trace.
        const float position = side * (static_cast<float>(index) / static_cast<float>(frames) * 2.2f - 0.1f);
        // The shape must use the same glyph and place as the drawing above, or the light would
        // spill beside the glyph.
        cell.paint(glyphShape(cell, glyph, place), [&](float x, float y) {
            const float away = (x + y * 0.6f - position) / (side * 0.12f);
            return palette::WHITE.withAlpha(0.85f * std::exp(-away * away));
        });
        if (index >= 3 && index <= 6)
            addStar(cell, side * 0.72f, side * 0.26f, side * 0.1f * static_cast<float>(index % 4 + 1), palette::WHITE);
    });
}

// Five sparks chase each other around a rune: the sign of waiting. 3 x 2 cells, the last one empty.
void drawSpinner(Canvas& canvas, const Picture&) {
    // Counts both the frames and the sparks. They must be equal, as the heat moves on by one spark
    // per frame and has to be back at the first after the last frame.
    constexpr int FRAMES = 5;
    drawCells(canvas, 3, 2, [&](Canvas& cell, int index) {
        if (index >= FRAMES) return;
        const float middle = cell.width() / 2;
        const float radius = middle * 0.68f;
        const Mask ring = cell.shape([&](Pen& pen) { pen.circle(middle, middle, radius).stroke(3); });
        cell.outline(ring, 1.5f, palette::INK.withAlpha(0.6f));
        cell.relief(ring, getMaterial("bronze"), 1);
        drawGlyph(cell, "sword", {middle, middle, radius * 1.25f, 45});
        for (int spark = 0; spark < FRAMES; ++spark) {
            // The quarter turn taken off puts spark 0 at the top instead of at the right.
            const float angle = TURN * static_cast<float>(spark) / FRAMES - TURN / 4;
            const float x = middle + radius * std::cos(angle);
            const float y = middle + radius * std::sin(angle);
            // The sparks stay in place and only their heat changes. Age counts the frames since a
            // spark was the hottest; adding FRAMES keeps the remainder from going negative. In
            // frame 0, spark 4 gets (0 - 4 + 5) % 5 = 1, the freshest of the cooling ones.
            const int age = (index - spark + FRAMES) % FRAMES;
            // Runs from 1 down to 0.2 in steps of 0.2. It sets the size, 7 to 4.6 pixels, as well
            // as the colour, from orange to grey.
            const float heat = 1 - static_cast<float>(age) / FRAMES;
            const Mask orb = cell.shape([&](Pen& pen) { pen.circle(x, y, 4 + 3 * heat).fill(); });
            cell.outline(orb, 1.2f, palette::INK.withAlpha(0.8f));
            cell.relief(orb, makeMaterial(mix(rgb(0x4a4d59), rgb(0xffb030), heat), 0.8f), 2);
            if (age == 0) cell.glow(orb, 5, palette::EMBER, 1.6f);
        }
    });
}

// Stars and a sweep of light over a banner. 2 x 6 cells.
void drawCelebration(Canvas& canvas, const Picture& picture) {
    constexpr int FRAMES = 12;
    drawCells(canvas, 2, 6, [&](Canvas& cell, int index) {
        const float phase = static_cast<float>(index) / FRAMES;
        const float w = cell.width();
        const float h = cell.height();
        // Starts left of the cell at -0.2 widths and ends right of it at about 1.18, so the light
        // enters and leaves instead of appearing inside.
        const float sweep = w * (phase * 1.5f - 0.2f);
        const float fade = std::sin(phase * TURN / 2);
        cell.shine(cell.everything(), [&](float x, float y) {
            const float away = (x + (y - h / 2) * 0.5f - sweep) / (w * 0.07f);
            // Takes the sweep to nothing at the four edges, so the cell's border doesn't show as a
            // line over the banner.
            const float height = (1 - std::pow(std::abs(y / h - 0.5f) * 2, 2.0f)) * smoothstep(0, 0.12f, x / w) *
                                 smoothstep(1, 0.88f, x / w);
            return rgb(0xffe8a8).withAlpha(0.8f * std::exp(-away * away) * height);
        });
        // Ends the series without stars; their fade would still be about a quarter here, and they
        // would vanish at a stroke afterwards.
        if (index == FRAMES - 1) return;
        // Made anew in each cell from the same seed, so every frame finds the same stars at the
        // same places. One generator shared by the cells would scatter them afresh in each frame.
        Random random(picture.seed);
        for (int star = 0; star < 14; ++star) {
            const float x = random.between(0.05f, 0.95f) * w;
            const float y = random.between(0.2f, 0.8f) * h;
            const float born = random.between(-0.1f, 0.6f);
            // A star lives for 1 / 2.6, about 0.38 of the series: one born at 0.2 shines until
            // about 0.58. A birth below 0 lets it be alight in the first frame.
            const float age = (phase - born) * 2.6f;
            // Drawn even for stars that aren't alight. Moving the draw behind the test would shift
            // the numbers of the following stars from frame to frame.
            const float size = h * random.between(0.15f, 0.4f);
            // The strict bounds keep the sine, and so the star's size, above 0 as addStar needs.
            if (age > 0 && age < 1) addStar(cell, x, y, size * std::sin(age * TURN / 2), palette::GOLD, fade);
        }
    });
}

// A circle of signs that flares up under enchanted things. Option: color.
void drawMagicCircle(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", rgb(0x6ab8ff));
    const float middle = canvas.width() / 2;
    const float radius = middle * 0.84f;
    // The lines are gathered in one mask, so crossings aren't lit twice and the blur below treats
    // the drawing as a whole.
    const Mask lines = canvas.shape([&](Pen& pen) {
        const float thin = std::max(1.2f, middle * 0.025f);
        pen.circle(middle, middle, radius).stroke(thin * 1.5f);
        pen.circle(middle, middle, radius * 0.82f).stroke(thin);
        pen.circle(middle, middle, radius * 0.34f).stroke(thin);
        // With three points and an inner radius of half the outer one, the sides are straight and
        // each star is a plain triangle. The two, half a turn apart, make a star of six points.
        for (const float turn : {0.0f, 180.0f})
            pen.star(middle, middle, radius * 0.82f, radius * 0.41f, 3, turn).stroke(thin);
        for (int sign = 0; sign < 18; ++sign) {
            // Turning before moving outwards sets the signs on a circle, 18 times 20 degrees,
            // midway between the rings at 1 and 0.82 of the radius. The restore at the end of the
            // loop is needed, or the turns and moves would add up.
            pen.save().move(middle, middle).turn(static_cast<float>(sign) * 20).move(0, -radius * 0.91f);
            const float reach = radius * 0.045f;
            // The tests for 2 and 3 bend the line in different ways, giving four forms in a
            // pattern that repeats after six signs, three times around the circle.
            pen.moveTo(-reach, reach)
                .lineTo(sign % 2 == 0 ? 0 : -reach, -reach)
                .lineTo(reach, sign % 3 == 0 ? -reach : reach);
            pen.stroke(thin * 0.8f);
            pen.restore();
        }
    });
    canvas.shine(lines.blurred(middle * 0.08f), color, 2.4f);
    canvas.shine(lines, mix(color, palette::WHITE, 0.6f), 2.5f);
}

// The crystal that shows a battle's end. Options: result (victory or fail), frames.
void drawResultCrystal(Canvas& canvas, const Picture& picture) {
    const int frames = static_cast<int>(picture.value("frames", 6));
    // Any result other than victory gives the broken crystal.
    const bool isWon = picture.text("result", "victory") == "victory";
    const Material stone = getMaterial(isWon ? "sapphire" : "shade");
    drawCells(canvas, frames, 1, [&](Canvas& cell, int index) {
        const float w = cell.width();
        const float h = cell.height();
        const float phase = static_cast<float>(index) / static_cast<float>(frames);
        // Zero keeps the won crystal whole. The lost one is still whole in frame 0 and by frame 5
        // of 6 has opened to 0.075 of the width, multiplied by each facet's drift.
        const float gap = isWon ? 0 : phase * w * 0.09f;
        if (isWon) {
            const Mask core = cell.shape([&](Pen& pen) { pen.ellipse(w / 2, h / 2, w * 0.22f, h * 0.3f).fill(); });
            // A full sine wave over the series lets the glow swing between 0.5 and 1.3 and join up
            // again at the start.
            cell.glow(core, w * 0.1f, rgb(0x4a9cff), 0.9f + 0.4f * std::sin(phase * TURN));
        }
        // Each facet: corner points in the crystal's square, its brightness, and where it flies when it breaks.
        struct Facet {
            std::vector<Point> corners;
            float light, driftX, driftY;
        };
        // Neighbouring facets share the same corner points, so they meet without gaps as long as
        // gap is 0. When changing a corner, change it in all the facets that use it.
        const Facet facets[] = {
            {{{50, 4}, {24, 34}, {44, 42}}, 1.25f, -0.6f, -1}, {{{50, 4}, {44, 42}, {66, 40}}, 1.7f, 0.1f, -1.4f},
            {{{50, 4}, {66, 40}, {78, 32}}, 0.9f, 1, -0.8f},   {{{24, 34}, {44, 42}, {50, 96}}, 0.95f, -1, 0.6f},
            {{{44, 42}, {66, 40}, {50, 96}}, 1.2f, 0, 1},      {{{66, 40}, {78, 32}, {50, 96}}, 0.6f, 1.1f, 0.5f}};
        Mask whole(cell.getWidth(), cell.getHeight());
        // Outlines come first for all facets, then the faces. In a single pass the outline of a
        // later facet would lie across the face of its neighbour.
        for (const bool isOutline : {true, false}) {
            for (const Facet& facet : facets) {
                const Mask shape = cell.shape([&](Pen& pen) {
                    std::vector<Point> corners;
                    for (const Point& corner : facet.corners) {
                        // Maps the square of 0 to 100 to the cell. Both axes are scaled by the
                        // height, so a wider cell doesn't stretch the crystal: the tip at y = 4
                        // lands at about 0.11 of the height, the foot at 96 at about 0.89.
                        corners.push_back({w / 2 + (corner.x - 50) * h / 130 + facet.driftX * gap,
                                           h * 0.08f + corner.y * h / 118 + facet.driftY * gap});
                    }
                    pen.polygon(corners).fill();
                });
                if (isOutline) {
                    cell.outline(shape, 2.5f, isWon ? rgb(0x071a40) : palette::INK);
                } else {
                    const Color color = shade(isWon ? stone.mid : rgb(0x6a3a48), facet.light);
                    cell.paint(shape,
                               vertical(mix(color, palette::WHITE, 0.35f), shade(color, 0.6f), h * 0.05f, h * 0.95f));
                    // The shape less its shrunken self is a rim 1.2 pixels wide, which lights the
                    // facet's cut edges.
                    cell.paint(shape - shape.shrunk(1.2f), palette::WHITE.withAlpha(isWon ? 0.5f : 0.2f));
                }
            }
        }
        // The added 0.3 gives the star a size from the start: sin(0.3) is about 0.3, so 0.06 of
        // the height in frame 0.
        if (isWon)
            addStar(cell, w * (0.36f + 0.3f * phase), h * 0.3f, h * 0.2f * std::sin(phase * TURN / 2 + 0.3f),
                    palette::WHITE);
    });
}

// One splinter of the broken crystal. Its form follows from the name.
void drawShard(Canvas& canvas, const Picture& picture) {
    Random random(picture.seed);
    const float w = canvas.width();
    const float h = canvas.height();
    std::vector<Point> corners;
    for (int i = 0; i < 5; ++i) {
        // The corners sit a fifth of a turn apart, shifted by at most 0.3 of a step. Neighbours
        // stay at least 0.4 of a step apart and keep their order, so the outline can't cross
        // itself.
        const float angle = TURN * (static_cast<float>(i) + random.between(-0.3f, 0.3f)) / 5;
        const float reach = random.between(0.26f, 0.46f);
        corners.push_back({w * (0.5f + reach * std::cos(angle)), h * (0.5f + reach * std::sin(angle))});
    }
    // Stays within 0.08 of the middle on either axis, inside the smallest reach of 0.26, so the
    // triangles from here to the sides fill the splinter.
    const Point heart = {w * random.between(0.42f, 0.58f), h * random.between(0.42f, 0.58f)};
    canvas.outline(canvas.shape([&](Pen& pen) { pen.polygon(corners).fill(); }), 2.5f, palette::INK);
    for (size_t i = 0; i < corners.size(); ++i) {
        const Mask facet = canvas.shape([&](Pen& pen) {
            pen.polygon({heart, corners[i], corners[(i + 1) % corners.size()]}).fill();
        });
        // Going around in twos gives 0.6, 1.1, 1.6, 0.85 and 1.35, so adjoining facets differ
        // clearly, also where the last meets the first.
        const Color color = shade(rgb(0x8a4a5c), 0.6f + 0.25f * static_cast<float>((i * 2) % 5));
        // Growing each facet by half a pixel lets it overlap its neighbours and hides the seams
        // between their soft edges.
        canvas.paint(facet.grown(0.5f), vertical(mix(color, palette::WHITE, 0.3f), shade(color, 0.7f), 0, h));
    }
}

// Light along all four edges: something happens that concerns the whole screen. Option: color.
void drawEdgeLight(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::BLOOD);
    const float w = canvas.width();
    const float h = canvas.height();
    canvas.shine(canvas.everything(), [&](float x, float y) {
        // The distance to the nearest edge as a share of the width or height: 0 at the edge, 0.5
        // at most. At 0.1 the alpha is about 0.28, in the middle practically nothing.
        const float edge = std::min(std::min(x, w - x) / w, std::min(y, h - y) / h);
        return color.withAlpha(1.4f * std::exp(-edge * 16));
    });
}

// A ripple on the ground where the player tapped. Options: color; 3 x 3 cells.
void drawRipple(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", rgb(0x70ff90));
    drawCells(canvas, 3, 3, [&](Canvas& cell, int index) {
        // Counting from 1 gives the first cell a small ring instead of one with radius 0; the
        // ninth reaches the full 0.42 of the width.
        const float phase = static_cast<float>(index + 1) / 9;
        const float w = cell.width();
        const float h = cell.height();
        // The circle is squashed to lie flat on the ground. The restore comes before the stroke,
        // so the squash shapes the path and not the thickness of the line, which thins from about
        // 5 pixels to 1.4.
        const Mask ring = cell.shape([&](Pen& pen) {
            pen.save()
                .move(w / 2, h / 2)
                .scale(1, 0.6f)
                .circle(0, 0, w * 0.42f * phase)
                .restore()
                .stroke(4 * (1.1f - phase) + 1);
        });
        // The factor falls from 0.99 to 0.1, so the widest ring is faint but still there.
        cell.shine(ring.blurred(2), color, 2 * (1.1f - phase));
        cell.shine(ring, mix(color, palette::WHITE, 0.5f), 1.5f * (1.1f - phase));
    });
}

// A cell of the battlefield: 32 x 28 points, white for tinting.
void drawTile(Canvas& canvas, const Picture&) {
    const float w = canvas.width();
    const float h = canvas.height();
    const auto diamond = [&](float inset) {
        return canvas.shape([&](Pen& pen) {
            // The inset is scaled by w / h across, so the smaller diamond keeps the proportions of
            // the larger and the border made from both runs parallel to the sides.
            pen.polygon({{w / 2, inset}, {w - inset * w / h, h / 2}, {w / 2, h - inset}, {inset * w / h, h / 2}})
                .fill();
        });
    };
    canvas.paint(diamond(1), palette::WHITE, 0.55f);
    canvas.paint(diamond(1) - diamond(4), palette::WHITE, 0.8f);
}

// What a fighter stands on; where it is painted, a touch meets the fighter. Option: color.
void drawFootBoard(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::WHITE);
    const float w = canvas.width();
    const float h = canvas.height();
    // The inset is taken in pixels from both half axes, so the rim made below doesn't grow with
    // the picture.
    const auto disc = [&](float inset) {
        return canvas.shape([&](Pen& pen) { pen.ellipse(w / 2, h / 2, w / 2 - inset, h / 2 - inset).fill(); });
    };
    // The faint fill covers the whole ellipse, so the middle counts as painted too and not just
    // the rim.
    canvas.paint(disc(1), color, 0.15f);
    // As thin around a dragon as around a boar.
    canvas.paint(disc(1) - disc(5), color, 0.7f);
}

// What lies under whoever stands on the ground.
void drawSoftShadow(Canvas& canvas, const Picture&) {
    // Painted rather than shone, since a shadow has to darken what lies below.
    canvas.paint(canvas.everything(), [&](float x, float y) {
        const float across = 2 * x / canvas.width() - 1, down = 2 * y / canvas.height() - 1;
        // Full strength up to 0.35 of the way out, then a soft fall to nothing at the edge, so no
        // border shows.
        return rgb(0x10141c, 0.62f * smoothstep(1, 0.35f, std::hypot(across, down)));
    });
}

// Blurred points for particle systems. Option: color.
void drawMote(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::WHITE);
    canvas.shine(canvas.everything(), [&](float x, float y) {
        const float distance = toPolar(canvas, x, y).distance;
        // A bright core on a wide, weak veil. The smoothstep ends both at distance 1, which also
        // shuts out the corners, where 1 - distance is negative.
        return color.withAlpha((std::exp(-distance * distance * 9) * 2.4f + 0.35f * (1 - distance)) *
                               smoothstep(1, 0.6f, distance));
    });
}

}  // namespace

// The drawing functions have internal linkage, so this table is the way to reach them from
// outside. A new effect needs an entry here, and changing a name affects the pictures that ask for
// it. addStar is missing because it is a helper and takes no picture.
Kinds effectKinds() {
    return {{"halo", drawHalo},
            {"rays", drawRays},
            {"streak", drawStreak},
            {"beam", drawBeam},
            {"flash", drawFlash},
            {"sparkle", drawSparkle},
            {"coinspin", drawCoinSpin},
            {"glint", drawGlint},
            {"spinner", drawSpinner},
            {"celebration", drawCelebration},
            {"magiccircle", drawMagicCircle},
            {"resultcrystal", drawResultCrystal},
            {"ripple", drawRipple},
            {"mote", drawMote},
            {"softshadow", drawSoftShadow},
            {"shard", drawShard},
            {"edgelight", drawEdgeLight},
            {"tile", drawTile},
            {"footboard", drawFootBoard}};
}

}  // namespace artwork
