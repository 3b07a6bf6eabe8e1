/*
 * Builds the sprite for a currency. Gold and diamonds are cut from a strip of nine cells and start
 * an endless loop of turns and pauses at once, the rest are still pictures. The sprite comes back
 * without a parent, for the caller to place.
 */
#include "toolkit/CurrencyIcon.h"

#include <utility>
#include <vector>

#include "core/DownloadedPicture.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"

namespace game {
namespace {

constexpr int FRAMES = 9;

// One turn of a strip, back to its first frame.
Action* turn(std::vector<RefPtr<SpriteFrame>> frames) {
    // The pause after a turn shows the frame it ended on, hence the first one again: ten frames of
    // 0.1 seconds, one second a turn. The list is a copy, so makeDiamond can pass the same frames
    // twice.
    frames.push_back(frames.front());
    return action::animate({.frames = std::move(frames), .delayPerFrame = 0.1f});
}

Sprite* makeCoin() {
    const auto frames = cutIntoCells("effect_coin.png", FRAMES, 1);
    Sprite* coin = Sprite::create(frames.front());
    coin->runAction(action::repeatForever(action::sequence({turn(frames), action::delay(3)})));
    return coin;
}

Sprite* makeDiamond() {
    const auto frames = cutIntoCells("effect_diamond.png", FRAMES, 1);
    Sprite* diamond = Sprite::create(frames.front());
    // Two turns with pauses of 1, 1 and 2 seconds make a cycle of six seconds.
    diamond->runAction(action::repeatForever(
        action::sequence({action::delay(1), turn(frames), action::delay(1), turn(frames), action::delay(2)})));
    return diamond;
}

}  // namespace

Sprite* makeCurrencyIcon(Currency currency) {
    switch (currency) {
        case Currency::Gold:
            return makeCoin();
        case Currency::Diamond:
            return makeDiamond();
        case Currency::Seal:
            return Sprite::create("icon_seal.png");
        case Currency::Crystal:
            return Sprite::create("crystal.png");
        case Currency::EventPoint:
            // Each event brings its own; it may not have arrived yet.
            return createSpriteOrEmpty("event_point.png", {});
        case Currency::None:
            break;
    }
    return nullptr;
}

}  // namespace game
