#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Ref.h"

namespace engine {

// What follows when something happens to a connection. All calls come on the main thread, in order.
struct SocketIoEvents {
    std::function<void()> onConnect;
    std::function<void(const std::string& text)> onMessage;
    std::function<void()> onClose;
    std::function<void(const std::string& reason)> onError;
};

// One connection to a socket.io server. A failed or refused connection gives `onError`, then `onClose`.
class SocketIoClient : public Ref {
public:
    // Returns the client at once and connects in the background. The client lives until its `onClose` has run.
    static SocketIoClient* connect(const std::string& address, SocketIoEvents events);

    // Sends a text as one message. Harmless while the client is not open.
    void send(const std::string& text);
    // Ends the connection, which leads to one `onClose`.
    void disconnect();
    bool isOpen() const;
    // Lets nobody hear of the connection from now on.
    void mute();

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
