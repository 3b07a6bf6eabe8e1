#include "title/LoginLayer.h"

#include "constants/Colours.h"
#include "constants/Languages.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "core/Deployment.h"
#include "core/UserManager.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Settings.h"
#include "platform/JNIManager.h"
#include "title/LoginAlerts.h"
#include "title/LoginManager.h"
#include "toolkit/ErrorAlert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{300, 210};
constexpr Size FIELD{170, 21};
constexpr Size AGREEMENT{(PANEL.width - 24 - 9) / 2, 100};
constexpr float FIELD_GAP = 6;
constexpr int LONGEST_LOGIN = 100;
// Has no rules on terms that must be agreed to.
constexpr int SERVER_WITHOUT_AGREEMENT = 1;

std::string webSite(const std::string& page) {
    return Deployment::getTextFromList("gameSite", Settings::getInstance()->getInt("serverNo")) + page;
}

RVKControlButton* addButton(Node* panel, const std::string& picture, Vec2 place, const std::string& label,
                            std::function<void()> onClick) {
    const Size size = Sprite::create(picture)->getContentSize();
    RVKControlButton* button =
        makeButton({.picture = picture, .size = size, .text = label, .fontSize = 12, .onClick = std::move(onClick)});
    addAt(panel, button, place, ANCHOR_CENTER, 2);
    return button;
}

void addHeading(Node* panel, const std::string& words) {
    addAt(panel, makeLabel(words, 11, BLACK, {}), {panel->getWidth() / 2, panel->getHeight() - 38}, ANCHOR_CENTER, 1);
}

}  // namespace

void LoginLayer::onEnter() {
    Layer::onEnter();
    setSwallowsTouches(true);
    setTouchEnabled(true);
    LoginManager::getInstance()->setLayer(this);

    const Settings* settings = Settings::getInstance();
    if (settings->getInt("userNo") != 0 && !settings->getText("userId").empty()) {
        requestGameServerLogin({{"id", settings->getText("userId")},
                                {"userNo", settings->getInt("userNo")},
                                {"st", settings->getText("st")}});
    } else {
        makeLoginLayer();
    }
}

void LoginLayer::onExit() {
    removeAllLayer();
    LoginManager::getInstance()->removeLayer();
    Layer::onExit();
}

// --- Panels ---

Node* LoginLayer::makePanel(Step step) {
    removeAllLayer();
    _step = step;
    _panel = coverScreen(this, 127, 1);

    NinePatch* panel = NinePatch::create("xq_img_bg.png", PANEL);
    addAt(_panel, panel, centreOf(_panel));
    addAt(panel, Sprite::create("xq_img_title.png"), {10, PANEL.height - 5}, ANCHOR_TOP_LEFT, 1);

    _close = makeButton({.picture = "xq_btn_exit.png", .size = {13, 13}, .onClick = [this] { onClickExitBtn(); }});
    addAt(panel, _close, {PANEL.width - 5 - 6.5f, PANEL.height - 5 - 6.5f}, ANCHOR_CENTER, 100);
    DataManager::getInstance()->addNode(_close);
    return panel;
}

void LoginLayer::removeAllLayer() {
    cancelKakaoLogin();
    if (!_panel) return;
    for (EditBox* box : {_id, _email, _password, _passwordAgain})
        if (box) box->setDelegate(nullptr);
    _id = _email = _password = _passwordAgain = nullptr;
    _clearId = nullptr;
    DataManager::getInstance()->removeNode(_close);
    _panel->removeFromParent();
    _panel = nullptr;
}

EditBox* LoginLayer::addEditBox(Node* panel, float top, const std::string& placeholder, bool password, int maxLength) {
    EditBox* box = EditBox::create({.size = FIELD,
                                    .picture = "xq_img_bg2.png",
                                    .font = FONT_REGULAR,
                                    .fontSize = 10,
                                    .color = COLOR_CHARCOAL,
                                    .placeholder = placeholder,
                                    .placeholderColor = COLOR_DARK_GREY,
                                    .maxLength = maxLength,
                                    .password = password});
    box->setDelegate(this);
    addAt(panel, box, {PANEL.width / 2, top - FIELD.height / 2}, ANCHOR_CENTER, 1);
    return box;
}

void LoginLayer::makeLoginLayer() {
    Node* panel = makePanel(Step::Login);
    addHeading(panel, text("0753"));
    const float top = PANEL.height - 53;
    _id = addEditBox(panel, top, text("0754"), false, LONGEST_LOGIN);
    _password = addEditBox(panel, top - FIELD.height - FIELD_GAP, text("0755"), true, LONGEST_LOGIN);

    const Vec2 idEnd{PANEL.width / 2 + FIELD.width / 2, top - FIELD.height / 2};
    _clearId = addButton(panel, "xq_btn_exit.png", {idEnd.x - 11.5f, idEnd.y}, {}, [this] {
        _id->setText("");
        _clearId->setVisible(false);
    });
    addButton(panel, "xq_btn_idsearch.png", {idEnd.x + 16, idEnd.y}, {}, [] { JNI::JNIManager::openURL(webSite("")); });
    _id->setText(Settings::getInstance()->getText("recentUserId"));
    _clearId->setVisible(!_id->getText().empty());

    addButton(panel, "xq_btn_red.png", {PANEL.width / 2 - 54, 84}, text("0001"), [this] { onClickLogin(); });
    addButton(panel, "xq_btn_blue.png", {PANEL.width / 2 + 54, 84}, text("0756"), [this] { onClickRegister(); });

    struct OtherLogin {
        const char* picture;
        std::function<void()> onClick;
    };
    std::vector<OtherLogin> others{{"xq_btn_facebook.png", [] { JNI::JNIManager::showFacebookLogin(); }},
                                   {"xq_btn_gpgs.png", [] { JNI::JNIManager::showGPGSLogin(1); }}};
    // What these two tell the player is written in Korean only.
    if (ConfigManager::getLanguage() == LANGUAGE_KOREAN) {
        others.insert(others.begin(), {"xq_btn_kakao.png", [this] { onClickKakaoLoginBtn(); }});
        others.push_back({"xq_btn_guest.png", [this] { onClickGuestLoginBtn(); }});
    }
    float x = (PANEL.width - 40 * static_cast<float>(others.size() - 1)) / 2;
    for (OtherLogin& login : others) {
        addButton(panel, login.picture, {x, 42}, {}, std::move(login.onClick));
        x += 40;
    }
}

