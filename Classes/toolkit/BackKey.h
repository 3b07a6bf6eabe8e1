#pragma once

namespace game {

// What the device's back key does on every scene: it presses the button or closes the popup that came last and, when
// there is none, asks whether the player wants to leave the game.
void handleBackKey();

}  // namespace game
