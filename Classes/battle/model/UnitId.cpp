/*
 * Translates unit types to the letters of the battle's messages and back; "none" needs no case of
 * its own, since unknown letters read as None.
 */
#include "battle/model/UnitId.h"

namespace game {

UnitType unitTypeOf(std::string_view letter) {
    if (letter == "C") return UnitType::Hero;
    if (letter == "M") return UnitType::Monster;
    return UnitType::None;
}

const char* letterOf(UnitType type) {
    switch (type) {
        case UnitType::Hero:
            return "C";
        case UnitType::Monster:
            return "M";
        default:
            return "none";
    }
}

}  // namespace game
