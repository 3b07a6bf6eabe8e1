#pragma once

#include <string>

#include "core/Game.h"

namespace game {

class Dungeon;

// What keeps the player's character out of a dungeon. Each of these says why, and returns true when it refuses.

inline constexpr int HERO_LEVEL = 30;

// To rooms and to the making of one. Null is a dungeon that this version of the game doesn't know.
bool refusesDungeon(const Dungeon* dungeon);
bool refusesWithoutFatigue(const Dungeon& dungeon);
// To the altar of honor, which takes material in place of fatigue.
bool refusesAltar();

// Always true: a red line that starts with the chapter's name, counted from 1. Without such a chapter it only says that
// the way is closed.
bool sayChapterFirst(int chapter, const char* textKey);

}  // namespace game
