/*
 * Maps between currency names and the enum through one table, which reading and both ways of
 * writing search row by row. A currency added there is known to all three at once.
 */
#include "model/Currency.h"

#include <string>

#include "engine/base/Log.h"

namespace game {
namespace {

// Event points have no name: only one shop takes them.
constexpr struct {
    Currency currency;
    const char* capitalName;
    const char* smallName;
} NAMES[] = {
    {Currency::Gold, "GOLD", "gold"},
    {Currency::Diamond, "DIAMOND", "diamond"},
    {Currency::Seal, "SEAL", "seal"},
    {Currency::Crystal, "CRYSTAL", "crystal"},
};

}  // namespace

// The match is exact: "GOLD" and "gold" are found, while "Gold" is logged and gives the fallback.
Currency readCurrency(const JsonView& name, Currency fallback) {
    // A missing name is no error, so it isn't logged.
    if (!name) return fallback;
    const std::string text = name.asText();
    for (const auto& row : NAMES)
        if (text == row.capitalName || text == row.smallName) return row.currency;
    LOG_WARNING("Unknown currency: %s", text.c_str());
    return fallback;
}

const char* getCapitalName(Currency currency) {
    for (const auto& row : NAMES)
        if (row.currency == currency) return row.capitalName;
    return "";
}

const char* getSmallName(Currency currency) {
    for (const auto& row : NAMES)
        if (row.currency == currency) return row.smallName;
    return "";
}

}  // namespace game
