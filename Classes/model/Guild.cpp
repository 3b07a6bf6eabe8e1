/*
 * Fills a guild from JSON and turns a permission number into the text and the colour that stand
 * for it. The two lookups need no guild, since they work from the number alone.
 */
#include "model/Guild.h"

#include "constants/Colours.h"
#include "core/Texts.h"

namespace game {

Guild* Guild::create(const JsonView& json) {
    return makeRecord<Guild>(json);
}

// The master's name is not among these keys; it comes through setMasterName.
void Guild::setJsonData(const JsonView& json) {
    read(json, "g_no", _no);
    read(json, "g_name", _name);
    read(json, "g_level", _level);
    read(json, "g_exp", _exp);
    read(json, "g_notice", _notice);
    read(json, "g_intro", _intro);
    read(json, "g_minTaxRate", _minTaxRate);
    read(json, "g_peopleCnt", _peopleCount);
    read(json, "g_maxPeopleCnt", _maxPeopleCount);
    read(json, "reg_date", _regDate);
    read(json, "g_emblem", _emblem);
}

std::string Guild::getPermissionName(int permission) {
    switch (permission) {
        case -1:
            return text("0234");
        case 0:
            return text("0229");
        case 1:
            return text("0235");
        case 2:
            return text("0237");
        default:
            return {};
    }
}

// The cases are the same as in getPermissionName, so a new permission needs a row in both. Until
// then a number such as 3 gets an empty name and black.
Color3B Guild::getPermissionColor(int permission) {
    switch (permission) {
        case -1:
            return COLOR_SILVER;
        case 0:
            return COLOR_LIGHT_GREY;
        case 1:
            return COLOR_STEEL_BLUE;
        case 2:
            return COLOR_GOLD;
        default:
            return BLACK;
    }
}

}  // namespace game
