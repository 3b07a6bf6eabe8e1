#pragma once

#include "Mix.h"
#include "Patch.h"
#include "Random.h"

namespace sound {

struct Note {
    double start = 0;
    double length = 0;  // as written; patches that sustain last so long
    double pitch = 440;
    double strength = 1;
};

void play(const Patch& patch, const Note& note, Mix& mix, Random& random);

// Plays a sound effect: every layer with the notes and the moments it names itself.
void play(const Instrument& instrument, Mix& mix, Random& random);

}  // namespace sound
