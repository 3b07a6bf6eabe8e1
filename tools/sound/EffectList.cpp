/*
 * Turns a text of effect descriptions into effects, and an effect into sound. parseEffects unfolds
 * the braces of a line's name, then parses the layers afresh for each resulting name, because the
 * name seeds the values picked from ranges. The first bad line discards the whole list. Rendering
 * seeds its generator from the name too, plays the layers into a fresh mix and adds the hall last,
 * since that needs the finished room signal.
 */
#include "EffectList.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <set>

#include "Player.h"
#include "Random.h"

namespace sound {
namespace {

// What one entry of a brace stands for: a word, or each number of "07-12" with as many digits as the first.
std::vector<std::string> spellOut(std::string_view entry) {
    const size_t dash = entry.find('-');
    int from = 0, to = 0;
    // Both sides of the dash must be whole numbers, so a word such as "half-orc" stays as it is.
    if (dash == std::string_view::npos ||
        std::from_chars(entry.data(), entry.data() + dash, from).ptr != entry.data() + dash ||
        std::from_chars(entry.data() + dash + 1, entry.data() + entry.size(), to).ptr != entry.data() + entry.size()) {
        return {std::string(entry)};
    }
    std::vector<std::string> numbers;
    for (int number = from; number <= to; ++number) {
        std::string digits = std::to_string(number);
        // The first number sets the width: "08-11" gives 08, 09, 10 and 11.
        if (digits.size() < dash) digits.insert(0, dash - digits.size(), '0');
        numbers.push_back(std::move(digits));
    }
    return numbers;
}

// Recursion expands what follows the first brace, so that brace varies slowest: "a{1-2}{x,y}"
// gives a1x, a1y, a2x, a2y.
std::vector<std::string> expandName(std::string_view name) {
    const size_t open = name.find('{');
    const size_t close = name.find('}', open);
    if (open == std::string_view::npos || close == std::string_view::npos) return {std::string(name)};
    const auto endings = expandName(name.substr(close + 1));
    std::string_view entries = name.substr(open + 1, close - open - 1);
    std::vector<std::string> names;
    while (!entries.empty()) {
        const size_t end = std::min(entries.find(','), entries.size());
        for (const std::string& middle : spellOut(entries.substr(0, end))) {
            for (const std::string& ending : endings)
                names.push_back(std::string(name.substr(0, open)) + middle + ending);
        }
        // The last entry has no comma behind it, and remove_prefix must not go past the end.
        entries.remove_prefix(std::min(end + 1, entries.size()));
    }
    return names;
}

}  // namespace

Mix Effect::render() const {
    Mix mix;
    Random random(name);
    play(instrument, mix, random);
    mix.addRoom();
    return mix;
}

std::optional<std::vector<Effect>> parseEffects(std::string_view text) {
    std::vector<Effect> effects;
    std::set<std::string> names;
    for (std::string_view line : lines(text)) {
        if (line.starts_with('#') || words(line).empty()) continue;
        const size_t colon = line.find(':');
        if (colon == std::string_view::npos) {
            std::fprintf(stderr, "no colon in \"%.*s\"\n", static_cast<int>(line.size()), line.data());
            return std::nullopt;
        }
        for (std::string& name : expandName(line.substr(0, colon))) {
            auto instrument = parseInstrument(line.substr(colon + 1), name);
            if (!instrument) return std::nullopt;
            // An effect has no written music to lend a pitch, so a layer without notes would stay
            // silent.
            const bool hasNotes =
                std::ranges::none_of(*instrument, [](const Patch& patch) { return patch.notes.empty(); });
            if (!hasNotes || !names.insert(name).second) {
                std::fprintf(stderr, "%s: %s\n", name.c_str(), hasNotes ? "described twice" : "a layer has no note");
                return std::nullopt;
            }
            effects.push_back({std::move(name), std::move(*instrument)});
        }
    }
    return effects;
}

}  // namespace sound
