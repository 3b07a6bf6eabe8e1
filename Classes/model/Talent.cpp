/*
 * Fills a talent from the att_ fields of a JSON record and names its picture by its number: talent
 * 7 has attribute_7.png.
 */
#include "model/Talent.h"

namespace game {

Talent* Talent::create(const JsonView& json) {
    return makeRecord<Talent>(json);
}

void Talent::setJsonData(const JsonView& json) {
    read(json, "att_no", _no);
    read(json, "att_useJob", _useJob);
    read(json, "att_skillNo", _skillNo);
    read(json, "att_name", _name);
    read(json, "att_desc", _desc);
}

std::string Talent::getImageFileName() const {
    return "attribute_" + std::to_string(_no) + ".png";
}

}  // namespace game
