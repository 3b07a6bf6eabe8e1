/*
 * Holds the state of one room and changes it almost wholly through server messages: receive finds
 * the handler, the handler updates a place or the room's info, and an event tells the screen to
 * redraw. What the player does merely sends a request, and the reply brings the new state. The
 * first list of members opens the way for the messages about single places. Two timers run on the
 * node: a short pause after a change of readiness, and a repeated question about open invitations.
 */
#include "lobby/Room.h"

#include <algorithm>

#include "constants/PushKeys.h"
#include "core/Screen.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "lib/Numbers.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "model/Player.h"
#include "network/DungeonLobbyRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Reply.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float READY_PAUSE = 1;
constexpr float COUNT_INTERVAL = 1;

}  // namespace

bool Room::init(RoomInfo info, RoomEvents events) {
    _info = std::move(info);
    _events = std::move(events);
    // The number of places is fixed here, 3 or 5, and every later check of a place's number
    // measures against it.
    _places.resize(_info.isArena ? ARENA_PLACES : PARTY_PLACES);
    return Node::init();
}

void Room::receive(const ServerMessage& message) {
    static constexpr Reply<Room> ALWAYS[] = {
        {KEY_GET_USER_AND_SLOT_INFO_LIST, &Room::onMembers, &Room::onNoSeat},
        {KEY_EXIT_ROOM, &Room::onLeft, &Room::onLeft},
        {KEY_INVITE_CHARACTER, &Room::onInvited},
        {KEY_INVITE_COUNT, &Room::onInviteCount, &Room::onInviteCountRefused},
        {KEY_CHANGE_FATIGUE, &Room::onFatigue, &Room::onFatigueRefused},
        {KEY_UPDATE_QUICK_ENTER, &Room::onQuickEntry, &Room::onQuickEntryRefused},
        {KEY_THROW_OUT_OTHER_USER},
        {KEY_DIS_CONNECT_FOR_BATTLE},
    };
    static constexpr Reply<Room> ONCE_LOADED[] = {
        {KEY_ENTER_ROOM_OF_OTHER_USER, &Room::onEntered},
        {KEY_EXIT_ROOM_OF_OTHER_USER, &Room::onMemberLeft},
        {KEY_EDIT_SLOT_LOCK_STATE, &Room::onLocks},
        {KEY_INPUT_READY_BTN, &Room::onReady},
        {KEY_INVITE_OF_OTHER_USER, &Room::onInvitations},
        {KEY_EDIT_DUNGEON_IN_ROOM, &Room::onDungeon},
        {KEY_EDIT_ROOM_NAME, &Room::onName},
    };
    answer(this, ALWAYS, message);
    // Comes after the first table, because onMembers sets _isLoaded there. Until then a message
    // about a single place would be applied to places nobody has filled yet.
    if (_isLoaded) answer(this, ONCE_LOADED, message);
}

void Room::askForMembers() const {
    request::getUserAndSlotInfoList(_info.channelNo, _info.roomNo);
}

void Room::resume() {
    // The reply to an open question may be lost. Were the flag left set, askForInviteCount would
    // return early each time and never ask again.
    _isCountAsked = false;
    askForMembers();
}

// --- What it is like ---

Dungeon* Room::getDungeon() const {
    // The challenge channel ignores the room's own dungeon, so the result can change from day to
    // day while _info stays the same.
    return getKind() == ChannelKind::Challenge ? gameData().getTodayChallengeDungeon() : _info.dungeon.get();
}

RoomPlace* Room::placeAt(int place) {
    // Handlers read a missing slot number as -1, which ends here as null, just as 5 does in a room
    // of five.
    return place >= 0 && place < getPlaceCount() ? &_places[static_cast<size_t>(place)] : nullptr;
}

const RoomMember* Room::findMember(int place) const {
    if (place < 0 || place >= getPlaceCount() || !getPlace(place).member) return nullptr;
    return &*getPlace(place).member;
}

const RoomMember* Room::findOwner() const {
    const auto place = std::ranges::find_if(_places, [](const auto& p) { return p.member && p.member->isOwner; });
    return place == _places.end() ? nullptr : &*place->member;
}

// Gives -1 for someone who isn't here. findMember turns that into null, so findMe can pass the
// result on unchecked.
int Room::findPlaceOf(int characterNo) const {
    const auto sitsThere = [=](const RoomPlace& p) { return p.member && p.member->character->getNo() == characterNo; };
    const auto place = std::ranges::find_if(_places, sitsThere);
    return place == _places.end() ? -1 : static_cast<int>(place - _places.begin());
}

const RoomMember* Room::findMe() const {
    const Character* me = myCharacter();
    return me ? findMember(findPlaceOf(me->getNo())) : nullptr;
}

