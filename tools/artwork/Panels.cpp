// Windows, boxes, rows and gauges: what texts and pictures stand on. Most are stretched as nine-patches, so whatever
// has a form stays in the outer thirds.

#include "Kinds.h"
#include "Noise.h"
#include "Ornaments.h"

namespace artwork {
namespace {

// A window of dark metal with a gold line and forged corners. Options: top, bottom, trim, bracket (points).
void drawWindow(Canvas& canvas, const Picture& picture) {
    const Box box = wholeBox(canvas);
    const float cut = 12;
    const Color top = picture.color("top", rgb(0x323646));
    const Color bottom = picture.color("bottom", rgb(0x1a1c26));
    const Material trim = picture.material("trim", "bronze");
    canvas.paint(boxShape(canvas, box, cut, Corner::CUT), palette::INK);
    drawFrame(canvas, box.inset(1), 9, cut, getMaterial("iron"), Corner::CUT);
    drawHollow(canvas, box.inset(9), cut - 4, vertical(top, bottom, 9, canvas.height() - 9), 12, Corner::CUT);
    drawFrame(canvas, box.inset(9), 3, cut - 4, trim, Corner::CUT);
    const float bracket = picture.value("bracket", 17) * 2;
    if (bracket > 0) drawBrackets(canvas, box, bracket, trim);
}

// Only the border, to lie over a list or a picture. Options: material, thickness, corner (points), rivets, hollow.
void drawBorder(Canvas& canvas, const Picture& picture) {
    const float thickness = picture.value("thickness", 2) * 2;
    const float corner = picture.value("corner", 4) * 2;
    const Box box = wholeBox(canvas);
    const Box inner = box.inset(thickness);
    const Mask opening = boxShape(canvas, inner, std::max(corner - thickness, 0.0f));
    // What slides below seems to lie deeper.
    if (picture.text("hollow", "yes") == "yes")
        canvas.paint(opening * opening.inverted().blurred(7), palette::INK, 0.75f);
    canvas.paint(boxShape(canvas, box, corner) - boxShape(canvas, box.inset(thickness), corner - thickness),
                 palette::INK);
    drawFrame(canvas, box.inset(0.5f), thickness - 1, corner, picture.material("material", "iron"));
    if (picture.has("rivets")) drawRivets(canvas, box, thickness + 1, 4, picture.material("rivets", "gold"));
}

// A sunken surface. Options: top, bottom, corner, rim (material), depth.
void drawBox(Canvas& canvas, const Picture& picture) {
    const float corner = picture.value("corner", 3) * 2;
    const Box box = wholeBox(canvas);
    const Color top = picture.color("top", rgb(0x14151d));
    const Color bottom = picture.color("bottom", rgb(0x20222d));
    const float depth = picture.value("depth", 3) * 2;
    if (picture.has("rim")) {
        drawFrame(canvas, box, 3, corner, picture.material("rim", "iron"));
        drawHollow(canvas, box.inset(2.5f), std::max(corner - 2.5f, 0.0f), vertical(top, bottom, 0, canvas.height()),
                   depth);
    } else {
        drawHollow(canvas, box, corner, vertical(top, bottom, 0, canvas.height()), depth);
    }
}

// A raised slab: rows of lists, cards, plates. Options: top, bottom, corner, edge, notch.
void drawSlab(Canvas& canvas, const Picture& picture) {
    const float corner = picture.value("corner", 3) * 2;
    const Box box = wholeBox(canvas);
    const Color top = picture.color("top", rgb(0x454a5c));
    const Color bottom = picture.color("bottom", rgb(0x2b2e3b));
    canvas.paint(boxShape(canvas, box, corner), palette::INK);
    const Mask face = boxShape(canvas, box.inset(1), std::max(corner - 1, 0.0f));
    canvas.paint(face, vertical(top, bottom, 0, canvas.height()));
    // A lit upper edge and a dark lower one give it thickness.
    canvas.paint(face - face.moved(0, 2), palette::WHITE.withAlpha(0.22f));
    canvas.paint(face - face.moved(0, -2), palette::BLACK.withAlpha(0.35f));
    if (picture.has("edge")) drawFrame(canvas, box.inset(1), 3, corner, picture.material("edge", "bronze"));
    if (picture.has("glow")) {
        const Color glow = picture.color("glow", palette::GOLD);
        canvas.shine(face * face.inverted().blurred(10), glow, 1.1f);
    }
}

// The plate that carries a window's title. Options: material, top, bottom, text and textsize (points) for a fixed
// title.
void drawTitlePlate(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const auto plate = [&](float inset) {
        return canvas.shape([&](Pen& pen) {
            const float side = h * 0.42f;
            pen.moveTo(inset * 2, h * 0.46f).lineTo(side + inset, inset + h * 0.12f);
            pen.lineTo(w * 0.36f, inset + h * 0.12f)
                .curveTo(w * 0.42f, inset, w * 0.58f, inset, w * 0.64f, inset + h * 0.12f);
            pen.lineTo(w - side - inset, inset + h * 0.12f).lineTo(w - inset * 2, h * 0.46f);
            pen.lineTo(w - side - inset, h * 0.86f - inset).lineTo(w * 0.58f, h * 0.86f - inset);
            pen.lineTo(w * 0.5f, h - inset * 1.6f).lineTo(w * 0.42f, h * 0.86f - inset);
            pen.lineTo(side + inset, h * 0.86f - inset).close().fill();
        });
    };
    const Material metal = picture.material("material", "gold");
    const Mask whole = plate(1.5f);
    canvas.paint(whole.grown(1.5f), palette::INK, 0.9f);
    canvas.relief(whole, metal, 2.4f);
    const Mask face = plate(6.5f);
    canvas.paint(face.grown(1), palette::INK, 0.8f);
    canvas.paint(face, vertical(picture.color("top", rgb(0x7e231f)), picture.color("bottom", rgb(0x33100f)), h * 0.1f,
                                h * 0.9f));
    canvas.innerShadow(face, 5, palette::INK.withAlpha(0.7f), 0, 2);
    const Mask gems = canvas.shape([&](Pen& pen) {
        for (const float x : {h * 0.36f, w - h * 0.36f}) pen.star(x, h * 0.47f, 7, 5, 2);
        pen.fill();
    });
    canvas.relief(gems, metal, 2);
    if (picture.has("text")) {
        const float size = picture.value("textsize", 16) * 2;
        castWord(canvas, wordShape(canvas, picture.words("text"), size, w / 2, h * 0.48f, size * 0.08f), metal, size);
    }
}

// Old paper for longer texts in dark ink. Options: top, bottom, edge (yes by default).
void drawParchment(Canvas& canvas, const Picture& picture) {
    const Box box = wholeBox(canvas);
    const float corner = picture.value("corner", 3) * 2;
    const Mask shape = boxShape(canvas, box.inset(1), corner);
    canvas.paint(boxShape(canvas, box, corner), rgb(0x3b2a14));
    canvas.paint(shape, vertical(picture.color("top", rgb(0xeee2c2)), picture.color("bottom", rgb(0xcdbb91)), 0,
                                 canvas.height()));
    canvas.innerShadow(shape, 9, rgb(0x6b4a1e, 0.75f));
}

// A speech bubble. Options: part (whole, up or down with a pointer; left, middle, right, arrow as single pieces), top,
// bottom, line, corner.
void drawBubble(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const std::string part = picture.text("part", "whole");
    const float corner = picture.value("corner", 5) * 2;
    const bool isOpenLeft = part == "right" || part == "middle";
    const bool isOpenRight = part == "left" || part == "middle";
    const float pointer = part == "up" || part == "down" ? std::min(h * 0.22f, 12.0f) : 0;
    const auto body = [&](float inset) {
        return canvas.shape([&](Pen& pen) {
            if (part == "arrow") {
                pen.polygon({{inset * 1.4f, -2}, {w - inset * 1.4f, -2}, {w / 2, h - inset * 1.6f}}).fill();
                return;
            }
            const float left = isOpenLeft ? -corner * 3 : inset;
            const float right = isOpenRight ? w + corner * 3 : w - inset;
            const float top = inset + (part == "up" ? pointer : 0);
            const float bottom = h - inset - (part == "down" ? pointer : 0);
            pen.box(left, top, right - left, bottom - top, corner - inset).fill();
            const float side = pointer - inset * 0.6f;
            if (part == "up")
                pen.polygon({{w / 2 - side, top + 1}, {w / 2 + side, top + 1}, {w / 2, inset * 1.4f}}).fill();
            if (part == "down") {
                pen.polygon({{w / 2 - side, bottom - 1}, {w / 2 + side, bottom - 1}, {w / 2, h - inset * 1.4f}}).fill();
            }
        });
    };
    canvas.paint(body(0), palette::INK);
    canvas.paint(body(1), picture.color("line", rgb(0x9a7a46)));
    canvas.paint(body(3), vertical(picture.color("top", rgb(0x3a3e4e)), picture.color("bottom", rgb(0x20222c)), 0, h));
}

// The filling of a gauge. Options: color; plain for an even surface.
void drawBar(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::BLOOD);
    const Box box = wholeBox(canvas);
    const float corner = picture.value("corner", 1.5f) * 2;
    const Mask shape = boxShape(canvas, box, corner);
    const float h = canvas.height();
    canvas.paint(shape, vertical(mix(color, {1, 1, 1, 1}, 0.25f), shade(color, 0.62f), 0, h));
    canvas.paint(shape * canvas.shape([&](Pen& pen) { pen.box(0, h * 0.12f, canvas.width(), h * 0.3f).fill(); }),
                 palette::WHITE.withAlpha(0.3f));
    canvas.paint(shape - boxShape(canvas, box.inset(1), corner), palette::BLACK.withAlpha(0.3f));
}

// One even colour; programs tint and stretch it. Option: color, corner.
void drawPlain(Canvas& canvas, const Picture& picture) {
    canvas.paint(boxShape(canvas, wholeBox(canvas), picture.value("corner", 0) * 2),
                 picture.color("color", {1, 1, 1, 1}));
}

}  // namespace

Kinds panelKinds() {
    return {{"window", drawWindow},
            {"border", drawBorder},
            {"box", drawBox},
            {"slab", drawSlab},
            {"titleplate", drawTitlePlate},
            {"parchment", drawParchment},
            {"bubble", drawBubble},
            {"bar", drawBar},
            {"plain", drawPlain}};
}

}  // namespace artwork
