/*
 * Lists the badges with their bonuses and lets the player wear, take off or upgrade one. The rows
 * are drawn from `_badges`, which onList() fills, and from `_tickedNo`, which says where the tick
 * stands. That tick runs ahead of the character: onClickBtn() moves it at once, wear() sends the
 * choice, and tickWorn() sets it back to what the character really wears after a cancel, a refusal
 * or a success. A touch on a row opens the upgrade popup, and the list is asked for again when the
 * badge has grown.
 */
#include "growth/BadgeLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Store.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "growth/BadgeUpgradeLayer.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/ItemOption.h"
#include "model/Me.h"
#include "model/Player.h"
#include "network/CharacterInfoRequests.h"
#include "platform/JNIManager.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float BOX_HEIGHT = 208;
constexpr float ROW_HEIGHT = 35;

// Of a row.
constexpr float BADGE_X = 20;
constexpr float TEXT_X = 46;
constexpr float BONUS_X = 205;
constexpr float TICK_X = 16;  // from the right end
constexpr float LINE = 7;     // above and below the middle
constexpr Size TICK{24, 24};

// 0 stands for no badge, and is also the answer while there is no character.
int getWornNo() {
    const Character* me = myCharacter();
    return me ? me->getBadge() : 0;
}

}  // namespace

void BadgeLayer::build() {
    makeFrame(text("0100"));
    // The list gets a pointer to `_badges`, so a change to the vector shows only after
    // reloadData().
    makeList<Badge>(BOX_HEIGHT, &_badges,
                    {.makeRow = [this](const Badge& badge, RowPlace place) { return makeRow(badge, place); },
                     .onTouchRow = [this](const Badge& badge) { onClickRow(badge); },
                     .rowHeight = ROW_HEIGHT,
                     .emptyText = text("0073")});
    _count = addAt(getFrame(), makeLabel("", 8, COLOR_SILVER, SHADOW_SMALL, FONT_NUMBER),
                   {getFrame()->getWidth() - 26, 228}, ANCHOR_BOTTOM_RIGHT);
}

void BadgeLayer::ask() {
    request::getBadgeList();
}

// --- Rows ---

Node* BadgeLayer::makeRow(const Badge& badge, RowPlace place) {
    NinePatch* row = makeListRow(place, badge.isEarned ? "list_bg3.png" : "list_bg4.png");
    const float middle = row->getHeight() / 2;
    // Follows the tick and not the character, so a choice not yet confirmed already looks worn.
    const bool isWorn = badge.no == _tickedNo;
    Sprite* picture =
        addAt(row, Sprite::create(Character::getBadgeImageFileName(badge.no)), {BADGE_X, middle}, ANCHOR_CENTER);
    if (!badge.isEarned) picture->setColor(COLOR_GREY);
    addSeparator(row, TEXT_X - 6);

    const Color3B plain = badge.isEarned ? COLOR_GRADE_BASIC : COLOR_GREY;
    Label* name = makeLabel(badge.name, 8.5f, isWorn ? COLOR_GOLD : plain, SHADOW_MEDIUM);
    Label* desc = makeLabel(badge.desc, 7, plain);
    // Both have 205 - 46 - 6 = 153 to fit in, which ends them 6 before the bonus.
    for (Label* label : {name, desc}) fitWidth(label, BONUS_X - TEXT_X - 6);
    addAt(row, name, {TEXT_X, middle + LINE}, ANCHOR_LEFT);
    addAt(row, desc, {TEXT_X, middle - LINE}, ANCHOR_LEFT);
    addBonus(row, badge);

    if (!badge.isEarned) return row;
    // A badge that gives nothing yet is ticked faintly.
    const std::string ticked = badge.level > 0 ? "btn_check2.png" : "btn_check3.png";
    // The badge is copied into the callback because onList() clears `_badges`, and a reference
    // into it would dangle.
    RVKControlButton* tick = makeButton(
        {.picture = isWorn ? ticked : "btn_check1.png", .size = TICK, .onClick = [this, badge] { onClickBtn(badge); }});
    // While pressed, the button shows the state that a click would lead to.
    tick->setPicture(ControlState::Highlighted, isWorn ? "btn_check1.png" : ticked);
    addAt(row, tick, {row->getWidth() - TICK_X, middle});
    return row;
}

