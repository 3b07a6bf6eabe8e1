#include "core/ConfigManager.h"
#include "engine/platform/Application.h"
#include "engine/storage/Settings.h"
#include "platform/KakaoNativeExtension.h"
#include "title/LoginAlerts.h"
#include "title/LoginLayer.h"
#include "toolkit/Layout.h"
#include "toolkit/Popup.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr float LONGEST_WAIT = 15;

// For a player who has not let the game use his account: he may log in again.
class KakaoLoginPopup : public Popup {
public:
    static KakaoLoginPopup* create(std::function<void()> onLogin) { return make<KakaoLoginPopup>(std::move(onLogin)); }

    bool init(std::function<void()> onLogin) {
        _onLogin = std::move(onLogin);
        return Popup::init();
    }

    void onEnter() override {
        Popup::onEnter();
        NinePatch* panel = makePanel({.size = {326, 150}, .title = "로그인"});
        addAt(panel,
              makeButton({.picture = "login_button_small.png",
                          .size = {225, 36},
                          .onClick =
                              [this] {
                                  removeFromParent();
                                  _onLogin();
                              }}),
              {panel->getWidth() * 0.5f, panel->getHeight() * 0.55f}, ANCHOR_CENTER, 999);
    }

private:
    std::function<void()> _onLogin;
};

}  // namespace

void LoginLayer::onClickKakaoLoginBtn() {
    KakaoNativeExtension::getInstance()->login(
        [this] { onLoginComplete(); },
        [this](const std::string& status, const std::string& message) { onLoginErrorComplete(status, message); });
    _isAutoLoginForKakao = true;
}

void LoginLayer::onLoginComplete() {
    KakaoNativeExtension::getInstance()->auth(
        [this](bool authorized) { onAuthComplete(authorized); },
        [this](const std::string& status, const std::string& message) { onAuthErrorComplete(status, message); });
}

// The login page has told the player itself, or he has closed it.
void LoginLayer::onLoginErrorComplete(const std::string&, const std::string&) {}

void LoginLayer::onAuthComplete(bool authorized) {
    if (!authorized) {
        makeKakaoLoginBtn();
        return;
    }
    showLoading("0786");
    _kakaoSeconds = 0;
    scheduleUpdate();
    KakaoNativeExtension::getInstance()->localUser(
        [this] { onLocalUserComplete(); },
        [this](const std::string& status, const std::string& message) { onLocalUserErrorComplete(status, message); });
}

void LoginLayer::onAuthErrorComplete(const std::string&, const std::string& message) {
    showMessageBox(message, "onAuthErrorComplete");
}

// `update` goes on as soon as all is there.
void LoginLayer::onLocalUserComplete() {}

void LoginLayer::onLocalUserErrorComplete(const std::string&, const std::string& message) {
    cancelKakaoLogin();
    removeLoading();
    showMessageBox(message, "onLocalUserErrorComplete");
}

void LoginLayer::update(float dt) {
    const std::string& userId = KakaoLocalUser::getInstance()->userId;
    if (!userId.empty() && !Settings::getInstance()->getText("access_token").empty()) {
        // Nothing is stored for him here, or he would not have been asked: his Kakao account says who he is.
        requestPlatformLogin("K", userId, AccountRequest::Login);
        return;
    }
    _kakaoSeconds += dt;
    if (_kakaoSeconds < LONGEST_WAIT) return;
    cancelKakaoLogin();
    removeLoading();
    showMessage(this, text("0120"), ALERT_FORM);
}

void LoginLayer::makeKakaoLoginBtn() {
    addChild(KakaoLoginPopup::create([this] { onClickKakaoLoginBtn(); }), Z_POPUP);
}

void LoginLayer::cancelKakaoLogin() {
    KakaoNativeExtension::getInstance()->cancel();
    unscheduleUpdate();
}

}  // namespace game
