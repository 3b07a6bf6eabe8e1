#include "Glyphs.h"
#include "Kinds.h"
#include "Noise.h"
#include "Ornaments.h"

namespace artwork {
namespace {

/// A glyph alone. Options: glyph, ink (one material for all), scale, turn, glow.
void drawIcon(Canvas& canvas, const Picture& picture) {
    const float side = std::min(canvas.width(), canvas.height());
    const GlyphPlace place{canvas.width() / 2, canvas.height() / 2, side * picture.value("scale", 0.92f),
                           picture.value("turn", 0)};
    const std::string glyph = picture.text("glyph");
    if (picture.has("glow"))
        canvas.glow(glyphShape(canvas, glyph, place), side * 0.09f, picture.color("glow", palette::GOLD), 1.3f);
    if (picture.has("ink")) {
        drawGlyph(canvas, glyph, place, picture.material("ink", "white"));
    } else {
        drawGlyph(canvas, glyph, place);
    }
}

}  // namespace

Kinds iconKinds() {
    return {{"icon", drawIcon}};
}
Kinds effectKinds() {
    return {};
}
Kinds sceneryKinds() {
    return {};
}

}  // namespace artwork
