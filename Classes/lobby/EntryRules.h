#pragma once

#include <string>

#include "lib/Game.h"

namespace game {

class Dungeon;

// What keeps the player's character out of a dungeon. Each of these says why, and returns true when it refuses.

inline constexpr int HERO_LEVEL = 30;

// For who enters a room or makes one. Null is a dungeon that this version of the game doesn't know.
bool refusesDungeon(const Dungeon* dungeon);
bool refusesWithoutFatigue(const Dungeon& dungeon);
// For the altar of honor, which takes material in place of fatigue.
bool refusesAltar();

// Refuses in any case.
bool refuse(const char* textKey);
// The same with a line that starts with the name of a chapter, counted from 1. Without such a chapter it only says that
// the way is closed.
bool sayChapterFirst(int chapter, const char* textKey);

}  // namespace game
