/*
 * Moves the map editor's marks between JSON and memory, where each cell is held as text in the
 * JSON. Reading fills the fixed places by their index and the two lists by appending, and writing
 * sends all of them out again under the same keys. The toggles change the lists in place and let
 * the number of erased entries decide whether to add one.
 */
#include "developer/MapFile.h"

#include <algorithm>

#include "battle/model/BattleJson.h"
#include "lib/JsonValues.h"

namespace game {
namespace {

template <class Cells>
void readPoints(const JsonView& json, Cells& points) {
    // The array's size decides how many entries are read, so further ones in the JSON are ignored.
    for (size_t i = 0; i < points.size(); ++i) points[i] = parseCell(json[static_cast<int>(i)].asText());
}

template <class Cells>
Value writePoints(const Cells& points) {
    ValueList list;
    for (const Cell cell : points) list.emplace_back(formatCell(cell));
    return list;
}

}  // namespace

MapFile MapFile::read(const JsonView& json) {
    MapFile map;
    readPoints(json["characterIndex"], map.heroPoints);
    readPoints(json["monsterIndex"], map.monsterPoints);
    map.bossPoint = parseCell(json["bossIndex"].asText());
    // Entries that are no cell are dropped here, while the places above keep theirs so that the
    // others hold their index.
    for (const JsonView index : json["blockArea"])
        if (const Cell cell = parseCell(index.asText()); !cell.isNone()) map.blockList.push_back(cell);
    for (const JsonView terrain : json["terrainObject"])
        if (const Cell cell = parseCell(terrain["index"].asText()); !cell.isNone())
            map.terrainList.push_back({cell, terrain["tNo"].asInt()});
    return map;
}

std::string MapFile::write(int dungeonNo) const {
    ValueList terrains;
    for (const Terrain& terrain : terrainList)
        terrains.emplace_back(ValueMap{{"tNo", terrain.no}, {"index", formatCell(terrain.cell)}});
    return mapToJson({{"dungeon", dungeonNo},
                      {"characterIndex", writePoints(heroPoints)},
                      {"monsterIndex", writePoints(monsterPoints)},
                      {"bossIndex", formatCell(bossPoint)},
                      {"blockArea", writePoints(blockList)},
                      {"terrainObject", std::move(terrains)}});
}

void MapFile::toggleBlock(Cell cell) {
    if (std::erase(blockList, cell) == 0) blockList.push_back(cell);
}

void MapFile::toggleTerrain(Cell cell, int no) {
    // An entry on the cell goes whatever its number is, so changing terrain 2 into 3 takes two
    // calls: the first removes 2, the second adds 3.
    if (std::erase_if(terrainList, [cell](const Terrain& terrain) { return terrain.cell == cell; }) == 0)
        terrainList.push_back({cell, no});
}

}  // namespace game
