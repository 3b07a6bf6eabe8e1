/*
 * Shows the items that an upgrade or a dismantling has produced, carrying each from the shrunken
 * cloud to its place in a row. The number of items decides the places, and the kind of upgrade
 * decides the colour and the closing words. A jackpot adds a line of words that runs on its own
 * timers beside the rest.
 */
#include "inventory/ProductsResult.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/text/Label.h"
#include "inventory/ItemRow.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Reveal.h"

namespace game {
namespace {

// Where up to four products stand, in parts of the width.
constexpr ItemRowPlaces PLACES{{{0.5f}, {0.4f, 0.6f}, {0.25f, 0.5f, 0.75f}, {0.2f, 0.4f, 0.6f, 0.8f}}};

}  // namespace

void ProductsResult::playOutcome() {
    playTune("fx_resolve 1.mp3");
    addBanner(Banner::Complete);
    if (getOutcome().isJackpot) addJackpot();
    const Vec2 origin = shrinkCloud(1);
    const auto& items = getOutcome().items;
    for (size_t i = 0; i < items.size(); ++i)
        addProduct(*items[i], origin, at(getItemPlace(PLACES, i, items.size()), ICON_Y));
    addStatus(text(getOptions().upgrade == Upgrade::Dismantle ? "0315" : "0316"), COLOR_LEAF_GREEN);
    addConfirmButton(1);
}

void ProductsResult::addProduct(const Item& item, Vec2 origin, Vec2 place) {
    const bool isDismantled = getOptions().upgrade == Upgrade::Dismantle;
    carryIn(origin, place, isDismantled ? COLOR_GREEN : COLOR_YELLOW,
            {addIcon(item, place, true, false), addName(item, place)});
}

// The words fly in one after another and shimmer.
void ProductsResult::addJackpot() {
    constexpr float GAP = 6;
    std::vector<Label*> words;
    // Starts one gap below zero because each word adds a gap: four words of 30 give -6 + 4 × 36 =
    // 138, which is 120 and three gaps.
    float width = -GAP;
    for (const char* key : {"0311", "0312", "0313", "0314"}) {
        words.push_back(makeLabel(text(key), 15, COLOR_YELLOW, SHADOW_MEDIUM, FONT_BOLD));
        width += words.back()->getWidth() + GAP;
    }
    Vec2 place = at(0.5f, 0.7f) + Vec2{-width / 2, 3};
    float after = 0.5f;
    for (Label* word : words) {
        // Words are placed by their middle, so half the width is added before and the other half,
        // with the gap, after.
        place.x += word->getWidth() / 2;
        // Every word starts from this same point and moves to its own place in the row.
        addAt(getStage(), word, at(0.5f, 0.75f), ANCHOR_CENTER, 25);
        word->setOpacity(0);
        word->setScale(0.5f);
        std::vector<Action*> steps{
            action::delay(after), playEffect("fx_button02.mp3"),
            action::together({action::fadeIn(0.5f), swingTo(0.5f, 1), action::moveTo(0.25f, place)})};
        for (const Color3B color : {COLOR_GRADE_BASIC, COLOR_INDIGO, COLOR_GRADE_BASIC, COLOR_INDIGO, COLOR_YELLOW})
            steps.push_back(action::tintTo(0.5f, color));
        word->runAction(action::sequence(steps));
        place.x += word->getWidth() / 2 + GAP;
        // The words start at 0.5, 1, 1.5 and 2 seconds, so each sets off as the one before has
        // arrived and begins to change colour.
        after += 0.5f;
    }
}

}  // namespace game
