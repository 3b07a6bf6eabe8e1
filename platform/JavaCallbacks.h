#pragma once

#include <string>

namespace game {

// For a program that Java has not started itself: starts a Java machine and connects the game's activity in it. False
// where no Java is installed; the game then does without what the device would give.
bool startJava(const std::string& classPath);

}  // namespace game
