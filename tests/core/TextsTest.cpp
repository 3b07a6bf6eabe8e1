/*
 * Checks how texts are looked up by key, how the language is chosen, and what comes back when
 * something is absent. The language is settled in reload(), from the langNo setting and the LANG
 * variable, so both have to be set before that call. Lookups never fail: a wrong key, kind or
 * index gives an empty text. The fixture returns to setting 0 and reloads after each test, since
 * the loaded texts are shared.
 */
#include <algorithm>
#include <climits>
#include <cstdlib>
#include <fstream>

#include "core/Texts.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

class TextsTest : public GameTest {
protected:
    // The reload has to come after both resets, or the language of the last case would stay
    // loaded.
    void TearDown() override {
        unsetenv("LANG");
        Settings::getInstance()->setInt("langNo", 0);
        texts().reload();
        GameTest::TearDown();
    }
};

TEST_F(TextsTest, TheSettingOrTheDeviceChoosesTheLanguage) {
    const std::string korean = "확인", english = "OK";
    // At -1 the device decides: en_GB and sv_SE give English, while ko_KR, fr_FR and it_IT give
    // Korean. From 0 up the setting wins over the device, and values with no language, such as 5
    // or INT_MIN, end in Korean.
    const struct {
        int setting;
        const char* device;
        const std::string& confirm;
    } cases[] = {
        {-1, "ko_KR.UTF-8", korean}, {-1, "en_GB", english}, {-1, "fr_FR", korean},
        {-1, "it_IT", korean},       {-1, "sv_SE", english}, {0, "en_US", korean},
        {1, "ko_KR", english},       {5, "en_US", korean},   {INT_MIN, "en_US", korean},
    };
    for (const auto& c : cases) {
        setenv("LANG", c.device, 1);
        Settings::getInstance()->setInt("langNo", c.setting);
        texts().reload();
        EXPECT_EQ(text("0001"), c.confirm) << c.setting << " " << c.device;
        // The choice must not be written back, or a setting of -1 would stop following the device.
        EXPECT_EQ(Settings::getInstance()->getInt("langNo"), c.setting);
    }
}

TEST_F(TextsTest, MissingTextsAreEmpty) {
    EXPECT_EQ(text("9999"), "");
    EXPECT_EQ(text("tip"), "") << "a list is no text";
    const int tips = texts().getListSize("tip");
    EXPECT_GT(tips, 1);
    EXPECT_EQ(texts().getListSize("0001"), 0);
    // The size itself is the first index past the end.
    for (const int index : {-1, tips, INT_MIN}) EXPECT_EQ(texts().getFromList("tip", index), "");
    // One draw could miss a bad index by luck; fifty make that unlikely.
    for (int i = 0; i < 50; ++i) EXPECT_NE(texts().getRandom("tip"), "");
    EXPECT_EQ(texts().getRandom("none"), "");
}

TEST_F(TextsTest, TheForbiddenWordsAreATableToo) {
    const TextTable& filter = texts().getFilterTable();
    const std::vector<std::string>& words = texts().getFilterWords();
    ASSERT_FALSE(words.empty());
    EXPECT_EQ(filter.getSize("filterStrData"), static_cast<int>(words.size()));
    EXPECT_EQ(filter.getTextAt("filterStrData", 0), words.front());
    EXPECT_NE(std::ranges::find(words, filter.getRandomText("filterStrData")), words.end());
    EXPECT_EQ(filter.getText("0001"), "") << "a UI text";
}

TEST_F(TextsTest, ReadsWhatADeveloperTriesOut) {
    const std::filesystem::path pattern = folder / "devTest/testPattern_3.json";
    std::filesystem::create_directories(pattern.parent_path());
    std::ofstream(pattern) << "{not parsed";
    // Test patterns are looked for below the resource root, so it points to the test's folder for
    // a moment. It must be set back, as the game's own resources are found through it too. The
    // text comes back unparsed, even when it is not valid JSON.
    Files::getInstance()->setResourceRoot(folder.string());
    EXPECT_EQ(Texts::getTestPattern(3), "{not parsed");
    EXPECT_EQ(Texts::getTestPattern(4), "");
    Files::getInstance()->setResourceRoot(std::getenv("GAME_RESOURCES"));
}

}  // namespace
}  // namespace game
