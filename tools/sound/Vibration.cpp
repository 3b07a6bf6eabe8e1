/*
 * Computes the raw waveform of one note, block by block, by oscillator, filtered noise, summed
 * sines, delay line or formants. makeVibration picks the class from the patch's source; after
 * that, fill runs once per block with the note's current state. Filter settings and overtone
 * levels are worked out once per block, while phases, filter memories and the delay line carry
 * over, so one object must fill the blocks of one note in order. Noise and Voice keep a reference
 * to the caller's Random, which must outlive them.
 */
#include "Vibration.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "Mix.h"

namespace sound {
namespace {

constexpr double TAU = 2 * std::numbers::pi;

// A second-order filter that stays calm while its pitch moves.
class Filter {
public:
    // Sets only the coefficients and leaves the two memories alone, so it can be called between
    // blocks without a break in the sound. The clamp keeps the tangent finite, as it grows without
    // bound towards half the sample rate. The focus must be above 0, since it divides.
    void tune(double hz, double focus) {
        const double g = std::tan(std::numbers::pi * std::clamp(hz, 20.0, 0.45 * SAMPLE_RATE) / SAMPLE_RATE);
        _damping = static_cast<float>(1 / focus);
        _a1 = static_cast<float>(1 / (1 + g * (g + 1 / focus)));
        _a2 = static_cast<float>(g) * _a1;
        _a3 = static_cast<float>(g) * _a2;
    }

    float low(float x) { return step(x).low; }
    // Passes its own pitch at full strength, whatever the focus.
    float band(float x) { return step(x).band * _damping; }

private:
    struct Output {
        float low, band;
    };
    // The memories hold the state of two integrators; v1 is the band output and v2 the low one.
    // Until tune is called, the zero coefficients give silence.
    Output step(float x) {
        const float v3 = x - _second;
        const float v1 = _a1 * _first + _a2 * v3;
        const float v2 = _second + _a2 * _first + _a3 * v3;
        _first = 2 * v1 - _first;
        _second = 2 * v2 - _second;
        return {v2, v1};
    }

    float _damping = 1, _a1 = 0, _a2 = 0, _a3 = 0, _first = 0, _second = 0;
};

// Takes the hard edge off a jump in a wave, which would alias.
double smoothJump(double phase, double step) {
    // The phase must lie in 0 to 1. The correction climbs from 0 to 1 in the last step before the
    // wrap and from -1 to 0 in the first step after it. A saw, which falls from 1 to -1 there, has
    // it subtracted and so meets at 0 from both sides.
    if (phase < step) return 2 * phase / step - phase * phase / (step * step) - 1;
    if (phase > 1 - step) {
        const double x = (phase - 1) / step;
        return x * x + 2 * x + 1;
    }
    return 0;
}

class Wave : public Vibration {
public:
    Wave(const Patch& patch, Random& random)
        : _source(patch.source), _bright(patch.bright), _phase(patch.copies > 1 ? random.unit() : 0) {}

    void fill(std::span<float> block, const Moment& moment) override {
        const double step = moment.pitch / SAMPLE_RATE;
        // The envelope opens the filter: at pitch 200, bright 4 and level 0.5 it cuts at 200 * (1
        // + 2) = 600 Hz.
        _filter.tune(moment.pitch * (1 + _bright * moment.level), 0.8);
        for (float& x : block) {
            x = static_cast<float>(sample(step));
            // A sine has no overtones to remove, so it skips the filter.
            if (_source != Source::SINE) x = _filter.low(x);
            _phase += step;
            _phase -= std::floor(_phase);
        }
    }

private:
    double sample(double step) const {
        switch (_source) {
            case Source::SAW:
                return 2 * _phase - 1 - smoothJump(_phase, step);
            case Source::SQUARE: {
                // The phase moved by half a turn, so that the falling edge at 0.5 looks like a
                // wrap to smoothJump.
                const double half = _phase < 0.5 ? _phase + 0.5 : _phase - 0.5;
                return (_phase < 0.5 ? 0.8 : -0.8) + smoothJump(_phase, step) - smoothJump(half, step);
            }
            default:
                return std::sin(TAU * _phase);
        }
    }

