/*
 * Lays the light pictures over the trees, each fading in and out without end in its own rhythm,
 * and adds the sparks at the gate. Everything is started in `init` and then runs by itself.
 */
#include "village/MapLights.h"

#include <iterator>
#include <string>

#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// By the number of their pictures.
constexpr Vec2 TREES[] = {{490, 420}, {358, 573}, {415, 635}, {435, 582}, {502, 588}, {558, 615},
                          {383, 499}, {424, 522}, {482, 468}, {568, 520}, {595, 526}};
// Trees count from 0 and lights from 1, so the pictures run from tl_0_1.png to tl_10_6.png. A
// tree's index in `TREES` picks its pictures, so the order there matters.
constexpr int LIGHTS_OF_A_TREE = 6;

constexpr Vec2 GATE_SPARKS{485, 422};
constexpr float GATE_SPARKS_SCALE = 0.24f;

float chooseFadeSeconds() {
    return static_cast<float>(randomInt(80, 279)) / 100;
}

}  // namespace

bool MapLights::init() {
    for (size_t tree = 0; tree < std::size(TREES); ++tree) {
        const std::string prefix = "tl_" + std::to_string(tree) + "_";
        for (int number = 1; number <= LIGHTS_OF_A_TREE; ++number) {
            Sprite* light = addAt(this, Sprite::create(prefix + std::to_string(number) + ".png"), TREES[tree]);
            light->setOpacity(0);
            // The times are drawn once, when the actions are made: 1 second in and 2.5 out repeat
            // every 3.5 seconds, and neighbours drift apart.
            light->runAction(action::repeatForever(
                action::sequence({action::fadeIn(chooseFadeSeconds()), action::fadeOut(chooseFadeSeconds())})));
        }
    }
    auto* sparks = ParticleSystem::create("effect_intro1.plist");
    sparks->setScale(GATE_SPARKS_SCALE);
    addAt(this, sparks, GATE_SPARKS);
    return Node::init();
}

}  // namespace game
