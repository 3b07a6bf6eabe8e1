/*
 * Throws short-lived pictures around a point. Each effect places its sprites and gives them one
 * action sequence that ends in removeSelf, so callers have nothing to clean up. Sprites from
 * makePiece already run an endless flip or frame animation, which goes on beside the flight.
 * shootOut works on a picture that its caller has placed, and shootStar is makePiece and shootOut
 * in a row.
 */
#include "toolkit/CoinBurst.h"

#include <cmath>
#include <numbers>

#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/render/Sprite.h"
#include "toolkit/CurrencyIcon.h"

namespace game {
namespace {

constexpr int Z_PIECE = 888;
constexpr float FALL = 120;

Sprite* makePiece(BurstKind kind) {
    if (kind == BurstKind::Coins) {
        Sprite* coin = makeCurrencyIcon(Currency::Gold);
        coin->setScale(0.6f);
        coin->runAction(action::repeatForever(action::flip(0.5f, 0, 180)));
        return coin;
    }
    const auto cells = cutIntoCells("effect_sparkle.png", 14, 1);
    Sprite* sparkle = Sprite::create(cells.front());
    sparkle->runAction(action::repeatForever(action::animate({.frames = cells})));
    return sparkle;
}

// Up and outwards, the later pieces further, then down below the origin.
Action* makeFlight(Vec2 origin, int number, float seconds) {
    // The flight is a curve whose width and height both grow with the piece's number. Piece 10
    // with a spread of 3, going left, rises 30, bends at x -30 and -36 and ends at x -42, 120
    // below the origin. To the right up to 9 is added to the spread for the rise alone, so the
    // same piece may climb to 120.
    const int spread = randomInt(1, 10);
    const bool toTheRight = randomInt(0, 1) == 1;
    const float side = toTheRight ? 1 : -1;
    const auto step = static_cast<float>(spread);
    const auto count = static_cast<float>(number);
    const float rise = count * (step + (toTheRight ? static_cast<float>(randomInt(0, 9)) : 0));
    return action::curveTo(seconds, {origin.x + side * count * step, origin.y + rise},
                           {origin.x + side * (count + 2) * step, origin.y + rise},
                           {origin.x + side * (count + 4) * step, origin.y - FALL});
}

}  // namespace

void burst(Node* parent, Vec2 origin, int countClass, float seconds, BurstKind kind) {
    // Class 1 gives 10 pieces and class 5 gives 160. The range test also keeps the shift from a
    // negative or huge count.
    const int pieces = countClass >= 1 && countClass <= 5 ? 5 << countClass : 0;
    // Counts from 1 because the number multiplies the flight: a piece 0 would not rise at all.
    for (int number = 1; number <= pieces; ++number) {
        Sprite* piece = makePiece(kind);
        piece->setPosition(origin);
        // Hidden until its delay of up to 0.4 seconds is over, or the waiting pieces would lie in
        // a heap at the origin.
        piece->setOpacity(0);
        parent->addChild(piece, Z_PIECE);
        piece->runAction(
            action::sequence({action::delay(static_cast<float>(randomInt(0, 4)) / 10),
                              action::together({action::fadeIn(0.3f), makeFlight(origin, number, seconds)}),
                              action::fadeOut(0.2f), action::removeSelf()}));
    }
}

void sparkle(Node* parent, Vec2 origin, float radius, float seconds, float scale) {
    constexpr int DIRECTIONS = 8;
    for (int i = 0; i < DIRECTIONS; ++i) {
        // Splits the full turn evenly: i = 2 gives a quarter turn, so that piece moves straight up
        // by the radius.
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / DIRECTIONS;
        Sprite* piece = makePiece(BurstKind::Sparkles);
        piece->setPosition(origin);
        piece->setScale(scale);
        parent->addChild(piece, Z_PIECE);
        piece->runAction(action::sequence(
            {action::moveBy(seconds, {radius * std::cos(angle), radius * std::sin(angle)}), action::removeSelf()}));
    }
}

void shootOut(Node* picture, float reach) {
    const auto degrees = static_cast<float>(randomInt(0, 359));
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const float seconds = static_cast<float>(randomInt(50, 199)) / 100;
    picture->setScale(0);
    // Turns the picture along with its flight: at 90 degrees, straight up, it stays unrotated.
    picture->setRotation(90 - degrees);
    picture->setOpacity(randomInt(30, 249));
    // Growth takes the first half of the time, movement and fading the whole of it. The opacity
    // ends at 5, so the removal hardly shows.
    picture->runAction(action::sequence(
        {action::together({action::scaleTo(seconds / 2, static_cast<float>(randomInt(15, 39)) / 10),
                           action::ease(Ease::ExponentialInOut,
                                        action::moveBy(seconds, {reach * std::cos(angle), reach * std::sin(angle)})),
                           action::fadeTo(seconds, 5)}),
         action::removeSelf()}));
}

void shootStar(Node* parent, Vec2 origin, float reach) {
    Sprite* star = makePiece(BurstKind::Sparkles);
    star->setPosition(origin);
    parent->addChild(star, Z_PIECE);
    shootOut(star, reach);
}

}  // namespace game
