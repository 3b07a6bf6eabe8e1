#pragma once

#include "battle/model/UnitId.h"
#include "core/JsonView.h"
#include "engine/base/Value.h"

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

}  // namespace game
