#pragma once

#include <vector>

#include "battle/model/UnitId.h"
#include "battle/unit/Unit.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Layer.h"

namespace game {

class BattleField;
class Effect;

// A short-lived node of the battle's map: a bullet with its tail on the way from a unit to a target.
class FlyingEffect : public Layer {
public:
    void setUnit(Unit* unit) { _unit = unit; }
    Unit* getUnit() const { return _unit; }
    void setTargetUnit(Unit* target) { _targetUnit = target; }
    Unit* getTargetUnit() const { return _targetUnit; }
    // The aimed cell.
    void setTargetPt(Cell cell) { _targetCell = cell; }
    Cell getTargetPt() const { return _targetCell; }
    void setDelegate(BattleField* field) { _field = field; }

    // Leaves the map a moment later; whoever has used the result calls it.
    void removeData();

    void update(float dt) override;
    void onExit() override;

protected:
    // After the delay: flies off or lands at once.
    virtual void joinAnimation() = 0;
    // It has landed.
    virtual void endAnimation() = 0;
    virtual const Effect* getBulletEffect() const = 0;

    RefPtr<Unit> _unit;
    RefPtr<Unit> _targetUnit;
    Cell _targetCell;
    // Where the bullet flies, on the map.
    Vec2 _goal;
    RefPtr<Sprite> _bullet;
    std::vector<RefPtr<Sprite>> _tail;
    BattleField* _field = nullptr;
};

}  // namespace game
