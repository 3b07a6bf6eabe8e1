/*
 * Copies an option record and fills it from JSON; each read replaces all six fields, present in
 * the reply or not.
 */
#include "model/OptAbil.h"

namespace game {

OptAbil* OptAbil::clone(const OptAbil& other) {
    return copyRecord(other);
}

void OptAbil::setJsonData(const JsonView& json) {
    _no = json["o_no"].asInt();
    _type = json["o_type"].asText();
    _value = json["o_value"].asInt();
    _grade = json["o_grade"].asInt();
    _level = json["o_level"].asInt();
    _desc = json["o_desc"].asText();
}

}  // namespace game
