#pragma once

#include <vector>

#include "guild/GuildMember.h"
#include "guild/GuildPage.h"

namespace game {

class EventBanner;

// What each member has done for the guild in the event that runs.
class GuildEventPointLayer : public GuildPage {
public:
    static GuildEventPointLayer* create() { return make<GuildEventPointLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    Node* makeRow(const GuildMember& member, RowPlace place);
    void open(const GuildMember& member);
    void onStandings(const ServerMessage& message);
    void onChange(const ServerMessage& message);

    EventBanner* _banner = nullptr;
    std::vector<GuildMember> _members;
};

}  // namespace game
