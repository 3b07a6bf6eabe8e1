#pragma once

#include <string>
#include <vector>

#include "model/Character.h"
#include "toolkit/CharacterRow.h"

namespace game {

// What a member may do.
enum GuildPermission { GUILD_NO_RANK = -1, GUILD_MEMBER = 0, GUILD_OFFICER = 1, GUILD_MASTER = 2 };

struct GuildMember {
    RefPtr<Character> character;
    std::string message;
    int permission = GUILD_MEMBER;
    Presence presence;
    std::string joinDate;
    int64_t eventPoints = 0;

    static GuildMember read(const JsonView& entry);
};

// Whether the player leads the guild.
bool amMasterOf(const std::vector<GuildMember>& members);

// A row up to the member's rank, which stands before `rankEnd`; the face opens what the row does.
NinePatch* makeMemberRow(const GuildMember& member, RowPlace place, float rankEnd, Control::Handler onClickFace);
// The name of a rank on a dark plate.
Node* makeRankBadge(int permission);
// The player's own settings, which open over the page, or another member's card. `onChanged` runs after the card has
// changed something.
void openMember(Node* page, const GuildMember& member, bool amMaster, std::function<void()> onChanged);

}  // namespace game
