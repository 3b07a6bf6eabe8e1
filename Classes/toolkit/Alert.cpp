#include "toolkit/Alert.h"

#include <algorithm>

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

constexpr float PANEL_WIDTH = 254;
constexpr float BOX_MARGIN = 14;   // from the panel's sides
constexpr float TEXT_MARGIN = 10;  // from the box's sides
constexpr float SMALLEST_BOX = 72;
constexpr float BOX_TOP_GAP = 13;
constexpr Size BUTTON{79, 28};
constexpr float BUTTON_BOTTOM = 12;
constexpr float BUTTON_ROW = 31;
constexpr float BUTTON_GAP = 5;
constexpr float DIGIT_WIDTH = 4;
constexpr float ICON_SCALE = 0.8f;
constexpr float FONT_SIZE = 10;

// Captions of buttons that only acknowledge.
constexpr const char* TEXT_OK = "0001";
constexpr const char* TEXT_RECEIVE = "0082";

const Shadow MESSAGE_SHADOW{{0.3f, -0.3f}, SHADOW_OPACITY_SMALL, 2};

}  // namespace

Node* makeCostIcon(int btnType) {
    Sprite* icon = nullptr;
    switch (btnType) {
        case BTN_DIAMOND:
            icon = ResourceManager::createDiamondImage();
            break;
        case BTN_GOLD:
            icon = ResourceManager::createCoinImage();
            break;
        case BTN_SEAL:
            icon = Sprite::create("icon_seal.png");
            break;
        case BTN_EVENT_POINT:
            icon = ResourceManager::createSpriteFromWritablePath("event_point.png");
            break;
        case BTN_CRYSTAL:
            icon = Sprite::create("crystal.png");
            break;
        default:
            break;
    }
    if (icon) icon->setScale(ICON_SCALE);
    return icon;
}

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
    delegate = _options.delegate;
    setTag(_options.tag);
    return true;
}

int Alert::getButtonCount() const {
    if (_options.label1.empty()) return 0;
    return _options.label2.empty() && _options.amount < 0 ? 1 : 2;
}

void Alert::onEnter() {
    Popup::onEnter();
    if (_built) return;
    _built = true;
    const Layout layout = measure();
    makePanel({.size = layout.panel,
               .picture = layout.frame,
               .dims = _options.dimBackground,
               .closeButton = false,
               .growFrom = 0.85f});
    getPanel()->setOpacity(196);
    getPanel()->runAction(action::fadeIn(0.5f));
    buildBox(layout);
    if (getButtonCount() > 0) buildButtons();
    buildContent();
    if (_button1 && _options.label1 != text(TEXT_RECEIVE)) takeBackKey(_button1);
}

// --- Sizes ---

Alert::Layout Alert::measure() const {
    const bool hasItem = _options.item && _options.label2.empty() && _options.amount < 0;
    const bool isChoice = _options.picture && _options.amount >= 0;

    // How much a form is wider and higher than the plain one.
    Size extra;
    if (hasItem && _options.animate) {
        extra = {-70, 25};
    } else if (hasItem) {
        extra = {0, 40};
    } else if (isChoice) {
        extra = {45, 45};
    } else if (_options.picture || _options.content) {
        extra = {-40, 20};
    } else if (!_options.itemList.empty()) {
        extra = {-70, 0};
    }
    if (!_options.extraText.empty()) extra = {extra.width - 30, extra.height + 25};

    Layout layout;
    if (_options.content) {
        layout.text = _options.content->getContentSize();
        layout.box = {layout.text.width + 40 + extra.width, layout.text.height + 1 + extra.height};
    } else {
        const float width = PANEL_WIDTH - 2 * BOX_MARGIN + extra.width;
        layout.text.width = width - 2 * TEXT_MARGIN;
        layout.text.height =
            Label::measure(
                {.text = _options.message, .font = FONT_REGULAR, .size = FONT_SIZE, .box = {layout.text.width, 0}})
                .height;
        layout.box = {width, std::max(layout.text.height + 20, SMALLEST_BOX) + extra.height};
    }
    layout.panel = {layout.box.width + 2 * BOX_MARGIN, layout.box.height + 2 * BOX_MARGIN};
    if (getButtonCount() > 0) layout.panel.height += BUTTON_ROW;
    if (isChoice) {
        layout.frame = "popup4.png";
        // Its two large buttons stand in the box.
        layout.box.height += BUTTON_ROW;
    }
    return layout;
}

float Alert::boxTop() const {
    return getPanel()->getHeight() - BOX_TOP_GAP;
}
float Alert::centreX() const {
    return getPanel()->getWidth() / 2;
}

// --- Box, message and buttons ---

