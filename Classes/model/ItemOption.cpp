/*
 * Makes, copies and fills the records of item options.
 */
#include "model/ItemOption.h"

namespace game {

ItemOption* ItemOption::create(const JsonView& json) {
    return makeRecord<ItemOption>(json);
}

ItemOption* ItemOption::clone(const ItemOption& other) {
    return copyRecord(other);
}

// Assigns every field without checking for its key, so a partial JSON also overwrites the fields
// it lacks.
void ItemOption::setJsonData(const JsonView& json) {
    _no = json["o_no"].asInt();
    _type = json["o_type"].asText();
    _value = json["o_value"].asInt();
    _grade = json["o_grade"].asInt();
    _level = json["o_level"].asInt();
    _desc = json["o_desc"].asText();
}

}  // namespace game
