/*
 * Turns one note of one layer into samples and adds them to a mix. The envelope fixes how long the
 * note lasts, the vibration delivers the raw wave in blocks, and the texture roughens it frame by
 * frame. Copies of a note differ in tuning, place and chance. Everything draws from the caller's
 * generator, so changing the order or number of draws changes the sounds that follow.
 */
#include "Player.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "Vibration.h"

namespace sound {
namespace {

// Pitch and envelope are worked out once per block, about every 0.7 ms.
constexpr size_t BLOCK = 32;

// Rises in a straight line, stays, and falls to a thousandth within `decay`.
class Envelope {
public:
    Envelope(const Patch& patch, const Note& note)
        : _attack(std::max(patch.attack, 0.0005)),
          _fall(_attack + std::max(0.0, patch.hold + patch.sustain * note.length - _attack * (patch.sustain > 0))),
          _decay(std::max(patch.decay, 0.005)) {}

    double getLength() const { return _fall + _decay; }

    double at(double seconds) const {
        if (seconds < _attack) return seconds / _attack;
        if (seconds < _fall) return 1;
        // The exponential ends at about 0.001, and taking that off lets the note stop at nearly
        // nothing instead of with a step.
        return std::max(0.0, std::exp(-6.9 * (seconds - _fall) / _decay) - 0.001);
    }

private:
    double _attack, _fall, _decay;
};

// Breaks a sound up: single grains, as of fire or gravel, and the uneven beating of a rough throat.
class Texture {
public:
    Texture(const Patch& patch, Random& random)
        : _grains(patch.grains / SAMPLE_RATE), _rough(patch.rough), _random(random) {}

    float next() {
        float level = 1;
        if (_grains > 0) {
            // The chance per frame that a new grain starts: 441 grains a second make it 0.01. A
            // grain replaces the one before and fades to a third in about 4 ms.
            if (_random.unit() < _grains) _grain = static_cast<float>(0.3 + 0.7 * _random.unit());
            level = _grain;
            _grain *= 0.994f;
        }
        if (_rough > 0) {
            // A new target comes 50 to 100 times a second, the first at once; the level glides
            // there, as a jump would click.
            if (_wait-- == 0) {
                _target = static_cast<float>(std::max(0.0, 1 + 1.5 * _rough * _random.swing()));
                _wait = static_cast<int>(SAMPLE_RATE / (50 + 50 * _random.unit()));
            }
            _beat += 0.01f * (_target - _beat);
            level *= _beat;
        }
        return level;
    }

private:
    double _grains, _rough;
    Random& _random;
    float _grain = 0, _beat = 1, _target = 1;
    int _wait = 0;
};

}  // namespace

void play(const Patch& patch, const Note& note, Mix& mix, Random& random) {
    const Envelope envelope(patch, note);
    const double length = envelope.getLength();
    const double slideTime = patch.bend > 0 ? patch.bend : length;
    const int copies = std::max(1, static_cast<int>(patch.copies));
    // Detuned copies add up in power rather than in amplitude, so four of them play at half the
    // gain each.
    const double gain = patch.gain * note.strength / std::sqrt(copies);
    const auto start = static_cast<size_t>(std::max(0.0, note.start + patch.at) * SAMPLE_RATE);

    for (int copy = 0; copy < copies; ++copy) {
        // Spreads the copies evenly from -1 to 1, three of them at -1, 0 and 1; a single one stays
        // in the middle.
        const double side = copies > 1 ? 2.0 * copy / (copies - 1) - 1 : 0;
        const double base = note.pitch * std::exp2(side * patch.detune / 12);
        // Left and right are cosine and sine of one angle, which keeps the power equal wherever
        // the copy stands; the factor below makes both 1 in the middle.
        const double angle = (std::clamp(patch.pan + 0.5 * side, -1.0, 1.0) + 1) * std::numbers::pi / 4;
        const auto left = static_cast<float>(std::numbers::sqrt2 * std::cos(angle));
        const auto right = static_cast<float>(std::numbers::sqrt2 * std::sin(angle));
        const auto vibration = makeVibration(patch, base, random);
        const double turn = random.unit();
        Texture texture(patch, random);

        double level = 0;
        for (size_t frame = 0; frame < static_cast<size_t>(length * SAMPLE_RATE); frame += BLOCK) {
            const double seconds = static_cast<double>(frame) / SAMPLE_RATE;
            const double waver = std::sin(2 * std::numbers::pi * (patch.rate * seconds + turn)) * patch.vibrato;
            // The vibrato swells in during the first quarter of a second.
            const double bend = patch.slide * std::min(1.0, seconds / slideTime) + waver * std::min(1.0, seconds * 4);
            std::array<float, BLOCK> block;
            vibration->fill(block, {base * std::exp2(bend / 12), seconds, seconds / length, envelope.at(seconds)});
            const double nextLevel = envelope.at(seconds + static_cast<double>(BLOCK) / SAMPLE_RATE);
            for (size_t i = 0; i < BLOCK; ++i) {
                const double share = static_cast<double>(i) / BLOCK;
                const auto x =
                    static_cast<float>(gain * std::lerp(level, nextLevel, share)) * texture.next() * block[i];
                mix.add(start + frame + i, x * left, x * right, x * static_cast<float>(patch.room));
            }
            level = nextLevel;
        }
    }
}

void play(const Instrument& instrument, Mix& mix, Random& random) {
    for (const Patch& patch : instrument) {
        // Every layer starts over at 0, and a step of 0 sounds its notes together.
        double start = 0;
        for (double pitch : patch.notes) {
            play(patch, {.start = start, .pitch = pitch}, mix, random);
            start += patch.step;
        }
    }
}

}  // namespace sound
