/*
 * Builds a chest button that rests, then rattles in an endless loop, and answers its first click
 * only. The click stops the loop, disables the button, lets light rise from it and then calls the
 * owner. Fading the chest out is a separate call, so the owner decides when it goes.
 */
#include "toolkit/RewardChest.h"

#include <utility>
#include <vector>

#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size CHEST{100, 100};

// One round lasts half a second of turning plus the rest, so rattle(1) followed by rattle(3)
// repeats every 5 seconds. The last turn goes back to 0, so the chest stands upright while it
// rests.
Action* rattle(float rest) {
    std::vector<Action*> turns{action::call([] { SoundManager::playSound(CHANNEL_EFFECT, "fx_item reward.mp3"); })};
    for (const float degrees : {-10.0f, 10.0f, -10.0f, 10.0f, 0.0f}) turns.push_back(action::rotateTo(0.1f, degrees));
    turns.push_back(action::delay(rest));
    return action::sequence(turns);
}

// Light streams out of the open lid.
void glow(Node* chest) {
    NinePatch* light = NinePatch::create("chest_effect.png");
    light->setOpacity(0);
    // Starts with no height and hangs by its bottom edge, so that scaling makes it grow upwards.
    light->setScale(0.4f, 0);
    addAt(chest, light, centreOf(chest) - Vec2{0, 15}, ANCHOR_BOTTOM, 10);
    light->runAction(action::sequence({action::together({action::fadeIn(0.6f), action::scaleTo(0.6f, 1, 1.5f)}),
                                       action::together({action::fadeOut(0.3f), action::scaleTo(0.3f, 1, 1.2f)}),
                                       action::removeSelf()}));
}

}  // namespace

RVKControlButton* makeRewardChest(std::function<void()> onTouch, float rest) {
    RVKControlButton* chest = RVKControlButton::create("chest1.png", CHEST);
    chest->setPicture(ControlState::Disabled, "chest2.png");
    chest->setStaysFlat(true);
    chest->runAction(
        action::sequence({action::delay(rest), action::call([chest] {
                              chest->runAction(action::repeatForever(action::sequence({rattle(1), rattle(3)})));
                          })}));
    chest->onClick([chest, onTouch = std::move(onTouch)] {
        if (!chest->isEnabled()) return;
        SoundManager::playSound(CHANNEL_EFFECT, "fx_item reward-2.mp3");
        chest->stopAllActions();
        // The stopped rattle can leave the chest tilted by up to 10 degrees.
        chest->setRotation(0);
        chest->setEnabled(false);
        glow(chest);
        onTouch();
    });
    return chest;
}

void removeRewardChest(RVKControlButton* chest) {
    chest->runAction(action::sequence({action::fadeOut(1), action::removeSelf()}));
}

}  // namespace game
