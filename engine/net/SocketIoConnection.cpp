/*
 * Runs WebSocket connections to socket.io servers on one background thread. Callers queue packets
 * or set flags under the worker's lock and wake it; the loop then opens new connections, turns
 * flags and queues into requests to the socket library, and lets the library work. Its callbacks
 * lead back to the connection, which joins the pieces of a message, reads the packet and tells the
 * handler. The handler runs without the lock, because it may itself send or close. A count of
 * unsent packets, shared by all connections, is what flushing and the process's exit wait for.
 */
#include "engine/net/SocketIoConnection.h"

#include <curl/curl.h>
#include <libwebsockets.h>

#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <map>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/net/SocketIoPacket.h"

namespace engine {
namespace {

// Applies to the library's own connecting and then afresh to the socket.io handshake. The server's
// open packet does not renew that second period, because `_longestSilence` is still zero while its
// bytes come in.
constexpr int CONNECT_SECONDS = 15;
// How long the queue may take to drain after `close`; then the timer closes the socket anyway.
constexpr int LAST_PACKETS_SECONDS = 2;
// Keeps the loop from spinning at full speed when there is no context or the library reports a
// failure.
constexpr auto FAILURE_PAUSE = std::chrono::milliseconds(100);
// Used twice in `finish`, for the last packets and for the worker's end, so the two waits take up
// to two seconds together.
constexpr auto EXIT_TIME = std::chrono::seconds(1);
// The library hands a packet over in pieces of this size; each is a sign of life, also on a very slow line.
constexpr size_t RECEIVE_BUFFER_SIZE = 4u << 10;
// Counts all pieces of one message together: 64 << 20 is 67108864 bytes.
constexpr size_t LONGEST_PACKET = 64u << 20;
// The answer to the socket library that closes.
constexpr int CLOSE_CONNECTION = -1;

std::optional<SocketIoAddress> parseAddress(const std::string& text) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    const auto get = [&url](CURLUPart part) {
        char* value = nullptr;
        std::string result;
        // On failure `value` stays null, which `curl_free` accepts, and the part comes out empty.
        if (curl_url_get(url.get(), part, &value, CURLU_DEFAULT_PORT) == CURLUE_OK) result = value;
        curl_free(value);
        return result;
    };
    // The second flag lets ws and wss through even where the installed curl does not support them.
    constexpr unsigned FLAGS = CURLU_GUESS_SCHEME | CURLU_NON_SUPPORT_SCHEME;
    if (curl_url_set(url.get(), CURLUPART_URL, text.c_str(), FLAGS) != CURLUE_OK) return std::nullopt;

    const std::string scheme = get(CURLUPART_SCHEME);
    const std::string port = get(CURLUPART_PORT);
    SocketIoAddress address;
    address.isSecure = scheme == "https" || scheme == "wss";
    if (!address.isSecure && scheme != "http" && scheme != "ws") return std::nullopt;
    address.host = get(CURLUPART_HOST);
    // A curl that does not know ws and wss has no default port for them, so the usual ones are
    // filled in here.
    address.port = port.empty() ? (address.isSecure ? 443 : 80) : std::atoi(port.c_str());
    return address;
}

}  // namespace

// Owns the thread, the library's context and the connections. The public members are shared with
// `SocketIoConnection` and may be touched only with `mutex` held.
class SocketIoWorker {
public:
    static SocketIoWorker& getInstance() {
        // Never deleted, since a thread that was detached at exit may still use it.
        static auto* instance = new SocketIoWorker;
        return *instance;
    }

    void add(std::shared_ptr<SocketIoConnection> connection) {
        const std::lock_guard lock(mutex);
        // Copied now, so a later change of the file leaves this connection as it is.
        connection->_certificateFile = certificateFile;
        if (!_isRunning) {
            // Set before the thread starts, so that another `add` does not start a second one.
            _isRunning = true;
            _thread = std::thread([this] { run(); });
        }
        _opening.push_back(std::move(connection));
        wake();
    }

