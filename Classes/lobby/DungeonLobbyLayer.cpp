/*
 * Runs the lobby of one channel, from entering it on the server to leaving it again. A lobby
 * opened without a channel number shows the channel list first. The panel isn't made until onLobby
 * brings the server's answer, so _rooms is null before that and the handlers test it. Filter,
 * refresh, room creation and entry each end in a request, whose answer comes back through
 * onNetworkCallback. Leaving is a request too: _isLeaving is set at once, and the layer goes when
 * the answer reaches onLeft.
 */
#include "lobby/DungeonLobbyLayer.h"

#include <utility>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/ChatWindow.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "lobby/ChannelLayer.h"
#include "lobby/CreateRoomLayer.h"
#include "lobby/QuickEnterLayer.h"
#include "lobby/RoomList.h"
#include "lobby/SelectDungeonLayer.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "network/CommonRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "social/ChatLayer.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size BOX{225, 265};
constexpr Size FILTER{170, 54};
constexpr float FILTER_LEFT = 52;  // of its lines
constexpr float LIST_BOTTOM = 43;
constexpr const char* REFRESH = "refresh";
// How long refresh() turns further presses away with a message.
constexpr float REFRESH_PAUSE = 3;
constexpr int Z_POPUPS = 100;
constexpr int CHAT_BESIDE_LOBBY = 1;

}  // namespace

bool DungeonLobbyLayer::init(DungeonLobbyOptions options) {
    _options = std::move(options);
    return Popup::init();
}

// Makes no panel yet. With a channel number the screen waits for the server's answer, without one
// the player picks from the channel list. It has to run before ask(), which looks at _channels.
void DungeonLobbyLayer::build() {
    ChatWindow::moveTo(CHAT_BESIDE_LOBBY);
    if (_options.channelNo > 0) {
        // There is no button to close it yet.
        takeBackKey(this);
    } else {
        showChannels();
    }
}

// Repeats whatever the present state needs: the exit while leaving, otherwise the entry into the
// channel. While the channel list is up nothing is asked from here.
void DungeonLobbyLayer::ask() {
    if (_isLeaving) {
        request::exitDungeonLobby();
    } else if (!_channels) {
        // The server forgets with the connection in which channel the player stood.
        request::enterDungeonLobby(_options.channelNo);
    }
}

// Closing the channel list closes the whole lobby, as there is nothing behind it. The pointer
// stays set until onLobby takes the list away, and tells ask() and onNoLobby that it is still up.
void DungeonLobbyLayer::showChannels() {
    _channels = ChannelLayer::create([this] { close(); });
    addChild(_channels, Z_POPUPS);
}

// --- The lobby ---

void DungeonLobbyLayer::makeLobby() {
    makePanel({.picture = "", .dims = false});
    NinePatch* box = addAt(getPanel(), NinePatch::create("popup1.png", BOX), {4, 0}, ANCHOR_BOTTOM_LEFT);
    makeFilterButton(box);
    // The list only reports the number of the touched room; entering it is done here.
    _rooms = RoomList::create(_kind, [this](int roomNo) { enterRoom(roomNo); });
    addAt(box, _rooms, {BOX.width / 2, LIST_BOTTOM}, ANCHOR_BOTTOM);
    _refreshButton =
        makeButton({.picture = "btn_refresh.png", .size = {29.5f, 29.5f}, .onClick = [this] { refresh(); }});
    addAt(box, _refreshButton, {35, 25});
    addAt(box,
          makeButton({.picture = "button3.png",
                      .size = {79, 28},
                      .text = text("0042"),
                      .fontSize = 10,
                      .onClick = [this] { createRoom(); }}),
          {BOX.width / 2, 25});

    // The box starts at 4 and is 225 wide, so the neighbour starts at 229.
    const Vec2 beside{4 + BOX.width, 0};
    // Only a normal channel gets the quick entry. Elsewhere _quickEntry stays null, which
    // createRoom and onClickClose test for.
    if (_kind == ChannelKind::Normal) {
        _quickEntry = addAt(getPanel(), QuickEnterLayer::create(_options.channelNo), beside, ANCHOR_BOTTOM_LEFT);
    } else {
        addAt(getPanel(), ChatLayer::create({.size = QuickEnterLayer::SIZE}), beside, ANCHOR_BOTTOM_LEFT);
    }
}

