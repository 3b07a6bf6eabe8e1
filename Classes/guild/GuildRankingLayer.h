#pragma once

#include "guild/GuildPage.h"
#include "model/Guild.h"
#include "records/Ranking.h"

namespace game {

class EventBanner;

// All guilds by what they have achieved: in the event that runs, or else ever.
class GuildRankingLayer : public ListPage {
public:
    static GuildRankingLayer* create() { return make<GuildRankingLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    struct Entry {
        RefPtr<Guild> guild;
        int64_t points = 0;
    };

    void onRanking(const ServerMessage& message);
    Node* makeRow(const Entry& entry, RowPlace place, Node* rank) const;

    EventBanner* _banner = nullptr;
    Ranking<Entry> _ranking;
};

}  // namespace game
