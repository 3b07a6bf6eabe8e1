/*
 * Builds popups with no, one or two buttons from a set of options, and offers short ways to the
 * usual messages, questions and calls to wait. getButtonCount() derives the number of buttons,
 * describeBox() makes the room, and build() fills it with a picture or an item and then the
 * buttons. show() hangs the alert on the root screen and gives null when there is none. A picture
 * alert in the village can also share the player's code, and then handles the network answers
 * itself.
 */
#include "toolkit/Alert.h"

#include <utility>
#include <vector>

#include "constants/Colours.h"
#include "core/Deployment.h"
#include "core/Doors.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/storage/Settings.h"
#include "network/CommonRequests.h"
#include "network/NetworkManager.h"
#include "platform/JNIManager.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/ItemButton.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Reply.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr float BUTTON_GAP = 5;
constexpr float DIGIT_WIDTH = 4;
constexpr float ICON_SCALE = 0.8f;
constexpr float LINE = 15;  // of a name above the message

// Two buttons around the middle.
void placeInRow(Node* left, Node* right) {
    // The left node must already stand at the middle, and both are placed by their centres. With a
    // middle of 100 and widths of 60 and 80, half is 72.5, so the centres move to 57.5 and 132.5
    // and the gap from 87.5 to 92.5 is 5.
    const float middle = left->getPositionX();
    const float half = (left->getWidth() + BUTTON_GAP + right->getWidth()) / 2;
    left->setPositionX(middle - half + left->getWidth() / 2);
    right->setPositionX(middle + half - right->getWidth() / 2);
}

// Tells the player to wait, where that is so.
bool refusesWhile(bool isBusy) {
    if (isBusy) showError(text("0147"));
    return isBusy;
}

}  // namespace

Alert* Alert::create(AlertOptions options) {
    return make<Alert>(std::move(options));
}

Alert* Alert::show(AlertOptions options) {
    Screen* root = screens().getRoot();
    if (!root) return nullptr;
    Alert* alert = create(std::move(options));
    root->addChild(alert, Z_ALERT);
    return alert;
}

Alert* Alert::find(const std::string& message) {
    const Screen* root = screens().getRoot();
    if (!root) return nullptr;
    for (const auto& child : root->getChildren()) {
        auto* alert = dynamic_cast<Alert*>(child.get());
        // Only alerts with one button count, so a question in the same words is not mistaken for
        // the message.
        if (alert && alert->getButtonCount() == 1 && alert->_options.message == message) return alert;
    }
    return nullptr;
}

bool Alert::init(AlertOptions options) {
    _options = std::move(options);
    // The asker and the closing action are handed on to the base, and the exchange leaves a
    // definite null in _options.
    return MessagePopup::init(std::exchange(_options.asker, nullptr), std::exchange(_options.onClose, nullptr));
}

int Alert::getButtonCount() const {
    if (_options.label1.empty()) return 0;
    // A negative amount means no price. An amount of 0 is a price, and brings a second button even
    // without a label2.
    return _options.label2.empty() && _options.amount < 0 ? 1 : 2;
}

void Alert::build() {
    // What comes while the player chats would lie behind it.
    hideChat();
    makeBox(describeBox());
    // A picture wins over an item. With two buttons an item shows just its name, otherwise its
    // icon as well.
    if (_options.picture) {
        buildPicture();
        addCloseButton();
    } else if (_options.item) {
        getButtonCount() == 2 ? buildItemName() : buildItem();
    }
    if (getButtonCount() > 0) buildButtons();
}

// Tests the same conditions in the same order as build(), so that the room above the message fits
// what is put there. A change to one needs the same change in the other.
MessagePopup::BoxOptions Alert::describeBox() const {
    BoxOptions box{.size = {226, 72},
                   .message = _options.message,
                   .hasButtons = getButtonCount() > 0,
                   .dims = _options.dimBackground};
    if (_options.picture) {
        box.size = {186, 92};
        box.above = 56;
    } else if (_options.item && getButtonCount() == 2) {
        box.above += LINE;
    } else if (_options.item) {
        box.size.height = 112;
        box.above = 66;
    }
    return box;
}

