/*
 * Flies a bullet with an optional tail to a unit or a cell and then ends the animation.
 * makeBullet() prepares all of it unseen, fly() shows it and starts the updates, and each update
 * moves it on until it is near enough to land. The tail follows the places that the bullet has
 * recorded on its way.
 */
#include "battle/unit/FlyingEffect.h"

#include <algorithm>
#include <cmath>

#include "battle/model/CellPlaces.h"
#include "core/DownloadedPicture.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "lib/Geometry.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "toolkit/EffectSprite.h"

namespace game {
namespace {

constexpr int TAIL_PIECES = 4;
constexpr float TAIL_SCALE = 0.2f;
constexpr float REMOVE_DELAY = 0.06f;

}  // namespace

void FlyingEffect::joinAfter(float delay) {
    runAction(action::sequence({action::delay(delay), action::call([this] { joinAnimation(); })}));
}

void FlyingEffect::makeBullet(int effectNo, Vec2 start, float tailDelay) {
    const Effect* effect = gameData().findEffect(effectNo);
    _bullet = effect ? makeEffectSprite(*effect) : nullptr;
    // An unknown effect leaves no bullet; fly() then lands at once.
    if (!_bullet) return;
    _speed = effect->getMoveSpeed();
    _turns = effect->isTurning();
    _tailDelay = tailDelay;
    _bullet->setPosition(start);
    _bullet->setOpacity(0);
    addChild(_bullet);
    if (effect->hasTail()) makeTail(effect->getImgNo());
}

void FlyingEffect::makeTail(int imgNo) {
    const std::string prefix = "effect/" + std::to_string(imgNo) + "_tail_";
    // Goes from big to small, with scales of 0.8, 0.6, 0.4 and 0.2. The order matters: dragTail()
    // puts later pieces further behind. A picture that can't be had leaves a shorter tail.
    for (int size = TAIL_PIECES; size > 0; --size) {
        Sprite* piece = createSpriteFromWritablePath(prefix + std::to_string(randomInt(1, 3)) + ".png");
        if (!piece) continue;
        piece->setPosition(_bullet->getPosition());
        piece->setScale(static_cast<float>(size) * TAIL_SCALE);
        piece->setOpacity(0);
        piece->runAction(action::repeatForever(action::rotateBy(0.5f, randomInt(0, 1) == 1 ? -180 : 180)));
        addChild(piece);
        _tail.emplace_back(piece);
    }
}

void FlyingEffect::showTail() {
    // Smaller pieces are fainter: scale 0.8 gives 204 and 0.2 gives 51.
    for (const auto& piece : _tail) piece->setOpacity(static_cast<int>(piece->getScale() * 255));
}

// Asks for the place anew each time, as the target may walk. For a cell the goal set in fly()
// stays.
void FlyingEffect::followTarget() {
    if (_target) _goal = _target->getRoot()->getPosition();
    if (_turns) _bullet->setRotation(turnTowards(_goal, _bullet->getPosition()));
}

void FlyingEffect::fly() {
    const bool hasGoal = _target || !_targetCell.isNone();
    // Without a bullet, a speed or a goal it still has to land, or the animation would never end.
    if (!_bullet || _speed <= 0 || !hasGoal) {
        land();
        return;
    }
    if (!_target) _goal = positionOf(_targetCell);
    followTarget();
    _bullet->setOpacity(255);
    if (_bulletHead) _bulletHead->setOpacity(255);
    showTail();
    // The first trace is the start, so dragTail() always has a place to fall back on.
    _traces = {{0, _bullet->getPosition()}};
    scheduleUpdate();
}

void FlyingEffect::land() {
    keepForFrame();
    unscheduleUpdate();
    endAnimation();
}

float FlyingEffect::getHitRadius() const {
    // A unit of size 1 gives 22. A bullet 100 wide gives 25, and the larger one counts.
    const float body = _target ? static_cast<float>(_target->getSize() + 2) * 4 + 10 : 0;
    return std::max(body, _bullet->getWidth() / 4);
}

void FlyingEffect::update(float dt) {
    followTarget();
    const Vec2 way = _goal - _bullet->getPosition();
    const float radius = getHitRadius();
    // Also keeps the division below from a length of 0, since a bullet right on its goal has
    // landed here.
    if (std::abs(way.x) <= radius && std::abs(way.y) <= radius) {
        land();
        return;
    }
    // A long frame does not carry it past the target.
    const float part = std::min(_speed * dt / way.length(), 1.0f);
    // With speed 300, a frame of 0.1 seconds and 20 left to go, the part is 1.5 and is cut to 1.
    _bullet->setPosition(_bullet->getPosition() + way * part);
    if (_bulletHead) _bulletHead->setPosition(_bullet->getPosition());
    _time += dt;
    dragTail();
}

void FlyingEffect::dragTail() {
    if (_tail.empty()) return;
    _traces.push_back({_time, _bullet->getPosition()});
    const float delay = _tailDelay > 0 ? _tailDelay : static_cast<float>(randomInt(15, 19)) * 0.01f;
    for (size_t i = 0; i < _tail.size(); ++i) {
        // Piece i stands where the bullet was i delays ago. At time 0.15 with a delay of 0.06,
        // piece 2 looks for 0.03 and takes the last trace not later than that.
        const float then = _time - static_cast<float>(i) * delay;
        const auto later =
            std::find_if(_traces.begin() + 1, _traces.end(), [then](const Trace& trace) { return trace.time > then; });
        _tail[i]->setPosition(std::prev(later)->position);
    }
}

void FlyingEffect::removeSoon() {
    runAction(action::sequence({action::delay(REMOVE_DELAY), action::removeSelf()}));
}

void FlyingEffect::onExit() {
    Layer::onExit();
    unscheduleUpdate();
    // The effect may outlast its time on the scene, so it forgets the units and its tail here.
    _unit = nullptr;
    _target = nullptr;
    _tail.clear();
}

}  // namespace game
