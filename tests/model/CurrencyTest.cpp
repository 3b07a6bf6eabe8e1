/*
 * Checks that currency names from the server are read the same way by readCurrency() and by Item,
 * and that an unknown word gives None.
 */
#include "model/Currency.h"

#include <gtest/gtest.h>

#include "model/Item.h"

namespace game {
namespace {

TEST(CurrencyTest, NoWordOfTheServerBecomesAnotherCurrency) {
    // Both cases of a name are accepted, while a misspelling, an empty text or a number gives
    // None.
    const std::pair<const char*, Currency> NAMES[] = {
        {R"("GOLD")", Currency::Gold},       {R"("gold")", Currency::Gold},
        {R"("DIAMOND")", Currency::Diamond}, {R"("diamond")", Currency::Diamond},
        {R"("SEAL")", Currency::Seal},       {R"("seal")", Currency::Seal},
        {R"("CRYSTAL")", Currency::Crystal}, {R"("DIAMNOD")", Currency::None},
        {R"("")", Currency::None},           {"3", Currency::None},
    };
    for (const auto& [name, currency] : NAMES) {
        const JsonDocument item = JsonDocument::parse(std::string(R"({"i_priceType": )") + name + "}");
        EXPECT_EQ(readCurrency(item["i_priceType"]), currency) << name;
        EXPECT_EQ(Item::create(item)->getPriceType(), currency) << name;
    }
    // The fallback is returned when there is no value at all.
    EXPECT_EQ(readCurrency({}, Currency::Seal), Currency::Seal);
}

}  // namespace
}  // namespace game
