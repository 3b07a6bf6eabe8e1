#pragma once

namespace game {

// From here on the player sees how their connection fares, and what the server says reaches whom it concerns.
void startSession();

}  // namespace game
