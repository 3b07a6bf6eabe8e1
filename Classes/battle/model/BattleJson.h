#pragma once

#include "battle/model/UnitId.h"
#include "engine/base/Value.h"
#include "lib/JsonView.h"

namespace game {

// How the battle's messages write cells and units. What is missing is no cell and no unit.
Cell readCell(const JsonView& json, const char* x = "x", const char* y = "y");
// The cells of a list that lie on the battlefield.
std::vector<Cell> readCells(const JsonView& list);
UnitId readUnitId(const JsonView& json, const char* type = "unitType", const char* no = "no");
// A unit as lists such as "recUnitList" write it.
inline UnitId readListedUnit(const JsonView& json) {
    return readUnitId(json, "recUnitType", "recNo");
}

Value writeCell(Cell cell);

// The number that a text is; -1 for any other text.
int numberIn(const std::string& text);
// A cell as maps write it, "x:y". One that does not lie on the battlefield is none, which is written "-1:-1".
Cell parseCell(const std::string& text);
std::string formatCell(Cell cell);

}  // namespace game
