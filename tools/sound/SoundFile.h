#pragma once

#include <string>

#include "Mix.h"

namespace sound {

// Writes an MP3 file that plays back with exactly the frames of the mix, so that a loop stays seamless.
bool writeSoundFile(const std::string& path, const Mix& mix, int channels);

}  // namespace sound
