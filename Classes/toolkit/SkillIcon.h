#pragma once

#include "lib/Game.h"

namespace engine {
class Node;
class Sprite;
}  // namespace engine

namespace game {

class Talent;
class Skill;

// Skills and talents look alike: a picture, grey while it is not learned, in a frame.
Node* makeSkillIcon(const Skill& skill, bool frameOnly, bool asLearned, bool showLevel);
// A skill's icon on a ground that can be stretched.
Node* makeStretchableSkillIcon(const Skill& skill, bool frameOnly, bool asLearned, bool showLevel);
Sprite* makeTalentIcon(const Talent& talent, bool frameOnly, bool learned);

}  // namespace game