    // With the lock held.
    void wake() {
        // There is no context until the thread has made one. Nothing is lost by that, as the loop
        // looks at `_opening` before it first waits.
        if (_context) lws_cancel_service(_context);
    }

    void waitUntilSent(std::chrono::duration<float> time) {
        std::unique_lock lock(mutex);
        // Also returns when the time is up, without telling the caller which of the two it was.
        changed.wait_for(lock, time, [this] { return unsent == 0; });
    }

    std::mutex mutex;
    std::condition_variable changed;
    // Equals the packets in every `_waiting` plus one for each connection with `_isWriting` set.
    // Whoever changes those must change this under the same lock, or `flush` waits in vain or
    // returns early.
    int unsent = 0;
    std::string certificateFile;

private:
    void run() {
        lws_set_log_level(LLL_ERR | LLL_WARN, [](int, const char* line) { LOG_DEBUG("%s", line); });
        lws_context_creation_info info = makeInfo();
        // The context then makes no host of its own; `findHost` makes one for each certificate
        // file.
        info.options |= LWS_SERVER_OPTION_EXPLICIT_VHOSTS;
        lws_context* context = lws_create_context(&info);
        // The loop runs even so: `open` then fails each connection, and its handler hears an error
        // and a close instead of nothing.
        if (!context) LOG_ERROR("The socket library does not start");
        // After the TLS library has registered its own clean-up, so that this comes first.
        std::atexit([] { getInstance().finish(); });
        {
            // `wake` reads the pointer from other threads, hence the lock.
            const std::lock_guard lock(mutex);
            _context = context;
        }
        while (openWaiting()) {
            // Before the library is served, so that what callers asked for is known to it when it
            // looks for work.
            for (const auto& connection : _connections) connection->attend();
            if (!context || lws_service(context, 0) < 0) std::this_thread::sleep_for(FAILURE_PAUSE);
            // Only here, outside the library's callbacks: the library holds a bare pointer to the
            // connection, which must stay valid until the socket is destroyed.
            std::erase_if(_connections, [](const auto& connection) { return connection->_isGone; });
        }
        const std::lock_guard lock(mutex);
        _isRunning = false;
        // `finish` may be waiting for this.
        changed.notify_all();
    }

    // What was sent last still leaves. A name look-up cannot be broken off: then the process ends without this thread.
    void finish() {
        waitUntilSent(EXIT_TIME);
        std::unique_lock lock(mutex);
        _isStopping = true;
        wake();
        const bool hasEnded = changed.wait_for(lock, EXIT_TIME, [this] { return !_isRunning; });
        lock.unlock();
        hasEnded ? _thread.join() : _thread.detach();
    }

    static lws_context_creation_info makeInfo() {
        lws_context_creation_info info{};
        info.port = CONTEXT_PORT_NO_LISTEN;
        info.protocols = PROTOCOLS;
        // Minus one leaves the process's user and group unchanged.
        info.gid = info.uid = static_cast<decltype(info.uid)>(-1);
        info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
        info.timeout_secs = info.connect_timeout_secs = CONNECT_SECONDS;
        return info;
    }

    // False when the worker is to end.
    bool openWaiting() {
        std::vector<std::shared_ptr<SocketIoConnection>> opening;
        {
            const std::lock_guard lock(mutex);
            if (_isStopping) return false;
            // Taken out under the lock but opened without it, because a failing `open` calls the
            // handler and `end`, which takes the lock itself.
            opening.swap(_opening);
        }
        for (auto& connection : opening) {
            _connections.push_back(connection);
            open(*connection);
        }
        return true;
    }

