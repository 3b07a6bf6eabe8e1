/*
 * Declares the page of the player's join requests, which holds them as records and draws a list
 * from these.
 */
#pragma once

#include <string>
#include <vector>

#include "guild/GuildPage.h"
#include "model/Guild.h"

namespace game {

// The guilds that the player has asked to join.
class GuildMyRequestLayer : public GuildPage {
public:
    static GuildMyRequestLayer* create() { return make<GuildMyRequestLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    struct Request {
        // Shared ownership: copies of a request in button handlers keep the guild alive after the
        // list has dropped it.
        RefPtr<Guild> guild;
        std::string date;
        bool isRejected = false;
    };

    Node* makeRow(const Request& request, RowPlace place);
    void offerToRemove(const Request& request);
    void onRequests(const ServerMessage& message);
    void onRemoved(const ServerMessage& message);

    // The list is given this vector's address, so after a change in place it must be reloaded, as
    // onRemoved() does.
    std::vector<Request> _requests;
};

}  // namespace game
