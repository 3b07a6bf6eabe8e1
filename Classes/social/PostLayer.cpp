/*
 * Lists the player's letters, loads them in pages of ten and opens or deletes them. _limit says
 * how far the list has been asked for: ask() sets it back to one page, askForMore() raises it, and
 * onList() tells by it whether to start afresh or to append. Letters are marked as read here at
 * once when opened, while the mark for a received item waits for the server's answer. Notices of
 * new post and finished deletions both lead back to ask().
 */
#include "social/PostLayer.h"

#include <algorithm>
#include <array>

#include "constants/Colours.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "lib/CutText.h"
#include "model/Item.h"
#include "model/Player.h"
#include "network/PostRequests.h"
#include "social/MailText.h"
#include "social/PostDetailPopup.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int PAGE = 10;
constexpr Size BOX{160, 185};
constexpr float BOX_Y = 42;
constexpr float ROW_HEIGHT = 50;
constexpr Size DELETE_BUTTON{80, 21};
constexpr float SUBJECT_WIDTH = 100;  // as `shorten` counts it

// The gift types that make a letter a delivery; one with another type is shown as a plain letter.
constexpr std::array DELIVERIES = {"ITEM", "AUCTION_ITEM", "CHARGE", "POST_ITEM"};

// `isReceived` matters only for a delivery, which is then shown opened instead of sealed.
Sprite* makeIcon(bool isDelivery, bool isReceived) {
    Sprite* icon = Sprite::create(!isDelivery  ? "icon_letter.png"
                                  : isReceived ? "delivery_opened.png"
                                               : "delivery_sealed.png");
    icon->setScale(isDelivery ? 0.8f : 0.7f);
    return icon;
}

}  // namespace

void PostLayer::build() {
    makeFrame(text("0013"), HALF_WIDTH);
    const float middle = getFrame()->getWidth() / 2;
    // The list box gets the address of _letters, so changes to the vector show only after
    // showPage() or reloadData().
    _list = addListBox(getFrame(), {middle - BOX.width / 2, BOX_Y, BOX.width, BOX.height}, ListBox::Framed, &_letters,
                       {.makeRow = [this](const Letter& letter, RowPlace place) { return makeRow(letter, place); },
                        .onTouchRow = [this](const Letter& letter) { open(letter.no); },
                        .askForMore = [this] { askForMore(); },
                        .rowHeight = ROW_HEIGHT,
                        .emptyText = text("0073")});
    addAt(getFrame(),
          makeButton({.picture = "button15.png",
                      .size = DELETE_BUTTON,
                      .text = text("0026"),
                      .fontSize = 8.5f,
                      .onClick = [this] { offerToDelete(); }}),
          {middle, 26});
}

// --- What it shows ---

Node* PostLayer::makeRow(const Letter& letter, RowPlace place) const {
    constexpr float ICON_X = 4;
    constexpr float TEXT_X = ICON_X + ITEM_ICON_SIZE.width + 5;
    NinePatch* row = makeListRow(place, letter.isRead ? "list_bg7.png" : "list_bg7_2.png");
    const float middle = row->getHeight() / 2;
    const float width = row->getWidth() - TEXT_X - 4;
    Node* slot = addAt(row, makeEmptyItemFrame(), {ICON_X, middle}, ANCHOR_LEFT);
    addAt(slot, makeIcon(letter.isDelivery, letter.isReceived), centreOf(slot), ANCHOR_CENTER, 1);

    Label* time = makeLabel(letter.remainTime, 6.5f, COLOR_CREAM);
    Label* sender = makeLabel(letter.sender, 8.5f);
    // The remaining time keeps its size, and the sender shrinks to what is left of the line.
    fitWidth(sender, width - time->getWidth() - 3);
    // A long subject is cut first and only then scaled, so that it does not become tiny.
    Label* subject = makeLabel(shorten(letter.subject, SUBJECT_WIDTH), 8, COLOR_CHARCOAL, {});
    fitWidth(subject, width);
    addAt(row, sender, {TEXT_X, middle + 3}, ANCHOR_BOTTOM_LEFT);
    addAt(row, time, {row->getWidth() - 5, middle + 4}, ANCHOR_BOTTOM_RIGHT);
    addAt(row, subject, {TEXT_X, middle - 3}, ANCHOR_TOP_LEFT);
    return row;
}

// Null if no letter has this number. The pointer leads into the vector, so it must not be kept
// beyond the next change of _letters.
PostLayer::Letter* PostLayer::find(int no) {
    const auto letter = std::ranges::find(_letters, no, &Letter::no);
    return letter == _letters.end() ? nullptr : &*letter;
}

