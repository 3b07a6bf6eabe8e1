/*
 * Leads through the Kakao login in steps, each started by the callback of the one before: login
 * page, permission, then user data and access token. The last step does not rely on its callbacks
 * for success; `update` polls until both the user id and the token are there, or gives up after
 * `LONGEST_WAIT` seconds. A refused permission opens a popup from which the player can start the
 * steps again.
 */
#include "title/KakaoLogin.h"

#include "core/Texts.h"
#include "engine/platform/Application.h"
#include "engine/storage/Settings.h"
#include "platform/KakaoNativeExtension.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr float LONGEST_WAIT = 15;

// For a player who has not let the game use the account: they may log in again.
class KakaoLoginPopup : public Popup {
public:
    static KakaoLoginPopup* create(std::function<void()> onLogin) { return make<KakaoLoginPopup>(std::move(onLogin)); }

    bool init(std::function<void()> onLogin) {
        _onLogin = std::move(onLogin);
        return Popup::init();
    }

protected:
    void build() override {
        NinePatch* panel = makePanel({.size = {326, 150}, .title = "로그인"});
        const auto logIn = [this] {
            removeFromParent();
            _onLogin();
        };
        addAt(panel, makeButton({.picture = "login_button_small.png", .size = {225, 36}, .onClick = logIn}),
              {panel->getWidth() * 0.5f, panel->getHeight() * 0.55f}, ANCHOR_CENTER, 999);
    }

private:
    std::function<void()> _onLogin;
};

}  // namespace

bool KakaoLogin::init(KakaoLoginOptions options) {
    _options = std::move(options);
    return Node::init();
}

void KakaoLogin::onExit() {
    cancel();
    Node::onExit();
}

// Stops the polling without calling `onFail`, so the owner can use it to switch to another login
// quietly.
void KakaoLogin::cancel() {
    KakaoNativeExtension::getInstance()->cancel();
    unscheduleUpdate();
}

void KakaoLogin::start() {
    // The login page tells the player itself what went wrong, or they have closed it.
    KakaoNativeExtension::getInstance()->login([this] { askWhetherAllowed(); },
                                               [](const std::string&, const std::string&) {});
}

void KakaoLogin::askWhetherAllowed() {
    const auto onAnswer = [this](bool isAllowed) {
        if (isAllowed) {
            askWho();
        } else {
            getParent()->addChild(KakaoLoginPopup::create([this] { start(); }), Z_POPUP);
        }
    };
    KakaoNativeExtension::getInstance()->auth(onAnswer, [](const std::string&, const std::string& message) {
        showMessageBox(message, "onAuthErrorComplete");
    });
}

void KakaoLogin::askWho() {
    // `onWait` has to come before `scheduleUpdate`: `LoginLayer` shows its loading layer there,
    // and that calls `cancel`, which would stop a poll already begun.
    _options.onWait();
    _seconds = 0;
    scheduleUpdate();
    // `update` goes on as soon as all is there.
    KakaoNativeExtension::getInstance()->localUser(
        [this] {
            // A token already in the settings is used again; otherwise one is requested, and
            // `update` waits for it to appear there.
            if (Settings::getInstance()->getText("access_token").empty()) askForToken();
        },
        [this](const std::string&, const std::string& message) { fail(message, "onLocalUserErrorComplete"); });
}

void KakaoLogin::askForToken() {
    KakaoNativeExtension::getInstance()->token(
        [] {}, [this](const std::string&, const std::string& message) { fail(message, "onTokenErrorComplete"); });
}

void KakaoLogin::update(float dt) {
    const std::string& userId = KakaoLocalUser::getInstance()->userId;
    if (!userId.empty() && !Settings::getInstance()->getText("access_token").empty()) {
        // The poll is not stopped here. `onUser` has to lead to `cancel`, as it does in
        // `LoginLayer` by way of `showLoading`, or it would be called again on the next frame.
        _options.onUser(userId);
        return;
    }
    _seconds += dt;
    if (_seconds < LONGEST_WAIT) return;
    fail();
    showMessage(text("0120"));
}

void KakaoLogin::fail(const std::string& message, const char* title) {
    fail();
    showMessageBox(message, title);
}

void KakaoLogin::fail() {
    // Cancelling first ends the poll before the owner reacts, so one wait does not time out twice.
    cancel();
    _options.onFail();
}

}  // namespace game
