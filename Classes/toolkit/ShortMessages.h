#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace game {

// Short messages that need no answer. Each stays two seconds, fades, and pushes the older ones of its place upwards.
// In a battle, where many come at once, the last two are enough.
// Without a registered screen nothing is shown.

// Shows a red line in the middle, as long as the screen that it speaks of is there; lower while warnings hang above.
void showError(const std::string& text);
// Shows a speaker in their colour and a white text, at half the height.
void showSpeech(Color3B color, const std::string& name, const std::string& text);
// Shows a lower line, with a part "%0...%" in red or "%1...%" in blue.
void showBelow(Color3B color, const std::string& name, const std::string& text);
// Shows such a line below all others, in place of the one before, for as long as the player is to do what it says.
void askBelow(Color3B color, const std::string& name, const std::string& text, std::function<bool()> isAsked);
// Shows a line right below the battle's clock, in red with a pale yellow part. With `isSo` it stays as long as what it
// says, and long enough to be read. An urgent one makes way only for another such.
void showAbove(Color3B color, const std::string& name, const std::string& text, std::function<bool()> isSo = {},
               bool isUrgent = false);
// Makes room between the clock and those lines, also the ones that are there now. Without a height there is none for
// them, and they are out of sight.
void setRoomAbove(std::optional<float> height);

}  // namespace game
