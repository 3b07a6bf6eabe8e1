/*
 * Builds text tables from small JSON files in a temporary folder and compares the files that come
 * out, or the message of the fault. The fixture writes the word filter before each test and
 * removes the folder afterwards, so a test adds just the texts it is about. A last test, without
 * the fixture, compares the game's real table with the keys in its source code.
 */
#include "texts/TextTables.h"

#include <gtest/gtest.h>
#include <json/json.h>

#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <regex>

namespace {

namespace fs = std::filesystem;

// A file that cannot be opened gives an empty string, which the tests use to see that no output
// was written.
std::string readFile(const fs::path& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

// The folder's name contains the process id, so test programs running at the same time do not
// disturb each other.
class TextTables : public testing::Test {
protected:
    void SetUp() override { write("wordFilter.json", R"(["bad"])"); }
    void TearDown() override { fs::remove_all(_folder); }

    void write(const char* name, const std::string& json) {
        fs::create_directories(_folder / "texts");
        // The temporary stream closes at the end of the statement, so the text is on disk before
        // build reads it.
        std::ofstream(_folder / "texts" / name) << json;
    }

    // The message of the fault; empty when there is none.
    std::string build() {
        try {
            buildTextTables(_folder, _folder / "out");
        } catch (const std::runtime_error& error) {
            return error.what();
        }
        return "";
    }

    std::string built(const char* name) { return readFile(_folder / "out/stringJson" / name); }

private:
    const fs::path _folder = fs::temp_directory_path() / ("texts" + std::to_string(getpid()));
};

// Keys from several files end up in one table for each language, and lists keep their order.
// "%02d" and "%i" count as the same placeholder despite their spelling, and "%%" as none.
TEST_F(TextTables, SplitsTheLanguages) {
    write("a.json", R"({"0001": {"kr": "확인", "en": "OK"}})");
    write("b.json", R"({"list": [{"kr": "%02d개 5%%", "en": "%i, 5%%"}]})");
    ASSERT_EQ(build(), "");
    EXPECT_EQ(built("stringData_kr.json"), "{\"0001\":\"확인\",\"list\":[\"%02d개 5%%\"]}\n");
    EXPECT_EQ(built("stringData_en.json"), "{\"0001\":\"OK\",\"list\":[\"%i, 5%%\"]}\n");
    EXPECT_EQ(built("filterStrData.json"), "{\"filterStrData\":[\"bad\"]}\n");
}

// Each case overwrites a.json, while z.json stays and supplies the key that the second case
// repeats. Entries of a list are counted from 0, so "entry 1" is the second. Placeholders must
// agree in order too: "%s %d" does not match "%d %s".
TEST_F(TextTables, NamesTheFault) {
    write("z.json", R"({"0002": {"kr": "취소", "en": "Cancel"}})");
    const std::pair<const char*, const char*> cases[] = {
        {R"({"0001": {"kr": "가", "en": "a"}, "0001": {"kr": "나", "en": "b"}})", "Duplicate key"},
        {R"({"0002": {"kr": "가", "en": "a"}})", "\"0002\": stands in another file too"},
        {R"({"0001": {"kr": "가"}})", "\"0001\": no text for \"en\""},
        {R"({"0001": {"kr": "%s %d", "en": "%d %s"}})", "\"0001\": the languages differ in their placeholders"},
        {R"({"list": [{"kr": "가", "en": "a"}, {"en": "b"}]})", "\"list\": entry 1: no text for \"kr\""},
    };
    for (const auto& [json, fault] : cases) {
        write("a.json", json);
        EXPECT_NE(build().find(fault), std::string::npos) << json << "\n" << build();
    }
    // A fault must be found before anything is written.
    EXPECT_EQ(built("stringData_kr.json"), "");
}

// Needs GAME_RESOURCES and GAME_ROOT in the environment, since no path can be made from the null
// that getenv returns otherwise.
TEST(Texts, EveryKeyInTheCodeHasOne) {
    Json::Value table;
    std::ifstream(fs::path(std::getenv("GAME_RESOURCES")) / "stringJson/stringData_kr.json") >> table;
    ASSERT_TRUE(table.isMember("0001"));

    // Matches a whole string literal of four digits beginning with 0, such as "0177". The group
    // leaves out the quotes.
    const std::regex key("\"(0\\d{3})\"");
    for (const fs::directory_entry& entry :
         fs::recursive_directory_iterator(fs::path(std::getenv("GAME_ROOT")) / "Classes")) {
        if (!entry.is_regular_file()) continue;
        // Must be a named variable, because the matches point into it.
        const std::string code = readFile(entry);
        for (std::sregex_iterator match(code.begin(), code.end(), key), end; match != end; ++match)
            EXPECT_TRUE(table.isMember((*match)[1])) << (*match)[1] << " in " << entry.path();
    }
}

}  // namespace
