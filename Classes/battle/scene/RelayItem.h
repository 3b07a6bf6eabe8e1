#pragma once

#include <span>
#include <string_view>

#include "battle/model/BattleJson.h"
#include "battle/unit/BattleData.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattlePanels.h"
#include "battle/unit/Hero.h"
#include "battle/unit/HeroActions.h"
#include "battle/unit/Landings.h"
#include "battle/unit/Monster.h"
#include "battle/unit/MonsterActions.h"
#include "battle/unit/UnitUpdates.h"

namespace game {

// One event of a battle, as it arrived, and the battle that it happens in.
struct RelayItem {
    BattleData& battle;
    BattleField& field;
    JsonView json;

    JsonView operator[](const char* key) const { return json[key]; }
    // Whom the event is about; null when there is nobody of that name, or of the other kind.
    UnitId getId() const { return readUnitId(json); }
    Unit* getUnit() const { return battle.getUnit(getId()); }
    Hero* getHero() const { return dynamic_cast<Hero*>(getUnit()); }
    Monster* getMonster() const { return dynamic_cast<Monster*>(getUnit()); }
    bool isAboutMe() const { return getId() == UnitId{UnitType::Hero, battle.getMySlotNo()}; }
    // Whether the server let the event pass. A plain refusal is no error.
    bool isAccepted() const;
};

struct RelayHandler {
    std::string_view type;
    void (*apply)(const RelayItem& item);
};

// The handlers of what other clients do, and of what the server decides.
std::span<const RelayHandler> getRelayedActions();
std::span<const RelayHandler> getServerUpdates();

}  // namespace game
