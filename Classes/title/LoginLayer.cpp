/*
 * Runs the login from the first form to the loading screen. Two servers take part: the account
 * server checks an id with its password, a registration or a platform's user id and answers with
 * an account; the game server then takes that account, a remembered login or a guest and decides
 * whether the player gets in. `showForm` keeps one form on screen, and `_loading` marks a request
 * under way, which holds back further Facebook and GPGS logins. Failures that go through
 * `showFailure` end in `giveUp`, which closes the layer.
 */
#include "title/LoginLayer.h"

#include "constants/ServerRegions.h"
#include "core/Deployment.h"
#include "core/Screens.h"
#include "core/ServerAddresses.h"
#include "core/Texts.h"
#include "engine/platform/Application.h"
#include "engine/storage/Settings.h"
#include "lib/Md5.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "network/RVKHttpRequest.h"
#include "platform/JNIManager.h"
#include "title/AgreementForm.h"
#include "title/DeviceAccountsPopup.h"
#include "title/EnterGameLayer.h"
#include "title/KakaoLogin.h"
#include "title/LoginForm.h"
#include "title/LoginManager.h"
#include "title/RegistrationForm.h"
#include "toolkit/Alert.h"
#include "toolkit/LoadingLayer.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr const char* GAME_ID = "RVK";
// Has no rules on terms that must be agreed to.
constexpr int SERVER_WITHOUT_AGREEMENT = 1;

// Codes for the account server's `la`; three of them differ from ISO 639, which has ja, zh and ko.
// Korean and the languages without a case of their own give `kr`.
const char* getLanguage() {
    switch (getDeviceLanguage()) {
        case Language::English:
            return "en";
        case Language::Japanese:
            return "jp";
        case Language::Chinese:
            return "ch";
        default:
            return "kr";
    }
}

}  // namespace

bool LoginLayer::init(std::function<void()> onGivenUp) {
    _onGivenUp = std::move(onGivenUp);
    return Screen::init();
}

void LoginLayer::onEnter() {
    // `LoginManager` holds the layer just between `onEnter` and `onExit`, so that it does not keep
    // a pointer to a layer that has left.
    LoginManager::getInstance()->setLayer(this);
    Screen::onEnter();
}

void LoginLayer::onExit() {
    LoginManager::getInstance()->removeLayer();
    Screen::onExit();
}

void LoginLayer::build() {
    // Nothing is stored here for a Kakao account's owner, or they would not have been asked: the account says who they
    // are.
    _kakao = KakaoLogin::create(
        {.onWait = [this] { showLoading("0786"); },
         .onUser = [this](const std::string& userId) { requestPlatformLogin("K", userId, AccountRequest::Login); },
         .onFail = [this] { removeLoading(); }});
    // Has to exist before the first form or request, since `showForm` and `showLoading` both call
    // `cancel` on it.
    addChild(_kakao);

    const Settings* settings = Settings::getInstance();
    // Both values must be there, as `onLoggedIn` stores them; the login then starts without a
    // form. If the game server answers -1, the form follows after all.
    if (settings->getInt("userNo") != 0 && !settings->getText("userId").empty()) {
        requestGameServerLogin({{"id", settings->getText("userId")},
                                {"userNo", settings->getInt("userNo")},
                                {"st", settings->getText("st")}});
    } else {
        showLoginForm();
    }
}

// --- Forms, one at a time ---

void LoginLayer::showForm(AccountForm* form) {
    // Ends a Kakao login that is still waiting, which could otherwise go on to log in behind the
    // new form.
    _kakao->cancel();
    if (_form) _form->removeFromParent();
    _form = form;
    addChild(form, 1);
}

void LoginLayer::showLoginForm() {
    const auto startRegistration = [this] {
        if (Settings::getInstance()->getInt("serverNo") == SERVER_WITHOUT_AGREEMENT) {
            showRegistrationForm();
        } else {
            showAgreementForm();
        }
    };
    showForm(LoginForm::create(
        {.onLogin = [this](const std::string& id, const std::string& password) { logIn(id, password); },
         .onRegister = startRegistration,
         .onKakao = [this] { _kakao->start(); },
         .onGuest = [this] { askWhetherGuest(); },
         .onClose = [this] { giveUp(); }}));
}

void LoginLayer::showAgreementForm() {
    showForm(AgreementForm::create([this] { showRegistrationForm(); }, [this] { showLoginForm(); }));
}

void LoginLayer::showRegistrationForm() {
    showForm(RegistrationForm::create([this](const Registration& registration) { registerAccount(registration); },
                                      [this] { showLoginForm(); }));
}

