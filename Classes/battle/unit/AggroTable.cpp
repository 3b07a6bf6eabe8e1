/*
 * Keeps hatred in a map ordered by slot and picks the hero to turn on. A row comes into being only
 * through operator[], which leaves its hero unset; the caller has to fill it in before a search,
 * since both searches read the hero of each row. Updates, resets and fading change only the
 * numbers, and the searches then compare what these have left.
 */
#include "battle/unit/AggroTable.h"

#include <algorithm>
#include <cstdint>
#include <limits>

#include "battle/unit/Hero.h"
#include "engine/base/Log.h"
#include "lib/Geometry.h"

namespace game {
namespace {

int toInt(int64_t value) {
    return static_cast<int>(
        std::clamp<int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// Whole hundreds only: below 100 there is no percentage of it.
int64_t percentOf(int64_t aggro, int percent) {
    return aggro / 100 * percent;
}

}  // namespace

AggroRow& AggroTable::operator[](int slot) {
    return _rows[slot];
}

void AggroTable::clear() {
    _rows.clear();
}

const AggroRow* AggroTable::find(int slot) const {
    const auto row = _rows.find(slot);
    return row == _rows.end() ? nullptr : &row->second;
}

void AggroTable::updateAggro(int slot, std::string_view kind, int value) {
    const auto found = _rows.find(slot);
    if (found == _rows.end()) return;  // the server may name who is not on the map yet
    int& aggro = found->second.aggro;
    // Widened before the addition, because two ints could overflow before toInt sees the sum.
    if (kind == "normal") aggro = toInt(int64_t{aggro} + value);
    if (kind == "percent") aggro = toInt(aggro + percentOf(aggro, value));
    if (kind == "mostAggroPercent") aggro = toInt(aggro + percentOf(getMostAggro(), value));
    if (kind == "replace") aggro = value;
}

// The slot being changed counts too, so the most hated hero grows by a percentage of its own
// hatred.
int AggroTable::getMostAggro() const {
    int most = 0;
    for (const auto& [slot, row] : _rows) most = std::max(most, row.aggro);
    return most;
}

void AggroTable::resetAggro() {
    // Whoever was hated stays ahead of those at 0, and negative values rise to 0.
    for (auto& [slot, row] : _rows) row.aggro = row.aggro > 0 ? 1 : 0;
}

void AggroTable::fadeAggro(float rate) {
    for (auto& [slot, row] : _rows) {
        const auto before = static_cast<float>(row.aggro);
        const int left = static_cast<int>(before - before * rate);
        row.aggro = row.aggro > 0 ? std::max(left, 1) : left;  // hatred fades, but is never forgotten
    }
}

Hero* AggroTable::findMostHated(Cell cell, int sight) const {
    const AggroRow* most = nullptr;
    for (const auto& [slot, row] : _rows) {
        if (row.unit->isDead() || row.unit->isInOtherDimension()) continue;
        if (distanceInTenths(cell, row.unit->getCell()) > sight) continue;
        // The map runs by slot and only a greater value wins: with slots 2 and 5 both at 300, slot
        // 2 is kept.
        if (!most || row.aggro > most->aggro) most = &row;
    }
    return most ? most->unit.get() : nullptr;
}

Hero* AggroTable::findLeastHated(Cell cell, int sight) const {
    const AggroRow* lowest = nullptr;
    for (const auto& [slot, row] : _rows) {
        if (row.unit->isDead()) continue;
        if (distanceInTenths(cell, row.unit->getCell()) > sight) {
            LOG_DEBUG("Slot %d is out of sight", slot);
            continue;
        }
        if (!lowest || row.aggro < lowest->aggro) lowest = &row;
    }
    return lowest ? lowest->unit.get() : nullptr;
}

}  // namespace game
