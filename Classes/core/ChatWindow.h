#pragma once

#include <string>

#include "core/Screen.h"

namespace game {

// The whole-server chat as the lower layers reach it. It hangs on the notification node, above every scene.
class ChatWindow : public Layer, public NetworkScreen {
public:
    static constexpr int TAG = 8702142;

    virtual void setAllVisible(bool visible) = 0;
    virtual void updateLocation(int preset) = 0;
    virtual void updateView(int mode) = 0;
    virtual void updateRemoveData() = 0;
    // Back to the public channel, with its name in the current language.
    virtual void btnLabelChange() = 0;
    virtual void pressCloseButton() = 0;
    // A line of the system in the public channel.
    virtual void addSystemLine(const std::string& text) = 0;
};

}  // namespace game
