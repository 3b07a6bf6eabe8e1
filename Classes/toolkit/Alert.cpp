#include "toolkit/Alert.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "constants/RequestKeys.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "core/Deployment.h"
#include "core/Doors.h"
#include "core/ResourceManager.h"
#include "engine/action/Action.h"
#include "engine/storage/Settings.h"
#include "network/NetworkManager.h"
#include "platform/JNIManager.h"
#include "toolkit/AlertRewards.h"
#include "toolkit/ErrorAlert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr float BOX_MARGIN = 14;   // from the panel's sides
constexpr float TEXT_MARGIN = 10;  // from the box's sides
constexpr float BOX_TOP_GAP = 13;
constexpr Size BUTTON{79, 28};
constexpr float BUTTON_BOTTOM = 12;
constexpr float BUTTON_ROW = 31;
constexpr float BUTTON_GAP = 5;
constexpr float DIGIT_WIDTH = 4;
constexpr float ICON_SCALE = 0.8f;
constexpr float FONT_SIZE = 10;
constexpr float LINE = 15;        // of a name above the message
constexpr float TITLE_ROOM = 22;  // above the accounts

// Captions of buttons that only acknowledge.
constexpr const char* TEXT_OK = "0001";
constexpr const char* TEXT_RECEIVE = "0082";

const Shadow MESSAGE_SHADOW{SHADOW_SIZE_SMALL, SHADOW_OPACITY_SMALL, 2};

// What an alert shows besides its message and buttons.
enum Form { PLAIN, ITEM_NAME, ITEM, REWARD_BOX, ROULETTE, PICTURE, CHOICE, CONTENT, ACCOUNTS };

// The box of each form; a long message makes it higher.
constexpr struct {
    float width;
    float height;
    float above;  // the message, and below it, in the box
    float below;
} BOXES[] = {
    {226, 72, 10, 10},         // PLAIN
    {226, 72, 10 + LINE, 10},  // ITEM_NAME
    {226, 112, 66, 10},        // ITEM
    {156, 97, 46, 28},         // REWARD_BOX
    {156, 72, 10, 10},         // ROULETTE
    {186, 92, 56, 10},         // PICTURE
    {271, 148, 19, 117},       // CHOICE
    {},                        // CONTENT: as large as that
    {196, 40, 8, 8},           // ACCOUNTS
};

Form findForm(const AlertOptions& options) {
    const bool hasOneButton = options.label2.empty() && options.amount < 0;
    if (options.content) return CONTENT;
    if (!options.itemList.empty()) return ROULETTE;
    if (options.picture) return options.amount < 0 ? PICTURE : CHOICE;
    if (options.item && !hasOneButton) return ITEM_NAME;
    if (options.item) return options.animate ? REWARD_BOX : ITEM;
    return options.extraText.empty() ? PLAIN : ACCOUNTS;
}

Sprite* makeCostIcon(int btnType) {
    constexpr const char* CURRENCIES[] = {"DIAMOND", "GOLD", "SEAL", "", "CRYSTAL"};
    if (btnType < BTN_DIAMOND || btnType > BTN_CRYSTAL) return nullptr;
    Sprite* icon = btnType == BTN_EVENT_POINT ? ResourceManager::createSpriteFromWritablePath("event_point.png")
                                              : ResourceManager::createCurrencyImage(CURRENCIES[btnType - BTN_DIAMOND]);
    if (icon) icon->setScale(ICON_SCALE);
    return icon;
}

}  // namespace

Alert* Alert::create(AlertOptions options) {
    return make<Alert>(std::move(options));
}

Alert* Alert::show(AlertOptions options) {
    Screen* root = DataManager::getInstance()->getRootLayer();
    if (!root) return nullptr;
    Alert* alert = create(std::move(options));
    root->addChild(alert, Z_ALERT);
    return alert;
}

bool Alert::init(AlertOptions options) {
    if (!Popup::init()) return false;
    _options = std::move(options);
    if (!_options.asker) _options.asker = dynamic_cast<Node*>(_options.delegate);
    setTag(_options.tag);
    return true;
}

int Alert::getButtonCount() const {
    if (_options.label1.empty()) return 0;
    return _options.label2.empty() && _options.amount < 0 ? 1 : 2;
}

