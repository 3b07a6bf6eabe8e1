#pragma once

#include <string_view>
#include <vector>

#include "core/ServerMessage.h"
#include "engine/control/Control.h"
#include "engine/scene/Layer.h"
#include "lib/Game.h"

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
    // The connection broke and is back. What was asked before may have happened, but its answer won't come any more.
    virtual void onReconnect() {}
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
    // Shows anew who the player is and what waits for them, where the screen shows it: level, guild, counts, events.
    virtual void refreshNews() {}
    // Asks again for what the screen shows.
    void onReconnect() override { ask(); }
    // The back key was pressed while this screen itself waited for it, rather than a button.
    virtual void onBackKey() { removeFromParent(); }
    // Whether the village's map, menu and bottom controls take touches.
    virtual void setVillageTouchable(bool) {}

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*) override { return true; }

    // Until the answer of that name the screen waits, and the control stays disabled. Before a request of the player's
    // own, call `startWaiting` in `toolkit/Alert.h`, which also refuses a second one.
    void waitFor(std::string_view key, Control* control = nullptr);
    bool isWaiting(std::string_view key) const;

    // Ends the waiting that the message answers, then calls `onNetworkCallback`.
    void receive(const ServerMessage& message);
    // Ends all waiting, then calls `onReconnect`.
    void resume();

protected:
    Screen() = default;

    // Makes what the screen shows. It runs once, on the first entry, however often the screen leaves the stage and
    // returns.
    virtual void build() {}
    // Asks the server for the rest: once the screen is built, and again when the connection was lost and is back.
    virtual void ask() {}

    // The back key acts on this node, or on the screen itself, while the screen is on the stage.
    void takeBackKey(Node* node);

    // The whole-server chat stays away while the screen is on the stage, however many screens want that.
    void hideChat();

    // Does nothing: in a table of answers, for a refusal that the player need not hear of.
    void ignore(const ServerMessage&) {}

private:
    struct Waiting {
        std::string_view key;
        RefPtr<Control> control;
    };

    void stopWaiting(std::string_view key);
    void stopAllWaiting();

    std::vector<RefPtr<Node>> _backKeyNodes;  // null is the screen itself
    std::vector<Waiting> _waiting;
    bool _isBuilt = false;
    bool _hidesChat = false;
};

}  // namespace game
