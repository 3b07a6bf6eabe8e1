/*
 * Listens to the network connection and turns each of its events into something the player sees: a
 * loading icon, an overlay while the connection is being reopened, a notice, or the title scene.
 * Messages go on to the router, and the answer to a reconnect goes to `updatePlayer` before the
 * open screens resume. The one state kept between events is the server's reason for ending the
 * connection, which is stored when it arrives and used up on closing.
 */
#include "session/Session.h"

#include <string>
#include <utility>

#include "core/ChatWindow.h"
#include "core/Doors.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/scene/Layer.h"
#include "network/NetworkManager.h"
#include "session/LoadingIcon.h"
#include "session/MessageRouter.h"
#include "session/PlayerUpdates.h"
#include "toolkit/LoadingLayer.h"
#include "toolkit/NotificationManager.h"

namespace game {
namespace {

constexpr int RECONNECT_OVERLAY_TAG = 43082;

void returnToTitle(const std::string& message) {
    screens().clear();
    if (doors().title) Director::getInstance()->replaceScene(doors().title(message));
}

class Session : public ConnectionListener {
public:
    void onConnect() override {
        _farewell.clear();
        if (Screen* entry = screens().find(ScreenRole::GameEntry)) entry->onNetworkConnect();
    }
    void onMessage(const ServerMessage& message) override {
        // Kept before routing, because the connection closes in a later event that brings no text
        // of its own.
        if (message.getModule() == "alertDisconnect") _farewell = message.getText();
        routeMessage(message);
    }

    void onLoading(bool isLoading) override { isLoading ? LoadingIcon::show() : LoadingIcon::remove(); }
    bool onReplyTimeout() override;

    void onReopen() override;
    void onReconnect(const ServerMessage& message) override;
    void onSentAway(const std::string& reason) override { _farewell = reason; }

    void onClose() override {
        notify(text("0338"));
        // The exchange leaves the reason empty, so a later close can't show an old one.
        returnToTitle(std::exchange(_farewell, {}));
    }
    void onError() override { returnToTitle(text("0341")); }

private:
    std::string _farewell;  // why the server is about to end the connection
};

bool Session::onReplyTimeout() {
    // The newest of them is the one that asked.
    Screen* waiting = nullptr;
    // The loop runs to the end on purpose: the last match wins.
    for (const auto& screen : screens().getAll())
        if (screen->getRole() == ScreenRole::EnterBattle) waiting = screen;
    if (waiting) waiting->onReplyTimeout();
    return waiting;
}

void Session::onReopen() {
    Screen* root = screens().getRoot();
    // The tag keeps repeated attempts from stacking overlays, and lets `onReconnect` find the one
    // to remove.
    if (root && !root->findChild(RECONNECT_OVERLAY_TAG))
        LoadingLayer::show(root, text("0517"))->setTag(RECONNECT_OVERLAY_TAG);
}

void Session::onReconnect(const ServerMessage& message) {
    if (Screen* root = screens().getRoot()) root->removeChildByTag(RECONNECT_OVERLAY_TAG);
    notify(text("0712"));
    if (ChatWindow* chat = ChatWindow::find()) chat->addSystemLine(text("0712"));
    updatePlayer(message);
    // Whoever is on the way into a battle waits for more than an answer.
    if (!screens().find(ScreenRole::EnterBattle)) NetworkManager::getInstance()->removeLoading();
    screens().forEach([](Screen& screen) { screen.resume(); });
}

}  // namespace

void startSession() {
    static auto* session = new Session();
    NetworkManager::getInstance()->setListener(session);
}

}  // namespace game
