// What every request and every battle frame does again and again.

#include <benchmark/benchmark.h>

#include "lib/JsonValues.h"
#include "model/GameData.h"
#include "model/Skill.h"

namespace game {
namespace {

// The whole envelope with a few parameters, as a purchase in the shop sends it.
void writeRequest(benchmark::State& state) {
    const ValueMap request{{"mKey", "shop"},
                           {"sKey", "buyShopItem"},
                           {"shopType", "WEAPON"},
                           {"itemNo", 1234},
                           {"count", 3},
                           {"priceType", "GOLD"},
                           {"price", 12500},
                           {"userNo", 123456},
                           {"cNo", 98765},
                           {"cName", "홍길동"},
                           {"cLv", 42},
                           {"jNo", 3},
                           {"gNo", 77},
                           {"marketType", "GOOGLE"},
                           {"appVersion", "1.0.0"},
                           {"slots", ValueList{1, 2, 3, 4, 5}}};
    for (auto _ : state) benchmark::DoNotOptimize(mapToJson(request));
}
BENCHMARK(writeRequest)->Unit(benchmark::kMicrosecond);

// In lists of different length.
void findSkill(benchmark::State& state) {
    const int count = static_cast<int>(state.range(0));
    std::string json = "[";
    for (int no = 1; no <= count; ++no) json += (no > 1 ? "," : "") + ("{\"skill_no\":" + std::to_string(no) + "}");
    gameData().setSkills(readRecords<Skill>(JsonDocument::parse(json + "]")));
    if (!gameData().findSkill(count)) state.SkipWithError("not found");
    int no = 0;
    for (auto _ : state) {
        no = no % count + 1;
        benchmark::DoNotOptimize(gameData().findSkill(no));
    }
}
BENCHMARK(findSkill)->Arg(10)->Arg(1000)->Arg(10000)->Unit(benchmark::kNanosecond);

}  // namespace
}  // namespace game

BENCHMARK_MAIN();
