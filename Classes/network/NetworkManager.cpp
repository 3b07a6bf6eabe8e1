#include "network/NetworkManager.h"

#include "constants/RequestKeys.h"
#include "constants/ServerRegions.h"
#include "core/ChatWindow.h"
#include "core/Deployment.h"
#include "core/Doors.h"
#include "core/MessageKey.h"
#include "core/NotificationManager.h"
#include "core/Screens.h"
#include "core/ServerAddresses.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/scene/Layer.h"
#include "engine/storage/Settings.h"
#include "lib/JsonHelper.h"
#include "model/Character.h"
#include "model/Me.h"
#include "network/CommonRequests.h"
#include "network/LoadingIcon.h"
#include "network/MessageRouter.h"
#include "network/PlayerUpdates.h"
#include "network/Request.h"
#include "platform/JNIManager.h"
#include "toolkit/LoadingLayer.h"

namespace game {
namespace {

constexpr int RECONNECT_OVERLAY_TAG = 43082;
constexpr const char* REOPEN = "reopen";
constexpr float REOPEN_PAUSE = 1;

void addAccount(ValueMap& request) {
    request.set("userNo", Settings::getInstance()->getInt("userNo"));
}

void addCharacter(ValueMap& request) {
    const Character* me = myCharacter();
    request.set("cNo", myNo());
    request.set("cName", me ? me->getName() : std::string());
    request.set("cLv", myLevel());
    request.set("jNo", myJobNo());
    request.set("gNo", myGuildNo());
}

void addBuild(ValueMap& request) {
    request.set("marketType", JNI::JNIManager::getMarketType());
    request.set("appVersion", JNI::JNIManager::getCurVersion());
}

void write(const ValueMap& request, bool withLoadingIcon) {
    LOG_DEBUG("-> %s", request["sKey"].text().c_str());
    NetworkManager::getInstance()->send(JsonHelper::jsonStringFromDictionary(request), withLoadingIcon);
}

// Within the JSON the mark that ends a request would cut it in two; written so, it stays the same text.
std::string escapeTerminator(std::string json) {
    for (size_t at = json.find(TERMINATOR); at != std::string::npos; at = json.find(TERMINATOR, at))
        json.replace(at, TERMINATOR.size(), "\\u0023E\\u0023");
    return json;
}

Scheduler& scheduler() {
    return Director::getInstance()->getScheduler();
}

}  // namespace

NetworkManager* NetworkManager::getInstance() {
    static auto* instance = new NetworkManager();
    return instance;
}

bool NetworkManager::isTest() {
    return Settings::getInstance()->getInt("serverNo") == DEVELOPMENT_SERVER;
}

void NetworkManager::connect() {
    // The old connection ends without a word: its close must not end play.
    dropClient();
    const std::string address =
        isTest() ? Deployment::getTextFromList("gameServerUrl", DEVELOPMENT_SERVER) : serverAddresses().game;
    LOG_INFO("Connecting to %s", address.c_str());
    _client = SocketIoClient::connect(address, {.onConnect = [this] { onConnect(); },
                                                .onMessage = [this](const std::string& text) { onMessage(text); },
                                                .onClose = [this] { onClose(); },
                                                .onError = [this](const std::string& reason) { onError(reason); }});
    _state = SERVER_MAIN;
}

void NetworkManager::disconnect() {
    if (!_client) return;
    if (scheduler().isScheduled(_client, REOPEN)) {
        // Between two attempts there is nothing to close, so that nobody else would say that it has closed.
        scheduler().unschedule(_client, REOPEN);
        Director::getInstance()->post([this] { onClose(); });
    } else {
        _client->disconnect();
    }
}

void NetworkManager::endSession() {
    dropClient();
    _isConnect = false;
    _isUsingReconnect = false;
    _state = SERVER_MAIN;
    removeLoading();
}

void NetworkManager::dropClient() {
    if (!_client) return;
    scheduler().unschedule(_client, REOPEN);
    _client->mute();
    _client->disconnect();
    _client = nullptr;
}

// --- Sending ---

void NetworkManager::sendMsgWithLoadingIcon(ValueMap request) {
    addAccount(request);
    addCharacter(request);
    addBuild(request);
    write(request, true);
}

void NetworkManager::sendMsgWithoutLoadingIcon(ValueMap request) {
    addAccount(request);
    addCharacter(request);
    addBuild(request);
    write(request, false);
}

void NetworkManager::sendMsgWithoutCNoCName(ValueMap request) {
    addAccount(request);
    addBuild(request);
    write(request, true);
}

void NetworkManager::sendMsgInBattle(ValueMap request) {
    addAccount(request);
    addCharacter(request);
    write(request, false);
}

void NetworkManager::sendMsgInBattleWithoutCNo(const ValueMap& request) {
    write(request, false);
}

bool NetworkManager::send(const std::string& json, bool withLoadingIcon) {
    if (!_client && !_wire) return false;
    if (!_isConnect) return true;
    const std::string message = escapeTerminator(json).append(TERMINATOR);
    if (_wire) {
        _wire(message);
    } else {
        _client->send(message);
    }
    if (withLoadingIcon) showLoading();
    return true;
}

void NetworkManager::showLoading() {
    _isLoading = true;
    LoadingIcon::show([this] { loadingTimeout(); });
}

void NetworkManager::removeLoading() {
    _isLoading = false;
    LoadingIcon::remove();
}

void NetworkManager::loadingTimeout() {
    _isLoading = false;
    // The newest of them is the one that asked.
    Screen* waiting = nullptr;
    for (const auto& screen : screens().getAll())
        if (screen->getRole() == ScreenRole::EnterBattle) waiting = screen;
    if (waiting) {
        waiting->onReplyTimeout();
        return;
    }
    giveUp();
}

void NetworkManager::giveUp() {
    _isUsingReconnect = false;
    disconnect();
}

// --- What the connection tells ---

void NetworkManager::onConnect() {
    LOG_INFO("Connected");
    if (_isUsingReconnect) {
        request::updateSocketForReconnect();
        return;
    }
    removeLoading();
    if (_state != SERVER_MAIN) return;
    _isConnect = true;
    if (Screen* entry = screens().find(ScreenRole::GameEntry)) entry->onNetworkConnect();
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
    if (!key.empty()) message = ServerMessage(JNI::JNIManager::decryption(received, key));
    LOG_DEBUG("<- %s %d", message.getKey().c_str(), message.getResult());
    routeMessage(message);
}

void NetworkManager::onReconnectReply(const ServerMessage& message) {
    _isUsingReconnect = false;
    if (!message.isSuccess()) {
        disconnect();
        return;
    }
    if (Screen* root = screens().getRoot()) root->removeChildByTag(RECONNECT_OVERLAY_TAG);
    notify(text("0712"));
    if (ChatWindow* chat = ChatWindow::find()) chat->addSystemLine(text("0712"));
    updatePlayer(message);
    // Whoever is on the way into a battle waits for more than an answer.
    if (!screens().find(ScreenRole::EnterBattle)) removeLoading();
    screens().forEach([](Screen& screen) { screen.resume(); });
}

void NetworkManager::onClose() {
    LOG_INFO("Connection closed");
    if (_state == SERVER_MAIN && _isUsingReconnect && screens().getRoot()) {
        reopen();
        return;
    }
    notify(text("0338"));
    returnToTitle({});
    _client = nullptr;
    _isUsingReconnect = false;
}

void NetworkManager::reopen() {
    Screen* root = screens().getRoot();
    if (root->findChild(RECONNECT_OVERLAY_TAG)) {
        // A server that keeps closing is not flooded.
        scheduler().schedule(_client, REOPEN, {.interval = REOPEN_PAUSE, .repeat = 0}, [this](float) { connect(); });
        return;
    }
    // Counted from the first attempt, so that nobody stays behind the overlay.
    LoadingLayer::show(root, text("0517"), LoadingIcon::TIMEOUT, [this] { giveUp(); })->setTag(RECONNECT_OVERLAY_TAG);
    connect();
}

void NetworkManager::onError(const std::string& reason) {
    LOG_WARNING("Connection failed: %s", reason.c_str());
    if (_state == SERVER_MAIN) {
        // Its close would only replace the title that shows what went wrong.
        _client->mute();
        returnToTitle(text("0341"));
    }
    _isUsingReconnect = false;
}

void NetworkManager::returnToTitle(const std::string& message) {
    _isConnect = false;
    removeLoading();
    screens().clear();
    if (doors().title) Director::getInstance()->replaceScene(doors().title(message));
}

}  // namespace game