    // Starts connecting and returns; success or failure mostly arrives later through `handle`.
    void open(SocketIoConnection& connection) {
        const std::string host = connection._address.host + ":" + std::to_string(connection._address.port);
        lws_client_connect_info info{};
        info.context = _context;
        info.vhost = findHost(connection._certificateFile);
        info.address = connection._address.host.c_str();
        info.port = connection._address.port;
        info.host = host.c_str();
        info.path = "/socket.io/?EIO=4&transport=websocket";
        info.ssl_connection = connection._address.isSecure ? LCCSCF_USE_SSL : 0;
        // Ties the socket to `handle` without asking the server for a subprotocol.
        info.local_protocol_name = PROTOCOLS[0].name;
        info.opaque_user_data = &connection;
        // The library fills this in early, so that callbacks which come during the call below
        // already find `_socket` set.
        info.pwsi = &connection._socket;
        if (!_context || !info.vhost || !lws_client_connect_via_info(&info)) {
            // The library may have reported the failure by a callback already. `_hasEnded` then
            // keeps the handler from hearing of it twice.
            connection.fail("Cannot connect");
            connection._isGone = true;
        }
    }

    // Trusted certificates belong to a "virtual host" of the library.
    lws_vhost* findHost(const std::string& certificate) {
        // A null entry, left by a failed attempt, is tried again for the next connection with the
        // same file.
        lws_vhost*& host = _hosts[certificate];
        if (!host && _context) {
            lws_context_creation_info info = makeInfo();
            if (!certificate.empty()) info.client_ssl_ca_filepath = certificate.c_str();
            host = lws_create_vhost(_context, &info);
        }
        return host;
    }

    // The library's callback, on the worker thread. Zero carries on; `CLOSE_CONNECTION` makes the
    // library close the socket.
    static int handle(lws* socket, lws_callback_reasons reason, void*, void* data, size_t size) {
        auto* connection = static_cast<SocketIoConnection*>(lws_get_opaque_user_data(socket));
        // Some callbacks concern the library or a host and belong to no connection.
        if (!connection) return 0;
        const auto* bytes = static_cast<const char*>(data);
        switch (reason) {
            case LWS_CALLBACK_CLIENT_ESTABLISHED:
                connection->_stage = SocketIoConnection::Stage::Handshake;
                connection->waitForPacket(CONNECT_SECONDS * 1000);
                return 0;
            case LWS_CALLBACK_CLIENT_RECEIVE:
                // A frame of 10000 bytes may come as 4096, 4096 and 1808. Only the last piece has
                // nothing remaining, and only in the final fragment does it complete the message.
                return connection->receive(bytes, size,
                                           lws_is_final_fragment(socket) && lws_remaining_packet_payload(socket) == 0);
            case LWS_CALLBACK_CLIENT_WRITEABLE:
                return connection->write();
            case LWS_CALLBACK_TIMER:
                return connection->handleSilence();
            case LWS_CALLBACK_CLIENT_CONNECTION_ERROR:
                connection->fail(bytes ? std::string(bytes, size) : "Cannot connect");
                return 0;
            case LWS_CALLBACK_CLIENT_CLOSED:
                connection->end();
                return 0;
            // The last callback for a socket, also for one that was never established. `end` does
            // nothing if the close was already told.
            case LWS_CALLBACK_WSI_DESTROY:
                connection->end();
                connection->_isGone = true;
                return 0;
            default:
                return 0;
        }
    }

    static const lws_protocols PROTOCOLS[2];

    // Written once by the worker under the lock. The worker itself may therefore read it without.
    lws_context* _context = nullptr;
    std::map<std::string, lws_vhost*> _hosts;
    // Guarded by `mutex`, unlike `_hosts` and `_connections`, which the worker alone uses.
    std::vector<std::shared_ptr<SocketIoConnection>> _opening;
    std::vector<std::shared_ptr<SocketIoConnection>> _connections;
    std::thread _thread;
    // This and `_isStopping` are guarded by `mutex`.
    bool _isRunning = false;
    bool _isStopping = false;
};

