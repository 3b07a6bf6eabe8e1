#pragma once

#include <cstdio>
#include <map>
#include <set>
#include <string>

#include "support/game/SoloBattle.h"

namespace game {

// Which skills the boss has used, and how often they hit, from what the game reports of them.
class BossDiary {
public:
    struct Use {
        int casts = 0;
        int hits = 0;
    };

    explicit BossDiary(SoloBattle& solo) {
        solo.onRequest = [this, boss = solo.battle->getBossNo()](const JsonDocument& request) { note(request, boss); };
    }

    const std::map<int, Use>& getUses() const { return _uses; }

    // "125:3/1" is skill 125, cast three times, of which one hit somebody.
    std::string tell() const {
        std::string text;
        for (const auto& [skill, use] : _uses)
            text += std::to_string(skill) + ":" + std::to_string(use.casts) + "/" + std::to_string(use.hits) + " ";
        return text;
    }

private:
    void note(const JsonDocument& request, int boss) {
        const std::string type = request["type"].asText();
        const int skill = request["skillNo"].asInt();
        const bool isHit = request["recUnitList"].size() > 0;
        if (type == "12" && request["unitType"].asText() == "M" && request["no"].asInt() == boss) {
            const std::string step = request["skillType"].asText();
            if (step == "startSkill") ++_uses[skill].casts;
            if (step == "endSkill" && isHit) ++_uses[skill].hits;
        }
        // What it has left on the ground strikes again and again.
        for (const JsonView impact : request["tileImpactList"]) {
            const std::string tile = impact["tileObjectKey"].asText();
            int owner = 0;
            if (std::sscanf(tile.c_str(), "SKILL%d_", &owner) == 1 && _uses.contains(owner) &&
                _tiles.insert(tile).second)
                ++_uses[owner].hits;
        }
    }

    std::map<int, Use> _uses;
    std::set<std::string> _tiles;  // that have hit somebody
};

}  // namespace game
