/*
 * Tests small helpers one by one: times, distances and angles, version numbers, MD5, Base64,
 * compression and the log of objects. Most tests walk a table of inputs with expected results,
 * chosen at the edges where rounding, sign or length changes the outcome. The log test alone needs
 * the game's fixture, because it reads back files from the fixture's folder.
 */
#include <gtest/gtest.h>

#include <climits>
#include <stdexcept>

#include "core/AppVersion.h"
#include "core/Pack.h"
#include "lib/Base64.h"
#include "lib/Compression.h"
#include "lib/Duration.h"
#include "lib/Geometry.h"
#include "lib/Md5.h"
#include "lib/ObjectLog.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

TEST(Helpers, WritesTimes) {
    constexpr int HOURS = 3'600'000;
    // Times are in milliseconds and are cut to hundredths: 9 gives 00 and 10 gives 01. 65432 is 1
    // minute, 5 seconds and 432 ms, so 01:05:43. Hours appear only from the first full hour on,
    // and negative times count as zero.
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
    for (const auto& [time, text] : cases) EXPECT_EQ(writeDuration(time), text);
    // 3723456 ms is 1 hour, 2 minutes and 3.456 seconds. minutesOf leaves the full hour out, so
    // the pieces are 02, 03 and 45.
    EXPECT_EQ(minutesOf(HOURS + 123456) + secondsOf(123456) + hundredthsOf(123456), "020345");
}

TEST(Helpers, MeasuresDistancesAndAngles) {
    EXPECT_EQ(distanceInTenths(Vec2{0, 0}, Vec2{3, 4}), 50);
    // 0.05 is half a tenth, and it is cut to 0 and not rounded up.
    EXPECT_EQ(distanceInTenths(Vec2{0, 0}, Vec2{0.05f, 0}), 0);
    // Angles grow clockwise with y pointing up, so straight down is 90. Straight left gives -180,
    // not 180, and a way of no length gives -90.
    const std::pair<engine::Vec2, float> ways[] = {
        {{1, 0}, 0}, {{0, -1}, 90}, {{-1, 0}, -180}, {{0, 1}, -90}, {{}, -90}};
    for (const auto& [way, degrees] : ways) EXPECT_NEAR(turnTowards({5, 5}, engine::Vec2{5, 5} + way), degrees, 0.001f);
}

TEST(Helpers, ComparesVersionsByTheirNumbers) {
    // The app has no version here, which is older than any.
    EXPECT_TRUE(isAppOlderThan("0.0.1"));
    // Parts that are absent count as zero, so no version equals 0.0 and is not older than it.
    EXPECT_FALSE(isAppOlderThan("0.0"));
    EXPECT_LT(versionNumbers("1.2.9"), versionNumbers("1.2.10"));
    EXPECT_EQ(versionNumbers("1.2"), versionNumbers("1.2.0"));
    EXPECT_LT(versionNumbers("1.9.9"), versionNumbers("2"));
}

TEST(Helpers, WritesCheckValuesAsLoginServersExpectThem) {
    EXPECT_EQ(md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(Helpers, EncodesBytes) {
    // The last case gives its length, because its first byte is zero.
    const std::pair<std::string, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {{"\0\xFF\x10", 3}, "AP8Q"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(encodeBase64(bytes), text);
        EXPECT_EQ(decodeBase64(text), bytes);
    }
    // Decoding ends at the first character outside the alphabet. The lone Z before it carries only
    // 6 bits, too few for another byte.
    EXPECT_EQ(decodeBase64("Zm9vZ!Zm9v"), "foo");

    std::string text;
    // The numbers 0 to 99999 in a row make 488890 bytes.
    for (int i = 0; i < 100'000; ++i) text += std::to_string(i);
    for (const std::string& original : {std::string(), text}) {
        const std::string packed = compress(original);
        EXPECT_EQ(decompress(packed), original);
        // Losing a single byte must be noticed, for the packed form of an empty text as well.
        EXPECT_THROW(decompress(packed.substr(0, packed.size() - 1)), std::runtime_error);
    }
}

using ObjectLogTest = GameTest;

// Things made and things removed go to separate files, one line for each call, in the order of the
// calls.
TEST_F(ObjectLogTest, NotesWhatIsMadeAndRemoved) {
    noteObject(ObjectEvent::Made, 1, "용");
    noteObject(ObjectEvent::Removed, 1, "용");
    noteObject(ObjectEvent::Made, 2, "fring");
    EXPECT_EQ(readFile(folder / "files/memory_make.txt"), "Make(1) > 용\nMake(2) > fring\n");
    EXPECT_EQ(readFile(folder / "files/memory_remove.txt"), "Remove(1) > 용\n");
}

}  // namespace
}  // namespace game
