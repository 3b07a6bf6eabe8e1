/*
 * Lays out one server reply as two columns, the friends on the left and the rewards on the right,
 * above two lines of explanation. init() copies the reply into `_rewards` and `_friends`, and
 * build() works from these alone. A click on a friend's star only sends a request; the reply
 * changes the flag in `_friends` and has the list make its rows anew. The share button likewise
 * waits for a reply before anything is shared.
 */
#include "social/ShareCodeLayer.h"

#include <string>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "network/CommonRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/GaugeLayer.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{373, 265};
constexpr float MARGIN = 15;
constexpr float TOP = PANEL.height - 33;  // of both columns
constexpr float GAP = 5;
constexpr float LINE = 15;  // of the explanation

constexpr Size SHARE_BUTTON{90, 28};
// Leaves room for the two lines that makeTexts() stacks from the margin up: 15 + 2 * 15 = 45. A
// third line there would need more.
constexpr float SHARE_BOTTOM = MARGIN + 2 * LINE;
// Fills the space above the share button: x = 373 - 15 - 90 = 268, y = 45 + 28 + 5 = 78, and a
// height of 232 - 45 - 28 - 5 = 154.
constexpr Rect REWARDS{{PANEL.width - MARGIN - SHARE_BUTTON.width, SHARE_BOTTOM + SHARE_BUTTON.height + GAP},
                       {SHARE_BUTTON.width, TOP - SHARE_BOTTOM - SHARE_BUTTON.height - GAP}};
// Takes the width that the rewards leave, 268 - 5 - 15 = 248, and runs from 45 up to the same top,
// 232.
constexpr Rect FRIENDS{{MARGIN, SHARE_BOTTOM}, {REWARDS.origin.x - GAP - MARGIN, TOP - SHARE_BOTTOM}};

// A friend needs no more help at this level, and each step of rewards asks for some levels more.
constexpr int GROWN_UP = 30;
constexpr int LEVELS_A_STEP = 10;

constexpr float TITLE_ROOM = 12;  // above a reward

constexpr float ROW_HEIGHT = 45;
constexpr Size STAR{24, 24};

}  // namespace

ShareCodeLayer* ShareCodeLayer::create(const ServerMessage& reply, std::function<void()> closed) {
    return make<ShareCodeLayer>(reply, std::move(closed));
}

bool ShareCodeLayer::init(const ServerMessage& reply, std::function<void()> closed) {
    // Each entry describes the item and also carries the two counts of friends. The order is kept,
    // as makeRewards() numbers the steps by it.
    for (const JsonView& step : reply["rewardList"])
        _rewards.push_back({Item::create(step), step["recommended_cnt"].asInt(), step["recommend_max"].asInt()});
    for (const JsonView& user : reply["userList"])
        _friends.push_back({Character::create(user), user["isRelation"].asInt() == 1});
    _closed = std::move(closed);
    return Popup::init();
}

void ShareCodeLayer::build() {
    makePanel({.size = PANEL, .title = text("0702")});
    makeTexts();
    makeRewards();
    makeFriends();
}

void ShareCodeLayer::makeTexts() {
    float y = MARGIN;
    // Placed from the bottom up, so the first key is the lower line.
    for (const char* key : {"0708", "0707"}) {
        Label* line = makeLabel(text(key), 9);
        fitWidth(line, PANEL.width - 2 * MARGIN);
        addAt(getPanel(), line, {MARGIN, y}, ANCHOR_BOTTOM_LEFT);
        y += LINE;
    }
    const std::string code = text("0826") + Settings::getInstance()->getText("userCode");
    addAt(getPanel(), makeLabel(code, 10.5f, COLOR_GOLD, SHADOW_MEDIUM, FONT_BOLD), {MARGIN + 2, TOP + 3},
          ANCHOR_BOTTOM_LEFT);
}

void ShareCodeLayer::makeRewards() {
    addAt(getPanel(),
          makeButton({.picture = "button4.png",
                      .size = SHARE_BUTTON,
                      .text = text("0705"),
                      .fontSize = 10.5f,
                      .font = FONT_BOLD,
                      .onClick =
                          [this] {
                              if (startWaiting(this, KEY_SHARE_CODE)) request::shareCode();
                          }}),
          {REWARDS.origin.x, SHARE_BOTTOM}, ANCHOR_BOTTOM_LEFT);

    // Without rewards there is no column, and the division by their number below is never reached
    // with zero.
    if (_rewards.empty()) return;
    Node* column =
        addAt(getPanel(), NinePatch::create("info_bg.png", REWARDS.size), REWARDS.origin, ANCHOR_BOTTOM_LEFT);
    const auto steps = static_cast<float>(_rewards.size());
    // There is a gap above, below and between the boxes, one more than there are boxes. With three
    // rewards each is (154 - 5 * 4) / 3, about 44.7 high.
    const Size size{REWARDS.size.width - 2 * GAP, (REWARDS.size.height - GAP * (steps + 1)) / steps};
    float top = REWARDS.size.height - GAP;
    // Counted from 1, since makeReward() multiplies it: step 2 stands for 20 levels.
    int step = 1;
    for (const Reward& reward : _rewards) {
        addAt(column, makeReward(reward, step++, size), {GAP, top}, ANCHOR_TOP_LEFT);
        top -= size.height + GAP;
    }
}

