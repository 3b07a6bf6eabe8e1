/*
 * Leads the player from the choice of a server to the login. With a server stored, build()
 * requests the notices at once; otherwise it asks for a server first. Closing the topmost notice
 * asks for the version, as does a touch outside the two labels that can be held, and a good answer
 * opens the login. Both requests block touches and show an overlay that their answer removes.
 * _unreadNotices and _isLoginDue hold the login back while notices are open, and _held tells a
 * press on a label from a plain touch.
 */
#include "title/TitleScene.h"

#include "constants/DeveloperBuild.h"
#include "constants/Languages.h"
#include "constants/ServerRegions.h"
#include "core/AppVersion.h"
#include "core/ChatWindow.h"
#include "core/Deployment.h"
#include "core/MessageKey.h"
#include "core/ServerAddresses.h"
#include "core/SoundManager.h"
#include "core/Store.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "engine/render/TextureCache.h"
#include "engine/storage/Settings.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "network/RVKHttpRequest.h"
#include "platform/JNIManager.h"
#include "title/BannerLayer.h"
#include "title/DeveloperMenu.h"
#include "title/LoginLayer.h"
#include "title/ServerSelectLayer.h"
#include "title/VandrellScene.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// Children that come and go while the title stands, and are found by tag instead of by a kept
// pointer.
enum Tag {
    TAG_LOGIN = 300,
    TAG_CONNECTING = 779,
    TAG_BANNER = 1000,
};
constexpr int Z_SCREEN = 8888;
constexpr int Z_SERVER_CHOICE = 99999;

// Indexed by the server number. For a number outside the table setServerAddresses() falls back on
// the language of the device.
constexpr int LANGUAGE_OF_SERVER[] = {LANGUAGE_KOREAN, LANGUAGE_ENGLISH, LANGUAGE_KOREAN};

// How far each frame of a long press counts, and what it must reach.
constexpr float HOLD_STEP = 0.1f;
// Reached after about ten frames, and the next one after about twenty, so the real time depends on
// the frame rate: some sixth of a second for the patch at 60 frames a second.
constexpr float HOLD_PATCH = 1;
constexpr float HOLD_CREDIT = 2;

// The bounding box is in the space of the label's parent, so the point is converted to it. The
// origin stays where it is and the margin is added at the far sides only: with a margin of 15, a
// box from 10 to 60 reaches from 10 to 75.
bool contains(const Label* label, Vec2 stagePoint, float margin) {
    Rect box = label->getBoundingBox();
    box.size = {box.size.width + margin, box.size.height + margin};
    return box.contains(label->getParent()->convertToNodeSpace(stagePoint));
}

}  // namespace

bool TitleScene::init(const std::string& errorMessage) {
    _errorMessage = errorMessage;
    return Screen::init();
}

void TitleScene::build() {
    NetworkManager::getInstance()->endSession();
    Settings* settings = Settings::getInstance();
    // The development server is chosen anew each time.
    if (settings->getInt("serverNo", -1) == DEVELOPMENT_SERVER) {
        settings->setInt("serverNo", -1);
        settings->flush();
    }
    // Read after the reset above, so a stored development server counts as -1 here and leads to
    // the choice of a server.
    const int serverNo = settings->getInt("serverNo", -1);
    // Its language is that of the texts.
    if (serverNo >= 0) setServerAddresses(serverNo);
    // Must follow setServerAddresses(), which reloads the texts that the labels take here.
    makeUi();
    // Cleared only after makeUi() has made its sprites. VandrellScene loads their pictures ahead,
    // and clearing the cache earlier would waste that work.
    TextureCache::getInstance()->removeAll();
    if (serverNo >= 0) {
        requestVandrellNotice();
    } else {
        showServerChoice();
    }

    // The way into a battle may have ended here, and it fades the music out.
    SoundManager::setMusicVolume(1);
    SoundManager::playSound(CHANNEL_BGM, "bgm_intro.mp3", true);
    ChatWindow::open();
    ChatWindow::show(false);
    if (Player::isSignedInToGPGS()) JNI::JNIManager::showGPGSLogin(0);
    if (!_errorMessage.empty()) showMessage(_errorMessage);
}

// --- What it shows ---

