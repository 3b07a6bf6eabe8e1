/*
 * Assembles the fixed display over the village: wallet, character, quest, daily mission, buttons
 * and clock. init() creates these parts and keeps pointers to them, so it must run before the
 * other methods. refresh() passes the call on to the parts that follow the player's state, while
 * the wallet is refreshed separately and the clock reports through the callback it was given.
 */
#include "village/VillageHud.h"

#include <utility>

#include "constants/Colours.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Shade.h"
#include "toolkit/WalletBox.h"
#include "village/CharacterBox.h"
#include "village/DailyMission.h"
#include "village/QuestLine.h"
#include "village/VillageButtons.h"

namespace game {
namespace {

// From the right and the upper edge.
constexpr Vec2 GOLD_PLACE{-196, -15};
constexpr Vec2 DIAMOND_PLACE{-96, -15};
constexpr float WALLET_WIDTH = 88;
// From the left and the upper edge.
constexpr Vec2 QUEST_PLACE{151, -19};
constexpr float QUEST_GAP = 5;
constexpr Vec2 CLOCK_PLACE{2, 0};

}  // namespace

bool VillageHud::init(VillageScene* village, VillageClock::OnTick onTick) {
    const Director* director = Director::getInstance();
    setContentSize(director->getVisibleSize());
    setPosition(director->getVisibleOrigin());
    addWallet();
    const float top = getHeight();
    // The quest line gets what is free up to the gold box. On a width of 480 that box begins at
    // 480 - 196 - 44 = 240, which leaves 240 - 151 - 5 = 84.
    const float questWidth = getWidth() + GOLD_PLACE.x - WALLET_WIDTH / 2 - QUEST_PLACE.x - QUEST_GAP;
    _character =
        addAt(this, CharacterBox::create(village), {0, top - CharacterBox::SIZE.height}, ANCHOR_BOTTOM_LEFT, 1);
    _quest = addAt(this, QuestLine::create(questWidth), Vec2{0, top} + QUEST_PLACE, ANCHOR_BOTTOM_LEFT);
    _dailyMission = addAt(this, DailyMission::create(village), {}, ANCHOR_BOTTOM_LEFT);
    _buttons = addAt(this, VillageButtons::create(), {}, ANCHOR_BOTTOM_LEFT);
    _clock = addAt(this, VillageClock::create(std::move(onTick)), CLOCK_PLACE, ANCHOR_BOTTOM_LEFT);
    return Node::init();
}

void VillageHud::addWallet() {
    const Vec2 corner{getWidth(), getHeight()};
    for (const auto& [currency, place] :
         {std::pair{Currency::Gold, GOLD_PLACE}, std::pair{Currency::Diamond, DIAMOND_PLACE}})
        _wallet.push_back(addAt(this, WalletBox::create(currency), corner + place, ANCHOR_CENTER));
}

void VillageHud::refreshWallet() {
    for (WalletBox* box : _wallet) box->refresh();
}

void VillageHud::refresh() {
    _character->refresh();
    _quest->refresh();
    _dailyMission->refresh();
    _buttons->refresh();
}

void VillageHud::showPurchaseEvent(const std::string& words) {
    // Only one plate is shown at a time; a new one replaces the last.
    if (_purchaseEvent) _purchaseEvent->removeFromParent();
    Label* label = makeLabel(words, 8.5f, COLOR_GRADE_5);
    NinePatch* plate = makeShade({label->getWidth() + 10, label->getHeight() + 2});
    addAt(plate, label, centreOf(plate));
    // The right edge lines up with that of the diamond box, 96 - 44 = 52 from the screen's edge.
    const Vec2 place = Vec2{getWidth(), getHeight()} + DIAMOND_PLACE + Vec2{WALLET_WIDTH / 2, -12};
    _purchaseEvent = addAt(this, plate, place, ANCHOR_TOP_RIGHT);
    // It may lie over the names of buildings.
    plate->setOpacity(210);
    // Without width the plate is invisible during the delay, then unrolls to the left from its
    // anchored right edge.
    plate->setScale(0, 1);
    plate->runAction(action::sequence({action::delay(0.8f), action::ease(Ease::ElasticOut, action::scaleTo(0.5f, 1))}));
}

void VillageHud::setDailyMissionVisible(bool visible) {
    _dailyMission->setVisible(visible);
}

}  // namespace game
