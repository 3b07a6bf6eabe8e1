#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "core/ServerMessage.h"
#include "engine/scene/Node.h"
#include "lobby/RoomInfo.h"
#include "lobby/RoomPlace.h"

namespace game {

// Hear what happens in a room.
struct RoomEvents {
    std::function<void(int place)> placeChanged;
    // Its name, its dungeon or whose it is.
    std::function<void()> roomChanged;
    std::function<void(bool isQuick)> quickEntrySet;
    std::function<void()> left;
};

// A room as the server tells of it: who sits where, who is invited and who is ready. It shows nothing; its screen hands
// the server's messages in. It stands on the stage so that its timers run.
class Room : public Node {
public:
    static constexpr int PARTY_PLACES = 5;
    static constexpr int ARENA_PLACES = 3;

    static Room* create(RoomInfo info, RoomEvents events) { return make<Room>(std::move(info), std::move(events)); }
    bool init(RoomInfo info, RoomEvents events);

    void receive(const ServerMessage& message);
    // Asks who is there; nothing else counts before the first answer.
    void askForMembers() const;
    // Goes on after a loss of the connection, which may have taken answers with it.
    void resume();

    // --- What it is like ---
    const RoomInfo& getInfo() const { return _info; }
    ChannelKind getKind() const { return getChannelKind(_info.channelNo); }
    // That of the day on the challenge channel. Null when this version of the game doesn't know it.
    Dungeon* getDungeon() const;

    int getPlaceCount() const { return static_cast<int>(_places.size()); }
    const RoomPlace& getPlace(int place) const { return _places[static_cast<size_t>(place)]; }
    // Who has a place; null for an empty one, and for one that the room doesn't have.
    const RoomMember* findMember(int place) const;
    const RoomMember* findOwner() const;
    // The player's own entry; null while the server hasn't told who is there.
    const RoomMember* findMe() const;
    bool isMine() const { return findMe() && findMe()->isOwner; }
    bool isLoaded() const { return _isLoaded; }
    bool isAwaitingGuests() const { return _isCounting; }

    // --- What the player does ---
    void toggleLock(int place) const;
    // False when the last change is too fresh.
    bool toggleReady();

private:
    RoomPlace* placeAt(int place);
    int findPlaceOf(int characterNo) const;
    void announce(int place) const;
    void announceAll() const;
    void pauseReady();

    void onMembers(const ServerMessage& message);
    void onNoSeat(const ServerMessage& message);
    void onEntered(const ServerMessage& message);
    void onMemberLeft(const ServerMessage& message);
    void onLocks(const ServerMessage& message);
    void onReady(const ServerMessage& message);
    void onFatigue(const ServerMessage& message);
    void onFatigueRefused(const ServerMessage& message);

    void onDungeon(const ServerMessage& message);
    void onName(const ServerMessage& message);
    void onQuickEntry(const ServerMessage& message);
    void onQuickEntryRefused(const ServerMessage& message);
    void onLeft(const ServerMessage& message);

    void onInvited(const ServerMessage& message);
    void onInviteCount(const ServerMessage& message);
    void onInviteCountRefused(const ServerMessage& message);
    void onInvitations(const ServerMessage& message);
    void askForInviteCount();
    bool endInvitation(int characterNo);
    void stopCounting();

    RoomInfo _info;
    RoomEvents _events;
    std::vector<RoomPlace> _places;
    bool _isLoaded = false;
    bool _isCounting = false;  // the invitations' time
    bool _isCountAsked = false;
    bool _isReadyPaused = false;
};

}  // namespace game
