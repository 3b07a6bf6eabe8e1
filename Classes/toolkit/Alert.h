#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/Game.h"
#include "engine/render/Sprite.h"
#include "engine/text/Label.h"
#include "model/Item.h"
#include "toolkit/Popup.h"

namespace game {

class Alert;

class AlertDelegate {
public:
    virtual ~AlertDelegate() = default;
    // The alert stays; the delegate removes it. A delegate that is a node is asked only while it is on the stage.
    virtual void alertClickedButton(int buttonTag, Alert* alert) = 0;
};

// The picture before the price on the second button.
enum kBtnType {
    BTN_PLAIN = 0,
    BTN_DIAMOND = 1,
    BTN_GOLD = 2,
    BTN_SEAL = 3,
    BTN_EVENT_POINT = 4,
    BTN_CRYSTAL = 5,
};

struct AlertOptions {
    std::string message;
    // Without a first label a touch anywhere closes the alert.
    std::string label1;
    std::string label2;
    int btnType = BTN_PLAIN;
    int amount = -1;        // a price on a second button; -1 for none
    std::string extraText;  // the accounts on this device, in a box below the message
    bool dimBackground = true;
    int tag = -1;
    AlertDelegate* delegate = nullptr;
    // In place of a delegate: the alert leaves, and this runs if the screen that asked is still there.
    std::function<void(int buttonTag)> onClick;
    RefPtr<Node> asker;

    RefPtr<Item> item;
    RefPtr<Sprite> picture;  // with an amount: a free choice beside a paid one
    RefPtr<Sprite> content;  // a picture in place of the message
    // The item comes out of a slot machine, with gold.
    bool animate = false;
    int64_t goldAmount = -1;
    // The candidates of a draw, the one that was won last.
    std::vector<RefPtr<Item>> itemList;
};

// The one modal popup for messages, questions, prices and rewards.
class Alert : public Popup {
public:
    static constexpr int BUTTON_1 = 1;
    static constexpr int BUTTON_2 = 2;
    static constexpr int BUTTON_ITEM = 3;
    static constexpr int BUTTON_CLOSE = 4444;
    static constexpr int BUTTON_SHARE_CODE = 20140917;
    // Its first button disconnects from the server.
    static constexpr int TAG_DISCONNECTED = 44444444;

    static Alert* create(AlertOptions options);
    // Creates it and puts it on the root layer; null without one.
    static Alert* show(AlertOptions options);

    bool init(AlertOptions options);

    Item* getItem() const { return _options.item; }

    void onEnter() override;
    void onExit() override;
    void onBackKey() override;
    bool onTouchBegan(Touch* touch) override;
    void onNetworkCallback(const ServerMessage& message) override;

private:
    friend class AlertRewards;

    int getButtonCount() const;
    void makeMessage();
    Size measureBox() const;
    void buildBox(Size size);
    void buildButtons();
    void buildCost(RVKControlButton* button);
    void buildForm();
    void buildItemName();
    void buildItem();
    void buildPicture();
    void buildAccounts();
    void addCorner();
    void addTurningGlow(float scale, float y, float turn);
    Label* addItemName(const Item* item, float y);
    RVKControlButton* makeAlertButton(const std::string& text, int tag, const std::string& picture, float width);
    void onClickBtn(int tag);
    void askForCode(const ServerMessage& message);

    // Points of the panel.
    float boxTop() const;
    float centreX() const;

    AlertOptions _options;
    NinePatch* _box = nullptr;
    Label* _message = nullptr;
    RVKControlButton* _button1 = nullptr;
    RVKControlButton* _button2 = nullptr;
    bool _sharesCode = false;
};

// --- What nearly every screen says ---

// One button that closes it.
Alert* showMessage(const std::string& message);
// The same on a screen that hears of it when the alert is closed.
Alert* showMessage(AlertDelegate* screen, const std::string& message, int tag);
// "Cancel" and "confirm". `onYes` runs if the screen that asked is still there.
Alert* askPlayer(Node* asker, const std::string& question, std::function<void()> onYes);
// With a way to the shop.
Alert* showNotEnoughDiamonds();
// A request is unanswered: says so and returns true, and the caller does nothing.
bool refusesWhileBusy();
// What a reply to `shareCode` leads to: the device offers the ways to send the player's code, unless it was refused.
void shareMyCode(const ServerMessage& reply);

}  // namespace game
