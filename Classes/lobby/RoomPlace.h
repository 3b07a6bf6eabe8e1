#pragma once

#include <optional>

#include "lib/JsonView.h"
#include "model/Character.h"

namespace game {

enum class MemberState { Standby, Ready, InResults };
// Nothing for a state that this version of the game doesn't know.
std::optional<MemberState> readMemberState(const JsonView& json);

struct RoomMember {
    RefPtr<Character> character;
    MemberState state = MemberState::Standby;
    bool isOwner = false;

    static RoomMember read(const JsonView& json);
};

// Somebody who has been asked in and has not answered yet.
struct RoomInvitation {
    RefPtr<Character> character;
    int count = 0;  // it runs out at 0
    int maxCount = 0;

    static RoomInvitation read(const JsonView& json, int maxCount);
    // How much of its time is left, from 0 to 1.
    float getShare() const;
};

struct RoomPlace {
    std::optional<RoomMember> member;
    std::optional<RoomInvitation> invitation;
    std::optional<bool> isLocked;  // empty where places have no locks
};

}  // namespace game
