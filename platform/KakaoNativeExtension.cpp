/*
 * Sends requests about the player's Kakao account to Java and gives each answer to the handlers of
 * the request it belongs to. A public method wraps its caller's callback in a handler that reads
 * the JSON, `request` stores the handlers and sends the next number, and `onAnswer` later compares
 * that number and calls one of them. Tokens go into the settings and the player's details into the
 * shared `KakaoLocalUser`, in both cases before the caller's callback runs.
 */
#include "platform/KakaoNativeExtension.h"

#include <utility>

#include "engine/storage/Settings.h"
#include "lib/Game.h"
#include "lib/JsonView.h"
#include "platform/JNIManager.h"

namespace game {
namespace {

void keepAccessToken(const std::string& token) {
    Settings::getInstance()->setText("access_token", token);
    Settings::getInstance()->flush();
}

}  // namespace

// Created on first use and not deleted, so pointers to it hold until the program ends. `login` and
// `localUser` assign new contents to this same object.
KakaoLocalUser* KakaoLocalUser::getInstance() {
    static auto* instance = new KakaoLocalUser();
    return instance;
}

KakaoNativeExtension* KakaoNativeExtension::getInstance() {
    static auto* instance = new KakaoNativeExtension();
    return instance;
}

// The old player and token are wiped before the request goes out, so a login that fails or is
// cancelled does not leave the previous account in place.
void KakaoNativeExtension::login(OnComplete onComplete, OnError onError) {
    *KakaoLocalUser::getInstance() = {};
    keepAccessToken("");
    requestToken("login", std::move(onComplete), std::move(onError));
}

void KakaoNativeExtension::token(OnComplete onComplete, OnError onError) {
    requestToken("token", std::move(onComplete), std::move(onError));
}

void KakaoNativeExtension::requestToken(const char* what, OnComplete onComplete, OnError onError) {
    request(
        what,
        [onComplete = std::move(onComplete)](const JsonView& answer) {
            // Stored first, so that the callback can already use the new token.
            keepAccessToken(answer["accessToken"].asText());
            onComplete();
        },
        std::move(onError));
}

// A refusal is not an error: it arrives as `onComplete(false)`, while `onError` is for answers
// that carry a status.
void KakaoNativeExtension::auth(std::function<void(bool)> onComplete, OnError onError) {
    request(
        "auth",
        [onComplete = std::move(onComplete)](const JsonView& answer) { onComplete(answer["authorized"].asBool()); },
        std::move(onError));
}

void KakaoNativeExtension::localUser(OnComplete onComplete, OnError onError) {
    request(
        "localUser",
        [onComplete = std::move(onComplete)](const JsonView& answer) {
            *KakaoLocalUser::getInstance() = {.userId = answer["userId"].asText(),
                                              .nickname = answer["nickname"].asText(),
                                              .hashedTalkUserId = answer["hashedTalkUserId"].asText(),
                                              .profileImageUrl = answer["profileImageUrl"].asText(),
                                              .countryIso = answer["countryIso"].asText(),
                                              .isMessageBlocked = answer["messageBlocked"].asBool(),
                                              .isVerified = answer["verified"].asBool()};
            onComplete();
        },
        std::move(onError));
}

void KakaoNativeExtension::showMessageBlockDialog(OnComplete onComplete, OnError onError) {
    request(
        "messageBlock", [onComplete = std::move(onComplete)](const JsonView&) { onComplete(); }, std::move(onError));
}

// The handlers of a request still under way are replaced without being called. If request 1 is
// open and request 2 goes out, a late answer numbered 1 no longer matches and is dropped.
void KakaoNativeExtension::request(const char* what, OnAnswer onAnswer, OnError onError) {
    _onAnswer = std::move(onAnswer);
    _onError = std::move(onError);
    JNI::JNIManager::requestKakao(++_request, what);
}

void KakaoNativeExtension::onAnswer(const std::string& json) {
    const JsonDocument answer = JsonDocument::parse(json);
    // `cancel` clears only `_onAnswer`, so that handler alone shows whether a request is open.
    // This also drops a second answer to the same request.
    if (!_onAnswer || answer["request"].asInt() != _request) return;
    // Either may ask for the next thing.
    const OnAnswer onAnswer = std::exchange(_onAnswer, nullptr);
    const OnError onError = std::exchange(_onError, nullptr);
    // The presence of a status decides, so exactly one of the two handlers runs.
    if (answer["status"]) {
        onError(answer["status"].asText(), answer["message"].asText());
    } else {
        onAnswer(answer);
    }
}

}  // namespace game
