/*
 * Takes a login through two servers in turn. The account server checks an id with its password, a
 * registration or a platform's identifier, and onAccount hands four fields of a good reply on to
 * the game server. The result code of that second reply decides between entering the game, an
 * alert and a fresh login form. Requests to both servers put up the loading overlay, and their
 * replies take it down before anything else, so _loading also tells whether a request is under
 * way.
 */
#include "constants/ServerRegions.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "core/Deployment.h"
#include "core/UserManager.h"
#include "core/Util.h"
#include "engine/platform/Application.h"
#include "engine/storage/Settings.h"
#include "lib/Md5.h"
#include "network/NetworkManager.h"
#include "network/RVKHttpRequest.h"
#include "platform/JNIManager.h"
#include "title/EnterGameLayer.h"
#include "title/LoginAlerts.h"
#include "title/LoginLayer.h"
#include "toolkit/LoadingLayer.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr const char* GAME_ID = "RVK";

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

// Both ends count as inside, and the length is in bytes: with 4 and 20, texts of 4 and of 20 bytes
// pass.
bool isWithin(const std::string& text, size_t shortest, size_t longest) {
    return text.size() >= shortest && text.size() <= longest;
}

// The first thing that is wrong with a registration, as the key of its text; null when all is well.
const char* findProblem(const std::string& id, const std::string& email, const std::string& password,
                        const std::string& again) {
    // The order decides which text the player sees, as the first failed check ends the search.
    // Emptiness comes before the pattern and the pattern before the length, so a three-letter id
    // that fits the pattern gets "0768".
    if (id.empty()) return "0757";
    if (!Util::codeRegularExpression(id)) return "0770";
    if (!isWithin(id, 4, 20)) return "0768";
    if (email.empty()) return "0769";
    if (!Util::emailReqularExpression(email)) return "0771";
    if (password.empty()) return "0758";
    if (!Util::codeRegularExpression(password)) return "0775";
    if (!isWithin(password, 6, 20)) return "0772";
    if (again.empty()) return "0773";
    return again == password ? nullptr : "0774";
}

}  // namespace

// --- Account server ---

void LoginLayer::requestVandrellLogin() {
    const std::string id = _id->getText();
    sendToAccountServer("/login/logging_process.xq",
                        {{"id", id}, {"pw", _password->getText()}, {"gi", GAME_ID}, {"la", getLanguage()}}, "0785",
                        AccountRequest::Login);
    // Stored without waiting for the reply, so a refused id is remembered too.
    Settings::getInstance()->setText("recentUserId", id);
    Settings::getInstance()->flush();
}

void LoginLayer::requestVandrellRegister() {
    const std::string& id = _id->getText();
    const std::string& email = _email->getText();
    const std::string& password = _password->getText();
    // On a problem nothing is sent and no overlay appears, so the form stays open for correction.
    if (const char* problem = findProblem(id, email, password, _passwordAgain->getText())) {
        showMessage(this, text(problem), ALERT_FORM);
        return;
    }
    sendToAccountServer("/join/register.xq",
                        {{"ji", id}, {"jp", password}, {"em", email}, {"gi", GAME_ID}, {"la", getLanguage()}}, "0787",
                        AccountRequest::Registration);
}

void LoginLayer::requestFacebookLogin(const std::string& userId) {
    // _loading is set from showLoading until the reply arrives; a report that comes in between is
    // dropped, not queued.
    if (!_loading) requestPlatformLogin("F", userId, AccountRequest::Login);
}

void LoginLayer::requestGPGSLogin(const std::string& userId) {
    // Same page and fields as for Facebook apart from the type; the separate request kind lets
    // onAccount set the GPGS flag.
    if (!_loading) requestPlatformLogin("G", userId, AccountRequest::GoogleLogin);
}

void LoginLayer::requestPlatformLogin(const char* type, const std::string& userId, AccountRequest request) {
    // The digest covers the salt followed by the identifier, in that order; swapping them gives
    // another value for "auth".
    const std::string check = md5(Deployment::getText("platformLoginSalt") + userId);
    sendToAccountServer("/login/logging_process_etc.xq",
                        {{"type", type}, {"user", userId}, {"auth", check}, {"gi", GAME_ID}}, "0786", request);
}

void LoginLayer::sendToAccountServer(const char* page, ValueMap form, const char* loadingText, AccountRequest request) {
    // Comes before sending, because it also cancels a Kakao login and closes the way for further
    // platform logins.
    showLoading(loadingText);
    const std::string server = NetworkManager::isTest() ? Deployment::getTextFromList("accountUrl", DEVELOPMENT_SERVER)
                                                        : DataManager::getInstance()->getAccountUrl();
    // The request kind travels in the callback, since onAccount serves all three kinds and the
    // reply itself does not name its kind.
    RVKHttpRequest{.address = server + page, .parameters = std::move(form), .body = RVKHttpRequest::Body::Form}.send(
        this, [this, request](const HttpResponse& response) { onAccount(response, request); });
}

void LoginLayer::onAccount(const HttpResponse& response, AccountRequest request) {
    // Must come first: a good reply leads to requestGameServerLogin, which puts up an overlay of
    // its own that a later removal would take away.
    removeLoading();
    // The next start signs in there again, even after a refusal.
    if (request == AccountRequest::GoogleLogin) UserManager::setIsGPGSLogin(true);
    const JsonDocument reply = JsonDocument::parse(response.body);
    // The body is judged before the transport's success, so a failed response that still carries a
    // JSON object is treated as the server's answer. The "8." tells this unreadable reply from the
    // game server's "7.", which uses the same text.
    if (!reply.root().isObject()) {
        showMessage(this, response.success ? text("0121") + "8." : describeFailure(response), ALERT_FORM);
        return;
    }
    // Only 0 means success. The default of -1 makes a reply without "rs" count as a refusal.
    if (reply["rs"].asInt(-1) != 0) {
        showMessage(this, reply["msg"].asText(), request == AccountRequest::Registration ? ALERT_FORM : ALERT_ACCOUNT);
        return;
    }
    requestGameServerLogin({{"id", reply["id"].asText()},
                            {"an", reply["an"].asInt()},
                            {"at", reply["at"].asText()},
                            {"sig", reply["sig"].asText()}});
}

