#pragma once

#include <string>
#include <vector>

#include "lib/Game.h"

namespace game {

class Skill;

struct SkillLine {
    std::string name;
    std::string value;
};

// What a skill costs and does at a level, in words. Nothing for a level that it does not have.
std::vector<SkillLine> describeLevel(const Skill& skill, int level);

}  // namespace game
