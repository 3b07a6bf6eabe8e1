// What moves around the village: the sky, the lights in its trees, and the glow of news.

#include <cmath>

#include "Kinds.h"
#include "Landscape.h"
#include "Noise.h"

namespace artwork {
namespace {

// What glows around a building when it has something new. Option: color.
void drawAura(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Color color = picture.color("color", palette::GOLD);
    canvas.shine(canvas.everything(), [&](float x, float y) {
        const float dx = (x / w - 0.5f) * 2.1f;
        const float dy = (y / h - 0.55f) * 2.1f;
        const float distance = std::hypot(dx, dy);
        const float rays = 0.6f + 0.4f * std::cos(std::atan2(dy, dx) * 14);
        return color.withAlpha(1.1f * rays * std::exp(-distance * distance * 2.2f) * smoothstep(1, 0.75f, distance));
    });
}

// Fireflies in one tree.
void drawTreeLights(Canvas& canvas, const Picture& picture) {
    Random random(picture.seed);
    const Mask sparks = canvas.shape([&](Pen& pen) {
        for (int i = 0; i < 5; ++i) {
            pen.circle(canvas.width() * random.between(0.2f, 0.8f), canvas.height() * random.between(0.2f, 0.8f),
                       random.between(0.9f, 2))
                .fill();
        }
    });
    canvas.shine(sparks.blurred(3), picture.color("color", rgb(0xffe080)), 3);
    canvas.paint(sparks, rgb(0xfffbe0));
}

// The sky around and below the island.
void drawCloudSea(Canvas& canvas, const Picture& picture) {
    const float h = canvas.height();
    const Mood mood = {rgb(0x1f4a8a), rgb(0xb8d4e8), rgb(0xfff6e0), rgb(0x20304a)};
    drawSky(canvas, mood, h * 1.15f, picture.seed, 0.9f);
    for (int i = 0; i < 4; ++i)
        drawFog(canvas, mood, h * (0.55f + 0.15f * static_cast<float>(i)), h * 0.12f, 0.6f,
                picture.seed + static_cast<uint32_t>(i));
    drawVignette(canvas, 0.35f);
}

void drawDriftingCloud(Canvas& canvas, const Picture& picture) {
    drawCloud(canvas, rgb(0xffffff), rgb(0xa8bcd8), 0.85f, picture.seed);
}

}  // namespace

Kinds villageKinds() {
    return {
        {"aura", drawAura}, {"treelights", drawTreeLights}, {"cloudsea", drawCloudSea}, {"cloud", drawDriftingCloud}};
}

}  // namespace artwork
