#pragma once

#include <vector>

#include "guild/GuildMember.h"
#include "guild/GuildPage.h"

namespace game {

// The members of the player's guild.
class GuildPeopleLayer : public GuildPage {
public:
    static GuildPeopleLayer* create() { return make<GuildPeopleLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    Node* makeRow(const GuildMember& member, RowPlace place);
    void open(const GuildMember& member);
    void onPeople(const ServerMessage& message);
    void onChange(const ServerMessage& message);

    std::vector<GuildMember> _members;
    Label* _countLabel = nullptr;
};

}  // namespace game
