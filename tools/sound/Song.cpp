/*
 * Reads a song written as text and renders it as a loop. SongReader takes the lines in order:
 * players, tempo and beats first, then sections with their chords and parts, and last the order in
 * which the sections are played. Parts become events whose beats count from the start of their
 * section; the play line copies them into the song, shifted to where the section falls. Only
 * rendering turns beats into seconds. Because lines act at once, a line can use only what stands
 * before it.
 */
#include "Song.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <span>

#include "Player.h"
#include "Random.h"

namespace sound {
namespace {

struct ChordKind {
    std::string_view name;
    // Semitones above the root, of which only the first `count` are valid.
    int tones[4];
    int count;
};
constexpr ChordKind CHORD_KINDS[] = {
    {"", {0, 4, 7}, 3},         {"m", {0, 3, 7}, 3},         {"5", {0, 7}, 2},         {"sus", {0, 5, 7}, 3},
    {"dim", {0, 3, 6}, 3},      {"7", {0, 4, 7, 10}, 4},     {"m7", {0, 3, 7, 10}, 4}, {"maj7", {0, 4, 7, 11}, 4},
    {"add9", {0, 4, 7, 14}, 4}, {"madd9", {0, 3, 7, 14}, 4},
};

struct Chord {
    int root = 0;  // -5 to 6 from C, so that neighbours lie close together
    const ChordKind* kind = nullptr;

    // The first tone is the root, and after the last one they start again an octave higher.
    double getPitch(int tone, double octave) const {
        // Tones count from 1. In a C major chord at octave 4, tone 3 is key 67 and tone 4 is index
        // 3: one octave up, tone 0, key 72. In the chords with a ninth, tone 5 lies below tone 4,
        // as the ninth itself is more than an octave up.
        const int index = tone - 1;
        const int octavesUp = index / kind->count;
        return pitchOfKey(12 * (octave + 1) + root + kind->tones[index % kind->count] + 12 * octavesUp);
    }
};

std::optional<Chord> parseChord(std::string_view text) {
    // A sharp or flat belongs to the root, so "Bb7" splits into "Bb" and "7", and "Am" into "A"
    // and "m".
    const size_t rootLength = text.size() > 1 && (text[1] == '#' || text[1] == 'b') ? 2 : 1;
    // parsePitch wants an octave; 4 makes the key below come out relative to middle C.
    const auto pitch = parsePitch(std::string(text.substr(0, rootLength)) + "4");
    const auto* kind = std::ranges::find(CHORD_KINDS, text.substr(std::min(rootLength, text.size())), &ChordKind::name);
    if (!pitch || kind == std::end(CHORD_KINDS)) return std::nullopt;
    const int key = static_cast<int>(std::lround(12 * std::log2(*pitch / pitchOfKey(60))));
    // Roots above F# move down an octave: G is 7 and becomes -5, Bb is 10 and becomes -2.
    return Chord{key > 6 ? key - 12 : key, kind};
}

std::optional<double> parsePositive(std::string_view text) {
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Written this way round, the test refuses NaN as well as zero and negative numbers.
    if (error != std::errc() || end != text.data() + text.size() || !(value > 0)) return std::nullopt;
    return value;
}

}  // namespace

// Reads the lines in turn; each method gives false when it cannot make sense of its line.
class SongReader {
public:
    explicit SongReader(Song& song) : _song(song) {}

    bool read(std::string_view line) {
        const auto parts = words(line);
        if (parts.empty() || parts[0].starts_with('#')) return true;
        const std::span<const std::string_view> rest(parts.begin() + 1, parts.end());
        if (rest.empty()) return false;
        // Definitions come first because their first word is a free name. The "=" must stand
        // alone, while those inside the description belong to its fields.
        if (rest[0] == "=") return readPlayer(parts[0], line.substr(line.find('=') + 1));
        if (parts[0] == "tempo") return readTempo(rest[0]);
        if (parts[0] == "beats") return readBeats(rest[0]);
        if (parts[0] == "section") return readSection(rest[0]);
        if (parts[0] == "chords") return readChords(rest);
        if (parts[0] == "play") return readOrder(rest);
        // What is no keyword must be a player that is already defined, and its part needs an open
        // section.
        const auto player = std::ranges::find(_song._players, parts[0], &Song::Player::name);
        if (player == _song._players.end() || _sections.empty()) return false;
        const auto index = static_cast<size_t>(player - _song._players.begin());
        // Note letters and the "r" of a rest lie in this range of characters; digits, ".", "-" and
        // "|" lie outside. A melody therefore has to begin with a letter or a rest, not with a
        // pitch in Hz.
        const bool isMelody = rest[0][0] >= 'A' && rest[0][0] <= 'r';
        return isMelody ? readMelody(index, rest) : readPattern(index, rest);
    }

private:
    struct Section {
        std::string name;
        std::vector<Chord> chords;  // one a bar
        std::vector<Song::Event> events;
    };

