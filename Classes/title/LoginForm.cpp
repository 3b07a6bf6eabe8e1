/*
 * Builds the login form and reports the player's choice through the callbacks in its options; it
 * sends no login request to a server itself. `build` lays out the fields, the two main buttons and
 * a row of platforms. The Facebook and GPGS buttons go straight to the Android side, the Kakao and
 * guest buttons to the form's owner.
 */
#include "title/LoginForm.h"

#include <vector>

#include "constants/Languages.h"
#include "core/Deployment.h"
#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "platform/JNIManager.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int LONGEST_INPUT = 100;
constexpr float BUTTONS_X = 54;  // from the middle
constexpr float BUTTONS_Y = 84;
constexpr float PLATFORM_DISTANCE = 40;
constexpr float PLATFORM_Y = 42;

}  // namespace

bool LoginForm::init(LoginFormOptions options) {
    _options = std::move(options);
    // `options` must not be read after the move, so the base class gets the stored callback.
    return AccountForm::init(_options.onClose);
}

void LoginForm::build() {
    makePanel();
    addHeading("0753");
    _id = addField({.placeholder = text("0754"), .maxLength = LONGEST_INPUT});
    _password = addField({.placeholder = text("0755"), .isPassword = true, .maxLength = LONGEST_INPUT});
    addIdButtons();
    _id->setText(Settings::getInstance()->getText("recentUserId"));
    // Has to follow `addIdButtons`, which creates the button; it shows only beside an id that can
    // be cleared.
    _clearId->setVisible(!_id->getText().empty());

    const float middle = PANEL.width / 2;
    addButton("xq_btn_red.png", {middle - BUTTONS_X, BUTTONS_Y}, text("0001"), [this] { logIn(); });
    addButton("xq_btn_blue.png", {middle + BUTTONS_X, BUTTONS_Y}, text("0756"), _options.onRegister);
    addPlatforms();
}

void LoginForm::addIdButtons() {
    // The right edge of the id field, taking its position as its middle. The clear button is
    // placed 11.5 inside it, the search button 16 outside.
    const Vec2 end{_id->getPositionX() + _id->getWidth() / 2, _id->getPositionY()};
    _clearId = addButton("xq_btn_exit.png", end - Vec2{11.5f, 0}, {}, [this] {
        _id->setText("");
        _clearId->setVisible(false);
    });
    addButton("xq_btn_idsearch.png", end + Vec2{16, 0}, {}, [] {
        const int serverNo = Settings::getInstance()->getInt("serverNo");
        JNI::JNIManager::openURL(Deployment::getTextFromList("gameSite", serverNo));
    });
}

void LoginForm::addPlatforms() {
    struct Platform {
        const char* picture;
        std::function<void()> onClick;
    };
    std::vector<Platform> platforms{{"xq_btn_facebook.png", [] { JNI::JNIManager::showFacebookLogin(); }},
                                    {"xq_btn_gpgs.png", [] { JNI::JNIManager::showGPGSLogin(1); }}};
    // What these two tell the player is written in Korean only.
    if (getLanguageNo() == LANGUAGE_KOREAN) {
        platforms.insert(platforms.begin(), {"xq_btn_kakao.png", _options.onKakao});
        platforms.push_back({"xq_btn_guest.png", _options.onGuest});
    }
    // Centres the row for either number of buttons: four span 40 * 3 = 120, so they stand at -60,
    // -20, 20 and 60 from the middle; two stand at -20 and 20.
    float x = (PANEL.width - PLATFORM_DISTANCE * static_cast<float>(platforms.size() - 1)) / 2;
    for (const auto& [picture, onClick] : platforms) {
        addButton(picture, {x, PLATFORM_Y}, {}, onClick);
        x += PLATFORM_DISTANCE;
    }
}

void LoginForm::editBoxTextChanged(EditBox* box, const std::string& text) {
    if (box == _id) _clearId->setVisible(!text.empty());
}

// Checks the id before the password, so a form with both empty shows just the message about the
// id.
void LoginForm::logIn() {
    if (_id->getText().empty()) {
        showError(text("0757"));
    } else if (_password->getText().empty()) {
        showError(text("0758"));
    } else if (_options.onLogin) {
        _options.onLogin(_id->getText(), _password->getText());
    }
}

}  // namespace game
