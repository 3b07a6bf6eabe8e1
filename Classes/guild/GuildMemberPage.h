#pragma once

#include <vector>

#include "guild/GuildMember.h"
#include "guild/GuildPage.h"

namespace game {

// A page with a row for each member, which opens the member's card. It asks the server again when one of them changes.
class GuildMemberPage : public GuildPage {
public:
    void onNotification(const ServerMessage& message) override;

protected:
    GuildMemberPage() = default;

    virtual Node* makeRow(const GuildMember& member, RowPlace place) = 0;

    // The "guildPeople" of a reply, in a box of that height.
    void showMembers(const JsonView& people, float boxHeight);
    void open(const GuildMember& member);
    void onChange(const ServerMessage&) { ask(); }

private:
    std::vector<GuildMember> _members;
};

}  // namespace game
