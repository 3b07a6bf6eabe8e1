#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "battle/model/Cell.h"

namespace game {

// How the battle's messages name a unit: "C" and a slot, "M" and a monster's number, or "none". An arena opponent,
// played by a monster object, is "C" with a slot of the other side.
enum class UnitType { None, Hero, Monster };

UnitType unitTypeOf(std::string_view letter);
const char* letterOf(UnitType type);

struct UnitId {
    UnitType type = UnitType::None;
    int no = 0;

    bool operator==(const UnitId&) const = default;
};

// A unit that something strikes, as it is reported to the server.
struct Hit {
    UnitId unit;
    // How many waves reached the unit; 0 is not told.
    int count = 0;

    bool operator==(const Hit&) const = default;
};

// A cell that a blast covers, and when it gets there.
struct BlastCell {
    Cell cell;
    float delay = 0;
};

}  // namespace game
