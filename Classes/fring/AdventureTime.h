#pragma once

#include <optional>
#include <string>

#include "lib/Game.h"
#include "lib/ServerTime.h"

namespace engine {
class Label;
}

namespace game {

class Fring;

// How long a fring is still away, by the village's clock; 0 when it should be back. Nothing when it is at home, or
// before the server has told the time.
std::optional<ServerTime> getTimeLeft(const Fring& fring);
std::string describeTimeLeft(ServerTime seconds);
// What it costs to call a fring back early, in diamonds.
int64_t getFinishPrice(ServerTime secondsLeft);

// Counts the time down until the fring is back.
Label* makeTimeLabel(const Fring& fring, float fontSize, float width);

}  // namespace game
