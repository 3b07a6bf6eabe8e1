/*
 * Turns an effect's data into a sprite or a bare action. An effect without frames becomes a
 * particle system on an invisible tile. Any other has its sheet cut into frames, and `play` wraps
 * their animation in the loop, delay or self-removal that the effect's type asks for. The message
 * and the tint come last and apply to both kinds.
 */
#include "toolkit/EffectSprite.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/DownloadedPicture.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Sprite.h"
#include "engine/render/TextureCache.h"
#include "lib/Colour.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int PARTICLES_TAG = 601;

// The tile lends the particles its size and centre; with an opacity of 0 its own picture is not
// seen.
Sprite* createParticles(const std::string& plist) {
    auto* place = Sprite::create("tile_area.png");
    place->setOpacity(0);
    auto* particles = ParticleSystem::create(getDownloadedPath(plist));
    particles->setScale(0.3f);
    particles->setPosition(centreOf(place));
    place->addChild(particles, 0, PARTICLES_TAG);
    return place;
}

// The text grows, waits, fades and then removes itself after 1.3 seconds, so it does not need the
// sprite to end.
void addMessage(Node* sprite, const std::string& message) {
    auto* label = Label::create({.text = message, .size = 9, .color = COLOR_YELLOW});
    label->setPosition(centreOf(sprite));
    label->runAction(action::sequence(
        {action::scaleTo(0.3f, 1.3f), action::delay(0.5f), action::fadeOut(0.5f), action::removeSelf()}));
    sprite->addChild(label, 1, EFFECT_MESSAGE_TAG);
}

// An "EXCEP1" is one picture, whatever its column and row counts say. Its frame count still
// matters in `play`, where it sets how long the fade takes.
std::vector<RefPtr<SpriteFrame>> cutFrames(const Effect& effect) {
    const std::string sheet = getDownloadedPath(effect.getFileName());
    const bool isWhole = effect.getType() == "EXCEP1";
    return cutIntoCells(sheet, isWhole ? 1 : effect.getColumnCount(), isWhole ? 1 : effect.getRowCount(),
                        effect.getFrameCount());
}

// Each "TILE_RAND" gets its own lag of up to about 20 milliseconds a frame, so that neighbouring
// tiles drift out of step. With 0.01 seconds per frame, a lag of -0.02 would give a negative
// delay, hence the lower limit of 0.
Action* animate(const Effect& effect, const std::vector<RefPtr<SpriteFrame>>& frames, int loops) {
    const float lag = effect.getType() == "TILE_RAND" ? static_cast<float>(randomInt(-20, 19)) * 0.001f : 0;
    return action::repeat(
        action::animate({.frames = frames, .delayPerFrame = std::max(effect.getSecondsPerFrame() + lag, 0.0f)}), loops);
}

// Plays an animation on a sprite as the effect's type says.
void play(const Effect& effect, Sprite* sprite, Action* animation, float delay) {
    const std::string& type = effect.getType();
    // Hides the sprite at once and shows it again in a fade of no length when the wait is over;
    // only then does `then` begin.
    const auto appearAfter = [sprite](float seconds, std::vector<Action*> then) {
        sprite->setOpacity(0);
        then.insert(then.begin(), {action::delay(seconds), action::fadeTo(0, 255)});
        return action::sequence(then);
    };
    constexpr int LATE_MESSAGE = 191;
    constexpr int SECOND_LATE_MESSAGE = 192;
    // These two messages wait for half a second and play instead of looping like the others.
    const bool isLateMessage =
        type == "MES" && (effect.getNo() == LATE_MESSAGE || effect.getNo() == SECOND_LATE_MESSAGE);
    // `playsForever` is asked first and so outranks the type: a "HIT" that plays forever loops and
    // is not removed.
    if (effect.playsForever() || type == "BULLET" || type == "TILE" || type == "TILE_RAND" ||
        (type == "MES" && !isLateMessage)) {
        sprite->runAction(action::repeatForever(animation));
    } else if (type == "HIT" || type == "BODY" || type == "HEAD") {
        // Starts at once without regard to `delay`. The sprite leaves its parent after the last
        // loop, so a pointer kept to it may not outlive that moment.
        sprite->runAction(action::sequence({animation, action::removeSelf()}));
    } else if (type == "BLAST") {
        sprite->runAction(appearAfter(delay, {animation, action::removeSelf()}));
    } else if (type == "BLAST_ONE_IMG") {
        // There is nothing to animate: the picture stands for 80% of one frame's time and fades in
        // the rest. At 0.5 seconds that is 0.4 and 0.1.
        const float seconds = effect.getSecondsPerFrame();
        sprite->runAction(appearAfter(
            delay, {action::delay(seconds * 0.8f), action::fadeTo(seconds * 0.2f, 0), action::removeSelf()}));
    } else if (isLateMessage) {
        // Nothing removes the sprite here; it stays after the animation.
        sprite->runAction(appearAfter(0.5f, {animation}));
    } else if (type == "EXCEP1") {
        // A tenth of a second for each frame: 8 frames fade to an opacity of 150 in 0.8 seconds,
        // then the sprite goes.
        sprite->runAction(action::sequence(
            {action::fadeTo(static_cast<float>(effect.getFrameCount()) * 0.1f, 150), action::removeSelf()}));
    }
}

}  // namespace

Sprite* makeEffectSprite(const Effect& effect, int loops, float delay) {
    Sprite* sprite = nullptr;
    if (effect.getFrameCount() == 0) {
        sprite = createParticles(effect.getFileName());
    } else {
        const auto frames = cutFrames(effect);
        // Has to come before `front()`, which needs at least one frame.
        if (frames.empty()) {
            LOG_WARNING("The effect %d has no picture", effect.getNo());
            return nullptr;
        }
        sprite = Sprite::create(frames.front());
        play(effect, sprite, animate(effect, frames, loops), delay);
    }
    if (effect.getType() == "MES" && !effect.getDesc().empty()) addMessage(sprite, effect.getDesc());
    if (!effect.getColor().empty()) sprite->setColor(parseColour(effect.getColor()));
    return sprite;
}

Action* makeEffectAnimation(const Effect& effect, int loops) {
    const auto frames = cutFrames(effect);
    return frames.empty() ? nullptr : animate(effect, frames, loops);
}

void loadEffectAhead(int effectNo) {
    const Effect* effect = gameData().findEffect(effectNo);
    // Without frames the file describes particles and is no picture to decode. An unknown number
    // is passed over.
    if (effect && effect->getFrameCount() > 0)
        TextureCache::getInstance()->loadAhead(getDownloadedPath(effect->getFileName()));
}

}  // namespace game
