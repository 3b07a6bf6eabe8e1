/*
 * Declares a form that takes an ID, an email address and a password typed twice, and the record it
 * passes on. The field pointers are null until build() has filled them, so submit() may run only
 * after it.
 */
#pragma once

#include <functional>
#include <string>

#include "title/AccountForm.h"

namespace game {

// The repeated password is left out, as it serves only the comparison.
struct Registration {
    std::string id;
    std::string email;
    std::string password;
};

// Asks for what a new account needs.
class RegistrationForm : public AccountForm {
public:
    static RegistrationForm* create(std::function<void(const Registration&)> onRegister,
                                    std::function<void()> onClose) {
        return make<RegistrationForm>(std::move(onRegister), std::move(onClose));
    }

    bool init(std::function<void(const Registration&)> onRegister, std::function<void()> onClose);

protected:
    void build() override;

private:
    void submit();

    std::function<void(const Registration&)> _onRegister;
    EditBox* _id = nullptr;
    EditBox* _email = nullptr;
    EditBox* _password = nullptr;
    EditBox* _passwordAgain = nullptr;
};

}  // namespace game
