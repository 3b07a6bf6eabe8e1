#include "toolkit/AlertRewards.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "core/ResourceManager.h"
#include "core/SoundManager.h"
#include "core/Util.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "toolkit/Alert.h"
#include "toolkit/CoinBurst.h"
#include "toolkit/Labels.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float FONT_SIZE = 10;
constexpr int SLOT_MACHINE_STEPS = 20;
constexpr float SLOT_MACHINE_STEP = 0.1f;
constexpr float REVEAL = SLOT_MACHINE_STEPS * SLOT_MACHINE_STEP;
constexpr float FLASH = 0.02f;  // of one candidate
constexpr float BURST_SECONDS = 0.8f;

Action* swingTo(float seconds, float scale) {
    return action::ease(Ease::ElasticOut, action::scaleTo(seconds, scale));
}

Action* play(const char* sound) {
    return action::call([sound] { SoundManager::playSound(CHANNEL_EFFECT, sound); });
}

// Hidden until then, and gone afterwards.
void flash(Node* node, float after, float seconds, Action* sound = nullptr) {
    node->setVisible(false);
    node->runAction(
        action::sequence({action::delay(after), action::show(), sound, action::delay(seconds), action::removeSelf()}));
}

void revealAfter(Node* node, float seconds, float swing = 0.5f) {
    node->setVisible(false);
    node->setScale(0.95f);
    node->runAction(action::sequence({action::delay(seconds), action::show(), swingTo(swing, 1)}));
}

}  // namespace

void AlertRewards::addToPanel(Node* node, float y, int zOrder) {
    node->setAnchorPoint({0.5f, 0.5f});
    node->setPosition(_alert.centreX(), y);
    _alert.getPanel()->addChild(node, zOrder);
}

void AlertRewards::addTurningGlow(const std::string& picture, float y, float turn, float showAfter) {
    Sprite* glow = Sprite::create(picture);
    glow->setOpacity(125);
    glow->setScale(0.38f);
    glow->setVisible(false);
    glow->runAction(action::repeatForever(action::rotateBy(20, turn)));
    glow->runAction(action::sequence({action::delay(showAfter), action::show(), swingTo(0.5f, 0.4f)}));
    addToPanel(glow, y, 39);
}

// --- Reward box ---

void AlertRewards::buildRewardBox() {
    const Item& item = *_alert._options.item;
    const float top = _alert.boxTop();
    const float height = _alert._box->getHeight();
    const float pictureY = top - 0.25f * height - 3;
    addTurningGlow("bg_light2.png", top - 0.3f * height - 3, 180, REVEAL);

    // Nameless pictures of the item's kind in all grades roll by.
    Item* rolling = Item::clone(item);
    rolling->setImgNo(-1);
    for (int step = 0; step < SLOT_MACHINE_STEPS; ++step) {
        rolling->setGrade(randomInt(1, Item::MAX_GRADE));
        Node* picture = rolling->getItemImage(false, false);
        flash(picture, static_cast<float>(step) * SLOT_MACHINE_STEP, SLOT_MACHINE_STEP,
              step % 10 == 0 ? play("fx_item reward.mp3") : nullptr);
        addToPanel(picture, pictureY, 39);
    }

    Node* picture = item.getItemImage(false, false);
    addToPanel(picture, pictureY, 40);
    revealAfter(picture, REVEAL);
    Label* name = makeLabel(item.getName(), FONT_SIZE, item.getGradeColor(), SHADOW_MEDIUM);
    addToPanel(name, top - 0.5f * height - 9, 40);
    revealAfter(name, REVEAL);

    Label* message = _alert._message;
    message->setPositionY(top - 0.5f * height - 9);
    message->setOpacity(0);
    message->setScaleX(0.8f);
    message->runAction(action::sequence({action::together({action::fadeIn(0.5f), swingTo(0.5f, 1)}), action::delay(1),
                                         action::fadeOut(0.5f), action::hide()}));
    if (_alert._options.goldAmount >= 0) addGold(picture->getPosition());
}

