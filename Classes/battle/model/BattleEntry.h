#pragma once

namespace game {

// How the player comes into the battle.
enum BattleEntry { ENTRY_FROM_ROOM, ENTRY_INTO_RUNNING, ENTRY_TUTORIAL };

// That of the battle that is open.
inline BattleEntry& battleEntry() {
    static BattleEntry entry = ENTRY_FROM_ROOM;
    return entry;
}

}  // namespace game
