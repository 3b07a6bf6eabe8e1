// Whom a monster hates, and how much.

#include <algorithm>
#include <cstdint>
#include <limits>

#include "battle/rules/BattleLibrary.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/Monster.h"
#include "engine/base/Log.h"

namespace game {
namespace {

// Sums are made in 64 bits and cut to the int range here, so huge hatred stays at the limit
// instead of wrapping round.
int toInt(int64_t value) {
    return static_cast<int>(
        std::clamp<int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// Whole hundreds only: below 100 there is no percentage of it.
int64_t percentOf(int64_t aggro, int percent) {
    // Divides before it multiplies: 30 percent of 250 is 2 * 30 = 60, not 75.
    return aggro / 100 * percent;
}

// Starts from 0, so an empty table, or one with only negative values, gives 0.
int getMostAggro(const AggroTable& table) {
    int most = 0;
    for (const auto& [slot, row] : table) most = std::max(most, row.aggro);
    return most;
}

}  // namespace

const AggroRow* Monster::getAggroUnitDict(int slot) const {
    const auto row = _aggro.find(slot);
    return _isArenaAi || row == _aggro.end() ? nullptr : &row->second;
}

// An unknown kind changes nothing. With 250 for the slot and 1000 as the highest, a value of 10
// makes it 260 by "normal", 270 by "percent" and 350 by "mostAggroPercent".
void Monster::updateAggro(int slot, std::string_view kind, int value) {
    const auto found = _aggro.find(slot);
    if (found == _aggro.end()) return;  // the server may name who is not on the map yet
    int& aggro = found->second.aggro;
    if (kind == "normal") aggro = toInt(int64_t{aggro} + value);
    if (kind == "percent") aggro = toInt(aggro + percentOf(aggro, value));
    if (kind == "mostAggroPercent") aggro = toInt(aggro + percentOf(getMostAggro(_aggro), value));
    if (kind == "replace") aggro = value;
}

void Monster::resetAggro() {
    for (auto& [slot, row] : _aggro) row.aggro = row.aggro > 0 ? 1 : 0;
}

void Monster::downAggro(float rate) {
    for (auto& [slot, row] : _aggro) {
        const auto before = static_cast<float>(row.aggro);
        const int left = static_cast<int>(before - before * rate);
        // At a rate of 0.5, a hatred of 1 is cut to 0 and lifted back to 1.
        row.aggro = row.aggro > 0 ? std::max(left, 1) : left;  // hatred fades, but is never forgotten
    }
}

// A provoker goes before the table, whatever the distance. Otherwise the first row that passes the
// checks is taken even at 0 hatred, and a later one must exceed it.
Unit* Monster::getMostAggroUnit() const {
    if (Unit* provoker = BattleLibrary::isProvoke(this)) return provoker;
    const AggroRow* most = nullptr;
    for (const auto& [slot, row] : _aggro) {
        if (row.unit->isDead() || row.unit->getIsOtherDimension()) continue;
        if (distanceInTenths(_cell, row.unit->getCell()) > getSight()) continue;
        if (!most || row.aggro > most->aggro) most = &row;
    }
    return most ? most->unit.get() : nullptr;
}

// Looks at neither provocation nor the other dimension, unlike getMostAggroUnit.
Unit* Monster::getLowestAggroUnit() const {
    const AggroRow* lowest = nullptr;
    for (const auto& [slot, row] : _aggro) {
        if (row.unit->isDead()) continue;
        if (distanceInTenths(_cell, row.unit->getCell()) > getSight()) {
            LOG_DEBUG("Slot %d is out of the sight of monster %d", slot, _no);
            continue;
        }
        if (!lowest || row.aggro < lowest->aggro) lowest = &row;
    }
    return lowest ? lowest->unit.get() : nullptr;
}

void Monster::resetTargetUnit() {
    if (!_targetUnit) return;
    Unit* most = getMostAggroUnit();
    // An enemy target stays when nobody else qualifies; one that is no longer an enemy is dropped
    // even for null.
    if (BattleLibrary::isEnemy(this, _targetUnit) && (!most || most == _targetUnit.get())) return;
    setTargetUnit(most);
}

}  // namespace game
