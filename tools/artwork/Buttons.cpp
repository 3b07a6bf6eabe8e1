// Everything that wants to be pressed.

#include "Glyphs.h"
#include "Kinds.h"
#include "Ornaments.h"

namespace artwork {
namespace {

// Glyph and text are both optional, and text is drawn over the glyph when both are given. The
// glyph takes 0.62 of the given size unless scale says otherwise: a size of 50 makes it 31 pixels.
void addFace(Canvas& canvas, const Picture& picture, float x, float y, float size) {
    if (picture.has("glyph")) {
        const GlyphPlace place{x, y, size * picture.value("scale", 0.62f), picture.value("turn", 0)};
        if (picture.has("ink")) {
            drawGlyph(canvas, picture.text("glyph"), place, picture.material("ink", "white"));
        } else {
            drawGlyph(canvas, picture.text("glyph"), place);
        }
    }
    if (picture.has("text")) {
        const Mask letters = canvas.shape([&](Pen& pen) {
            // Text sizes count double pixels, as corners do in the button functions: the default 9
            // gives letters 18 pixels high.
            pen.text(picture.words("text"), DISPLAY_FONT, picture.value("textsize", 9) * 2, x, y, 1);
            pen.fill();
        });
        // The outline also fills the inside of the letters, so it has to be painted before them.
        canvas.outline(letters, 1.5f, palette::INK.withAlpha(0.8f));
        canvas.paint(letters, vertical(rgb(0xffffff), rgb(0xd9cba8), y - 10, y + 10));
    }
}

// A polished push button in a metal rim. Options: color, rim, corner, pressed, glyph (ink, scale, turn), text.
void drawButton(Canvas& canvas, const Picture& picture) {
    const float h = canvas.height();
    // Each nested shape gets a smaller radius so that the curves run roughly parallel: the default
    // gives 8 for the box, 7 for the frame, 4 for the face and 3 for the highlight.
    const float corner = picture.value("corner", 4) * 2;
    const Box box = wholeBox(canvas);
    const bool isPressed = picture.has("pressed") && picture.text("pressed") == "yes";
    const Color color = shade(picture.color("color", rgb(0x4a5068)), isPressed ? 0.7f : 1);
    // The frame starts one pixel further in, so a thin dark line of this stays visible around it.
    canvas.paint(boxShape(canvas, box, corner), palette::INK);
    drawFrame(canvas, box.inset(1), 4, corner - 1, picture.material("rim", "bronze"));
    const Box inner = box.inset(4.5f);
    const Mask face = boxShape(canvas, inner, corner - 4);
    // Slightly larger than the face, which covers its middle next; what remains is a dark seam
    // between rim and face.
    canvas.paint(face.grown(0.7f), palette::INK, 0.8f);
    const float bottom = inner.y + inner.height;
    canvas.paint(face, vertical(shade(color, 1.25f), shade(color, 0.5f), inner.y, bottom));
    if (isPressed) {
        // Moved down by 3 pixels, the shadow gathers under the upper edge, so the face seems to
        // lie deeper than the rim.
        canvas.innerShadow(face, 6, palette::INK.withAlpha(0.9f), 0, 3);
    } else {
        const Mask upper =
            boxShape(canvas, {inner.x + 1, inner.y + 1, inner.width - 2, inner.height * 0.46f}, corner - 5);
        canvas.paint(upper, vertical(palette::WHITE.withAlpha(0.2f), palette::WHITE.withAlpha(0.05f), inner.y, h / 2));
        // Subtracting the face moved down by one pixel leaves a thin line of light along its upper
        // edge.
        canvas.paint(face - face.moved(0, 1), palette::WHITE.withAlpha(0.4f));
        // Light that the rim throws back from below.
        canvas.shine(face,
                     vertical(shade(color, 1.6f).withAlpha(0), shade(color, 1.6f).withAlpha(0.45f), h * 0.6f, bottom));
    }
    // Sized by the shorter side, so a glyph on a wide button does not outgrow its height.
    addFace(canvas, picture, canvas.width() / 2, h / 2, std::min(canvas.width(), h));
}

// A round medal with a picture. Options as for a button.
void drawRoundButton(Canvas& canvas, const Picture& picture) {
    const float x = canvas.width() / 2;
    const float y = canvas.height() / 2;
    const float radius = std::min(x, y);
    const Color color = picture.color("color", rgb(0x3c4258));
    const auto disc = [&](float r) { return canvas.shape([&](Pen& pen) { pen.circle(x, y, r).fill(); }); };
    canvas.paint(disc(radius), palette::INK);
    // The rim grows with the medal but keeps at least 3 pixels: a radius of 50 gives 8, a radius
    // of 10 would give 1.6 and gets 3.
    const float rim = std::max(3.0f, radius * 0.16f);
    // The difference of two discs is a ring, which the relief then rounds on both its inner and
    // its outer edge.
    canvas.relief(disc(radius - 1) - disc(radius - 1 - rim), picture.material("rim", "gold"), rim * 0.45f);
    const Mask face = disc(radius - rim - 1);
    canvas.paint(face,
                 radial(mix(color, {1, 1, 1, 1}, 0.22f), shade(color, 0.35f), x, y - radius * 0.35f, radius * 1.3f));
    canvas.innerShadow(face, radius * 0.14f, palette::INK.withAlpha(0.8f), 0, 2);
    // Multiplying by the face keeps the ellipse off the rim.
    const Mask shineArea = face * canvas.shape([&](Pen& pen) {
        pen.ellipse(x, y - radius * 0.48f, radius * 0.62f, radius * 0.34f).fill();
    });
    // Drawn before the shine, so the picture seems to lie under glass; on the square button the
    // highlights lie below it instead.
    addFace(canvas, picture, x, y, radius * 2 - rim * 2);
    canvas.paint(shineArea, vertical({1, 1, 1, 0.34f}, {1, 1, 1, 0.04f}, y - radius * 0.8f, y - radius * 0.14f));
}

// A box to tick. Option: tick (yes, no, or dim for a tick that does not count).
void drawCheckBox(Canvas& canvas, const Picture& picture) {
    const Box box = wholeBox(canvas);
    const float side = std::min(box.width, box.height);
    // The largest square that fits, centred, with a margin for the rest: a side of 50 leaves 6
    // pixels on each edge and a square of 38.
    const Box square = Box{(box.width - side) / 2, (box.height - side) / 2, side, side}.inset(side * 0.12f);
    canvas.paint(boxShape(canvas, square, 5), palette::INK);
    drawFrame(canvas, square.inset(1), 4, 5, getMaterial("bronze"));
    drawHollow(canvas, square.inset(4.5f), 2,
               vertical(rgb(0x14151d), rgb(0x2a2d3a), square.y, square.y + square.height), 5);
    const std::string tick = picture.text("tick", "no");
    // Any value but "no" draws a tick; "dim" makes it stone and every other value topaz.
    if (tick != "no") {
        drawGlyph(canvas, "check", {box.width / 2 + side * 0.04f, box.height / 2 - side * 0.05f, side * 0.74f},
                  getMaterial(tick == "dim" ? "stone" : "topaz"));
    }
}

// Flat buttons of the account pages. Options: color, glyph, text.
void drawFlatButton(Canvas& canvas, const Picture& picture) {
    const float corner = picture.value("corner", 3) * 2;
    const Box box = wholeBox(canvas);
    const Color color = picture.color("color", palette::SEA);
    // Three pixels shorter than the box, so the darker shape painted first shows below it as the
    // button's thickness. The contents sit one pixel higher to match.
    const Mask face = boxShape(canvas, {0, 0, box.width, box.height - 3}, corner);
    canvas.paint(boxShape(canvas, box, corner), shade(color, 0.5f));
    canvas.paint(face, vertical(mix(color, {1, 1, 1, 1}, 0.12f), shade(color, 0.88f), 0, box.height));
    canvas.paint(face - face.moved(0, 1), palette::WHITE.withAlpha(0.35f));
    // With both, the glyph stands at the left and the text is centred in what remains: on a button
    // of 200 by 40 the glyph's middle is at 22.4 and the text's at 120. Ink, scale and turn have
    // an effect only in the other branch, through addFace.
    const bool hasBoth = picture.has("glyph") && picture.has("text");
    if (hasBoth) {
        drawGlyph(canvas, picture.text("glyph"), {box.height * 0.56f, box.height / 2 - 1, box.height * 0.58f},
                  getMaterial("white"));
        const Mask letters = canvas.shape([&](Pen& pen) {
            pen.text(picture.words("text"), "NanumBarunGothicBold.ttf", picture.value("textsize", 8) * 2,
                     box.height * 0.5f + box.width / 2, box.height / 2 - 1);
            pen.fill();
        });
        canvas.paint(letters, rgb(0xffffff));
    } else {
        addFace(canvas, picture, box.width / 2, box.height / 2 - 1, std::min(box.width, box.height));
    }
}

}  // namespace

// The drawing functions are local, so this table is how the rest of the program reaches them. A
// new one has to be entered here under its name.
Kinds buttonKinds() {
    return {{"button", drawButton}, {"round", drawRoundButton}, {"checkbox", drawCheckBox}, {"flat", drawFlatButton}};
}

}  // namespace artwork
