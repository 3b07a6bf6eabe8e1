/*
 * Reads a skin of a job from JSON, copies it for a wearer and names its portrait file.
 */
#include "model/JobSkin.h"

#include "model/Item.h"

namespace game {

JobSkin* JobSkin::create(const JsonView& json) {
    return makeRecord<JobSkin>(json);
}

// Defined here because the header only forward-declares Item, which RefPtr needs complete to copy
// or release it.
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
    // Only 1 counts as true. Without the key the flag keeps its value, so a partial reply doesn't
    // hide the skin.
    if (const JsonView visible = json["js_visible"]) _isVisible = visible.asInt() == 1;
    read(json, "js_effectData", _effectData);
    if (const JsonView isNew = json["js_isNew"]) _isNew = isNew.asInt() == 1;
    if (const JsonView item = json["bonusItemInfo"]) _bonusItem = Item::create(item);
}

std::string JobSkin::getImageFileName() const {
    const std::string no = std::to_string(_no);
    return "/skin/" + no + "/character_" + no + "_thumb.png";
}

}  // namespace game
