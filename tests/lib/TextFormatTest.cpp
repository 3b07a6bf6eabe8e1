#include "lib/TextFormat.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <limits>

namespace game {
namespace {

TEST(TextFormat, FillsPlaceholders) {
    const std::string name = "홍길동";
    EXPECT_EQ(formatText("%s (Lv.%d) %i/%d", name, 12, short{3}, 5u), "홍길동 (Lv.12) 3/5");
    EXPECT_EQ(formatText("%02d:%02d %4d|%.1f%%|%05.1f", 3, 45, 7, 12.34f, 2.25), "03:45    7|12.3%|002.2");
    EXPECT_EQ(formatText("%d %d", std::numeric_limits<int64_t>::min(), std::numeric_limits<uint64_t>::max()),
              "-9223372036854775808 18446744073709551615");
    EXPECT_EQ(formatText("%99.99f", std::numeric_limits<double>::max()).size(), 309u + 1 + 99);
}

TEST(TextFormat, NeverFormatsWhatIsInserted) {
    EXPECT_EQ(formatText("%s: %s", "%d%s%n", "100%"), "%d%s%n: 100%");
}

TEST(TextFormat, ShowsWhatDoesNotFitAsItIs) {
    EXPECT_EQ(formatText("%s %d %s", "a"), "a %d %s");
    // An argument of another kind is passed over, so that the next one still finds its place.
    EXPECT_EQ(formatText("%d %s %f", "a", "b", 3), "%d b %f");
    EXPECT_EQ(formatText("%n %x %5s %100d %", 1, 2), "%n %x %5s %100d %");
    EXPECT_EQ(formatText("%0마비%에 걸린 %s", "나"), "%0마비%에 걸린 나");
    EXPECT_EQ(formatText("%s", static_cast<const char*>(nullptr)), "");
    EXPECT_EQ(formatText("%%"), "%");
}

}  // namespace
}  // namespace game
