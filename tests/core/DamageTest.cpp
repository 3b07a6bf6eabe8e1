#include <gtest/gtest.h>

#include <atomic>

#include "core/Archive.h"
#include "core/JsonHelper.h"
#include "core/Pack.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace game {
namespace {

namespace fs = std::filesystem;

// A few bytes doubled, cut off or replaced by those of the alphabet.
std::string damage(std::string bytes, std::string_view alphabet) {
    const auto anywhereIn = [](std::string_view text) {
        return static_cast<size_t>(engine::randomInt(0, static_cast<int>(text.size()) - 1));
    };
    for (int times = engine::randomInt(1, 4); times > 0; --times) {
        const size_t at = anywhereIn(bytes);
        switch (engine::randomInt(0, 5)) {
            case 0:
                bytes.insert(at, bytes.substr(anywhereIn(bytes), 20));
                break;
            case 1:
                bytes.erase(at, static_cast<size_t>(engine::randomInt(1, 20)));
                break;
            default:
                bytes[at] = alphabet[anywhereIn(alphabet)];
        }
        if (bytes.empty()) break;
    }
    return bytes;
}

// Whatever it holds, it only writes below its folder.
TEST(Damage, ArchivesStayInTheirFolder) {
    const fs::path folder = fs::temp_directory_path() / ("damage-" + std::to_string(getpid()));
    const fs::path files = folder / "a/files/";
    fs::create_directories(files);
    const std::string good = makePack({{"a/", ""},
                                       {"a/b.txt", std::string(5000, 'x')},
                                       {"c.txt", "stored", 0},
                                       {"a/../../b.txt", "hidden"},
                                       {"/d", "absolute"}});
    constexpr std::string_view ALPHABET("\0\0\1\x7F\xFF\xFF./PK", 10);
    engine::seedRandom(3);
    engine::setLogLevel(engine::LogLevel::Error);
    int unpacked = 0;
    for (int i = 0; i < 5000; ++i) {
        writeFile(folder / "pack.zip", damage(good, ALPHABET));
        unpackArchive((folder / "pack.zip").string(), files.string(), std::atomic<bool>(false));
        unpacked += fs::remove(files / "c.txt");
        ASSERT_EQ(std::distance(fs::directory_iterator(folder), {}), 2);
        ASSERT_EQ(std::distance(fs::directory_iterator(folder / "a"), {}), 1);
        fs::remove(folder / "pack.zip");
    }
    engine::setLogLevel(engine::LogLevel::Info);
    EXPECT_GT(unpacked, 1000) << "the damage must leave something to read";
    fs::remove_all(folder);
}

TEST(Damage, JsonIsReadOrRefused) {
    const std::string good =
        R"({"a":[1,-2.5e3,"\u00e9\ud83d\ude00\n",{"b":null,"c":[true,false,[]]}],"가":{"d":"x"}} )";
    constexpr std::string_view ALPHABET("{}[],:\"\\u0d19.-+en \xFF");
    engine::seedRandom(4);
    int parsed = 0;
    for (int i = 0; i < 200'000; ++i) {
        const engine::Value value = JsonHelper::objectFromJsonString(damage(good, ALPHABET));
        if (value.getType() != engine::Value::Type::Map) continue;
        ++parsed;
        const std::string text = JsonHelper::jsonStringFromDictionary(value.map());
        ASSERT_TRUE(text == "null\n" || JsonDocument::parse(text)) << text;
    }
    EXPECT_GT(parsed, 10'000);
}

}  // namespace
}  // namespace game
