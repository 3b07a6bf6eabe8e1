#include <cstdio>
#include <exception>
#include <string>
#include <vector>

#include "texts/TextTables.h"

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    if (arguments.size() != 4 || arguments[0] != "--data" || arguments[2] != "--out") {
        std::fprintf(stderr, "usage: texts --data FOLDER --out FOLDER\n");
        return 2;
    }
    try {
        buildTextTables(arguments[1], arguments[3]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "texts: %s\n", error.what());
        return 1;
    }
}