    bool readPlayer(std::string_view name, std::string_view description) {
        // The song's name is part of the seed, so a player shared by several songs can turn out a
        // little different in each where its description has ranges.
        auto instrument = parseInstrument(description, _song._name + " " + std::string(name));
        if (instrument) _song._players.push_back({std::string(name), std::move(*instrument)});
        return instrument.has_value();
    }

    bool readTempo(std::string_view text) {
        const auto tempo = parsePositive(text);
        // Used only when rendering, so the last tempo line holds for the whole song: 120 gives
        // half a second a beat.
        if (tempo) _song._secondsPerBeat = 60 / *tempo;
        return tempo.has_value();
    }

    bool readBeats(std::string_view text) {
        const auto beats = parsePositive(text);
        // Takes effect for the lines that follow, including the play line, which measures sections
        // with it. It should stay the same from a section's first part to its playing.
        if (beats) _beatsPerBar = *beats;
        return beats.has_value();
    }

    bool readSection(std::string_view name) {
        // Chords and parts go to the section opened last.
        _sections.push_back({std::string(name), {}, {}});
        return true;
    }

    bool readChords(std::span<const std::string_view> names) {
        if (_sections.empty()) return false;
        for (std::string_view name : names) {
            if (name == "|") continue;
            const auto chord = parseChord(name);
            if (!chord) return false;
            _sections.back().chords.push_back(*chord);
        }
        return true;
    }

    // "D5:2 r E5 |": notes with their length in beats. A bar line in the wrong place is a mistake in the tune.
    bool readMelody(size_t player, std::span<const std::string_view> notes) {
        // Each melody line starts at the beginning of the section, so a second line for the same
        // player sounds along with the first.
        double beat = 0;
        for (std::string_view note : notes) {
            if (note == "|") {
                // With four beats a bar, a bar line after 8 beats passes and one after 7 does not.
                // The tolerance is for lengths such as thirds, which do not add up exactly.
                if (std::abs(std::remainder(beat, _beatsPerBar)) > 0.001) return false;
                continue;
            }
            const size_t colon = note.find(':');
            const auto length = colon == std::string_view::npos ? 1.0 : parsePositive(note.substr(colon + 1));
            if (!length) return false;
            // A rest only moves the time on.
            if (note[0] != 'r') {
                const auto pitch = parsePitch(note.substr(0, colon));
                if (!pitch) return false;
                _sections.back().events.push_back({player, beat, *length, *pitch});
            }
            beat += *length;
        }
        // A tune may end before its section but not after it, so the chords have to be read first.
        return beat <= barsToBeats(_sections.back().chords.size()) + 0.001;
    }

    // "1 . 3+4 - | 2 .": chord tones that share the bar evenly; the bars repeat until the section ends.
    bool readPattern(size_t player, std::span<const std::string_view> steps) {
        // Bar lines open a new bar, so one at the very end adds an empty bar, which is silent when
        // its turn comes.
        std::vector<std::vector<std::string_view>> bars(1);
        for (std::string_view step : steps) {
            if (step == "|")
                bars.emplace_back();
            else
                bars.back().push_back(step);
        }
        Section& section = _sections.back();
        for (size_t bar = 0; bar < section.chords.size(); ++bar) {
            const auto& pattern = bars[bar % bars.size()];
            // Steps are as long as the bar's own count makes them. With four beats, "1 . 3+4 - | 2
            // ." plays tone 1 at beat 0, tones 3 and 4 at beat 2 for two beats, and tone 2 at beat
            // 4, also for two.
            const double stepLength = _beatsPerBar / static_cast<double>(pattern.size());
            for (size_t i = 0; i < pattern.size(); ++i) {
                if (pattern[i] == "." || pattern[i] == "-") continue;
                // A "-" lengthens the note before it within the bar; after a "." or at the start
                // of a bar it is silence.
                size_t end = i + 1;
                while (end < pattern.size() && pattern[end] == "-") ++end;
                const double beat = barsToBeats(bar) + static_cast<double>(i) * stepLength;
                if (!addTones(player, pattern[i], section.chords[bar], beat,
                              static_cast<double>(end - i) * stepLength)) {
                    return false;
                }
            }
        }
        return true;
    }