void TitleScene::makeUi() {
    _titleLayer = coverScreen(this);
    const Size size = _titleLayer->getContentSize();

    addAt(_titleLayer, Sprite::create("intro2.jpg"), centreOf(_titleLayer));

    // One shadow alone is too faint.
    const Vec2 logoPlace{size.width / 2, size.height * 0.2f};
    // The logo is a child of the second shadow, so it shares its scale of 0.7 and its centre, and
    // lies over both.
    for (const int zOrder : {1, 2}) {
        Sprite* shadow = Sprite::create("logo1_shadow.png");
        shadow->setScale(0.7f);
        addAt(_titleLayer, shadow, logoPlace, ANCHOR_CENTER, zOrder);
        if (zOrder == 2) addAt(shadow, Sprite::create("logo1.png"), centreOf(shadow));
    }
    if (Settings::getInstance()->getInt("serverNo", -1) == 0) {
        Sprite* rating = Sprite::create("main_available.png");
        rating->setScale(0.7f);
        addAt(_titleLayer, rating, {size.width - 10, size.height - 10}, ANCHOR_TOP_RIGHT, 1);
    }
    makeLabels(_titleLayer);
    if (IS_DEVELOPER_BUILD)
        _developerMenu = addAt(_titleLayer,
                               DeveloperMenu::create({.chooseServer = [this] { showServerChoice(); },
                                                      .patchChanged = [this] { refreshPatchLabel(); }}),
                               {10, size.height - 10}, ANCHOR_TOP_LEFT, 3);
}

void TitleScene::makeLabels(Node* layer) {
    _touchLabel = makeLabel(text("0023"), 11, WHITE, SHADOW_MEDIUM, FONT_BOLD);
    _touchLabel->runAction(action::repeatForever(
        action::sequence({action::fadeIn(0.3f), action::delay(0.5f), action::fadeOut(0.3f), action::delay(0.5f)})));
    addAt(layer, _touchLabel, {layer->getWidth() / 2, layer->getHeight() * 0.2f - 30}, ANCHOR_CENTER, 3);

    const auto addSmall = [layer](const std::string& words, Vec2 anchor, Vec2 place) {
        Label* label = makeLabel(words, 8);
        addAt(layer, label, place, anchor, 3);
        return label;
    };
    addSmall("app ver " + JNI::JNIManager::getAppVersion(), {0, 0.5f}, {10, 32});
    // Made empty because refreshPatchLabel() writes the words, now and whenever the patch number
    // changes.
    _patchLabel = addSmall({}, {0, 0.5f}, {10, 20});
    refreshPatchLabel();
    const std::string year = std::to_string(Clock::getDateTime().year);
    _creditLabel = addSmall("© Vandrell Games " + year, {1, 0.5f}, {layer->getWidth() - 10, 20});
}

void TitleScene::refreshPatchLabel() {
    _patchLabel->setText("patch ver " + std::to_string(Settings::getInstance()->getInt("patchVer")));
}

void TitleScene::showServerChoice() {
    addChild(ServerSelectLayer::create([this](int serverNo) { onServerChosen(serverNo); }), Z_SERVER_CHOICE);
}

void TitleScene::makeConnectingLabel(const std::string& message) {
    // An overlay that is still up goes first, so no more than one carries the tag and a single
    // removal is enough.
    removeConnectingLabel();
    ColorLayer* overlay = coverScreen(this, 150, 1);
    overlay->setTag(TAG_CONNECTING);
    addAt(overlay, makeLabel(message, 11, WHITE, SHADOW_MEDIUM, FONT_BOLD), centreOf(overlay));
}

void TitleScene::removeConnectingLabel() {
    removeChildByTag(TAG_CONNECTING);
}

// While notices are unread this only marks the login as due. The handlers in onNotice() call it
// again as notices are closed, and the call that finds none left opens the login.
void TitleScene::openLogin() {
    // Behind it the way into the game opens by itself, and would sweep away what is still to be read.
    _isLoginDue = _unreadNotices > 0;
    if (_isLoginDue) return;
    // Touches stay off until the login layer runs its callback. A login from before is removed so
    // that two never lie on each other.
    setTouchable(false);
    removeChildByTag(TAG_LOGIN);
    addChild(LoginLayer::create([this] { setTouchable(true); }), Z_SCREEN, TAG_LOGIN);
}

void TitleScene::showFailure(const std::string& message) {
    showMessage(this, message, [] { Director::getInstance()->replaceScene(VandrellScene::scene()); });
}

