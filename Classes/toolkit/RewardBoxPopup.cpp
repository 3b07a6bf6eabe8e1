/*
 * Plays the opening of a reward box: pictures of changing grade flicker by, then the item, its
 * name and any gold appear together. The parts are built at once in build and wait on delays of
 * their own, so the shared REVEAL time is what keeps them in step.
 */
#include "toolkit/RewardBoxPopup.h"

#include "engine/base/Clock.h"
#include "lib/Numbers.h"
#include "toolkit/CoinBurst.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Reveal.h"

namespace game {
namespace {

constexpr int STEPS = 20;
constexpr float STEP = 0.1f;
// 20 steps of 0.1 seconds make 2 seconds.
constexpr float REVEAL = STEPS * STEP;
constexpr float BURST_SECONDS = 0.8f;

// Below the box's upper edge.
constexpr float PICTURE_Y = 27;
constexpr float GLOW_Y = 31;
constexpr float NAME_Y = 57;
constexpr float GOLD_Y = 76;

}  // namespace

bool RewardBoxPopup::init(RewardBoxOptions options) {
    _options = std::move(options);
    // The asker and the handler are moved on to the base, so _options keeps no second hold on
    // them.
    return MessagePopup::init(std::exchange(_options.asker, nullptr), std::exchange(_options.onClose, nullptr));
}

void RewardBoxPopup::build() {
    makeBox({.size = {156, 97}, .message = _options.message, .above = 46, .below = 28});
    revealAfter(addTurningGlow("bg_light2.png", 0.4f, GLOW_Y, 180), REVEAL);
    rollPictures();
    Node* picture = addBelowTop(makeItemIcon(*_options.item, false, false), PICTURE_Y);
    revealAfter(picture, REVEAL);
    revealAfter(addItemName(_options.item, NAME_Y), REVEAL);
    if (Label* message = getMessage()) {
        message->setOpacity(0);
        message->setScaleX(0.8f);
        // Lasts 0.5 + 1 + 0.5 = 2 seconds, so the message has gone just as the item appears. A
        // change to REVEAL needs one here too.
        message->runAction(action::sequence({action::together({action::fadeIn(0.5f), swingTo(0.5f, 1)}),
                                             action::delay(1), action::fadeOut(0.5f), action::hide()}));
    }
    // A negative amount means no gold row; 0 still gets one.
    if (_options.gold >= 0) addGold(picture->getPosition());
    addOnlyButton(_options.label);
}

// Nameless pictures of the item's kind in all grades.
void RewardBoxPopup::rollPictures() {
    // A clone, because its grade and picture number are overwritten and the prize must keep its
    // own.
    Item* rolling = Item::clone(*_options.item);
    rolling->setImgNo(-1);
    for (int step = 0; step < STEPS; ++step) {
        rolling->setGrade(randomInt(1, Item::MAX_GRADE));
        Node* picture = addBelowTop(makeItemIcon(*rolling, false, false), PICTURE_Y, 39);
        // Each picture takes over as the one before it goes: step 19 shows from 1.9 to 2.0
        // seconds. The sound starts at steps 0 and 10, that is at 0 and 1 second.
        flash(picture, static_cast<float>(step) * STEP, STEP,
              step % 10 == 0 ? playEffect("fx_item reward.mp3") : nullptr);
    }
}

void RewardBoxPopup::addGold(Vec2 itemPlace) {
    Sprite* coin = makeCurrencyIcon(Currency::Gold);
    coin->setScale(0.8f);
    coin->setOpacity(0);
    coin->runAction(action::sequence({action::delay(REVEAL), playEffect("fx_item reward-2.mp3"),
                                      action::call([panel = getPanel(), itemPlace, grade = _options.item->getGrade()] {
                                          // The coins burst from the item's place, coloured or
                                          // sized by nothing here but given its grade, which was
                                          // copied when the row was built.
                                          burst(panel, itemPlace, grade, BURST_SECONDS, BurstKind::Coins);
                                      }),
                                      action::fadeIn(0.5f)}));
    Label* amount = makeLabel(withCommas(_options.gold), 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    amount->setOpacity(0);
    amount->runAction(action::sequence({action::delay(REVEAL), action::fadeIn(0.5f)}));
    addBelowTop(sideBySide({coin, amount}, 5), GOLD_Y, 30);
}

}  // namespace game