void Alert::buildBox(const Layout& layout) {
    for (const auto& [picture, zOrder] : {std::pair("popup_box.png", 10), std::pair("popup_box_frame.png", 20)}) {
        NinePatch* part = NinePatch::create(picture, layout.box);
        part->setAnchorPoint({0.5f, 1});
        part->setPosition(centreX(), boxTop());
        getPanel()->addChild(part, zOrder);
        if (!_box) _box = part;
    }
    _message = Label::create({.text = _options.message,
                              .font = FONT_REGULAR,
                              .size = FONT_SIZE,
                              .box = layout.text,
                              .valign = VAlign::Center,
                              .shadow = MESSAGE_SHADOW});
    _message->setPosition(centreX(), boxTop() - layout.box.height / 2);
    getPanel()->addChild(_message, 30);
}

RVKControlButton* Alert::makeAlertButton(const std::string& label, int tag, const std::string& picture, float width) {
    RVKControlButton* button = makeButton({.picture = picture,
                                           .size = {width, BUTTON.height},
                                           .text = label,
                                           .tag = tag,
                                           .onClick = [this, tag](RVKControlButton*) { onClickBtn(tag); }});
    getPanel()->addChild(button, 40);
    return button;
}

void Alert::buildButtons() {
    const std::string& label1 = _options.label1;
    const bool acknowledges = label1 == text(TEXT_OK) || label1 == text(TEXT_RECEIVE) || _options.picture;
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
    if (Node* icon = makeCostIcon(_options.btnType)) {
        button->addChild(icon, 41);
        row.push_back(icon);
    }
    if (_options.amount >= 0) {
        Label* amount = makeLabel(std::to_string(_options.amount), 9, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
        button->addChild(amount, 41);
        row.push_back(amount);
    }
    if (row.empty()) return;
    if (!_options.label2.empty()) {
        // The caption joins the row as a label of its own: the button would centre its title again.
        button->setTitle("");
        Label* caption = makeLabel(_options.label2, 9, WHITE, SHADOW_MEDIUM);
        button->addChild(caption, 41);
        row.push_back(caption);
    }
    layOutRow(button, row, _options.amount >= 0 ? 2 : 5);
}

// --- What the forms add ---

void Alert::buildContent() {
    AlertRewards rewards(*this);
    const bool oneButton = _options.label2.empty() && _options.amount < 0;
    if (_options.item && oneButton && _options.animate) {
        rewards.buildRewardBox();
    } else if (_options.item && oneButton) {
        buildItem();
    } else if (_options.item) {
        buildItemName();
    }
    if (_options.picture && _options.amount < 0) buildPicture();
    if (_options.picture && _options.amount >= 0) rewards.buildChoice();
    if (_options.picture) addCorner();
    if (_options.content) {
        _options.content->setPosition(_box->getWidth() / 2, _box->getHeight() / 2);
        _box->addChild(_options.content, 40);
    }
    if (!_options.itemList.empty()) rewards.buildRoulette();
    if (!_options.extraText.empty()) buildExtraText();
}

void Alert::buildItem() {
    const float height = _box->getHeight();
    const Item* item = _options.item;

    Sprite* glow = Sprite::create("bg_light2.png");
    glow->setPosition(centreX(), boxTop() - 0.3f * height);
    glow->setOpacity(125);
    glow->setScale(0.4f);
    glow->runAction(action::repeatForever(action::rotateBy(20, 180)));
    getPanel()->addChild(glow, 39);

    Node* picture = item->getItemImage(true, false);
    picture->setAnchorPoint({0.5f, 0.5f});
    picture->setPosition(centreX(), boxTop() - 0.25f * height);
    getPanel()->addChild(picture, 40);

    Label* name = makeLabel(item->getName(), FONT_SIZE, item->getGradeColor(), SHADOW_MEDIUM);
    name->setPosition(centreX(), boxTop() - 0.5f * height - 4);
    getPanel()->addChild(name, 40);
    _message->setPositionY(boxTop() - 0.75f * height);

    RVKControlButton* info =
        makeButton({.size = picture->getContentSize(), .tag = BUTTON_ITEM, .onClick = [this](RVKControlButton*) {
                        Screen* root = DataManager::getInstance()->getRootLayer();
                        if (root && doors().itemInfo) root->addChild(doors().itemInfo(_options.item), Z_ALERT);
                    }});
    info->setPosition(picture->getPosition());
    getPanel()->addChild(info, 40);
}

void Alert::buildItemName() {
    const Item* item = _options.item;
    const Color3B color = item->getImgNo() == 0 ? COLOR_GOLD : item->getGradeColor();
    Label* name = makeLabel(item->getName(), FONT_SIZE, color, SHADOW_MEDIUM);
    const float middle = boxTop() - _box->getHeight() / 2;
    name->setPosition(centreX(), middle + 1.5f + name->getHeight() / 2);
    getPanel()->addChild(name, 30);
    const float textHeight =
        Label::measure(
            {.text = _options.message, .font = FONT_REGULAR, .size = FONT_SIZE, .box = {_message->getWidth(), 0}})
            .height;
    _message->setPositionY(middle - 1.5f - textHeight / 2);
}

void Alert::buildPicture() {
    const float height = _box->getHeight();
    const Vec2 place{centreX(), boxTop() - 0.25f * height - 15};
    for (const float turn : {180.0f, -180.0f}) {
        Sprite* glow = Sprite::create("bg_light2.png");
        glow->setPosition(place);
        glow->setOpacity(125);
        glow->setScale(0.25f);
        glow->runAction(action::repeatForever(action::rotateBy(20, turn)));
        getPanel()->addChild(glow, 39);
    }
    Sprite* picture = _options.picture;
    picture->setPosition(place);
    picture->setScale(2);
    picture->runAction(action::repeatForever(
        action::sequence({action::tintTo(0.1f, WHITE), action::tintTo(0.1f, Color3B{230, 230, 230})})));
    getPanel()->addChild(picture, 40);
    _message->setPositionY(boxTop() - 0.75f * height);

    const Screen* root = DataManager::getInstance()->getRootLayer();
    if (!_button1 || !root || root->getRole() != ScreenRole::Village) return;
    RVKControlButton* share = makeAlertButton(text("0709"), BUTTON_SHARE_CODE, "button0.png", BUTTON.width);
    const float offset = (BUTTON.width + BUTTON_GAP) / 2;
    share->setPosition(centreX() + offset, _button1->getPositionY());
    _button1->setPositionX(centreX() - offset);
}

void Alert::buildExtraText() {
    // The box moves down and holds the second text; the message stands above it.
    const float top = getPanel()->getHeight();
    const float bottom = BUTTON_BOTTOM + BUTTON.height + 8;
    const Size size{_box->getWidth() - 5, top - 25 - _message->getHeight() - 18 - bottom};
    for (const auto& child : getPanel()->getChildren()) {
        auto* part = dynamic_cast<NinePatch*>(child.get());
        if (!part || part->getContentSize() != _box->getContentSize() || part == _box) continue;
        part->setContentSize(size);
        part->setPositionY(bottom + size.height);
    }
    _box->setContentSize(size);
    _box->setPositionY(bottom + size.height);

    _message->setColor(COLOR_RED);
    _message->setPositionY(top - 13 - _message->getHeight() / 2);
    Label* title = makeLabel(text("0081"), FONT_SIZE, COLOR_GOLD);
    title->setPosition(size.width / 2, size.height + 8);
    _box->addChild(title, 30);
    Label* extra =
        Label::create({.text = _options.extraText, .font = FONT_REGULAR, .size = FONT_SIZE, .box = {size.width, 0}});
    extra->setPosition(size.width / 2, size.height / 2);
    _box->addChild(extra, 30);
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

bool Alert::onTouchBegan(Touch*) {
    if (getButtonCount() == 0) removeFromParent();
    return true;
}

void Alert::onClickBtn(int tag) {
    if (tag == BUTTON_SHARE_CODE) {
        NetworkManager::getRecommendInfo();
        return;
    }
    if (delegate) {
        delegate->alertClickedButton(tag, this);
        return;
    }
    if (_options.onClick) {
        const auto onClick = std::move(_options.onClick);
        const RefPtr<Node> asker = _options.asker;
        removeFromParent();
        if (!asker || asker->isRunning()) onClick(tag);
        return;
    }
    if (tag != BUTTON_1) return;
    if (getTag() == TAG_DISCONNECTED) NetworkManager::getInstance()->disconnect();
    removeFromParent();
}

void Alert::onNetworkCallback(const ServerMessage& message) {
    if (message.is(KEY_GET_RECOMMEND_INFO)) {
        onShareCodeInfo(message);
    } else if (message.is(KEY_SHARE_CODE)) {
        removeFromParent();
        if (message.isSuccess()) {
            JNI::JNIManager::shareMyCode(Deployment::getText("sharePicture"),
                                         Settings::getInstance()->getText("userCode"));
        } else {
            showRefusal(message);
        }
    }
}

void Alert::onShareCodeInfo(const ServerMessage& message) {
    if (!message.isSuccess()) {
        showRefusal(message);
        return;
    }
    if (!doors().shareCode) return;
    getPanel()->setVisible(false);
    addChild(doors().shareCode(message,
                               [this](bool share) {
                                   if (share) {
                                       NetworkManager::shareCode();
                                   } else {
                                       removeFromParent();
                                   }
                               }),
             Z_LOADING);
}

// --- What nearly every screen says ---

Alert* showMessage(const std::string& message) {
    return Alert::show({.message = message, .label1 = text(TEXT_OK), .tag = 0});
}

Alert* showRefusal(const ServerMessage& message) {
    return showMessage(message.getText());
}

Alert* askPlayer(const std::string& question, int tag, AlertDelegate* delegate) {
    return Alert::show(
        {.message = question, .label1 = text("0004"), .label2 = text("0003"), .tag = tag, .delegate = delegate});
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
