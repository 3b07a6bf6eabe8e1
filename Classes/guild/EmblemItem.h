#pragma once

#include <string>
#include <string_view>

#include "model/Emblem.h"

namespace engine {
class Node;
}

namespace game {

// A part or a colour that emblems are made of. Guilds buy some of them.
struct EmblemItem {
    int no = 0;
    std::string type;
    int code = 0;       // what an emblem holds
    int64_t price = 0;  // in diamonds
    Color3B color;      // of a colour
    int ownerNo = 0;

    static EmblemItem read(const JsonView& json);

    // Colours are open to every guild, whatever their price.
    bool isForSale() const { return price > 0 && !type.ends_with("_COLOR"); }
    bool isLockedFor(int guildNo) const { return isForSale() && ownerNo != guildNo; }
    bool isOwnedBy(int guildNo) const { return isForSale() && ownerNo == guildNo; }

    // Whether the emblem holds it, and the emblem with it.
    bool isIn(const Emblem& emblem) const;
    Emblem putInto(Emblem emblem) const;
    // Its picture in a square of that size.
    Node* draw(float size) const;
    // The name of its kind.
    std::string getKindName() const;
};

}  // namespace game
