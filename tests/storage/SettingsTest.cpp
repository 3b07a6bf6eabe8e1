/*
 * Tests that settings survive in their file and that a damaged file does no harm. Calling open()
 * again on the same path plays a restart of the program: what it then returns must come from the
 * file, so flush() goes before it. All tests share one Settings instance, which SetUp() points at
 * a new folder.
 */
#include "engine/storage/Settings.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <climits>
#include <filesystem>
#include <fstream>
#include <random>

namespace engine {
namespace {

namespace fs = std::filesystem;

class SettingsTest : public testing::Test {
protected:
    void SetUp() override {
        fs::create_directories(folder);
        settings->open(path);
    }
    void TearDown() override { fs::remove_all(folder); }

    std::string read() const {
        std::ifstream file(path);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    const fs::path folder = fs::temp_directory_path() / ("settings-test-" + std::to_string(getpid()));
    // Built from `folder`, so it has to be declared after it.
    const std::string path = folder / "settings.json";
    Settings* settings = Settings::getInstance();
};

TEST_F(SettingsTest, OutliveTheProcess) {
    // Covers what needs care in JSON: Korean letters, quotes, a line break, a backslash, a
    // character of four bytes and a control character.
    const std::string text = "한글 \"quoted\"\n\\ \xF0\x9F\x98\x80 \x01";
    settings->setInt("lowest", INT_MIN);
    settings->setBool("sound", false);
    settings->setFloat("volume", 0.1f);
    settings->setText("이름", text);
    settings->setText("gone", "x");
    settings->remove("gone");
    ASSERT_TRUE(settings->flush());

    struct stat status {};
    ASSERT_EQ(stat(path.c_str(), &status), 0);
    // Only the owner may read and write the file.
    EXPECT_EQ(status.st_mode & 0777, 0600u);

    settings->open(path);
    EXPECT_EQ(settings->getInt("lowest"), INT_MIN);
    EXPECT_FALSE(settings->getBool("sound", true));
    // Compared exactly: a float must not lose digits on its way through the file.
    EXPECT_EQ(settings->getFloat("volume"), 0.1f);
    EXPECT_EQ(settings->getText("이름"), text);
    EXPECT_EQ(settings->getText("gone", "default"), "default");
    EXPECT_EQ(settings->getInt("이름", 7), 7) << "a text that is no number gives the default";
}

TEST_F(SettingsTest, BrokenFileStartsEmptyAndIsKeptAside) {
    // Nothing at all, an object that is not closed, an array in place of an object, and bytes that
    // are no UTF-8. The second holds a value for "a", but -1 must come back: nothing is salvaged.
    for (const std::string broken : {"", "{\"a\": \"1\"", "[1, 2]", "\xFF\xFE"}) {
        std::ofstream(path) << broken;
        settings->open(path);
        EXPECT_EQ(settings->getInt("a", -1), -1);
        // Each round must replace the copy of the round before.
        std::ifstream aside(path + ".broken");
        EXPECT_EQ(std::string(std::istreambuf_iterator<char>(aside), {}), broken);
        settings->setInt("a", 2);
        EXPECT_TRUE(settings->flush());
        settings->open(path);
        EXPECT_EQ(settings->getInt("a"), 2);
    }
}

TEST_F(SettingsTest, SurviveRandomDamage) {
    settings->setText("name", "한글\n");
    settings->setFloat("volume", 0.5f);
    ASSERT_TRUE(settings->flush());
    const std::string good = read();

    // A fixed seed gives the same damage in every run, so a failure can be repeated.
    std::mt19937 random(1);
    for (int round = 0; round < 500; ++round) {
        std::string damaged = good;
        for (int i = 0; i < 3; ++i) damaged[random() % damaged.size()] = static_cast<char>(random());
        // In 72 of the 500 rounds a run of 3000 equal characters goes in as well; with [ it may
        // nest very deeply.
        if (round % 7 == 0) damaged.insert(random() % damaged.size(), std::string(3000, "[{\"-"[random() % 4]));
        std::ofstream(path) << damaged;
        settings->open(path);
        // The values may be anything after the damage; the test is that reading them returns.
        settings->getText("name");
        settings->getFloat("volume");
    }
}

}  // namespace
}  // namespace engine
