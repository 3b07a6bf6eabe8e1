#include "engine/net/SocketIo.h"

#include <utility>

#include "engine/base/Director.h"
#include "engine/net/SocketIoConnection.h"
#include "engine/net/SocketIoPacket.h"

namespace engine {

using Event = SocketIoConnection::Event;

// Main thread only. Calls that are still under way when the client has gone find it null.
struct SocketIoClient::State {
    SocketIoClient* client = nullptr;
    SocketIoEvents events;
    bool isMuted = false;
    std::shared_ptr<SocketIoConnection> connection;
    bool isOpen = false;

    void handle(Event event, const std::string& text) {
        if (!client) return;
        switch (event) {
            case Event::Connect:
                isOpen = true;
                if (!isMuted) events.onConnect();
                break;
            case Event::Message:
                if (!isMuted) events.onMessage(text);
                break;
            case Event::Error:
                if (!isMuted) events.onError(text);
                break;
            case Event::Close:
                close();
                break;
        }
    }

    void close() {
        isOpen = false;
        connection = nullptr;
        SocketIoClient* closed = std::exchange(client, nullptr);
        if (!isMuted) events.onClose();
        closed->release();
    }
};

SocketIoClient::SocketIoClient() : _state(std::make_shared<State>()) {}

SocketIoClient::~SocketIoClient() = default;

SocketIoClient* SocketIoClient::connect(const std::string& address, SocketIoEvents events) {
    // Its first reference is given up after `onClose`.
    auto* client = new SocketIoClient;
    client->_state->client = client;
    client->_state->events = std::move(events);
    client->_state->connection =
        SocketIoConnection::open(address, [state = client->_state](Event event, std::string text) {
            Director::getInstance()->post([state, event, text = std::move(text)] { state->handle(event, text); });
        });
    return client;
}

void SocketIoClient::send(const std::string& text) {
    if (_state->isOpen) _state->connection->send(makeMessagePacket(text));
}

void SocketIoClient::disconnect() {
    if (!_state->connection) return;
    _state->connection->close();
    // Not left to the network, which may be dead.
    Director::getInstance()->post([state = _state] { state->handle(Event::Close, {}); });
}

bool SocketIoClient::isOpen() const {
    return _state->isOpen;
}

void SocketIoClient::mute() {
    _state->isMuted = true;
}

void SocketIoClient::setCertificateFile(const std::string& path) {
    SocketIoConnection::setCertificateFile(path);
}

void SocketIoClient::flush(float seconds) {
    SocketIoConnection::flush(seconds);
}

}  // namespace engine
