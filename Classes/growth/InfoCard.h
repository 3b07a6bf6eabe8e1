#pragma once

#include <string>

#include "core/Game.h"
#include "engine/base/Types.h"

namespace engine {
class NinePatch;
class Node;
}  // namespace engine

namespace game {

class Skill;

struct InfoCard {
    Node* picture = nullptr;
    std::string title;
    Color3B titleColor;
    Node* state = nullptr;  // below the title; none when null
    std::string kind;       // at the right end of the same line
    Color3B kindColor;
    std::string description;
};

// A slab that introduces a skill or a talent: its picture, its name and what it does.
NinePatch* makeInfoCard(const InfoCard& card, float width);
// The card of a skill at its level; of a blank one, number -1, an empty place.
NinePatch* makeSkillCard(const Skill& skill, float width);

}  // namespace game
