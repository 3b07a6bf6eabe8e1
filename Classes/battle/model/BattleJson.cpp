#include "battle/model/BattleJson.h"

#include "battle/model/BattleGrid.h"

namespace game {

Cell readCell(const JsonView& json, const char* x, const char* y) {
    return json[x] && json[y] ? Cell{json[x].asInt(-1), json[y].asInt(-1)} : Cell();
}

std::vector<Cell> readCells(const JsonView& list) {
    std::vector<Cell> cells;
    for (const JsonView element : list)
        if (const Cell cell = readCell(element); BattleGrid::contains(cell)) cells.push_back(cell);
    return cells;
}

UnitId readUnitId(const JsonView& json, const char* type, const char* no) {
    const UnitType known = unitTypeOf(json[type].asText());
    return known == UnitType::None ? UnitId() : UnitId{known, json[no].asInt(-1)};
}

Value writeCell(Cell cell) {
    return ValueMap{{"x", cell.x}, {"y", cell.y}};
}

}  // namespace game
