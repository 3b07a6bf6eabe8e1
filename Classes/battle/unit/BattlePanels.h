#pragma once

#include <string>
#include <vector>

namespace game {

class Item;
class Monster;
class Unit;

// What is shown around the map, as units, rules and the relay's receiver know it.
class BattlePanels {
public:
    virtual ~BattlePanels() = default;

    // Whose box is shown as that of the player's target; null without one.
    virtual Unit* getTargetBoxUnit() = 0;
    virtual void removeTargetBox() = 0;
    virtual void updateMyBuffs() = 0;
    virtual void updateTargetBuffs() = 0;
    virtual void updateMyOwnerMark() = 0;
    virtual void updateAggroGauge(Monster* monster) = 0;
    // Builds the aggro gauges anew: somebody came.
    virtual void makeAggroLayer() = 0;
    virtual void updatePartyLayer(int slot) = 0;
    virtual void updatePartyHp(Unit* unit) = 0;
    // Builds the party's list anew: somebody came or left. Those who have just joined are announced.
    virtual void makePartyLayer(const std::vector<int>& newSlots) = 0;
    // An item of the player's was used: its count has changed, and its slot cools down.
    virtual void updateQuickSlot(Item* item) = 0;
    virtual void updateSurrenderLayer() = 0;
    // The vote to give up came to nothing: asks whether the player wants to leave the others behind.
    virtual void askToLeave() = 0;
    virtual void markUpgradedSkill(int skillNo, bool upgraded) = 0;
    virtual void startSymbol(Unit* unit, const std::string& symbol) = 0;
};

}  // namespace game
