// Names and words that are pictures: the game's logo, the maker's, and the shouts of success and failure.

#include <cmath>

#include "Fonts.h"
#include "Glyphs.h"
#include "Kinds.h"
#include "Ornaments.h"

namespace artwork {
namespace {

// A word as a title. Options: text, material, size (points), glow, only (the one letter to show, from 1).
void drawWord(Canvas& canvas, const Picture& picture) {
    const std::string text = picture.words("text");
    // The option is doubled here. Without it the size is 0.7 of the canvas's height: 70 on a
    // canvas 100 high.
    const float size = picture.value("size", canvas.height() * 0.35f) * 2;
    const float spacing = size * 0.06f;
    const float x = canvas.width() / 2;
    const float y = canvas.height() / 2;
    Mask word = wordShape(canvas, text, size, x, y, spacing);
    if (picture.has("only")) {
        // Must lie between 1 and the text's length. With 0, `letter - 1` wraps round to the
        // largest size_t and substr throws std::out_of_range.
        const auto letter = static_cast<size_t>(picture.value("only", 1));
        const float start = x - measureText(text, DISPLAY_FONT, size, spacing) / 2;
        // For the third letter this adds the width of the first two and one more gap to the word's
        // left edge. The first letter has no gap before it.
        const float left =
            start + measureText(text.substr(0, letter - 1), DISPLAY_FONT, size, spacing) + (letter > 1 ? spacing : 0);
        const float width = measureText(text.substr(letter - 1, 1), DISPLAY_FONT, size);
        // Masking the full word, instead of laying out one letter, keeps the letter at its place
        // in the word, so pictures of single letters line up with each other.
        word = word *
               canvas.shape([&](Pen& pen) { pen.box(left - spacing / 2, 0, width + spacing, canvas.height()).fill(); });
    }
    // Has to come before the letters are painted, to lie beneath them.
    if (picture.has("glow")) canvas.glow(word, size * 0.16f, picture.color("glow", palette::GOLD), 1.2f);
    if (picture.text("flat", "no") == "yes") {
        canvas.paint(word, picture.color("color", palette::WHITE));
    } else {
        castWord(canvas, word, picture.material("material", "gold"), size);
    }
}

// Light that runs over a word drawn elsewhere, frame by frame. Options: text, size (points), frames.
void drawWordSweep(Canvas& canvas, const Picture& picture) {
    const int frames = static_cast<int>(picture.value("frames", 5));
    const float size = picture.value("size", 20) * 2;
    drawCells(canvas, frames, 1, [&](Canvas& cell, int index) {
        const Mask word =
            wordShape(cell, picture.words("text"), size, cell.width() / 2, cell.height() / 2, size * 0.06f);
        // The middle of this frame's share of the width: with 5 frames 0.1, 0.3, 0.5, 0.7 and 0.9
        // of it.
        const float position = cell.width() * (static_cast<float>(index) + 0.5f) / static_cast<float>(frames);
        cell.shine(word, [&](float x, float y) {
            // The term with y slants the band, so that it lies further left lower down. At 9% of
            // the width from its middle `away` is 1 and the alpha 2.2 / e, about 0.81.
            const float away = (x + (y - cell.height() / 2) * 0.6f - position) / (cell.width() * 0.09f);
            return palette::WHITE.withAlpha(2.2f * std::exp(-away * away));
        });
    });
}

// The game's name over a sword, between wings.
void drawGameLogo(Canvas& canvas, const Picture&) {
    const float w = canvas.width();
    const float h = canvas.height();
    const float x = w / 2;
    const float y = h / 2;
    constexpr int FEATHERS = 7;
    // Counts down so that the longest, highest feather is painted last and overlaps the others. At
    // 6 the tip is 0.26w out and 0.28h below the middle, at 0 it is 0.48w out and 0.36h above.
    for (int i = FEATHERS - 1; i >= 0; --i) {
        const float t = static_cast<float>(i) / (FEATHERS - 1);
        const float reach = w * (0.48f - 0.22f * t);
        const float lift = h * (-0.36f + 0.64f * t);
        const float root = h * (-0.14f + 0.36f * t);
        const Mask pair = canvas.shape([&](Pen& pen) {
            pen.move(x, y);
            for (int side = 0; side < 2; ++side) {
                pen.moveTo(w * 0.1f, root - h * 0.05f)
                    .curveTo(w * 0.2f, lift - h * 0.13f, reach * 0.8f, lift - h * 0.1f, reach, lift);
                pen.curveTo(reach * 0.8f, lift + h * 0.05f, w * 0.22f, lift + h * 0.14f, w * 0.1f, root + h * 0.1f)
                    .close()
                    .fill();
                // Mirrors about the origin, which `move` has put in the centre, so the second pass
                // draws the same feather on the other side.
                pen.scale(-1, 1);
            }
        });
        canvas.outline(pair, std::max(1.0f, h / 70), palette::INK);
        canvas.relief(pair, getMaterial(i % 2 == 0 ? "bronze" : "copper"), std::max(1.0f, h / 45), 1.3f);
    }
    // Painted after the wings and before the letters, to lie between them.
    drawGlyph(canvas, "sword", {x, y, h * 1.02f, 180});
    const float size = h * 0.82f;
    const Mask word = wordShape(canvas, "RVK", size, x, y, size * 0.04f);
    canvas.glow(word, size * 0.1f, palette::EMBER, 0.5f);
    castWord(canvas, word, getMaterial("gold"), size);
    // Fire from below and a sky that the upper half mirrors.
    canvas.paint(word, vertical(palette::WHITE.withAlpha(0.25f), palette::WHITE.withAlpha(0), y - size * 0.36f, y));
    canvas.shine(word, vertical(rgb(0xff3a10, 0), rgb(0xff3a10, 0.55f), y, y + size * 0.4f));
}

// A wide glow to lay behind the game's name.
void drawLogoGlow(Canvas& canvas, const Picture&) {
    const float w = canvas.width();
    const float h = canvas.height();
    canvas.paint(canvas.everything(), [&](float x, float y) {
        // Measured in shares of each side: 0 in the middle, 1 where an edge is nearest, 1.41 in
        // the corners. The glow is thus an ellipse that fits any canvas.
        const float distance = std::hypot((x / w - 0.5f) * 2, (y / h - 0.5f) * 2);
        const float strength = smoothstep(1, 0.1f, distance);
        // The square lets the colour darken sooner than the alpha fades: at strength 0.5 the mix
        // is 0.25 and the alpha 0.425.
        return mix(rgb(0x0c0610), rgb(0x7a2410), strength * strength).withAlpha(strength * 0.85f);
    });
}

// The maker's name under its sign. Options: ink (dark on light grounds), sign (no to leave it out).
void drawMakerLogo(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Color ink = picture.color("ink", rgb(0xf0f0f4));
    const bool hasSign = picture.text("sign", "yes") == "yes";
    const float size = hasSign ? h * 0.26f : h * 0.64f;
    if (hasSign) {
        // Two blades that meet in a V.
        const Mask blades = canvas.shape([&](Pen& pen) {
            const float top = h * 0.06f;
            const float foot = h * 0.6f;
            // Everything here follows from the height alone. With h = 100 the blades start 30 to
            // either side of the middle and end 1.2 from it, which leaves a slit of 2.4 between
            // them.
            const float half = h * 0.3f;
            pen.polygon({{w / 2 - half, top},
                         {w / 2 - half * 0.52f, top},
                         {w / 2 - half * 0.04f, foot * 0.84f},
                         {w / 2 - half * 0.04f, foot}})
                .fill();
            pen.polygon({{w / 2 + half, top},
                         {w / 2 + half * 0.52f, top},
                         {w / 2 + half * 0.04f, foot * 0.84f},
                         {w / 2 + half * 0.04f, foot}})
                .fill();
        });
        canvas.relief(blades, getMaterial("ruby"), 3);
    }
    const float y = hasSign ? h * 0.8f : h / 2;
    canvas.paint(wordShape(canvas, "Vandrell Games", size, w / 2, y, size * 0.05f), ink);
}

}  // namespace

// The drawing functions are local to this file, so this table is the only way to reach them; a new
// one needs an entry here.
Kinds letteringKinds() {
    return {{"word", drawWord},
            {"wordsweep", drawWordSweep},
            {"gamelogo", drawGameLogo},
            {"logoglow", drawLogoGlow},
            {"makerlogo", drawMakerLogo}};
}

}  // namespace artwork
