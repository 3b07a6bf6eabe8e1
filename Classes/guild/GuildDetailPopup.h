/*
 * Declares a popup opened for one guild number, which takes server replies and notifications
 * itself and keeps its own flags for joining and for being filled.
 */
#pragma once

#include "model/Guild.h"
#include "toolkit/Popup.h"

namespace game {

enum class GuildCard { MayJoin, OnlyLook };

// The card of any guild. Who has no guild may ask to join from it.
class GuildDetailPopup : public Popup {
public:
    // A caller that gives just a number gets the MayJoin card; GuildMyRequestLayer passes
    // OnlyLook, as its guilds have been asked already.
    static GuildDetailPopup* create(int guildNo, GuildCard card = GuildCard::MayJoin) {
        return make<GuildDetailPopup>(guildNo, card);
    }
    bool init(int guildNo, GuildCard card);

    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;
    void onClickClose() override;

private:
    void onDetail(const ServerMessage& message);
    void onNoDetail(const ServerMessage& message);
    void onJoinAnswer(const ServerMessage& message);
    void addHead(const Guild& guild);
    void addFacts(const Guild& guild);

    int _guildNo = 0;
    bool _mayJoin = false;
    bool _isFilled = false;
};

}  // namespace game
