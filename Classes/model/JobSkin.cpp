#include "model/JobSkin.h"

#include "core/PictureSheet.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "model/Item.h"

namespace game {
namespace {

constexpr int WAIT_FRAMES = 9;
constexpr float WAIT_DELAY = 0.1f;
constexpr Size FIGURE_SIZE{300, 300};

}  // namespace

JobSkin::JobSkin() = default;
JobSkin::JobSkin(const JobSkin& other) = default;
JobSkin::~JobSkin() = default;

JobSkin* JobSkin::clone(const JobSkin& other) {
    JobSkin* copy = copyRecord(other);
    copy->_isNew = false;
    copy->_bonusItem = nullptr;
    return copy;
}

void JobSkin::setJsonData(const JsonView& json) {
    read(json, "js_no", _no);
    read(json, "js_job", _jobNo);
    read(json, "js_name", _name);
    read(json, "js_desc", _desc);
    read(json, "js_price", _price);
    if (const JsonView visible = json["js_visible"]) setIsVisible(visible.asInt());
    read(json, "js_effectData", _effectData);
    if (const JsonView isNew = json["js_isNew"]) setIsNew(isNew.asInt());
    if (const JsonView item = json["bonusItemInfo"]) _bonusItem = Item::create(item);
}

std::string JobSkin::getImageFileName() const {
    const std::string no = std::to_string(_no);
    return "/skin/" + no + "/character_" + no + "_thumb.png";
}

Sprite* JobSkin::getSpriteForFrontWait() {
    const std::string name = "character_" + std::to_string(_no) + "_front_wait";
    if (!_frontWait) _frontWait = PictureSheet::get("skin/" + std::to_string(_no) + "/" + name + ".plist");

    std::vector<RefPtr<SpriteFrame>> frames;
    for (int i = 1; _frontWait && i <= WAIT_FRAMES; ++i)
        if (auto* frame = SpriteFrameCache::getInstance()->find(name + "_000" + std::to_string(i) + ".png"))
            frames.emplace_back(frame);
    if (frames.empty()) return Sprite::createEmpty(FIGURE_SIZE);

    auto* figure = Sprite::create(frames.front());
    figure->runAction(action::repeatForever(action::animate({.frames = frames, .delayPerFrame = WAIT_DELAY})));
    return figure;
}

}  // namespace game
