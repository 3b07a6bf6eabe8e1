// figures --data <data/figures> --out <resources>: photographs the cast into <resources>/../download, laid out like the
// game's writable directory. The local server hands these files out as resource patches.

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <stdexcept>

#include "Studio.h"
#include "artwork/Workers.h"

namespace {

namespace fs = std::filesystem;
using namespace figures;

const char* findOption(int argc, char** argv, const char* name) {
    for (int i = 1; i + 1 < argc; i++) {
        if (!std::strcmp(argv[i], name)) return argv[i + 1];
    }
    return nullptr;
}

/// Models may use those of files that come earlier by name.
ModelBook readBook(const fs::path& data) {
    std::vector<fs::path> files(fs::directory_iterator(data / "models"), {});
    std::ranges::sort(files);
    files.insert(files.begin(), {data / "colors.txt", data / "movements.txt"});
    ModelBook book;
    for (const fs::path& file : files) {
        std::ifstream input(file);
        book.read(input, file.filename());
    }
    return book;
}

void photographAll(const fs::path& data, const fs::path& out) {
    const ModelBook book = readBook(data);
    std::ifstream input(data / "cast.txt");
    const std::vector<Role> cast = readCast(input, "cast.txt", book);
    const Studio studio(book, out);
    std::vector<std::function<void()>> pictures;
    for (const Role& role : cast) {
        for (auto& picture : studio.plan(role)) pictures.push_back(std::move(picture));
    }
    artwork::forEachInParallel(pictures.size(), [&](size_t i) { pictures[i](); });
}

}  // namespace

int main(int argc, char** argv) {
    const char* data = findOption(argc, argv, "--data");
    const char* out = findOption(argc, argv, "--out");
    if (!data || !out) {
        std::fputs("usage: figures --data <folder> --out <folder>\n", stderr);
        return 2;
    }
    try {
        photographAll(data, fs::path(out) / ".." / "download");
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
