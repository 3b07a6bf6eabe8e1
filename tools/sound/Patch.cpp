/*
 * Reads the little language that describes instruments. parseInstrument goes through the words one
 * by one: a source name opens a layer with the default values of a Patch, "key=value" words change
 * that layer, and a lone "+" asks for the next. Values written as ranges draw from one generator
 * seeded with the member's name, in the order they stand, so a new range in a line shifts the ones
 * after it. The pieces that words and lines return point into the text they were given, which must
 * outlive them.
 */
#include "Patch.h"

#include <charconv>
#include <cmath>
#include <cstdio>

#include "Random.h"

namespace sound {
namespace {

struct SourceName {
    std::string_view name;
    Source source;
};
constexpr SourceName SOURCES[] = {
    {"sine", Source::SINE}, {"saw", Source::SAW}, {"square", Source::SQUARE}, {"noise", Source::NOISE},
    {"bell", Source::BELL}, {"bar", Source::BAR}, {"pluck", Source::PLUCK},   {"voice", Source::VOICE},
};

struct Field {
    std::string_view name;
    // A pointer to a member, so that one loop can set whichever number the key names. A new number
    // in Patch can be written in a description only once it is listed below.
    double Patch::*value;
};
constexpr Field FIELDS[] = {
    {"at", &Patch::at},           {"step", &Patch::step},     {"attack", &Patch::attack}, {"hold", &Patch::hold},
    {"sustain", &Patch::sustain}, {"decay", &Patch::decay},   {"gain", &Patch::gain},     {"pan", &Patch::pan},
    {"room", &Patch::room},       {"slide", &Patch::slide},   {"bend", &Patch::bend},     {"vibrato", &Patch::vibrato},
    {"rate", &Patch::rate},       {"bright", &Patch::bright}, {"focus", &Patch::focus},   {"breath", &Patch::breath},
    {"size", &Patch::size},       {"grains", &Patch::grains}, {"rough", &Patch::rough},   {"copies", &Patch::copies},
    {"detune", &Patch::detune},   {"octave", &Patch::octave},
};

// The pieces between the separators, without empty ones.
std::vector<std::string_view> split(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> pieces;
    while (true) {
        const size_t start = text.find_first_not_of(separators);
        if (start == std::string_view::npos) return pieces;
        text.remove_prefix(start);
        // The last piece has no separator behind it and runs to the end of the text.
        const size_t length = std::min(text.find_first_of(separators), text.size());
        pieces.push_back(text.substr(0, length));
        text.remove_prefix(length);
    }
}

std::optional<double> parseNumber(std::string_view text) {
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars stops quietly at the first character it cannot use, so "3x" shows only in the end
    // pointer; it also accepts "inf" and "nan", which isfinite turns away.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) return std::nullopt;
    return value;
}

// One value, or the place that `random` picks between two.
template <typename Parse>
std::optional<double> parseRange(std::string_view text, Parse parse, Random& random) {
    const size_t dots = text.find("..");
    // A plain value draws nothing from the generator, so it leaves later ranges as they were.
    if (dots == std::string_view::npos) return parse(text);
    const auto from = parse(text.substr(0, dots));
    const auto to = parse(text.substr(dots + 2));
    if (!from || !to) return std::nullopt;
    // Even in Hz and not in semitones: "A3..A4" with a draw of 0.5 gives 330 Hz. The bounds may
    // stand in either order.
    return *from + (*to - *from) * random.unit();
}

bool setField(Patch& patch, std::string_view key, std::string_view value, Random& random) {
    if (key == "vowels") {
        // Stored before it is checked; on false the caller drops the whole instrument, so a bad
        // value goes no further.
        patch.vowels = value;
        return !value.empty() && value.find_first_not_of("aeioum") == std::string_view::npos;
    }
    if (key == "note" || key == "notes") {
        // A second "notes" replaces the first instead of adding to it.
        patch.notes.clear();
        while (true) {
            const size_t comma = value.find(',');
            const auto pitch = parseRange(value.substr(0, comma), parsePitch, random);
            // This also refuses a comma at the end, which leaves an empty piece.
            if (!pitch) return false;
            patch.notes.push_back(*pitch);
            if (comma == std::string_view::npos) return true;
            value.remove_prefix(comma + 1);
        }
    }
    for (const Field& field : FIELDS) {
        if (field.name != key) continue;
        const auto number = parseRange(value, parseNumber, random);
        if (number) patch.*field.value = *number;
        return number.has_value();
    }
    return false;
}

}  // namespace

double pitchOfKey(double midiKey) {
    // Key 69 is the A of 440 Hz, and 12 keys double the pitch. Keys may be fractions.
    return 440 * std::exp2((midiKey - 69) / 12);
}

std::optional<double> parsePitch(std::string_view text) {
    // Semitones above the C of the same octave, since octaves count from C: A lies 9 above it.
    constexpr int KEY_OF_LETTER[] = {9, 11, 0, 2, 4, 5, 7};  // A to G
    if (text.empty()) return std::nullopt;
    // Capital letters are notes and the rest is read as Hz, so a small "b" can only be a flat
    // after the letter.
    if (text[0] < 'A' || text[0] > 'G') {
        const auto hz = parseNumber(text);
        return hz && *hz > 0 ? hz : std::nullopt;
    }
    int key = KEY_OF_LETTER[text[0] - 'A'];
    text.remove_prefix(1);
    if (text.starts_with('#') || text.starts_with('b')) {
        key += text[0] == '#' ? 1 : -1;
        text.remove_prefix(1);
    }
    if (text.size() != 1 || text[0] < '0' || text[0] > '9') return std::nullopt;
    // C4 is key 60: 0 + 12 * (4 + 1). F#3 is 5 + 1 + 48 = 54, about 185 Hz.
    return pitchOfKey(key + 12 * (text[0] - '0' + 1));
}

std::vector<std::string_view> words(std::string_view text) {
    return split(text, " \t\r");
}

std::vector<std::string_view> lines(std::string_view text) {
    return split(text, "\n");
}

std::optional<Instrument> parseInstrument(std::string_view text, std::string_view member) {
    Random random(member);
    Instrument instrument;
    bool startsLayer = true;
    for (std::string_view word : words(text)) {
        const size_t equals = word.find('=');
        bool understood = false;
        if (startsLayer) {
            for (const SourceName& entry : SOURCES) {
                if (entry.name != word) continue;
                instrument.emplace_back().source = entry.source;
                understood = true;
            }
            startsLayer = false;
        } else if (word == "+") {
            startsLayer = understood = true;
        } else if (equals != std::string_view::npos) {
            // There is a layer to change here, because the first word either opened one or ended
            // the reading.
            understood = setField(instrument.back(), word.substr(0, equals), word.substr(equals + 1), random);
        }
        if (!understood) {
            std::fprintf(stderr, "%.*s: what is \"%.*s\"?\n", static_cast<int>(member.size()), member.data(),
                         static_cast<int>(word.size()), word.data());
            return std::nullopt;
        }
    }
    // Still waiting for a source: the text was empty or ended with "+".
    if (startsLayer) {
        std::fprintf(stderr, "%.*s: a layer is missing\n", static_cast<int>(member.size()), member.data());
        return std::nullopt;
    }
    return instrument;
}

}  // namespace sound
