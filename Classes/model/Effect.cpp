#include "model/Effect.h"

#include <algorithm>
#include <cmath>

#include "constants/Colours.h"
#include "core/ResourceManager.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Sprite.h"
#include "engine/render/TextureCache.h"
#include "lib/Colour.h"
#include "model/GameData.h"
#include "model/SkillNumbers.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int MOST_FRAMES = 256;
constexpr int PARTICLES_TAG = 601;

// Sheets of three columns, however many frames they hold.
bool hasThreeColumns(int effectNo, int frames) {
    return (effectNo >= 102 && effectNo <= 111) || (effectNo > 148 && frames > 9) ||
           isOneOf(effectNo, {27, 82, 93, 114, 123, 124, 136, 140, 145});
}

Sprite* createParticles(const std::string& plist) {
    auto* place = Sprite::create("tile_area.png");
    place->setOpacity(0);
    auto* particles = ParticleSystem::create(ResourceManager::getDocumentPath(plist));
    particles->setScale(0.3f);
    particles->setPosition(centreOf(place));
    place->addChild(particles, 0, PARTICLES_TAG);
    return place;
}

void addMessage(Node* sprite, const std::string& message) {
    auto* label = Label::create({.text = message, .size = 9, .color = COLOR_YELLOW});
    label->setPosition(centreOf(sprite));
    label->runAction(action::sequence(
        {action::scaleTo(0.3f, 1.3f), action::delay(0.5f), action::fadeOut(0.5f), action::removeSelf()}));
    sprite->addChild(label, 1, Effect::MESSAGE_TAG);
}

}  // namespace

void Effect::setJsonData(const JsonView& json) {
    constexpr float MILLISECOND = 0.001f;
    read(json, "effect_no", _no);
    read(json, "type", _type);
    read(json, "img_no", _imgNo);
    if (const JsonView frames = json["frame_cnt"]) _frameCnt = std::clamp(frames.asInt(), 0, MOST_FRAMES);
    if (const JsonView delay = json["dpu_ms"]) _dpu = delay.asFloat() * MILLISECOND;
    if (const JsonView speed = json["moveSpeed_ms"]) _moveSpeed = speed.asFloat() * MILLISECOND;
    read(json, "is_fixScale", _fixScale);
    read(json, "scale_factor", _scaleFactor);
    read(json, "pos_y", _posY);
    read(json, "pos_value", _posValue);
    read(json, "is_tail", _tail);
    read(json, "is_rotate", _rotates);
    read(json, "z_order", _zOrder);
    read(json, "desc", _desc);
    read(json, "color", _color);
}

std::string Effect::getFileName() const {
    return "effect/effect_" + std::to_string(_imgNo) + (_frameCnt == 0 ? ".plist" : ".png");
}

int Effect::getWidthPartition() const {
    if (_frameCnt <= 2) return std::max(_frameCnt, 0);
    const int square = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(_frameCnt))));
    return hasThreeColumns(_no, _frameCnt) ? 3 : std::max(square, 3);
}

int Effect::getheightPartition() const {
    const int columns = getWidthPartition();
    return columns == 0 ? 1 : (_frameCnt + columns - 1) / columns;
}

std::vector<RefPtr<SpriteFrame>> Effect::cutFrames() const {
    const std::string sheet = ResourceManager::getDocumentPath(getFileName());
    const bool isWhole = _type == "EXCEP1";
    return cutIntoCells(sheet, isWhole ? 1 : getWidthPartition(), isWhole ? 1 : getheightPartition(), _frameCnt);
}

Action* Effect::animate(const std::vector<RefPtr<SpriteFrame>>& frames, int loops) const {
    const float lag = _type == "TILE_RAND" ? static_cast<float>(randomInt(-20, 19)) * 0.001f : 0;
    return action::repeat(action::animate({.frames = frames, .delayPerFrame = std::max(_dpu + lag, 0.0f)}), loops);
}

Action* Effect::getAnimate(int loops) const {
    const auto frames = cutFrames();
    return frames.empty() ? nullptr : animate(frames, loops);
}

Sprite* Effect::getSpriteWithAnimated(int loops, float delay) const {
    Sprite* sprite = nullptr;
    if (_frameCnt == 0) {
        sprite = createParticles(getFileName());
    } else {
        const auto frames = cutFrames();
        if (frames.empty()) {
            LOG_WARNING("The effect %d has no picture", _no);
            return nullptr;
        }
        sprite = Sprite::create(frames.front());
        play(sprite, animate(frames, loops), delay);
    }
    if (_type == "MES" && !_desc.empty()) addMessage(sprite, _desc);
    if (!_color.empty()) sprite->setColor(parseColour(_color));
    return sprite;
}

void Effect::play(Sprite* sprite, Action* animation, float delay) const {
    const auto appearAfter = [sprite](float seconds, std::vector<Action*> then) {
        sprite->setOpacity(0);
        then.insert(then.begin(), {action::delay(seconds), action::fadeTo(0, 255)});
        return action::sequence(then);
    };
    const bool isLateMessage = _type == "MES" && (_no == 191 || _no == 192);
    if (_testMode || _type == "BULLET" || _type == "TILE" || _type == "TILE_RAND" ||
        (_type == "MES" && !isLateMessage)) {
        sprite->runAction(action::repeatForever(animation));
    } else if (_type == "HIT" || _type == "BODY" || _type == "HEAD") {
        sprite->runAction(action::sequence({animation, action::removeSelf()}));
    } else if (_type == "BLAST") {
        sprite->runAction(appearAfter(delay, {animation, action::removeSelf()}));
    } else if (_type == "BLAST_ONE_IMG") {
        sprite->runAction(
            appearAfter(delay, {action::delay(_dpu * 0.8f), action::fadeTo(_dpu * 0.2f, 0), action::removeSelf()}));
    } else if (isLateMessage) {
        sprite->runAction(appearAfter(0.5f, {animation}));
    } else if (_type == "EXCEP1") {
        sprite->runAction(
            action::sequence({action::fadeTo(static_cast<float>(_frameCnt) * 0.1f, 150), action::removeSelf()}));
    }
}

float Effect::getScaleForDraw(int unitSize) const {
    if (_fixScale == 1 || unitSize == 2 || unitSize == 3) return 1;
    const bool isSmall = unitSize >= -1 && unitSize <= 1;
    return isSmall ? 1 - _scaleFactor : 1 + _scaleFactor;
}

Vec2 Effect::getPositionForDraw(int unitSize, Size picture) const {
    constexpr float TILE_HEIGHT = 28;
    const Vec2 centre{picture.width / 2, picture.height / 2};
    if (_posValue == 0) return centre + Vec2{0, _posY};
    if (_type == "BULLET" || _type == "TILE") return centre;
    return centre + Vec2{0, _posY + (static_cast<float>(unitSize) * 0.5f - 1) * TILE_HEIGHT};
}

void Effect::cacheEffect(int effectNo) {
    const Effect* effect = gameData().getEffect(effectNo);
    if (effect && effect->_frameCnt > 0)
        TextureCache::getInstance()->loadAhead(ResourceManager::getDocumentPath(effect->getFileName()));
}

}  // namespace game
