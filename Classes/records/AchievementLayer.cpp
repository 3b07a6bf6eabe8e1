/*
 * Shows the achievements of one tab with their progress and rewards, and lets the player claim the
 * finished ones. A list from the server fills `_all`; `showCategory` copies the chosen part into
 * `_shown`, from which the list box makes its rows. A claim puts its number into `_claimedNo`,
 * which blocks further claims and lets that row slide out. After the slide the page asks for the
 * list again, and either the new list or its refusal sets the number back to 0 and frees the
 * controls.
 */
#include "records/AchievementLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "model/Player.h"
#include "network/AchievementRequests.h"
#include "toolkit/GaugeLayer.h"
#include "toolkit/ItemButton.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/TabBar.h"
#include "village/MenuLayer.h"

namespace game {
namespace {

constexpr Rect BOX{{20, 15}, {332, 180}};
constexpr float ROW_HEIGHT = 50;
constexpr Size CATEGORY_BAR{347, 53};
constexpr float CATEGORY_BAR_Y = 226;

constexpr float LEFT = 15;
constexpr float DIVIDER = 0.6f;  // in parts of the row
constexpr float GAP = 5;
constexpr float GAGE_Y = 12;
constexpr Size CLAIM_BUTTON{70, 30};

// Shared by the sliding row, the text that appears behind it and the wait before the next list, so
// that the three stay in step.
constexpr float SLIDE_SECONDS = 1.5f;

// The first category holds all.
constexpr int ALL = 0;
// Both arrays must keep the same order, because the index of the chosen tab is compared with the
// index of the category.
constexpr const char* CATEGORIES[] = {"", "CHARACTER", "ACTIVITIES", "COMMUNITY", "DUNGEON"};
constexpr const char* CATEGORY_NAMES[] = {"0068", "0069", "0070", "0071", "0072"};

// "DUNGEON" gives 4. An unknown name gives ALL, so such an achievement appears under the first
// category only.
int readCategory(const std::string& name) {
    const auto* found = std::ranges::find(CATEGORIES, name);
    return found == std::end(CATEGORIES) ? ALL : static_cast<int>(found - CATEGORIES);
}

}  // namespace

AchievementLayer::Achievement AchievementLayer::Achievement::read(const JsonView& json) {
    return {.no = json["ach_no"].asInt(),
            .type = json["ach_type"].asText(),
            .category = readCategory(json["ach_type2"].asText()),
            .title = json["ach_desc"].asText(),
            .count = json["currentCnt"].asInt(),
            .goal = json["ach_endCnt"].asInt(),
            .isComplete = json["isComplete"].asInt() != 0,
            .isReceived = json["isReceived"].asInt() != 0,
            .timeLeft = json["remainTime"].asText(),
            .rewards = readRecords<Item>(json["rewardList"])};
}

bool AchievementLayer::init(int tab) {
    // Kept before the base class starts, because `ask` and the check of replies read it.
    _tab = tab;
    return ListPage::init();
}

void AchievementLayer::build() {
    makeFrame(text("0022"));
    Node* bar = addAt(getFrame(), NinePatch::create("search_bg.png", CATEGORY_BAR),
                      {getFrame()->getWidth() / 2, CATEGORY_BAR_Y});
    addAt(bar, makeLabel(text("0547"), 9), {10, CATEGORY_BAR.height - 10}, ANCHOR_LEFT);
    std::vector<std::string> names;
    for (const char* name : CATEGORY_NAMES) names.push_back(text(name));
    _categories = TabBar::create({.labels = std::move(names), .onChoose = [this](int) { showCategory(false); }});
    addAt(bar, _categories, {CATEGORY_BAR.width / 2, 17});

    // The box gets the address of `_shown`, so the vector is refilled in place, and a reload has
    // to follow each change.
    _rows = addListBox(getFrame(), BOX, ListBox::Framed, &_shown,
                       {.makeRow = [this](const Achievement& one, RowPlace place) { return makeRow(one, place); },
                        .rowHeight = ROW_HEIGHT});
    setControlsEnabled(false);
}

void AchievementLayer::ask() {
    request::getAchievementList(_tab);
}

// --- Replies ---

void AchievementLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<AchievementLayer> REPLIES[] = {
        {KEY_GET_ACHIEVEMENT_LIST, &AchievementLayer::onList, &AchievementLayer::onListRefused},
        {KEY_GET_ACHIEVEMENT_REWARD, &AchievementLayer::onReward},
    };
    // The player may have turned to another tab meanwhile.
    if (message.mayAnswer("type", _tab)) answer(this, REPLIES, message);
}