// Needs makeUi() to have run, as _touchLabel is used unchecked. The banner exists only after a
// good answer to the notice request, and the developer menu only in some builds, so both are
// tested.
void TitleScene::setTouchable(bool enabled) {
    setTouchEnabled(enabled);
    if (auto* banner = findChild<BannerLayer>(TAG_BANNER)) banner->setAllTouchEnabled(enabled);
    _touchLabel->setVisible(enabled);
    if (_developerMenu) _developerMenu->setEnabled(enabled);
}

// --- Server and notices ---

void TitleScene::setServerAddresses(int serverNo) {
    const bool known = serverNo >= 0 && serverNo < static_cast<int>(std::size(LANGUAGE_OF_SERVER));
    Settings::getInstance()->setInt("langNo", known ? LANGUAGE_OF_SERVER[serverNo] : LANGUAGE_OF_DEVICE);
    // The language has to be stored before the reload, as the texts follow it.
    Settings::getInstance()->flush();
    texts().reload();
    if (ChatWindow* chat = ChatWindow::find()) chat->showPublicChannel();

    // The requests read these addresses when they are made, so this must run before
    // requestVandrellNotice().
    serverAddresses().notices = Deployment::getTextFromList("noticeUrl", serverNo);
    serverAddresses().account = Deployment::getTextFromList("accountUrl", serverNo);
    serverAddresses().game = Deployment::getTextFromList("gameServerUrl", serverNo);
}

void TitleScene::requestVandrellNotice() {
    setTouchable(false);
    makeConnectingLabel(text("0113"));
    RVKHttpRequest{.address = serverAddresses().notices,
                   .parameters = {{"deviceType", "android"}, {"marketType", JNI::JNIManager::getMarketType()}},
                   .body = RVKHttpRequest::Body::Form,
                   .tag = "NOTICE"}
        .send(this, [this](const HttpResponse& response) { onNotice(response); });
}

void TitleScene::onNotice(const HttpResponse& response) {
    removeConnectingLabel();
    setTouchable(true);
    const JsonDocument reply = JsonDocument::parse(response.body);
    if (!response.success || !reply) {
        // An answer that arrived but cannot be parsed gets a general text, while a failed request
        // is described by its own cause.
        showFailure(response.success ? text("0121") + "." : describeFailure(response));
        return;
    }
    const JsonView notices = reply["notice"];
    // With any other stat the notices are refusals: closing one goes back to the logo, and neither
    // banner nor version check follows.
    if (reply["stat"].asInt() != 1) {
        for (const JsonView notice : notices) showFailure(notice["cont"].asText());
        return;
    }
    // Set before the popups are made, because their handlers count it down.
    _unreadNotices = notices.size();
    for (int i = 0; i < notices.size(); ++i) {
        // The last one lies on top; closing it goes on to the version.
        const bool isLast = i + 1 == notices.size();
        showMessage(this, notices[i]["cont"].asText(), [this, isLast] {
            // Take two notices. Closing the top one leaves 1 and asks for the version; if the
            // answer comes while the other is still open, openLogin() only sets _isLoginDue.
            // Closing the other leaves 0 and opens the login. If it is closed before the answer
            // comes, nothing is due yet and the answer itself opens the login.
            --_unreadNotices;
            if (isLast) {
                requestCheckVersion();
            } else if (_isLoginDue) {
                openLogin();
            }
        });
    }
    BannerLayer* banner = BannerLayer::create();
    banner->setTag(TAG_BANNER);
    banner->setContentSize(_titleLayer->getContentSize());
    banner->setPosition(_titleLayer->getPosition());
    banner->setPictureUrl(reply["banner"].asText());
    banner->setLinkUrl(reply["banner_link"].asText());
    addChild(banner, Z_SCREEN);
}

void TitleScene::onServerChosen(int serverNo) {
    Settings* settings = Settings::getInstance();
    settings->setInt("serverNo", serverNo);
    // Another server may have game data in another language, whose version says nothing about this one's.
    settings->setInt("defulatDataVer", 0);
    settings->flush();
    setServerAddresses(serverNo);
    // The texts were reloaded just now, but the label still holds the words it was made with,
    // perhaps in another language.
    _touchLabel->setText(text("0023"));
    requestVandrellNotice();
}

// --- Version ---

void TitleScene::requestCheckVersion() {
    // Keeps a second touch from sending the request again before the first is answered.
    setTouchable(false);
    makeConnectingLabel(text("0114"));
    RVKHttpRequest{.address = serverAddresses().game + "/auth/checkVersion",
                   .parameters = {{"deviceType", JNI::JNIManager::getMarketType()}},
                   .tag = "getVersion"}
        .send(this, [this](const HttpResponse& response) { onVersion(response); });
}