void DungeonLobbyLayer::makeFilterButton(Node* box) {
    _filterButton = makeButton({.picture = "title_bg.png", .size = FILTER, .onClick = [this] { openFilter(); }});
    // The button hangs from 5 above the box's upper edge, so that it covers the edge.
    addAt(box, _filterButton, {BOX.width / 2, BOX.height + 5}, ANCHOR_TOP, 4);
    const Vec2 place{31, FILTER.height / 2};
    Label* caption = makeLabel(text("0387"), 8, WHITE, SHADOW_MEDIUM);
    fitWidth(caption, 30);
    addAt(_filterButton, caption, place + Vec2{0, 7}, ANCHOR_CENTER, 1);
    addAt(_filterButton, makeLabel(std::to_string(_options.channelNo), 11, WHITE, SHADOW_MEDIUM, FONT_BOLD),
          place - Vec2{0, 6}, ANCHOR_CENTER, 1);
    // In the other channels the player can't change the filter: the altar has fixed lines, and the
    // challenge follows the dungeon of the day.
    _filterButton->setTouchEnabled(_kind == ChannelKind::Normal);
    showFilter();
}

// May be called again after each change of _filter, since the old lines go first. The lines get
// 170 - 52 - 12 = 106 of width, which keeps them inside the button.
void DungeonLobbyLayer::showFilter() {
    if (_filterLines) _filterLines->removeFromParent();
    const bool isAltar = _kind == ChannelKind::Honor;
    _filterLines = oneBelowAnother(
        isAltar ? makeAltarLabels(9) : makeChoiceLabels(_filter, 9, FILTER.width - FILTER_LEFT - 12, COLOR_YELLOW), 1);
    addAt(_filterButton, _filterLines, {FILTER_LEFT, FILTER.height / 2}, ANCHOR_LEFT, 1);
}

// --- What the player does ---

void DungeonLobbyLayer::openFilter() {
    // Choosing changes just the filter and its lines. The rooms are asked for when the selection
    // closes, even if the filter stayed the same.
    addChild(SelectDungeonLayer::create({.mode = SelectMode::Filter,
                                         .channelNo = _options.channelNo,
                                         .choice = _filter,
                                         .onChoose =
                                             [this](const DungeonChoice& choice) {
                                                 _filter = choice;
                                                 showFilter();
                                             },
                                         .onClose = [this] { askForRooms(); }}),
             Z_POPUPS);
}

void DungeonLobbyLayer::askForRooms() {
    request::getRoomInfoList(_filter.difficulty, _filter.chapter, _filter.dNo);
}

// The scheduled callback is also the lock: as long as it is pending, another press gets a message
// in place of a request. The second picture shows the pause, and the callback puts the first one
// back.
void DungeonLobbyLayer::refresh() {
    if (isScheduled(REFRESH)) {
        showError(text("0147"));
        return;
    }
    askForRooms();
    _refreshButton->setPicture(ControlState::Normal, "btn_refresh2.png");
    scheduleOnce(REFRESH, REFRESH_PAUSE,
                 [this](float) { _refreshButton->setPicture(ControlState::Normal, "btn_refresh.png"); });
}

void DungeonLobbyLayer::createRoom() {
    // The quick entry's present choice is the best guess for the new room; without that panel the
    // last remembered choice serves.
    const DungeonChoice wish = _quickEntry ? _quickEntry->getChoice() : DungeonChoice::recall();
    addChild(CreateRoomLayer::create(_options.channelNo, wish), Z_POPUPS);
}

void DungeonLobbyLayer::enterRoom(int roomNo) {
    // Without a granted wait nothing is sent. The answer comes to onRoom or onNoRoom.
    if (startWaiting(this, KEY_ENTER_ROOM)) request::enterRoom(_options.channelNo, roomNo);
}

void DungeonLobbyLayer::onClickClose() {
    // Sets the flag and reads its old value in one step, so a second press sends no second exit.
    if (std::exchange(_isLeaving, true)) return;
    if (_quickEntry) _quickEntry->giveUp();
    request::exitDungeonLobby();
}

// Ends the lobby on the screen without telling the server; onClickClose does that beforehand.
void DungeonLobbyLayer::close() {
    removeFromParent();
    if (_options.closed) _options.closed();
}

// --- What the server answers ---

