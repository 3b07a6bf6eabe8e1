#pragma once

namespace game {

class ServerMessage;

// Keeps `Player` and the player's character as the server's answers tell it, whoever asked for them, and lets the
// open screens show it. It comes before the screens hear of the message.
void updatePlayer(const ServerMessage& message);

}  // namespace game
