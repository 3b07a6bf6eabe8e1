/*
 * Plays the crystal's scene at the end of a battle by hanging a crystal and a banner on the stage
 * and giving each its own sequence of timed actions. The crystal's sequence leads: it removes the
 * banner, reports to the caller and then takes the crystal away. Both outcomes last 3.6 seconds:
 * 0.5 + 3.1 when won, 0.5 + 1.5 + 1.6 when lost. In the lost case the crystal is replaced after 2
 * seconds by shards, which go on hovering on the stage.
 */
#include "battle/result/ResultCrystal.h"

#include <utility>

#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/render/ShakingPicture.h"
#include "engine/render/Sprite.h"
#include "lib/Shake.h"

namespace game {
namespace {

// The shards use this scale too, so that they match the crystal at the size it has grown to.
constexpr float CRYSTAL_SCALE = 0.8f;

// The trembling of a lost battle's crystal.
constexpr float TREMBLE_SECONDS = 2;

Sprite* makeLostCrystal() {
    const char* const picture = "result_fail.png";
    constexpr int FRAMES = 5;
    const auto frames = cutIntoCells(picture, FRAMES, 1);
    auto* crystal = ShakingPicture::create(picture);
    // The picture is created from the whole sheet, so the first cell is set at once, before the
    // animation begins.
    crystal->setFrame(frames.front());
    crystal->shake(TREMBLE_SECONDS, 1);
    // Five frames of half a second make 2.5 seconds, while showResultCrystal hides the crystal
    // after 2, just when the trembling ends.
    crystal->runAction(
        action::together({action::ease(Ease::BounceIn, action::animate({.frames = frames, .delayPerFrame = 0.5f})),
                          Shake::create(TREMBLE_SECONDS, 5)}));
    return crystal;
}

Sprite* makeWonCrystal() {
    constexpr int FRAMES = 6;
    const auto frames = cutIntoCells("result_victory.png", FRAMES, 1);
    // Twelve points down and twelve up again bring the crystal back to its place, so the endless
    // repeat doesn't drift. Both moves take 1.2 seconds, as do the six frames of 0.2, which keeps
    // picture and movement in step.
    const auto hover = [](float distance) {
        return action::ease(Ease::BounceInOut, action::moveBy(0.6f, {0, distance}));
    };
    auto* crystal = Sprite::create(frames.front());
    crystal->runAction(action::repeatForever(action::together(
        {action::animate({.frames = frames, .delayPerFrame = 0.2f}), action::sequence({hover(-12), hover(12)})})));
    return crystal;
}

// A shard first bursts out by `flight`, then creeps on to `rest`. The second one is 40 points to
// the right after 0.35 seconds and 60 after six more.
struct Shard {
    const char* picture;
    int zOrder;
    Vec2 flight;
    Vec2 rest;  // from the crystal's place
};
constexpr Shard SHARDS[] = {
    {"fail_1_0.png", -1, {15, 15}, {20, 20}},     {"fail_2_1.png", 0, {40, 20}, {60, 30}},
    {"fail_4_1.png", 0, {40, -20}, {60, -30}},    {"fail_8_1.png", 0, {-40, -20}, {-60, -30}},
    {"fail_9_0.png", -1, {-15, -15}, {-20, -20}}, {"fail_10_1.png", 0, {-40, 20}, {-60, 30}},
    {"fail_12_1.png", 0, {0, 30}, {0, 40}},
};

// Wraps the sound in an action, so that it is heard when the sequence reaches it and not while the
// sequence is being built.
Action* play(const char* sound) {
    return action::call([sound] { SoundManager::playSound(CHANNEL_EFFECT, sound); });
}

void CrystalCrashing(Node* stage, Vec2 centre) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_fail_crystal.mp3");
    for (const Shard& shard : SHARDS) {
        Sprite* piece = Sprite::create(shard.picture);
        piece->setScale(CRYSTAL_SCALE);
        piece->setPosition(centre);
        stage->addChild(piece, shard.zOrder);
        // A tilt of 10 to 25 degrees, to either side by chance.
        const float turn = static_cast<float>(randomInt(10, 25)) * (randomInt(0, 1) == 1 ? 1.0f : -1.0f);
        piece->runAction(action::rotateTo(0.1f, turn));
        const auto hover =
            action::repeatForever(action::sequence({action::moveBy(1.2f, {0, -2}), action::moveBy(1.2f, {0, 2})}));
        // An endless action has no end for a sequence to wait for, so the hovering is started from
        // a call at the end of the way. The RefPtr keeps it alive through the 6.35 seconds until
        // then.
        piece->runAction(action::sequence(
            {action::ease(Ease::ExponentialOut, action::moveBy(0.35f, shard.flight)),
             action::moveTo(6, centre + shard.rest),
             action::callWithNode([hover = RefPtr<Action>(hover)](Node* node) { node->runAction(hover); })}));
    }
}

}  // namespace

void showResultCrystal(Node* stage, bool isWon, std::function<void()> done) {
    const Vec2 centre{stage->getWidth() / 2, stage->getHeight() * (isWon ? 0.55f : 0.65f)};
    Node* banner = makeResultBanner(isWon);
    // The banner goes before `done` runs, so the caller finds the stage without it.
    const auto finish = [banner, done = std::move(done)] {
        banner->removeFromParent();
        done();
    };
    Sprite* crystal = makeResultCrystal(isWon);
    crystal->setPosition(centre);
    crystal->setScale(0.75f);
    stage->addChild(crystal);
    Action* grow = action::ease(Ease::ElasticOut, action::scaleTo(0.5f, CRYSTAL_SCALE));
    if (isWon) {
        crystal->runAction(action::sequence(
            {play("fx_win_crystal.mp3"), grow, action::delay(3.1f), action::call(finish), action::removeSelf()}));
    } else {
        // The crystal is hidden here and not yet removed, because the rest of this sequence, with
        // the call to `finish`, still runs on it.
        crystal->runAction(action::sequence({grow, action::delay(1.5f), action::hide(),
                                             action::call([stage, centre] { CrystalCrashing(stage, centre); }),
                                             action::delay(1.6f), action::call(finish), action::removeSelf()}));
    }

    banner->setVisible(false);
    banner->setScale(0.7f, 0.8f);
    banner->setPosition(stage->getWidth() / 2, stage->getHeight() * 0.7f);
    // Order 1 keeps the banner before the crystal and the shards, which have 0 or -1.
    stage->addChild(banner, 1);
    banner->runAction(action::sequence(
        {action::delay(0.9f), action::show(),
         action::together({action::scaleTo(0.25f, 1),
                           action::moveTo(0.25f, {stage->getWidth() / 2, stage->getHeight() / 2 + 5})})}));
}

Sprite* makeResultCrystal(bool isWon) {
    return isWon ? makeWonCrystal() : makeLostCrystal();
}

Node* makeResultBanner(bool isWon) {
    return Sprite::create(isWon ? "banner_victory.png" : "banner_defeat.png");
}

}  // namespace game