// The empty entry marks the end of the list for the library.
const lws_protocols SocketIoWorker::PROTOCOLS[] = {{"socket.io", handle, 0, RECEIVE_BUFFER_SIZE, 0, nullptr, 0}, {}};

std::shared_ptr<SocketIoConnection> SocketIoConnection::open(const std::string& address, Handler handler) {
    auto connection = std::make_shared<SocketIoConnection>();
    connection->_handler = std::move(handler);
    const auto parsed = parseAddress(address);
    // The handler hears of a bad address on the calling thread, before this function returns. The
    // worker never gets the connection.
    if (!parsed) {
        connection->fail("No address of a server: " + address);
        return connection;
    }
    connection->_address = *parsed;
    SocketIoWorker::getInstance().add(connection);
    return connection;
}

void SocketIoConnection::setCertificateFile(const std::string& path) {
    SocketIoWorker& worker = SocketIoWorker::getInstance();
    const std::lock_guard lock(worker.mutex);
    worker.certificateFile = path;
}

void SocketIoConnection::flush(float seconds) {
    SocketIoWorker::getInstance().waitUntilSent(std::chrono::duration<float>(seconds));
}

// The worker also calls this, for pongs and the connect packet, so the lock must not be held by
// the caller. After `close` or the end a packet is dropped silently.
void SocketIoConnection::send(std::string packet) {
    SocketIoWorker& worker = SocketIoWorker::getInstance();
    const std::lock_guard lock(worker.mutex);
    if (_hasEnded || _isClosing) return;
    _waiting.push_back(std::move(packet));
    ++worker.unsent;
    worker.wake();
}

// Only leaves a note; `attend` acts on it on the worker, where the library may be called.
void SocketIoConnection::close() {
    SocketIoWorker& worker = SocketIoWorker::getInstance();
    const std::lock_guard lock(worker.mutex);
    _isClosing = true;
    worker.wake();
}

void SocketIoConnection::attend() {
    // The socket no longer exists then, and `_socket` must not be used.
    if (_isGone) return;
    SocketIoWorker& worker = SocketIoWorker::getInstance();
    const std::lock_guard lock(worker.mutex);
    // `_isLeaving` makes the request count once, though `attend` runs in every round of the loop.
    if (_isClosing && !_isLeaving) {
        _isLeaving = true;
        if (_stage == Stage::Connecting) {
            // No handshake has been made, so there is nothing to say goodbye to. The library
            // destroys the socket later from its own loop, not within this call.
            lws_set_timeout(_socket, PENDING_TIMEOUT_USER_REASON_BASE, LWS_TO_KILL_ASYNC);
            return;
        }
        // Replaces the timer for silence. `receive` stops renewing it once `_isLeaving` is set, so
        // a talkative server cannot put off the end.
        waitForPacket(LAST_PACKETS_SECONDS * 1000);
        // Needed with an empty queue too, as it is `write` that closes.
        lws_callback_on_writable(_socket);
    }
    if (!_waiting.empty()) lws_callback_on_writable(_socket);
}

int SocketIoConnection::receive(const char* data, size_t size, bool isComplete) {
    if (_received.size() + size > LONGEST_PACKET) {
        LOG_ERROR("The server's message is too long");
        return CLOSE_CONNECTION;
    }
    _received.append(data, size);
    // Each piece renews the timer, so a long message on a slow line does not pass for silence.
    if (!_isLeaving && _longestSilence > 0) waitForPacket(_longestSilence);
    if (!isComplete) return 0;
    // The buffer is emptied first and is ready for the next message.
    return handlePacket(std::exchange(_received, {}));
}

