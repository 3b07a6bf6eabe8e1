#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"

namespace engine {

class SocketIoClient;

// Hears of a connection. All calls come on the main thread, in the order in which things happened.
class SocketIoDelegate {
public:
    virtual ~SocketIoDelegate() = default;
    virtual void onConnect(SocketIoClient* client) = 0;
    virtual void onMessage(SocketIoClient* client, const std::string& text) = 0;
    virtual void onClose(SocketIoClient* client) = 0;
    virtual void onError(SocketIoClient* client, const std::string& reason) = 0;
};

// One connection to a socket.io server. A failed or refused connection gives `onError`, then `onClose`.
class SocketIoClient : public Ref {
public:
    // Returns the client at once and connects in the background. The client lives until its `onClose` has run.
    static SocketIoClient* connect(const std::string& address, SocketIoDelegate* delegate);

    // Sends a text as one message. Harmless while the client is not open.
    void send(const std::string& text);
    // Ends the connection, which leads to one `onClose`.
    void disconnect();
    bool isOpen() const;
    // Names another delegate; null hears nothing any more.
    void setDelegate(SocketIoDelegate* delegate);

    // Trusts a certificate file besides the system's; for tests and local servers.
    static void setCertificateFile(const std::string& path);
    // Waits, at most the given time, until all that was sent has left.
    static void flush(float seconds);

private:
    SocketIoClient();
    ~SocketIoClient() override;

    struct State;
    std::shared_ptr<State> _state;
};

}  // namespace engine
