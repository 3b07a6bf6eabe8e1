/*
 * Feeds thousands of randomly damaged archives and JSON texts to the game's readers and checks
 * that they refuse or cope. Each loop damages a good input anew through damage() and gives it to
 * unpackArchive() or parseValue(). The random numbers are seeded with fixed values, so a failure
 * can be repeated. Counters make sure that enough inputs survive for the checks to mean something.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "core/Pack.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "lib/Archive.h"
#include "lib/JsonValues.h"

namespace game {
namespace {

namespace fs = std::filesystem;

// A few bytes doubled, cut off or replaced by those of the alphabet.
std::string damage(std::string bytes, std::string_view alphabet) {
    // The text must not be empty, or the upper bound would be -1. That is why the loop below stops
    // as soon as everything has been erased.
    const auto anywhereIn = [](std::string_view text) {
        return static_cast<size_t>(engine::randomInt(0, static_cast<int>(text.size()) - 1));
    };
    for (int times = engine::randomInt(1, 4); times > 0; --times) {
        const size_t at = anywhereIn(bytes);
        switch (engine::randomInt(0, 5)) {
            case 0:
                // Inserts a copy of up to 20 bytes from some other place, which shifts all that
                // follows.
                bytes.insert(at, bytes.substr(anywhereIn(bytes), 20));
                break;
            case 1:
                bytes.erase(at, static_cast<size_t>(engine::randomInt(1, 20)));
                break;
            default:
                // Numbers 2 to 5 end here, so replacing is the most frequent damage. It keeps the
                // length, and with it the offsets that an archive stores.
                bytes[at] = alphabet[anywhereIn(alphabet)];
        }
        if (bytes.empty()) break;
    }
    return bytes;
}

// Whatever it holds, it only writes below its folder.
TEST(Damage, ArchivesStayInTheirFolder) {
    const fs::path folder = fs::temp_directory_path() / ("damage-" + std::to_string(getpid()));
    // Two levels down, so that a name climbing out by one or two folders lands where the counts
    // below notice it: "a/../../b.txt" would end up in folder / "a".
    const fs::path files = folder / "a/files/";
    fs::create_directories(files);
    std::vector<PackEntry> entries{{"a/", ""}, {"a/b.txt", std::string(5000, 'x')}, {"c.txt", "stored", 0}};
    const std::string good = makePack(entries);
    entries.insert(entries.end(), {{"a/../../b.txt", "hidden"}, {"/d", "absolute"}});
    const std::string hostile = makePack(entries);
    // The length is given because the text begins with a NUL, at which a plain conversion would
    // stop.
    constexpr std::string_view ALPHABET("\0\0\1\x7F\xFF\xFF./PK", 10);
    engine::seedRandom(3);
    engine::setLogLevel(engine::LogLevel::Error);
    int unpacked = 0;
    for (int i = 0; i < 5000; ++i) {
        writeFile(folder / "pack.zip", damage(i % 2 == 0 ? good : hostile, ALPHABET));
        unpackArchive((folder / "pack.zip").string(), files.string(), 1u << 20, std::atomic<bool>(false));
        // Removing gives true if the file was there, so this counts the archives whose last good
        // entry got through and clears it for the next round.
        unpacked += fs::remove(files / "c.txt");
        // The pack and "a" are all that may be in the folder, and "files" all that may be in "a".
        ASSERT_EQ(std::distance(fs::directory_iterator(folder), {}), 2);
        ASSERT_EQ(std::distance(fs::directory_iterator(folder / "a"), {}), 1);
        fs::remove(folder / "pack.zip");
    }
    engine::setLogLevel(engine::LogLevel::Info);
    EXPECT_GT(unpacked, 300) << "the damage must leave something to read";
    fs::remove_all(folder);
}

// A patch of a few kilobytes may unpack to more than the device can hold.
TEST(Damage, AnArchiveMayNotFillTheDisk) {
    const fs::path folder = fs::temp_directory_path() / ("bomb-" + std::to_string(getpid()));
    fs::create_directories(folder / "files");
    const std::string large(600'000, 'x');
    writeFile(folder / "pack.zip", makePack({{"a/", ""}, {"a/1", large}, {"a/2", large}}));
    const auto unpack = [&folder](uint64_t room) {
        return unpackArchive((folder / "pack.zip").string(), (folder / "files/").string(), room,
                             std::atomic<bool>(false));
    };
    // Both files together take 1,200,000 bytes. With room for one byte less nothing may be left
    // behind, not even the first file, which would have fitted.
    EXPECT_FALSE(unpack(1'199'999));
    EXPECT_TRUE(fs::is_empty(folder / "files"));
    EXPECT_TRUE(unpack(1'200'000));
    EXPECT_EQ(fs::file_size(folder / "files/a/2"), large.size());
    fs::remove_all(folder);
}

TEST(Damage, JsonIsReadOrRefused) {
    const std::string good =
        R"({"a":[1,-2.5e3,"\u00e9\ud83d\ude00\n",{"b":null,"c":[true,false,[]]}],"가":{"d":"x"}} )";
    constexpr std::string_view ALPHABET("{}[],:\"\\u0d19.-+en \xFF");
    engine::seedRandom(4);
    int parsed = 0;
    for (int i = 0; i < 200'000; ++i) {
        const engine::Value value = parseValue(damage(good, ALPHABET));
        // Most damage makes the text unreadable or changes its type; only maps can be written
        // back.
        if (value.getType() != engine::Value::Type::Map) continue;
        ++parsed;
        const std::string text = mapToJson(value.map());
        // What was read from damaged text must give valid JSON again when written, apart from a
        // plain null, which is let through.
        ASSERT_TRUE(text == "null\n" || JsonDocument::parse(text)) << text;
    }
    EXPECT_GT(parsed, 10'000);
}

}  // namespace
}  // namespace game
