#pragma once

#include <vector>

#include "battle/model/Cell.h"
#include "engine/render/Sprite.h"
#include "lib/Game.h"

namespace game {

class Hero;

// Marks the cells on the map that a player's selected skill may aim at.
class CastBoard {
public:
    explicit CastBoard(const Hero& hero) : _hero(hero) {}

    // The cells that are at most so far away.
    void show(int range);
    void clear();
    size_t size() const { return _marks.size(); }
    // The cell whose mark is at a point of the screen, none beside them.
    Cell getTouchedCell(Vec2 point) const;

private:
    struct Mark {
        RefPtr<Sprite> sprite;
        Cell cell;
    };

    bool isCastMark(Cell offset) const;

    const Hero& _hero;
    std::vector<Mark> _marks;
};

}  // namespace game
