#include "model/Structure.h"

#include <algorithm>

#include "core/ResourceManager.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int MAX_GRADE_PICTURE = 5;
constexpr int GLOW_TAG = 1100;
constexpr int WORK_TAG = 1;

// What a building's animation is, by its number.
enum class Work { None, Glow, Frames, FramesThereAndBack };
Work getWork(int structureNo) {
    switch (structureNo) {
        case 6:
        case 7:
            return Work::Glow;
        case 8:
            return Work::Frames;
        case 9:
        case 12:
            return Work::FramesThereAndBack;
        default:
            return Work::None;
    }
}

std::string getPictureName(int structureNo, int picture) {
    return "structure_" + std::to_string(structureNo) + "_" + std::to_string(picture) + ".png";
}

std::vector<RefPtr<SpriteFrame>> findPictures(int structureNo, std::initializer_list<int> pictures) {
    std::vector<RefPtr<SpriteFrame>> frames;
    for (const int picture : pictures) frames.emplace_back(findPicture(getPictureName(structureNo, picture)));
    return frames;
}

std::vector<std::string> readTexts(const JsonDocument& list) {
    std::vector<std::string> texts;
    for (const JsonView element : list) texts.push_back(element.asText());
    return texts;
}

}  // namespace

Structure::Structure() = default;
Structure::~Structure() = default;

void Structure::setJsonData(const JsonView& json) {
    _no = json["s_no"].asInt();
    _name = json["s_name"].asText();
    _grade = json["s_grade"].asInt();
    _maxGrade = json["s_maxGrade"].asInt();
    if (const JsonView tabs = json["s_subTabList"]) _subTabs = readTexts(JsonDocument::copy(tabs));
    if (const JsonView descs = json["s_descList"]) _descs = readTexts(JsonDocument::copy(descs));
    if (const JsonView costs = json["s_costList"]) {
        _costs.clear();
        const JsonDocument list = JsonDocument::copy(costs);
        for (const JsonView pair : list) _costs.push_back({pair[0].asInt64(), pair[1].asInt64()});
    }
    read(json, "s_isEnable", _enabled);
}

std::string Structure::getImageFileName() const {
    // The tenth building has the looks of the first.
    return getPictureName(_no == 10 ? 1 : _no, std::min(_grade, MAX_GRADE_PICTURE));
}

std::string Structure::getImageFileNameNextGrade() const {
    return getPictureName(_no == 10 ? 1 : _no, std::min(_grade, MAX_GRADE_PICTURE - 1) + 1);
}

bool Structure::showsGrade() const {
    constexpr int GUILD = 5;
    return _no != GUILD && getWork(_no) == Work::None;
}

Sprite* Structure::getSpriteWithAnimated(int grade) const {
    const std::string prefix = "structure_" + std::to_string(_no) + "_" + std::to_string(grade) + "_";
    std::vector<RefPtr<SpriteFrame>> frames;
    for (const char* frame : {"1", "2", "3"}) frames.emplace_back(findPicture(prefix + frame + ".png"));
    auto* building = Sprite::create(frames.front());
    building->runAction(action::repeatForever(action::animate({.frames = frames, .delayPerFrame = 0.15f})));
    return building;
}

void Structure::setSpriteImg(Sprite* sprite) {
    if (_sprite == sprite) return;
    if (_sprite) _sprite->removeFromParent();
    _sprite = sprite;
}

void Structure::beginAnimation() {
    _animating = true;
    if (!_sprite || _sprite->findChild(GLOW_TAG) || _sprite->findAction(WORK_TAG)) return;
    switch (getWork(_no)) {
        case Work::None:
            break;
        case Work::Glow: {
            ResourceManager::replaceImgWithSpriteFrame(_sprite, getPictureName(_no, 2));
            auto* glow = Sprite::create("structure_" + std::to_string(_no) + "_effect.png");
            glow->setPosition(centreOf(_sprite));
            glow->runAction(action::repeatForever(action::sequence({action::fadeOut(1), action::fadeIn(1)})));
            _sprite->addChild(glow, 0, GLOW_TAG);
            break;
        }
        case Work::Frames:
            _sprite->runAction(action::repeatForever(action::sequence(
                                   {action::animate({.frames = findPictures(_no, {1, 2, 3}), .delayPerFrame = 0.3f}),
                                    action::delay(2)})),
                               WORK_TAG);
            break;
        case Work::FramesThereAndBack:
            _sprite->runAction(action::repeatForever(action::animate(
                                   {.frames = findPictures(_no, {1, 2, 3, 4, 4, 3, 2, 1}), .delayPerFrame = 0.25f})),
                               WORK_TAG);
            break;
    }
}

void Structure::endAnimation() {
    constexpr int ALWAYS_WORKING = 9;
    _animating = false;
    const Work work = getWork(_no);
    if (!_sprite || work == Work::None || _no == ALWAYS_WORKING) return;
    if (work == Work::Glow) {
        _sprite->removeChildByTag(GLOW_TAG);
    } else {
        _sprite->stopActionByTag(WORK_TAG);
    }
    ResourceManager::replaceImgWithSpriteFrame(_sprite, getPictureName(_no, 1));
}

}  // namespace game
