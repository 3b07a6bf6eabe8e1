#pragma once

#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class BattleData;
class BattleEnd;
class BattleHud;
class Hero;

// The players' vote on giving the battle up.
class SurrenderVote {
public:
    // Its time runs on that node.
    SurrenderVote(Node& stage, const BattleData& battle, BattleHud& hud, BattleEnd& end)
        : _stage(stage), _battle(battle), _hud(hud), _end(end) {}

    // The player wants to give up; `unitType` is how the vote names their hero. False when the battle is over.
    bool voteToSurrender(const char* unitType);
    // Counts the votes, every frame.
    void updateVotes();
    // Lets the time for votes run no longer.
    void endVote();

private:
    void countVote();

    Node& _stage;
    const BattleData& _battle;
    BattleHud& _hud;
    BattleEnd& _end;
};

}  // namespace game