Node* ShareCodeLayer::makeReward(const Reward& reward, int step, Size size) {
    NinePatch* box = NinePatch::create("list_bg3.png", size);
    // Centred in what is left below the title. In a box 44 high that is (44 - 12) / 2 = 16 from
    // the bottom.
    const Vec2 itemPlace{size.width * 0.3f, (size.height - TITLE_ROOM) / 2};
    Sprite* glow = addAt(box, Sprite::create("bg_light.png"), itemPlace);
    glow->setScale(0.45f);
    glow->setOpacity(127);
    addAt(box, makeItemIcon(*reward.item, true, false), itemPlace)->setScale(0.75f);

    Label* title = makeLabel(text("0706", LEVELS_A_STEP * step, step), 7.5f, COLOR_GOLD);
    fitWidth(title, size.width - 6);
    addAt(box, title, {size.width / 2, size.height - 3}, ANCHOR_TOP);
    const std::string progress = std::to_string(reward.friends) + "/" + std::to_string(reward.neededFriends);
    addAt(box, makeLabel(progress, 10, WHITE, SHADOW_MEDIUM, FONT_NUMBER), {size.width - 13, itemPlace.y},
          ANCHOR_RIGHT);
    return box;
}

void ShareCodeLayer::makeFriends() {
    // The list is given the address of `_friends`, not rows made beforehand. So a change goes into
    // that vector, followed by a reload.
    _list = addListBox(getPanel(), FRIENDS, ListBox::Plain, &_friends,
                       {.makeRow = [this](const Friend& entry, RowPlace place) { return makeFriend(entry, place); },
                        .lastFirst = true,
                        .rowHeight = ROW_HEIGHT,
                        .emptyText = text("0711", Settings::getInstance()->getText("userId"))});
}

Node* ShareCodeLayer::makeFriend(const Friend& entry, RowPlace place) {
    const Character& character = *entry.character;
    NinePatch* row = makeListRow(place);
    const float middle = row->getHeight() / 2;
    addAt(row, makeFace(character), {7, middle}, ANCHOR_LEFT);

    const float left = 7 + FACE_SIZE.width + 4;
    const float starLeft = row->getWidth() - 5 - STAR.width;
    Label* name = makeLabel(character.getName(), 9.5f);
    // The name ends 2 before the star, so a long one can't run under it.
    fitWidth(name, starLeft - left - 2);
    addAt(row, name, {left, middle + FACE_SIZE.height / 2 - 6}, ANCHOR_TOP_LEFT);
    addAt(row,
          makeButton({.picture = entry.isFavorite ? "star2.png" : "star_bg.png",
                      .size = STAR,
                      .onClick =
                          [this, no = character.getNo(), name = character.getName(), isFavorite = entry.isFavorite] {
                              // The key must belong to the request sent below, as the reply is
                              // matched by it. Nothing is sent if waiting can't start.
                              if (!startWaiting(this, isFavorite ? KEY_DELETE_FAV_CHARACTER : KEY_ADD_FAV_CHARACTER))
                                  return;
                              (isFavorite ? request::deleteFavCharacter : request::addFavCharacter)(no, name);
                          }}),
          {row->getWidth() - 5, middle}, ANCHOR_RIGHT);

    // Level 29 shows "LV  29 / 30" on a gold gauge; from 30 on it is "LV  MAX" on a red one.
    const bool isGrownUp = character.getLevel() >= GROWN_UP;
    const std::string level =
        isGrownUp ? "LV  MAX" : "LV  " + std::to_string(character.getLevel()) + " / " + std::to_string(GROWN_UP);
    addAt(row,
          GaugeLayer::create({.size = {starLeft - left - 2, 10},
                              .color = isGrownUp ? GAUGE_RED : GAUGE_GOLD,
                              .number = NUMBER_NONE,
                              .value = character.getLevel(),
                              .maximum = GROWN_UP,
                              .title = level}),
          {left, middle - FACE_SIZE.height / 2 + 6}, ANCHOR_BOTTOM_LEFT);
    return row;
}

void ShareCodeLayer::onClickClose() {
    removeFromParent();
    if (_closed) _closed();
}

void ShareCodeLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<ShareCodeLayer> REPLIES[] = {
        {KEY_SHARE_CODE, &ShareCodeLayer::onShared},
        {KEY_ADD_FAV_CHARACTER, &ShareCodeLayer::onFavorite},
        {KEY_DELETE_FAV_CHARACTER, &ShareCodeLayer::onNoFavorite},
    };
    answer(this, REPLIES, message);
}

void ShareCodeLayer::onShared(const ServerMessage& message) {
    shareMyCode(message);
}

void ShareCodeLayer::onFavorite(const ServerMessage& message) {
    showMessage(message.getText());
    // The star turns only now, when the server has confirmed, so a failed request leaves it as it
    // was.
    setFavorite(message["favCNo"].asInt(), true);
}

// The star says enough.
void ShareCodeLayer::onNoFavorite(const ServerMessage& message) {
    setFavorite(message["favCNo"].asInt(), false);
}

void ShareCodeLayer::setFavorite(int characterNo, bool isFavorite) {
    // A number that isn't in the list changes nothing.
    for (Friend& entry : _friends)
        if (entry.character->getNo() == characterNo) entry.isFavorite = isFavorite;
    // A row fixes its star and what a click on it does when it is made, so it has to be made again
    // to show the new flag.
    _list->reloadData(true);
}

}  // namespace game
