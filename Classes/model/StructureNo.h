#pragma once

namespace game {

// The buildings of the village, as the server numbers them; the character has a menu like theirs.
enum StructureNo {
    STRUCTURE_CHARACTER = 0,
    STRUCTURE_STORAGE = 1,
    STRUCTURE_SHOP = 2,
    STRUCTURE_GAMBLE = 3,
    STRUCTURE_BLACKSMITH = 4,
    STRUCTURE_GUILD = 5,
    STRUCTURE_HONOR = 6,
    STRUCTURE_ACHIEVEMENT = 7,
    STRUCTURE_POST = 8,
    STRUCTURE_AUCTION = 9,
    STRUCTURE_DUNGEON = 10,
    STRUCTURE_ARENA = 11,
    STRUCTURE_FRING = 12,
};

}  // namespace game
