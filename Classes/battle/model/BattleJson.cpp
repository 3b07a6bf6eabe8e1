/*
 * Turns the JSON of the battle's messages and the "x:y" texts of maps into cells and unit ids, and
 * writes cells back. Bad input does not raise an error here: it ends as the default cell or unit,
 * which callers have to test for.
 */
#include "battle/model/BattleJson.h"

#include <charconv>

#include "battle/model/BattleGrid.h"
#include "lib/Strings.h"

namespace game {

Cell readCell(const JsonView& json, const char* x, const char* y) {
    // With only one of the two keys there is no cell at all, never a half-filled one.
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

int numberIn(const std::string& text) {
    int number = -1;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    // The whole text has to be used up: "12a" yields 12 but stops at the "a", so the result is -1.
    return error == std::errc() && stop == end ? number : -1;
}

Cell parseCell(const std::string& text) {
    const TextPieces pieces = split(text, ":");
    const Cell cell{numberIn(pieces[0]), numberIn(pieces[1])};
    // A coordinate that was no number is -1 by now, so this one range check catches it along with
    // cells like "96:0".
    return BattleGrid::contains(cell) ? cell : Cell();
}

std::string formatCell(Cell cell) {
    return std::to_string(cell.x) + ":" + std::to_string(cell.y);
}

}  // namespace game