void AlertRewards::addGold(Vec2 itemPlace) {
    Node* panel = _alert.getPanel();
    const float y = _alert.boxTop() - 0.75f * _alert._box->getHeight() - 3;
    Sprite* coin = ResourceManager::createCoinImage();
    coin->setScale(0.8f);
    Label* amount = makeLabel(Util::comma(_alert._options.goldAmount), 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    const float coinWidth = coin->getWidth() * coin->getScale();
    const float left = _alert.centreX() - (coinWidth + 5 + amount->getWidth()) / 2;
    coin->setAnchorPoint({0, 0.5f});
    coin->setPosition(left, y);
    amount->setAnchorPoint({0, 0.5f});
    amount->setPosition(left + coinWidth + 5, y);
    for (Node* node : {static_cast<Node*>(coin), static_cast<Node*>(amount)}) {
        node->setOpacity(0);
        panel->addChild(node, 30);
    }
    const int grade = _alert._options.item->getGrade();
    coin->runAction(action::sequence(
        {action::delay(REVEAL), play("fx_item reward-2.mp3"),
         action::call([panel, itemPlace, grade] { burst(panel, itemPlace, grade, BURST_SECONDS, BurstKind::Coins); }),
         action::fadeIn(0.5f)}));
    amount->runAction(action::sequence({action::delay(REVEAL), action::fadeIn(0.5f)}));
}

// --- Roulette ---

void AlertRewards::buildRoulette() {
    const auto& items = _alert._options.itemList;
    const float after = static_cast<float>(items.size()) * FLASH;
    const float top = _alert.boxTop();
    // The owner resumes the music when the alert closes.
    SoundManager::pauseSound(CHANNEL_BGM);
    addCandidates(top);
    addWonItem(top, after);

    RVKControlButton* button = _alert._button1;
    if (!button) return;
    button->setPicture(ControlState::Disabled, "button1.png");
    button->setEnabled(false);
    button->runAction(
        action::sequence({action::delay(after + 0.45f), action::call([button] { button->setEnabled(true); })}));
}

void AlertRewards::addCandidates(float top) {
    const auto& items = _alert._options.itemList;
    const float height = _alert._box->getHeight();
    const size_t candidates = items.size() - 1;
    const size_t soundStep = std::max<size_t>(1, candidates / 10);
    for (size_t i = 0; i < candidates; ++i) {
        const float start = static_cast<float>(i) * FLASH;
        Node* picture = items[i]->getItemImage(true, false);
        flash(picture, start, FLASH, i % soundStep == 0 ? play("fx_button02.mp3") : nullptr);
        addToPanel(picture, top - 0.25f * height - 9, 39);
        Label* name = makeLabel(items[i]->getName(), FONT_SIZE, items[i]->getGradeColor(), SHADOW_MEDIUM);
        flash(name, start, FLASH);
        addToPanel(name, top - 0.5f * height - 21, 40);
    }
}

void AlertRewards::addWonItem(float top, float after) {
    const Item& won = *_alert._options.itemList.back();
    const float height = _alert._box->getHeight();
    const bool isBundle = won.getIsBundle() != 0;
    const char* glowPicture = isBundle ? "item_glow_2.png" : "item_glow.png";
    for (const float turn : {180.0f, -180.0f})
        addTurningGlow(isBundle ? "bg_light2_2.png" : "bg_light2.png", top - 0.3f * height - 9, turn, after);

    Node* panel = _alert.getPanel();
    Node* picture = won.getItemImage(true, false);
    addToPanel(picture, top - 0.25f * height - 9, 40);
    revealAfter(picture, after);
    const Vec2 place = picture->getPosition();
    panel->runAction(action::sequence({action::delay(after), action::call([panel, place, isBundle] {
                                           burst(panel, place, isBundle ? 2 : 5, BURST_SECONDS, BurstKind::Sparkles);
                                       })}));

    Sprite* halo = Sprite::create(glowPicture);
    halo->setVisible(false);
    halo->runAction(action::sequence({action::delay(after), action::show()}));
    addToPanel(halo, place.y, 38);
    Sprite* growing = Sprite::create(glowPicture);
    growing->setOpacity(0);
    growing->runAction(action::sequence({action::fadeIn(after + 0.45f), action::removeSelf()}));
    addToPanel(growing, place.y, 40);

    Label* name = makeLabel(won.getName(), FONT_SIZE, won.getGradeColor(), SHADOW_MEDIUM);
    name->setVisible(false);
    name->setScale(0.95f);
    name->runAction(action::sequence({action::delay(after), play("fx_button02.mp3"), action::show(), swingTo(0.25f, 1),
                                      play("fx_item reward-2.mp3")}));
    addToPanel(name, top - 0.5f * height - 21, 40);
}

// --- Choice ---

void AlertRewards::buildChoice() {
    Node* panel = _alert.getPanel();
    addTitleStrip(_alert.getPanel(), text("0077"));
    _alert._message->setFontSize(9);
    _alert._message->setAlignment(HAlign::Center, VAlign::Top);
    const float top = panel->getHeight() - 32;
    const float messageHeight =
        Label::measure({.text = _alert._options.message, .size = 9, .box = {_alert._message->getWidth(), 0}}).height;
    _alert._message->setPositionY(top - _alert._message->getHeight() / 2);
    Label* hint = makeLabel(text("0078"), 8, COLOR_SILVER);
    addToPanel(hint, top - messageHeight - 4 - hint->getHeight() / 2, 30);

    const float fromMiddle = 125 / 2.0f + 5;
    _alert._button1->setPosition(_alert.centreX() - fromMiddle, 62);
    _alert._button2->setPosition(_alert.centreX() + fromMiddle, 62);
    dressChoice(_alert._button1, "0079", makeLabel("FREE!", 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER));

    Node* price = Node::create();
    Sprite* icon = _alert._options.picture;
    icon->setScale(0.8f);
    Label* amount = makeLabel(std::to_string(_alert._options.amount), 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    const float iconWidth = icon->getWidth() * icon->getScale();
    price->setContentSize({iconWidth + 2 + amount->getWidth(), amount->getHeight()});
    icon->setPosition(iconWidth / 2, price->getHeight() / 2);
    amount->setPosition(price->getWidth() - amount->getWidth() / 2, price->getHeight() / 2);
    price->addChild(icon);
    price->addChild(amount);
    price->setAnchorPoint({0.5f, 0.5f});
    dressChoice(_alert._button2, "0080", price);

    if (Screen* root = DataManager::getInstance()->getRootLayer()) root->refreshWallet();
}

void AlertRewards::dressChoice(Node* node, const char* hintKey, Node* price) {
    auto* button = static_cast<RVKControlButton*>(node);
    button->setPicture(ControlState::Normal, "list_bg.png");
    button->setPicture(ControlState::Highlighted, "list_bg.png");
    button->setPreferredSize({125, 90});
    button->setTitle(button->getTitleLabel()->getText(), FONT_REGULAR, 11);
    button->getTitleLabel()->setShadow(SHADOW_LARGE);
    button->setTitleOffset({0, 24});

    const Vec2 centre{button->getWidth() / 2, button->getHeight() / 2};
    const auto add = [&](Node* child, float y, int zOrder) {
        child->setPosition(centre.x, y);
        button->addChild(child, zOrder);
    };
    Sprite* light = Sprite::create("bg_light.png");
    light->setOpacity(153);
    light->setScale(0.95f);
    add(light, centre.y, 40);
    add(makeLabel(text(hintKey), 7, COLOR_DARK_GREY, {}), centre.y + 8, 41);
    NinePatch* box = NinePatch::create("box_general.png", {90, 15});
    box->setColor(BLACK);
    box->setOpacity(80);
    add(box, centre.y - 14, 41);
    add(price, centre.y - 14, 42);
}

}  // namespace game
