/*
 * Measures hideForbiddenWords() on one line against a list of random words, half of them Korean
 * and half Latin, first without and then with a planted word.
 */
#include <benchmark/benchmark.h>

#include "core/WordFilter.h"
#include "engine/base/Clock.h"
#include "engine/base/Utf8.h"

namespace {

std::string randomKoreanWord() {
    std::string word;
    for (int length = engine::randomInt(2, 4); length > 0; --length)
        engine::appendCharacter(word, static_cast<char32_t>(engine::randomInt(0xAC00, 0xD7A3)));
    return word;
}

std::string randomLatinWord() {
    std::string word;
    for (int length = engine::randomInt(4, 9); length > 0; --length)
        word += static_cast<char>(engine::randomInt('a', 'z'));
    return word;
}

// A long chat line against 2,000 forbidden words; it holds one of them when the argument is 1.
void filterChatLine(benchmark::State& state) {
    // The same seed for both arguments gives them the same words, so their times can be compared.
    engine::seedRandom(1);
    std::vector<std::string> words;
    while (words.size() < 2000) {
        words.push_back(randomKoreanWord());
        words.push_back(randomLatinWord());
    }
    std::string line =
        "오늘 저녁에 용의 둥지 같이 가실 분 구해요! 사제님이랑 궁수님 환영하고 초보도 괜찮아요, come and join us :)";
    // Words go in by pairs, Korean first, so the even place 1000 holds a Korean one.
    if (state.range(0) == 1) line += words[1000];
    for (auto _ : state) benchmark::DoNotOptimize(game::hideForbiddenWords(line, words));
}
BENCHMARK(filterChatLine)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
