#pragma once

namespace game {

class BattleData;
class BattleLayer;
class BCharacter;

// The players' vote on giving the battle up.
class SurrenderVote {
public:
    SurrenderVote(BattleLayer& layer, const BattleData& battle) : _layer(layer), _battle(battle) {}

    // The player wants to give up; `unitType` is how the vote names their character. False when the battle is over.
    bool voteToSurrender(const char* unitType);
    void takeBackVote(BCharacter* character);
    // Counts the votes, every frame.
    void updateVotes();
    // Lets the time for votes run no longer.
    void endSurrenSchedule();

private:
    void surrenSchedule();

    BattleLayer& _layer;
    const BattleData& _battle;
};

}  // namespace game
