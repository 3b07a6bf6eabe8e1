#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "model/Currency.h"
#include "model/Item.h"
#include "toolkit/MessagePopup.h"

namespace game {

struct AlertOptions {
    std::string message;
    // Without a first label a touch anywhere closes the alert.
    std::string label1;
    std::string label2;
    Currency currency = Currency::None;  // its picture stands on the second button
    int64_t amount = -1;                 // a price on that button; -1 for none

    // What follows, each may be empty: the button that was clicked first, then the end in any case.
    std::function<void()> onButton1;
    std::function<void()> onButton2;
    std::function<void()> onClose;
    // The screen that asks; once it has left, none of them runs.
    RefPtr<Node> asker;

    RefPtr<Item> item;       // beside one button with its picture, else by name
    RefPtr<Sprite> picture;  // large, above the message; with a close button in the corner
    bool dimBackground = true;
};

// The modal popup for messages, questions and prices. Any button closes it.
class Alert : public MessagePopup {
public:
    static constexpr int BUTTON_ITEM = 3;
    static constexpr int BUTTON_SHARE_CODE = 20140917;

    static Alert* create(AlertOptions options);
    // Creates an alert and puts it on the root layer; null without one.
    static Alert* show(AlertOptions options);

    bool init(AlertOptions options);

    // The alert on the root layer that says just this and waits to be read, or null.
    static Alert* find(const std::string& message);

    // Does nothing where the player has a choice.
    void pressOnlyButton();

    void onBackKey() override;
    bool onTouchBegan(Touch* touch) override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    int getButtonCount() const;
    BoxOptions describeBox() const;
    void buildButtons();
    void buildCost();
    void buildItemName();
    void buildItem();
    void buildPicture();
    void addShareButton();
    void onRecommendInfo(const ServerMessage& message);
    void onShared(const ServerMessage& message);

    AlertOptions _options;
    RVKControlButton* _button1 = nullptr;
    RVKControlButton* _button2 = nullptr;
    bool _sharesCode = false;
};

// --- What nearly every screen says ---

// Shows a message with one button that closes it. What lies there unread is not said again.
Alert* showMessage(const std::string& message);
// Shows a message with one button; `onClose` runs if the screen that asked is still there.
Alert* showMessage(Node* asker, const std::string& message, std::function<void()> onClose);
// Asks a question with "cancel" and "confirm". `onYes` runs if the screen that asked is still there.
Alert* askPlayer(Node* asker, const std::string& question, std::function<void()> onYes);
// Says that the player has too few diamonds, with a way to the shop.
Alert* showNotEnoughDiamonds();

// --- Before a request ---

// The one guard before every request that pays, uses something up or changes it:
//
//     if (startWaiting(this, KEY_BUY_SHOP_ITEM, button)) request::buyItem(...);
//
// False while a request is unanswered, or the last one of that name, whatever came meanwhile and whoever asked: the
// player is told to wait. The control stays disabled until the answer.
bool startWaiting(Screen* asker, std::string_view key, Control* control = nullptr);
// For a tap that only looks at something: while a request is unanswered, tells the player to wait and returns true, and
// the caller does nothing.
bool refusesWhileBusy();
// The same while the answer of that name is to come, whatever came meanwhile.
bool refusesUntilAnswered(std::string_view key);
// What a reply to `shareCode` leads to: the device offers the ways to send the player's code, unless it was refused.
void shareMyCode(const ServerMessage& reply);

}  // namespace game
