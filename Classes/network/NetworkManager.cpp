#include "network/NetworkManager.h"

#include "constants/ServerRegions.h"
#include "core/Deployment.h"
#include "core/MessageKey.h"
#include "core/ServerAddresses.h"
#include "core/ServerMessage.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/storage/Settings.h"
#include "lib/JsonValues.h"
#include "network/CommonRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "network/Request.h"
#include "platform/JNIManager.h"

namespace game {
namespace {

// The timers.
constexpr const char* REPLY = "reply";
constexpr const char* REOPEN = "reopen";
constexpr const char* GIVE_UP = "give up";

constexpr float REOPEN_PAUSE = 1;

// Within the JSON the mark that ends a request would cut it in two; written so, it stays the same text.
std::string escapeTerminator(std::string json) {
    for (size_t at = json.find(TERMINATOR); at != std::string::npos; at = json.find(TERMINATOR, at))
        json.replace(at, TERMINATOR.size(), "\\u0023E\\u0023");
    return json;
}

Scheduler& scheduler() {
    return Director::getInstance()->getScheduler();
}

// Starts the timer anew when it is running.
void callAfter(float seconds, const char* timer, const std::function<void()>& call) {
    NetworkManager* network = NetworkManager::getInstance();
    scheduler().unschedule(network, timer);
    scheduler().schedule(network, timer, {.interval = seconds, .repeat = 0}, [call](float) { call(); });
}

}  // namespace

NetworkManager* NetworkManager::getInstance() {
    static auto* instance = new NetworkManager();
    return instance;
}

bool NetworkManager::isOnDevelopmentServer() {
    return Settings::getInstance()->getInt("serverNo") == DEVELOPMENT_SERVER;
}

void NetworkManager::connect() {
    // The old connection ends without a word: its close must not end play.
    dropClient();
    const std::string address = isOnDevelopmentServer()
                                    ? Deployment::getTextFromList("gameServerUrl", DEVELOPMENT_SERVER)
                                    : serverAddresses().game;
    LOG_INFO("Connecting to %s", address.c_str());
    _client = SocketIoClient::connect(address, {.onConnect = [this] { onConnect(); },
                                                .onMessage = [this](const std::string& text) { onMessage(text); },
                                                .onClose = [this] { onClose(); },
                                                .onError = [this](const std::string& reason) { onError(reason); }});
    _state = SERVER_MAIN;
}

void NetworkManager::disconnect() {
    if (!_client) return;
    if (scheduler().isScheduled(this, REOPEN)) {
        // Between two attempts there is nothing to close, so that nobody else would say that it has closed.
        scheduler().unschedule(this, REOPEN);
        Director::getInstance()->post([this] { onClose(); });
    } else {
        _client->disconnect();
    }
}

void NetworkManager::endSession() {
    dropClient();
    _state = SERVER_MAIN;
    reset();
}

void NetworkManager::dropClient() {
    if (!_client) return;
    scheduler().unschedule(this, REOPEN);
    _client->mute();
    _client->disconnect();
    _client = nullptr;
}

void NetworkManager::reset() {
    scheduler().unschedule(this, GIVE_UP);
    _questions.clear();
    _isConnected = false;
    _reopens = false;
    removeLoading();
}

// --- Sending ---

void NetworkManager::send(Question question, bool withLoadingIcon) {
    LOG_DEBUG("-> %s", question.request["sKey"].text().c_str());
    if (!_isConnected || (!_client && !_wire)) return;
    const std::string message = escapeTerminator(mapToJson(question.request)).append(TERMINATOR);
    _questions.add(std::move(question));
    if (_wire) {
        _wire(message);
    } else {
        _client->send(message);
    }
    if (withLoadingIcon) showLoading();
}

void NetworkManager::showLoading() {
    _isLoading = true;
    _listener->onLoading(true);
    callAfter(REPLY_TIMEOUT, REPLY, [this] { onReplyTimeout(); });
}

void NetworkManager::removeLoading() {
    _isLoading = false;
    scheduler().unschedule(this, REPLY);
    _listener->onLoading(false);
}

void NetworkManager::onReplyTimeout() {
    removeLoading();
    if (!_listener->onReplyTimeout()) giveUp();
}

void NetworkManager::giveUp() {
    _reopens = false;
    disconnect();
}

// --- What the connection tells ---

void NetworkManager::onConnect() {
    LOG_INFO("Connected");
    if (_reopens) {
        // Nothing else leaves before the answer: the server would do it, and nobody know what its answer is about.
        _isConnected = true;
        request::updateSocketForReconnect();
        _isConnected = false;
        return;
    }
    removeLoading();
    if (_state != SERVER_MAIN) return;
    _isConnected = true;
    _listener->onConnect();
}

void NetworkManager::onMessage(const std::string& received) {
    const std::string key = messageKey().getTurned();
    const bool isPlain = key.empty() || received.starts_with('{');
    ServerMessage message(isPlain ? received : std::string_view());
    // This answer comes in plain text, also where everything else is enciphered.
    if (message.getModule() == "common" && message.is(KEY_UPDATE_SOCKET_FOR_RECONNECT)) {
        onReconnectReply(message);
        return;
    }
    removeLoading();
    if (!key.empty()) message = ServerMessage(JNI::JNIManager::decrypt(received, key));
    if (message.isAnswer()) message.setQuestion(_questions.take(message.getKey()));
    // Who opens an arena is answered as one who enters it.
    if (message.is(KEY_ENTER_ROOM) && message.asked("sKey").isNull())
        message.setQuestion(_questions.take(KEY_CREATE_ROOM));
    LOG_DEBUG("<- %s %d", message.getKey().c_str(), message.getResult());
    _listener->onMessage(message);
}

void NetworkManager::onReconnectReply(const ServerMessage& message) {
    _reopens = false;
    if (!message.isSuccess()) {
        _listener->onSentAway(message.getText());
        disconnect();
        return;
    }
    _isConnected = true;
    scheduler().unschedule(this, GIVE_UP);
    // What was asked meanwhile has reached nobody.
    _questions.clear();
    _listener->onReconnect(message);
}

void NetworkManager::onClose() {
    LOG_INFO("Connection closed");
    _questions.clear();
    if (_state == SERVER_MAIN && _reopens) {
        reopen();
        return;
    }
    _client = nullptr;
    reset();
    _listener->onClose();
}

void NetworkManager::reopen() {
    _isConnected = false;
    _listener->onReopen();
    if (scheduler().isScheduled(this, GIVE_UP)) {
        // A server that keeps closing is not flooded.
        callAfter(REOPEN_PAUSE, REOPEN, [this] { connect(); });
        return;
    }
    // Counted from the first attempt, so that nobody waits for ever.
    callAfter(REPLY_TIMEOUT, GIVE_UP, [this] { giveUp(); });
    connect();
}

void NetworkManager::onError(const std::string& reason) {
    LOG_WARNING("Connection failed: %s", reason.c_str());
    if (_state != SERVER_MAIN) {
        _reopens = false;
        return;
    }
    // Its close would only hide what went wrong.
    _client->mute();
    reset();
    _listener->onError();
}

}  // namespace game