void Alert::onEnter() {
    Popup::onEnter();
    if (getPanel()) return;
    makeMessage();
    const Size box = measureBox();
    Size panel{box.width + 2 * BOX_MARGIN, box.height + 2 * BOX_MARGIN};
    const Form form = findForm(_options);
    if (form == ACCOUNTS) panel.height += _message->getHeight() + TITLE_ROOM;
    // The choice's large buttons stand in the box.
    if (form != CHOICE && getButtonCount() > 0) panel.height += BUTTON_ROW;
    makePanel({.size = panel,
               .picture = form == CHOICE ? "popup4.png" : "popup1.png",
               .dims = _options.dimBackground,
               .closeButton = false,
               .growFrom = 0.85f});
    getPanel()->setOpacity(196);
    getPanel()->runAction(action::fadeIn(0.5f));
    buildBox(box);
    // Until a button comes to take it: the key must not reach what lies below.
    takeBackKey(this);
    if (getButtonCount() > 0) buildButtons();
    buildForm();
    if (_button1 && _options.label1 != text(TEXT_RECEIVE)) takeBackKey(_button1);
}

// --- Box, message and buttons ---

void Alert::makeMessage() {
    const Form form = findForm(_options);
    _message = Label::create({.text = _options.message,
                              .size = form == CHOICE ? 9 : FONT_SIZE,
                              .color = form == ACCOUNTS ? COLOR_RED : WHITE,
                              .box = {BOXES[form].width - 2 * TEXT_MARGIN, 0},
                              .shadow = MESSAGE_SHADOW});
}

Size Alert::measureBox() const {
    const Form form = findForm(_options);
    if (form == CONTENT) {
        const Size content = _options.content->getContentSize();
        return {std::max(content.width, BUTTON.width), content.height + 21};
    }
    const auto& box = BOXES[form];
    const float text = form == ACCOUNTS ? Label::measure({.text = _options.extraText, .size = FONT_SIZE}).height
                                        : _message->getHeight();
    return {box.width, std::max(box.height, box.above + text + box.below)};
}

float Alert::boxTop() const {
    return getPanel()->getHeight() - BOX_TOP_GAP;
}
float Alert::centreX() const {
    return getPanel()->getWidth() / 2;
}

void Alert::buildBox(Size size) {
    const Form form = findForm(_options);
    const float top = form == ACCOUNTS ? boxTop() - _message->getHeight() - TITLE_ROOM : boxTop();
    _box = addAt(getPanel(), NinePatch::create("popup_box.png", size), {centreX(), top}, ANCHOR_TOP, 10);
    addAt(getPanel(), NinePatch::create("popup_box_frame.png", size), {centreX(), top}, ANCHOR_TOP, 20);
    const float room = size.height - BOXES[form].above - BOXES[form].below;
    addAt(getPanel(), _message, {centreX(), top - BOXES[form].above - room / 2}, ANCHOR_CENTER, 30);
}

RVKControlButton* Alert::makeAlertButton(const std::string& label, int tag, const std::string& picture, float width) {
    RVKControlButton* button = makeButton(
        {.picture = picture, .size = {width, BUTTON.height}, .text = label, .tag = tag, .onClick = [this, tag] {
             onClickBtn(tag);
         }});
    getPanel()->addChild(button, 40);
    return button;
}

void Alert::buildButtons() {
    const std::string& label1 = _options.label1;
    const bool acknowledges =
        label1 == text(TEXT_OK) || label1 == text(TEXT_RECEIVE) || _options.picture || _options.content;
    const float y = BUTTON_BOTTOM + BUTTON.height / 2;
    _button1 = makeAlertButton(label1, BUTTON_1, acknowledges ? "button3.png" : "button2.png", BUTTON.width);
    _button1->setPosition(centreX(), y);
    if (getButtonCount() < 2) return;

    const size_t digits = _options.amount >= 0 ? std::to_string(_options.amount).size() : 0;
    const float width = BUTTON.width + DIGIT_WIDTH * static_cast<float>(digits);
    _button2 = makeAlertButton(_options.label2, BUTTON_2, "button3.png", width);
    const float rowWidth = BUTTON.width + BUTTON_GAP + width;
    _button1->setPosition(centreX() - rowWidth / 2 + BUTTON.width / 2, y);
    _button2->setPosition(centreX() + rowWidth / 2 - width / 2, y);
    if (!_options.picture) buildCost(_button2);
}

