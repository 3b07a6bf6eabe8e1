/*
 * Keeps the vote on giving up: it marks and reports the player's own vote, counts those of their
 * side, and ends the battle once enough agree. The votes are stored on the heroes, so updateVotes
 * counts afresh each time. The owner's client alone runs the time limit, after which countVote
 * clears all votes.
 */
#include "battle/scene/SurrenderVote.h"

#include <algorithm>
#include <array>

#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleHud.h"
#include "battle/unit/BattleData.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/Hero.h"
#include "core/Texts.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr const char* SURRENDER = "countVote";
constexpr float SURRENDER_TIMEOUT = 10;

// How many of so many must want to give up.
constexpr std::array VOTES_NEEDED{1, 1, 2, 2, 3, 3};

bool isOnFirstSide(int slot) {
    return slot < BattleData::HERO_SLOT_LIMIT;
}

}  // namespace

bool SurrenderVote::voteToSurrender(const char* unitType) {
    Hero* me = _battle.getMyHero();
    if (!me || _end.isOver()) return false;
    // A second vote only brings a message and is not reported again.
    if (me->votesSurrender()) {
        showError(text("0482"));
        return true;
    }
    me->setVotesSurrender(true);
    report::surrender(unitType, me->getSlotNo(), true);
    _hud.updateSurrenderLayer();
    return true;
}

// Each client counts the votes of its own side.
void SurrenderVote::updateVotes() {
    size_t members = 0;
    int votes = 0;
    for (const auto& [slot, hero] : _battle.getAllHeroes()) {
        const bool isOnMySide = isOnFirstSide(slot) == isOnFirstSide(_battle.getMySlotNo());
        // Players who are away and heroes led by the computer neither vote nor raise the number
        // needed.
        if (!isOnMySide || !hero->isConnected() || hero->isAi()) continue;
        ++members;
        votes += hero->votesSurrender() ? 1 : 0;
    }
    if (votes == 0 || !_battle.isOwner())
        endVote();
    else if (!_stage.isScheduled(SURRENDER))
        _stage.scheduleOnce(SURRENDER, SURRENDER_TIMEOUT, [this](float) { countVote(); });
    // Of three members two must agree, of four or five three. Larger numbers use the last entry.
    if (votes >= VOTES_NEEDED[std::min(members, VOTES_NEEDED.size() - 1)]) _end.giveUp();
}

void SurrenderVote::endVote() {
    _stage.unschedule(SURRENDER);
}

// The vote has found no majority.
void SurrenderVote::countVote() {
    const Hero* me = _battle.getMyHero();
    // Must be asked before the loop clears this vote too.
    if (me && me->votesSurrender()) _hud.askToLeave();
    for (const auto& [slot, hero] : _battle.getAllHeroes()) {
        hero->setVotesSurrender(false);
        report::surrender(letterOf(UnitType::Hero), slot, false);
    }
    _hud.updateSurrenderLayer();
}

}  // namespace game
