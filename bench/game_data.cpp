// The game data at entry: the local server's own, grown to 2 MB.

#include <benchmark/benchmark.h>

#include <cstdio>
#include <string>

#include "engine/base/Ref.h"
#include "lib/Game.h"
#include "lib/JsonView.h"
#include "title/GameDocument.h"

namespace game {
namespace {

// Each list of records follows itself, under new numbers, until it is all long enough.
constexpr const char* SCRIPT = R"(
import("./server/gameData.js").then(({ GameData }) => {
    const data = new GameData().document("");
    const grown = (list, times) => Array.from({ length: times }, (_, round) => list.map((row) => {
        const number = Object.keys(row).find((key) => key.endsWith("_no"));
        return number ? { ...row, [number]: row[number] + 1000 * round } : row;
    })).flat();
    const times = Math.ceil(2e6 / JSON.stringify(data).length);
    for (const [key, list] of Object.entries(data))
        if (typeof list?.[0] === "object" && key !== "chapterList") data[key] = grown(list, times);
    process.stdout.write(JSON.stringify(data));
});)";

// Runs the script in node through the shell and gives back what it prints. The script is set
// between single quotes, so it must hold none itself, or the shell would end it there. The text is
// empty if the pipe can't be opened or if node prints nothing.
std::string makeDocument() {
    std::string text;
    FILE* pipe = popen((std::string("node -e '") + SCRIPT + "'").c_str(), "r");
    if (!pipe) return text;
    char block[65536];
    while (const size_t read = std::fread(block, 1, sizeof block, pipe)) text.append(block, read);
    pclose(pipe);
    return text;
}

void readGameData(benchmark::State& state) {
    const std::string text = makeDocument();
    // An error noted before the loop lets it run no rounds at all, so the empty text is never
    // parsed.
    if (text.empty()) state.SkipWithError("Run it in the project's folder, with node");
    for (auto _ : state) {
        GameDocument::apply(JsonDocument::parse(text));
        // It stands inside the timed loop, so letting go of a round's pooled objects counts too,
        // and they don't pile up from round to round.
        drainAutoreleasePool();
    }
    state.counters["bytes"] = static_cast<double>(text.size());
}
BENCHMARK(readGameData)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