    bool addTones(size_t player, std::string_view tones, const Chord& chord, double beat, double length) {
        const Instrument& instrument = _song._players[player].instrument;
        // Digits stand at the even places and "+" between them, so a tone is a single digit from 1
        // to 9.
        for (size_t i = 0; i < tones.size(); i += 2) {
            const bool isLast = i + 1 == tones.size();
            if (tones[i] < '1' || tones[i] > '9' || (!isLast && tones[i + 1] != '+')) return false;
            // The first layer decides the octave for the whole instrument, since an event carries
            // one pitch for the layers to share.
            const double pitch = chord.getPitch(tones[i] - '0', instrument.front().octave);
            _sections.back().events.push_back({player, beat, length, pitch});
        }
        return true;
    }

    bool readOrder(std::span<const std::string_view> names) {
        for (std::string_view name : names) {
            const auto section = std::ranges::find(_sections, name, &Section::name);
            if (section == _sections.end()) return false;
            // Events are copied, so a section can be played again later at another place.
            for (Song::Event event : section->events) {
                event.beat += _song._beats;
                _song._events.push_back(event);
            }
            // The chords give a section its length: four of them at four beats move the next
            // section on by 16.
            _song._beats += barsToBeats(section->chords.size());
        }
        return true;
    }

    double barsToBeats(size_t bars) const { return static_cast<double>(bars) * _beatsPerBar; }

    Song& _song;
    double _beatsPerBar = 4;
    std::vector<Section> _sections;
};

std::optional<Song> Song::parse(std::string_view name, std::string_view orchestra, std::string_view text) {
    Song song;
    song._name = name;
    SongReader reader(song);
    // The same reader goes through both texts, so the song can use the orchestra's players and
    // override its tempo and beats.
    for (std::string_view part : {orchestra, text}) {
        for (std::string_view line : lines(part)) {
            if (reader.read(line)) continue;
            std::fprintf(stderr, "%s: cannot play \"%.*s\"\n", song._name.c_str(), static_cast<int>(line.size()),
                         line.data());
            return std::nullopt;
        }
    }
    if (song._events.empty()) {
        std::fprintf(stderr, "%s: nothing is played\n", song._name.c_str());
        return std::nullopt;
    }
    return song;
}

Mix Song::render() const {
    constexpr double HASTE = 0.008;  // no hand is on time to the sample
    // The length makes this mix a loop, so the tail of the last notes sounds under the first ones.
    Mix mix(getSeconds());
    Random random(_name);
    for (const Event& event : _events) {
        // Drawn once per event, not per layer, so that the layers of an instrument stay together.
        const double start = event.beat * _secondsPerBeat + HASTE * random.unit();
        // Even beats, counted from the start of the song, are stressed: beat 2 has a strength of
        // 0.9 to 1, beats 1 and 2.5 have 0.765 to 0.85.
        const double strength = (std::fmod(event.beat, 2) == 0 ? 1 : 0.85) * (0.9 + 0.1 * random.unit());
        for (const Patch& patch : _players[event.player].instrument) {
            // A layer with a note of its own, such as a drum's, keeps that pitch whatever the
            // music says.
            const double pitch = patch.notes.empty() ? event.pitch : patch.notes.front();
            play(patch, {start, event.length * _secondsPerBeat, pitch, strength}, mix, random);
        }
    }
    mix.addRoom();
    return mix;
}

}  // namespace sound