// --- Buttons ---

void Alert::buildButtons() {
    const std::string& label1 = _options.label1;
    // The options hold finished words and not keys, so the label is compared with the texts of the
    // current language.
    const bool acknowledges = label1 == text(TEXT_OK) || label1 == text(TEXT_RECEIVE) || _options.picture;
    _button1 = addButton(BUTTON_1, label1, acknowledges ? "button3.png" : "button2.png", _options.onButton1);
    // With two buttons the back key also goes to the first, which askPlayer() leaves without an
    // action.
    if (label1 != text(TEXT_RECEIVE)) takeBackKey(_button1);
    if (getButtonCount() == 2) {
        _button2 = addButton(BUTTON_2, _options.label2, "button3.png", _options.onButton2);
        // May widen the second button, so the two are placed only afterwards.
        buildCost();
        placeInRow(_button1, _button2);
        return;
    }
    const Screen* root = screens().getRoot();
    if (_options.picture && root && root->getRole() == ScreenRole::Village) addShareButton();
}

void Alert::buildCost() {
    std::vector<Node*> row;
    if (Sprite* icon = makeCurrencyIcon(_options.currency)) {
        icon->setScale(ICON_SCALE);
        row.push_back(icon);
    }
    if (_options.amount >= 0) {
        const std::string amount = std::to_string(_options.amount);
        row.push_back(makeLabel(amount, 9, WHITE, SHADOW_MEDIUM, FONT_NUMBER));
        const Size size = _button2->getContentSize();
        // Makes room for the digits: an amount of 1200 has four, so the button grows by 16.
        _button2->setPreferredSize({size.width + DIGIT_WIDTH * static_cast<float>(amount.size()), size.height});
    }
    if (row.empty()) return;
    if (!_options.label2.empty()) {
        // The words move from the title into the row, or they would lie under the icon and the
        // amount.
        _button2->setTitle("");
        row.push_back(makeLabel(_options.label2, 9, WHITE, SHADOW_MEDIUM));
    }
    addCaptionRow(_button2, row, _options.amount >= 0 ? 2 : 5);
}

// --- Items and pictures ---

void Alert::buildItemName() {
    // The name goes half a line above the message, measured down from the top of the box: with the
    // top at 150 and the message's upper edge at 110, that is 150 - 110 - 7.5 = 32.5.
    const float messageTop = getMessage()->getPositionY() + getMessage()->getHeight() / 2;
    Label* name = addItemName(_options.item, getBoxTop() - messageTop - LINE / 2);
    // Without a picture of its own it has no grade to show.
    if (_options.item->getImgNo() == 0) name->setColor(COLOR_GOLD);
}

void Alert::buildItem() {
    constexpr float PICTURE_Y = 28;
    addTurningGlow("bg_light2.png", 0.4f, 34, 180);
    const Node* picture = addBelowTop(makeItemIcon(*_options.item, true, false), PICTURE_Y);
    addItemName(_options.item, 60);
    const auto showDetails = [this] { showItemDetails(_options.item); };
    // A button without a picture, as large as the icon and in the same place, makes the icon
    // answer to touches.
    addBelowTop(makeButton({.size = picture->getContentSize(), .tag = BUTTON_ITEM, .onClick = showDetails}), PICTURE_Y);
}

void Alert::buildPicture() {
    constexpr float PICTURE_Y = 38;
    // Two glows turn against each other behind the picture.
    for (const float turn : {180.0f, -180.0f}) addTurningGlow("bg_light2.png", 0.25f, PICTURE_Y, turn);
    Sprite* picture = addBelowTop(_options.picture.get(), PICTURE_Y);
    picture->setScale(2);
    picture->runAction(action::repeatForever(
        action::sequence({action::tintTo(0.1f, WHITE), action::tintTo(0.1f, Color3B{230, 230, 230})})));
}

// --- What the player does ---

void Alert::pressOnlyButton() {
    if (getButtonCount() == 1 && !_options.picture) _button1->click();
}

void Alert::onBackKey() {
    // Serves only alerts without buttons; in the others the key is tied to a button, if at all.
    if (getButtonCount() == 0) close();
}

