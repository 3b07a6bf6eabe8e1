#include "battle/scene/SurrenderVote.h"

#include <algorithm>
#include <array>

#include "battle/model/BattleData.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleHud.h"
#include "battle/unit/BCharacter.h"
#include "core/Texts.h"
#include "network/NetworkManager.h"
#include "toolkit/ErrorAlert.h"

namespace game {
namespace {

constexpr const char* SURRENDER = "surrenSchedule";
constexpr float SURRENDER_TIMEOUT = 10;

// How many of so many must want to give up.
constexpr std::array VOTES_NEEDED{1, 1, 2, 2, 3, 3};

bool isOnFirstSide(int slot) {
    return slot < BattleData::CHARACTER_SLOT_LIMIT;
}

}  // namespace

bool SurrenderVote::voteToSurrender(const char* unitType) {
    BCharacter* me = _battle.getMyCharacter();
    if (!me || _end.isGameClose()) return false;
    if (me->getSurren()) {
        ErrorAlert::getInstance()->showErrorAlert(text("0482"));
        return true;
    }
    me->setSurren(true);
    NetworkManager::surren(unitType, me->getSlotNo(), true);
    _hud.updateSurrenLayer();
    return true;
}

void SurrenderVote::takeBackVote(BCharacter* character) {
    character->setSurren(false);
    NetworkManager::surren(letterOf(UnitType::Character), character->getSlotNo(), false);
}

// Each client counts the votes of its own side.
void SurrenderVote::updateVotes() {
    size_t members = 0;
    int votes = 0;
    for (const auto& [slot, character] : _battle.getAllCharacters()) {
        const bool isOnMySide = isOnFirstSide(slot) == isOnFirstSide(_battle.getMySlotNo());
        if (!isOnMySide || !character->getOnOff() || character->getIsArenaAi()) continue;
        ++members;
        votes += character->getSurren() ? 1 : 0;
    }
    if (votes == 0 || !_battle.isOwner())
        endSurrenSchedule();
    else if (!_stage.isScheduled(SURRENDER))
        _stage.scheduleOnce(SURRENDER, SURRENDER_TIMEOUT, [this](float) { surrenSchedule(); });
    if (votes >= VOTES_NEEDED[std::min(members, VOTES_NEEDED.size() - 1)]) _end.giveUp();
}

void SurrenderVote::endSurrenSchedule() {
    _stage.unschedule(SURRENDER);
}

// The vote has found no majority.
void SurrenderVote::surrenSchedule() {
    const BCharacter* me = _battle.getMyCharacter();
    if (me && me->getSurren()) _hud.askToLeave();
    for (const auto& [slot, character] : _battle.getAllCharacters()) takeBackVote(character);
    _hud.updateSurrenLayer();
}

}  // namespace game