void Alert::buildCost(RVKControlButton* button) {
    std::vector<Node*> row;
    if (Node* icon = makeCostIcon(_options.btnType)) row.push_back(icon);
    if (_options.amount >= 0)
        row.push_back(makeLabel(std::to_string(_options.amount), 9, WHITE, SHADOW_MEDIUM, FONT_NUMBER));
    if (row.empty()) return;
    if (!_options.label2.empty()) {
        button->setTitle("");
        row.push_back(makeLabel(_options.label2, 9, WHITE, SHADOW_MEDIUM));
    }
    addCaptionRow(button, row, _options.amount >= 0 ? 2 : 5);
}

// --- What the forms add ---

void Alert::buildForm() {
    AlertRewards rewards(*this);
    switch (findForm(_options)) {
        case PLAIN:
            break;
        case ITEM_NAME:
            buildItemName();
            break;
        case ITEM:
            buildItem();
            break;
        case REWARD_BOX:
            rewards.buildRewardBox();
            break;
        case ROULETTE:
            rewards.buildRoulette();
            break;
        case PICTURE:
            buildPicture();
            addCorner();
            break;
        case CHOICE:
            rewards.buildChoice();
            addCorner();
            break;
        case CONTENT:
            addAt(_box, _options.content.get(), centreOf(_box), ANCHOR_CENTER, 40);
            break;
        case ACCOUNTS:
            buildAccounts();
            break;
    }
}

void Alert::addTurningGlow(float scale, float y, float turn) {
    Sprite* glow = addAt(getPanel(), Sprite::create("bg_light2.png"), {centreX(), y}, ANCHOR_CENTER, 39);
    glow->setOpacity(125);
    glow->setScale(scale);
    glow->runAction(action::repeatForever(action::rotateBy(20, turn)));
}

Label* Alert::addItemName(const Item* item, float y) {
    Label* name = makeLabel(item->getName(), FONT_SIZE, item->getGradeColor(), SHADOW_MEDIUM);
    fitWidth(name, _box->getWidth() - 2 * TEXT_MARGIN);
    return addAt(getPanel(), name, {centreX(), y}, ANCHOR_CENTER, 40);
}

void Alert::buildItemName() {
    Label* name = addItemName(_options.item, _message->getPositionY() + (_message->getHeight() + LINE) / 2);
    // Without a picture of its own it has no grade to show.
    if (_options.item->getImgNo() == 0) name->setColor(COLOR_GOLD);
}

void Alert::buildItem() {
    addTurningGlow(0.4f, boxTop() - 34, 180);
    const Vec2 place{centreX(), boxTop() - 28};
    const Node* picture = addAt(getPanel(), _options.item->getItemImage(true, false), place, ANCHOR_CENTER, 40);
    addItemName(_options.item, boxTop() - 60);
    addAt(getPanel(),
          makeButton({.size = picture->getContentSize(),
                      .tag = BUTTON_ITEM,
                      .onClick =
                          [this] {
                              Screen* root = DataManager::getInstance()->getRootLayer();
                              if (root && doors().itemInfo) root->addChild(doors().itemInfo(_options.item), Z_ALERT);
                          }}),
          place, ANCHOR_CENTER, 40);
}

void Alert::buildPicture() {
    const float y = boxTop() - 38;
    for (const float turn : {180.0f, -180.0f}) addTurningGlow(0.25f, y, turn);
    Sprite* picture = addAt(getPanel(), _options.picture.get(), {centreX(), y}, ANCHOR_CENTER, 40);
    picture->setScale(2);
    picture->runAction(action::repeatForever(
        action::sequence({action::tintTo(0.1f, WHITE), action::tintTo(0.1f, Color3B{230, 230, 230})})));

    const Screen* root = DataManager::getInstance()->getRootLayer();
    if (!_button1 || !root || root->getRole() != ScreenRole::Village) return;
    RVKControlButton* share = makeAlertButton(text("0709"), BUTTON_SHARE_CODE, "button0.png", BUTTON.width);
    share->getTitleLabel()->setFontSize(8);
    const float offset = (BUTTON.width + BUTTON_GAP) / 2;
    share->setPosition(centreX() + offset, _button1->getPositionY());
    _button1->setPositionX(centreX() - offset);
}

