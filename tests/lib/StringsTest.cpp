/*
 * Tests the helpers that cut, clean, count and check text, along with number arithmetic that stops
 * at the limits of its type. Lengths matter in many cases: a Korean syllable takes three bytes in
 * UTF-8, and cuts must fall between characters. The tables hold function pointers, so helpers of
 * the same signature share one loop.
 */
#include <gtest/gtest.h>

#include <climits>
#include <string>
#include <vector>

#include "core/WordFilter.h"
#include "lib/CutText.h"
#include "lib/Numbers.h"
#include "lib/Strings.h"
#include "lib/TypedText.h"

namespace game {
namespace {

using Pieces = std::vector<std::string>;

// Copies the pieces into strings of their own, so that they can be compared with a plain list.
Pieces piecesOf(std::string_view text, std::string_view delimiters) {
    const TextPieces pieces = split(text, delimiters);
    return {pieces.begin(), pieces.end()};
}

TEST(Strings, ReplacesAndSplits) {
    // What was put in is not searched again, or replacing a with aa would never end. An empty
    // search text changes nothing.
    EXPECT_EQ(replaceAll("aaa", "a", "aa"), "aaaaaa");
    EXPECT_EQ(replaceAll("aaa", "", "b"), "aaa");

    EXPECT_EQ(piecesOf("1.2.3", "."), (Pieces{"1", "2", "3"}));
    // Each character of the second text is a delimiter by itself, and empty pieces are left out.
    EXPECT_EQ(piecesOf(",a,,b;", ",;"), (Pieces{"a", "b"}));
    EXPECT_EQ(piecesOf("", ","), Pieces{});
    // An index past the last piece gives an empty text.
    EXPECT_EQ(split("a:b", ":")[7], "");
    // The text has 1000 pieces, but a split holds no more than 256.
    EXPECT_EQ(split(replaceAll(std::string(1000, 'a'), "a", "a,"), ",").size(), 256u);
}

TEST(Strings, RemovesCharacters) {
    std::string text = " a b ";
    removeBlanks(text);
    EXPECT_EQ(text, "ab");
    text = "a\r\nb\n";
    removeLineBreaks(text);
    EXPECT_EQ(text, "ab");
    // This one leaves blanks and carriage returns alone. removeWhiteSpace takes blanks as well but
    // also keeps the carriage return.
    EXPECT_EQ(removeTabsAndLineFeeds("\ta \r\n"), "a \r");
    EXPECT_EQ(removeWhiteSpace("\ta \r\n"), "a\r");
}

TEST(Strings, SeparatesThousands) {
    // The smallest int64_t has no positive counterpart, so simply turning its sign round before
    // writing the digits would overflow.
    const std::pair<int64_t, const char*> cases[] = {
        {0, "0"},
        {999, "999"},
        {-999, "-999"},
        {1000, "1,000"},
        {-1234567, "-1,234,567"},
        {1000000, "1,000,000"},
        {INT64_MIN, "-9,223,372,036,854,775,808"},
    };
    for (const auto& [number, text] : cases) EXPECT_EQ(withCommas(number), text);
}

TEST(Numbers, StayWithinTheirRange) {
    EXPECT_EQ(addSafely(INT_MIN, -1), INT_MIN);
    EXPECT_EQ(addSafely(INT64_MIN, int64_t{-1}), INT64_MIN);
    EXPECT_EQ(addSafely(INT64_MAX, int64_t{1}), INT64_MAX);
    EXPECT_EQ(multiplySafely(INT64_MAX, -2), INT64_MIN);
    // The true result is one more than INT64_MAX, so it stops there. A product that leaves the
    // range stops at the end its sign points to.
    EXPECT_EQ(multiplySafely(INT64_MIN, -1), INT64_MAX);
    EXPECT_EQ(multiplySafely(-3, 4), -12);
}

TEST(Strings, CutsBetweenCharacters) {
    // The limit is in bytes for the first two functions and a width for bytesWithinWidth. Of 가나다,
    // 8 bytes hold two whole characters, which is 6 bytes. A line feed ends the measuring and
    // gives the bytes before it as a negative number: -2 for "ab\ncd", but 0 when it comes first.
    const struct {
        int (*measure)(std::string_view, int);
        const char* text;
        int limit, result;
    } cases[] = {
        {bytesOfWholeCharacters, "가나다", 8, 6},
        {bytesOfWholeCharacters, "가나다", 9, 9},
        {bytesOfWholeCharacters, "ab가", 4, 2},
        {bytesOfWholeCharacters, "ab가", 100, 5},
        {countCharacters, "ab가나", 8, 4},
        {bytesWithinWidth, "가나다라", 25, 9},
        {bytesWithinWidth, "abc", 100, 3},
        {bytesWithinWidth, "ab\ncd", 100, -2},
        {bytesWithinWidth, "\nab", 100, 0},
        {countCharacters,
         "a\xEA\xB0"
         "b",
         4, 2},  // a character that was cut off counts for nothing
    };
    for (const auto& c : cases) EXPECT_EQ(c.measure(c.text, c.limit), c.result) << c.text << " " << c.limit;

    // Three characters fit the width, and the dots are added after them. A width of 0 or a line
    // feed before the limit leaves the text whole.
    EXPECT_EQ(shorten("가나다라마", 25), "가나다...");
    EXPECT_EQ(shorten("abc", 100), "abc");
    EXPECT_EQ(shorten("가나", 0), "가나");
    EXPECT_EQ(shorten("a\nb", 100), "a\nb");
}

TEST(Strings, CountsLineFeeds) {
    EXPECT_EQ(countLineFeeds("a\n\nb\n"), 3);
    // Three line feeds in a row count as one empty line, and a fourth adds another. Single ones
    // around a text count for nothing.
    EXPECT_EQ(countEmptyLines("\n\n\n"), 1);
    EXPECT_EQ(countEmptyLines("\n\n\n\n"), 2);
    EXPECT_EQ(countEmptyLines("\na\n"), 0);
}

TEST(Strings, FiltersWords) {
    // The order matters: badly stands before bad, or "badly" would be left as "*ly". Each match
    // becomes one star whatever its length, case is ignored, and the empty word is passed over.
    const std::vector<std::string> words{"badly", "bad", "a*b", "나쁜", "x", ""};
    EXPECT_EQ(hideForbiddenWords("badbad!", words), "**!");
    EXPECT_EQ(hideForbiddenWords("badly Bad 나쁜말", words), "* Bad *말");
    // Each word meets the text as the earlier ones left it.
    EXPECT_EQ(hideForbiddenWords("abadb x", words), "* *");
    EXPECT_EQ(hideForbiddenWords("", words), "");
}

TEST(Strings, ChecksTypedTexts) {
    // An empty text passes the first three checks, so they cannot tell whether something was
    // typed. An address needs exactly one @ with something before it, and after it a dot with text
    // on both sides.
    const struct {
        bool (*test)(std::string_view);
        std::vector<const char*> good, bad;
    } cases[] = {
        {isName, {"", "홍길동", "abc123", "ㅋㅋ", "é"}, {"홍 길동", "a_b", "😀", "Ａ", "a\n"}},
        {isCode, {"", "AB12"}, {"AB-12", "가"}},
        {isEnglish, {"Hi, you!", "\"`\\^|~"}, {"a+b", "a_b", "[a]", "한", "a\tb"}},
        {isEmailAddress,
         {"a.b-c_1@site.co.kr"},
         {"", "a", "@b.c", "a@", "a@b", "a@.c", "a@b.", "a+b@c.d", "a@b.c@d", "가@b.c"}},
    };
    for (const auto& c : cases) {
        for (const char* text : c.good) EXPECT_TRUE(c.test(text)) << text;
        for (const char* text : c.bad) EXPECT_FALSE(c.test(text)) << text;
    }
}

}  // namespace
}  // namespace game
