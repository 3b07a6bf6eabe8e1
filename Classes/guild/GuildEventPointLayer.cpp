/*
 * Shows the event points of the guild's members under a banner for the event. ask() sends the
 * request, onStandings() fills the banner and hands the members to the base page, and that calls
 * makeRow() for the rows. A change among the members makes the base page ask again.
 */
#include "guild/GuildEventPointLayer.h"

#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "lib/Numbers.h"
#include "model/Me.h"
#include "network/GuildRequests.h"
#include "records/EventBanner.h"
#include "records/Ranking.h"

namespace game {
namespace {

constexpr float RANK_END = 175;

}  // namespace

void GuildEventPointLayer::build() {
    makeFrame(text("0986"));
    needsGuild();
}

void GuildEventPointLayer::ask() {
    // Without a guild nothing is asked, so the note from needsGuild() stays alone on the page.
    if (myGuildNo() != 0) request::getGuildEventRankList();
}

Node* GuildEventPointLayer::makeRow(const GuildMember& member, RowPlace place) {
    NinePatch* row = makeMemberRow(member, place, RANK_END, [this, member] { open(member); });
    addRankValue(row, RANK_END, row->getWidth(), text("0987"), withCommas(member.eventPoints));
    return row;
}

void GuildEventPointLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GuildEventPointLayer> REPLIES[] = {
        {KEY_GET_GUILD_EVENT_RANK_LIST, &GuildEventPointLayer::onStandings},
        {KEY_UPDATE_GUILD_PEOPLE, &GuildEventPointLayer::onChange},
    };
    answer(this, REPLIES, message);
}

void GuildEventPointLayer::onStandings(const ServerMessage& message) {
    // Made with the first reply; later replies show their event in the same banner.
    if (!_banner) _banner = EventBanner::addTo(getFrame());
    _banner->show(message["eventInfo"]);
    showMembers(message["guildPeople"], RANKING_HEIGHT);
}

}  // namespace game
