#pragma once

#include <string>

#include "core/Game.h"
#include "engine/scene/Node.h"

namespace game {

// A short message in a bubble over a unit, whose tip is its origin. It goes by itself.
class Symbol : public Node {
public:
    // Makes a bubble that leans by an angle while its text stays level.
    static Symbol* create(const std::string& symbol, float rotation) { return make<Symbol>(symbol, rotation); }
    bool init(const std::string& symbol, float rotation);
};

}  // namespace game
