/*
 * Shows the ranking of guilds, with event points in the rows while the banner's event runs and
 * experience otherwise. onRanking reads the reply into _ranking, renews the banner and rebuilds
 * the list, whose rows come from makeRow. A touch on a row opens the details of that guild.
 */
#include "guild/GuildRankingLayer.h"

#include "core/Texts.h"
#include "guild/GuildDetailPopup.h"
#include "guild/GuildRow.h"
#include "lib/Numbers.h"
#include "network/HonorRequests.h"
#include "records/EventBanner.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float NAME_END = 160;

}  // namespace

void GuildRankingLayer::build() {
    makeFrame(text("0191"));
}

void GuildRankingLayer::ask() {
    request::getGuildRankList();
}

void GuildRankingLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GuildRankingLayer> REPLIES[] = {{KEY_GET_GUILD_RANK_LIST, &GuildRankingLayer::onRanking}};
    answer(this, REPLIES, message);
}

void GuildRankingLayer::onRanking(const ServerMessage& message) {
    const auto read = [](const JsonView& json) { return Entry{Guild::create(json), json["g_eventPoint"].asInt64()}; };
    // Replies can come more than once, so the earlier entries go first.
    _ranking.clear();
    for (const JsonView entry : message["rankList"]) _ranking.add(read(entry));
    // The player's own guild comes apart from the list and brings its own rank. It is left out if
    // the reply has none or if the ranking is empty.
    if (const JsonView own = message["myGuildInfo"]; own && !_ranking.isEmpty())
        _ranking.addOwn(own["rank"].asInt(), read(own));

    if (!_banner) _banner = EventBanner::addTo(getFrame(), text("0192"));
    // Must be up to date before the list is made, since makeRow asks the banner which value to
    // show.
    _banner->show(message["eventInfo"]);
    // The list gets the address of the rows, so they have to stay in the member _ranking and not
    // in a local.
    makeList(RANKING_HEIGHT, &_ranking.getRows(),
             showRanking<Entry>(
                 [this](const Entry& entry, RowPlace place, Node* rank) { return makeRow(entry, place, rank); },
                 [](const Entry& entry) { openPopup(GuildDetailPopup::create(entry.guild->getNo())); }));
}

Node* GuildRankingLayer::makeRow(const Entry& entry, RowPlace place, Node* rank) const {
    const Guild& guild = *entry.guild;
    NinePatch* row = makeGuildRow(guild, place, NAME_END, rank);
    const float end = row->getWidth() - MEMBER_COUNT_ROOM;
    if (_banner->isRunning()) {
        addRankValue(row, NAME_END, end, text("0172"), withCommas(entry.points));
    } else {
        addRankValue(row, NAME_END, end, "EXP:", withCommas(guild.getExp()));
    }
    addMemberCount(row, guild);
    return row;
}

}  // namespace game
