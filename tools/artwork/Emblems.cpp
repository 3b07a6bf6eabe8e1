// Guild emblems. The game tints their parts and lays them over each other, so they are white and grey.

#include <cmath>
#include <stdexcept>

#include "Glyphs.h"
#include "Kinds.h"
#include "Noise.h"
#include "Ornaments.h"

namespace artwork {
namespace {

// Draws the layers of an emblem: a patterned field, a rim and a sign in white and grey, and
// besides them a complete emblem in colour. Field, rims and the complete emblem get their outline
// from the same shield function, called with different amounts of shrinking; subtracting a
// narrower shield from a wider one gives a ring. Layers made separately therefore fit as long as
// they are given the same shape number and canvas size. The table at the end offers the drawing
// functions by name.
constexpr Material WHITE_CLOTH = {rgb(0x8c8c8c), rgb(0xe2e2e2), rgb(0xffffff), 0.05f};
// Red, green and blue are equal in both materials, so the tint alone decides the hue. The metal
// starts darker than the cloth, which gives the rim more contrast.
constexpr Material WHITE_METAL = {rgb(0x6e6e6e), rgb(0xd8d8d8), rgb(0xffffff), 0.7f};

// The outlines of the shields, in a square from -1 to 1; `shrink` pixels narrower all around.
Mask shieldShape(const Canvas& canvas, int number, float shrink = 0) {
    const float w = canvas.width(), h = canvas.height();
    return canvas.shape([&](Pen& pen) {
        // Puts 0, 0 in the middle and lets 1 reach the canvas edge less 2 pixels, which leaves
        // room for an outline. Shrinking is a scaling towards the middle: it is exact at the ends
        // of the axes, while slanted sides move in less, about 7 pixels for 10 on a square
        // diamond.
        pen.move(w / 2, h / 2).scale(w / 2 - 2 - shrink, h / 2 - 2 - shrink);
        switch (number) {
            case 1:
                pen.moveTo(-1, -1)
                    .lineTo(1, -1)
                    .lineTo(1, 0.1f)
                    .curveTo(1, 0.6f, 0.5f, 0.85f, 0, 1)
                    .curveTo(-0.5f, 0.85f, -1, 0.6f, -1, 0.1f);
                break;
            case 2:
                pen.circle(0, 0, 1);
                break;
            case 3:
                pen.polygon({{0, -1}, {0.92f, -0.55f}, {0.92f, 0.55f}, {0, 1}, {-0.92f, 0.55f}, {-0.92f, -0.55f}});
                break;
            // A banner with a notch: the lower edge rises from 1 at the sides to 0.62 in the
            // middle.
            case 4:
                pen.moveTo(-0.86f, -1).lineTo(0.86f, -1).lineTo(0.86f, 1).lineTo(0, 0.62f).lineTo(-0.86f, 1);
                break;
            case 5:
                pen.moveTo(0, -1)
                    .curveTo(0.4f, -0.75f, 0.7f, -0.72f, 0.96f, -0.8f)
                    .curveTo(1.04f, 0, 0.8f, 0.6f, 0, 1)
                    .curveTo(-0.8f, 0.6f, -1.04f, 0, -0.96f, -0.8f)
                    .curveTo(-0.7f, -0.72f, -0.4f, -0.75f, 0, -1);
                break;
            case 6:
                pen.polygon({{0, -1}, {1, 0}, {0, 1}, {-1, 0}});
                break;
            // An unknown number stops the drawing with an error instead of yielding an empty mask.
            default:
                throw std::invalid_argument("there is no shape " + std::to_string(number));
        }
        // The cases only lay down a path; closing and filling it is done here for all of them.
        pen.close().fill();
    });
}

// Where a pattern is dark; x and y run from -1 to 1.
bool isDark(int pattern, float x, float y) {
    // Rounds down before the cast, as a cast alone would send -0.5 and 0.5 to the same stripe.
    // Comparing with 0 also covers negative odd numbers, whose remainder is -1.
    const auto isOdd = [](float value) { return static_cast<int>(std::floor(value)) % 2 != 0; };
    switch (pattern) {
        case 1:
            return false;
        case 2:
            return x > 0;
        case 3:
            return y > 0;
        // Dark where the signs differ: the upper right and lower left quarters, as y grows
        // downwards.
        case 4:
            return (x > 0) != (y > 0);
        case 5:
            return std::abs(x - y) < 0.42f;
        // A chevron pointing up. Its middle line is at y = -0.1 in the centre and at 0.7 by the
        // sides, and the band reaches 0.26 above and below it.
        case 6:
            return std::abs(y - std::abs(x) * 0.8f + 0.1f) < 0.26f;
        // The sum runs from 0.5 to 5.5, so there are four whole stripes with half a stripe at
        // either side. Case 8 crosses the same stripes in both directions to make a chessboard.
        case 7:
            return isOdd((x + 1.2f) * 2.5f);
        case 8:
            return isOdd((x + 1.2f) * 2.5f) != isOdd((y + 1.2f) * 2.5f);
        default:
            throw std::invalid_argument("there is no pattern " + std::to_string(pattern));
    }
}

// The field of an emblem. Options: shape, pattern (its number in the name unless given).
void drawEmblemField(Canvas& canvas, const Picture& picture) {
    const int shape = static_cast<int>(picture.value("shape", 1));
    const int pattern = static_cast<int>(picture.value("pattern", static_cast<float>(picture.number)));
    // One pixel narrower than the outer edge of the frame, so the field ends beneath the rim and
    // doesn't look out around it.
    const Mask field = shieldShape(canvas, shape, 1);
    canvas.relief(field, WHITE_CLOTH, 5, 0.8f);
    Mask dark(canvas.getWidth(), canvas.getHeight());
    for (int y = 0; y < canvas.getHeight(); ++y) {
        for (int x = 0; x < canvas.getWidth(); ++x) {
            // Samples the middle of the pixel, which keeps the pattern symmetrical: on a width of
            // 100, the first and last pixels get -0.99 and 0.99.
            const float u = (static_cast<float>(x) + 0.5f) / canvas.width() * 2 - 1;
            const float v = (static_cast<float>(y) + 0.5f) / canvas.height() * 2 - 1;
            dark.at(x, y) = isDark(pattern, u, v) ? 1.0f : 0.0f;
        }
    }
    // The blur softens the hard steps between 0 and 1. Multiplying by the field afterwards cuts
    // the pattern to the shield; blurring last would carry it over the edge.
    canvas.paint(dark.blurred(0.7f) * field, palette::BLACK.withAlpha(0.5f));
    canvas.grain(field, 0.12f, 3, picture.seed);
}

// The rim of an emblem. Options: shape, frame (its number in the name unless given).
void drawEmblemFrame(Canvas& canvas, const Picture& picture) {
    const int shape = static_cast<int>(picture.value("shape", 1));
    const int style = static_cast<int>(picture.value("frame", static_cast<float>(picture.number)));
    const auto ring = [&](float outer, float inner) {
        return shieldShape(canvas, shape, outer) - shieldShape(canvas, shape, inner);
    };
    // Style 2 needs the wider rim to hold the groove drawn between 3.5 and 5 pixels.
    const Mask rim = ring(0, style == 2 ? 9.0f : 6.0f);
    canvas.outline(rim, 1.2f, palette::INK.withAlpha(0.8f));
    canvas.relief(rim, WHITE_METAL, style == 1 ? 2.5f : 1.5f);
    if (style == 2) canvas.paint(ring(3.5f, 5), palette::BLACK.withAlpha(0.55f));
    // A second, thin rim that starts 4 pixels inside the first.
    if (style == 3) canvas.relief(ring(10, 12.5f), WHITE_METAL, 1);
    if (style == 4) {
        // Rivets all around, wherever a ray from the middle meets the rim.
        const Mask middle = ring(2.5f, 4);
        const float w = canvas.width(), h = canvas.height();
        const Mask rivets = canvas.shape([&](Pen& pen) {
            for (int i = 0; i < 16; ++i) {
                // 0.3927 is a sixteenth of a full turn in radians, so the 16 rays go around once.
                const float angle = static_cast<float>(i) * 0.3927f;
                // Walks outwards from the middle, since the rim's distance differs with shape and
                // angle. The limit of 1.4 nearly reaches the corners at 1.41. On a picture 200
                // pixels wide a step is at most one pixel, less than the 1.5 of the band it looks
                // for.
                for (float r = 0; r < 1.4f; r += 0.01f) {
                    const float x = w / 2 * (1 + r * std::cos(angle)), y = h / 2 * (1 + r * std::sin(angle));
                    // The first point at least half covered by the band gets the rivet, and the
                    // break then ends this ray, so there is at most one per angle.
                    if (middle.nearest(static_cast<int>(x), static_cast<int>(y)) < 0.5f) continue;
                    pen.circle(x, y, 4).fill();
                    break;
                }
            }
        });
        canvas.outline(rivets, 1, palette::INK.withAlpha(0.7f));
        canvas.relief(rivets, WHITE_METAL, 2);
    }
}

// The sign in the middle of an emblem. Options: glyph, size (share of the picture).
void drawEmblemSign(Canvas& canvas, const Picture& picture) {
    // Taken from the shorter side, so the sign also fits a canvas that isn't square.
    const float size = std::min(canvas.width(), canvas.height()) * picture.value("size", 0.92f);
    const GlyphPlace place{canvas.width() / 2, canvas.height() / 2, size};
    drawGlyph(canvas, picture.text("glyph"), place, WHITE_METAL);
}

// A whole emblem in its own colours. Options: shape, color, rim (material), glyph, ink (the sign's material).
void drawGrandEmblem(Canvas& canvas, const Picture& picture) {
    const int shape = static_cast<int>(picture.value("shape", 1));
    // The field is shrunk by 3 pixels and the rim covers 0 to 7, so they overlap and no gap can
    // open between them.
    const Mask field = shieldShape(canvas, shape, 3);
    canvas.relief(field, picture.material("color", "#8a2430"), 5);
    canvas.gloss(field, 0.2f);
    const Mask rim = shieldShape(canvas, shape) - shieldShape(canvas, shape, 7);
    canvas.outline(rim, 1.2f, palette::INK);
    canvas.relief(rim, picture.material("rim", "gold"), 2);
    const float size = canvas.width() * 0.58f;
    const GlyphPlace place{canvas.width() / 2, canvas.height() * 0.49f, size};
    // The glow comes before the sign and uses the same glyph and place, so it lies behind the sign
    // as a border of light.
    canvas.glow(glyphShape(canvas, picture.text("glyph", "crown"), place), 4, palette::GOLD, 0.5f);
    drawGlyph(canvas, picture.text("glyph", "crown"), place, picture.material("ink", "gold"));
}

}  // namespace

// Makes the four functions above available by name; a new one has to be entered here to be found.
Kinds emblemKinds() {
    return {{"emblemfield", drawEmblemField},
            {"emblemframe", drawEmblemFrame},
            {"emblemsign", drawEmblemSign},
            {"grandemblem", drawGrandEmblem}};
}

}  // namespace artwork
