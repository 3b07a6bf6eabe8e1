/*
 * Fills an alert's panel with one of three displays: an item revealed after rolling pictures, a
 * list of candidates that flash by before the won one, or two choices side by side. The two
 * animated displays create their nodes at once and let delayed actions bring them out, so
 * everything in one display is timed from the moment it is built. The reward box reveals its item
 * after REVEAL, the roulette after a time that grows with its list. The alert's box, message and
 * options must be ready first, and for the choice both buttons as well.
 */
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
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr int SLOT_MACHINE_STEPS = 20;
constexpr float SLOT_MACHINE_STEP = 0.1f;
// 20 steps of 0.1 s make 2 s. The item, its name, the glow and the gold all wait for this, so a
// change to either factor moves them together.
constexpr float REVEAL = SLOT_MACHINE_STEPS * SLOT_MACHINE_STEP;
constexpr float FLASH = 0.02f;  // of one candidate
constexpr float BURST_SECONDS = 0.8f;

// Below the box's upper edge.
constexpr float PICTURE_Y = 27;
constexpr float GLOW_Y = 31;
constexpr float NAME_Y = 57;
constexpr float GOLD_Y = 76;

constexpr Size CHOICE{125, 90};

// The elastic ease overshoots the target and settles on it, so callers start from a slightly
// smaller scale to get a visible bounce.
Action* swingTo(float seconds, float scale) {
    return action::ease(Ease::ElasticOut, action::scaleTo(seconds, scale));
}

// Wrapped as an action, the sound starts when its sequence gets there, not when the sequence is
// built. The lambda keeps only the pointer, so the text must outlive the action, as a literal
// does.
Action* play(const char* sound) {
    return action::call([sound] { SoundManager::playSound(CHANNEL_EFFECT, sound); });
}

// Hidden until then, and gone afterwards.
void flash(Node* node, float after, float seconds, Action* sound = nullptr) {
    node->setVisible(false);
    // Without a sound the list has a null entry between showing and waiting.
    node->runAction(
        action::sequence({action::delay(after), action::show(), sound, action::delay(seconds), action::removeSelf()}));
}

// Takes the node's present scale as the final one, so any fitting must come before this call. A
// name fitted to 0.8 starts at 0.76 and swings back to 0.8.
void revealAfter(Node* node, float seconds) {
    const float scale = node->getScale();
    node->setVisible(false);
    node->setScale(0.95f * scale);
    node->runAction(action::sequence({action::delay(seconds), action::show(), swingTo(0.5f, scale)}));
}

}  // namespace

// Heights count upwards in the panel, so the distance is subtracted: with the box's top at 200, a
// picture 27 below it is centred at 173.
void AlertRewards::addToPanel(Node* node, float fromTop, int zOrder) {
    addAt(_alert.getPanel(), node, {_alert.centreX(), _alert.boxTop() - fromTop}, ANCHOR_CENTER, zOrder);
}

void AlertRewards::addTurningGlow(const std::string& picture, float turn, float showAfter) {
    Sprite* glow = Sprite::create(picture);
    glow->setOpacity(125);
    glow->setScale(0.38f);
    glow->setVisible(false);
    // Turns by `turn` degrees every 20 s, and a negative value reverses the direction. This runs
    // beside the sequence below, so the glow is already turning when it appears.
    glow->runAction(action::repeatForever(action::rotateBy(20, turn)));
    glow->runAction(action::sequence({action::delay(showAfter), action::show(), swingTo(0.5f, 0.4f)}));
    addToPanel(glow, GLOW_Y, 39);
}

// --- Reward box ---

