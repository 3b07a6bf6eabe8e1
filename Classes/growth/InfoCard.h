#pragma once

#include <functional>

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Talent;
class Skill;

// A slab that introduces a skill at its level: its picture, which may be a button, its name and what it does. For a
// blank one, number -1, an empty place.
Node* makeSkillCard(const Skill& skill, float width, std::function<void()> onClickPicture = {});
// A talent below the skill that it changes. `chosenNo` is the one that the skill already has, or
// `Talent::EMPTY_SLOT`.
Node* makeTalentCards(const Talent& talent, const Skill& skill, int chosenNo, float width,
                      std::function<void()> onClickSkill = {});

}  // namespace game
