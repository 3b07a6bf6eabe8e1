#include "battle/result/ResultCrystal.h"

#include <utility>

#include "core/ResourceManager.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/render/Sprite.h"

namespace game {
namespace {

constexpr float CRYSTAL_SCALE = 0.8f;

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
        const float turn = static_cast<float>(randomInt(10, 25)) * (randomInt(0, 1) == 1 ? 1.0f : -1.0f);
        piece->runAction(action::rotateTo(0.1f, turn));
        const auto hover =
            action::repeatForever(action::sequence({action::moveBy(1.2f, {0, -2}), action::moveBy(1.2f, {0, 2})}));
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
    const auto finish = [banner, done = std::move(done)] {
        banner->removeFromParent();
        done();
    };
    Sprite* crystal = ResourceManager::createBattleResultCrystal(isWon ? "VICTORY" : "FAIL");
    crystal->setPosition(centre);
    crystal->setScale(0.75f);
    stage->addChild(crystal);
    Action* grow = action::ease(Ease::ElasticOut, action::scaleTo(0.5f, CRYSTAL_SCALE));
    if (isWon) {
        crystal->runAction(action::sequence(
            {play("fx_win_crystal.mp3"), grow, action::delay(3.1f), action::call(finish), action::removeSelf()}));
    } else {
        crystal->runAction(action::sequence({grow, action::delay(1.5f), action::hide(),
                                             action::call([stage, centre] { CrystalCrashing(stage, centre); }),
                                             action::delay(1.6f), action::call(finish), action::removeSelf()}));
    }

    banner->setVisible(false);
    banner->setScale(0.7f, 0.8f);
    banner->setPosition(stage->getWidth() / 2, stage->getHeight() * 0.7f);
    stage->addChild(banner, 1);
    banner->runAction(action::sequence(
        {action::delay(0.9f), action::show(),
         action::together({action::scaleTo(0.25f, 1),
                           action::moveTo(0.25f, {stage->getWidth() / 2, stage->getHeight() / 2 + 5})})}));
}

Node* makeResultBanner(bool isWon) {
    return Sprite::create(isWon ? "banner_victory.png" : "banner_defeat.png");
}

}  // namespace game
