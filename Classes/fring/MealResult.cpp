/*
 * Plays a meal in two parts. In the opening, food and fring slide together and fade for two
 * seconds, and a second picture of the fring then appears in the middle and shakes. The outcome
 * swaps that picture for the growth, fed by the server's answer.
 */
#include "fring/MealResult.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "lib/Shake.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float APART = 35;
constexpr float MEETING = 2;
constexpr float CHEWING = 3;

constexpr float RAY_REACH = 90;
constexpr float RAYS_EVERY = 0.2f;

void melt(Node* node) {
    // Stays solid for the first second of the way and fades during the next, so it is gone on
    // arrival.
    node->runAction(action::sequence({action::delay(MEETING / 2), action::fadeOut(MEETING / 2)}));
}

}  // namespace

void MealResult::playOpening() {
    playTune("fx_resolve.mp3");
    Node* food = addIcon(*getOptions().item, getCentre() + Vec2{APART, 0}, false, true);
    melt(addGlow(food, "item_glow_2.png"));
    join(food);
    join(addFring(*getOptions().fring, getCentre() - Vec2{APART, 0}));
    scheduleOnce("met", MEETING, [this](float) { endOpening(); });

    // Hidden until the two have met, then it shakes for three more seconds, past the end of the
    // opening, to fill the wait for an answer.
    _eater = addFring(*getOptions().fring, getCentre());
    _eater->setVisible(false);
    _eater->runAction(action::sequence({action::delay(MEETING), action::show(), Shake::create(CHEWING, 3.5f)}));
}

// They melt into each other.
void MealResult::join(Node* node) {
    node->runAction(action::sequence({action::moveTo(MEETING, getCentre()), action::removeSelf()}));
    melt(node);
}

void MealResult::playOutcome() {
    playTune("fx_resolve 1.mp3");
    addBanner(Banner::Complete);
    _eater->removeFromParent();
    addAt(getStage(), Sprite::create("item_glow.png"), getCentre(), ANCHOR_CENTER, 19);
    startRays("bg_light3.png", getCentre(), RAY_REACH, RAYS_EVERY);
    addStatus(text("0911"), COLOR_LEAF_GREEN);
    // A meal that gives neither experience nor a level takes the fring away at the end. The
    // callback reads `_eater` when it runs, and by then that is the growth, not the shaking
    // picture.
    const bool isInVain = getOutcome().exp <= 0 && !getOutcome().isLevelUp;
    _eater =
        addGrowth(*getOptions().fring, isInVain ? [this] { _eater->removeFromParent(); } : std::function<void()>());
    addConfirmButton(1);
}

}  // namespace game
