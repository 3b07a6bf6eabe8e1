/*
 * Tests helper functions that mostly turn one value into another: times, distances, angles,
 * version numbers, digests, Base64 and compressed text. Most run without the game fixture,
 * comparing tables of inputs with fixed results, and the encodings are also taken back to the
 * original. Only the notes on objects made and removed need the game's folder, as they end up in
 * files there.
 */
#include "core/Util.h"

#include <gtest/gtest.h>

#include <climits>
#include <stdexcept>

#include "core/Pack.h"
#include "lib/Md5.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

TEST(Util, WritesTimes) {
    constexpr int HOURS = 3'600'000;
    // Times are in milliseconds and the last pair of digits is hundredths, rounded down: 9 gives
    // 00 and 10 gives 01. So 65432 is 1 minute, 5 seconds and 43 hundredths. Hours appear only
    // from the first full one and may take three digits; negative times read as zero.
    const std::pair<int, const char*> cases[] = {
        {0, "00:00:00"},
        {9, "00:00:00"},
        {10, "00:00:01"},
        {65432, "01:05:43"},
        {HOURS, "01:00:00:00"},
        {HOURS + 2 * 60'000 + 3456, "01:02:03:45"},
        {100 * HOURS, "100:00:00:00"},
        {-5, "00:00:00"},
        {INT_MIN, "00:00:00"},
    };
    for (const auto& [time, text] : cases) EXPECT_EQ(Util::timeTrans(time), text);
    // The single parts come without the hours: 123456 is 2 minutes, 3 seconds and 456
    // milliseconds, hence 02, 03 and 45.
    EXPECT_EQ(Util::timeTrans_m(HOURS + 123456) + Util::timeTrans_s(123456) + Util::timeTrans_ms(123456), "020345");
}

TEST(Util, MeasuresDistancesAndAngles) {
    // The distance is returned in tenths as a whole number: 5 becomes 50, and 0.05 becomes 0.5,
    // which is cut to 0.
    EXPECT_EQ(Util::getDistanceBetweenTwoPoint({0, 0}, {3, 4}), 50);
    EXPECT_EQ(Util::getDistanceBetweenTwoPoint({0, 0}, {0.05f, 0}), 0);
    // Angles grow from the positive x axis towards negative y. Straight left is -180 rather than
    // 180, and two equal points give -90.
    const std::pair<engine::Vec2, float> ways[] = {
        {{1, 0}, 0}, {{0, -1}, 90}, {{-1, 0}, -180}, {{0, 1}, -90}, {{}, -90}};
    for (const auto& [way, degrees] : ways)
        EXPECT_NEAR(Util::getDegreeTwoPoint({5, 5}, engine::Vec2{5, 5} + way), degrees, 0.001f);
}

TEST(Util, ComparesVersionsByTheirNumbers) {
    // The app has no version here, which is older than any.
    EXPECT_TRUE(Util::isRunningModule("0.0.1"));
    // Parts that are absent count as zero, so this is no newer than having no version.
    EXPECT_FALSE(Util::isRunningModule("0.0"));
    // Compared as text, "1.2.10" would come before "1.2.9".
    EXPECT_LT(Util::versionNumbers("1.2.9"), Util::versionNumbers("1.2.10"));
    EXPECT_EQ(Util::versionNumbers("1.2"), Util::versionNumbers("1.2.0"));
    EXPECT_LT(Util::versionNumbers("1.9.9"), Util::versionNumbers("2"));
}

TEST(Util, WritesCheckValuesAsLoginServersExpectThem) {
    // These are the widely known digests of the empty text and "abc", so they do not depend on
    // this implementation.
    EXPECT_EQ(md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(Util, EncodesBytes) {
    // The lengths cover two, one and no padding characters. The last input needs its length given,
    // because its first byte is zero and would otherwise end the string.
    const std::pair<std::string, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {{"\0\xFF\x10", 3}, "AP8Q"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(Util::base64_encode(bytes), text);
        EXPECT_EQ(Util::base64_decode(text), bytes);
    }
    // Decoding stops at the first character outside the alphabet. The single Z before it holds
    // only six bits, too few for a byte, and is dropped.
    EXPECT_EQ(Util::base64_decode("Zm9vZ!Zm9v"), "foo");

    std::string text;
    // Gives a text of 488,890 characters, to go with the empty one as the other extreme.
    for (int i = 0; i < 100'000; ++i) text += std::to_string(i);
    for (const std::string& original : {std::string(), text}) {
        const std::string packed = Util::compress_string(original);
        EXPECT_EQ(Util::decompress_string(packed), original);
        // Data that lacks its last byte must throw rather than return part of the text, even when
        // the original was empty.
        EXPECT_THROW(Util::decompress_string(packed.substr(0, packed.size() - 1)), std::runtime_error);
    }
}

using UtilFileTest = GameTest;

TEST_F(UtilFileTest, NotesWhatIsMadeAndRemoved) {
    Util::memoryCheck(Util::OBJECT_MADE, 1, "용");
    Util::memoryCheck(Util::OBJECT_REMOVED, 1, "용");
    Util::memoryCheck(Util::OBJECT_MADE, 2, "fring");
    // Notes are appended in the order of the calls, with one file for objects made and another for
    // those removed.
    EXPECT_EQ(readFile(folder / "files/memory_make.txt"), "Make(1) > 용\nMake(2) > fring\n");
    EXPECT_EQ(readFile(folder / "files/memory_remove.txt"), "Remove(1) > 용\n");
}

}  // namespace
}  // namespace game
