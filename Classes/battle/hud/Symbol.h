#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class Unit;

// A short message in a bubble beside a unit, which stands at its origin. It goes by itself.
class Symbol : public Node {
public:
    // Puts the bubble into a direction: 0 is above the unit, 90 to its right.
    static Symbol* create(const std::string& symbol, float rotation) { return make<Symbol>(symbol, rotation); }
    bool init(const std::string& symbol, float rotation);
};

// What an emote says: in the bubble beside a unit, or on its button.
std::string getSymbolText(std::string_view symbol, bool inBubble);
// Lets a unit say something: beside its body, or beside the mark that points to it.
void showSymbol(Unit* unit, const std::string& symbol);

}  // namespace game