// The usual order is Open, answered with our connect packet, then Connect, then messages and
// pings.
int SocketIoConnection::handlePacket(const std::string& data) {
    SocketIoPacket packet = readPacket(data);
    switch (packet.type) {
        case SocketIoPacket::Type::Open:
            _longestSilence = packet.silence;
            send(std::string(CONNECT_PACKET));
            return 0;
        case SocketIoPacket::Type::Ping:
            send(std::string(PONG_PACKET));
            return 0;
        case SocketIoPacket::Type::Connect:
            // A repeated Connect packet gives no second event.
            if (std::exchange(_stage, Stage::Open) != Stage::Open) _handler(Event::Connect, {});
            return 0;
        case SocketIoPacket::Type::Refusal:
            fail(packet.text);
            // `fail` has already told the error and the close; the library's later callbacks find
            // `_hasEnded` set.
            return CLOSE_CONNECTION;
        case SocketIoPacket::Type::Message:
            if (_stage == Stage::Open) _handler(Event::Message, std::move(packet.text));
            return 0;
        case SocketIoPacket::Type::Close:
            return CLOSE_CONNECTION;
        case SocketIoPacket::Type::Other:
            LOG_DEBUG("A packet of %zu bytes is not understood", data.size());
            return 0;
    }
    return 0;
}

// Comes again once the last packet has left this process.
int SocketIoConnection::write() {
    SocketIoWorker& worker = SocketIoWorker::getInstance();
    // The library writes the frame's header into the `LWS_PRE` bytes before the text.
    std::string frame(LWS_PRE, '\0');
    {
        const std::lock_guard lock(worker.mutex);
        // The packet before this one counts as sent only now that the socket takes more.
        if (std::exchange(_isWriting, false)) --worker.unsent;
        worker.changed.notify_all();
        if (_waiting.empty()) {
            if (!_isLeaving) return 0;
            // No farewell in the protocol's own words: the server would pass over the messages just before it.
            lws_close_reason(_socket, LWS_CLOSE_STATUS_NORMAL, nullptr, 0);
            return CLOSE_CONNECTION;
        }
        frame += _waiting.front();
        _waiting.pop_front();
        _isWriting = true;
    }
    const size_t size = frame.size() - LWS_PRE;
    auto* start = reinterpret_cast<unsigned char*>(frame.data()) + LWS_PRE;
    // A negative or short result means that the socket is of no more use.
    if (lws_write(_socket, start, size, LWS_WRITE_TEXT) < static_cast<int>(size)) return CLOSE_CONNECTION;
    // One packet for each callback. Asking again even with an empty queue brings the call that
    // counts this packet as sent.
    lws_callback_on_writable(_socket);
    return 0;
}

// One timer serves handshake, silence and leaving. Before the server's Connect packet its end
// gives an error; afterwards the handler hears only the close.
int SocketIoConnection::handleSilence() {
    if (_stage != Stage::Open) fail("The server does not answer");
    if (!_isLeaving) LOG_WARNING("The server has gone silent");
    return CLOSE_CONNECTION;
}

// Each call replaces the deadline set before.
void SocketIoConnection::waitForPacket(int milliseconds) {
    lws_set_timer_usecs(_socket, lws_usec_t{milliseconds} * LWS_US_PER_MS);
}

void SocketIoConnection::fail(const std::string& reason) {
    // Read without the lock, since only the thread that runs this sets it.
    if (!_hasEnded) _handler(Event::Error, reason);
    end();
}

void SocketIoConnection::end() {
    SocketIoWorker& worker = SocketIoWorker::getInstance();
    {
        const std::lock_guard lock(worker.mutex);
        // Several callbacks may lead here for one socket; the first does the work and tells the
        // handler.
        if (std::exchange(_hasEnded, true)) return;
        // With three packets waiting and one being written, four are taken off, so that `flush`
        // does not wait for what can no longer leave.
        worker.unsent -= static_cast<int>(_waiting.size()) + (_isWriting ? 1 : 0);
        _waiting.clear();
        _isWriting = false;
        worker.changed.notify_all();
    }
    _handler(Event::Close, {});
}

}  // namespace engine
