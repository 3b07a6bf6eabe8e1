#pragma once

#include <vector>

#include "battle/unit/Unit.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Layer.h"

namespace game {

class BattleField;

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
    // Who resolves what it struck.
    void setDelegate(BattleField* field) { _field = field; }

    // Leaves the map a moment later; whoever has used the result calls it.
    void removeData();

    void update(float dt) override;
    void onExit() override;

protected:
    // Flies off or lands at once.
    virtual void joinAnimation() = 0;
    // It has landed.
    virtual void endAnimation() = 0;

    void joinAfter(float delay);
    // The bullet and its tail, both still unseen. `tailDelay` is how far each piece is behind the one before; 0 varies.
    void makeBullet(int effectNo, Vec2 start, float tailDelay);
    void showTail();
    void fly();
    void land();

    RefPtr<Unit> _unit;
    RefPtr<Unit> _targetUnit;
    Cell _targetCell;
    RefPtr<Sprite> _bullet;
    // Rides on the bullet.
    RefPtr<Sprite> _bulletHead;
    BattleField* _field = nullptr;

private:
    // Where the bullet was.
    struct Trace {
        float time;
        Vec2 position;
    };

    void makeTail(int imgNo);
    void followTarget();
    float getHitRadius() const;
    void dragTail();

    Vec2 _goal;
    float _speed = 0;
    bool _turns = false;
    float _tailDelay = 0;
    float _time = 0;
    std::vector<Trace> _traces;
    std::vector<RefPtr<Sprite>> _tail;
};

}  // namespace game
