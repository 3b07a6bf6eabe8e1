#pragma once

#include <string>
#include <utility>
#include <vector>

#include "model/Player.h"
#include "model/Structure.h"
#include "support/game/ServerData.h"

namespace game {

// The village's buildings as the local server has them, each at a grade of its own.
inline void loadStructures(const std::string& language = "kr") {
    const JsonDocument list = JsonDocument::parse(getStructureList(language));
    std::vector<RefPtr<Structure>> structures;
    for (const JsonView entry : list) {
        Structure* structure = structures.emplace_back(Structure::create(entry));
        if (structure->getMaxGrade() > 1) structure->setGrade(1 + structure->getNo() % structure->getMaxGrade());
    }
    player().setStructureList(std::move(structures));
}

}  // namespace game
