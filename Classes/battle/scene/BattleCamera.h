#pragma once

#include <optional>

#include "battle/model/Cell.h"
#include "battle/model/UnitId.h"
#include "engine/base/Types.h"
#include "lib/Game.h"

namespace game {

class Hero;
class BattleData;
class BattleField;
class Unit;

// Which part of the map is seen: that around the player's hero, or around another one that the player looks at.
class BattleCamera {
public:
    BattleCamera(BattleField& field, const BattleData& battle) : _field(field), _battle(battle) {}

    // Follows a unit instead of the player's; null returns to it.
    void setFollowedUnit(const Unit* unit);
    // Puts the map where that unit is seen.
    void updateViewPoint();
    // The cell in the middle of the screen.
    Cell getCentreCell() const;
    // Points to a hero that is out of sight.
    void updateIndicator(Hero* hero) const;

private:
    const Unit* getFollowedUnit() const;
    Rect getView(const Unit* unit) const;
    // Where the way from the unit to a point leaves the view.
    static Vec2 findExit(const Rect& view, Vec2 start, Vec2 point);

    BattleField& _field;
    const BattleData& _battle;
    std::optional<UnitId> _viewUnit;
};

}  // namespace game
