#pragma once

#include <string>

namespace game {

// A time as minutes, seconds and hundredths, with hours in front where there are any; and each part alone.
std::string writeDuration(int milliseconds);
std::string minutesOf(int milliseconds);
std::string secondsOf(int milliseconds);
std::string hundredthsOf(int milliseconds);

}  // namespace game