void AchievementLayer::onList(const ServerMessage& message) {
    // Must be read before the clearing. The first list starts at the top, a later one keeps the
    // place; after an empty list the next counts as first again.
    const bool isFirst = _all.empty();
    _all.clear();
    for (const JsonView entry : message["achievementList"]) _all.push_back(Achievement::read(entry));
    // Has to be 0 before the rows are made again, or the claimed number would still slide out and
    // the claim buttons stay disabled.
    _claimedNo = 0;
    // Set only now, so that the box doesn't call itself empty before an answer has come.
    _rows->setEmptyText(text("0548"));
    showCategory(!isFirst);
    setControlsEnabled(true);
}

void AchievementLayer::onListRefused(const ServerMessage& message) {
    showRefusal(message);
    // The old list stays. With the claim forgotten, the reload puts the row that slid out back in
    // its place.
    _claimedNo = 0;
    _rows->reloadData(true);
    setControlsEnabled(true);
}

void AchievementLayer::onReward(const ServerMessage& message) {
    for (const JsonView entry : message["itemInfoList"]) {
        const RefPtr<Item> item = Item::create(entry);
        showSpeech(item->getGradeColor(), item->getName(), text("0549"));
    }
    // Asked by a page that has gone.
    if (_claimedNo == 0) ask();
    // Tabs count from 1, the array from 0: tab 3 is at index 2. For a tab outside the range there
    // is no count to lower, and no news to refresh.
    if (_tab < 1 || _tab > ACHIEVEMENT_TAB_COUNT) return;
    int& waiting = player().achievementTabCounts[static_cast<size_t>(_tab - 1)];
    // The count may be 0 already and must not fall below it.
    waiting = std::max(0, waiting - 1);
    if (_tab - 1 == TAB_DAILY) ++player().dailyMissionReceivedCount;
    screens().refreshNews();
}

// --- Categories ---

void AchievementLayer::showCategory(bool keepsPlace) {
    // Filters what is already here; turning to another category asks the server nothing.
    const int category = _categories->getChosen();
    _shown.clear();
    std::ranges::copy_if(_all, std::back_inserter(_shown),
                         [=](const Achievement& one) { return category == ALL || one.category == category; });
    _rows->reloadData(keepsPlace);
}

// The list stands still until the server has told how things are.
void AchievementLayer::setControlsEnabled(bool enabled) {
    _rows->setTouchEnabled(enabled);
    _categories->setTabsEnabled(enabled);
    // The page may also stand outside a menu; then there are no menu tabs to lock.
    if (MenuLayer* menu = MenuLayer::around(this)) menu->setTabsEnabled(enabled);
}

// --- Rewards ---

void AchievementLayer::claim(const Achievement& achievement) {
    if (_claimedNo > 0) return;
    // Set before the reload below, since `makeRow` finds the leaving row by it. As 0 means no
    // claim, this relies on achievement numbers above 0.
    _claimedNo = achievement.no;
    request::getAchievementReward(achievement.no, achievement.type);
    setControlsEnabled(false);
    _rows->reloadData(true);
    // Asking at once could replace the rows in the middle of the slide. While the claim stands,
    // `onReward` leaves the asking to this timer.
    scheduleOnce("next list", SLIDE_SECONDS, [this](float) { ask(); });
}

Node* AchievementLayer::slideOut(Node* row) const {
    // An empty node of the same size takes the row's place in the list, so the row can move inside
    // it while the others stay put. The waiting text shows once the row has gone.
    Node* place = Node::create();
    place->setContentSize(row->getContentSize());
    Label* waiting = addAt(place, makeLabel(text("0073"), 9.5f), centreOf(place));
    waiting->setVisible(false);
    waiting->runAction(action::sequence({action::delay(SLIDE_SECONDS), action::show()}));
    addAt(place, row, centreOf(place));
    // Positions are those of the row's centre, so half its width is added: with a frame of 370 and
    // a row of 330 it ends at 535, its left edge at 370.
    const Vec2 away{getFrame()->getWidth() + row->getWidth() / 2, row->getPositionY()};
    row->runAction(action::ease(Ease::ElasticInOut, action::moveTo(SLIDE_SECONDS, away), 1));
    return place;
}

// --- Rows ---