void LoginLayer::askWhetherGuest() {
    Alert::show({.message = "카카오계정과 연동되지 않습니다.\n\n(게임을 삭제하거나 기기 변경 시에 데이터가 삭제될 수 "
                            "있습니다.)",
                 .label1 = "취소",
                 .label2 = "입장",
                 .onButton2 =
                     [this] {
                         requestGameServerLogin({{"isGuest", 1}});
                     },
                 .asker = this});
}

void LoginLayer::giveUp() {
    removeFromParent();
    if (_onGivenUp) _onGivenUp();
}

void LoginLayer::showFailure(const std::string& message) {
    // Ends the login: unlike the plain `showMessage` calls in `onAccount`, which leave the form in
    // place for another try, this one leads to `giveUp`.
    showMessage(this, message, [this] { giveUp(); });
}

// --- Account server ---

void LoginLayer::logIn(const std::string& id, const std::string& password) {
    sendToAccountServer("/login/logging_process.xq",
                        {{"id", id}, {"pw", password}, {"gi", GAME_ID}, {"la", getLanguage()}}, "0785",
                        AccountRequest::Login);
    // Kept before the answer is known, so the id is filled in next time even if the login is
    // refused; `LoginForm::build` reads it.
    Settings::getInstance()->setText("recentUserId", id);
    Settings::getInstance()->flush();
}

void LoginLayer::registerAccount(const Registration& registration) {
    // A successful answer is read like that of a login, so `onAccount` goes straight on to the
    // game server with no second login.
    sendToAccountServer("/join/register.xq",
                        {{"ji", registration.id},
                         {"jp", registration.password},
                         {"em", registration.email},
                         {"gi", GAME_ID},
                         {"la", getLanguage()}},
                        "0787", AccountRequest::Registration);
}

void LoginLayer::requestFacebookLogin(const std::string& userId) {
    // Dropped while another request runs. Kakao's user id skips this test and goes to
    // `requestPlatformLogin` directly, because its own wait has already put up the loading layer.
    if (!_loading) requestPlatformLogin("F", userId, AccountRequest::Login);
}

void LoginLayer::requestGPGSLogin(const std::string& userId) {
    if (!_loading) requestPlatformLogin("G", userId, AccountRequest::GoogleLogin);
}

void LoginLayer::requestPlatformLogin(const char* type, const std::string& userId, AccountRequest request) {
    const std::string check = md5(Deployment::getText("platformLoginSalt") + userId);
    sendToAccountServer("/login/logging_process_etc.xq",
                        {{"type", type}, {"user", userId}, {"auth", check}, {"gi", GAME_ID}}, "0786", request);
}

void LoginLayer::sendToAccountServer(const char* page, ValueMap form, const char* loadingText, AccountRequest request) {
    showLoading(loadingText);
    const std::string server = NetworkManager::isOnDevelopmentServer()
                                   ? Deployment::getTextFromList("accountUrl", DEVELOPMENT_SERVER)
                                   : serverAddresses().account;
    RVKHttpRequest{.address = server + page, .parameters = std::move(form), .body = RVKHttpRequest::Body::Form}.send(
        this, [this, request](const HttpResponse& response) { onAccount(response, request); });
}

void LoginLayer::onAccount(const HttpResponse& response, AccountRequest request) {
    // Has to come before `enter`, which returns at once while `_loading` is set, so a good answer
    // would lead nowhere.
    removeLoading();
    // The next start signs in there again, even after a refusal.
    if (request == AccountRequest::GoogleLogin) Player::setSignedInToGPGS(true);
    const JsonDocument reply = JsonDocument::parse(response.body);
    if (!reply.isObject()) {
        // The 8 tells this unreadable answer from the game server's, which ends in 7.
        showMessage(response.success ? text("0121") + "8." : describeFailure(response));
        return;
    }
    // A missing `rs` reads as -1 and so counts as a refusal; just 0 goes on.
    if (reply["rs"].asInt(-1) != 0) {
        // A registration can be mended.
        if (request == AccountRequest::Registration) {
            showMessage(reply["msg"].asText());
        } else {
            showFailure(reply["msg"].asText());
        }
        return;
    }
    enter({.id = reply["id"].asText(),
           .accountNo = reply["an"].asInt(),
           .token = reply["at"].asText(),
           .signature = reply["sig"].asText()});
}

// --- Game server ---

void LoginLayer::enter(const Account& account) {
    if (_loading) return;
    requestGameServerLogin(
        {{"id", account.id}, {"an", account.accountNo}, {"at", account.token}, {"sig", account.signature}});
}

