/*
 * Lays out the buttons along the village's edges from a table that holds the place, picture,
 * caption, action and conditions of each. init() makes a button for each row, even for those that
 * are not to be seen yet. refresh() then asks the rows' functions again and changes only
 * visibility and count, so it can be called at any time after init() without a new layout.
 */
#include "village/VillageButtons.h"

#include <algorithm>

#include "core/Store.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lobby/PartyRoad.h"
#include "market/DealOfDevilLayer.h"
#include "market/EventShopLayer.h"
#include "market/FreeDiamondLayer.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "social/FavBlackLayer.h"
#include "social/InquiryLayer.h"
#include "toolkit/CountBubble.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "village/HotTimeLayer.h"
#include "village/SystemLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// FIRST to FIFTH must stay in sequence, since add() works out the place in the column from the
// distance to FIRST.
enum Place { UPPER_CORNER, FIRST, SECOND, THIRD, FOURTH, FIFTH, BESIDE_CORNER, LOWER_CORNER };

// The column along the right edge, between the settings and the chat.
constexpr float STEP = 43;
constexpr Size BUTTON{36, 36};
constexpr float LARGEST_PICTURE = 1.05f;
constexpr float COLUMN_TOP = 34;
constexpr float COLUMN_HEIGHT = 5 * STEP;
constexpr float COLUMN_MARGIN = 26;

constexpr float DELAY = 1;
constexpr float SLIDE_SECONDS = 0.5f;
constexpr float SLIDE = 60;

void openOver(Node* popup) {
    // Without a village scene nothing is opened.
    if (VillageScene* village = VillageScene::find()) village->open(popup);
}

bool always() {
    return true;
}
bool hasHotTimes() {
    return !gameData().getHotTimes().empty();
}
bool hasEventShop() {
    return player().hasEventShop;
}
// The store decides whether it may be offered.
bool hasFreeDiamonds() {
    return store().offersFreeDiamonds && FreeDiamondLayer::hasOffers();
}
bool isInvited() {
    return !player().getInvitations().empty();
}

int nothing() {
    return 0;
}
int countDeals() {
    // However many deals are complete, the result is the same mark and not their number.
    return player().devilCompleteCount > 0 ? CountBubble::ATTENTION : 0;
}

}  // namespace

struct VillageButtons::Row {
    Place place;
    const char* picture;
    const char* caption;  // a text's key; none in the corners
    void (*open)();
    // Real functions as defaults let refresh() call both pointers without checking for null. A row
    // that sets countNews must name isShown as well, as the one for FIFTH does.
    bool (*isShown)() = always;
    int (*countNews)() = nothing;
};

// The lambdas capture nothing, so they fit into plain function pointers, and each popup is created
// only when its button is touched.
const VillageButtons::Row VillageButtons::ROWS[] = {
    {UPPER_CORNER, "btn_system.png", nullptr, [] { openOver(SystemLayer::create()); }},
    {FIRST, "star2.png", "0751", [] { openOver(FavBlackLayer::create({})); }},
    {SECOND, "icon_hero.png", "0716", [] { openOver(InquiryLayer::create()); }},
    {THIRD, "icon_hottime.png", "0788", [] { openOver(HotTimeLayer::create()); }, hasHotTimes},
    {FOURTH, "icon_eventshop.png", "0852", [] { openOver(EventShopLayer::create()); }, hasEventShop},
    {FIFTH, "icon_deal.png", "0952", [] { openOver(DealOfDevilLayer::create()); }, always, countDeals},
    {BESIDE_CORNER, "diamond.png", "0777", [] { openOver(FreeDiamondLayer::create()); }, hasFreeDiamonds},
    {LOWER_CORNER, "btn_open.png", nullptr, openInvitations, isInvited},
};

bool VillageButtons::init() {
    // The size has to be set first, because add() measures places from the right and upper edges.
    setContentSize(Director::getInstance()->getVisibleSize());
    for (const Row& row : ROWS) add(row);
    refresh();
    return Node::init();
}

void VillageButtons::add(const Row& row) {
    Sprite* picture = Sprite::create(row.picture);
    const Size size = row.caption ? BUTTON : picture->getContentSize();
    RVKControlButton* button = makeButton({.size = size, .onClick = row.open});
    // A picture 72 high is halved to fit a button of 36, and a small one grows by a twentieth at
    // most. Without a caption the button has the picture's own size, so the scale is 1.
    picture->setScale(std::min(LARGEST_PICTURE, size.height / picture->getHeight()));
    addAt(button, picture, centreOf(button));
    CountBubble* news = addAt(button, CountBubble::create(), {3, size.height - 8}, ANCHOR_CENTER, 2);
    news->setScale(0.7f);
    // The entry may point to the row because ROWS is static and outlives the buttons.
    _entries.push_back({&row, button, news});

    // On a low screen the column is drawn smaller, and what stands below it makes room.
    const float room = getHeight() - COLUMN_TOP - COLUMN_MARGIN;
    // From a height of 275 upwards the column has its full 215. At 232 only 172 are left, which
    // gives a scale of 0.8.
    const float scale = std::min(1.0f, room / COLUMN_HEIGHT);
    const bool isLow = scale < 1;
    if (row.place == UPPER_CORNER) {
        addAt(this, button, {getWidth() - 20, getHeight() - 20});
    } else if (row.place == LOWER_CORNER) {
        addAt(this, button, isLow ? Vec2{getWidth() - 64, 19} : Vec2{getWidth() - 20.25f, 38.25f});
    } else if (row.place == BESIDE_CORNER) {
        addToColumn(button, row.caption, {getWidth() - (isLow ? 107 : 67), 32});
    } else {
        // This is the distance from the column's top to the button's centre: 21.5 for FIRST, 107.5
        // for THIRD, both before scaling.
        const float below = STEP * (static_cast<float>(row.place - FIRST) + 0.5f);
        button->setScale(scale);
        addToColumn(button, row.caption, {getWidth() - 20 - 3 * (1 - scale), getHeight() - COLUMN_TOP - below * scale});
    }
}

// The column comes in once the player has looked around.
void VillageButtons::addToColumn(RVKControlButton* button, const char* caption, Vec2 place) {
    Label* label = makeLabel(text(caption), 6);
    NinePatch* plate = NinePatch::create("box_building.png", {label->getWidth() + 7, 10});
    addAt(plate, label, centreOf(plate));
    addAt(button, plate, {button->getWidth() / 2, 0}, ANCHOR_CENTER, 1);
    // The place passed in is where the slide ends. A column button centred 20 inside the right
    // edge starts 40 outside it, out of sight. The caption must be a text's key, so the two corner
    // buttons without one are added directly.
    addAt(this, button, place + Vec2{SLIDE, 0});
    button->runAction(
        action::sequence({action::delay(DELAY), action::ease(Ease::SineOut, action::moveTo(SLIDE_SECONDS, place))}));
}

void VillageButtons::refresh() {
    for (const auto& [row, button, news] : _entries) {
        // Hidden buttons keep their place and go on with their slide, so one that appears later
        // already stands where it belongs.
        button->setVisible(row->isShown());
        news->setCount(row->countNews());
    }
}

}  // namespace game