// --- Game server ---

void LoginLayer::requestGameServerLogin(const ValueMap& identity) {
    showLoading("0534");
    Settings* settings = Settings::getInstance();
    const std::string pushKey = JNI::JNIManager::getPushKey();
    // Both switches follow from whether there is a push key; onLoggedIn later replaces them with
    // the game server's values.
    settings->setBool("notice", !pushKey.empty());
    settings->setBool("postBox", !pushKey.empty());
    settings->flush();

    // The identity is merged over the 0, so one with its own "isKakao" takes precedence, while the
    // device's fields are set last and win over the identity's.
    ValueMap parameters{{"isKakao", 0}};
    for (const auto& [name, value] : identity) parameters.set(name, value);
    parameters.set("deviceType", "android");
    parameters.set("deviceVersion", JNI::JNIManager::getCurVersion());
    parameters.set("pushKey", pushKey);
    parameters.set("deviceKey", JNI::JNIManager::getDeviceKey());
    RVKHttpRequest{.address = DataManager::getInstance()->getGameServerUrl() + "/auth/login",
                   .parameters = std::move(parameters),
                   .encrypted = true,
                   .tag = "LOGIN"}
        .send(this, [this](const HttpResponse& response) { onGameServer(response); });
}

void LoginLayer::onGameServer(const HttpResponse& response) {
    removeLoading();
    // Unlike in onAccount, a failed transport ends here without a look at the body.
    if (!response.success) {
        showMessage(this, describeFailure(response), ALERT_GAME_SERVER);
        return;
    }
    const JsonDocument reply = JsonDocument::parse(response.body);
    if (!reply.root().isObject()) {
        showMessage(this, text("0121") + "7.", ALERT_GAME_SERVER);
        return;
    }
    // Codes 1, 2 and 3 hand the whole reply to a handler of their own. With -1 the remembered user
    // is cleared before the login form is made again, and any other code just shows the server's
    // message.
    switch (reply["result"].asInt()) {
        case 1:
            onLoggedIn(reply.root());
            break;
        case 2:
            onBanned(reply.root());
            break;
        case 3:
            onDeviceAccounts(reply.root());
            break;
        case -1:
            UserManager::getInstance()->cleanUserDefault();
            makeLoginLayer();
            break;
        default:
            showMessage(this, reply["msg"].asText(), ALERT_GAME_SERVER);
    }
}

void LoginLayer::onLoggedIn(const JsonView& reply) {
    Settings* settings = Settings::getInstance();
    settings->setInt("userNo", reply["userNo"].asInt());
    for (const char* key : {"userId", "userCode", "st"}) settings->setText(key, reply[key].asText());
    settings->setBool("notice", reply["notice"].asBool());
    settings->setBool("postBox", reply["postBox"].asBool());
    // Written only when the reply has the field; otherwise the stored value stays as it was.
    if (const JsonView isGuest = reply["isGuest"]) settings->setBool("isGuest", isGuest.asBool());
    settings->flush();

    // Added to the root layer and not to this one, which leaves on the next line and would take
    // its children along.
    if (Screen* root = DataManager::getInstance()->getRootLayer()) root->addChild(EnterGameLayer::create(), Z_LOADING);
    removeFromParent();
}

void LoginLayer::onBanned(const JsonView& reply) {
    const std::string message = text("0540") + reply["user_id"].asText() + "\n" + reply["msg"].asText() + text("0388") +
                                text("0500") + reply["end_date"].asText() + text("0516");
    // A user number of 0 means that no login is remembered, so there is nothing to forget and the
    // plain message is enough.
    if (Settings::getInstance()->getInt("userNo") == 0) {
        showMessage(this, message, ALERT_GAME_SERVER);
        return;
    }
    // The remembered login may be forgotten, so that another account can play.
    addChild(Alert::create({.message = message,
                            .label1 = text("0001"),
                            .label2 = text("0129"),
                            .tag = ALERT_BANNED,
                            .delegate = this}),
             Z_ALERT);
}

void LoginLayer::onDeviceAccounts(const JsonView& reply) {
    std::string accounts;
    // The line break goes before every account but the first, so "a" and "b" become "a\nb" with no
    // empty line at the end.
    for (const JsonView account : reply["loginIdList"]) accounts += (accounts.empty() ? "" : "\n") + account.asText();
    addChild(Alert::create({.message = reply["msg"].asText(),
                            .label1 = text("0001"),
                            .extraText = accounts,
                            .tag = ALERT_GAME_SERVER,
                            .delegate = this}),
             Z_ALERT);
}

// --- Overlay and alerts ---

void LoginLayer::showLoading(const char* textKey) {
    cancelKakaoLogin();  // one login at a time
    // Removing the old overlay first keeps at most one on screen, even if two requests follow each
    // other directly.
    removeLoading();
    _loading = LoadingLayer::create();
    addChild(_loading, Z_LOADING);
    _loading->showLabel(text(textKey));
}

void LoginLayer::removeLoading() {
    if (_loading) _loading->removeFromParent();
    // The pointer does not own the overlay, and the platform logins test it, so it must not
    // outlive the removal.
    _loading = nullptr;
}

}  // namespace game