void Room::announce(int place) const {
    _events.placeChanged(place);
}

void Room::announceAll() const {
    for (int place = 0; place < getPlaceCount(); ++place) announce(place);
    _events.roomChanged();
}

// --- What the player does ---

void Room::toggleLock(int place) const {
    // Only the owner may do this, and only on an empty place whose lock state is known. In an
    // arena isLocked is never filled in, so nothing happens there.
    if (!isMine() || findMember(place) || !getPlace(place).isLocked) return;
    SoundManager::playSound(CHANNEL_EFFECT, "fx_door.mp3");
    // Sends the opposite of the present state: a locked place asks for 0, an open one for 1. The
    // place itself changes in onLocks.
    request::editSlotLockState(_info.channelNo, _info.roomNo, place, *getPlace(place).isLocked ? 0 : 1);
}

// The same request goes out for getting ready and for taking it back; onReady then stores the
// state the server names. In an arena the pause starts with the press, in a party only once the
// player is reported ready.
bool Room::toggleReady() {
    if (_isReadyPaused) return false;
    // A party lets one take back at once what one has just taken back.
    if (_info.isArena) pauseReady();
    request::inputReadyBtn(_info.channelNo, _info.roomNo);
    return true;
}

void Room::pauseReady() {
    _isReadyPaused = true;
    scheduleOnce("ready", READY_PAUSE, [this](float) { _isReadyPaused = false; });
}

// --- People and places ---

void Room::onMembers(const ServerMessage& message) {
    // Has to be read before the places are emptied below; 0 stands for no owner.
    const int formerOwner = findOwner() ? findOwner()->character->getNo() : 0;
    _isLoaded = true;
    // The list replaces everyone, so whoever it doesn't name is gone. Invitations and locks aren't
    // touched by this step.
    for (RoomPlace& place : _places) place.member.reset();
    for (const JsonView& entry : message["userList"])
        if (RoomPlace* place = placeAt(entry["slotNo"].asInt(-1))) place->member = RoomMember::read(entry);
    // Nobody locks the places of an arena.
    if (!_info.isArena)
        for (const JsonView& entry : message["slotInfoList"])
            if (RoomPlace* place = placeAt(entry["slotNo"].asInt(-1)))
                place->isLocked = entry["lockState"].asInt() == 1;
    // Whom the former owner has asked in can't come any more.
    if (!findOwner() || findOwner()->character->getNo() != formerOwner) {
        // Also runs on the first list, when there was no former owner to compare with.
        for (RoomPlace& place : _places) place.invitation.reset();
        stopCounting();
    }
    announceAll();
}

// The connection may have taken with it that the player has left. The answer to this ends the room in any case.
void Room::onNoSeat(const ServerMessage&) {
    request::exitRoom();
}

void Room::onEntered(const ServerMessage& message) {
    const JsonView json = message["userInfo"];
    const int no = json["slotNo"].asInt(-1);
    RoomPlace* place = placeAt(no);
    if (!place) return;
    place->member = RoomMember::read(json);
    // Told before the invitation is looked up, since that may sit on another place than the one
    // the guest took; endInvitation announces its own place.
    announce(no);
    // A place that was kept for a guest is open again once they leave.
    if (endInvitation(place->member->character->getNo()) && isMine() && place->isLocked)
        request::editSlotLockState(_info.channelNo, _info.roomNo, no, 0);
}

void Room::onMemberLeft(const ServerMessage& message) {
    const int no = findPlaceOf(message["userInfo"]["cNo"].asInt());
    if (no < 0) return;
    // Must be read before the reset, which destroys the entry that findMember points to.
    const bool wasOwner = findMember(no)->isOwner;
    placeAt(no)->member.reset();
    announce(no);
    // The server knows who owns the room now, and seats the teams of the arena.
    if (wasOwner || _info.isArena) askForMembers();
}

void Room::onLocks(const ServerMessage& message) {
    for (const JsonView& entry : message["slotInfoList"]) {
        const int no = entry["slotNo"].asInt(-1);
        RoomPlace* place = placeAt(no);
        // A place without a known lock state stays without one, which keeps the places of an arena
        // free of locks.
        if (!place || !place->isLocked) continue;
        place->isLocked = entry["lockState"].asInt() == 1;
        announce(no);
    }
}

void Room::onReady(const ServerMessage& message) {
    const JsonView json = message["userInfo"];
    const int no = json["slotNo"].asInt(-1);
    SoundManager::playSound(CHANNEL_EFFECT, "fx_button03.mp3");
    const auto state = readMemberState(json["state"]);
    // The message counts only if the character sits where it says. If it names place 2 but our
    // list has them on 3, or nowhere, the state is dropped, though the sound has been played.
    if (no < 0 || findPlaceOf(json["cNo"].asInt()) != no || !state) return;
    placeAt(no)->member->state = *state;
    // Both pointers lead into _places, so equal addresses mean the player's own entry.
    if (!_info.isArena && state == MemberState::Ready && findMember(no) == findMe()) pauseReady();
    announce(no);
}

