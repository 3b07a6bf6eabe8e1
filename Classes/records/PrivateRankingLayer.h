#pragma once

#include "model/Character.h"
#include "records/Ranking.h"
#include "toolkit/ListPage.h"

namespace game {

class EventBanner;

// Everybody by what they have gathered in the event that runs, or else by experience.
class PrivateRankingLayer : public ListPage {
public:
    static PrivateRankingLayer* create() { return make<PrivateRankingLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    struct Entry {
        RefPtr<Character> character;
        int64_t points = 0;
    };

    void onRanking(const ServerMessage& message);
    Node* makeRow(const Entry& entry, RowPlace place, Node* rank) const;

    EventBanner* _banner = nullptr;
    Ranking<Entry> _ranking;
};

}  // namespace game
