#pragma once

#include "battle/scene/EntryMember.h"
#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

// A place in the party on the wait screen: who stands there, and whether they are ready.
inline constexpr Size MEMBER_BOX_SIZE{80, 120};
Node* makeMemberBox(const EntryMember& member, bool isMe);
// A place in the party that nobody takes.
Node* makeEmptyMemberBox();

}  // namespace game