void AlertRewards::buildRewardBox() {
    // The reward box cannot be built without an item.
    const Item& item = *_alert._options.item;
    addTurningGlow("bg_light2.png", 180, REVEAL);

    // Nameless pictures of the item's kind in all grades roll by.
    Item* rolling = Item::clone(item);
    rolling->setImgNo(-1);
    for (int step = 0; step < SLOT_MACHINE_STEPS; ++step) {
        // One clone serves all steps: its grade changes before each picture is made. The same
        // grade may come twice in a row.
        rolling->setGrade(randomInt(1, Item::MAX_GRADE));
        Node* picture = rolling->getItemImage(false, false);
        // Step n is seen from n * 0.1 s for 0.1 s, so the last, step 19, goes at 2 s, just when
        // the item appears. The sound plays at steps 0 and 10, at 0 s and 1 s.
        flash(picture, static_cast<float>(step) * SLOT_MACHINE_STEP, SLOT_MACHINE_STEP,
              step % 10 == 0 ? play("fx_item reward.mp3") : nullptr);
        addToPanel(picture, PICTURE_Y, 39);
    }

    Node* picture = item.getItemImage(false, false);
    addToPanel(picture, PICTURE_Y, 40);
    revealAfter(picture, REVEAL);
    revealAfter(_alert.addItemName(&item, _alert.boxTop() - NAME_Y), REVEAL);

    Label* message = _alert._message;
    // The message is read while the pictures roll: 0.5 s to fade in, 1 s to stay and 0.5 s to fade
    // out add up to the 2 s of REVEAL. Change them together.
    message->setOpacity(0);
    message->setScaleX(0.8f);
    message->runAction(action::sequence({action::together({action::fadeIn(0.5f), swingTo(0.5f, 1)}), action::delay(1),
                                         action::fadeOut(0.5f), action::hide()}));
    // An amount of 0 is still shown; only a negative one leaves the gold out. The burst needs the
    // picture's position, which is set by now.
    if (_alert._options.goldAmount >= 0) addGold(picture->getPosition());
}

