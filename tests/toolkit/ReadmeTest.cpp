/*
 * Compares each C++ example in the toolkit's readme, character by character, with the source file
 * that the page names before it.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <regex>
#include <sstream>

namespace game {
namespace {

std::string readSource(const std::string& name) {
    // GAME_ROOT must be set. A file that cannot be opened gives an empty string, so its examples
    // are not found and the test fails.
    std::ifstream file(std::getenv("GAME_ROOT") + ("/" + name));
    std::ostringstream text;
    text << file.rdbuf();
    return text.str();
}

// What developers copy is what runs.
TEST(ReadmeTest, ShowsPartsOfRealScreens) {
    const std::string page = readSource("Classes/toolkit/README.md");
    const std::string opening = "```cpp\n";
    std::string source;
    int examples = 0;
    size_t end = 0;
    for (size_t start = page.find(opening); start != std::string::npos; start = page.find(opening, end)) {
        // The page names the file before its first part.
        const std::string words = page.substr(end, start - end);
        std::smatch file;
        // Without a new file name the last source stays, so several examples in a row may come
        // from one file.
        if (std::regex_search(words, file, std::regex("`(Classes/[^`]+\\.cpp)`"))) source = readSource(file[1]);
        start += opening.size();
        end = page.find("```", start);
        const std::string example = page.substr(start, end - start);
        EXPECT_NE(source.find(example), std::string::npos) << example;
        end += 3;
        ++examples;
    }
    EXPECT_GT(examples, 3);
}

}  // namespace
}  // namespace game
