/*
 * Plays the result of an adventure as a chain of timed steps on the stage. The opening runs the
 * two faces into each other, and the boss's last action reports its end; the outcome then plays a
 * victory or a defeat. Both lead on to the growth, from there to the chest if there is something
 * to take or the bag is full, and at last to the confirm button. Several steps take away the node
 * behind _fring and put in another, so they rely on running in this order.
 */
#include "fring/AdventureResult.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/Sprite.h"
#include "fring/FringGrowth.h"
#include "market/RewardShopLayer.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/MonsterKind.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/MonsterFace.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Reveal.h"
#include "toolkit/RewardChest.h"

namespace game {
namespace {

constexpr float APART = 35;
// Each face stops this much short of standing edge to edge at the centre, so the two overlap by 6.
constexpr float TOUCHING = 3;
// The spark waits for the same time, so it shows at the moment the faces meet.
constexpr float RUSH = 0.25f;

constexpr float BANNER_AFTER = 1.5f;
constexpr float GROWTH_AFTER = 0.7f;  // after the banner

constexpr float CHEST_GLOW = 0.9f;
constexpr float PER_ITEM = 0.1f;
constexpr int MANY_REWARDS = 4;

const MonsterKind* findBoss(int dungeonNo) {
    // An unknown dungeon gives null, as an unknown boss may, so callers that read from the result
    // must test it.
    const Dungeon* dungeon = gameData().findDungeon(dungeonNo);
    return dungeon ? gameData().findMonsterKind(dungeon->getBossNo()) : nullptr;
}

// Three hops back, each lower than the one before it.
Action* recoil(float direction) {
    // The hops last one second together and carry the node 35 units away; a direction of -1 is to
    // the left.
    return action::sequence({action::jumpBy(0.6f, {direction * 20, 0}, 25, 1),
                             action::jumpBy(0.25f, {direction * 10, 0}, 15, 1),
                             action::jumpBy(0.15f, {direction * 5, 0}, 10, 1)});
}

// Thrown off its feet, it tumbles upwards.
Action* tumble(float direction) {
    // Takes 1.1 seconds and leaves the node hidden and turned, but still on the stage, so the
    // caller has to remove it.
    return action::sequence(
        {action::together({action::moveBy(0.1f, {direction * 20, 0}), action::rotateBy(0.1f, direction * 180)}),
         action::together({action::moveBy(1, {0, 15}),
                           action::sequence({action::flip(0.5f, 0, 180), action::flip(0.5f, 180, 180)})}),
         action::hide()});
}

// Side by side around the middle, in parts of the width.
float getRewardPlace(size_t index, size_t count) {
    const auto all = static_cast<float>(count);
    // Three rewards stand at 0.25, 0.5 and 0.75. From four on the step is 0.125, and from eight on
    // it shrinks so that the row still fits: nine get a step of 0.1 and reach from 0.1 to 0.9.
    const float step = all < MANY_REWARDS ? 0.25f : std::min(0.125f, 1 / (all + 1));
    return 0.5f + (static_cast<float>(index) - (all - 1) / 2) * step;
}

}  // namespace

// --- The opening ---

void AdventureResult::playOpening() {
    _fring = addFring(*getOptions().fring, getCentre() - Vec2{APART, 0});
    _boss = addAt(getStage(), flatten(makeMonsterFace(findBoss(getOptions().dungeonNo))), getCentre() + Vec2{APART, 0},
                  ANCHOR_CENTER, 20);
    clash();
    addSpark();
}

void AdventureResult::clash() {
    const auto rushTo = [this](Node* node, float direction) {
        const Vec2 place = getCentre() + Vec2{direction * (node->getWidth() / 2 - TOUCHING), 0};
        return action::ease(Ease::BounceOut, action::moveTo(RUSH, place));
    };
    _fring->runAction(action::sequence({rushTo(_fring, -1), recoil(-1)}));
    // Both sequences take equally long, so it is enough that the boss's one ends the opening.
    _boss->runAction(action::sequence({rushTo(_boss, 1), recoil(1), action::call([this] { endOpening(); })}));
}

void AdventureResult::addSpark() {
    const auto frames = cutIntoCells("spark.png", 1, 6);
    Sprite* spark = addAt(getStage(), Sprite::create(frames.front()), getCentre(), ANCHOR_CENTER, 99);
    // Hidden until the rush is over, as its first frame would otherwise stand between the faces
    // from the start.
    spark->setVisible(false);
    spark->runAction(action::sequence({action::delay(RUSH), action::show(), playEffect("fx_effect_5.mp3"),
                                       playEffect("fx_effect_67.mp3"), action::call([this] {
                                           addAt(getStage(), ParticleSystem::create("spark.plist"), getCentre(),
                                                 ANCHOR_CENTER, 99);
                                       }),
                                       action::animate({.frames = frames}), action::removeSelf()}));
}

// --- Who won ---

void AdventureResult::playOutcome() {
    // An outcome without a fring counts as a victory, because a defeat needs a fring that says it
    // has failed.
    const bool hasFailed = getOutcome().fring && getOutcome().fring->hasFailed();
    if (hasFailed) {
        playDefeat();
    } else {
        playVictory();
    }
}

void AdventureResult::playVictory() {
    _boss->runAction(action::tintTo(0.1f, COLOR_SILVER));
    // The boss leaves the stage after 1.1 seconds while _boss keeps its old address, so no later
    // step may use it.
    _boss->runAction(action::sequence({tumble(1), action::removeSelf()}));
    _fring->runAction(action::sequence({action::delay(1.2f), action::moveTo(0.5f, getCentre())}));
    scheduleOnce("cry", 0.3f, [this](float) {
        if (const MonsterKind* boss = findBoss(getOptions().dungeonNo))
            SoundManager::playSound(CHANNEL_EFFECT, boss->getDeathSound());
    });
    scheduleOnce("banner", BANNER_AFTER, [this](float) { addBanner(Banner::Success); });
    // This comes 2.2 seconds in, when the fring has reached the centre after 1.7.
    scheduleOnce("growth", BANNER_AFTER + GROWTH_AFTER, [this](float) { showGrowth(); });
}

// It gets up again.
void AdventureResult::playDefeat() {
    // The tumble leaves the old node hidden and turned over, so a fresh one takes its place after
    // 1.9 seconds.
    _fring->runAction(action::sequence({action::delay(0.1f), tumble(-1), action::delay(0.7f), action::call([this] {
                                            _fring->removeFromParent();
                                            _fring = addFring(*getOptions().fring, getCentre());
                                        })}));
    _boss->runAction(action::sequence({action::delay(1.2f), action::fadeOut(0.5f), action::removeSelf()}));
    scheduleOnce("cry", 0.3f, [](float) { SoundManager::playSound(CHANNEL_EFFECT, "fx_effect_23.mp3"); });
    // addFailure returns the delay to wait before the growth may start.
    scheduleOnce("growth", addFailure(BANNER_AFTER + 0.2f), [this](float) { showGrowth(); });
}

// --- What it has learned ---

void AdventureResult::showGrowth() {
    // Without a fring there is neither growth nor a chest, only the confirm button.
    if (!getOutcome().fring) {
        finish();
        return;
    }
    _fring->removeFromParent();
    // The callback reads _fring, which gets the new node when addGrowth returns, so it must not be
    // called before that.
    _fring = addGrowth(*getOutcome().fring, [this] {
        // A full bag brings the chest even with no rewards listed, since opening it then leads to
        // the shop.
        if (getOutcome().isBagFull || !getOutcome().rewards.empty()) {
            _fring->removeFromParent();
            dropChest();
        } else {
            finish();
        }
    });
}

// --- What it has found ---

// Falls from the sky, and jumps twice before it lies still.
void AdventureResult::dropChest() {
    const auto thump = [] { return playEffect("fx_effect_94.mp3"); };
    // The fall and both jumps take about 1.5 seconds, so the chest lies still before this time is
    // up and the hint appears.
    constexpr float REST = 2.5f;
    _chest =
        addAt(getStage(), makeRewardChest([this] { openChest(); }, REST), at(0.5f, 1) + Vec2{0, 50}, ANCHOR_CENTER, 21);
    // It starts above the upper edge at half its width and widens while it falls.
    _chest->setScale(0.5f, 1);
    _chest->runAction(action::sequence(
        {action::together(
             {action::ease(Ease::ExponentialIn, action::moveTo(0.5f, getCentre())), action::scaleTo(0.5f, 1, 1)}),
         thump(), action::moveBy(0.18f, {0, 30}), action::delay(0.3f), action::moveBy(0.15f, {0, -30}), thump(),
         action::moveBy(0.13f, {0, 15}), action::delay(0.15f), action::moveBy(0.1f, {0, -15}), thump()}));
    _hint = addStatus(text("openChest"), COLOR_SILVER);
    revealAfter(_hint, REST);
}

void AdventureResult::openChest() {
    // The pointer is emptied along with the removal, so a second call finds no hint to remove.
    if (_hint) std::exchange(_hint, nullptr)->removeFromParent();
    scheduleOnce("rewards", CHEST_GLOW, [this](float) {
        removeRewardChest(_chest);
        if (getOutcome().isBagFull) {
            showMessage(this, text("0367"), [this] { openShop(); });
        } else {
            showRewards(getOutcome().rewards);
        }
    });
}

void AdventureResult::openShop() {
    setThingsVisible(false);
    // The shop's callback may come after this layer has left the screen. The reference keeps the
    // object valid until then, and isRunning tells whether there is still a stage to show the
    // items on.
    const RefPtr<AdventureResult> alive = this;
    // The fring is read without a test: the chest is reached through showGrowth, which stops
    // earlier when there is none.
    const int adventureNo = getOutcome().fring->getAdventureNo();
    openPopup(
        RewardShopLayer::open(RewardSource::Adventure, adventureNo, [alive](const std::vector<RefPtr<Item>>& taken) {
            if (!alive->isRunning()) return;
            alive->setThingsVisible(true);
            alive->showRewards(taken);
        }));
}

void AdventureResult::setThingsVisible(bool isVisible) {
    for (const auto& thing : getStage()->getChildren()) thing->setVisible(isVisible);
}

void AdventureResult::showRewards(const std::vector<RefPtr<Item>>& rewards) {
    float after = 0;
    for (size_t i = 0; i < rewards.size(); ++i) {
        const Item& item = *rewards[i];
        const Vec2 place = at(getRewardPlace(i, rewards.size()), ICON_Y);
        Node* icon = addIcon(item, place, true, false);
        Label* name = Label::create({.text = item.getName(),
                                     .font = FONT_REGULAR,
                                     .size = 7,
                                     .color = item.getGradeColor(),
                                     .box = {icon->getWidth() + 14, 0},
                                     .shadow = SHADOW_SMALL});
        addAt(icon, name, {icon->getWidth() / 2, -2}, ANCHOR_TOP);
        revealAfter(icon, after);
        after += PER_ITEM;
    }
    if (rewards.empty()) addAt(getStage(), makeLabel(text("0912"), 10), getCentre(), ANCHOR_CENTER, 20);
    // Runs when the last icon has had its turn: four rewards appear at 0, 0.1, 0.2 and 0.3 seconds
    // and this follows at 0.4. With no rewards the delay is 0.
    scheduleOnce("finish", after, [this](float) { finish(); });
}

void AdventureResult::finish() {
    addStatus(text("0913"), COLOR_LEAF_GREEN);
    addConfirmButton();
}

}  // namespace game
