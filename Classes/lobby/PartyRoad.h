#pragma once

#include "lobby/RoomInfo.h"

namespace game {

// The road to a party and back. Each of these opens its screen over the village; elsewhere they do nothing.

// Opens the dungeon lobby; without a channel the player chooses one first.
void openDungeonLobby(int channelNo = 0);
void openInvitations();
// The player's record, from where they open a room of their own.
void openArena();
// Opens a room that the server has let the player into. Whoever leaves a party's room stands in its lobby.
void openRoom(const RoomInfo& room);

}  // namespace game
