/*
 * Declares the login form and the callbacks by which it hands a choice to its owner: an account
 * with its password, a registration, Kakao, a guest or closing.
 */
#pragma once

#include <functional>
#include <string>

#include "title/AccountForm.h"

namespace game {

struct LoginFormOptions {
    // Called when neither field is empty.
    std::function<void(const std::string& id, const std::string& password)> onLogin;
    std::function<void()> onRegister;
    // The buttons for this and `onGuest` exist only when the game's language is Korean.
    std::function<void()> onKakao;
    std::function<void()> onGuest;
    std::function<void()> onClose;
};

// Asks for the player's account, or which platform knows them.
class LoginForm : public AccountForm {
public:
    static LoginForm* create(LoginFormOptions options) { return make<LoginForm>(std::move(options)); }

    bool init(LoginFormOptions options);
    void editBoxTextChanged(EditBox* box, const std::string& text) override;

protected:
    void build() override;

private:
    void addIdButtons();
    void addPlatforms();
    void logIn();

    LoginFormOptions _options;
    EditBox* _id = nullptr;
    EditBox* _password = nullptr;
    Node* _clearId = nullptr;
};

}  // namespace game