// --- What it asks ---

void PostLayer::ask() {
    // onList() recognises a first page by this value.
    _limit = PAGE;
    // Until the answer is there, the end of the old list asks for nothing.
    _list->showPage(true, false);
    request::getPostList(_limit);
}

void PostLayer::askForMore() {
    // The limit grows from 10 to 20 to 30; if the request fails, onNoList() takes the step back.
    _limit += PAGE;
    request::getPostList(_limit);
}

void PostLayer::open(int no) {
    if (refusesWhileBusy()) return;
    // The number comes from a row of the list, so the letter is found.
    Letter& letter = *find(no);
    // Only the first opening lowers the count of unread letters, and the count stops at 0 even if
    // it was behind the list. refreshNews() comes after the change so that it meets the new count.
    if (!letter.isRead) {
        letter.isRead = true;
        player().setUnreadPostCount(std::max(0, player().getUnreadPostCount() - 1));
        screens().refreshNews();
    }
    // The popup stands before the request goes out, because it is the popup that takes in the
    // letter.
    openPopup(PostDetailPopup::create(no));
    request::readPost(no);
    _list->reloadData(true);
}

void PostLayer::offerToDelete() {
    if (_letters.empty()) {
        showError(text("0153"));
        return;
    }
    Alert::show({.message = text("0155"),
                 .label1 = text("0002"),
                 .label2 = text("0001"),
                 .onButton2 =
                     [this] {
                         // Asks the server once for the whole deletion; no letter number is
                         // passed.
                         if (startWaiting(this, KEY_DELETE_POST)) request::deletePost();
                     },
                 .asker = this});
}

// --- What it does with the answers ---

void PostLayer::onNetworkCallback(const ServerMessage& message) {
    // The claim itself is sent by PostDetailPopup. This layer listens to its answer only to change
    // the icon, and leaves a refusal to the popup.
    static constexpr Reply<PostLayer> REPLIES[] = {
        {KEY_GET_POST_LIST, &PostLayer::onList, &PostLayer::onNoList},
        {KEY_DELETE_POST, &PostLayer::onDeleted, &PostLayer::onDeleted},
        {KEY_RECEIVE_POST, &PostLayer::onReceived, &PostLayer::ignore},
    };
    answer(this, REPLIES, message);
}

void PostLayer::onList(const ServerMessage& message) {
    const bool isFirstPage = _limit == PAGE;
    // A further page is added to the letters already there.
    if (isFirstPage) _letters.clear();
    for (const JsonView entry : message["postList"]) {
        const int no = entry["r_no"].asInt();
        // A letter comes again when a new one has pushed it onto the next page.
        if (find(no)) continue;
        const std::string type = entry["gift_item"]["type"].asText();
        const std::string subject = MailText::read(entry["title"].asText()).subject;
        // The row has one line for the subject, so it ends at the first line break; without a
        // break the whole subject is kept.
        _letters.push_back({.no = no,
                            .subject = subject.substr(0, subject.find('\n')),
                            .sender = entry["sender"].asText(),
                            .remainTime = entry["remainTime"].asText(),
                            .isDelivery = std::ranges::find(DELIVERIES, type) != DELIVERIES.end(),
                            .isRead = entry["read_flag"].asInt() != 0,
                            .isReceived = entry["receive_flag"].asInt() != 0});
    }
    // Replaces the text set in build(), which stands there until the first answer.
    _list->setEmptyText(text("0152"));
    // With a limit of 20, a list of 20 letters may have more to come, while one of 17 has reached
    // its end.
    _list->showPage(isFirstPage, static_cast<int>(_letters.size()) >= _limit);
}

// A further page is asked for again.
void PostLayer::onNoList(const ServerMessage& message) {
    // A failed step from 20 to 30 goes back to 20, so the next askForMore() asks for 30 again. The
    // limit never falls below one page.
    _limit = std::max(PAGE, _limit - PAGE);
    showRefusal(message);
}

void PostLayer::onDeleted(const ServerMessage&) {
    showSpeech(WHITE, text("0154"), "");
    ask();
}

void PostLayer::onReceived(const ServerMessage& message) {
    // The number is taken from what was asked. The letter may have left the list since then, and
    // in that case there is no icon to change.
    Letter* letter = find(message.asked("rNo").asInt());
    if (!letter) return;
    letter->isReceived = true;
    _list->reloadData(true);
}

// Starts again from the first page, so further pages have to be loaded anew.
void PostLayer::onNotification(const ServerMessage& message) {
    if (message["addPost"]) ask();
}

}  // namespace game
