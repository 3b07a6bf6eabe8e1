#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>

struct lws;

namespace engine {

struct SocketIoAddress {
    std::string host;
    int port = 0;
    bool isSecure = false;
};

// One WebSocket that speaks the socket.io protocol. All of them run on one worker, which lives as long as the process.
class SocketIoConnection {
public:
    enum class Event { Connect, Message, Error, Close };
    // Hears of a connection on the worker, with the message or the reason. `Close` is the last event.
    using Handler = std::function<void(Event, std::string)>;

    static std::shared_ptr<SocketIoConnection> open(const std::string& address, Handler handler);
    // Trusts a certificate file on connections that are opened from now on.
    static void setCertificateFile(const std::string& path);
    // Waits until every packet has been handed to the system, at most the given time.
    static void flush(float seconds);

    void send(std::string packet);
    // Ends the connection after sending what is waiting, but does not wait long for a dead network.
    void close();

private:
    friend class SocketIoWorker;

    enum class Stage { Connecting, Handshake, Open };

    // What the worker calls. Those that return an int give what the socket library expects: -1 closes.
    void attend();
    int receive(const char* data, size_t size, bool isComplete);
    int handlePacket(const std::string& packet);
    int write();
    int handleSilence();
    void waitForPacket(int milliseconds);
    void fail(const std::string& reason);
    void end();

    Handler _handler;
    SocketIoAddress _address;
    std::string _certificateFile;

    // What follows belongs to the worker.
    lws* _socket = nullptr;
    Stage _stage = Stage::Connecting;
    int _longestSilence = 0;
    std::string _received;
    bool _isLeaving = false;
    bool _isGone = false;

    // What follows is guarded by the worker's lock.
    std::deque<std::string> _waiting;
    bool _isWriting = false;
    bool _isClosing = false;
    bool _hasEnded = false;
};

}  // namespace engine
