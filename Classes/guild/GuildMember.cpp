/*
 * Reads guild members from server data and gives the guild's pages their common parts: the start
 * of a member's row, the rank badge and what a touch on a member opens. A page reads its entries
 * with GuildMember::read() and builds rows with makeMemberRow(), then passes a touched member to
 * openMember(). Nothing is kept here between calls; the page owns the members.
 */
#include "guild/GuildMember.h"

#include <algorithm>

#include "constants/Colours.h"
#include "growth/CharacterPopup.h"
#include "guild/GuildPeopleDetailLayer.h"
#include "guild/GuildSettingLayer.h"
#include "model/Guild.h"
#include "model/Me.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float GAP = 5;
constexpr Size BADGE{40, 13};
constexpr int BADGE_OPACITY = 230;

}  // namespace

GuildMember GuildMember::read(const JsonView& entry) {
    return {.character = Character::create(entry),
            .message = entry["g_msg"].asText(),
            .permission = entry["g_permission"].asInt(),
            .presence = Presence::read(entry),
            .joinDate = entry["g_regDate"].asText(),
            .eventPoints = entry["g_rankPoint"].asInt64()};
}

bool amMasterOf(const std::vector<GuildMember>& members) {
    // Both must hold for the same entry: the rank of master and being the player. An empty list
    // gives false, so nobody counts as master before the members have come.
    return std::ranges::any_of(members, [](const GuildMember& member) {
        return member.permission == GUILD_MASTER && isMe(*member.character);
    });
}

NinePatch* makeMemberRow(const GuildMember& member, RowPlace place, float rankEnd, Control::Handler onClickFace) {
    // Numbers count from 1, so the row with index 0 shows 1.
    NinePatch* row =
        makeCharacterRow(*member.character, place,
                         {.number = place.index + 1, .nameEnd = rankEnd, .onClickFace = std::move(onClickFace)});
    // The badge ends GAP before rankEnd: with 175 it spans 130 to 170.
    addAt(row, makeRankBadge(member.permission), {rankEnd - GAP, row->getHeight() / 2 - 1}, ANCHOR_TOP_RIGHT);
    addSeparator(row, rankEnd);
    return row;
}

Node* makeRankBadge(int permission) {
    Label* name = makeLabel(Guild::getPermissionName(permission), 8, Guild::getPermissionColor(permission), {});
    // Long rank names are fitted into 40 - 4 = 36, which leaves 2 at each side.
    fitWidth(name, BADGE.width - 4);
    NinePatch* badge = NinePatch::create("box_general.png", BADGE);
    badge->setColor(COLOR_NEAR_BLACK);
    badge->setOpacity(BADGE_OPACITY);
    Node* box = Node::create();
    box->setContentSize(BADGE);
    // Plate and name are siblings in a plain box, so tint and opacity are set on the plate itself;
    // the name lies above it by its order of 1.
    addAt(box, badge, centreOf(box));
    addAt(box, name, centreOf(box), ANCHOR_CENTER, 1);
    return box;
}

void openMember(Node* page, const GuildMember& member, bool amMaster, std::function<void()> onChanged) {
    // For the player's own row amMaster and onChanged go unused: the settings overlay gets
    // neither.
    if (isMe(*member.character)) {
        openOver(page, GuildSettingLayer::create(GuildSettings::OfMember));
    } else {
        showCharacter({.no = member.character->getNo(),
                       .beside = GuildPeopleDetailLayer::create(page, member, amMaster, std::move(onChanged))});
    }
}

}  // namespace game
