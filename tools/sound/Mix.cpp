/*
 * Collects the layers of a sound in three channels of equal length: left, right and the part that
 * goes to the hall. The order of calls matters: add everything, then addRoom, then setLoudness,
 * which scales left and right but not the room channel. Trimming compares with a fixed level, so
 * it depends on the loudness reached before. A mix with a fixed length wraps around, while one
 * without grows as frames arrive.
 */
#include "Mix.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace sound {
namespace {

// Eight delay lines that feed each other: a stone hall.
class Hall {
public:
    Hall() {
        for (size_t i = 0; i < LINES; ++i) {
            _lines[i].resize(LENGTHS[i]);
            // The gain of one pass, chosen so that a signal has lost 60 dB after SECONDS whichever
            // line it runs through. The shortest line, 1123 frames, keeps about 0.92 a pass and
            // the longest about 0.81.
            _feedback[i] = static_cast<float>(std::pow(10.0, -3.0 * LENGTHS[i] / (SECONDS * SAMPLE_RATE)));
        }
    }

    void step(float input, float& left, float& right) {
        std::array<float, LINES> out;
        float sum = 0;
        for (size_t i = 0; i < LINES; ++i) {
            // A low-pass in the loop, which makes the highs die sooner than the lows.
            _damped[i] += DAMPING * (_lines[i][_at[i]] - _damped[i]);
            out[i] = _damped[i] * _feedback[i];
            sum += out[i];
        }
        for (size_t i = 0; i < LINES; ++i) {
            (i % 2 ? right : left) += out[i] * (i % 4 < 2 ? 0.5f : -0.5f);
            // Subtracting a quarter of the sum from each output mixes the lines without adding or
            // losing energy, so only the gains and the damping decide the decay. Another number of
            // lines needs its own 2 / LINES, or the hall may grow louder and louder.
            _lines[i][_at[i]] = input + out[i] - sum * (2.0f / LINES);
            if (++_at[i] == LENGTHS[i]) _at[i] = 0;
        }
    }

private:
    static constexpr size_t LINES = 8;
    // Prime numbers, so that the echoes of different lines seldom coincide; they last 25 to 68 ms.
    static constexpr std::array<size_t, LINES> LENGTHS = {1123, 1361, 1597, 1867, 2131, 2417, 2689, 3011};
    static constexpr double SECONDS = 2.2;
    static constexpr float DAMPING = 0.45f;
    std::array<std::vector<float>, LINES> _lines;
    std::array<size_t, LINES> _at{};
    std::array<float, LINES> _damped{};
    std::array<float, LINES> _feedback{};
};

// What the ear makes of a signal: the lows count little, the highs a bit more. The two filters of ITU-R BS.1770,
// whose coefficients are given for 48 kHz and close enough at 44.1.
class Ear {
public:
    double hear(double x) {
        const double shelved = 1.53512485958697 * x - 2.69169618940638 * _x1 + 1.19839281085285 * _x2 +
                               1.69065929318241 * _y1 - 0.73248077421585 * _y2;
        // The second filter takes the first one's output, hence _y1 and _y2 serve both; shift the
        // history only after both are computed.
        const double heard = shelved - 2 * _y1 + _y2 + 1.99004745483398 * _z1 - 0.99007225036621 * _z2;
        _x2 = _x1, _x1 = x;
        _y2 = _y1, _y1 = shelved;
        _z2 = _z1, _z1 = heard;
        return heard;
    }

private:
    double _x1 = 0, _x2 = 0, _y1 = 0, _y2 = 0, _z1 = 0, _z2 = 0;
};

// The largest mean square that a window of the sound reaches.
double loudestPower(const std::vector<float>& left, const std::vector<float>& right, size_t window) {
    Ear ears[2];
    std::vector<double> sums(left.size() + 1);
    for (size_t i = 0; i < left.size(); ++i) {
        const double l = ears[0].hear(left[i]);
        const double r = ears[1].hear(right[i]);
        // Running sums make the power of any window a single subtraction, however long it is.
        sums[i + 1] = sums[i] + l * l + r * r;
    }
    double loudest = 0;
    for (size_t end = 1; end < sums.size(); ++end) {
        loudest = std::max(loudest, sums[end] - sums[end - std::min(end, window)]);
    }
    // The division is by the full window even for a shorter sound, which thus counts as if silence
    // followed it. The window must hold at least one frame.
    return loudest / static_cast<double>(window);
}

// Straight up to the knee, then bending towards the ceiling, which it never passes.
float soften(float x) {
    constexpr float KNEE = 0.55f, CEILING = 0.84f;
    const float size = std::abs(x);
    if (size <= KNEE) return x;
    // The slope of tanh is 1 at zero, so the curve leaves the knee without a kink. A size of 0.84
    // comes out as about 0.77.
    return std::copysign(KNEE + (CEILING - KNEE) * std::tanh((size - KNEE) / (CEILING - KNEE)), x);
}

}  // namespace

Mix::Mix(double loopSeconds) : _isLoop(loopSeconds > 0) {
    const auto frames = static_cast<size_t>(loopSeconds * SAMPLE_RATE);
    for (auto* channel : {&_left, &_right, &_room}) channel->resize(frames);
}

void Mix::add(size_t frame, float left, float right, float room) {
    if (_isLoop) {
        frame %= _left.size();
    } else if (frame >= _left.size()) {
        for (auto* channel : {&_left, &_right, &_room}) channel->resize(frame + 1);
    }
    _left[frame] += left;
    _right[frame] += right;
    _room[frame] += room;
}

void Mix::addRoom() {
    // Without this a dry sound would gain a second and a half of silence.
    if (std::all_of(_room.begin(), _room.end(), [](float x) { return x == 0; })) return;
    Hall hall;
    if (_isLoop) {
        // The first round only fills the hall, as if the piece had been playing before.
        float unused = 0;
        for (float x : _room) hall.step(x, unused, unused);
    } else {
        // The new frames are silent in the room channel too, and let the hall ring out.
        for (auto* channel : {&_left, &_right, &_room}) channel->resize(channel->size() + 3 * SAMPLE_RATE / 2);
    }
    for (size_t i = 0; i < _room.size(); ++i) hall.step(_room[i], _left[i], _right[i]);
}

void Mix::setLoudness(double decibels, double window) {
    const double power = loudestPower(_left, _right, static_cast<size_t>(window * SAMPLE_RATE));
    if (power <= 0) return;
    // With -20 dB asked and a power of 0.04, the target is 0.1, the present level 0.2 and the gain
    // 0.5.
    const auto gain = static_cast<float>(std::pow(10, decibels / 20) / std::sqrt(power));
    for (auto* channel : {&_left, &_right}) {
        for (float& x : *channel) x = soften(x * gain);
    }
}

void Mix::trim() {
    constexpr float SILENCE = 0.002f;
    constexpr size_t FADE = SAMPLE_RATE / 50;
    size_t end = _left.size();
    while (end > 0 && std::max(std::abs(_left[end - 1]), std::abs(_right[end - 1])) < SILENCE) --end;
    for (size_t i = 0; i < std::min(end, FADE); ++i) {
        // The very last frame is multiplied by 0 and earlier ones by ever more, over 20 ms, so
        // that the cut does not click.
        const float fade = static_cast<float>(i) / FADE;
        _left[end - 1 - i] *= fade;
        _right[end - 1 - i] *= fade;
    }
    for (auto* channel : {&_left, &_right, &_room}) channel->resize(end);
}

}  // namespace sound
