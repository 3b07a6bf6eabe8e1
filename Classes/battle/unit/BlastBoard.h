#pragma once

#include <vector>

#include "battle/model/Cell.h"
#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class Skill;

// Marks on the battle's map what a skill is going to strike while it is being cast.
class BlastBoard {
public:
    // Whose skill it is, as the player sees it.
    enum class View { Mine, Ally, Enemy };

    // Adds what the skill strikes when a unit of a half size casts it at a cell.
    void show(const Skill& skill, int half, Cell caster, Cell target, View view);
    void clear();
    const std::vector<RefPtr<Node>>& getMarks() const { return _marks; }

private:
    std::vector<RefPtr<Node>> _marks;
};

}  // namespace game
