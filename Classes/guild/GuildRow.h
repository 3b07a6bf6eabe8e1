#pragma once

#include "engine/render/NinePatch.h"
#include "lib/Game.h"
#include "toolkit/ListView.h"

namespace game {

class Guild;

// A row of guilds: emblem, name and level, with another ground for the player's own. What the list tells beyond that
// is added to the row that comes back.
//
// `mark` stands in front, such as a rank; the name ends before `nameEnd`.
NinePatch* makeGuildRow(const Guild& guild, RowPlace place, float nameEnd, Node* mark = nullptr);
// How many members it has, and may have, between an upright line and the row's end.
void addMemberCount(Node* row, const Guild& guild);
inline constexpr float MEMBER_COUNT_ROOM = 54;

// Its emblem in front of turning light, that high.
Node* makeShiningEmblem(const Guild& guild, float height);

}  // namespace game
