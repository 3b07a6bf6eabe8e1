/*
 * Plays a draw: each candidate's icon and name flash by in turn, then the won item is revealed
 * with glows, a burst and sound. Nothing here waits in code; build() creates all nodes at once,
 * and delays counted from the same start set their order. The button is locked until shortly after
 * the reveal. Entering pauses the background music and leaving resumes it.
 */
#include "toolkit/RoulettePopup.h"

#include <algorithm>

#include "core/SoundManager.h"
#include "toolkit/CoinBurst.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Reveal.h"

namespace game {
namespace {

constexpr float FLASH = 0.02f;  // of one candidate
constexpr float BURST_SECONDS = 0.8f;
constexpr float BUTTON_DELAY = 0.45f;

// Below the box's upper edge.
constexpr float PICTURE_Y = 27;
constexpr float GLOW_Y = 31;
constexpr float NAME_Y = 57;

}  // namespace

bool RoulettePopup::init(RouletteOptions options) {
    _options = std::move(options);
    // The base class takes over the asker and the callback, and the members are left null. The
    // candidates and the won item stay in _options for build().
    return MessagePopup::init(std::exchange(_options.asker, nullptr), std::exchange(_options.onClose, nullptr));
}

void RoulettePopup::onEnter() {
    SoundManager::pauseSound(CHANNEL_BGM);
    MessagePopup::onEnter();
}

void RoulettePopup::onExit() {
    MessagePopup::onExit();
    SoundManager::resumeSound(CHANNEL_BGM);
}

void RoulettePopup::build() {
    makeBox({.size = {156, 72}});
    // One flash longer than the candidates take: with 50 of them the last ends at 1.00 s and the
    // reveal starts at 1.02 s.
    const float after = static_cast<float>(_options.candidates.size() + 1) * FLASH;
    addCandidates();
    addWonItem(after);

    RVKControlButton* button = addOnlyButton({});
    button->setPicture(ControlState::Disabled, "button1.png");
    button->setEnabled(false);
    // With 50 candidates the button unlocks at 1.47 s, 0.45 s after the reveal starts.
    button->runAction(
        action::sequence({action::delay(after + BUTTON_DELAY), action::call([button] { button->setEnabled(true); })}));
}

void RoulettePopup::addCandidates() {
    const auto& items = _options.candidates;
    // Keeps the clicks from crowding: 50 candidates give a step of 5 and so 10 sounds. Below 10
    // the division gives 0, which the modulo in the loop could not take, hence the minimum of 1.
    const size_t soundStep = std::max<size_t>(1, items.size() / 10);
    for (size_t i = 0; i < items.size(); ++i) {
        const float start = static_cast<float>(i) * FLASH;
        flash(addBelowTop(makeItemIcon(*items[i], true, false), PICTURE_Y, 39), start, FLASH,
              i % soundStep == 0 ? playEffect("fx_button02.mp3") : nullptr);
        flash(addItemName(items[i], NAME_Y), start, FLASH);
    }
}

void RoulettePopup::addWonItem(float after) {
    // A won item is required, as it is dereferenced unchecked. The candidates may be empty.
    const Item& won = *_options.won;
    const bool isBundle = won.isStackable();
    for (const float turn : {180.0f, -180.0f})
        revealAfter(addTurningGlow(isBundle ? "bg_light2_2.png" : "bg_light2.png", 0.4f, GLOW_Y, turn), after);

    Node* picture = addBelowTop(makeItemIcon(won, true, false), PICTURE_Y);
    revealAfter(picture, after);
    getPanel()->runAction(action::sequence(
        {action::delay(after), action::call([panel = getPanel(), place = picture->getPosition(), isBundle] {
             burst(panel, place, isBundle ? 2 : 5, BURST_SECONDS, BurstKind::Sparkles);
         })}));

    const char* haloPicture = isBundle ? "item_glow_2.png" : "item_glow.png";
    Sprite* halo = addBelowTop(Sprite::create(haloPicture), PICTURE_Y, 38);
    halo->setVisible(false);
    halo->runAction(action::sequence({action::delay(after), action::show()}));
    // A second halo brightens from the very start, during the flashes, and is full just as the
    // button unlocks. Then it goes, and the halo that was switched on at the reveal remains.
    Sprite* growing = addBelowTop(Sprite::create(haloPicture), PICTURE_Y);
    growing->setOpacity(0);
    growing->runAction(action::sequence({action::fadeIn(after + BUTTON_DELAY), action::removeSelf()}));

    Label* name = addItemName(&won, NAME_Y);
    // The name may already be scaled, so the swing starts at 95% of that scale and ends at it, not
    // at 1.
    const float scale = name->getScale();
    name->setVisible(false);
    name->setScale(0.95f * scale);
    name->runAction(action::sequence({action::delay(after), playEffect("fx_button02.mp3"), action::show(),
                                      swingTo(0.25f, scale), playEffect("fx_item reward-2.mp3")}));
}

}  // namespace game
