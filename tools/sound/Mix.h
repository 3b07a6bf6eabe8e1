#pragma once

#include <cstddef>
#include <vector>

namespace sound {

constexpr int SAMPLE_RATE = 44100;

// What all layers of one sound add up to. A mix with a fixed length is a loop: what rings on past its end is heard
// at its beginning.
class Mix {
public:
    explicit Mix(double loopSeconds = 0);

    void add(size_t frame, float left, float right, float room);

    // Adds the hall's answer, once everything has been played.
    void addRoom();
    // Brings the loudest `window` seconds to `decibels` as the ear weighs them, and rounds off what would clip.
    void setLoudness(double decibels, double window);
    // Cuts the silence at the end.
    void trim();

    const std::vector<float>& getLeft() const { return _left; }
    const std::vector<float>& getRight() const { return _right; }

private:
    bool _isLoop;
    std::vector<float> _left;
    std::vector<float> _right;
    std::vector<float> _room;
};

}  // namespace sound
