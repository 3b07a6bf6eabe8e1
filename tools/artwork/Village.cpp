// What moves around the village: the sky, the lights in its trees, and the glow of news.

#include <algorithm>
#include <cmath>
#include <vector>

#include "Kinds.h"
#include "Models.h"
#include "Noise.h"

namespace artwork {
namespace {

// Light and sparks around a building that has something new. Option: color.
void drawAura(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    const Color color = picture.color("color", palette::GOLD);
    canvas.shine(canvas.everything(), [&](float x, float y) {
        const float dx = (x / w - 0.5f) * 2;
        // Both axes run from -1 to 1, so a distance of 1 touches the middle of each side of the
        // picture.
        const float dy = (y / h - 0.5f) * 2;
        const float distance = std::hypot(dx, dy);
        // Twelve rays around the centre, whose strength swings between 0.5 and 1.
        const float rays = 0.75f + 0.25f * std::cos(std::atan2(dy, dx) * 12);
        // The building itself stays clear.
        const float ring = smoothstep(0.42f, 0.78f, distance) * smoothstep(1, 0.72f, distance);
        // The ring is 0 within 0.42 of the centre and again from 1 on, so the light fades out
        // before it meets the picture's sides.
        return color.withAlpha(0.7f * rays * ring);
    });
    Random random(picture.seed);
    const Mask sparks = canvas.shape([&](Pen& pen) {
        for (int i = 0; i < 14; ++i) {
            // In a square picture this is a distance of 0.52 to 0.84 on the scale above, which
            // puts the sparks on the ring of light.
            const float angle = random.between(0, 6.2832f), away = w * random.between(0.26f, 0.42f);
            const float size = random.between(4, 9);
            pen.star(w / 2 + std::cos(angle) * away, h / 2 + std::sin(angle) * away, size, size * 0.2f, 4).fill();
        }
    });
    canvas.shine(sparks.blurred(4), color, 1.6f);
    canvas.paint(sparks, mix(color, palette::WHITE, 0.75f));
}

// Fireflies in one tree.
void drawTreeLights(Canvas& canvas, const Picture& picture) {
    Random random(picture.seed);
    // All lights share one mask, so the halo and the bright cores below come from the same spots.
    // The option's colour goes to the halo alone.
    const Mask sparks = canvas.shape([&](Pen& pen) {
        for (int i = 0; i < 7; ++i) {
            pen.circle(canvas.width() * random.between(0.2f, 0.8f), canvas.height() * random.between(0.2f, 0.8f),
                       random.between(1.2f, 2.6f))
                .fill();
        }
    });
    canvas.shine(sparks.blurred(3), picture.color("color", rgb(0xffe080)), 3);
    canvas.paint(sparks, rgb(0xfffbe0));
}

// One heap of a cloud.
struct Puff {
    // In pixels of the canvas. A cloud is nothing but a list of these circles, which paintCloud
    // melts together.
    float x, y, radius;
};

// How a cloud is lit, from its upper left to its lower right.
struct CloudLight {
    Color bright, dark;
    float opacity = 1;
};

// A cloud that fills a box: high in its middle, with a flat foot.
std::vector<Puff> heapCloud(float left, float top, float width, float height, uint32_t seed) {
    Random random(seed);
    std::vector<Puff> puffs;
    // Wide clouds need more heaps to stay closed: one three times as wide as high gets 18. There
    // are at least nine for any box of positive size, so the list is never empty.
    const int count = 9 + static_cast<int>(width / height * 3);
    for (int i = 0; i < count; ++i) {
        // Each heap keeps to its own slot between -1 and 1 and wanders within it, which avoids
        // large gaps.
        const float across = (static_cast<float>(i) + random.between(0.2f, 0.8f)) / static_cast<float>(count) * 2 - 1;
        const float rise = 1 - across * across;
        const float radius = height * (0.13f + 0.2f * rise) * random.between(0.8f, 1.15f);
        // The radius is taken off the reach, so that heaps at the ends stay inside the box.
        const float x = left + width / 2 + across * (width / 2 - radius);
        // Whatever its radius, each lower heap ends at 0.9 of the height. That is what makes the
        // foot flat.
        puffs.push_back({x, top + height * 0.9f - radius, radius});
        // Around the middle, up to about 0.8 of the way to either end, a second and smaller heap
        // is stacked on top.
        if (rise > 0.35f) {
            const float upper = radius * random.between(0.6f, 0.95f);
            const float y = top + height * (0.86f - 0.6f * rise * random.between(0.75f, 1));
            // The upper heap rises more towards the middle, but its top may not leave the box.
            puffs.push_back({x + random.between(-0.3f, 0.3f) * radius, std::max(y, top + upper), upper});
        }
    }
    return puffs;
}

void paintCloud(Canvas& canvas, const std::vector<Puff>& puffs, const CloudLight& light) {
    // The list must hold at least one heap; front() on an empty one is undefined.
    Puff whole = puffs.front();
    float left = whole.x, right = whole.x, top = whole.y, bottom = whole.y;
    for (const Puff& puff : puffs) {
        left = std::min(left, puff.x - puff.radius), right = std::max(right, puff.x + puff.radius);
        top = std::min(top, puff.y - puff.radius), bottom = std::max(bottom, puff.y + puff.radius);
    }
    // Just the box around all heaps is painted, which spares the loop over the heaps for the rest
    // of the canvas.
    const Mask box = canvas.shape([&](Pen& pen) { pen.box(left, top, right - left, bottom - top).fill(); });
    const float size = bottom - top;
    canvas.paint(box, [&](float px, float py) {
        // Shifts the point by a little noise before the circles are tested, so their rims look
        // frayed instead of round.
        const float x = px + size * 0.1f * (clouds(px / size * 5, py / size * 5, 71, 3) - 0.5f);
        const float y = py + size * 0.1f * (clouds(px / size * 5, py / size * 5, 72, 3) - 0.5f);
        // Heaps run into each other; each adds its light by how far it stands out.
        float cover = 0, weight = 0, lit = 0;
        for (const Puff& puff : puffs) {
            const float dx = (x - puff.x) / puff.radius, dy = (y - puff.y) / puff.radius;
            // 1 at the heap's centre, 0 on its rim and negative outside.
            const float inside = 1 - dx * dx - dy * dy;
            if (inside <= 0) continue;
            const float share = inside * inside;
            cover = std::max(cover, inside);
            weight += share;
            // Brighter to the upper left: halfway out in both directions there it gives 0.97, at
            // the opposite point 0.13.
            lit += share * (0.55f - 0.34f * dx - 0.5f * dy);
        }
        // No heap covers this point. Leaving here also avoids a division by zero below.
        if (weight <= 0) return palette::WHITE.withAlpha(0);
        const float height = (bottom - py) / size;
        const float tone = clamp01(lit / weight * 0.65f + height * 0.5f);
        // The cloud fades out at the rims of its heaps, and again over the lowest 16 percent of
        // its height, so that its foot dissolves into the air.
        return mix(light.dark, light.bright, smoothstep(0.1f, 0.8f, tone))
            .withAlpha(light.opacity * smoothstep(0, 0.34f, cover) * smoothstep(0, 0.16f, height));
    });
}

// The sky around and below the island: clouds that come nearer towards the lower edge, and far islands among them.
void drawCloudSea(Canvas& canvas, const Picture& picture) {
    const float w = canvas.width();
    const float h = canvas.height();
    canvas.paint(canvas.everything(), vertical(rgb(0x3d86d6), rgb(0xa8dcf4), 0, h * 0.8f));
    Random random(picture.seed);
    constexpr int ROWS = 5;
    // Far rows come first. They are small and high in the picture, a tenth of its height, and the
    // nearest reach three tenths and cover them.
    for (int row = 0; row < ROWS; ++row) {
        const float near = static_cast<float>(row) / (ROWS - 1);
        const float size = h * (0.1f + 0.2f * near);
        const CloudLight light{mix(rgb(0xd8f0fc), rgb(0xffffff), near), mix(rgb(0x9cccec), rgb(0x9ab4e4), near), 0.95f};
        // Starts left of the picture so that the edge is not bare. Steps of 1.7 to 3.1 sizes
        // against widths of 2 to 3.4 let many neighbours overlap.
        for (float x = -size * random.between(0.2f, 2); x < w; x += size * random.between(1.7f, 3.1f)) {
            const float y = h * (0.2f + 0.66f * near) + random.between(-0.35f, 0.35f) * size;
            paintCloud(canvas, heapCloud(x, y, size * random.between(2, 3.4f), size, picture.seed + random.below(9999)),
                       light);
        }
        // An islet is placed after its own row and before the nearer ones, so later clouds can
        // drift in front of it.
        if (row == 1 || row == 2) {
            const int side = static_cast<int>(h * (0.1f + 0.1f * near));
            Canvas islet(side, side);
            drawModel(islet, "islet",
                      {.zoom = static_cast<float>(side) * 0.3f, .foot = 0.42f, .tilt = 14, .hasGround = false});
            canvas.place(islet, static_cast<int>(w * (row == 1 ? 0.71f : 0.19f)),
                         static_cast<int>(h * (0.1f + 0.3f * near)), 0.8f);
        }
    }
}

void drawDriftingCloud(Canvas& canvas, const Picture& picture) {
    // Two pixels stay free on each side, so the cloud is not cut off by the picture's edge.
    paintCloud(canvas, heapCloud(2, 2, canvas.width() - 4, canvas.height() - 4, picture.seed),
               {rgb(0xffffff), rgb(0xa4bce8), 0.94f});
}

}  // namespace

// The names under which these pictures are requested, each with its painter.
Kinds villageKinds() {
    return {
        {"aura", drawAura}, {"treelights", drawTreeLights}, {"cloudsea", drawCloudSea}, {"cloud", drawDriftingCloud}};
}

}  // namespace artwork
