#pragma once

#include <array>
#include <string>
#include <vector>

#include "battle/model/Cell.h"
#include "lib/JsonView.h"

namespace game {

// What the map editor draws on a battlefield, as its files "mapData_N.json" keep it. A place that is not set is no
// cell.
struct MapFile {
    struct Terrain {
        Cell cell;
        int no = 0;
    };

    static MapFile read(const JsonView& json);
    std::string write(int dungeonNo) const;

    // Marks a cell, or takes the mark away again.
    void toggleBlock(Cell cell);
    void toggleTerrain(Cell cell, int no);

    std::array<Cell, 5> heroPoints;
    std::array<Cell, 2> monsterPoints;
    Cell bossPoint;
    std::vector<Cell> blockList;
    std::vector<Terrain> terrainList;
};

}  // namespace game
