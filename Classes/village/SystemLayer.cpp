/*
 * Builds the settings popup: switches for messages and sound, a row of help buttons, and four
 * larger buttons that lead to other places, among them the character selection and the logout.
 * Their callbacks change the settings or the sound at once, open another popup, or send a request
 * whose reply returns through onNetworkCallback(). Switches and buttons are collected in
 * _controls, so that leaveVillage() can disable them together while the music fades out. Logging
 * out and choosing a server anew share logOut(), which forgets the login before it disconnects.
 */
#include "village/SystemLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Languages.h"
#include "core/ChatWindow.h"
#include "core/Deployment.h"
#include "core/MusicFade.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "model/Player.h"
#include "network/CommonRequests.h"
#include "network/NetworkManager.h"
#include "platform/JNIManager.h"
#include "social/ReviewPopupLayer.h"
#include "social/ShareCodeLayer.h"
#include "title/CharacterSelectScene.h"
#include "toolkit/Alert.h"
#include "toolkit/CheckBox.h"
#include "toolkit/ExplanationLayer.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "village/AccountLayer.h"
#include "village/NoticeLayer.h"

namespace game {
namespace {

constexpr Size PANEL{285, 250};
constexpr float WIDTH = PANEL.width - 36;  // of what is in it
constexpr float LEFT = (PANEL.width - WIDTH) / 2;
constexpr float CENTRE = PANEL.width / 2;
constexpr float HEADER_Y = PANEL.height - 39;

constexpr Rect BOX{{LEFT, 109}, {WIDTH, 90}};
constexpr float SWITCH_Y = 67;
constexpr float SWITCH_LABEL_Y = 49;
constexpr Size HELP{67, 21};
constexpr float HELP_Y = 20;

constexpr float GAP = 5;
// Two buttons and the gap fill the inner width: (249 - 5) / 2 = 122.
constexpr Size WAY{(WIDTH - GAP) / 2, 43};
constexpr float WAYS_TOP = BOX.origin.y - GAP;
constexpr float ICON_X = 26;

constexpr const char* REVIEWED_VERSION = "reviewPopUp";

// Of the kinds of push messages; the server is told that one has been switched.
void switchPush(const char* kind, bool isOn) {
    // The request is given the kind but not the new state, which is already stored when it goes
    // out.
    Settings::getInstance()->setBool(kind, isOn);
    Settings::getInstance()->flush();
    request::pushOnOff(kind);
}

void switchMusic(bool isOn) {
    // The toggle takes no value, so it agrees with isOn only if the check box started from
    // isMusicOn(), as it does in addSwitches(). The same holds for the effects below.
    SoundManager::toggleMusic();
    if (isOn) {
        SoundManager::setMusicVolume(1);
        SoundManager::playSound(CHANNEL_BGM, "bgm_world.mp3", true);
    } else {
        SoundManager::stopSound(CHANNEL_BGM);
        SoundManager::release();
    }
}

void switchEffects(bool isOn) {
    SoundManager::toggleEffects();
    if (!isOn) SoundManager::stopSound(CHANNEL_EFFECT);
}

void openCommunity() {
    const bool isKorean = Settings::getInstance()->getInt("langNo") == LANGUAGE_KOREAN;
    // The list holds the Korean page first and the page for all other languages second.
    JNI::JNIManager::openURL(Deployment::getTextFromList("communityPages", isKorean ? 0 : 1));
}

bool hasKakaoAccount() {
    // A stored token is enough; whether it is still valid is not checked here.
    return !Settings::getInstance()->getText("access_token").empty();
}

// A guest has nothing to sign in with again.
std::string askAboutLogOut(const char* question) {
    const bool isGuest = Settings::getInstance()->getBool("isGuest");
    return text(question) + (isGuest ? "\n\n" + text("guestLogOut") : "");
}

void logOut() {
    NetworkManager* network = NetworkManager::getInstance();
    Player::setSignedInToGPGS(false);
    // Before the title looks for a login.
    player().forgetLogin();
    // Reopening is turned off before the connection is closed, so that this close does not lead to
    // a new connection.
    network->setReopens(false);
    network->disconnect();
}

void chooseServerAnew() {
    Settings* settings = Settings::getInstance();
    // The choices go back to their starting values and are flushed before anything else happens.
    // The texts are reloaded only after langNo has changed, and the logout ends the session last.
    settings->setInt("serverNo", -1);
    settings->setInt("langNo", LANGUAGE_OF_DEVICE);
    settings->setInt("defulatDataVer", 0);
    settings->flush();
    texts().reload();
    if (ChatWindow* chat = ChatWindow::find()) chat->showPublicChannel();
    logOut();
}

}  // namespace

// --- What it shows ---

void SystemLayer::build() {
    hideChat();
    makePanel({.size = PANEL, .title = text("0126")});
    Sprite* header = addAt(getPanel(), Sprite::create("info_bg2.png"), {CENTRE, HEADER_Y});
    Sprite* gears[] = {Sprite::create("menu_option.png"), Sprite::create("menu_option.png")};
    for (Sprite* gear : gears) gear->setScale(0.8f);
    addAt(header, sideBySide({gears[0], makeLabel(text("0131"), 7.5f), gears[1]}, 4), centreOf(header));

    NinePatch* box = addAt(getPanel(), NinePatch::create("info_bg.png", BOX.size), BOX.origin, ANCHOR_BOTTOM_LEFT);
    addSwitches(box);
    addHelp(box);
    addWays();
}

void SystemLayer::addSwitches(Node* box) {
    const Settings* settings = Settings::getInstance();
    const struct {
        const char* label;
        bool isOn;
        std::function<void(bool)> onChange;
    } switches[] = {
        {"0132", settings->getBool("notice"), [](bool isOn) { switchPush("notice", isOn); }},
        {"0134", settings->getBool("postBox"), [](bool isOn) { switchPush("postBox", isOn); }},
        {"0133", SoundManager::isMusicOn(), switchMusic},
        {"0135", SoundManager::areEffectsOn(), switchEffects},
    };
    // The columns follow from the number of entries: four give 249 / 4 = 62.25 each, with the
    // first centre at 31.125. Another entry would narrow them without further changes.
    const float room = BOX.size.width / static_cast<float>(std::size(switches));
    float x = room / 2;
    for (const auto& [label, isOn, onChange] : switches) {
        _controls.push_back(addAt(box, makeCheckBox(isOn, onChange), {x, SWITCH_Y}));
        Label* caption = addAt(box, makeLabel(text(label), 7.5f), {x, SWITCH_LABEL_Y});
        fitWidth(caption, room - 2);
        x += room;
    }
}

void SystemLayer::addHelp(Node* box) {
    struct Help {
        std::string label;
        std::function<void()> onClick;
    };
    std::vector<Help> buttons{
        {text("0059"), [this] { openNotices(); }},
        {text("0931"), [] { openPopup(ExplanationLayer::create()); }},
        {text("0798"), [this] { askPlayer(this, askAboutLogOut("0799"), chooseServerAnew); }},
    };
    // This button comes last and only with a stored token, so the row has three or four buttons.
    if (hasKakaoAccount()) buttons.push_back({text("account"), [] { openPopup(AccountLayer::create()); }});
    const float room = BOX.size.width / static_cast<float>(buttons.size());
    float x = room / 2;
    for (const auto& [label, onClick] : buttons) {
        // Three buttons have 83 each and keep their full width of 67. Four have 62.25 each, so
        // they shrink to 54.25 and still leave 8 between them.
        RVKControlButton* button = makeButton({.picture = "button15.png",
                                               .size = {std::min(HELP.width, room - 8), HELP.height},
                                               .text = label,
                                               .fontSize = 8,
                                               .onClick = onClick});
        button->setPicture(ControlState::Highlighted, "button15_2.png");
        _controls.push_back(addAt(box, button, {x, HELP_Y}));
        x += room;
    }
}

void SystemLayer::addWays() {
    // The columns are centred at 79 and 206, the rows at 82.5 and 34.5, which lines the outer
    // edges up with the box above.
    const float left = CENTRE - (WAY.width + GAP) / 2;
    const float right = CENTRE + (WAY.width + GAP) / 2;
    const float upper = WAYS_TOP - WAY.height / 2;
    const float lower = upper - WAY.height - GAP;
    addWay({left, upper}, "icon_homepage.png", text("0128"), openCommunity);
    addWay({right, upper}, "xq_btn_facebook.png", text("0702"), [] {
        // The popup with the code opens only when the reply reaches onRecommendInfo().
        if (!refusesWhileBusy()) request::getRecommendInfo();
    });
    addWay({left, lower}, "menu_playerchange.png", text("0127"), [this] { changeCharacter(); });
    addWay({right, lower}, "menu_logout.png", text("0129"),
           [this] { askPlayer(this, askAboutLogOut("0136"), logOut); });
}

void SystemLayer::addWay(Vec2 place, const std::string& icon, const std::string& label, std::function<void()> onClick) {
    RVKControlButton* button = makeButton({.picture = "btn_menu.png", .size = WAY, .onClick = std::move(onClick)});
    _controls.push_back(addAt(getPanel(), button, place));
    Sprite* glow = addAt(button, Sprite::create("bg_light.png"), {ICON_X, WAY.height / 2}, ANCHOR_CENTER, 1);
    glow->setScale(WAY.height / glow->getHeight());
    addAt(button, Sprite::create(icon), {ICON_X, WAY.height / 2}, ANCHOR_CENTER, 2);
    Label* caption = makeLabel(label, 11, WHITE, SHADOW_MEDIUM);
    // The caption may use what lies between the icon and the button's right edge: 122 - 52 + 6 =
    // 76, from 46 to 122. Longer words are made to fit that.
    const float room = WAY.width - 2 * ICON_X + 6;
    fitWidth(caption, room);
    addAt(button, caption, {2 * ICON_X - 6 + room / 2, WAY.height / 2}, ANCHOR_CENTER, 2);
}

// --- What the player does ---

void SystemLayer::onClickClose() {
    // Once the player is leaving, the popup has to stay, because the fade that leads to the
    // character selection was started with it.
    if (!_isLeaving) removeFromParent();
}

void SystemLayer::openNotices() {
    // The popup is only hidden, not removed, since the callback of the notices shows it again. The
    // notices become its sibling, as a child would be hidden along with it.
    setVisible(false);
    getParent()->addChild(NoticeLayer::create({.offersToHide = false, .closed = [this](bool) { setVisible(true); }}));
}

// Once with each version of the game, whoever goes is asked for a review first.
void SystemLayer::changeCharacter() {
    const std::string version = JNI::JNIManager::getAppVersion();
    // With nothing stored yet, "none" differs from the version, so the question comes up.
    if (Settings::getInstance()->getText(REVIEWED_VERSION, "none") == version) {
        leaveVillage();
        return;
    }
    // Either answer stores the version, so the question does not return until the version changes.
    // Whoever agrees to review stays in the village and reaches the character selection by
    // pressing the button again.
    openPopup(ReviewPopupLayer::create([this, version](bool wantsToReview) {
        Settings::getInstance()->setText(REVIEWED_VERSION, version);
        Settings::getInstance()->flush();
        if (wantsToReview) {
            JNI::JNIManager::requestReview();
        } else {
            leaveVillage();
        }
    }));
}

void SystemLayer::leaveVillage() {
    // The flag stops onClickClose() and the loop stops the switches and buttons, so that nothing
    // else can be started from here during the fade. The pointers in _controls stay valid because
    // the controls are descendants of this popup.
    _isLeaving = true;
    for (Control* control : _controls) control->setTouchEnabled(false);
    player().clearVillageCounts();
    fadeOutMusic(this, CharacterSelectScene::comeBack);
}

// --- Replies ---

void SystemLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<SystemLayer> REPLIES[] = {
        {KEY_GET_RECOMMEND_INFO, &SystemLayer::onRecommendInfo},
    };
    answer(this, REPLIES, message);
}

void SystemLayer::onRecommendInfo(const ServerMessage& message) {
    openPopup(ShareCodeLayer::create(message, {}));
}

}  // namespace game
