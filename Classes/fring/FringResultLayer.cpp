/*
 * Picks the result screen that fits a deed and gives all of them common ground. init() hands the
 * asker and the close callback on to OutcomeScreen and keeps the other options. showOutcome()
 * stores the server's answer before it calls takeAnswer(), and addGrowth() reads its numbers from
 * that stored answer.
 */
#include "fring/FringResultLayer.h"

#include <algorithm>
#include <utility>

#include "engine/render/RenderTexture.h"
#include "engine/render/Sprite.h"
#include "fring/AdventureResult.h"
#include "fring/FringGrowth.h"
#include "fring/FringIcon.h"
#include "fring/MealResult.h"
#include "fring/SummonResult.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float GROWTH_ROOM = 76;

}  // namespace

FringResultLayer* FringResultLayer::create(const FringResultOptions& options) {
    switch (options.deed) {
        case FringDeed::Summon:
            return make<SummonResult>(options);
        case FringDeed::Feed:
            return make<MealResult>(options);
        default:
            return make<AdventureResult>(options);
    }
}

bool FringResultLayer::init(FringResultOptions options) {
    _options = std::move(options);
    // The exchange leaves `_options.asker` null, so the options kept here don't hold on to the
    // asker.
    return OutcomeScreen::init(std::exchange(_options.asker, nullptr), std::move(_options.onClose));
}

void FringResultLayer::showOutcome(FringOutcome outcome) {
    _outcome = std::move(outcome);
    takeAnswer();
}

// Takes the higher of the icon's place and 76 above the status line, so growth keeps its room
// where the two lie close together.
Vec2 FringResultLayer::getCentre() const {
    const Vec2 centre = at(0.5f, ICON_Y);
    return {centre.x, std::max(centre.y, at(0, STATUS_Y).y + GROWTH_ROOM)};
}

Node* FringResultLayer::addFring(const Fring& fring, Vec2 place) {
    return addAt(getStage(), flatten(makeFringIcon(fring)), place, ANCHOR_CENTER, 20);
}

Node* FringResultLayer::addGrowth(const Fring& before, std::function<void()> onDone) {
    FringGrowth* growth = FringGrowth::create(before, _outcome.exp, _outcome.isLevelUp, std::move(onDone));
    return addAt(getStage(), growth, getCentre(), ANCHOR_CENTER, 21);
}

}  // namespace game
