/*
 * Draws the clouds around the island in two layers, which shift and grow with the map by different
 * amounts to give depth. The sea is a child of this node, while the front layer is only held here
 * for the map to add. Each cloud crosses its layer once and makes its own successor at the end,
 * which may land in the other layer.
 */
#include "village/MapSky.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "constants/ScreenSizes.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int CLOUD_PICTURES = 4;
constexpr float CLOUD_SCALE = 1.5f;
constexpr int CLOUD_OPACITY = 200;
constexpr int STEEPEST_TILT = 15;

// What lies far off moves this part of the island's way.
constexpr float PARALLAX = 0.05f;

}  // namespace

bool MapSky::init() {
    _sea = addAt(this, Sprite::create("map_bg.jpg"), {});
    _front = Node::create();
    _front->setContentSize(DESIGN_SIZE);
    _front->setAnchorPoint(ANCHOR_CENTER);
    for (int picture = 1; picture <= CLOUD_PICTURES; ++picture) addCloud(picture, true);
    return Node::init();
}

void MapSky::follow(Vec2 way, float nearness) {
    _sea->setPosition(way * PARALLAX);
    // At nearness 1 the sea has scale 1 and the front layer 0.8; at 2 they have 1.1 and 1.4.
    _sea->setScale(nearness * 0.1f + 0.9f);
    _front->setPosition(getPosition() + way * PARALLAX);
    _front->setScale(nearness * 0.6f + 0.2f);

    // Whoever comes near the village has the upper clouds behind them.
    const int opacity = std::clamp(static_cast<int>((2.1f / nearness - 0.8f) * CLOUD_OPACITY), 0, CLOUD_OPACITY);
    // The opacity is the full 200 at nearness 1, 50 at 2, and 0 from about 2.63 on.
    if (opacity == _frontOpacity) return;
    _frontOpacity = opacity;
    for (const auto& cloud : _front->getChildren()) cloud->setOpacity(opacity);
}

// Drifts out of sight, and comes back from beyond the edge in another place.
void MapSky::addCloud(int picture, bool isFirst) {
    const bool isBehind = picture == 2 || randomInt(0, 1) == 0;
    Sprite* cloud = Sprite::create("map_cloud" + std::to_string(picture) + ".png");
    cloud->setScale(CLOUD_SCALE);
    cloud->setRotation(static_cast<float>(randomInt(-STEEPEST_TILT, STEEPEST_TILT)));
    cloud->setOpacity(isBehind ? CLOUD_OPACITY : _frontOpacity);

    Node* layer = isBehind ? static_cast<Node*>(_sea) : _front.get();
    const Size sky = layer->getContentSize();
    // Measured after scale and rotation are set, so that a start this far beyond the edge hides
    // the tilted cloud.
    const float hidden = cloud->getBoundingBox().size.width / 2;
    const float left = -hidden;
    const float right = sky.width + hidden;
    const float x = static_cast<float>(randomInt(0, static_cast<int>(sky.width)));
    // A first cloud begins at x and heads for the farther edge; later ones begin outside. The time
    // is cut to the share of the way: from 300 to -50, with ends at -50 and 450, it is 350 / 500 =
    // 0.7 of the whole.
    const bool goesLeft = x > sky.width / 2;
    const float start = isFirst ? x : goesLeft ? right : left;
    const float end = goesLeft ? left : right;
    const float secondsAcross = static_cast<float>(randomInt(140, 320)) / (isBehind ? 1 : 2);

    addAt(layer, cloud, {start, static_cast<float>(randomInt(0, static_cast<int>(sky.height)))});
    cloud->runAction(action::sequence({
        action::moveTo(secondsAcross * std::abs(end - start) / (right - left), {end, cloud->getPositionY()}),
        action::call([this, picture] { addCloud(picture, false); }),
        action::removeSelf(),
    }));
}

}  // namespace game
