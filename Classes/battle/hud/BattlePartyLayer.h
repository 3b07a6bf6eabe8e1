#pragma once

#include <functional>
#include <vector>

#include "battle/model/UnitId.h"
#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

class PartyBox;
class Unit;

// The other members of the party, on the left, and in an arena the opponents that the server plays, on the right.
class BattlePartyLayer : public Layer {
public:
    struct Options {
        Size room;  // to the right of this layer's origin, and below it
        std::function<void(int slot)> onClickPartyBtn;
    };
    static BattlePartyLayer* create(Options options) { return make<BattlePartyLayer>(std::move(options)); }
    bool init(Options options);

    // Adds somebody, if they belong here; `makeUi` then shows them.
    void addData(Unit* unit);
    // Builds the boxes anew and announces those who have just joined, by slot.
    void makeUi(const std::vector<int>& newSlots = {});
    void updateSlot(Unit* unit);
    void updateHp(Unit* unit);
    void updateRevivalCount(Unit* unit, int count);

private:
    Vec2 getPlace(int index, bool isOnTheRight) const;
    void announce(const PartyBox* box);
    PartyBox* findBox(const Unit* unit) const;

    Options _options;
    std::vector<RefPtr<Unit>> _members;
    std::vector<PartyBox*> _boxes;
};

}  // namespace game
