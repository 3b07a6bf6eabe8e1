/*
 * Keeps four reasons for an end as separate flags. Any one of them decides the battle, and
 * getClearCode ranks them when several are set.
 */
#include "battle/scene/BattleEnd.h"

#include <algorithm>
#include <utility>

#include "battle/unit/BattleData.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"

namespace game {
namespace {

constexpr int TIME_LIMIT = 3'599'999;  // milliseconds

enum ClearCode { FAILED = -1, GIVEN_UP = 0, CLEARED = 1 };

template <class Units>
bool areAllDead(const Units& units) {
    // Also true when there are no units at all.
    return std::all_of(units.begin(), units.end(), [](const auto& entry) { return entry.second->isDead(); });
}

}  // namespace

bool BattleEnd::isOver() const {
    return _isClear || _isSurrender || _isTimeOut || _isDefeat;
}

bool BattleEnd::withdrawSurrender() {
    // The flag is cleared first, so isOver sees only the other reasons. False if nobody had given
    // up.
    return std::exchange(_isSurrender, false) && !isOver();
}

int BattleEnd::getClearCode() const {
    // Running out of time outranks giving up, and both outrank defeat. CLEARED is what is left, so
    // ask only once isOver holds.
    if (_isTimeOut) return FAILED;
    if (_isSurrender) return GIVEN_UP;
    return _isDefeat ? FAILED : CLEARED;
}

void BattleEnd::checkClear(const Monster* dead) {
    if (_battle.isAltar() || _battle.isArena()) _isClear = areAllDead(_battle.getAllMonsters());
    if (!_battle.isArena() && dead->getNo() == _battle.getBossNo()) _isClear = true;
}

// Elsewhere the fallen wait for their revival.
void BattleEnd::checkDefeat() {
    if (_battle.isArena()) _isDefeat = areAllDead(_battle.getAllHeroes());
}

// The clock runs in whole milliseconds; what a frame has left over is kept for the next one.
void BattleEnd::updateClearTime(float dt) {
    // A frame of 16.7 ms moves the clock by 16 and keeps 0.7; the next such frame makes 17.4 and
    // moves it by 17.
    _clockRest += dt * 1000;
    const int elapsed = static_cast<int>(_clockRest);
    _clockRest -= static_cast<float>(elapsed);
    _battle.updateClearTime(elapsed);
    if (_battle.getClearTime() > TIME_LIMIT) _isTimeOut = true;
}

}  // namespace game
