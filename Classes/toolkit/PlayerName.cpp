#include "toolkit/PlayerName.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "lib/CutText.h"
#include "lib/TypedText.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int SHORTEST_NAME = 2;

const char* findFault(const std::string& name) {
    if (name.empty()) return "0415";
    if (!isName(name)) return "0282";
    const int length = countCharacters(name, static_cast<int>(name.size()));
    return length < SHORTEST_NAME || length > LONGEST_PLAYER_NAME ? "0283" : nullptr;
}

}  // namespace

bool refusesName(const std::string& name) {
    const char* fault = findFault(name);
    // The middle of the screen is where the hero stands who gets the name.
    if (fault) showBelow(COLOR_CORAL, text(fault), "");
    return fault != nullptr;
}

}  // namespace game
