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
    void setTarget(Unit* target) { _target = target; }
    Unit* getTarget() const { return _target; }
    // Aims at a cell.
    void setTargetCell(Cell cell) { _targetCell = cell; }
    Cell getTargetCell() const { return _targetCell; }
    // Names who resolves what the effect struck.
    void setField(BattleField* field) { _field = field; }

    // Takes the effect off the map a moment later; whoever has used the result calls this.
    void removeSoon();

    void update(float dt) override;
    void onExit() override;

protected:
    // Begins the effect, which flies off or lands at once.
    virtual void joinAnimation() = 0;
    // The effect has landed.
    virtual void endAnimation() = 0;

    void joinAfter(float delay);
    // Makes the bullet and its tail, still unseen. `tailDelay` is how far each piece is behind the one before; 0
    // varies.
    void makeBullet(int effectNo, Vec2 start, float tailDelay);
    void showTail();
    void fly();
    void land();

    RefPtr<Unit> _unit;
    RefPtr<Unit> _target;
    Cell _targetCell;
    RefPtr<Sprite> _bullet;
    // The picture that rides on the bullet.
    RefPtr<Sprite> _bulletHead;
    BattleField* _field = nullptr;

private:
    // A moment of the bullet's flight, which its tail follows.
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
