/*
 * Lists the invitations to rooms that the player has received. The server's answer fills _entries,
 * which the list reads directly, so each change to them needs a reload. A touch on a face slides
 * open a box with the dungeon, for one invitation at a time, kept in _openRoomNo and _openPart.
 * The enter button asks first and then sends the request; the layer ends by the close button, by
 * entering a room or when the last invitation times out.
 */
#include "lobby/InvitationLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/ChatWindow.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "lobby/EnterButton.h"
#include "network/DungeonLobbyRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{224, 265};
constexpr Rect LIST{{13, 14}, {PANEL.width - 26, PANEL.height - 45}};
constexpr float ROW_HEIGHT = 45;
constexpr float BOX_HEIGHT = 36;
constexpr float MARGIN = 5;
constexpr float CLOSE_INSET = 11;  // of the button's middle
constexpr float SLIDE_SECONDS = 0.15f;
constexpr int SLIDE_ACTION = 131;
constexpr int CHAT_BESIDE_LIST = 1;

}  // namespace

bool InvitationLayer::init(InvitationOptions options) {
    _options = std::move(options);
    return Popup::init();
}

void InvitationLayer::build() {
    ChatWindow::moveTo(CHAT_BESIDE_LIST);
    makePanel({.size = PANEL, .title = text("0564"), .dims = false, .closeButton = false});
    // The back key passes it by.
    addAt(getPanel(), makeButton({.picture = "btn_close.png", .onClick = [this] { onClickClose(); }}),
          {PANEL.width - CLOSE_INSET, PANEL.height - CLOSE_INSET}, ANCHOR_CENTER, 1);
    // Only the open row is taller, by the part of the box that has slid out: 45 when closed, 45 +
    // 36 * 0.5 = 63 halfway and 81 when open.
    _list = addListBox(getPanel(), LIST, ListBox::Framed, &_entries,
                       {.makeRow = [this](const Entry& entry, RowPlace place) { return makeRow(entry, place); },
                        .lastFirst = true,
                        .getRowHeight =
                            [this](const Entry& entry, float) {
                                return ROW_HEIGHT + (entry.roomNo == _openRoomNo ? BOX_HEIGHT * _openPart : 0);
                            }});
}

void InvitationLayer::ask() {
    request::getInviteList();
}

void InvitationLayer::onClickClose() {
    removeFromParent();
    if (_options.closed) _options.closed();
}

// --- What it shows ---

Node* InvitationLayer::makeRow(const Entry& entry, RowPlace place) {
    Node* row = Node::create();
    row->setContentSize({place.width, place.height});
    NinePatch* invitation = makeInvitation(entry, place.width);
    addAt(row, invitation, {place.width / 2, place.height}, ANCHOR_TOP, 1);
    // The row's height grows by the same amount that is subtracted here, so the box's top stays at
    // 36 above the row's foot. The box thus stands still while the invitation, which lies over it,
    // moves up and uncovers it.
    if (entry.roomNo == _openRoomNo)
        addAt(row, makeDungeonBox(entry), {place.width / 2, place.height - ROW_HEIGHT - BOX_HEIGHT * (_openPart - 1)},
              ANCHOR_TOP);
    return row;
}

NinePatch* InvitationLayer::makeInvitation(const Entry& entry, float width) {
    NinePatch* row = makeListRow({.width = width, .height = ROW_HEIGHT});
    const float middle = row->getHeight() / 2;
    // Captures the number and not the entry, which may be gone from _entries when the face is
    // touched.
    RVKControlButton* face = makeFaceButton(*entry.host, [this, no = entry.roomNo] { toggleDungeon(no); });
    addAt(row, face, {MARGIN, middle}, ANCHOR_LEFT);

    const float left = MARGIN + FACE_SIZE.width + MARGIN;
    Node* host =
        sideBySide({makeLabel(entry.host->getName(), 8, COLOR_YELLOW, SHADOW_MEDIUM), makeLabel(text("0566"), 8)}, 1);
    // The name gets the space between the face and the enter button.
    fitWidth(host, row->getWidth() - left - ENTER_BUTTON.width - 2 * MARGIN);
    addAt(row, host, {left, middle + 1}, ANCHOR_BOTTOM_LEFT);
    addAt(row, makeLabel(text("0567"), 8), {left, middle - 1}, ANCHOR_TOP_LEFT);

    // A full room only changes the button's picture; the player may still ask to enter.
    const bool isFull = entry.userCount >= entry.maxUserCount;
    addAt(row,
          makeEnterButton({.picture = isFull ? "button8.png" : "button10.png",
                           .people = entry.userCount,
                           .places = entry.maxUserCount,
                           .onClick = [this, entry] { offerToEnter(entry); }}),
          {row->getWidth() - MARGIN, middle}, ANCHOR_RIGHT);
    return row;
}

