#pragma once

namespace game {

// What the device's back key does on every scene: it presses the button, or acts on the screen, that came last. An open
// guide leaves with it. When nothing waits for the key, it asks whether the player wants to leave the game.
void handleBackKey();
// A keyboard's return key presses the only button of the alert in front.
void handleReturnKey();
// In a developer's build F1 opens their screens.
void handleDeveloperKey();

}  // namespace game
