/*
 * Builds the screen of a party's room and links its parts: the list of places, the map with the
 * dungeon, the owner's buttons and the player's relations. Clicks become requests or popups, and
 * the display follows later, when the server's message has changed the Room or the Relations and a
 * refresh reads them anew. Opening and reconnecting both ask for the relations, whose answer makes
 * the room ask for its members.
 */
#include "lobby/RoomLayer.h"

#include "constants/PushKeys.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "lobby/DungeonChoice.h"
#include "lobby/EditRoomNameLayer.h"
#include "lobby/PlaceList.h"
#include "lobby/RoomMap.h"
#include "lobby/SelectDungeonLayer.h"
#include "model/Me.h"
#include "network/DungeonLobbyRequests.h"
#include "social/ChatLayer.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size NAME{165, 32};
constexpr Vec2 PLACES{11, 14};
constexpr Size SMALL_BUTTON{27.6f, 28};
constexpr float SMALL_BUTTON_Y = 249;
constexpr float SMALL_BUTTON_MARGIN = 18;

}  // namespace

bool RoomLayer::init(RoomLayerOptions options) {
    // The callbacks fetch the room when they run, not here, so they can be set before
    // RoomScreen::init is given it. The first also runs after a refusal, so members are asked for
    // even without the lists.
    _relations = {[this] { getRoom()->askForMembers(); },
                  [this](const std::string& message) { onRelationChanged(message); }};
    return RoomScreen::init(options.room, std::move(options.closed));
}

void RoomLayer::build() {
    Node* panel = makeFrame();
    _name = addAt(panel,
                  makeButton({.picture = "title_bg.png",
                              .size = NAME,
                              .text = " ",
                              .fontSize = 10.5f,
                              .font = FONT_BOLD,
                              .onClick = [this] { editName(); }}),
                  {panel->getWidth() / 2, panel->getHeight() + 4}, ANCHOR_TOP, 1);
    makeOwnersButtons(panel);
    // The list gets a pointer to _relations, so that object has to stay in place while the list is
    // in use. A click on a place's state means two things: on a taken place it goes to pressState,
    // on an empty one it toggles the lock.
    _places = addAt(
        panel,
        PlaceList::create({.room = getRoom(),
                           .relations = &_relations,
                           .onClickPlace = [this](int place) { invite(place); },
                           .onClickState =
                               [this](int place) {
                                   if (getRoom()->findMember(place)) {
                                       pressState();
                                   } else {
                                       getRoom()->toggleLock(place);
                                   }
                               },
                           .showCharacter = [this](const Character& member) { showMember(member); },
                           .toggleFavorite = [this](const Character& member) { _relations.toggleFavorite(member); },
                           .remove = [this](const Character& member) { offerToRemove(member); }}),
        PLACES, ANCHOR_BOTTOM_LEFT);
    _map = addAt(getStrip(), RoomMap::create([this] { chooseDungeon(); }), {}, ANCHOR_BOTTOM_LEFT);
    // Uses _name, _quick and _map, so it has to wait until all three exist.
    refreshRoom();
    SoundManager::playSound(CHANNEL_EFFECT, "fx_door.mp3");
    Relations::ask();
}

void RoomLayer::makeOwnersButtons(Node* panel) {
    addAt(panel,
          makeButton({.picture = "button_horn.png",
                      .size = SMALL_BUTTON,
                      .onClick =
                          [this] {
                              // Before the first list of members there is no entry for the player,
                              // and the button does nothing.
                              if (getRoom()->findMe()) setAlert(_advertisement.offer(this, *getRoom()));
                          }}),
          {SMALL_BUTTON_MARGIN, SMALL_BUTTON_Y});
    // Made without a picture; showQuickEntry picks one by the room's state.
    _quick = addAt(panel, makeButton({.size = SMALL_BUTTON, .onClick = [this] { toggleQuickEntry(); }}),
                   {panel->getWidth() - SMALL_BUTTON_MARGIN, SMALL_BUTTON_Y});
}

// --- What it shows ---

void RoomLayer::refreshPlace(int place) {
    _places->refresh(place, mayTouch());
}

void RoomLayer::refreshRoom() {
    const Room& room = *getRoom();
    _name->setTitle(room.getInfo().roomName);
    // Leaves 125 of the button's 165 for the name, so a long one doesn't run over the edges.
    fitWidth(_name->getTitleLabel(), NAME.width - 40);
    _name->setTouchEnabled(mayTouch() && room.isMine());
    _map->showDungeon(room.getDungeon(), room.getKind());
    // Being the owner is enough to change the name, but the dungeon can be chosen only on a normal
    // channel.
    _map->setEditable(mayTouch() && room.isMine() && room.getKind() == ChannelKind::Normal);
    showQuickEntry(room.getInfo().isQuick);
}

