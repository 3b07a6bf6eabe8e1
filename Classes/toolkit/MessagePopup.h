#pragma once

#include <functional>
#include <string>

#include "engine/render/Sprite.h"
#include "engine/text/Label.h"
#include "toolkit/Popup.h"

namespace game {

class Item;

// What alerts and announcements are made of: a panel with a framed box in it and buttons below the box.
class MessagePopup : public Popup {
public:
    static constexpr int BUTTON_1 = 1;
    static constexpr int BUTTON_2 = 2;

    void onExit() override;
    // Keeps the back key from what lies below, even where no button takes it.
    void onBackKey() override {}

protected:
    struct BoxOptions {
        Size size;            // a long message makes the box higher
        std::string message;  // none when empty
        float above = 10;     // what the box keeps free above the message, and below it
        float below = 10;
        float fontSize = 10;
        float head = 0;                      // room in the panel above the box
        bool hasButtons = true;              // in a row below the box
        std::string picture = "popup1.png";  // the panel's
        bool dims = true;
    };

    // Whoever opens it hears of its end only while on the stage; nobody is always there.
    bool init(Node* asker, std::function<void()> onClose);

    void makeBox(const BoxOptions& options);
    NinePatch* getBox() const { return _box; }
    Label* getMessage() const { return _message; }
    // The upper edge of the box, in points of the panel.
    float getBoxTop() const;
    float getCentreX() const { return getPanel()->getWidth() / 2; }

    // Adds a node in the panel's middle, some way below the box's upper edge.
    template <class T>
    T* addBelowTop(T* node, float distance, int zOrder = 40);
    Sprite* addTurningGlow(const std::string& picture, float scale, float distance, float turn);
    Label* addItemName(const Item* item, float distance);

    // Adds a button. The popup leaves when it is clicked, and `onClick` runs before what follows the end.
    RVKControlButton* addButton(int tag, const std::string& label, const std::string& picture,
                                std::function<void()> onClick = {});
    // Adds the one button of an announcement. The back key presses it unless it hands something over.
    RVKControlButton* addOnlyButton(const std::string& label);

    void close(std::function<void()> first = {});
    void onClickClose() override { close(); }

private:
    void addToPanel(Node* node, float distance, int zOrder);

    RefPtr<Node> _asker;
    std::function<void()> _onClose;
    bool _isHeard = true;
    NinePatch* _box = nullptr;
    Label* _message = nullptr;
};

template <class T>
T* MessagePopup::addBelowTop(T* node, float distance, int zOrder) {
    if (node) addToPanel(node, distance, zOrder);
    return node;
}

// The captions of buttons that only acknowledge.
inline constexpr const char* TEXT_OK = "0001";
inline constexpr const char* TEXT_RECEIVE = "0082";

}  // namespace game
