/*
 * Shows what a ranking pays, by place. The stored reward table maps a place to reward numbers: the
 * keys are gold, silver, bronze, or the last place of a bracket. ask() sends the numbers, and the
 * reply describes the items behind them. onRewards() joins the two, then fills three medal boxes
 * and up to two lines for lower places. A popup is filled once and closes if its request is
 * refused.
 */
#include "records/RewardDetailPopup.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "inventory/ItemInfoPopup.h"
#include "network/HonorRequests.h"
#include "network/NetworkManager.h"
#include "toolkit/ItemButton.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size PANEL{300, 220};
constexpr float MARGIN = 12;
constexpr float GAP = 6;

// One box of the panel: `key` finds its numbers in the reward table, and `place` is measured from
// the panel's lower left corner.
struct Medal {
    const char* key;
    const char* title;
    const char* star;
    float titleSize;
    Color3B color;
    Rect place;
};
// (300 - 24 - 6) / 2 = 135, so that silver and bronze with the gap between them are as wide as
// gold.
constexpr float HALF = (PANEL.width - 2 * MARGIN - GAP) / 2;
constexpr Medal MEDALS[] = {
    {"gold", "1st PLACE", "icon_star1.png", 12, COLOR_GOLD, {{MARGIN, 133}, {PANEL.width - 2 * MARGIN, 66}}},
    {"silver", "2nd PLACE", "icon_star2.png", 10, COLOR_PALE_SILVER, {{MARGIN, 61}, {HALF, 66}}},
    {"bronze", "3-5th PLACE", "icon_star3.png", 10, COLOR_BEIGE, {{MARGIN + HALF + GAP, 61}, {HALF, 66}}},
};
constexpr float TITLE_ROOM = 20;
// Bronze reaches down to this place, so the brackets begin at 6.
constexpr int LAST_MEDAL_PLACE = 5;
constexpr size_t SHOWN_ITEMS = 2;
constexpr size_t SHOWN_BRACKETS = 2;

constexpr float BRACKET_TOP = 48;
constexpr float BRACKET_STEP = 19;
constexpr float BRACKET_TITLE = 52;
constexpr Color3B BRACKET_COLORS[] = {COLOR_SILVER, COLOR_KHAKI};

}  // namespace

bool RewardDetailPopup::init(const JsonDocument& reward) {
    // Stored before the base is set up, so that the table is there when ask() collects its
    // numbers.
    _reward = reward;
    return Popup::init();
}

void RewardDetailPopup::build() {
    makePanel({.size = PANEL, .picture = "rewards_bg.png"});
}

void RewardDetailPopup::ask() {
    // A filled popup has no use for another answer.
    if (_isFilled) return;
    ValueList numbers;
    // The numbers of all places go out in one flat list; findItems() later sorts the answers back
    // to their places.
    for (const JsonView rewards : _reward)
        for (const JsonView number : rewards) numbers.emplace_back(number.asInt());
    request::getRewardInfo(std::move(numbers));
}

void RewardDetailPopup::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<RewardDetailPopup> REPLIES[] = {
        {KEY_GET_REWARD_INFO, &RewardDetailPopup::onRewards, &RewardDetailPopup::onRefused},
    };
    // One that was closed before may have asked for its own.
    if (!NetworkManager::getInstance()->isAnswerDue(KEY_GET_REWARD_INFO)) answer(this, REPLIES, message);
}

// Without its table the popup has nothing to say.
void RewardDetailPopup::onRefused(const ServerMessage& message) {
    showRefusal(message);
    removeFromParent();
}

void RewardDetailPopup::onRewards(const ServerMessage& message) {
    // A second answer would lay another set of boxes over the first.
    if (std::exchange(_isFilled, true)) return;
    const JsonView rewards = message["rewardList"];
    for (int medal = 0; medal < static_cast<int>(std::size(MEDALS)); ++medal)
        addMedal(medal, findItems(MEDALS[medal].key, rewards));

    std::vector<int> lastPlaces;
    const JsonView all = _reward;
    // atoi gives 0 for a word such as "gold", so this drops the medals along with any number up to
    // 5.
    for (auto reward = all.begin(); reward != all.end(); ++reward)
        if (const int last = atoi(reward.key().c_str()); last > LAST_MEDAL_PLACE) lastPlaces.push_back(last);
    // Each bracket starts where the one before ended, so they must go upwards by number; as text,
    // "100" would come before "20".
    std::ranges::sort(lastPlaces);
    // With the keys 20, 50 and 100 the lines are 6 to 20 and 21 to 50, and the third is not shown.
    int first = LAST_MEDAL_PLACE + 1;
    for (size_t row = 0; row < std::min(lastPlaces.size(), SHOWN_BRACKETS); ++row) {
        const int last = lastPlaces[row];
        // The key is made from the number again, so it is found only if it was written plainly,
        // without leading zeros. A bracket without items draws nothing but still moves the start
        // of the next.
        addBracket(static_cast<int>(row), first, last, findItems(std::to_string(last).c_str(), rewards));
        first = last + 1;
    }
}