void Alert::buildAccounts() {
    _message->setPositionY(boxTop() - _message->getHeight() / 2);
    const Vec2 middle = centreOf(_box);
    addAt(_box, makeLabel(text("0081"), FONT_SIZE, COLOR_GOLD), {middle.x, _box->getHeight() + LINE / 2}, ANCHOR_CENTER,
          30);
    fitWidth(addAt(_box, makeLabel(_options.extraText, FONT_SIZE), middle, ANCHOR_CENTER, 30), _box->getWidth() - 10);
}

void Alert::addCorner() {
    RVKControlButton* close = addCloseButton();
    close->setTag(BUTTON_CLOSE);
    close->setHandler(ControlEvent::TouchUpInside, [this](Control*) { onClickBtn(BUTTON_CLOSE); });
}

// --- What the player does ---

void Alert::onExit() {
    // The asker may well be this alert's parent.
    _options.asker = nullptr;
    Popup::onExit();
}

void Alert::onBackKey() {
    if (getButtonCount() == 0) removeFromParent();
}

bool Alert::onTouchBegan(Touch*) {
    if (getButtonCount() == 0) removeFromParent();
    return true;
}

void Alert::onClickBtn(int tag) {
    const RefPtr<Node> asker = _options.asker;
    const bool isAskerThere = !asker || asker->isRunning();
    if (tag == BUTTON_SHARE_CODE) {
        _sharesCode = true;
        NetworkManager::getRecommendInfo();
    } else if (_options.delegate && isAskerThere) {
        _options.delegate->alertClickedButton(tag, this);
    } else if (_options.delegate || _options.onClick) {
        const auto onClick = std::exchange(_options.onClick, nullptr);
        removeFromParent();
        if (onClick && isAskerThere) onClick(tag);
    } else if (tag == BUTTON_1) {
        if (getTag() == TAG_DISCONNECTED) NetworkManager::getInstance()->disconnect();
        removeFromParent();
    }
}

// --- Sharing the player's code ---

void Alert::onNetworkCallback(const ServerMessage& message) {
    if (!_sharesCode) return;
    if (message.is(KEY_GET_RECOMMEND_INFO)) askForCode(message);
    if (message.is(KEY_SHARE_CODE)) {
        removeFromParent();
        shareMyCode(message);
    }
}

void Alert::askForCode(const ServerMessage& message) {
    if (!message.isSuccess()) {
        showRefusal(message);
        return;
    }
    if (!doors().shareCode) return;
    getPanel()->setVisible(false);
    addChild(doors().shareCode(message, [this] { removeFromParent(); }), Z_LOADING);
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
    return Alert::show({.message = message, .label1 = text(TEXT_OK), .tag = 0});
}

Alert* showMessage(AlertDelegate* screen, const std::string& message, int tag) {
    Alert* alert = Alert::create({.message = message, .label1 = text(TEXT_OK), .tag = tag, .delegate = screen});
    dynamic_cast<Node&>(*screen).addChild(alert, Z_ALERT);
    return alert;
}

Alert* showRefusal(const ServerMessage& message) {
    return message.claimRefusal() ? showMessage(message.getText()) : nullptr;
}

Alert* askPlayer(Node* asker, const std::string& question, std::function<void()> onYes) {
    return Alert::show({.message = question,
                        .label1 = text("0004"),
                        .label2 = text("0003"),
                        .onClick =
                            [onYes = std::move(onYes)](int tag) {
                                if (tag == Alert::BUTTON_2) onYes();
                            },
                        .asker = asker});
}

Alert* showNotEnoughDiamonds() {
    return Alert::show({.message = text("0142"),
                        .label1 = text("0143"),
                        .onClick =
                            [](int tag) {
                                Screen* root = DataManager::getInstance()->getRootLayer();
                                if (tag == Alert::BUTTON_1 && root && doors().diamondShop)
                                    root->addChild(doors().diamondShop(), Z_POPUP);
                            },
                        .picture = ResourceManager::createDiamondImage()});
}

bool refusesWhileBusy() {
    if (!NetworkManager::getInstance()->isLoading()) return false;
    ErrorAlert::getInstance()->showErrorAlert(text("0147"));
    return true;
}

}  // namespace game
