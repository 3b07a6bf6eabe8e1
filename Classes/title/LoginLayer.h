#pragma once

#include <functional>
#include <string>

#include "core/Screen.h"
#include "engine/base/Value.h"
#include "engine/net/Http.h"

namespace game {

class AccountForm;
class JsonView;
class KakaoLogin;
class LoadingLayer;
struct Registration;

// What the account server says of a player; all but the name is for the game server alone.
struct Account {
    std::string id;
    int accountNo = 0;
    std::string token;
    std::string signature;
};

// Logs the player in: at once with what the device remembers, else with an account of their own, a new one, or that of
// another platform. Success opens the game's entry.
class LoginLayer : public Screen {
public:
    // `onGivenUp` runs when the player has given the login up, and the layer has left.
    static LoginLayer* create(std::function<void()> onGivenUp = {}) { return make<LoginLayer>(std::move(onGivenUp)); }

    bool init(std::function<void()> onGivenUp);

    // The platform's identifier of the player, as the Java side reports it. Ignored while another login is under way.
    void requestFacebookLogin(const std::string& userId);
    void requestGPGSLogin(const std::string& userId);
    // Lets a player in for whom the account server has vouched. Ignored while another login is under way.
    void enter(const Account& account);
    // The player gives the login up.
    void giveUp();

    void onEnter() override;
    void onExit() override;

protected:
    void build() override;

private:
    // --- Forms, one at a time ---
    void showForm(AccountForm* form);
    void showLoginForm();
    void showAgreementForm();
    void showRegistrationForm();
    void askWhetherGuest();
    // Shows a failure; the login ends when the player has read it.
    void showFailure(const std::string& message);

    // --- Account server ---
    enum class AccountRequest { Login, GoogleLogin, Registration };
    void logIn(const std::string& id, const std::string& password);
    void registerAccount(const Registration& registration);
    void requestPlatformLogin(const char* type, const std::string& userId, AccountRequest request);
    void sendToAccountServer(const char* page, ValueMap form, const char* loadingText, AccountRequest request);
    void onAccount(const HttpResponse& response, AccountRequest request);

    // --- Game server ---
    // `identity` says who wants to play.
    void requestGameServerLogin(const ValueMap& identity);
    void onGameServer(const HttpResponse& response);
    void onLoggedIn(const JsonView& reply);
    void onBanned(const JsonView& reply);
    void onDeviceAccounts(const JsonView& reply);

    void showLoading(const char* textKey);
    void removeLoading();

    std::function<void()> _onGivenUp;
    AccountForm* _form = nullptr;
    KakaoLogin* _kakao = nullptr;
    LoadingLayer* _loading = nullptr;
};

}  // namespace game
