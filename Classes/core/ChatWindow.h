#pragma once

#include <string>

#include "core/Screen.h"

namespace game {

// The whole-server chat as the lower layers reach it. It hangs on the notification node, above every scene.
class ChatWindow : public Layer, public NetworkScreen {
public:
    // Opens it, where it isn't open.
    static void open();
    // The chat window; null while there is none, and then the functions below do nothing.
    static ChatWindow* find();
    // Shows or hides it as the main screen wants it.
    static void show(bool visible);
    // Hides it whatever the main screen wants, until each caller has taken its word back. Screens say `hideChat()`.
    static void cover(bool covered);
    static void moveTo(int preset);
    static void setView(int mode);
    // Forgets what was said and half typed, and whom the player spoke to, for the next character.
    static void forgetLines();

    // Back to the public channel, with its name in the current language.
    virtual void showPublicChannel() = 0;
    // Who the player is may have changed, and with it whom they can speak to.
    virtual void refreshNews() {}
    virtual void pressCloseButton() = 0;
    // A line of the system in the public channel.
    virtual void addSystemLine(const std::string& text) = 0;

    virtual void setAllVisible(bool visible) = 0;
    virtual void updateLocation(int preset) = 0;
    virtual void updateView(int mode) = 0;
    virtual void clearLines() = 0;
};

}  // namespace game
