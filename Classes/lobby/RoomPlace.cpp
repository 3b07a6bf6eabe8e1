/*
 * Turns the server's JSON into the members and invitations of a room. Both go through
 * readCharacter, which accepts two spellings for some keys, and add what is their own: state and
 * ownership, or the countdown.
 */
#include "lobby/RoomPlace.h"

#include <algorithm>

#include "lib/Numbers.h"
#include "model/GameData.h"
#include "model/Guild.h"
#include "model/Job.h"

namespace game {
namespace {

// Rooms spell their people in their own way, and not always the same.
Character* readCharacter(const JsonView& json) {
    Character* character = Character::create();
    const auto either = [&json](const char* one, const char* other) {
        const JsonView member = json[one];
        return member ? member : json[other];
    };
    // The first spelling wins if both are there. Without either, the user number that the new
    // character came with is kept.
    character->setUserNo(either("userNo", "user_no").asInt(character->getUserNo()));
    character->setNo(either("cNo", "c_no").asInt());
    character->setName(json["cName"].asText());
    character->setLevel(json["cLv"].asInt());
    character->setFatigue(json["fatigue"].asInt());
    character->setArenaTicket(either("c_arenaTicket", "arenaTicket").asInt());
    character->setClearedDungeons(json);
    character->setJob(gameData().findJob(json["jNo"].asInt()));
    character->setJobSkin(json["jobSkin"].asInt());
    character->getGuild()->setNo(json["gNo"].asInt());
    character->getGuild()->setEmblem(JsonDocument::copy(json["gEmblem"]));
    return character;
}

}  // namespace

std::optional<MemberState> readMemberState(const JsonView& json) {
    const std::string state = json.asText();
    if (state == "STANBY") return MemberState::Standby;
    if (state == "READY") return MemberState::Ready;
    if (state == "FINBATTLE") return MemberState::InResults;
    return {};
}

// An unknown state counts as standby here, whereas readMemberState by itself lets the caller
// notice it.
RoomMember RoomMember::read(const JsonView& json) {
    return {.character = readCharacter(json),
            .state = readMemberState(json["state"]).value_or(MemberState::Standby),
            .isOwner = json["owner"].asInt() == 1};
}

RoomInvitation RoomInvitation::read(const JsonView& json, int maxCount) {
    return {.character = readCharacter(json), .count = json["count"].asInt(), .maxCount = maxCount};
}

// The share is 1 at maxCount - 1 and 0 at a count of 1. With a maxCount of 10 there are 8 steps: 9
// gives 1, 5 gives 0.5, and the clamp holds 10 at 1 and 0 at 0. A maxCount of 2 or less leaves no
// steps and would divide by zero or less, so it gives 0.
float RoomInvitation::getShare() const {
    const int steps = addSafely(maxCount, -2);
    return steps < 1 ? 0 : std::clamp(static_cast<float>(count - 1) / static_cast<float>(steps), 0.0f, 1.0f);
}

}  // namespace game
