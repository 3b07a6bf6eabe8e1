/*
 * Pins down the arithmetic of the aggro table, with each case setting entry 0 afresh so that the
 * order of the checks does not matter.
 */
#include "battle/unit/AggroTable.h"

#include <gtest/gtest.h>

#include "battle/unit/Hero.h"

namespace game {
namespace {

TEST(AggroTableTest, HatredGrowsAndFades) {
    AggroTable table;
    const auto changed = [&table](const char* kind, int before, int value) {
        table[0].aggro = before;
        table.updateAggro(0, kind, value);
        return table[0].aggro;
    };
    EXPECT_EQ(changed("normal", 150, 10), 160);
    // The sum of 4,000,000,000 does not fit an int and stops at the largest one.
    EXPECT_EQ(changed("normal", 2'000'000'000, 2'000'000'000), 2'147'483'647);
    // Only whole hundreds count: 150 gains 10, not 15, and 99 gains nothing.
    EXPECT_EQ(changed("percent", 150, 10), 160);
    EXPECT_EQ(changed("percent", 99, 10), 99);
    EXPECT_EQ(changed("mostAggroPercent", 250, 10), 270);
    EXPECT_EQ(changed("replace", 250, 10), 10);
    EXPECT_EQ(changed("other", 250, 10), 250);
    // An update for an absent entry must not create it.
    table.updateAggro(3, "normal", 10);
    EXPECT_EQ(table.size(), 1u);

    const auto faded = [&table](int before) {
        table[0].aggro = before;
        table.fadeAggro(0.2f);
        return table[0].aggro;
    };
    // Fractions are dropped, so 3.2 becomes 3, but 1 does not fade to 0.
    EXPECT_EQ(faded(10), 8);
    EXPECT_EQ(faded(4), 3);
    EXPECT_EQ(faded(1), 1);
    EXPECT_EQ(faded(0), 0);
}

}  // namespace
}  // namespace game
