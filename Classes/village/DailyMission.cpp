/*
 * Keeps a small panel in the corner with the day's mission count for as long as rewards are left
 * to receive. refresh() decides: it removes the panel once all rewards are in, or else makes sure
 * through slideIn() that there is one and writes the counts.
 */
#include "village/DailyMission.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "lib/TextFormat.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/Shade.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr float MARGIN = 10;
constexpr float ICON_SCALE = 0.6f;
constexpr float DELAY = 2.5f;
constexpr float SLIDE_SECONDS = 0.5f;
constexpr float TINT_SECONDS = 0.5f;

}  // namespace

bool DailyMission::init(VillageScene* village) {
    _village = village;
    return Node::init();
}

void DailyMission::refresh() {
    const int all = gameData().getGameConfig().maxDailyMissionCount;
    // The received rewards decide, not the finished missions, so a finished day still shows until
    // its last reward is taken.
    if (player().dailyMissionReceivedCount >= all) {
        if (_panel) _panel->removeFromParent();
        // Cleared so that a later refresh can slide in a new panel. _words goes with the panel and
        // is only used while there is one.
        _panel = nullptr;
        return;
    }
    if (!_panel) slideIn();
    _words->setText(formatText(text("0837"), player().dailyMissionCount, all));
}

void DailyMission::slideIn() {
    // The zeros merely give the label a text, since the panel's size is measured from it below;
    // refresh() writes the real counts right afterwards.
    _words = makeLabel(formatText(text("0837"), 0, 0), 9, COLOR_GRADE_BASIC);
    _words->runAction(action::repeatForever(
        action::sequence({action::tintTo(TINT_SECONDS, COLOR_YELLOW), action::tintTo(TINT_SECONDS, COLOR_BEIGE)})));
    Sprite* icon = Sprite::create("icon_7_1_on.png");
    icon->setScale(ICON_SCALE);
    Node* line = sideBySide({icon, _words}, 1);

    const Size size{_words->getWidth() + 30, _words->getHeight() + 8};
    auto* panel = makeButton({.size = size, .onClick = [this] { _village->goToStructure(STRUCTURE_ACHIEVEMENT); }});
    addAt(panel, makeShade(size), centreOf(panel));
    addAt(panel, line, centreOf(panel));
    // Starts wholly left of the node: a panel 120 wide stands at -130, waits 2.5 seconds and then
    // slides to 10.
    _panel = addAt(this, panel, {-size.width - MARGIN, MARGIN}, ANCHOR_BOTTOM_LEFT);
    panel->runAction(action::sequence({action::delay(DELAY), action::moveTo(SLIDE_SECONDS, {MARGIN, MARGIN})}));
}

}  // namespace game
