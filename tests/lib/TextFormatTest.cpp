#include "lib/TextFormat.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <limits>
#include <utility>

namespace game {
namespace {

TEST(TextFormat, FillsPlaceholders) {
    const std::string name = "홍길동";
    EXPECT_EQ(formatText("%s (Lv.%d) %i/%d", name, 12, short{3}, 5u), "홍길동 (Lv.12) 3/5");
    EXPECT_EQ(formatText("%02d:%02d %4d|%.1f%%|%05.1f", 3, 45, 7, 12.34f, 2.25), "03:45    7|12.3%|002.2");
    EXPECT_EQ(formatText("%d %d", std::numeric_limits<int64_t>::min(), std::numeric_limits<uint64_t>::max()),
              "-9223372036854775808 18446744073709551615");
    // The largest double has 309 digits before the point, so the result must not be cut to a
    // buffer of fixed size.
    EXPECT_EQ(formatText("%99.99f", std::numeric_limits<double>::max()).size(), 309u + 1 + 99);
}

TEST(TextFormat, NeverFormatsWhatIsInserted) {
    EXPECT_EQ(formatText("%s: %s", "%d%s%n", "100%"), "%d%s%n: 100%");
}

TEST(TextFormat, SettlesParticles) {
    // The character before the pair decides: 검 ends in a consonant and takes the first form, 나무
    // ends in a vowel and takes the second. Without a character before it the pair vanishes, and
    // question marks without a pair stay.
    const std::pair<const char*, const char*> cases[] = {
        {"검을??를 사시겠습니까?", "검을 사시겠습니까?"},
        {"사과을??를", "사과를"},
        {"SOFA이??가", "SOFA가"},
        {"BOX이??가", "BOX이"},
        {"2024은??는", "2024는"},
        {"가방이라??라", "가방이라"},
        {"나무이라??라", "나무라"},
        {"물으로??로", "물으로"},
        {"칼과??와 활과??와", "칼과 활과"},
        {"가A이??가", "가A이"},
        {"히이??가", "히가"},
        {"ㅏ이??가", "ㅏ이"},
        {"a이??가", "a가"},
        {"이??가 좋다", " 좋다"},
        {"정말??", "정말??"},
    };
    for (const auto& [text, fixed] : cases) EXPECT_EQ(formatText(text), fixed);

    EXPECT_EQ(formatText("%s을??를 %s과??와 %d으로??로", "검", "사과", 5), "검을 사과와 5로");
    // The pairs inside the arguments stay untouched. Only the pair of the format itself is
    // settled, and it gives 가 after the argument's last character.
    EXPECT_EQ(formatText("%s: %s이??가", "을??를", "나이??가"), "을??를: 나이??가가") << "what somebody wrote";
}

TEST(TextFormat, ShowsWhatDoesNotFitAsItIs) {
    EXPECT_EQ(formatText("%s %d %s", "a"), "a %d %s");
    // An argument of another kind is passed over, so that the next one still finds its place.
    EXPECT_EQ(formatText("%d %s %f", "a", "b", 3), "%d b %f");
    // A width of three digits is not taken as a placeholder, while two digits, as in %99.99f, are.
    EXPECT_EQ(formatText("%n %x %5s %100d %", 1, 2), "%n %x %5s %100d %");
    // A percent sign followed by ordinary words uses up no argument, so the name still reaches %s.
    EXPECT_EQ(formatText("%0마비%에 걸린 %s", "나"), "%0마비%에 걸린 나");
    EXPECT_EQ(formatText("%s", static_cast<const char*>(nullptr)), "");
    EXPECT_EQ(formatText("%%"), "%");
}

}  // namespace
}  // namespace game
