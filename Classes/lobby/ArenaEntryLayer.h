#pragma once

#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "lib/ServerTime.h"
#include "lobby/RoomInfo.h"
#include "toolkit/Popup.h"

namespace engine {
class Label;
}

namespace game {

struct ArenaEntryOptions {
    // The player has a room of their own, and this popup has left the screen.
    std::function<void(const RoomInfo& room)> enterRoom = {};
    std::function<void()> closed = {};
};

// The player's record in the arena and their tickets, of which a new room needs one.
class ArenaEntryLayer : public Popup {
public:
    static ArenaEntryLayer* create(ArenaEntryOptions options) { return make<ArenaEntryLayer>(std::move(options)); }

    bool init(ArenaEntryOptions options);
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void onClickClose() override;

private:
    void showRecord(const ServerMessage& record);
    void showTickets();
    void updateCountdown();
    void createRoom();

    void onTickets(const ServerMessage& message);
    void onRoom(const ServerMessage& message);

    ArenaEntryOptions _options;
    std::optional<ServerTime> _chargeTime;  // of the next ticket
    Node* _record = nullptr;
    Node* _tickets = nullptr;
    Label* _ticketLabel = nullptr;
    RVKControlButton* _create = nullptr;
};

}  // namespace game