// The items follow the order of the numbers in the table, not that of the reply. A number the
// reply doesn't describe adds nothing.
RewardDetailPopup::Items RewardDetailPopup::findItems(const char* key, const JsonView& rewards) const {
    Items items;
    for (const JsonView number : _reward[key])
        for (const JsonView entry : rewards)
            if (entry["reward_no"].asInt() == number.asInt()) items.emplace_back(Item::create(entry));
    return items;
}

void RewardDetailPopup::addMedal(int medal, const Items& items) {
    const auto& [key, title, star, titleSize, color, place] = MEDALS[medal];
    NinePatch* box = addAt(getPanel(), NinePatch::create("info_bg.png", place.size), place.origin, ANCHOR_BOTTOM_LEFT);
    Node* heading = sideBySide(
        {Sprite::create(star), makeLabel(title, titleSize, color, SHADOW_MEDIUM, FONT_NUMBER), Sprite::create(star)},
        4);
    addAt(box, heading, {place.size.width / 2, place.size.height - TITLE_ROOM / 2});

    // Below, the first item is taken and the width is divided by the count, so there must be at
    // least one.
    if (items.empty()) return;

    // The first place names its items, and has room for the names of two.
    const bool isFirst = medal == 0;
    // Gold shows two items only if there are exactly two, otherwise just the first; silver and
    // bronze show up to two.
    const size_t count = isFirst && items.size() != 2 ? 1 : std::min(items.size(), SHOWN_ITEMS);
    // Gold gives 276 to one item or 138 to each of two, the others 135 or 67.5. Only the last is
    // below HALF, so just that case goes without names.
    const float width = place.size.width / static_cast<float>(count);
    const float middle = (place.size.height - TITLE_ROOM) / 2 + 2;
    for (size_t i = 0; i < count; ++i) {
        Item* item = items[i];
        RVKControlButton* icon = makeItemButton(item, true, lookUpItem);
        const float left = width * static_cast<float>(i);
        // Two in a narrow box have no room for their names.
        if (width < HALF) {
            addAt(box, icon, {left + width / 2, middle});
            continue;
        }
        addAt(box, icon, {left + GAP, middle}, ANCHOR_LEFT);
        const float nameLeft = left + 2 * GAP + icon->getWidth();
        // The name gets what is left of the item's share after the icon and three gaps.
        addAt(box, makeParagraph(item->getName(), 9, item->getGradeColor(), left + width - nameLeft - GAP),
              {nameLeft, middle}, ANCHOR_LEFT);
    }
}

void RewardDetailPopup::addBracket(int row, int first, int last, const Items& items) {
    if (items.empty()) return;
    // The two lines stand at 48 and 29, below the medal boxes, which end at 61.
    const float y = BRACKET_TOP - BRACKET_STEP * static_cast<float>(row);
    Label* title = makeLabel(text("0631", first, last), 9, BRACKET_COLORS[row]);
    fitWidth(title, BRACKET_TITLE);
    addAt(getPanel(), title, {MARGIN + 3, y}, ANCHOR_LEFT);
    std::vector<Node*> parts;
    for (const auto& item : items) {
        Node* icon = makeItemIcon(*item, false, false);
        icon->setScale(0.35f);
        parts.push_back(icon);
        parts.push_back(makeLabel(text("0632", item->getName(), item->getCount()), 8, item->getGradeColor()));
    }
    Node* line = sideBySide(parts, 4);
    // However many items there are, they share one line, fitted to 300 - 24 - 52 - 6 = 218.
    fitWidth(line, PANEL.width - 2 * MARGIN - BRACKET_TITLE - GAP);
    addAt(getPanel(), line, {MARGIN + BRACKET_TITLE + GAP, y}, ANCHOR_LEFT);
}

}  // namespace game
