#pragma once

#include <string>
#include <vector>

#include "lib/JsonView.h"
#include "model/Character.h"
#include "model/Dungeon.h"

namespace game {

// Those who have cleared a challenge dungeon together, as they were then.
struct ClearTeam {
    int clearNo = 0;
    RefPtr<Dungeon> dungeon;
    std::string time;  // that it took, in the server's words
    std::string date;
    std::vector<RefPtr<Character>> members;
    size_t ownerIndex = 0;  // of the party

    // Reads a ranking's entry; one that names no dungeon is about the week's.
    static ClearTeam read(const JsonView& entry, const Dungeon& weeks);

    // An unknown character for a team without members.
    const Character& getOwner() const;
    bool isOurs() const;
};

}  // namespace game
