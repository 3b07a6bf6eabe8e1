#pragma once

namespace game {

class ServerMessage;

// What the connection tells of itself. It knows neither the player's records nor what is on the stage.
class ConnectionListener {
public:
    virtual ~ConnectionListener() = default;

    // The connection is up for the first time.
    virtual void onConnect() = 0;
    // Whatever the server says, deciphered.
    virtual void onMessage(const ServerMessage& message) = 0;

    // A request waits for its answer, or none does any more.
    virtual void onLoading(bool isLoading) = 0;
    // The server has been silent for too long. The connection ends, unless this says that someone goes on without the
    // answer.
    virtual bool onReplyTimeout() = 0;

    // The connection broke and is about to be opened again; this comes before each attempt.
    virtual void onReopen() = 0;
    // The server has taken the player back, with this answer.
    virtual void onReconnect(const ServerMessage& message) = 0;
    // The server has not, and said why; the connection ends.
    virtual void onSentAway(const std::string& reason) = 0;

    // The connection is over.
    virtual void onClose() = 0;
    // The connection could not be opened, or failed.
    virtual void onError() = 0;
};

}  // namespace game
