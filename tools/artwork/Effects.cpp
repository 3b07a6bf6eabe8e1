// Light and magic. These pictures are added to or laid over others and turned, scaled and faded by the screens.

#include <cmath>
#include <numbers>

#include "Glyphs.h"
#include "Kinds.h"
#include "Noise.h"
#include "Ornaments.h"

namespace artwork {
namespace {

constexpr float TURN = 2 * std::numbers::pi_v<float>;

/// A glowing border with a clear middle. Options: color, inset (points), line (a bright rim).
void drawHalo(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::GOLD);
    const float inset = picture.value("inset", 5) * 2;
    const Box box = wholeBox(canvas).inset(inset);
    const float corner = 9;
    const Mask ring = boxShape(canvas, box.inset(-1.5f), corner + 1.5f) - boxShape(canvas, box.inset(2), corner - 2);
    // Blurring the ring alone keeps both sides soft.
    canvas.shine(ring.blurred(inset * 0.8f), color, 2.2f);
    canvas.shine(ring.blurred(inset * 0.3f), mix(color, palette::WHITE, 0.4f), 0.9f);
    if (picture.text("line", "no") == "yes") canvas.paint(ring, mix(color, palette::WHITE, 0.35f));
}

/// The shadow that a raised tab throws on what lies at its right.
void drawShadowEdge(Canvas& canvas, const Picture&) {
    const float w = canvas.width();
    canvas.paint(canvas.everything(),
                 [w](float x, float) { return palette::BLACK.withAlpha(0.6f * (x / w) * (x / w)); });
}

}  // namespace

Kinds effectKinds() {
    return {{"halo", drawHalo}, {"shadowedge", drawShadowEdge}};
}

}  // namespace artwork
