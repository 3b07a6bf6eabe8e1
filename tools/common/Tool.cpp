/*
 * Checks the command line, hands both folders to `make` and turns the outcome into an exit status:
 * 0 when done, 1 after an exception, 2 for wrong usage.
 */
#include "common/Tool.h"

#include <cstdio>
#include <exception>
#include <string_view>

namespace tools {

int runTool(int argc, char** argv,
            const std::function<void(const std::filesystem::path& data, const std::filesystem::path& out)>& make) {
    using std::operator""sv;
    // The sv literals make this compare text; two plain char pointers would compare addresses.
    if (argc != 5 || argv[1] != "--data"sv || argv[3] != "--out"sv) {
        std::fprintf(stderr, "usage: %s --data FOLDER --out FOLDER\n", argv[0]);
        return 2;
    }
    try {
        make(argv[2], argv[4]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s: %s\n", argv[0], error.what());
        return 1;
    }
}

}  // namespace tools
