#pragma once

#include <map>
#include <string_view>

#include "battle/model/Cell.h"
#include "engine/base/Ref.h"

namespace game {

class Hero;

// How much a hero is hated.
struct AggroRow {
    RefPtr<Hero> unit;
    int aggro = 0;
};

// Whom a monster hates, and how much, by slot.
class AggroTable {
public:
    auto begin() const { return _rows.begin(); }
    auto end() const { return _rows.end(); }
    size_t size() const { return _rows.size(); }
    // The row of a slot; a new one for who is not in the table.
    AggroRow& operator[](int slot);
    // The row of a hero; null for who is not in the table.
    const AggroRow* find(int slot) const;
    void clear();

    // Changes a slot's hatred the way the server says: "normal" adds, "replace" ...; nothing for who is not in the
    // table.
    void updateAggro(int slot, std::string_view kind, int value);
    void resetAggro();
    void fadeAggro(float rate);

    // The most hated of those who can be seen from a cell; null when there is none.
    Hero* findMostHated(Cell cell, int sight) const;
    Hero* findLeastHated(Cell cell, int sight) const;

private:
    int getMostAggro() const;

    std::map<int, AggroRow> _rows;
};

}  // namespace game