void TitleScene::onVersion(const HttpResponse& response) {
    const JsonDocument reply = JsonDocument::parse(response.body);
    if (!response.success || !reply || reply["result"].asInt() != 1) {
        removeConnectingLabel();
        setTouchable(true);
        // The ending tells the cases apart: "2." for a reply whose result is not 1, "3." for one
        // that cannot be parsed.
        showFailure(response.success ? text("0121") + (reply ? "2." : "3.") : describeFailure(response));
        return;
    }
    // A reply without a key leaves the present one in place.
    if (const JsonView key = reply["key"]) messageKey().set(key.asText());
    const std::string required = reply["reqVersion"].asText();
    store().offersFreeDiamonds = false;
    // True only if the app is newer than the server requires: with 1.2 required, an app of 1.3
    // sets it and one of 1.2 does not.
    store().isInReview = versionNumbers(required) < versionNumbers(JNI::JNIManager::getAppVersion());
    checkVersion(required, reply["serverCheckInfo"].asText());
}

// An outdated app gets the offer to update even if the server also sent a message, which is then
// not shown. With a message alone the login waits until it is closed.
void TitleScene::checkVersion(const std::string& required, const std::string& message) {
    removeConnectingLabel();
    const bool needsUpdate = isAppOlderThan(required);
    // Written in both cases, so an earlier true is cleared once the app is new enough.
    Settings::getInstance()->setBool("NEEDUPDATE", needsUpdate);
    Settings::getInstance()->flush();
    if (!needsUpdate && message.empty()) {
        openLogin();
        return;
    }
    if (needsUpdate) {
        showMessage(this, text("0125"), [] { JNI::JNIManager::requestNewVersion(); });
    } else {
        showMessage(this, message, [this] { openLogin(); });
    }
    // Reached only when a popup was shown. The direct way to the login has returned above, since
    // openLogin() wants touches to stay off.
    setTouchable(true);
}

// --- What the player does ---

bool TitleScene::onTouchBegan(Touch* touch) {
    // Forgets the label of the last touch, which onTouchEnded() and checkLongPress() would
    // otherwise still act on.
    _held = HeldLabel::None;
    if (contains(_patchLabel, touch->getLocation(), 15)) {
        _held = HeldLabel::Patch;
    } else if (contains(_creditLabel, touch->getLocation(), 5)) {
        _held = HeldLabel::Credit;
    }
    if (_held != HeldLabel::None) {
        _holdTime = HOLD_STEP;
        schedule("hold", 0, [this](float) { checkLongPress(); });
    }
    return true;
}

// A release after a press that began on a label starts nothing, however short it was, because
// _held keeps its value until the next touch. Any other release asks for the version.
void TitleScene::onTouchEnded(Touch*) {
    unschedule("hold");
    if (_held != HeldLabel::None) return;
    SoundManager::playSound(CHANNEL_EFFECT, "fx_button03.mp3");
    requestCheckVersion();
}

// Ends the count without asking for the version, unlike a normal release.
void TitleScene::onTouchCancelled(Touch*) {
    unschedule("hold");
}

// Holding the patch number or the credits offers to fetch everything, or the chapters, again.
void TitleScene::checkLongPress() {
    _holdTime += HOLD_STEP;
    if (_holdTime <= (_held == HeldLabel::Patch ? HOLD_PATCH : HOLD_CREDIT)) return;
    // Stopped before the question appears, or the following frames would ask it again.
    unschedule("hold");
    askPlayer(this, text(_held == HeldLabel::Patch ? "0115" : "0116"), [this] { resetHeldLabel(); });
    if (_held != HeldLabel::Patch) return;
    for (const char* date : {"webViewYear", "webViewMonth", "webViewDay"}) Settings::getInstance()->setInt(date, 0);
    Settings::getInstance()->flush();
}

// Runs when the player agrees, and relies on _held still naming the label that was pressed. Only
// stored numbers are set back here; the patch label is redrawn because it shows one of them.
void TitleScene::resetHeldLabel() {
    Settings* settings = Settings::getInstance();
    const bool isPatch = _held == HeldLabel::Patch;
    if (isPatch) {
        settings->setInt("defulatDataVer", 0);
        settings->setInt("patchVer", 0);
        refreshPatchLabel();
    } else {
        settings->setInt("chapter", 1);
    }
    settings->flush();
    showMessage(text(isPatch ? "0117" : "0118"));
}

}  // namespace game
