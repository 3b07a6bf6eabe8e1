// figures --data <data/figures> --out <resources>: photographs the cast into <resources>/../download, laid out like the
// game's writable directory. The local server hands these files out as resource patches.

#include <algorithm>
#include <fstream>

#include "Ledger.h"
#include "Studio.h"
#include "common/Tool.h"
#include "common/Workers.h"

namespace {

namespace fs = std::filesystem;
using namespace figures;

// Models may use those of files that come earlier by name.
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

// Takes the pictures that look different from last time, or all when the program itself is new.
void photographAll(const fs::path& data, const fs::path& out) {
    const ModelBook book = readBook(data);
    std::ifstream input(data / "cast.txt");
    const std::vector<Role> cast = readCast(input, "cast.txt", book);
    const fs::path folder = out / ".." / "download";
    const Studio studio(book, data / ".." / "maps", folder);
    Ledger ledger(out / ".photographed");
    std::error_code error;
    const auto programTime =
        static_cast<uint64_t>(fs::last_write_time("/proc/self/exe", error).time_since_epoch().count());

    std::vector<Shot> shots;
    for (const Role& role : cast) {
        for (Shot& shot : studio.plan(role)) {
            shot.fingerprint ^= programTime;
            if (ledger.has(shot.path, shot.fingerprint) && exists(folder / (shot.path + ".png"))) continue;
            shots.push_back(std::move(shot));
        }
    }
    tools::forEachInParallel("Photographing heroes, monsters and items", shots.size(),
                             [&](size_t i) { shots[i].take(); });
    for (const Shot& shot : shots) ledger.set(shot.path, shot.fingerprint);
    ledger.save();
}

}  // namespace

int main(int argc, char** argv) {
    return tools::runTool(argc, argv, photographAll);
}
