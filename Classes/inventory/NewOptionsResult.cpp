/*
 * Plays the redrawing of an item's options: the old ones slide in and grow pale, the new ones fade
 * in beside them, and another try is offered last. The outcome's first item holds the old options
 * and its second the new ones. The cloud, the options and the offer are not chained but run on
 * separate timers that start together in playOutcome, so their times have to be changed together.
 * A retry plays a shorter form, in which the item is there from the start.
 */
#include "inventory/NewOptionsResult.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "inventory/ItemDetails.h"
#include "model/Player.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/OutcomeScreen.h"
#include "toolkit/Price.h"

namespace game {
namespace {

constexpr Size BUTTON{69, 27};
// Comes to 10 + 34.5 = 44.5, so the inner edge of the retry button lies 10 from the middle of the
// stage.
constexpr float BUTTON_SHIFT = 10 + BUTTON.width / 2;
constexpr float OPTION_WIDTH = 90;
constexpr float OPTION_SCALE = 1.35f;
// The left edges of the options.
constexpr float BEFORE_X = 0.38f;
constexpr float AFTER_X = 0.69f;
constexpr Color3B MAGENTA{255, 0, 255};

Node* listOptions(const Item& item) {
    std::vector<Node*> rows;
    // Options for which makeItemOption gives no row are left out, so the list may be shorter than
    // the item's own.
    for (size_t i = 0; i < item.getOptionList().size(); ++i)
        if (Node* row = makeItemOption(item, i, OPTION_WIDTH)) rows.push_back(row);
    Node* list = oneBelowAnother(rows, 2);
    list->setScale(OPTION_SCALE);
    return list;
}

// Neither colour nor opacity passes to what hangs on a node.
template <class Function>
void forAll(Node* node, const Function& function) {
    function(node);
    for (const auto& child : node->getChildren()) forAll(child, function);
}

}  // namespace

// When the options before appear and grow pale, when the new ones do, and when another try is offered.
struct NewOptionsResult::Pace {
    // The delays before, pale, after and offer all count from the call of showOptions; slide and
    // fade are lengths.
    float before;
    float slide;
    float pale;
    float after;
    float fade;
    float offer;
};

void NewOptionsResult::playOutcome() {
    // Each step ends before or as the next begins. In the first showing the old options slide from
    // 3.1 to 4.1 and grow pale at 5, and the new ones fade in from 5.5 to 6.5, when the offer
    // comes.
    static constexpr Pace FIRST{3.1f, 1, 5, 5.5f, 1, 6.5f};
    static constexpr Pace AGAIN{0.45f, 0.5f, 0.95f, 1, 0.5f, 1.5f};
    const auto& items = getOutcome().items;
    // Both items are needed for a comparison; with fewer, the player gets just the button to
    // leave.
    if (items.size() < 2) {
        addConfirmButton();
        return;
    }
    const bool isRetry = getOptions().upgrade == Upgrade::OptionRetry;
    playTune("fx_resolve 2.mp3");
    addBanner(Banner::Complete);
    carryCloud(isRetry, shrinkCloud(isRetry ? 0.5f : 1));

    const Vec2 place = at(0.25f, ICON_Y);
    Node* name = addName(*items[0], place);
    fitWidth(name, at(0.2f, 0).x);
    for (Node* node : {addIcon(*items[0], place, false, true), name}) {
        // On a retry the icon and name are visible at once. Otherwise they appear between 1 and
        // 3.5 seconds, while the cloud is at their place or leaving it.
        if (isRetry) continue;
        node->setOpacity(0);
        node->runAction(action::sequence({action::delay(1), action::fadeIn(2.5f)}));
    }
    addStatus(text("0316"), COLOR_LEAF_GREEN);
    showOptions(isRetry ? AGAIN : FIRST);
    addConfirmButton(0, BUTTON_SHIFT);
    addRetryButton();
}

void NewOptionsResult::carryCloud(bool isRetry, Vec2 origin) {
    const Vec2 place = at(0.25f, ICON_Y);
    Node* cloud = addCloud(isRetry ? place : origin, MAGENTA);
    cloud->setScale(0.4f);
    if (isRetry) {
        // Ends 100 beyond the right edge, so the cloud is out of sight before it is removed at 1.5
        // seconds.
        const Vec2 away{at(1, 0).x + 100, place.y};
        cloud->runAction(action::sequence(
            {action::together({action::moveTo(1.5f, away), action::scaleTo(0.5f, 0.6f)}), action::removeSelf()}));
        return;
    }
    // The steps add up to 0.6 + 1 + 0.6 + 2 + 0.3 + 0.3 + 0.3 + 0.4 = 5.5 seconds, since the two
    // joined actions take as long as the longer one. That is just when FIRST lets the new options
    // fade in where the cloud vanishes.
    cloud->runAction(action::sequence(
        {action::moveTo(0.6f, place), action::delay(1), action::scaleTo(0.6f, 0.1f),
         action::together({action::moveTo(2, at(AFTER_X, ICON_Y)), action::scaleTo(1, 0.4f)}), action::delay(0.3f),
         action::scaleTo(0.3f, 0.2f), action::scaleTo(0.3f, 0.8f), action::scaleTo(0.4f, 0.1f), action::removeSelf()}));
}

void NewOptionsResult::showOptions(const Pace& pace) {
    constexpr float SLIDE = 25;
    const auto& items = getOutcome().items;
    // Starts 25 to the left of its place, which the slide then makes up for.
    Node* before = addAt(getStage(), listOptions(*items[0]), at(BEFORE_X, ICON_Y) - Vec2{SLIDE, 0}, ANCHOR_LEFT, 20);
    before->setVisible(false);
    before->runAction(
        action::sequence({action::delay(pace.before), action::show(), action::moveBy(pace.slide, {SLIDE, 0})}));
    // Only the options that the item's level has opened keep their colour.
    forAll(before, [&pace](Node* node) {
        // The colour is compared now, while the list is being built, and not when the tint begins.
        if (!dynamic_cast<Label*>(node) || node->getColor() == COLOR_ICE_BLUE) return;
        node->runAction(action::sequence({action::delay(pace.pale), action::tintTo(0.1f, COLOR_SILVER)}));
    });
    Node* after = addAt(getStage(), listOptions(*items[1]), at(AFTER_X, ICON_Y), ANCHOR_LEFT, 20);
    forAll(after, [&pace](Node* node) {
        node->setOpacity(0);
        node->runAction(action::sequence({action::delay(pace.after), action::fadeIn(pace.fade)}));
    });
    // offerRetry uses _retry, which is still unset here; playOutcome has to call addRetryButton
    // before this timer fires.
    scheduleOnce("offer", pace.offer, [this](float) { offerRetry(); });
}

// --- Another try ---

void NewOptionsResult::addRetryButton() {
    RVKControlButton* retry =
        makeButton({.picture = "button3.png", .size = BUTTON, .onClick = [this] { leaveFor(getOptions().onRetry); }});
    retry->setPicture(ControlState::Disabled, "button1.png");
    addCaptionRow(retry, {makePriceTag(Currency::Diamond, getOutcome().retryPrice)}, 0);
    // Stays disabled while the options are still being shown; offerRetry decides whether it opens.
    retry->setEnabled(false);
    _retry = addAt(getStage(), retry, at(0.5f, 0.1f) - Vec2{BUTTON_SHIFT, 0}, ANCHOR_BOTTOM, 20);
}

void NewOptionsResult::offerRetry() {
    constexpr float RAY_REACH = 45;
    const Vec2 light = at(AFTER_X, ICON_Y) + Vec2{OPTION_WIDTH * OPTION_SCALE / 2 - 30, 0};
    // Owning exactly the price is enough. With less the button stays disabled, though the lights
    // and words still appear.
    _retry->setEnabled(getOutcome().retryPrice <= player().getDiamond());
    addLights("bg_light2_2.png", light, 75);
    startRays("bg_light3_2.png", light, RAY_REACH, 0.4f);

    std::vector<Node*> words;
    for (const char* key : {"0319", "0320", "0321", "0322", "0323"})
        words.push_back(makeLabel(text(key), 13, WHITE, SHADOW_LARGE, FONT_BOLD));
    Node* line = sideBySide(words, 4);
    Node* discount = makeLabel(text("0642", getOutcome().discount), 10, COLOR_CORAL, SHADOW_MEDIUM);
    // Added after the line was laid out, so the discount is no part of the line but still takes
    // its turn as the sixth word, starting at 1 + 5 × 0.2 = 2 seconds.
    words.push_back(discount);
    float after = 1;
    for (Node* word : words) {
        word->setOpacity(0);
        word->runAction(action::sequence(
            {action::delay(after), action::fadeIn(0.2f), action::scaleTo(0.2f, 1.2f), action::scaleTo(0.2f, 1)}));
        after += 0.2f;
    }
    // The line ends 5 before the button's left edge and may reach to within 5 + 5 = 10 of the
    // stage's left edge.
    const float right = _retry->getPositionX() - BUTTON.width / 2 - 5;
    fitWidth(line, right - 10);
    // fitWidth may have shrunk the line, so its scale is needed to centre the discount below what
    // is really seen.
    const float width = line->getWidth() * line->getScale();
    addAt(getStage(), line, {right, _retry->getPositionY() + BUTTON.height / 2}, ANCHOR_BOTTOM_RIGHT, 20);
    addAt(getStage(), discount, {right - width / 2, _retry->getPositionY() + BUTTON.height / 2 - 3}, ANCHOR_TOP, 20);
}

}  // namespace game
