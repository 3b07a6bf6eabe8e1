/*
 * Paints the small pictures of the game's interface: single glyphs, heaps, skills on a swirling
 * ground, flags, padlocks and a merge arrow. The table at the end ties a kind's name to its
 * painter, which gets a canvas and a picture with the options. Sizes are mostly shares of the
 * canvas, so one painter serves several resolutions. Within a painter the order of calls is the
 * order of the layers: ground and glow first, then the things, then shadows and gloss on top.
 */
#include <cmath>
#include <stdexcept>

#include "Glyphs.h"
#include "Kinds.h"
#include "Noise.h"
#include "Ornaments.h"

namespace artwork {
namespace {

// A glyph alone. Options: glyph, ink (one material for all), scale, turn, glow.
void drawIcon(Canvas& canvas, const Picture& picture) {
    const float side = std::min(canvas.width(), canvas.height());
    // The default 0.92 leaves a small margin for the outline: a side of 200 gives a glyph of 184.
    const GlyphPlace place{canvas.width() / 2, canvas.height() / 2, side * picture.value("scale", 0.92f),
                           picture.value("turn", 0)};
    const std::string glyph = picture.text("glyph");
    // Painted before the glyph, so that just the part beyond its edge stays visible.
    if (picture.has("glow"))
        canvas.glow(glyphShape(canvas, glyph, place), side * 0.09f, picture.color("glow", palette::GOLD), 1.3f);
    if (picture.has("ink")) {
        drawGlyph(canvas, glyph, place, picture.material("ink", "white"));
    } else {
        drawGlyph(canvas, glyph, place);
    }
}

// A heap of the same thing. Options: glyph, count.
void drawPile(Canvas& canvas, const Picture& picture) {
    const int count = static_cast<int>(picture.value("count", 3));
    const float w = canvas.width();
    const float h = canvas.height();
    // Rows from the back; the lowest is the widest.
    const int rows = count <= 1 ? 1 : count <= 3 ? 2 : 3;
    // More rows mean smaller things: 0.85 of the shorter side for one row, 0.65 for two and 0.45
    // for three.
    const float size = std::min(w, h) * (1.05f - 0.2f * static_cast<float>(rows));
    for (int row = 0, left = count; row < rows; ++row) {
        // Rows share the count in the ratio 1 : 2 : 3, rounded down but at least one, and the last
        // takes what is left. So 6 becomes 1, 2, 3, while 10 becomes 1, 3, 6 and 4 becomes 1, 1,
        // 2.
        const int inRow = row == rows - 1 ? left : std::max(1, count * (row + 1) / (rows * (rows + 1) / 2));
        left -= inRow;
        for (int i = 0; i < inRow; ++i) {
            // Runs from -0.5 at the left to 0.5 at the right. A single thing sits at 0, which also
            // avoids a division by zero.
            const float along = inRow == 1 ? 0 : static_cast<float>(i) / static_cast<float>(inRow - 1) - 0.5f;
            // Neighbours overlap, 0.72 of a size apart, unless the row would leave the canvas. On
            // a 100 pixel square, three of size 45 would spread over 64.8 but get 55, so the outer
            // ones just touch the borders.
            const float spread = std::min(w - size, size * 0.72f * static_cast<float>(inRow - 1));
            const float y = h / 2 + (static_cast<float>(row) - static_cast<float>(rows - 1) / 2) * size * 0.5f;
            // Things lean outwards, by 12 degrees at the ends of a row.
            drawGlyph(canvas, picture.text("glyph", "gem"), {w / 2 + along * spread, y, size, along * 24});
        }
    }
}

// What a skill does, before a swirl of its element's colour. Options: glyph, color, turn, ink.
void drawSpell(Canvas& canvas, const Picture& picture) {
    // The width alone sets the middle and the radius, so the layout expects a square canvas.
    const float side = canvas.width();
    const Color color = picture.color("color", palette::SEA);
    const float middle = side / 2;
    const Mask tile = boxShape(canvas, wholeBox(canvas), side * 0.1f);
    canvas.paint(tile, [&](float x, float y) {
        const float dx = (x - middle) / middle;
        const float dy = (y - middle) / middle;
        const float distance = std::hypot(dx, dy);
        // Noise wound around the middle reads as moving power.
        const float angle = std::atan2(dy, dx) + distance * 2.4f;
        // Sampling by cosine and sine instead of the bare angle avoids a seam at the left, where
        // atan2 jumps from pi to -pi. The seed picks the pattern, so a picture keeps its swirl.
        const float swirl =
            ridges(std::cos(angle) * 1.6f + 5, std::sin(angle) * 1.6f + distance * 1.5f, picture.seed % 977, 3);
        // The first factor fades outwards, from 1 in the middle to 0.3 at distance 1. Squaring the
        // swirl keeps the bright ridges narrow.
        const float light = clamp01(1.05f - distance * 0.75f) * (0.35f + 0.95f * swirl * swirl);
        // Dark places keep a deep shade of the colour, and light above 0.6 starts to bleach it:
        // 0.8 gives full strength with a fifth of white.
        return mix(shade(color, 0.12f), mix(color, palette::WHITE, clamp01(light - 0.6f)), clamp01(light * 1.3f));
    });
    const GlyphPlace place{middle, middle, side * picture.value("scale", 0.74f), picture.value("turn", 0)};
    const std::string glyph = picture.text("glyph");
    // The blurred glyph makes a halo, and the product with the tile keeps it inside the rounded
    // corners.
    canvas.shine(glyphShape(canvas, glyph, place).blurred(side * 0.06f) * tile, mix(color, palette::WHITE, 0.35f),
                 1.1f);
    if (picture.has("ink")) {
        drawGlyph(canvas, glyph, place, picture.material("ink", "white"));
    } else {
        drawGlyph(canvas, glyph, place);
    }
    // Comes last, so it also darkens a glyph that reaches the tile's border.
    canvas.innerShadow(tile, side * 0.08f, palette::INK.withAlpha(0.8f));
}

// Expects the light cloth to be painted already. A full red disc comes first and the blue part is
// laid over it.
void drawKoreanFlag(Canvas& canvas) {
    const float w = canvas.width();
    const float h = canvas.height();
    const float r = h * 0.25f;
    const float x = w / 2;
    const float y = h / 2;
    canvas.paint(canvas.shape([&](Pen& pen) { pen.circle(x, y, r).fill(); }), rgb(0xcd2e3a));
    // Draws around the disc's middle, turned by 33.7 degrees, the slope of the diagonal of a 3:2
    // flag.
    const auto turned = [&](const std::function<void(Pen&)>& draw) {
        return canvas.shape([&](Pen& pen) { draw(pen.move(x, y).turn(33.7f)); });
    };
    canvas.paint(turned([&](Pen& pen) {
                     // The lower half of the disc. A cubic curve reaches three quarters of the way
                     // to its controls, so 1.33 r brings it down to about r. The two small circles
                     // then bend the straight edge into a wave, one added and one cut out.
                     pen.moveTo(-r, 0).curveTo(-r, r * 1.33f, r, r * 1.33f, r, 0).close().fill();
                     pen.circle(r / 2, 0, r / 2).fill();
                     pen.circle(-r / 2, 0, r / 2).cut();
                 }),
                 rgb(0x0047a0));
    canvas.paint(canvas.shape([&](Pen& pen) {
        // Which of the three bars of each sign are broken.
        constexpr int SIGNS[4][3] = {{0, 0, 0}, {1, 0, 1}, {0, 1, 0}, {1, 1, 1}};
        for (int i = 0; i < 4; ++i) {
            // The signs go top left, top right, bottom left, bottom right. Each lies on a
            // diagonal, and the extra 90 degrees turn its bars across that diagonal.
            const float side = i % 2 == 0 ? -1.0f : 1.0f;
            const float level = i < 2 ? -1.0f : 1.0f;
            pen.save().move(x + side * r * 1.75f, y + level * r * 1.17f).turn(side * level * 33.7f + 90);
            for (int bar = 0; bar < 3; ++bar) {
                // Bars are 0.17 r thick and 0.25 r apart from top to top, which centres the three
                // on the sign's place.
                const float top = (static_cast<float>(bar) - 1) * r * 0.25f - r * 0.08f;
                pen.box(-r / 2, top, r, r * 0.17f).fill();
                // The gap reaches one pixel beyond the bar on both sides, so no faint edge is left
                // across it.
                if (SIGNS[i][bar] != 0) pen.box(-r * 0.05f, top - 1, r * 0.1f, r * 0.17f + 2).cut();
            }
            pen.restore();
        }
    }),
                 palette::BLACK);
}

void drawAmericanFlag(Canvas& canvas, const Box& box, const Mask& cloth) {
    const float w = canvas.width();
    const float h = canvas.height();
    canvas.paint(cloth * canvas.shape([&](Pen& pen) {
        // Even numbers from 0 to 12 give the seven red stripes; the light cloth painted before
        // shows between them as the other six.
        for (int i = 0; i < 13; i += 2)
            pen.box(0, box.y + box.height * static_cast<float>(i) / 13, w, box.height / 13).fill();
    }),
                 rgb(0xb22234));
    // The blue field is as high as seven stripes: 70 for a box of 130. It starts at the canvas
    // corner and the cloth mask trims it.
    const float corner = box.height * 7 / 13;
    canvas.paint(cloth * canvas.shape([&](Pen& pen) { pen.box(0, 0, w * 0.42f, box.y + corner).fill(); }),
                 rgb(0x3c3b6e));
    canvas.paint(canvas.shape([&](Pen& pen) {
        // Thirty dots stand for the stars, each in the middle of its cell in a grid of 6 by 5.
        for (int row = 0; row < 5; ++row) {
            for (int column = 0; column < 6; ++column) {
                pen.circle(box.x + w * 0.4f * (static_cast<float>(column) + 0.5f) / 6,
                           box.y + corner * (static_cast<float>(row) + 0.5f) / 5, h * 0.022f)
                    .fill();
            }
        }
    }),
                 palette::WHITE);
}

// A country's flag in a thin frame. Option: country.
void drawFlag(Canvas& canvas, const Picture& picture) {
    const Box box = wholeBox(canvas).inset(2);
    const Mask cloth = boxShape(canvas, box, 4);
    // The dark ground is two pixels larger on each side than the cloth and remains as the frame.
    canvas.paint(boxShape(canvas, wholeBox(canvas), 6), palette::INK);
    canvas.paint(cloth, rgb(0xf6f6f2));
    const std::string country = picture.text("country");
    if (country == "kr") {
        drawKoreanFlag(canvas);
    } else if (country == "us") {
        drawAmericanFlag(canvas, box, cloth);
    } else {
        throw std::invalid_argument("no flag for " + country);
    }
    canvas.gloss(cloth, 0.16f);
    canvas.innerShadow(cloth, 3, palette::INK.withAlpha(0.5f));
}

// Three padlocks side by side: closed, half open, open.
void drawLockStrip(Canvas& canvas, const Picture&) {
    const float cell = canvas.width() / 3;
    const float h = canvas.height();
    for (int i = 0; i < 3; ++i) {
        const float x = cell * (static_cast<float>(i) + 0.5f);
        // With a height of 100 the shackle rises by 0, 5 and 10. Its right leg stays at 55, inside
        // the body, whose top is at 48, while the left leg ends at 55, 39.5 and 33.
        const float lift = static_cast<float>(i) * h * 0.05f;
        const float shoulder = h * 0.38f - lift;
        const float arch = h * 0.16f - lift;
        // The left leg leaves the body.
        const float end = i == 0 ? h * 0.55f : h * 0.46f - 1.3f * lift;
        const Mask shackle = canvas.shape([&](Pen& pen) {
            pen.moveTo(x - cell * 0.22f, end).lineTo(x - cell * 0.22f, shoulder);
            pen.curveTo(x - cell * 0.22f, arch, x + cell * 0.22f, arch, x + cell * 0.22f, shoulder);
            pen.lineTo(x + cell * 0.22f, h * 0.55f).stroke(cell * 0.13f);
        });
        const Mask body =
            canvas.shape([&](Pen& pen) { pen.box(x - cell * 0.36f, h * 0.48f, cell * 0.72f, h * 0.46f, 6).fill(); });
        // The shackle is painted before the body, so the body hides the ends of the legs that
        // reach into it.
        canvas.outline(shackle, 1.5f, palette::INK.withAlpha(0.85f));
        canvas.relief(shackle, getMaterial("silver"), 2);
        canvas.outline(body, 1.5f, palette::INK.withAlpha(0.85f));
        canvas.relief(body, getMaterial("white"), 3);
        canvas.paint(canvas.shape([&](Pen& pen) {
            pen.circle(x, h * 0.67f, cell * 0.09f).box(x - cell * 0.045f, h * 0.67f, cell * 0.09f, h * 0.15f).fill();
        }),
                     palette::INK);
    }
}

// Several things become one: a wide arrow that points down, with room for them. Option: ink.
void drawMergeArrow(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    // The same arrow at several insets gives nested shapes: 1 for the dark edge, 2 for the outside
    // of the rim and 5 for the face.
    const auto arrow = [&](float inset) {
        return canvas.shape([&](Pen& pen) {
            const float shoulder = h * 0.78f - inset * 0.8f;
            pen.polygon(
                   {{inset, inset}, {w - inset, inset}, {w - inset, shoulder}, {w / 2, h - inset}, {inset, shoulder}})
                .fill();
        });
    };
    const Mask face = arrow(5);
    canvas.paint(arrow(1), palette::INK.withAlpha(0.7f));
    // Nearly clear at the top and denser towards the tip, so what lies behind the arrow still
    // shows.
    canvas.paint(face, vertical(palette::WHITE.withAlpha(0.06f), palette::WHITE.withAlpha(0.2f), 0, h));
    // Taking the face from the larger arrow leaves a rim about three pixels wide, and only that
    // gets the material.
    canvas.relief(arrow(2) - face, picture.material("ink", "bronze"), 2);
}

}  // namespace

Kinds iconKinds() {
    return {{"icon", drawIcon}, {"spell", drawSpell},         {"pile", drawPile},
            {"flag", drawFlag}, {"lockstrip", drawLockStrip}, {"mergearrow", drawMergeArrow}};
}

}  // namespace artwork