void AlertRewards::addGold(Vec2 itemPlace) {
    Node* panel = _alert.getPanel();
    const int grade = _alert._options.item->getGrade();
    Sprite* coin = ResourceManager::createCoinImage();
    coin->setScale(0.8f);
    coin->setOpacity(0);
    // The callback runs 2 s later, so it captures the values it needs and not this object, which
    // may be gone by then.
    coin->runAction(action::sequence(
        {action::delay(REVEAL), play("fx_item reward-2.mp3"),
         action::call([panel, itemPlace, grade] { burst(panel, itemPlace, grade, BURST_SECONDS, BurstKind::Coins); }),
         action::fadeIn(0.5f)}));
    Label* amount = makeLabel(Util::comma(_alert._options.goldAmount), 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    amount->setOpacity(0);
    amount->runAction(action::sequence({action::delay(REVEAL), action::fadeIn(0.5f)}));
    addToPanel(sideBySide({coin, amount}, 5), GOLD_Y, 30);
}

// --- Roulette ---

void AlertRewards::buildRoulette() {
    const auto& items = _alert._options.itemList;
    // The whole list counts, the won item included. With 51 items the 50 candidates are over at
    // 1.00 s and the won one appears at 1.02 s. The list must hold at least one item, since the
    // last is read as the winner.
    const float after = static_cast<float>(items.size()) * FLASH;
    // The owner resumes the music when the alert closes.
    SoundManager::pauseSound(CHANNEL_BGM);
    addCandidates();
    addWonItem(after);

    RVKControlButton* button = _alert._button1;
    if (!button) return;
    button->setPicture(ControlState::Disabled, "button1.png");
    // The button can be pressed only 0.45 s after the reveal, so a hasty tap does not close the
    // alert before the result is seen.
    button->setEnabled(false);
    button->runAction(
        action::sequence({action::delay(after + 0.45f), action::call([button] { button->setEnabled(true); })}));
}

void AlertRewards::addCandidates() {
    const auto& items = _alert._options.itemList;
    const size_t candidates = items.size() - 1;
    // Spaces the clicks out to about ten: 50 candidates sound at every 5th, 25 at every 2nd. Below
    // ten the step would be 0 and the remainder undefined, so it is held at 1.
    const size_t soundStep = std::max<size_t>(1, candidates / 10);
    for (size_t i = 0; i < candidates; ++i) {
        const float start = static_cast<float>(i) * FLASH;
        Node* picture = items[i]->getItemImage(true, false);
        flash(picture, start, FLASH, i % soundStep == 0 ? play("fx_button02.mp3") : nullptr);
        addToPanel(picture, PICTURE_Y, 39);
        flash(_alert.addItemName(items[i], _alert.boxTop() - NAME_Y), start, FLASH);
    }
}

void AlertRewards::addWonItem(float after) {
    // The winner is the last entry, which addCandidates leaves out.
    const Item& won = *_alert._options.itemList.back();
    const bool isBundle = won.getIsBundle() != 0;
    const char* glowPicture = isBundle ? "item_glow_2.png" : "item_glow.png";
    // Two glows lie on each other and turn opposite ways.
    for (const float turn : {180.0f, -180.0f})
        addTurningGlow(isBundle ? "bg_light2_2.png" : "bg_light2.png", turn, after);

    Node* panel = _alert.getPanel();
    Node* picture = won.getItemImage(true, false);
    addToPanel(picture, PICTURE_Y, 40);
    revealAfter(picture, after);
    const Vec2 place = picture->getPosition();
    panel->runAction(action::sequence({action::delay(after), action::call([panel, place, isBundle] {
                                           // Where addGold passes the item's grade, this passes a
                                           // fixed 2 for a bundle and 5 for anything else.
                                           burst(panel, place, isBundle ? 2 : 5, BURST_SECONDS, BurstKind::Sparkles);
                                       })}));

    // The halo stays behind the picture from the reveal on. Its twin in front brightens from the
    // very start and is removed 0.45 s after the reveal, when the button comes alive.
    Sprite* halo = Sprite::create(glowPicture);
    halo->setVisible(false);
    halo->runAction(action::sequence({action::delay(after), action::show()}));
    addToPanel(halo, PICTURE_Y, 38);
    Sprite* growing = Sprite::create(glowPicture);
    growing->setOpacity(0);
    growing->runAction(action::sequence({action::fadeIn(after + 0.45f), action::removeSelf()}));
    addToPanel(growing, PICTURE_Y, 40);

    Label* name = _alert.addItemName(&won, _alert.boxTop() - NAME_Y);
    // The same start as in revealAfter, written out here because a sound goes before the swing and
    // another after it, 0.25 s past the reveal.
    const float scale = name->getScale();
    name->setVisible(false);
    name->setScale(0.95f * scale);
    name->runAction(action::sequence({action::delay(after), play("fx_button02.mp3"), action::show(),
                                      swingTo(0.25f, scale), play("fx_item reward-2.mp3")}));
}

// --- Choice ---

void AlertRewards::buildChoice() {
    addTitleStrip(_alert.getPanel(), text("0077"));
    const Label* message = _alert._message;
    Label* hint = makeLabel(text("0078"), 8, COLOR_SILVER);
    fitWidth(hint, message->getWidth());
    // Half the message's height leads from its centre to its lower edge, and 10 more is the gap. A
    // message 20 high, centred 28 below the box's top, puts the hint at 48.
    addToPanel(hint, _alert.boxTop() - message->getPositionY() + message->getHeight() / 2 + 10, 30);

    dressChoice(_alert._button1, -1, "0079", makeLabel("FREE!", 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER));
    Sprite* icon = _alert._options.picture;
    icon->setScale(0.8f);
    Label* amount = makeLabel(std::to_string(_alert._options.amount), 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    dressChoice(_alert._button2, 1, "0080", sideBySide({icon, amount}, 2));

    if (Screen* root = DataManager::getInstance()->getRootLayer()) root->refreshWallet();
}

void AlertRewards::dressChoice(RVKControlButton* button, float side, const char* hintKey, Node* price) {
    // The centres lie 62.5 + 5 = 67.5 to either side of the middle, which leaves a gap of 10
    // between the buttons.
    button->setPosition(_alert.centreX() + side * (CHOICE.width / 2 + 5), 20 + CHOICE.height / 2);
    button->setPicture(ControlState::Normal, "list_bg.png");
    button->setPreferredSize(CHOICE);
    // Sets the same text again to change its font and size. The width is fitted after that, as it
    // depends on both.
    button->setTitle(button->getTitleLabel()->getText(), FONT_REGULAR, 11);
    button->getTitleLabel()->setShadow(SHADOW_LARGE);
    button->setTitleOffset({0, 24});
    fitWidth(button->getTitleLabel(), CHOICE.width - 10);

    const Vec2 centre{CHOICE.width / 2, CHOICE.height / 2};
    Sprite* light = addAt(button, Sprite::create("bg_light.png"), centre, ANCHOR_CENTER, 40);
    light->setOpacity(153);
    light->setScale(0.95f);
    Label* hint = makeLabel(text(hintKey), 7, COLOR_CHARCOAL, {});
    fitWidth(hint, CHOICE.width - 10);
    addAt(button, hint, centre + Vec2{0, 8}, ANCHOR_CENTER, 41);
    NinePatch* box =
        addAt(button, NinePatch::create("box_general.png", {90, 15}), centre - Vec2{0, 14}, ANCHOR_CENTER, 41);
    box->setColor(BLACK);
    box->setOpacity(80);
    // Lies one layer above the dark strip, at the same place.
    addAt(button, price, centre - Vec2{0, 14}, ANCHOR_CENTER, 42);
}

}  // namespace game