bool Alert::onTouchBegan(Touch*) {
    if (getButtonCount() == 0) close();
    return true;
}

// --- Sharing the player's code ---

void Alert::addShareButton() {
    RVKControlButton* share = makeButton({.picture = "button0.png",
                                          .size = _button1->getContentSize(),
                                          .text = text("0709"),
                                          .fontSize = 8,
                                          .tag = BUTTON_SHARE_CODE,
                                          .onClick = [this] {
                                              // Set before the request, because
                                              // onNetworkCallback() ignores answers until then.
                                              // Other open alerts thus leave this answer alone.
                                              _sharesCode = true;
                                              request::getRecommendInfo();
                                          }});
    addAt(getPanel(), share, _button1->getPosition(), ANCHOR_CENTER, 40);
    placeInRow(_button1, share);
}

void Alert::onNetworkCallback(const ServerMessage& message) {
    // onShared() stands twice so that it gets a refusal as well as a success; shareMyCode() tells
    // them apart.
    static constexpr Reply<Alert> REPLIES[] = {
        {KEY_GET_RECOMMEND_INFO, &Alert::onRecommendInfo},
        {KEY_SHARE_CODE, &Alert::onShared, &Alert::onShared},
    };
    if (_sharesCode) answer(this, REPLIES, message);
}

void Alert::onRecommendInfo(const ServerMessage& message) {
    if (!doors().shareCode) return;
    // The panel is only hidden, because the alert must stay as the parent of the new node and to
    // receive the answer about sharing.
    getPanel()->setVisible(false);
    addChild(doors().shareCode(message, [this] { close(); }), Z_LOADING);
}

void Alert::onShared(const ServerMessage& message) {
    close();
    shareMyCode(message);
}

void shareMyCode(const ServerMessage& reply) {
    if (reply.isSuccess()) {
        JNI::JNIManager::shareMyCode(Deployment::getText("sharePicture"), Settings::getInstance()->getText("userCode"));
    } else {
        showRefusal(reply);
    }
}

// --- What nearly every screen says ---

Alert* showMessage(const std::string& message) {
    // A message that is still open is not stacked a second time; the caller gets the one that is
    // there.
    Alert* unread = Alert::find(message);
    return unread ? unread : showMessage(nullptr, message, {});
}

// Makes a new alert even for words already shown, since each caller's onClose has to run.
Alert* showMessage(Node* asker, const std::string& message, std::function<void()> onClose) {
    return Alert::show({.message = message, .label1 = text(TEXT_OK), .onClose = std::move(onClose), .asker = asker});
}

Alert* askPlayer(Node* asker, const std::string& question, std::function<void()> onYes) {
    return Alert::show({.message = question,
                        .label1 = text("0004"),
                        .label2 = text("0003"),
                        .onButton2 = std::move(onYes),
                        .asker = asker});
}

Alert* showNotEnoughDiamonds() {
    return Alert::show({.message = text("0142"),
                        .label1 = text("0143"),
                        .onButton1 =
                            [] {
                                // Tested when the button is pressed, not when the alert is made,
                                // so a shop set in between is found.
                                if (doors().diamondShop) doors().diamondShop();
                            },
                        .picture = makeCurrencyIcon(Currency::Diamond)});
}

// --- Before a request ---

bool startWaiting(Screen* asker, std::string_view key, Control* control) {
    // The caller may send only on true. On false the player has been told to wait and the asker is
    // left unchanged.
    if (refusesWhile(asker->isWaiting(key) || NetworkManager::getInstance()->isLoading() ||
                     NetworkManager::getInstance()->isAnswerDue(key)))
        return false;
    asker->waitFor(key, control);
    return true;
}

// True means stop, the opposite of startWaiting(), and nothing is marked as waiting.
bool refusesWhileBusy() {
    return refusesWhile(NetworkManager::getInstance()->isLoading());
}

bool refusesUntilAnswered(std::string_view key) {
    return refusesWhile(NetworkManager::getInstance()->isAnswerDue(key));
}

}  // namespace game
