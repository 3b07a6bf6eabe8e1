#pragma once

#include <string>

#include "core/Screens.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "toolkit/Reply.h"

namespace game {

class RVKControlButton;

// The z-order at which a new popup covers those that a layer carries.
int getPopupZOrder(const Node* layer);

struct PanelOptions {
    Size size{426, 270};
    std::string picture = "popup1.png";  // none when empty
    std::string title;                   // on a strip over the upper edge; none when empty
    bool dims = true;                    // darkens the screen behind
    bool closeButton = true;             // over the upper right corner; the back key presses it
    float growFrom = 0.95f;
};

// The base of every popup: a panel that grows in the middle of the screen and all that goes with it.
class Popup : public Screen {
protected:
    Popup() = default;

    // Makes the panel. Its children count from its lower-left corner. On a low screen it is drawn smaller.
    NinePatch* makePanel(const PanelOptions& options);
    NinePatch* getPanel() const { return _panel; }

    // What the close button does; the popup leaves unless it has other plans.
    virtual void onClickClose() { removeFromParent(); }
    RVKControlButton* addCloseButton();

private:
    NinePatch* _panel = nullptr;
};

// Opens a popup on the root layer, over all others that are open there. Null when there is no popup or no root layer.
template <class P>
P* openPopup(P* popup) {
    Screen* root = screens().getRoot();
    if (!popup || !root) return nullptr;
    root->addChild(popup, getPopupZOrder(root));
    return popup;
}

// Lets a node spring to its size, as every popup opens.
void growIn(Node* node, float from = 0.95f, float scale = 1);
// Adds a title over a panel's upper edge and returns its strip.
Sprite* addTitleStrip(Node* panel, const std::string& title, const std::string& picture = "title_bg.png");

}  // namespace game
