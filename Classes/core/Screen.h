#pragma once

#include <string_view>

#include "core/Game.h"
#include "core/ServerMessage.h"
#include "engine/scene/Layer.h"

namespace game {

// What a screen is, for those who must know which one is open.
enum class ScreenRole {
    Other,
    Title,
    GameEntry,
    CharacterSelect,
    Village,
    DungeonLobby,
    Room,
    ArenaRoom,
    EnterBattle,
    BattleScene,
    Battle,
    Guild,  // any of the guild's screens
    Attendance,
};

// Hears the game server while it is registered.
class NetworkScreen {
public:
    virtual ~NetworkScreen() = default;
    // The connection is up; only the game-entry screen waits for it.
    virtual void onNetworkConnect() {}
    // Every reply, and every push that is no notification.
    virtual void onNetworkCallback(const ServerMessage&) {}
    // A notification, after its data has changed and before its banner shows.
    virtual void onNotification(const ServerMessage&) {}
    // No message for 15 seconds after a request; only the battle's entry screen is asked.
    virtual void onReplyTimeout() {}
};

// The base of every screen and popup that talks to the server. On entering the stage it registers itself and takes
// all touches, one at a time; on leaving it undoes both.
class Screen : public Layer, public NetworkScreen {
public:
    virtual ScreenRole getRole() const { return ScreenRole::Other; }
    // Shows gold and diamonds anew, where the screen shows them.
    virtual void refreshWallet() {}
    // The back key, when this screen itself waits for it rather than a button.
    virtual void onBackKey() { removeFromParent(); }
    // Map, menu and bottom controls of the village.
    virtual void setAllTouchEnabled2(bool) {}

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }

protected:
    Screen() = default;
};

// A screen's answers, one function a message key:
//
//     static constexpr Reply<ShopLayer> REPLIES[] = {
//         {KEY_GET_SALE_ITEM_LIST, &ShopLayer::onSaleItems},
//     };
//     void ShopLayer::onNetworkCallback(const ServerMessage& message) { answer(this, REPLIES, message); }
template <class S>
struct Reply {
    std::string_view key;
    void (S::*function)(const ServerMessage&);
};

// True when one of the functions was concerned.
template <class S, size_t N>
bool answer(S* screen, const Reply<S> (&replies)[N], const ServerMessage& message) {
    for (const auto& reply : replies) {
        if (!message.is(reply.key)) continue;
        (screen->*reply.function)(message);
        return true;
    }
    return false;
}

}  // namespace game
