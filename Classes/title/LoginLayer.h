#pragma once

#include <string>

#include "core/Game.h"
#include "engine/base/Value.h"
#include "engine/control/EditBox.h"
#include "engine/net/Http.h"
#include "engine/scene/Layer.h"
#include "toolkit/Alert.h"

namespace game {

class JsonView;
class LoadingLayer;
class LoginLayer;

class LoginLayerDelegate {
public:
    virtual ~LoginLayerDelegate() = default;
    // The player gave the login up; the delegate removes the layer.
    virtual void didFinishLogin(LoginLayer* layer) = 0;
};

// Logs the player in: at once with what the device remembers, else with an account of his own, a new one, or that of
// another platform. Success opens the game's entry.
class LoginLayer : public Layer, public EditBoxDelegate, public AlertDelegate {
public:
    static LoginLayer* create() { return make<LoginLayer>(); }

    LoginLayerDelegate* delegate = nullptr;

    // The platform's identifier of the player, as the Java side reports it. Ignored while another login is under way.
    void requestFacebookLogin(const std::string& userId);
    void requestGPGSLogin(const std::string& userId);

    // Whether the player chose his Kakao account.
    bool isAutoLoginForKakao() const { return _isAutoLoginForKakao; }
    void setIsAutoLoginForKakao(bool is) { _isAutoLoginForKakao = is; }

    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    bool onTouchBegan(Touch*) override { return true; }
    void editBoxTextChanged(EditBox* box, const std::string& text) override;
    void alertClickedButton(int buttonTag, Alert* alert) override;

private:
    enum class Step { Login, Access, Register };
    // What the account server is asked for.
    enum class AccountRequest { Login, GoogleLogin, Registration };

    // --- Panels ---
    Node* makePanel(Step step);
    void makeLoginLayer();
    void makeAccessLayer();
    void makeRegisterLayer();
    void removeAllLayer();
    EditBox* addEditBox(Node* panel, float top, const std::string& placeholder, bool password, int maxLength);
    void addAgreement(Node* panel, float x, const char* heading, const char* description, const std::string& page,
                      bool& agreed);
    void updateAgree();
    void onClickExitBtn();
    void onClickLogin();
    void onClickRegister();
    void onClickGuestLoginBtn();
    void finishLogin();

    // --- Kakao: its login page, then whether he may play, then who he is ---
    void onClickKakaoLoginBtn();
    void onLoginComplete();
    void onLoginErrorComplete(const std::string& status, const std::string& message);
    void onAuthComplete(bool authorized);
    void onAuthErrorComplete(const std::string& status, const std::string& message);
    void onLocalUserComplete();
    void onLocalUserErrorComplete(const std::string& status, const std::string& message);
    void makeKakaoLoginBtn();
    void cancelKakaoLogin();

    // --- Requests ---
    void requestVandrellLogin();
    void requestVandrellRegister();
    void requestPlatformLogin(const char* type, const std::string& userId, AccountRequest request);
    // `identity` says who wants to play.
    void requestGameServerLogin(const ValueMap& identity);
    void sendToAccountServer(const char* page, ValueMap form, const char* loadingText, AccountRequest request);
    void onAccount(const HttpResponse& response, AccountRequest request);
    void onGameServer(const HttpResponse& response);
    void onLoggedIn(const JsonView& reply);
    void onBanned(const JsonView& reply);
    void onDeviceAccounts(const JsonView& reply);
    void showLoading(const char* textKey);
    void removeLoading();

    Node* _panel = nullptr;  // with its dim layer
    Node* _close = nullptr;
    LoadingLayer* _loading = nullptr;
    EditBox* _id = nullptr;
    EditBox* _email = nullptr;
    EditBox* _password = nullptr;
    EditBox* _passwordAgain = nullptr;
    Node* _clearId = nullptr;
    Step _step = Step::Login;
    bool _isAgreeTerms = false;
    bool _isAgreePrivacy = false;
    bool _isAutoLoginForKakao = false;
    float _kakaoSeconds = 0;  // that he has waited for his data
};

}  // namespace game
