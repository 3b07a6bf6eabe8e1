#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace sound {

enum class Source { SINE, SAW, SQUARE, NOISE, BELL, BAR, PLUCK, VOICE };

// One layer of a sound: what vibrates, for how long, and how it moves. Times are seconds, pitches Hz.
struct Patch {
    Source source = Source::SINE;
    std::vector<double> notes;  // played one `step` apart; none: as written in the music
    std::string vowels = "a";   // the mouth of a voice goes through these

    double at = 0;
    double step = 0;
    double attack = 0.003;
    double hold = 0;
    double sustain = 0;  // the part of a written note's length that is held as well
    double decay = 0.3;

    double gain = 1;
    double pan = 0;   // -1 left, 1 right; only music is stereo
    double room = 0;  // how much of it the hall answers

    double slide = 0;    // semitones from the first to the last moment
    double bend = 0;     // seconds that the slide takes; 0: the whole note
    double vibrato = 0;  // semitones
    double rate = 5.5;   // vibratos a second
    double bright = 6;   // overtones that the filter lets through, or the weight of a bell's
    double focus = 1;    // how narrow a band of noise is
    double breath = 0.05;
    double size = 1;    // of the throat: 1 a man, below 1 a beast, above a woman or an imp
    double grains = 0;  // breaks the sound into so many little bursts a second
    double rough = 0;
    double copies = 1;  // players of the same note, `detune` semitones apart at most
    double detune = 0.1;
    double octave = 4;  // where a pattern's first chord tone lies
};

// Layers that sound together.
using Instrument = std::vector<Patch>;

// Reads "bell notes=C5,E5 step=0.1 + noise note=3000". A value written "2..5" lies somewhere between, at a place
// that depends on `member`, so that one line describes a whole family. Complains on stderr when it gives nothing.
std::optional<Instrument> parseInstrument(std::string_view text, std::string_view member);

// "F#3" or plain Hz.
std::optional<double> parsePitch(std::string_view text);

double pitchOfKey(double midiKey);

// The words of a text, without the blanks between them.
std::vector<std::string_view> words(std::string_view text);
std::vector<std::string_view> lines(std::string_view text);

}  // namespace sound