    Source _source;
    double _bright;
    double _phase;
    Filter _filter;
};

class Noise : public Vibration {
public:
    Noise(const Patch& patch, Random& random) : _focus(patch.focus), _random(random) {}

    void fill(std::span<float> block, const Moment& moment) override {
        _filter.tune(moment.pitch, _focus);
        // A narrower band lets less noise through, its strength falling with the root of the
        // focus. The gain makes up for that: focus 4 gives 3.
        const auto gain = static_cast<float>(1.5 * std::sqrt(_focus));
        for (float& x : block) x = gain * _filter.band(static_cast<float>(_random.swing()));
    }

private:
    double _focus;
    Random& _random;
    Filter _filter;
};

struct Partial {
    double ratio, level, damping;
};
constexpr std::array<Partial, 7> BELL = {
    {{0.5, 0.5, 1}, {1, 1, 1.5}, {1.19, 0.6, 2}, {1.5, 0.35, 3}, {2, 0.7, 3}, {2.67, 0.4, 5}, {4.1, 0.3, 8}}};
constexpr std::array<Partial, 7> BAR = {
    {{1, 1, 1}, {2.756, 0.35, 4}, {5.404, 0.2, 8}, {8.933, 0.1, 14}, {2.002, 0.15, 2}, {0, 0, 0}, {0, 0, 0}}};

// Struck metal, whose overtones fit no scale and die away one after the other.
class Struck : public Vibration {
public:
    explicit Struck(const Patch& patch) : _partials(patch.source == Source::BELL ? BELL : BAR), _decay(patch.decay) {
        for (Partial& partial : _partials) {
            // Only partials above the note's pitch follow the brightness: 6 leaves them as in the
            // table, 3 halves them.
            if (partial.ratio > 1) partial.level *= patch.bright / 6;
        }
    }

    void fill(std::span<float> block, const Moment& moment) override {
        std::ranges::fill(block, 0.0f);
        for (size_t i = 0; i < _partials.size(); ++i) {
            const Partial& partial = _partials[i];
            const double step = partial.ratio * moment.pitch / SAMPLE_RATE;
            // Skips the empty places that fill up BAR, and partials so near half the sample rate
            // that they could alias.
            if (partial.ratio == 0 || step > 0.45) continue;
            // A damping of 1 adds no fading here. With damping 3 and a decay of 2 seconds, a
            // partial is down to exp(-3), about 0.05, after one second.
            const double level = 0.5 * partial.level * std::exp(-(partial.damping - 1) * 3 * moment.seconds / _decay);
            for (float& x : block) {
                x += static_cast<float>(level * std::sin(TAU * _phases[i]));
                _phases[i] += step;
            }
            _phases[i] -= std::floor(_phases[i]);
        }
    }

private:
    std::array<Partial, 7> _partials;
    std::array<double, 7> _phases{};
    double _decay;
};

// A string: a burst of noise runs round a delay line and loses its edge.
class Pluck : public Vibration {
public:
    Pluck(const Patch& patch, double pitch, Random& random) {
        // Averaging two neighbours in fill delays the sound by half a sample, which is taken off
        // here. A period of 100.2 samples leaves 99.7: a line of 100 and a fraction of 0.7.
        const double period = SAMPLE_RATE / std::max(pitch, 20.0) - 0.5;
        _line.resize(static_cast<size_t>(period) + 1);
        _fraction = static_cast<float>(period - std::floor(period));
        // The string goes round about pitch times a second, so after twice the decay time this
        // factor alone has brought it to a thousandth.
        _feedback = static_cast<float>(std::pow(10, -3 / (pitch * 2 * patch.decay)));
        Filter pick;
        pick.tune(pitch * (1 + patch.bright), 0.7);
        // The second round overwrites the first, which only serves to get the filter going from
        // its silent start.
        for (int round = 0; round < 2; ++round) {
            for (float& x : _line) x = pick.low(static_cast<float>(1.6 * random.swing()));
        }
    }

