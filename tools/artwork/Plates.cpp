// Small mounts with a fixed form: plaques, ribbons, frames of portraits and items.

#include "Glyphs.h"
#include "Kinds.h"
#include "Ornaments.h"

namespace artwork {
namespace {

// The shield-like plate behind a number. Options: color, rim, glyph.
void drawBadge(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Color color = picture.color("color", palette::SEA);
    // The same outline drawn in by an inset. Nesting it at 0, 0.8 and 0.8 + rim leaves an ink
    // edge, a metal rim and the coloured face, each painted over the one before.
    const auto shield = [&](float inset) {
        return canvas.shape([&](Pen& pen) {
            const float low = h * 0.72f - inset * 0.4f;
            pen.moveTo(inset, inset + h * 0.1f).lineTo(w * 0.5f, inset).lineTo(w - inset, inset + h * 0.1f);
            pen.lineTo(w - inset, low).lineTo(w * 0.5f, h - inset).lineTo(inset, low).close().fill();
        });
    };
    // Never thinner than 2: a shorter side of 40 gives 3.6, while 20 would give 1.8 and is raised.
    const float rim = std::max(2.0f, std::min(w, h) * 0.09f);
    canvas.paint(shield(0), palette::INK);
    canvas.relief(shield(0.8f), picture.material("rim", "gold"), rim * 0.6f);
    const Mask face = shield(0.8f + rim);
    canvas.paint(face, vertical(mix(color, palette::WHITE, 0.18f), shade(color, 0.55f), 0, h));
    canvas.innerShadow(face, rim, palette::INK.withAlpha(0.7f), 0, 1);
    // Asked first because a badge may go without a glyph; text alone would hand on an empty name.
    if (picture.has("glyph")) drawGlyph(canvas, picture.text("glyph"), {w / 2, h * 0.47f, h * 0.55f});
}

// A dark capsule with a small picture at its left end and room for a number. Option: glyph.
void drawBadgeBar(Canvas& canvas, const Picture& picture) {
    const Box box = wholeBox(canvas);
    const float h = canvas.height();
    canvas.paint(boxShape(canvas, box.inset(1), h / 2), palette::INK.withAlpha(0.72f));
    drawFrame(canvas, box.inset(1), 3, h / 2, getMaterial("bronze"));
    // Place and size both follow the height, so the picture stays at the left end however long the
    // bar is.
    drawGlyph(canvas, picture.text("glyph", "people"), {h * 0.62f, h / 2, h * 0.62f});
}

// The frame of a face with a dusky ground behind it. Options: rim, top, bottom.
void drawPortrait(Canvas& canvas, const Picture& picture) {
    const Box box = wholeBox(canvas);
    const float w = canvas.width();
    const float h = canvas.height();
    // Ink fills the whole box first and remains visible as a thin dark edge. The frame is drawn
    // last so that it lies over the border of the face.
    canvas.paint(boxShape(canvas, box, 9), palette::INK);
    const Box inner = box.inset(5);
    const Mask face = boxShape(canvas, inner, 5);
    canvas.paint(face, radial(picture.color("top", rgb(0x54607a)), picture.color("bottom", rgb(0x1e2432)), w / 2,
                              h * 0.35f, h * 0.75f));
    canvas.innerShadow(face, 8, palette::INK.withAlpha(0.85f), 0, 2);
    drawFrame(canvas, box.inset(1), 5, 8, picture.material("rim", "gold"));
}

// The coloured border of an item or a skill; its middle is clear. Options: color, magic (a glow inside).
void drawItemFrame(Canvas& canvas, const Picture& picture) {
    const Box box = wholeBox(canvas);
    const Color color = picture.color("color", palette::STONE);
    const Mask opening = boxShape(canvas, box.inset(4), 5);
    // The blurred outside spills over the edge of the opening, and the product keeps only the part
    // within it: dark at the border, fading towards the clear middle.
    canvas.paint(opening * opening.inverted().blurred(5), palette::INK, 0.9f);
    // The wider blur, 11 against 5, carries the glow further in than the dark edge. Nothing but
    // the exact word "yes" turns it on.
    if (picture.text("magic", "no") == "yes") canvas.shine(opening * opening.inverted().blurred(11), color, 1.5f);
    // Subtracting the opening keeps the middle transparent, where a fully painted box would hide
    // the item.
    canvas.paint(boxShape(canvas, box, 8) - opening, palette::INK);
    drawFrame(canvas, box.inset(0.8f), 3.6f, 7, makeMaterial(color, 0.5f));
}

// A folded ribbon behind a heading. Option: color.
void drawRibbon(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Color color = picture.color("color", rgb(0x4a3620));
    const float tail = h * 0.8f;
    const Mask tails = canvas.shape([&](Pen& pen) {
        for (int side = 0; side < 2; ++side) {
            pen.save();
            // Puts the origin on the right edge and lets x run leftwards, so the same points draw
            // the other tail.
            if (side == 1) pen.move(w, 0).scale(-1, 1);
            // The last point cuts the notch into the outer end. The inner end lies under the band:
            // at a height of 50 the tail reaches to 56, while the band begins at 40.
            pen.polygon({{0, h * 0.22f},
                         {tail * 1.4f, h * 0.22f},
                         {tail * 1.4f, h - 1},
                         {0, h - 1},
                         {tail * 0.4f, h * 0.61f}})
                .fill();
            pen.restore();
        }
    });
    canvas.paint(tails, vertical(shade(color, 0.6f), shade(color, 0.35f), 0, h));
    const Mask band = boxShape(canvas, {tail, 0, w - 2 * tail, h * 0.84f}, 2);
    // Cast after the tails and before the band, so the shadow falls on the tails and sets them
    // behind.
    canvas.shadow(band, 3, 0, 2, 0.7f);
    canvas.paint(band, vertical(mix(color, palette::WHITE, 0.2f), shade(color, 0.75f), 0, h));
    const Mask lines = canvas.shape([&](Pen& pen) {
        // The lower line starts 3.8 above the band's foot and is 1.2 thick, which leaves 2.6 below
        // it, close to the 2.5 above the upper line.
        pen.box(tail, 2.5f, w - 2 * tail, 1.2f).box(tail, h * 0.84f - 3.8f, w - 2 * tail, 1.2f).fill();
    });
    canvas.paint(lines, getMaterial("gold").light, 0.55f);
}

// What slides in from the top edge with a message. Option: color.
void drawBanner(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Color color = picture.color("color", palette::SEA);
    // The top stays at -4 whatever the inset, so no rim crosses the upper edge and the banner
    // seems to hang from beyond it. The foot lies at 0.82 of the height, with a point in the
    // middle.
    const auto form = [&](float inset) {
        return canvas.shape([&](Pen& pen) {
            pen.moveTo(inset * 2, -4).lineTo(w - inset * 2, -4).lineTo(w - h * 0.35f - inset, h * 0.82f - inset);
            pen.lineTo(w * 0.56f, h * 0.82f - inset).lineTo(w * 0.5f, h - 1 - inset * 1.4f);
            pen.lineTo(w * 0.44f, h * 0.82f - inset).lineTo(h * 0.35f + inset, h * 0.82f - inset).close().fill();
        });
    };
    canvas.paint(form(0), palette::INK);
    canvas.relief(form(1), getMaterial("gold"), 2);
    const Mask face = form(5);
    // One wider than the face and painted before it, this leaves a fine dark line between gold and
    // colour.
    canvas.paint(face.grown(1), palette::INK, 0.8f);
    canvas.paint(face, [&](float x, float y) {
        // Middle is 1 on the centre line and about 0.09 at the sides, since 1 - 0.5 / 0.55 = 0.09.
        // Further down it counts for less, down to half at the foot.
        const float middle = 1 - std::min(1.0f, std::abs(x - w / 2) / (w * 0.55f));
        return mix(shade(color, 0.45f), mix(color, palette::WHITE, 0.1f), middle * (1 - 0.5f * y / h));
    });
    canvas.innerShadow(face, 6, palette::INK.withAlpha(0.6f));
}

// The little triangle that joins a balloon to what it speaks about. Options: up, top (colour).
void drawPointer(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const bool isUp = picture.text("up") == "yes";
    const auto form = [&](float inset) {
        return canvas.shape([&](Pen& pen) {
            // The base lies 2 beyond the edge at any inset, so the rim stays open on the side that
            // meets the balloon. Only the tip and the flanks move inwards.
            const float base = isUp ? h + 2 : -2;
            const float tip = isUp ? inset * 1.5f : h - inset * 1.5f;
            pen.polygon({{inset * 1.3f, base}, {w - inset * 1.3f, base}, {w / 2, tip}}).fill();
        });
    };
    canvas.paint(form(0), palette::INK);
    canvas.relief(form(1), getMaterial("bronze"), 1);
    canvas.paint(form(3.5f), picture.color("top", palette::SLATE));
}

// The red capsule behind the number of news. Option: part.
void drawPill(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const std::string part = picture.text("part", "middle");
    // The caps are half ellipses; the middle runs on beyond both sides.
    const auto form = [&](float inset) {
        return canvas.shape([&](Pen& pen) {
            if (part == "middle") {
                // Reaching from -1 to w + 1 keeps the dark and white borders off the sides where
                // the caps join.
                pen.box(-1, inset, w + 2, h - 2 * inset).fill();
            } else {
                // The left cap is centred on its right edge, so half the ellipse falls outside and
                // the straight cut meets the middle. Any other word than left or middle gives the
                // right cap.
                pen.ellipse(part == "left" ? w : 0, h / 2, w - inset, h / 2 - inset).fill();
            }
        });
    };
    canvas.paint(form(0), rgb(0x2a0806));
    canvas.paint(form(1), palette::WHITE);
    // Insets of 0, 1 and 3 leave a dark border of 1 and a white one of 2 around the red.
    canvas.paint(form(3), vertical(rgb(0xf2523a), rgb(0xa81410), 0, h));
}

// The light that runs over a row while an answer is awaited. Option: part.
void drawCountBar(Canvas& canvas, const Picture& picture) {
    const std::string part = picture.text("part", "middle");
    Box box = wholeBox(canvas).inset(3);
    const float reach = 20;
    // Where another part joins, the box runs 20 further, which takes its rounded corners and the
    // margin of 3 out of sight. A middle part 100 wide goes from -17 to 117.
    if (part != "left") box.x -= reach, box.width += reach;
    if (part != "right") box.width += reach;
    canvas.paint(boxShape(canvas, box, 6), vertical(rgb(0xffd060, 0.38f), rgb(0xff9020, 0.2f), 0, canvas.height()));
}

// Waiting for an emblem: a shield-shaped hollow.
void drawEmptyEmblem(Canvas& canvas, const Picture&) {
    // The shorter side sets the size, so the shield fits pictures that are not square.
    const float side = std::min(canvas.width(), canvas.height());
    const GlyphPlace place{canvas.width() / 2, canvas.height() / 2, side};
    const Mask shape = glyphShape(canvas, "shield", place);
    canvas.outline(shape, 1, palette::INK);
    canvas.relief(shape, getMaterial("iron"), side * 0.05f);
    const Mask inner = shape.shrunk(side * 0.08f);
    canvas.paint(inner, vertical(rgb(0x1a1c24), rgb(0x33363f), 0, canvas.height()));
    canvas.innerShadow(inner, side * 0.08f, palette::INK.withAlpha(0.8f));
}

// A dot that counts pages. Option: color.
void drawDot(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::WHITE);
    const float middle = canvas.width() / 2;
    const Mask disc = canvas.shape([&](Pen& pen) { pen.circle(middle, canvas.height() / 2, middle * 0.62f).fill(); });
    canvas.outline(disc, 1.5f, palette::INK.withAlpha(0.7f));
    canvas.paint(disc, color);
}

// A small lamp that glows in its colour.
void drawLamp(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::FOREST);
    // Besides being the centre, x serves as half the width from which the radii are taken.
    const float x = canvas.width() / 2;
    const float y = canvas.height() / 2;
    const auto disc = [&](float r) { return canvas.shape([&](Pen& pen) { pen.circle(x, y, r).fill(); }); };
    canvas.glow(disc(x * 0.6f), x * 0.28f, color, 0.9f);
    canvas.paint(disc(x * 0.68f), palette::INK);
    // The bright centre sits a little up and to the left of the middle, which makes the flat disc
    // look round.
    canvas.paint(disc(x * 0.58f),
                 radial(mix(color, palette::WHITE, 0.75f), shade(color, 0.7f), x * 0.84f, y * 0.8f, x * 0.8f));
}

}  // namespace

// All the functions share one signature, so the empty emblem takes a picture too, although it
// reads no options; any option given to it shows up as unused.
Kinds plateKinds() {
    return {{"badge", drawBadge},       {"badgebar", drawBadgeBar},
            {"portrait", drawPortrait}, {"itemframe", drawItemFrame},
            {"ribbon", drawRibbon},     {"banner", drawBanner},
            {"pointer", drawPointer},   {"pill", drawPill},
            {"countbar", drawCountBar}, {"emptyemblem", drawEmptyEmblem},
            {"dot", drawDot},           {"lamp", drawLamp}};
}

}  // namespace artwork
