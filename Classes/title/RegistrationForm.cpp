/*
 * Collects the data for a new account and holds it back until it passes a fixed row of checks. A
 * press of the button reads the four fields, findProblem() names the first fault, and either its
 * text is shown or the ID, email and password go to the callback given to init().
 */
#include "title/RegistrationForm.h"

#include "core/Texts.h"
#include "lib/TypedText.h"
#include "toolkit/Alert.h"

namespace game {
namespace {

// Of an ID and of a password.
constexpr int LONGEST_CODE = 20;

// Both ends are allowed, and the size is counted in bytes, not in letters.
bool isWithin(const std::string& text, size_t shortest, size_t longest) {
    return text.size() >= shortest && text.size() <= longest;
}

// The first thing that is wrong, as the key of its text; null when all is well.
const char* findProblem(const Registration& registration, const std::string& passwordAgain) {
    // The order decides which text appears: emptiness comes before form and form before length. An
    // empty ID gives "0757" and never "0768", while an ID of three bytes that isCode() accepts
    // gets "0768".
    const auto& [id, email, password] = registration;
    if (id.empty()) return "0757";
    if (!isCode(id)) return "0770";
    if (!isWithin(id, 4, LONGEST_CODE)) return "0768";
    if (email.empty()) return "0769";
    if (!isEmailAddress(email)) return "0771";
    if (password.empty()) return "0758";
    if (!isCode(password)) return "0775";
    if (!isWithin(password, 6, LONGEST_CODE)) return "0772";
    if (passwordAgain.empty()) return "0773";
    return passwordAgain == password ? nullptr : "0774";
}

}  // namespace

bool RegistrationForm::init(std::function<void(const Registration&)> onRegister, std::function<void()> onClose) {
    _onRegister = std::move(onRegister);
    return AccountForm::init(std::move(onClose));
}

void RegistrationForm::build() {
    makePanel();
    addHeading("0763");
    _id = addField({.placeholder = text("0764")});
    _email = addField({.placeholder = text("0765")});
    _password = addField({.placeholder = text("0766"), .isPassword = true});
    _passwordAgain = addField({.placeholder = text("0767"), .isPassword = true});
    addButton("xq_btn_red.png", {PANEL.width / 2, 26}, text("0001"), [this] { submit(); });
}

void RegistrationForm::submit() {
    const Registration registration{_id->getText(), _email->getText(), _password->getText()};
    if (const char* problem = findProblem(registration, _passwordAgain->getText())) {
        showMessage(text(problem));
    } else {
        _onRegister(registration);
    }
}

}  // namespace game
