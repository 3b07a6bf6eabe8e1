#pragma once

#include <memory>
#include <span>

#include "Patch.h"
#include "Random.h"

namespace sound {

// The state of a note at the start of a short block.
struct Moment {
    double pitch;
    double seconds;   // since the note began
    double progress;  // 0 at its beginning, 1 at its end
    double level;     // of the envelope: loud notes are brighter too
};

// What vibrates: gives the raw sound of one note, a block at a time.
class Vibration {
public:
    virtual ~Vibration() = default;
    virtual void fill(std::span<float> block, const Moment& moment) = 0;
};

std::unique_ptr<Vibration> makeVibration(const Patch& patch, double pitch, Random& random);

}  // namespace sound
