#pragma once

#include "guild/GuildPage.h"
#include "model/Guild.h"

namespace game {

// The guild at a glance and what its skills do; without a guild, the way to one of one's own.
class GuildInfoLayer : public GuildPage {
public:
    static GuildInfoLayer* create() { return make<GuildInfoLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void showNoGuild();
    void showGuild();
    void addEmblem(Node* head);
    void addProgress(Node* box);
    void addFacts(Node* box);
    void showSkills();

    void onGuild(const ServerMessage& message);
    void onMinTaxRate(const ServerMessage& message);
    void onChange(const ServerMessage& message);

    RefPtr<Guild> _guild;
    bool _amMaster = false;
    Node* _head = nullptr;
    Label* _taxLabel = nullptr;
};

}  // namespace game
