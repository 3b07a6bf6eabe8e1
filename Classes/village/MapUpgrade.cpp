/*
 * Plays a show of five and a half seconds around a building that has its new looks from the start
 * but is invisible at first. Copies of the old picture stand in for it while streaks of light fall
 * on the place. After three seconds rays and sparks start, the copies fade out and the building
 * fades in; at the end it gets its own depth back. The helpers are children of the village and
 * remove themselves.
 */
#include "village/MapUpgrade.h"

#include <cmath>
#include <numbers>

#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/render/ParticleSystem.h"
#include "toolkit/Layout.h"
#include "village/Building.h"

namespace game {
namespace {

// Above the other buildings and their counts.
enum Depth { Z_DARKNESS = 2000, Z_LIGHT, Z_OLD_BUILDING, Z_SPARKS };

constexpr float GATHERING_SECONDS = 3;
constexpr float APPEARING_SECONDS = 0.5f;
constexpr float SHOW_SECONDS = 5.5f;

constexpr int SHOW_ACTION = 1001;

constexpr int STREAKS = 40;
constexpr float STREAK_DISTANCE = 90;

float randomPart(int lowestPercent, int highestPercent) {
    return static_cast<float>(randomInt(lowestPercent, highestPercent)) / 100;
}

void darken(Node* village) {
    ColorLayer* darkness = ColorLayer::create({BLACK, 0}, village->getContentSize());
    // The steps of 0.5, 3.5 and 1.5 seconds add up to SHOW_SECONDS, so the darkness is gone just
    // when the building returns to its own depth.
    darkness->runAction(action::sequence(
        {action::fadeTo(0.5f, 150), action::delay(3.5f), action::fadeTo(1.5f, 0), action::removeSelf()}));
    village->addChild(darkness, Z_DARKNESS);
}

// The old building stays as a shadow that glows until the new one takes its place.
void keepLooks(Node* village, const Sprite* building, SpriteFrame* looks) {
    const auto addCopy = [&] {
        auto* copy = addAt(village, Sprite::create(looks), building->getPosition(), ANCHOR_CENTER, Z_OLD_BUILDING);
        copy->setScale(building->getScale());
        copy->runAction(action::sequence(
            {action::delay(GATHERING_SECONDS), action::fadeOut(APPEARING_SECONDS), action::removeSelf()}));
        return copy;
    };
    // Two copies lie on each other: a half transparent black one, and over it one whose colours
    // are added to what is below, which makes the glow.
    Sprite* shadow = addCopy();
    shadow->setColor(BLACK);
    shadow->setOpacity(127);
    addCopy()->setBlend(Blend::Additive);
}

// A streak of light that falls on the building from the half circle above it.
void addStreak(Node* village, Vec2 place) {
    const int angle = randomInt(0, 179);
    const float radians = static_cast<float>(angle) * std::numbers::pi_v<float> / 180;
    // This is 0.25 to 0.745 seconds. With a delay of at most 1.49, the last streak is gone after
    // about 2.24 seconds, before the new building appears at 3.
    const float seconds = randomPart(50, 149) / 2;
    Sprite* streak = Sprite::create("bg_light3.png");
    // Lays the streak along its path: at angle 90 it starts straight above and isn't turned, at 0
    // it starts on the right and is turned by 90 degrees.
    streak->setRotation(90 - static_cast<float>(angle));
    streak->setOpacity(randomInt(15, 255));
    streak->setScale(0);
    streak->runAction(action::sequence({
        action::delay(randomPart(0, 149)),
        action::together({action::scaleTo(seconds, randomPart(150, 340)),
                          action::ease(Ease::ExponentialInOut, action::moveTo(seconds, place)),
                          action::fadeTo(seconds, 50)}),
        action::removeSelf(),
    }));
    addAt(village, streak, place + Vec2{std::cos(radians), std::sin(radians)} * STREAK_DISTANCE, ANCHOR_BOTTOM_LEFT,
          Z_LIGHT);
}

// Called at second 3 and outlasts the show: the rays end at about 6.8 seconds, the sparks at 8.
void celebrate(Node* village, Vec2 place) {
    Sprite* rays = addAt(village, Sprite::create("bg_light2.png"), place, ANCHOR_CENTER, Z_LIGHT);
    rays->setScale(0.4f);
    rays->runAction(action::sequence({action::rotateBy(3, 10), action::fadeOut(0.8f), action::removeSelf()}));

    auto* sparks = ParticleSystem::create("effect_intro1.plist");
    sparks->setScale(0.25f);
    sparks->runAction(action::sequence({action::delay(5), action::removeSelf()}));
    addAt(village, sparks, place - Vec2{0, 5}, ANCHOR_CENTER, Z_SPARKS);
}

}  // namespace

void showUpgrade(Building* building) {
    Node* village = building->getParent();
    const Vec2 place = building->getPosition();
    // Taken before showGrade() changes the picture, and held by a reference because keepLooks()
    // needs it afterwards.
    const RefPtr<SpriteFrame> oldLooks = building->getFrame();
    building->showGrade();
    // Whoever is that quick sees the next grade in the same light.
    if (building->findAction(SHOW_ACTION)) return;

    darken(village);
    keepLooks(village, building, oldLooks);
    for (int i = 0; i < STREAKS; ++i) addStreak(village, place);
    // The return above matters here: in a running show these could be 0 and Z_LIGHT, and restoring
    // them would leave the building invisible and in front.
    const int opacity = building->getOpacity();
    const int depth = building->getZOrder();
    building->setOpacity(0);
    building->setZOrder(Z_LIGHT);
    building->runAction(action::sequence({
                            action::delay(GATHERING_SECONDS),
                            action::call([village, place] { celebrate(village, place); }),
                            action::fadeTo(APPEARING_SECONDS, opacity),
                            action::delay(SHOW_SECONDS - GATHERING_SECONDS - APPEARING_SECONDS),
                            action::call([building, depth] { building->setZOrder(depth); }),
                        }),
                        SHOW_ACTION);
}

}  // namespace game