void Room::onFatigue(const ServerMessage& message) {
    const int no = findPlaceOf(message["cNo"].asInt());
    if (no < 0) return;
    Character* character = findMember(no)->character;
    // The server sends the difference, not the new total: 40 with an addFatigue of 5 becomes 45.
    character->setFatigue(addSafely(character->getFatigue(), message["addFatigue"].asInt()));
    announce(no);
}

void Room::onFatigueRefused(const ServerMessage& message) {
    if (message.claimRefusal()) showMessage(text("0376"));
}

// --- The room itself ---

void Room::onDungeon(const ServerMessage& message) {
    Dungeon* dungeon = gameData().findDungeon(message["dNo"].asInt());
    // Difficulty and chapter must fit the dungeon found; otherwise the former one stays, and the
    // screen is redrawn with it.
    if (dungeon && dungeon->hasDifficulty(message["difficulty"].asText()) &&
        dungeon->isInChapter(message["chapter"].asInt()))
        _info.dungeon = dungeon;
    _events.roomChanged();
}

void Room::onName(const ServerMessage& message) {
    _info.roomName = message["roomName"].asText();
    _events.roomChanged();
}

void Room::onQuickEntry(const ServerMessage& message) {
    _info.isQuick = message["isQuick"].asInt() == 1;
    _events.quickEntrySet(_info.isQuick);
}

void Room::onQuickEntryRefused(const ServerMessage& message) {
    if (message.claimRefusal()) showError(message.getText());
}

void Room::onLeft(const ServerMessage& message) {
    // Not every reply names a room. This handler serves success and refusal alike, so the room
    // ends for the screen either way.
    if (const JsonView room = message["leftRoom"]) player().addClosedRoom(room.asInt());
    _events.left();
}

// --- Invitations ---

void Room::onInvited(const ServerMessage&) {
    askForInviteCount();
}

void Room::askForInviteCount() {
    // Lets one question be open at a time: a slow reply makes the timer's next ticks pass without
    // sending.
    if (std::exchange(_isCountAsked, true)) return;
    request::inviteCount(_info.roomNo);
}

// Keeps the questions going. An invitation asks once; a reply with entries starts the timer, which
// asks each second, and the first empty reply stops it. The counts themselves reach the places
// through onInvitations.
void Room::onInviteCount(const ServerMessage& message) {
    _isCountAsked = false;
    if (message["inviteCountList"].size() == 0) {
        stopCounting();
    } else if (!std::exchange(_isCounting, true)) {
        schedule("invitations", COUNT_INTERVAL, [this](float) { askForInviteCount(); });
    }
}

void Room::onInviteCountRefused(const ServerMessage& message) {
    _isCountAsked = false;
    stopCounting();
    showRefusal(message);
}

void Room::stopCounting() {
    _isCounting = false;
    unschedule("invitations");
}

void Room::onInvitations(const ServerMessage& message) {
    // The copy shows which places lose their invitation, for those must be redrawn too.
    std::vector<RoomPlace> before = _places;
    for (RoomPlace& place : _places) place.invitation.reset();
    // One less than the server's number: a maxCount of 30 is handed on as 29.
    const int maxCount = addSafely(message["maxCount"].asInt(), -1);
    for (const JsonView& entry : message["inviteCountList"])
        if (RoomPlace* place = placeAt(entry["slot_no"].asInt(-1)); place && entry["count"].asInt() > 0)
            place->invitation = RoomInvitation::read(entry, maxCount);
    // Places with an invitation before or now are announced, even if it is the same one, as its
    // count may have moved on.
    for (int no = 0; no < getPlaceCount(); ++no)
        if (getPlace(no).invitation || before[static_cast<size_t>(no)].invitation) announce(no);
}

// The invited one has come. True when there was such an invitation.
bool Room::endInvitation(int characterNo) {
    const auto isTheirs = [=](const RoomPlace& place) {
        return place.invitation && place.invitation->character->getNo() == characterNo;
    };
    const auto place = std::ranges::find_if(_places, isTheirs);
    if (place == _places.end()) return false;
    place->invitation.reset();
    announce(static_cast<int>(place - _places.begin()));
    // With two guests invited, the first arrival leaves the timer running and the second ends it.
    if (std::ranges::none_of(_places, [](const RoomPlace& p) { return p.invitation.has_value(); })) stopCounting();
    return true;
}

}  // namespace game
