/*
 * Finds a prism stone's colour by going through a small table; the letter has to match exactly, so
 * a lower-case one finds nothing.
 */
#include "battle/model/PrismStone.h"

namespace game {
namespace {

struct PrismColor {
    std::string_view letter;
    const char* color;
};
constexpr PrismColor PRISM_COLORS[] = {
    {"R", "255:100:100"}, {"G", "100:255:100"}, {"B", "100:100:255"}, {"Y", "255:255:100"}, {"P", "255:100:255"},
};

}  // namespace

std::string colorOfPrismStone(std::string_view letter) {
    for (const PrismColor& prism : PRISM_COLORS)
        if (prism.letter == letter) return prism.color;
    return {};
}

}  // namespace game
