#pragma once

#include "battle/model/BattleGrid.h"
#include "battle/model/Combatant.h"

namespace game {

// Where a battle is fought, and by whom: all that the rules know of it.
class Battleground : public Ref {
public:
    const BattleGrid& getGrid() const { return _grid; }
    void setCost(Cell cell, int cost) { _grid.setCost(cell, cost); }
    // Whether players fight each other.
    bool isArena() const { return _isArena; }
    void setArena(bool arena) { _isArena = arena; }

    // Who acts as a hero or a monster; None stands for both, heroes first.
    virtual std::vector<Combatant*> getCombatants(UnitType kind) const = 0;
    // Those on the side of a unit, and those on the other one.
    std::vector<Combatant*> getCombatantsOnSideOf(UnitId id) const;
    std::vector<Combatant*> getCombatantsAgainst(UnitId id) const;
    // Whether somebody alive covers the cell.
    bool isTaken(Cell cell) const;

    // Slots below this are the player's own side.
    static constexpr int HERO_SLOT_LIMIT = 5;
    // Whether a unit is on the player's side; whatever else stands there fights it.
    static bool isOnPlayersSide(UnitId id) { return id.type == UnitType::Hero && id.no < HERO_SLOT_LIMIT; }

protected:
    BattleGrid _grid;
    bool _isArena = false;
};

}  // namespace game
