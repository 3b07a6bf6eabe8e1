/*
 * Holds the table of the world's regions and turns a function of heights into a shaded picture of
 * land and water. The painter samples the height of each pixel once into a mask, then colours the
 * canvas from that mask, because the slope at a pixel needs its neighbours' heights too. Water and
 * land are both worked out for each pixel and blended at height 0. Heights below 0 must survive in
 * the mask, as the water's depth is read from them.
 */
#include "Terrain.h"

#include <algorithm>

namespace artwork {

const Region& getRegion(int chapter) {
    static const Region REGIONS[REGION_COUNT] = {
        {0.67f, 0.25f, rgb(0x5f8f3a), rgb(0xa8b060), {"roundtree", "fir", "roundtree", "cottage", "fir", "windmill"}},
        {0.35f, 0.37f, rgb(0x3c5a40), rgb(0x7a8a5a), {"willow", "fir", "willow", "toadstool", "willow", "deadtree"}},
        {0.35f, 0.70f, rgb(0x5a5068), rgb(0x9a90a4), {"grave", "deadtree", "grave", "deadtree", "ruin", "boulder"}},
        {0.70f, 0.61f, rgb(0x6a5a50), rgb(0xd0c8c4), {"peak", "peak", "boulder", "peak", "volcano", "deadtree"}},
    };
    // Chapters count from 1. Numbers outside the range get the nearest region, so 0 gives the
    // first and 9 the fourth.
    return REGIONS[std::clamp(chapter, 1, REGION_COUNT) - 1];
}

void paintTerrain(Canvas& canvas, const Terrain& terrain) {
    Mask heights(canvas.getWidth(), canvas.getHeight());
    for (int y = 0; y < canvas.getHeight(); ++y) {
        for (int x = 0; x < canvas.getWidth(); ++x) {
            heights.at(x, y) = terrain.height(static_cast<float>(x), static_cast<float>(y));
        }
    }
    canvas.paint(canvas.everything(), [&](float px, float py) {
        const int x = static_cast<int>(px);
        const int y = static_cast<int>(py);
        const float height = heights.at(x, y);
        const Color sea =
            mix(mix(terrain.sea, palette::WHITE, 0.3f), shade(terrain.sea, 0.55f), smoothstep(0, 0.35f, -height));
        // Positive where the land rises towards the lower right. Such a slope faces the upper left
        // and is lit, the opposite one is shaded.
        const float slope = heights.nearest(x + 1, y + 1) - heights.nearest(x - 1, y - 1);
        // With a steepness of 60, a rise of 0.01 gives 1.3 and so mixes in 13.5 percent white. The
        // bounds keep cliffs from turning black or plain white.
        const float lit = std::clamp(1 + slope * terrain.steepness * 0.5f, 0.35f, 1.8f);
        const Color ground = terrain.color(px, py, height);
        const Color land = lit > 1 ? mix(ground, palette::WHITE, (lit - 1) * 0.45f) : shade(ground, lit);
        // Sand covers 80 percent at the waterline and is gone at a height of 0.035.
        const Color shore = mix(land, rgb(0xe8d8a8), smoothstep(0.035f, 0, height) * 0.8f);
        // A narrow blend around height 0 instead of a hard test, which would leave a jagged coast.
        return mix(sea, shore, smoothstep(-0.006f, 0.006f, height));
    });
}

}  // namespace artwork
