/*
 * Declares the page of applicants, which keeps them and the player's permission between replies so
 * that rows and buttons can be made from both.
 */
#pragma once

#include <vector>

#include "guild/GuildPage.h"
#include "model/Character.h"

namespace game {

class RVKControlButton;

// Who wants to join the player's guild. Those who lead it decide.
class GuildRequestLayer : public GuildPage {
public:
    static GuildRequestLayer* create() { return make<GuildRequestLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    using Decide = void (*)(int characterNo);

    Node* makeRow(const Character& applicant, RowPlace place);
    RVKControlButton* makeDecision(const char* textKey, const char* picture, int characterNo, const char* request,
                                   Decide decide);
    void onRequests(const ServerMessage& message);
    void onDecided(const ServerMessage& message);
    void onNotDecided(const ServerMessage& message);
    void onCount(const ServerMessage& message);

    // Null until the first list arrives, then hidden whenever nobody has applied.
    Label* _note = nullptr;
    // The list view holds this vector's address, so change it in place and reload the list
    // afterwards.
    std::vector<RefPtr<Character>> _applicants;
    // Comes with each list and is compared with GUILD_OFFICER.
    int _permission = 0;
};

}  // namespace game