void LoginLayer::makeAccessLayer() {
    Node* panel = makePanel(Step::Access);
    _isAgreeTerms = _isAgreePrivacy = false;
    addAgreement(panel, 12 + AGREEMENT.width / 2, "0759", "0783", "policy.php?gi=RVK", _isAgreeTerms);
    addAgreement(panel, PANEL.width - 12 - AGREEMENT.width / 2, "0760", "0784", "privacy.php?gi=RVK", _isAgreePrivacy);
}

void LoginLayer::addAgreement(Node* panel, float x, const char* heading, const char* description,
                              const std::string& page, bool& agreed) {
    NinePatch* box = NinePatch::create("xq_img_bg3.png", AGREEMENT);
    addAt(panel, box, {x, PANEL.height - 40 - AGREEMENT.height / 2});
    addAt(box, makeLabel(text(heading), 11, BLACK, {}), {AGREEMENT.width / 2, AGREEMENT.height - 12});
    addAt(box,
          Label::create({.text = text(description),
                         .size = 9,
                         .color = COLOR_CHARCOAL,
                         .box = {AGREEMENT.width - 12, AGREEMENT.height - 26},
                         .align = HAlign::Left}),
          {AGREEMENT.width / 2, (AGREEMENT.height - 26) / 2 + 2});

    addButton(panel, "xq_btn_blue.png", {x, 50}, text("0761"), [page] { JNI::JNIManager::openURL(webSite(page)); });
    Label* caption = makeLabel(text("0762"), 13, BLACK, {});
    const float left = x - (15 + 5 + caption->getWidth()) / 2;
    RVKControlButton* check = addButton(panel, "xq_btn_checkbg.png", {left + 7.5f, 22}, {}, [] {});
    check->onClick([this, check, &agreed](Control*) {
        agreed = !agreed;
        if (agreed) {
            Sprite* mark = Sprite::create("xq_btn_check.png");
            mark->setPosition(centreOf(check));
            check->addChild(mark, 5, 1);
        } else {
            check->removeChildByTag(1);
        }
        updateAgree();
    });
    addAt(panel, caption, {left + 20, 22}, ANCHOR_LEFT, 2);
}

void LoginLayer::updateAgree() {
    if (_isAgreeTerms && _isAgreePrivacy) makeRegisterLayer();
}

void LoginLayer::makeRegisterLayer() {
    Node* panel = makePanel(Step::Register);
    addHeading(panel, text("0763"));
    float top = PANEL.height - 53;
    const auto add = [&](const char* placeholder, bool password) {
        EditBox* box = addEditBox(panel, top, text(placeholder), password, 0);
        top -= FIELD.height + FIELD_GAP;
        return box;
    };
    _id = add("0764", false);
    _email = add("0765", false);
    _password = add("0766", true);
    _passwordAgain = add("0767", true);
    addButton(panel, "xq_btn_red.png", {PANEL.width / 2, 26}, text("0001"), [this] { requestVandrellRegister(); });
}

// --- What the player does ---

void LoginLayer::editBoxTextChanged(EditBox* box, const std::string& text) {
    if (box == _id && _clearId) _clearId->setVisible(!text.empty());
}

void LoginLayer::onClickExitBtn() {
    const Step left = _step;
    removeAllLayer();
    if (left == Step::Login) {
        finishLogin();
    } else {
        makeLoginLayer();
    }
}

void LoginLayer::onClickLogin() {
    if (_id->getText().empty()) {
        ErrorAlert::getInstance()->showErrorAlert(text("0757"));
    } else if (_password->getText().empty()) {
        ErrorAlert::getInstance()->showErrorAlert(text("0758"));
    } else {
        requestVandrellLogin();
    }
}

void LoginLayer::onClickRegister() {
    if (Settings::getInstance()->getInt("serverNo") == SERVER_WITHOUT_AGREEMENT) {
        makeRegisterLayer();
    } else {
        makeAccessLayer();
    }
}

void LoginLayer::onClickGuestLoginBtn() {
    Alert::show({.message = "카카오계정과 연동되지 않습니다.\n\n(게임을 삭제하거나 기기 변경 시에 데이터가 삭제될 수 "
                            "있습니다.)",
                 .label1 = "취소",
                 .label2 = "입장",
                 .tag = ALERT_GUEST,
                 .delegate = this});
}

void LoginLayer::finishLogin() {
    if (delegate) delegate->didFinishLogin(this);
}

void LoginLayer::alertClickedButton(int buttonTag, Alert* alert) {
    alert->removeFromParent();
    switch (alert->getTag()) {
        case ALERT_GUEST:
            if (buttonTag == Alert::BUTTON_2) requestGameServerLogin({{"isGuest", 1}});
            break;
        case ALERT_BANNED:
            if (buttonTag == Alert::BUTTON_2) UserManager::getInstance()->cleanUserDefault();
            finishLogin();
            break;
        case ALERT_GAME_SERVER:
        case ALERT_ACCOUNT:
            finishLogin();
            break;
        default:
            break;
    }
}

}  // namespace game
