#pragma once

#include "engine/render/Sprite.h"
#include "lib/Game.h"
#include "model/Structure.h"

namespace game {

// A building on the village's map. It moves when there is something to do in it.
class Building : public Sprite {
public:
    static Building* create(Structure* structure) { return make<Building>(structure); }
    bool init(Structure* structure);

    Structure* getStructure() const { return _structure; }
    int getNo() const { return _structure->getNo(); }
    // Whether its picture is that of its grade, and not of what it is doing.
    bool showsGrade() const;
    // Shows the building's grade after a change.
    void showGrade();

    void startWork();
    void endWork();
    bool isWorking() const { return _isWorking; }

private:
    RefPtr<Structure> _structure;
    bool _isWorking = false;
};

}  // namespace game