void DungeonLobbyLayer::onNetworkCallback(const ServerMessage& message) {
    // Each row holds a key, the handler for its answer and, where there is one, the handler for a
    // refusal.
    static constexpr Reply<DungeonLobbyLayer> REPLIES[] = {
        {KEY_ENTER_DUNGEON_LOBBY, &DungeonLobbyLayer::onLobby, &DungeonLobbyLayer::onNoLobby},
        {KEY_GET_ROOM_INFO_LIST, &DungeonLobbyLayer::onRooms},
        {KEY_CREATE_ROOM, &DungeonLobbyLayer::onCreated},
        {KEY_ENTER_ROOM, &DungeonLobbyLayer::onRoom, &DungeonLobbyLayer::onNoRoom},
        // Whatever the server says, nobody is kept in the lobby.
        {KEY_EXIT_DUNGEON_LOBBY, &DungeonLobbyLayer::onLeft, &DungeonLobbyLayer::onLeft},
        {KEY_CHAT_MSG},
    };
    answer(this, REPLIES, message);
}

void DungeonLobbyLayer::onLobby(const ServerMessage& message) {
    // An answer without the count leaves the known one as it is.
    if (const JsonView count = message["altarMaterialCount"]) player().altarMaterials = count.asInt();
    // The number in the answer replaces the one asked for, and the kind of channel follows from
    // it.
    _options.channelNo = message["channelNo"].asInt();
    _kind = getChannelKind(_options.channelNo);
    const Dungeon* challenge = gameData().getTodayChallengeDungeon();
    // Has to come before makeLobby(), which draws the filter's lines.
    if (_kind == ChannelKind::Challenge && challenge) _filter = DungeonChoice::of(*challenge);
    // The pointer is cleared along with the removal, so that ask() enters the channel again after
    // a lost connection.
    if (_channels) std::exchange(_channels, nullptr)->removeFromParent();
    // After a reconnection the answer comes a second time; the panel then stays and only its rooms
    // are renewed.
    if (!_rooms) makeLobby();
    askForRooms();
    if (message["isThrowUser"]) showMessage(message["isThrowUserMsg"].asText());
}

void DungeonLobbyLayer::onNoLobby(const ServerMessage& message) {
    showRefusal(message);
    // A lobby opened straight into a channel would have nothing to show after a refusal, so the
    // player gets the list of channels.
    if (!_channels && !_rooms) showChannels();
}

void DungeonLobbyLayer::onRooms(const ServerMessage& message) {
    if (_rooms) _rooms->showRooms(message["roomInfoList"]);
}

// The popup that asked for the room may be closed by now.
void DungeonLobbyLayer::onCreated(const ServerMessage& message) {
    // Making a room doesn't yet put the player into it; that takes this second request, answered
    // in onRoom.
    if (!_isLeaving && _rooms) request::enterRoom(_options.channelNo, message["roomNo"].asInt());
}

void DungeonLobbyLayer::onRoom(const ServerMessage& message) {
    // Entering or leaving a lobby ends the seat that the player was given before.
    if (_isLeaving || !_rooms) return;
    removeFromParent();
    if (_options.enterRoom) _options.enterRoom(RoomInfo::read(message["roomInfo"]));
}

void DungeonLobbyLayer::onNoRoom(const ServerMessage& message) {
    showRefusal(message);
    const JsonView room = message["roomInfo"];
    // A refusal may bring the room's present state for its row. If it doesn't, the number comes
    // from the request that was refused, or is -1.
    if (_rooms) _rooms->updateRoom(room ? room["roomNo"].asInt() : message.asked("roomNo").asInt(-1), room);
}

void DungeonLobbyLayer::onLeft(const ServerMessage&) {
    close();
}

// Matters only in a finished lobby of the challenge channel, and only if the new dungeon is known.
// During the pause refresh() would just show its message, so it isn't called then.
void DungeonLobbyLayer::onNotification(const ServerMessage& message) {
    const Dungeon* challenge = gameData().getTodayChallengeDungeon();
    if (!message.is(KEY_CHANGE_TODAY_CHALLENGE) || !_rooms || !challenge || _kind != ChannelKind::Challenge) return;
    _filter = DungeonChoice::of(*challenge);
    showFilter();
    if (!isScheduled(REFRESH)) refresh();
}

}  // namespace game
