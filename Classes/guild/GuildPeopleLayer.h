/*
 * Declares the page that asks for the guild's members and lays them out as rows.
 */
#pragma once

#include "guild/GuildMemberPage.h"

namespace game {

// The members of the player's guild.
class GuildPeopleLayer : public GuildMemberPage {
public:
    static GuildPeopleLayer* create() { return make<GuildPeopleLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;

private:
    void ask() override;
    Node* makeRow(const GuildMember& member, RowPlace place) override;
    void onPeople(const ServerMessage& message);

    // Null until onPeople has run for the first time.
    Label* _countLabel = nullptr;
};

}  // namespace game