    void fill(std::span<float> block, const Moment&) override {
        // Pitch and decay were fixed with the line's length and feedback, so a pitch that moves
        // during the note has no effect here.
        for (float& x : block) {
            const size_t next = _at + 1 == _line.size() ? 0 : _at + 1;
            // The line is one sample longer than the whole part of the period: read between its two oldest samples.
            const float oldest = _line[_at] * _fraction + _line[next] * (1 - _fraction);
            x = oldest;
            // The average with the previous sample weakens fast changes most, so the tone gets
            // duller with each round. The slot just read takes the new sample and becomes the
            // youngest.
            _line[_at] = _feedback * 0.5f * (oldest + _last);
            _last = oldest;
            _at = next;
        }
    }

private:
    std::vector<float> _line;
    size_t _at = 0;
    float _fraction, _feedback, _last = 0;
};

// Where a mouth resounds while it forms a vowel.
struct Vowel {
    char letter;
    std::array<double, 4> hz;
    std::array<double, 4> level;
};
constexpr Vowel VOWELS[] = {
    {'a', {730, 1090, 2440, 3400}, {1, 0.7, 0.3, 0.15}}, {'e', {530, 1840, 2480, 3500}, {1, 0.5, 0.35, 0.15}},
    {'i', {290, 2250, 3010, 3600}, {1, 0.4, 0.35, 0.2}}, {'o', {520, 860, 2410, 3300}, {1, 0.5, 0.12, 0.08}},
    {'u', {320, 800, 2240, 3200}, {1, 0.3, 0.08, 0.04}}, {'m', {250, 1100, 2200, 3000}, {0.6, 0.06, 0.03, 0.01}},
};

const Vowel& findVowel(char letter) {
    return *std::ranges::find(VOWELS, letter, &Vowel::letter);
}

class Voice : public Vibration {
public:
    Voice(const Patch& patch, Random& random)
        : _vowels(patch.vowels), _size(patch.size), _breath(patch.breath), _phase(random.unit()), _random(random) {}

    void fill(std::span<float> block, const Moment& moment) override {
        // Spreads the vowels evenly over the note: "aou" at progress 0.75 gives place 1.5, halfway
        // from o to u. A single letter stays at place 0 and blends with itself.
        const double place = std::clamp(moment.progress, 0.0, 0.999) * static_cast<double>(_vowels.size() - 1);
        const auto index = static_cast<size_t>(place);
        const double share = place - static_cast<double>(index);
        const Vowel& from = findVowel(_vowels[index]);
        const Vowel& to = findVowel(_vowels[std::min(index + 1, _vowels.size() - 1)]);
        std::array<float, 4> levels;
        for (size_t i = 0; i < 4; ++i) {
            const double hz = std::lerp(from.hz[i], to.hz[i], share) * _size;
            // Makes each resonance 70 Hz plus 4% of its pitch wide: at 1000 Hz that is 110 Hz, a
            // focus of about 9.
            _formants[i].tune(hz, hz / (70 + 0.04 * hz));
            levels[i] = static_cast<float>(std::lerp(from.level[i], to.level[i], share));
        }
        const double step = moment.pitch / SAMPLE_RATE;
        for (float& x : block) {
            const double throat = 2 * _phase - 1 - smoothJump(_phase, step) + _breath * _random.swing();
            x = 0;
            for (size_t i = 0; i < 4; ++i) x += 2 * levels[i] * _formants[i].band(static_cast<float>(throat));
            _phase += step;
            _phase -= std::floor(_phase);
        }
    }

private:
    std::string _vowels;
    double _size, _breath, _phase;
    Random& _random;
    std::array<Filter, 4> _formants;
};

}  // namespace

// Only Pluck needs the pitch now; the others take it from the moment of each block.
std::unique_ptr<Vibration> makeVibration(const Patch& patch, double pitch, Random& random) {
    switch (patch.source) {
        case Source::NOISE:
            return std::make_unique<Noise>(patch, random);
        case Source::BELL:
        case Source::BAR:
            return std::make_unique<Struck>(patch);
        case Source::PLUCK:
            return std::make_unique<Pluck>(patch, pitch, random);
        case Source::VOICE:
            return std::make_unique<Voice>(patch, random);
        default:
            return std::make_unique<Wave>(patch, random);
    }
}

}  // namespace sound
