#pragma once

#include <string>

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

// Short messages that need no answer. Each stays two seconds, fades, and pushes the older ones of its place upwards.
// In a battle, where many come at once, the last two are enough.
// Without a registered screen nothing is shown.

// Shows a red line in the middle, as long as the screen that it speaks of is there; lower while warnings hang above.
void showError(const std::string& text);
// Shows a speaker in their colour and a white text, at half the height.
void showSpeech(Color3B color, const std::string& name, const std::string& text);
// Shows a lower line, with a part "%0...%" in red or "%1...%" in blue. Who asks for something with it takes it away
// once that is done; null without a registered screen.
Node* showBelow(Color3B color, const std::string& name, const std::string& text);
// Shows a line right below the battle's clock, in red with a pale yellow part.
void showAbove(Color3B color, const std::string& name, const std::string& text);
// Takes those lines away.
void clearAbove();
// Makes room between the clock and those lines, also the ones that are there now.
void setRoomAbove(float height);

}  // namespace game