void RoomLayer::showQuickEntry(bool isQuick) {
    _quick->setPicture(ControlState::Normal, isQuick ? "button_room_quick2.png" : "button_room_quick1.png");
}

void RoomLayer::onReconnect() {
    RoomScreen::onReconnect();
    // Fetches the lists afresh; as on opening, their answer leads to a new question about the
    // members.
    Relations::ask();
}

// --- What the player does ---

void RoomLayer::onTouchEnded(Touch*) {
    _places->closeMenu();
}

// Who has said that they are ready no longer changes their gear. The owner is always ready.
void RoomLayer::showMember(const Character& member) {
    const RoomMember* me = getRoom()->findMe();
    if (isMe(member) && me && !me->isOwner && me->state == MemberState::Ready) {
        showError(text("0849"));
    } else {
        showCharacter(member);
    }
}

void RoomLayer::editName() {
    openOver(EditRoomNameLayer::create([this](const std::string& name) {
        // The title isn't set here. It changes when the server's message reaches Room::onName and
        // the room is refreshed.
        request::editRoomName(getRoom()->getInfo().channelNo, getRoom()->getInfo().roomNo, name);
    }));
}

void RoomLayer::chooseDungeon() {
    const Room& room = *getRoom();
    // Counted references, so the characters stay alive in the popup even if one of them leaves the
    // room meanwhile.
    std::vector<RefPtr<Character>> members;
    for (int place = 0; place < room.getPlaceCount(); ++place)
        if (const RoomMember* member = room.findMember(place)) members.push_back(member->character);
    openOver(SelectDungeonLayer::create(
        {.mode = SelectMode::Edit,
         .channelNo = room.getInfo().channelNo,
         .choice = room.getDungeon() ? DungeonChoice::of(*room.getDungeon()) : DungeonChoice(),
         .members = std::move(members),
         .onChoose = [&info = room.getInfo()](const DungeonChoice& choice) {
             // The info is the Room's own, held by reference, so the Room must still exist when
             // the choice is made.
             request::editDungeonInRoom(info.channelNo, info.roomNo, choice.difficulty, choice.chapter, choice.dNo);
         }}));
}

// Does nothing while the player's entry is unknown, as isMine would be false then and even an
// owner would be told off. The request carries the opposite of the present state, and the picture
// waits for the reply.
void RoomLayer::toggleQuickEntry() {
    if (!getRoom()->findMe()) return;
    if (!getRoom()->isMine()) {
        showError(text("0839"));
    } else if (startWaiting(this, KEY_UPDATE_QUICK_ENTER)) {
        request::updateQuickEnter(getRoom()->getInfo().isQuick ? 0 : 1, getRoom()->getInfo().roomNo);
    }
}

void RoomLayer::offerToRemove(const Character& member) {
    setAlert(Alert::show({.message = member.getName() + text("0372"),
                          .label1 = text("0002"),
                          .label2 = text("0373"),
                          .onButton2 =
                              [this, no = member.getUserNo()] {
                                  // The number is copied when the question is asked, because the
                                  // character may be gone by the time it is answered. It is the
                                  // user's number, not the character's.
                                  if (startWaiting(this, KEY_THROW_OUT_OTHER_USER)) request::throwOutOtherUser(no);
                              },
                          .asker = this}));
}

// --- What the server tells ---

void RoomLayer::onNetworkCallback(const ServerMessage& message) {
    // Both get each message and pick out their own keys.
    _relations.receive(message);
    RoomScreen::onNetworkCallback(message);
}

void RoomLayer::onNotification(const ServerMessage& message) {
    // The dungeon of the day isn't part of the room's info, so no message to the Room would bring
    // the new one onto the map.
    if (message.is(KEY_CHANGE_TODAY_CHALLENGE) && getRoom()->getKind() == ChannelKind::Challenge) refreshRoom();
}

void RoomLayer::onRelationChanged(const std::string& message) {
    // The callback gets only the server's text, not whom it concerns, so each place is drawn
    // again.
    for (int place = 0; place < getRoom()->getPlaceCount(); ++place) refreshPlace(place);
    setAlert(showMessage(message));
}

void RoomLayer::onQuickEntry(bool isQuick) {
    showQuickEntry(isQuick);
    getChat()->addSystemLine(text(isQuick ? "0840" : "0841"));
}

void RoomLayer::onCommitted() {
    RoomScreen::onCommitted();
    const Dungeon* dungeon = getRoom()->getDungeon();
    // Without a known dungeon there is neither a cost to show nor a choice to remember.
    if (!dungeon) return;
    _places->showCosts(dungeon->getRequiredFatigue());
    // The lobby offers it again.
    if (getRoom()->getKind() == ChannelKind::Normal) DungeonChoice::of(*dungeon).remember();
}

}  // namespace game
