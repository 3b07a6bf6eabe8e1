/*
 * Turns one entry of a ranking's reply into a team, and tells who owned the party and whether the
 * player belongs to it.
 */
#include "records/ClearTeam.h"

#include <algorithm>

#include "model/GameData.h"
#include "model/Me.h"

namespace game {

ClearTeam ClearTeam::read(const JsonView& entry, const Dungeon& weeks) {
    // The team gets a dungeon of its own, so that setting the challenge flag below doesn't change
    // the game data or the week's dungeon.
    const Dungeon* known = gameData().findDungeon(entry["d_no"].asInt());
    ClearTeam team{.clearNo = entry["clear_no"].asInt(),
                   .dungeon = Dungeon::clone(known ? *known : weeks),
                   .time = entry["clear_time"].asText(),
                   .date = entry["reg_date"].asText()};
    if (entry["isChallenge"]) team.dungeon->setChallenge(entry["isChallenge"].asInt() == 1);
    for (const JsonView member : entry["characterList"]) {
        // Taken before the member is appended, so the size is the index it will get: the third
        // entry finds two members and notes 2.
        if (member["owner"].asInt() == 1) team.ownerIndex = team.members.size();
        team.members.emplace_back(Character::create(member));
    }
    return team;
}

const Character& ClearTeam::getOwner() const {
    static const RefPtr<Character> nobody = Character::create();
    return members.empty() ? *nobody : *members[ownerIndex];
}

bool ClearTeam::isOurs() const {
    return std::ranges::any_of(members, [](const auto& member) { return isMe(*member); });
}

}  // namespace game
