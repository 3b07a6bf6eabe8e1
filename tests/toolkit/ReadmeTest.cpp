#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <sstream>

namespace game {
namespace {

std::string readSource(const std::string& name) {
    std::ifstream file(std::getenv("GAME_ROOT") + ("/" + name));
    std::ostringstream text;
    text << file.rdbuf();
    return text.str();
}

std::string between(const std::string& text, const std::string& from, const std::string& to) {
    const size_t start = text.find(from);
    if (start == std::string::npos) return {};
    const size_t end = text.find(to, start + from.size());
    return text.substr(start + from.size(), end - start - from.size());
}

// The gallery compiles and draws it.
TEST(ReadmeTest, ShowsTheExampleThatCompiles) {
    const std::string shown = between(readSource("Classes/toolkit/README.md"), "```cpp\n", "```");
    const std::string compiled = readSource("tests/screens/ToolkitExample.cpp");
    ASSERT_GT(shown.size(), 1000);
    EXPECT_EQ(shown, between(compiled, "namespace {\n\n", "\n// End of the example."));
}

}  // namespace
}  // namespace game
