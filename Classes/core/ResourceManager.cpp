/*
 * Makes sprites from pictures in the writable directory and builds animated nodes. The creators
 * for that directory first turn a short name into a full path through getPicturePath, while the
 * two replace methods take the name as it stands. The battle crystals and the shiny label are
 * given their actions while they are made, so they need no further call to move.
 */
#include "core/ResourceManager.h"

#include <algorithm>

#include "engine/action/Action.h"
#include "engine/render/ClippingNode.h"
#include "engine/render/ShakingPicture.h"
#include "engine/render/Sprite.h"
#include "engine/render/TextureCache.h"
#include "engine/scene/Layer.h"
#include "engine/storage/Files.h"
#include "engine/text/Label.h"
#include "lib/Shake.h"

namespace game {
namespace {

// The trembling of a lost battle's crystal.
constexpr float TREMBLE_SECONDS = 2;

// Five frames of half a second take 2.5 seconds, so the animation outlasts the trembling by half a
// second.
Sprite* createFailCrystal() {
    const char* const picture = "result_fail.png";
    constexpr int FRAMES = 5;
    const auto frames = cutIntoCells(picture, FRAMES, 1);
    auto* crystal = ShakingPicture::create(picture);
    crystal->setFrame(frames.front());
    crystal->shake(TREMBLE_SECONDS, 1);
    crystal->runAction(
        action::together({action::ease(Ease::BounceIn, action::animate({.frames = frames, .delayPerFrame = 0.5f})),
                          Shake::create(TREMBLE_SECONDS, 5)}));
    return crystal;
}

// Both parts of the loop last 1.2 seconds, six frames of 0.2 and two moves of 0.6, so neither
// waits for the other. The moves cancel each other, and the crystal does not drift.
Sprite* createVictoryCrystal() {
    constexpr int FRAMES = 6;
    const auto frames = cutIntoCells("result_victory.png", FRAMES, 1);
    const auto hover = [](float distance) {
        return action::ease(Ease::BounceInOut, action::moveBy(0.6f, {0, distance}));
    };
    auto* crystal = Sprite::create(frames.front());
    crystal->runAction(action::repeatForever(action::together(
        {action::animate({.frames = frames, .delayPerFrame = 0.2f}), action::sequence({hover(-12), hover(12)})})));
    return crystal;
}

}  // namespace

std::string ResourceManager::getPicturePath(const std::string& name) {
    // A name may begin with a slash; "/a.png" and "a.png" give the same path.
    return Files::getInstance()->getWritablePath() + (name.starts_with('/') ? name.substr(1) : name);
}

Sprite* ResourceManager::createSpriteFromWritablePath(const std::string& name) {
    return Sprite::create(getPicturePath(name));
}

Sprite* ResourceManager::createSpriteFromWritablePath(const std::string& name, Rect part) {
    const SpriteFrame* frame = findPicture(getPicturePath(name));
    return frame ? Sprite::create(frame->getPart(part)) : nullptr;
}

Texture* ResourceManager::createTextureFromWritablePath(const std::string& name) {
    return TextureCache::getInstance()->get(getPicturePath(name));
}

Sprite* ResourceManager::createSpriteOrEmpty(const std::string& name, Size sizeWhenMissing) {
    Sprite* sprite = createSpriteFromWritablePath(name);
    return sprite ? sprite : Sprite::createEmpty(sizeWhenMissing);
}

void ResourceManager::replacePicture(Sprite* sprite, const std::string& name) {
    const SpriteFrame* picture = findPicture(name);
    if (!picture) return;
    const Size shown = sprite->getContentSize();
    const Size whole = picture->getSize();
    // A sprite of 100 by 80 and a picture of 120 by 60 give a part of 100 by 60, so the part never
    // reaches beyond the picture.
    sprite->setFrame(
        picture->getPart({0, 0, std::min(shown.width, whole.width), std::min(shown.height, whole.height)}));
}

void ResourceManager::replacePictureWithFrame(Sprite* sprite, const std::string& name) {
    sprite->setPicture(name);
}

Sprite* ResourceManager::createBattleResultCrystal(const std::string& result) {
    if (result == "FAIL") return createFailCrystal();
    return result == "VICTORY" ? createVictoryCrystal() : nullptr;
}

Node* ResourceManager::createShinyLabel(Label* label, Vec2 position, const Shine& shine) {
    // The bars lean by 45 degrees and reach beyond the letters; the trail keeps its distance across.
    constexpr float LENGTH_PER_HEIGHT = 1.1752214f;
    constexpr float LENGTH_PER_WIDTH = 1.2347392f;
    constexpr float DISTANCE_PER_GAP = 1.9035944f;
    constexpr float TRAIL_WIDTH = 0.3f;
    constexpr float LETTERS_ALPHA = 0.7f;

    const Size size = label->getContentSize();
    const auto makeBar = [&](Color3B color, float width, float x) {
        auto* bar = ColorLayer::create(color, {width, size.height * LENGTH_PER_HEIGHT + width * LENGTH_PER_WIDTH});
        bar->setAnchorPoint({0, 0});
        bar->setRotation(45);
        bar->setPosition(x, 0);
        return bar;
    };
    const Vec2 barStart{-size.width, 0};
    // The trail starts further left: with a label width of 200 and a gap of 5, at about -209.5
    // against -200 for the bar.
    const Vec2 trailStart{-size.width - shine.gap * DISTANCE_PER_GAP, 0};
    const Vec2 end{size.width, 0};
    auto* bar = makeBar(shine.barColor, shine.width, barStart.x);
    auto* trail = makeBar(shine.trailColor, shine.width * TRAIL_WIDTH, trailStart.x);

    // The label is drawn as a child and is also the clip's stencil, so it has to sit at the origin
    // for the light to meet its letters. Its place on the screen goes to the surrounding node.
    label->setAnchorPoint({0, 0});
    label->setPosition(0, 0);
    Node* shiny = Node::create();
    shiny->setContentSize(size);
    shiny->setPosition(position);
    shiny->addChild(label, 1);
    // The light falls on the letters, not on their shadow.
    auto* clip = ClippingNode::create(label);
    clip->setAlphaThreshold(LETTERS_ALPHA);
    clip->setContentSize(size);
    clip->addChild(bar);
    clip->addChild(trail);
    shiny->addChild(clip, 2);

    // Two sweeps, then a pause; the trail takes longer for its longer way.
    const float barSeconds = shine.sweepSeconds;
    // With a width of 200, a gap of 5 and a sweep of 0.5 seconds this is about 0.524. A label of
    // no width would divide by zero.
    const float trailSeconds = size.width > 0 ? barSeconds * trailStart.x / barStart.x : barSeconds;
    const float wait = trailSeconds - barSeconds;
    // Both loops must last equally long, or the trail would drift away from the bar. With a pause
    // of 2 seconds the bar takes 0.5 + 0.024 + 0.5 + 2.024 and the trail 0.524 + 0.524 + 2, both
    // 3.048.
    bar->runAction(action::repeatForever(action::sequence(
        {action::moveTo(barSeconds, end), action::place(barStart), action::delay(wait), action::moveTo(barSeconds, end),
         action::place(barStart), action::delay(shine.pauseSeconds + wait)})));
    trail->runAction(action::repeatForever(action::sequence(
        {action::moveTo(trailSeconds, end), action::place(trailStart), action::moveTo(trailSeconds, end),
         action::place(trailStart), action::delay(shine.pauseSeconds)})));
    return shiny;
}

}  // namespace game