Node* InvitationLayer::makeDungeonBox(const Entry& entry) const {
    const Size size{LIST.size.width - 24, BOX_HEIGHT};
    NinePatch* box = NinePatch::create("list_sub2.png", size);
    // Three lines at 28, 18 and 8 fill the box of 36 evenly.
    float y = size.height - 8;
    for (Node* line : makeChoiceLabels(entry.dungeon, 7, size.width - 16)) {
        addAt(box, line, {size.width / 2, y});
        y -= 10;
    }
    return box;
}

// A touch on the open invitation closes it, one on another opens that. While closing, _openRoomNo
// stays set until the slide has arrived, as the row would otherwise lose its box at once. Opening
// another starts from 0 and lets the former box vanish without a slide, since there is a single
// _openPart.
void InvitationLayer::toggleDungeon(int roomNo) {
    if (_openRoomNo == roomNo) {
        slide(_openPart, 0, [this] {
            _openRoomNo = 0;
            _list->reloadData(true);
        });
    } else {
        _openRoomNo = roomNo;
        slide(0, 1, {});
    }
}

void InvitationLayer::slide(float from, float to, std::function<void()> arrived) {
    // A slide still under way has to stop, or two of them would write _openPart in turn.
    _list->stopActionByTag(SLIDE_ACTION);
    const auto move = [this](float part) {
        _openPart = part;
        // The row heights depend on _openPart, so the list is laid out anew at each step.
        _list->reloadData(true);
        keepDungeonInView();
    };
    _list->runAction(action::sequence({action::tween(SLIDE_SECONDS, from, to, move),
                                       arrived ? action::call(std::move(arrived)) : nullptr}),
                     SLIDE_ACTION);
}

// Below the last row in sight there is no room, so that the rows above move up.
void InvitationLayer::keepDungeonInView() {
    const auto open = std::ranges::find(_entries, _openRoomNo, &Entry::roomNo);
    // The open invitation may have timed out in the middle of the slide.
    if (open == _entries.end()) return;
    // The list shows the last entry first, so the index is counted from the end: of 5 entries the
    // one at 1 stands in row 5 - 1 - 1 = 3.
    const Rect row = _list->getCellRect(static_cast<int>(_entries.end() - open) - 1);
    // Below zero the row's foot lies under the visible part. With a foot at 20 and an offset of
    // -50 it is 30 too low, and the offset becomes -20, which puts it on the lower edge.
    if (row.minY() + _list->getContentOffset().y < 0) _list->setContentOffset({0, -row.minY()});
}

// --- What the player does ---

void InvitationLayer::offerToEnter(const Entry& entry) {
    // The numbers are copied into the callback, because the invitation can time out while the
    // question is open.
    Alert::show({.message = text("0565", entry.host->getName()),
                 .label1 = text("0002"),
                 .label2 = text("0399"),
                 .onButton2 =
                     [this, channelNo = entry.channelNo, roomNo = entry.roomNo] {
                         if (startWaiting(this, KEY_ENTER_ROOM)) request::enterRoom(channelNo, roomNo);
                     },
                 .asker = this});
}

// --- What the server answers ---

void InvitationLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<InvitationLayer> REPLIES[] = {
        {KEY_GET_INVITE_LIST, &InvitationLayer::onInvitations},
        {KEY_INVITE_TIME_OUT, &InvitationLayer::onTimeOut},
        {KEY_ENTER_ROOM, &InvitationLayer::onRoom},
    };
    answer(this, REPLIES, message);
}

// Replaces the whole list. An empty answer leaves the layer open, unlike the last timeout.
void InvitationLayer::onInvitations(const ServerMessage& message) {
    _entries.clear();
    for (const JsonView entry : message["inviteList"])
        _entries.push_back({.host = Character::create(entry),
                            .dungeon = {entry["difficulty"].asText(), entry["chapter"].asInt(), entry["d_no"].asInt()},
                            .channelNo = entry["channelNo"].asInt(),
                            .roomNo = entry["roomNo"].asInt(),
                            .userCount = entry["userCnt"].asInt(),
                            .maxUserCount = entry["maxUserCnt"].asInt()});
    _list->reloadData();
}

void InvitationLayer::onTimeOut(const ServerMessage& message) {
    const int roomNo = message["roomNo"].asInt();
    // A timeout for a room that isn't listed changes nothing. It also mustn't close a list that
    // was empty before.
    if (std::erase_if(_entries, [roomNo](const Entry& entry) { return entry.roomNo == roomNo; }) == 0) return;
    _list->reloadData(true);
    // Closes as the button does, so the owner hears of it through closed.
    if (_entries.empty()) onClickClose();
}

// Entering a room reports through enterRoom alone; closed isn't called.
void InvitationLayer::onRoom(const ServerMessage& message) {
    removeFromParent();
    if (_options.enterRoom) _options.enterRoom(RoomInfo::read(message["roomInfo"]));
}

}  // namespace game