// Takes one of three identities: a remembered login (`id`, `userNo`, `st`), an account (`id`,
// `an`, `at`, `sig`) or a guest (`isGuest`). The device's data is added here, so callers pass just
// what tells who the player is.
void LoginLayer::requestGameServerLogin(const ValueMap& identity) {
    showLoading("0534");
    Settings* settings = Settings::getInstance();
    const std::string pushKey = JNI::JNIManager::getPushKey();
    // Without a push key both are off. This is provisional: `onLoggedIn` replaces them with the
    // server's values.
    settings->setBool("notice", !pushKey.empty());
    settings->setBool("postBox", !pushKey.empty());
    settings->flush();

    ValueMap parameters{{"isKakao", 0}};
    for (const auto& [name, value] : identity) parameters.set(name, value);
    parameters.set("deviceType", "android");
    parameters.set("deviceVersion", JNI::JNIManager::getAppVersion());
    parameters.set("pushKey", pushKey);
    parameters.set("deviceKey", JNI::JNIManager::getDeviceKey());
    RVKHttpRequest{.address = serverAddresses().game + "/auth/login",
                   .parameters = std::move(parameters),
                   .encrypted = true,
                   .tag = "LOGIN"}
        .send(this, [this](const HttpResponse& response) { onGameServer(response); });
}

void LoginLayer::onGameServer(const HttpResponse& response) {
    removeLoading();
    if (!response.success) {
        showFailure(describeFailure(response));
        return;
    }
    const JsonDocument reply = JsonDocument::parse(response.body);
    if (!reply.isObject()) {
        showFailure(text("0121") + "7.");
        return;
    }
    // A result of -1 drops the remembered login and returns to the form. Results without a case
    // show the server's message and end the login.
    switch (reply["result"].asInt()) {
        case 1:
            onLoggedIn(reply);
            break;
        case 2:
            onBanned(reply);
            break;
        case 3:
            onDeviceAccounts(reply);
            break;
        case -1:
            player().forgetLogin();
            showLoginForm();
            break;
        default:
            showFailure(reply["msg"].asText());
    }
}

void LoginLayer::onLoggedIn(const JsonView& reply) {
    Settings* settings = Settings::getInstance();
    // `build` reads `userNo`, `userId` and `st` at the next start, and these let the player skip
    // the form.
    settings->setInt("userNo", reply["userNo"].asInt());
    for (const char* key : {"userId", "userCode", "st"}) settings->setText(key, reply[key].asText());
    settings->setBool("notice", reply["notice"].asBool());
    settings->setBool("postBox", reply["postBox"].asBool());
    // When the answer does not say, the stored value stays.
    if (const JsonView isGuest = reply["isGuest"]) settings->setBool("isGuest", isGuest.asBool());
    settings->flush();

    // The loading screen goes on the root screen, not on this layer, so it stays when the layer is
    // removed.
    if (Screen* root = screens().getRoot()) root->addChild(EnterGameLayer::create(), Z_LOADING);
    removeFromParent();
}

void LoginLayer::onBanned(const JsonView& reply) {
    const std::string message = text("0540") + reply["user_id"].asText() + "\n" + reply["msg"].asText() + text("0388") +
                                text("0500") + reply["end_date"].asText() + text("0516");
    // Without a remembered login there is nothing to forget, so the message needs no second
    // button.
    if (Settings::getInstance()->getInt("userNo") == 0) {
        showFailure(message);
        return;
    }
    // The remembered login may be forgotten, so that another account can play.
    Alert::show({.message = message,
                 .label1 = text("0001"),
                 .label2 = text("0129"),
                 .onButton2 = [] { player().forgetLogin(); },
                 .onClose = [this] { giveUp(); },
                 .asker = this});
}

void LoginLayer::onDeviceAccounts(const JsonView& reply) {
    std::string accounts;
    // One account on each line, with the break put before each entry but the first, so none is
    // left at the end.
    for (const JsonView account : reply["loginIdList"]) accounts += (accounts.empty() ? "" : "\n") + account.asText();
    addChild(DeviceAccountsPopup::create(reply["msg"].asText(), accounts, [this] { giveUp(); }), Z_ALERT);
}

void LoginLayer::showLoading(const char* textKey) {
    // This also runs from Kakao's `onWait`, which is why `KakaoLogin::askWho` starts its poll
    // after that call.
    _kakao->cancel();  // one login at a time
    // A layer left from an earlier request would otherwise stay on screen, with `_loading` no
    // longer pointing to it.
    removeLoading();
    _loading = LoadingLayer::show(this, text(textKey));
}

void LoginLayer::removeLoading() {
    if (_loading) _loading->removeFromParent();
    // Null also means that no request is under way, which the Facebook and GPGS logins and `enter`
    // test.
    _loading = nullptr;
}

}  // namespace game
