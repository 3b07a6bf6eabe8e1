#pragma once

#include <functional>

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Talent;
class RVKControlButton;
class Skill;

// Offers a talent of a skill, and tells what keeps the player from learning it. `chosenNo` is the talent that the skill
// already has, or `Talent::EMPTY_SLOT`. `learn` runs once they have agreed, unless `asker` has left by then.
RVKControlButton* makeLearnButton(const Talent& talent, const Skill& skill, int chosenNo, Node* asker,
                                  std::function<void()> learn);

}  // namespace game
