// Light and magic of battles: sheets of frames that the game lays over units and tiles.

#include <algorithm>
#include <cmath>
#include <numbers>

#include "BattleLights.h"
#include "Glyphs.h"
#include "Kinds.h"
#include "Ornaments.h"

namespace artwork {
namespace {

constexpr float TURN = 2 * std::numbers::pi_v<float>;

// The game cuts a sheet into as many columns as rows, but at least three when there are more than two frames.
void drawFrames(Canvas& canvas, int frames, const std::function<void(Canvas& cell, float time)>& draw) {
    const int columns = frames <= 2 ? frames : std::max(3, static_cast<int>(std::ceil(std::sqrt(frames))));
    drawCells(canvas, columns, (frames + columns - 1) / columns, [&](Canvas& cell, int index) {
        if (index < frames) draw(cell, static_cast<float>(index) / static_cast<float>(frames));
    });
}

// An effect made of light. Options: look (a name from BattleLights.cpp), color, frames, lift (0.5: by a
// quarter of the picture).
void drawBattleLight(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::EMBER);
    const float lift = picture.value("lift", 0);
    const Light look = findLight(picture.text("look"));
    drawFrames(canvas, static_cast<int>(picture.value("frames", 1)), [&](Canvas& cell, float time) {
        const float w = cell.width(), h = cell.height();
        cell.paint(cell.everything(), [&](float x, float y) {
            const float light = look({x / w * 2 - 1, y / h * 2 - 1 + lift, time, picture.seed});
            return mix(color, palette::WHITE, clamp01(light * 0.55f - 0.45f)).withAlpha(1 - std::exp(-1.6f * light));
        });
    });
}

// A sign over a unit that beats like a heart. Options: glyph, color, turn, frames.
void drawBattleSign(Canvas& canvas, const Picture& picture) {
    const Color color = picture.color("color", palette::GOLD);
    const std::string glyph = picture.text("glyph", "exclamation");
    const float turn = picture.value("turn", 0);
    drawFrames(canvas, static_cast<int>(picture.value("frames", 1)), [&](Canvas& cell, float time) {
        const float middle = cell.width() / 2;
        const float beat = std::pow(0.5f + 0.5f * std::cos(time * TURN), 3.0f);
        const GlyphPlace place{middle, middle, cell.width() * (0.6f + 0.14f * beat), turn};
        cell.glow(glyphShape(cell, glyph, place), middle * 0.2f, color, 0.6f + beat);
        drawGlyph(cell, glyph, place, makeMaterial(color, 0.6f));
    });
}

// An arrow on its way to the left.
void drawFlyingArrow(Canvas& canvas, const Picture&) {
    const float w = canvas.width(), middle = canvas.height() / 2;
    const auto part = [&](std::vector<Point> points) {
        return canvas.shape([&](Pen& pen) { pen.polygon(points).fill(); });
    };
    const Mask shaft = part({{w * 0.12f, middle - 1.6f},
                             {w * 0.94f, middle - 1.6f},
                             {w * 0.94f, middle + 1.6f},
                             {w * 0.12f, middle + 1.6f}});
    const Mask head = part({{2, middle}, {w * 0.2f, middle - 6}, {w * 0.16f, middle}, {w * 0.2f, middle + 6}});
    const Mask feathers = part({{w * 0.74f, middle},
                                {w * 0.82f, middle - 6},
                                {w - 2, middle - 6},
                                {w * 0.92f, middle},
                                {w - 2, middle + 6},
                                {w * 0.82f, middle + 6}});
    for (const Mask* mask : {&feathers, &shaft, &head}) canvas.outline(*mask, 1.4f, palette::INK);
    canvas.relief(feathers, getMaterial("#d8d0c0"), 1);
    canvas.relief(shaft, getMaterial("wood"), 1);
    canvas.relief(head, getMaterial("steel"), 2);
}

}  // namespace

Kinds battleEffectKinds() {
    return {{"battlelight", drawBattleLight}, {"battlesign", drawBattleSign}, {"flyingarrow", drawFlyingArrow}};
}

}  // namespace artwork
