#pragma once

#include <functional>
#include <string>

#include "engine/base/Value.h"
#include "engine/net/SocketIo.h"
#include "lib/Game.h"
#include "network/ConnectionListener.h"
#include "network/OpenQuestions.h"

namespace game {

// The one connection to the game server. It sends the requests, knows whether one is unanswered, and opens itself again
// where that makes sense. The requests themselves stand in one file a server module.
class NetworkManager : public Ref {
public:
    // The state of normal play; a lost connection returns to the title.
    static constexpr const char* SERVER_MAIN = "SERVER_MAIN";
    // The state in which the connection stays open while the game-entry screen loads again.
    static constexpr const char* RETURN_ROOM = "RETURN_ROOM";

    static constexpr float REPLY_TIMEOUT = OpenQuestions::REPLY_TIMEOUT;

    static NetworkManager* getInstance();

    // Who hears of all that happens here. Start-up sets it before anything is sent.
    void setListener(ConnectionListener* listener) { _listener = listener; }

    void connect();
    // Ends the connection. It changes nothing itself; `onClose` does the rest.
    void disconnect();
    // Ends the connection and whatever state it was in without a word, for those who begin anew.
    void endSession();
    SocketIoClient* getClient() const { return _client; }
    // Whether the player is on the development server.
    static bool isOnDevelopmentServer();

    void setConnected(bool connected) { _isConnected = connected; }
    bool isConnected() const { return _isConnected; }
    // Whether the next close opens the connection again instead of returning to the title.
    void setReopens(bool reconnect) { _reopens = reconnect; }
    bool reopens() const { return _reopens; }
    std::string getState() const { return _state; }
    void setState(const std::string& state) { _state = state; }

    // Whether a request is unanswered: screens refuse what would send another.
    bool isLoading() const { return _isLoading; }
    // Whether the answer to a request of that name is still to come, whatever other message has come since.
    bool isAnswerDue(std::string_view key) const { return _questions.has(key); }
    void showLoading();
    void removeLoading();

    // Sends a request as it is; the functions in Request.h add what the server wants to know beside. What can't leave
    // is lost.
    void send(Question question, bool withLoadingIcon);

    // Takes what would go over the socket; for tests.
    void setWire(std::function<void(const std::string&)> wire) { _wire = std::move(wire); }

    // Takes a message as it comes over the socket.
    void onMessage(const std::string& text);

private:
    NetworkManager() = default;
    void onConnect();
    void onClose();
    void onError(const std::string& reason);
    void onReplyTimeout();
    void onReconnectReply(const ServerMessage& message);
    void dropClient();
    // Ends the connection for good.
    void giveUp();
    void reopen();
    // Forgets what was under way on a connection that is over.
    void reset();

    ConnectionListener* _listener = nullptr;
    RefPtr<SocketIoClient> _client;
    OpenQuestions _questions;
    std::function<void(const std::string&)> _wire;
    std::string _state = SERVER_MAIN;
    bool _isLoading = false;
    bool _isConnected = false;
    bool _reopens = false;
};

}  // namespace game