Node* AchievementLayer::makeRow(const Achievement& achievement, RowPlace place) {
    NinePatch* row = makeListRow(place);
    const bool isLeaving = achievement.no == _claimedNo;
    // A claimed row looks received at once, before the server has confirmed it.
    const bool isReceived = achievement.isReceived || isLeaving;
    const float divider = row->getWidth() * DIVIDER;
    addSeparator(row, divider);

    // In a row 330 wide the divider is at 198 and the gauge is 198 + 2 - 30 = 170 wide. A received
    // one is drawn full, whatever count the server sent.
    GaugeLayer* gage = GaugeLayer::create({.size = {divider + 2 - 2 * LEFT, 10},
                                           .color = isReceived ? GAUGE_GREY : GAUGE_BLUE,
                                           .number = NUMBER_CENTER,
                                           .value = isReceived ? achievement.goal : achievement.count,
                                           .maximum = achievement.goal});
    addAt(row, gage, {LEFT, GAGE_Y}, ANCHOR_BOTTOM_LEFT);
    Label* title = makeParagraph(achievement.title, 8.5f, COLOR_CHARCOAL, gage->getWidth() + 11);
    // Halfway between the gauge's top and the row's: (50 + 12 + 10) / 2 = 36.
    addAt(row, title, {LEFT, (row->getHeight() + GAGE_Y + gage->getHeight()) / 2}, ANCHOR_LEFT);

    if (isReceived) {
        addAt(row, makeLabel(text("0074"), 10), {(divider + row->getWidth()) / 2, row->getHeight() / 2});
    } else {
        addRewards(row, achievement, divider + GAP);
    }
    return isLeaving ? slideOut(row) : row;
}

// The first case that fits decides: a finished achievement gets the claim button, a single reward
// its name, several rewards the time left if there is one, and otherwise the pictures stand alone.
// So a single reward shows no time.
void AchievementLayer::addRewards(Node* row, const Achievement& achievement, float left) {
    const float middle = row->getHeight() / 2;
    const auto& rewards = achievement.rewards;
    std::vector<Node*> pictures;
    for (const auto& item : rewards) pictures.push_back(makeItemButton(item));
    Node* line = addAt(row, sideBySide(pictures, GAP), {left, middle}, ANCHOR_LEFT, 1);
    // With a row of 330 and `left` at 203 this is 122; beside the claim button 122 - 70 - 5 = 47
    // remain for the pictures.
    const float room = row->getWidth() - left - GAP;
    const bool isOne = rewards.size() == 1;

    if (achievement.isComplete) {
        fitWidth(line, room - CLAIM_BUTTON.width - GAP);
        // The click holds a copy of the achievement, because `_shown` may be refilled while the
        // button exists.
        RVKControlButton* button = makeButton({.picture = "button3s.png",
                                               .size = CLAIM_BUTTON,
                                               .text = text(isOne ? "0075" : "0076"),
                                               .fontSize = 10,
                                               .onClick = [this, achievement] { claim(achievement); }});
        button->setPicture(ControlState::Disabled, "button1s.png");
        // The rows are made anew after a claim, so this disables the buttons of all the others
        // too.
        button->setEnabled(_claimedNo == 0);
        addAt(row, button, {row->getWidth() - GAP, middle}, ANCHOR_RIGHT);
    } else if (isOne) {
        // The colours of grades are hard to read on a light row.
        const float iconWidth = line->getWidth();
        // The box begins behind the middle of the picture and ends GAP before the row's edge.
        addAt(row, NinePatch::create("box_building.png", {room - iconWidth / 2, iconWidth}),
              {row->getWidth() - GAP, middle}, ANCHOR_RIGHT);
        // With a picture 40 wide the name gets 122 - 40 - 10 = 72, which leaves GAP on both sides.
        addAt(row, makeParagraph(rewards[0]->getName(), 9, rewards[0]->getGradeColor(), room - iconWidth - 2 * GAP),
              {left + iconWidth + GAP, middle}, ANCHOR_LEFT);
    } else if (!achievement.timeLeft.empty()) {
        Sprite* badge = Sprite::create("icon_event2.png");
        addAt(badge, makeParagraph(achievement.timeLeft, 7.5f, WHITE, 30), centreOf(badge));
        // The pictures are fitted first, because the badge is placed at their right edge as it is
        // then.
        fitWidth(line, room - badge->getWidth() - GAP);
        addAt(row, badge, {line->getBoundingBox().maxX() + GAP, middle}, ANCHOR_LEFT);
    } else {
        fitWidth(line, room);
    }
}

}  // namespace game