void BadgeLayer::addBonus(Node* row, const Badge& badge) const {
    const float middle = row->getHeight() / 2;
    // Leaves 32 at the right end, twice the distance of the tick's middle from the edge, so the
    // text stays clear of the tick.
    const float width = row->getWidth() - BONUS_X - 2 * TICK_X;
    const ItemOption* option = gameData().findItemOption(badge.optionNo);
    const std::string bonus = (option ? option->getDesc() : std::string()) + " +";
    const auto add = [&](Label* label, float y) {
        fitWidth(label, width);
        addAt(row, label, {BONUS_X, y}, ANCHOR_LEFT);
    };
    // A badge not yet earned shows what kind of bonus it gives, without a value. An earned one
    // below level 1 shows a fixed text, and from level 1 on there are two lines, level above and
    // bonus below.
    if (!badge.isEarned) return add(makeLabel(bonus, 8, COLOR_GREY), middle);
    if (badge.level < 1) return add(makeLabel(text("0745"), 8, COLOR_SILVER), middle);
    const bool isBest = badge.level >= BadgeUpgradeLayer::MAX_LEVEL;
    add(makeLabel(isBest ? "MAX LV" : "LV " + std::to_string(badge.level), 8,
                  isBest ? COLOR_GRADE_5 : COLOR_GRADE_BASIC, SHADOW_MEDIUM, FONT_NUMBER),
        middle + LINE);
    add(makeLabel(bonus + std::to_string(badge.optionValue), 8, COLOR_GRADE_BASIC), middle - LINE);
}

void BadgeLayer::onClickRow(const Badge& badge) {
    if (!badge.isEarned) {
        showError(text("0746"));
        return;
    }
    // The callback holds a reference to the page, so the page still exists when the popup ends. It
    // may have left the screen by then, and in that case nothing is asked.
    _upgrade =
        openPopup(BadgeUpgradeLayer::create(badge.no, badge.name, [page = RefPtr<BadgeLayer>(this)](bool isUpgraded) {
            if (isUpgraded && page->isRunning()) page->ask();
        }));
}

void BadgeLayer::onExit() {
    _upgrade = nullptr;  // The popup keeps this page, too.
    ListPage::onExit();
}

// --- Wearing ---

std::string BadgeLayer::getTickedName() const {
    const auto ticked = std::ranges::find(_badges, _tickedNo, &Badge::no);
    // When no badge has the ticked number, as with 0, a fixed text takes the place of the name.
    return ticked == _badges.end() ? text("0463") : ticked->name;
}

void BadgeLayer::tick(int badgeNo) {
    _tickedNo = badgeNo;
    getList()->reloadData(true);
}

void BadgeLayer::tickWorn() {
    tick(getWornNo());
}

// The tick moves at once, and back when the player thinks better of it.
void BadgeLayer::onClickBtn(const Badge& badge) {
    if (refusesWhileBusy()) return;
    // A click on the ticked badge takes it off. With badge 5 ticked, a click on 5 asks 0465 and
    // would send 0, while a click on 7 asks 0464 and would send 7.
    const bool takesOff = badge.no == _tickedNo;
    const int no = takesOff ? 0 : badge.no;
    Alert::show({.message = takesOff ? text("0465", badge.name) : text("0464", badge.name, getTickedName()),
                 .label1 = text("0004"),
                 .label2 = text("0003"),
                 .onButton1 = [this] { tickWorn(); },
                 .onButton2 = [this, no] { wear(no); },
                 .asker = this});
    // Has to follow the alert, whose message names the badge ticked until now.
    tick(no);
}

