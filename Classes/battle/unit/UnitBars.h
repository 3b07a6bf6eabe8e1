#pragma once

#include <functional>
#include <string>

#include "engine/base/Ref.h"
#include "engine/base/Types.h"
#include "engine/render/Sprite.h"
#include "engine/text/Label.h"
#include "lib/Game.h"

namespace game {

class Unit;

// What is shown over a unit on the map: its name, its life, and how far its cast is.
class UnitBars {
public:
    explicit UnitBars(const Unit& unit) : _unit(unit) {}

    // Shows name and life on the unit's root, anew if they are there already.
    void makeGauge();
    void updateHp();
    void hideGauge();

    // Fills the cast's bar, and then calls the function.
    void beginCast(float seconds, std::function<void()> then);
    void cancelCast();
    bool isCasting() const { return _castGauge && _castGauge->getRunningActionsCount() > 0; }

private:
    // The unit's size as the names of the pictures write it.
    std::string getSize() const;
    Vec2 getPosition() const;

    const Unit& _unit;
    RefPtr<Sprite> _hpGauge;
    RefPtr<Label> _nameLabel;
    RefPtr<Sprite> _castGauge;
};

}  // namespace game
