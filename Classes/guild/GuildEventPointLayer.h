#pragma once

#include "guild/GuildMemberPage.h"

namespace game {

class EventBanner;

// What each member has done for the guild in the event that runs.
class GuildEventPointLayer : public GuildMemberPage {
public:
    static GuildEventPointLayer* create() { return make<GuildEventPointLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    void ask() override;
    Node* makeRow(const GuildMember& member, RowPlace place) override;
    void onStandings(const ServerMessage& message);

    EventBanner* _banner = nullptr;
};

}  // namespace game