void BadgeLayer::wear(int badgeNo) {
    // If the wait can't start, nothing is sent and the early tick is taken back.
    if (!startWaiting(this, KEY_USE_BADGE)) {
        tickWorn();
        return;
    }
    // Ticks once more, since a list that came in while the question was open has set the tick back
    // to the worn badge.
    tick(badgeNo);
    request::useBadge(badgeNo);
}

// --- Replies ---

void BadgeLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<BadgeLayer> REPLIES[] = {
        {KEY_GET_BADGE_LIST, &BadgeLayer::onList},
        {KEY_USE_BADGE, &BadgeLayer::onWorn, &BadgeLayer::onNotWorn},
        {KEY_ENCHANT_BADGE, &BadgeLayer::onGrown, &BadgeLayer::ignore},
    };
    answer(this, REPLIES, message);
}

void BadgeLayer::onNotification(const ServerMessage& message) {
    // Other achievements don't change this list, so they cause no new request.
    if (message.is(KEY_ACHIEVEMENT_COMPLETE) && message["isBadge"].asInt() == 1) ask();
}

void BadgeLayer::onList(const ServerMessage& message) {
    _badges.clear();
    // The braces fill a Badge by position, so this order must match that of its fields.
    for (const JsonView entry : message["badgeList"])
        _badges.push_back({entry["b_no"].asInt(), entry["b_name"].asText(), entry["ach_desc"].asText(),
                           entry["isComplete"].asInt() != 0, entry["b_level"].asInt(), entry["b_optAbil"].asInt(),
                           entry["b_optValue"].asInt()});
    const auto earned = std::ranges::count_if(_badges, &Badge::isEarned);
    _count->setText(formatText("%d / %d", earned, _badges.size()));
    // The worn number comes from the character, not from the message, and replaces a tick that is
    // still undecided.
    _tickedNo = getWornNo();
    getList()->reloadData(_isKnown);
    // Only the first list scrolls to the worn badge; later ones leave the player's place alone.
    if (!_isKnown) showWorn();
    _isKnown = true;
}

// Opens the list where the badge that is worn stands, with some rows above and below it.
void BadgeLayer::showWorn() {
    constexpr int ROWS_IN_VIEW = 5;
    constexpr int ROWS_BELOW = 3;
    const auto worn = std::ranges::find(_badges, _tickedNo, &Badge::no);
    // The first five rows are in view anyway, and a number that isn't in the list has no place to
    // scroll to.
    if (worn == _badges.end() || worn - _badges.begin() < ROWS_IN_VIEW) return;
    const auto below = _badges.end() - worn - 1;
    // Counts the rows to hide below the view; an offset of 0 shows the end of the list. With 20
    // badges and the worn one at index 10, 9 lie below it, 6 of them are hidden, and the offset is
    // -6 * 35 = -210. With fewer than five below, the list stands at its end.
    const auto hidden = below < ROWS_IN_VIEW ? 0 : below - ROWS_BELOW;
    getList()->setContentOffset({0, -static_cast<float>(hidden) * ROW_HEIGHT});
}

void BadgeLayer::onWorn(const ServerMessage&) {
    tickWorn();
    // tickWorn() has just set `_tickedNo` to the worn badge, so taking one off gives 0 and stops
    // here.
    if (!player().isSignedInToGPGS() || _tickedNo < 1) return;
    const std::string id = Store::getAchievementId(_tickedNo);
    // "NOT_FOUND" means that the store knows no achievement for this badge.
    if (id != "NOT_FOUND") JNI::JNIManager::releaseGPGSAchievement(id);
}

// The popup tells at its end; one that has gone can't.
void BadgeLayer::onGrown(const ServerMessage&) {
    if (!_upgrade || !_upgrade->isRunning()) ask();
}

void BadgeLayer::onNotWorn(const ServerMessage& message) {
    showRefusal(message);
    // The tick had moved before the server agreed, so a refusal has to bring it back.
    tickWorn();
}

}  // namespace game
