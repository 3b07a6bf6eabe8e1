#include "guild/GuildEventPointLayer.h"

#include "constants/RequestKeys.h"
#include "core/ConfigManager.h"
#include "core/Util.h"
#include "network/NetworkManager.h"
#include "records/EventBanner.h"
#include "records/Ranking.h"

namespace game {
namespace {

constexpr float RANK_END = 175;

}  // namespace

void GuildEventPointLayer::build() {
    makeFrame(text("0986"));
    if (needsGuild()) NetworkManager::getGuildEventRankList();
}

Node* GuildEventPointLayer::makeRow(const GuildMember& member, RowPlace place) {
    NinePatch* row = makeMemberRow(member, place, RANK_END, [this, member] { open(member); });
    addRankValue(row, RANK_END, row->getWidth(), text("0987"), Util::comma(member.eventPoints));
    return row;
}

void GuildEventPointLayer::open(const GuildMember& member) {
    openMember(this, member, amMasterOf(_members), NetworkManager::getGuildEventRankList);
}

void GuildEventPointLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GuildEventPointLayer> REPLIES[] = {
        {KEY_GET_GUILD_EVENT_RANK_LIST, &GuildEventPointLayer::onStandings},
        {KEY_UPDATE_GUILD_PEOPLE, &GuildEventPointLayer::onChange},
    };
    answer(this, REPLIES, message);
}

void GuildEventPointLayer::onChange(const ServerMessage&) {
    NetworkManager::getGuildEventRankList();
}

void GuildEventPointLayer::onStandings(const ServerMessage& message) {
    _members = readGuildMembers(message["guildPeople"]);
    if (!_banner) {
        _banner = EventBanner::addTo(getFrame());
        makeList<GuildMember>(
            RANKING_HEIGHT, &_members,
            {.makeRow = [this](const GuildMember& member, RowPlace place) { return makeRow(member, place); },
             .onTouchRow = [this](const GuildMember& member) { open(member); }});
    }
    _banner->show(message["eventInfo"]);
    getList()->reloadData(true);
}

}  // namespace game
