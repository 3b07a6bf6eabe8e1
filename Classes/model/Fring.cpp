#include "model/Fring.h"

#include <algorithm>

#include "core/ResourceManager.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "model/GameData.h"
#include "model/Item.h"
#include "toolkit/Layout.h"

namespace game {

void Fring::setJsonData(const JsonView& json) {
    read(json, "r_no", _rNo);
    read(json, "d_no", _dungeonNo);
    read(json, "adv_no", _adventureNo);
    read(json, "f_no", _no);
    read(json, "f_level", _level);
    read(json, "f_exp", _exp);
    read(json, "f_grade", _grade);
    read(json, "f_chapter", _specialChapter);
    read(json, "f_cTime", _coolTime);
    read(json, "is_complete", _complete);
    read(json, "f_name", _name);
    read(json, "remainTime", _remainTime);
    read(json, "f_imgNo", _imgNo);
    read(json, "is_success", _success);
    if (const JsonView end = json["end_date"]) _endTime = readServerTime(end.asText());
}

std::string Fring::getImageFilename() const {
    return _no <= 0 ? "item_default_use.png" : "fring_thumb_" + std::to_string(_imgNo) + ".png";
}

Node* Fring::getFringImage(bool bobs) const {
    constexpr float BOB = 0.5f;
    Sprite* icon = Sprite::create("item_empty2.png");
    icon->setColor(BLACK);
    const std::string frame = "item_bg" + std::to_string(std::clamp(_grade, 1, MAX_GRADE)) + "_2.png";
    addAt(icon, Sprite::create(frame), centreOf(icon), ANCHOR_CENTER, 2);
    Sprite* picture = ResourceManager::createSpriteOrEmpty("fring/" + getImageFilename(), Item::ICON_SIZE);
    addAt(icon, picture, centreOf(icon), ANCHOR_CENTER, 5);
    if (bobs)
        picture->runAction(
            action::repeatForever(action::sequence({action::moveBy(0.4f, {0, BOB}), action::moveBy(0.4f, {0, -BOB})})));
    return icon;
}

Color3B Fring::getGradeColor() const {
    return Item::getGradeColor(std::clamp(_grade, 0, MAX_GRADE));
}

std::string Fring::getGradeName() const {
    return _grade < 0 || _grade > MAX_GRADE ? std::string() : Item::getGradeName(_grade);
}

const std::vector<int64_t>& Fring::getExpList() const {
    return gameData().getFringExpList(_grade);
}

}  // namespace game
