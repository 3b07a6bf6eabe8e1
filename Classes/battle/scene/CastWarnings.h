#pragma once

#include "battle/model/Cell.h"
#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Monster;
class Skill;
class Unit;

// Tells the players what a monster is casting, so that they can get away: marked cells, glowing edges of the screen and
// drums.
class CastWarnings {
public:
    // They are shown on that node.
    explicit CastWarnings(Node& stage) : _stage(stage) {}

    void warnOfCast(Monster* monster, Skill* skill, const Unit* target, Cell cell);
    // A monster's cast is about to be broken off.
    void breakOff(const Monster* monster);
    // Takes the glow away.
    void endWarning();

private:
    void showWarning(float seconds);
    void startWarning(float seconds);

    Node& _stage;
};

}  // namespace game
