#pragma once

#include <string>
#include <vector>

#include "guild/GuildPage.h"

namespace game {

// What has happened in the player's guild, the newest first.
class GuildHistoryLayer : public GuildPage {
public:
    static GuildHistoryLayer* create() { return make<GuildHistoryLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    struct Event {
        std::string date;
        std::string timeNote;
        std::string content;
    };

    void askForPage();
    static Node* makeRow(const Event& event, RowPlace place);
    void onHistory(const ServerMessage& message);

    std::vector<Event> _events;
    int _limit = 0;  // how many the pages that have come may hold
    bool _awaitsPage = false;
};

}  // namespace game
