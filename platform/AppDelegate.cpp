/*
 * Brings the game up at launch and handles its way to the background and back. At launch the
 * callbacks are filled before the first scene is shown. On leaving from a main screen the time
 * goes into the settings, and on return the length of the pause decides whether the connection
 * stays, is closed, or is closed with leave to open it again.
 */
#include "platform/AppDelegate.h"

#include <algorithm>

#include "battle/unit/BattleManager.h"
#include "constants/DeveloperBuild.h"
#include "constants/ScreenSizes.h"
#include "core/Doors.h"
#include "core/GameSetup.h"
#include "core/JavaEvents.h"
#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Store.h"
#include "developer/DeveloperScreens.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/scene/Layer.h"
#include "engine/storage/Settings.h"
#include "inventory/ItemInfoPopup.h"
#include "market/CashLayer.h"
#include "market/CashManager.h"
#include "network/BattleRequests.h"
#include "network/NetworkManager.h"
#include "platform/KakaoNativeExtension.h"
#include "session/Session.h"
#include "social/EntireChatLayer.h"
#include "social/ShareCodeLayer.h"
#include "title/LoginManager.h"
#include "title/TitleScene.h"
#include "title/VandrellScene.h"

namespace game {
namespace {

constexpr int NOTIFICATION_NODE_TAG = 1024;
constexpr int FIRST_WEB_VIEW_YEAR = 1900;

// Seconds in the background: up to the first the connection stays, up to the second it may be opened again.
constexpr int SHORT_PAUSE = 20;
constexpr int LONG_PAUSE = 119;

constexpr ScreenRole MAIN_SCREENS[] = {ScreenRole::CharacterSelect, ScreenRole::Village, ScreenRole::Battle};
// The server has no place for those who come back to these.
constexpr ScreenRole LOBBY_SCREENS[] = {ScreenRole::DungeonLobby, ScreenRole::Room, ScreenRole::BattleScene};

// Gives the first match in the order of the open screens, not of the roles, or null when there is
// none.
template <size_t N>
Screen* findOpen(const ScreenRole (&roles)[N]) {
    for (const auto& screen : screens().getAll())
        if (std::find(std::begin(roles), std::end(roles), screen->getRole()) != std::end(roles)) return screen;
    return nullptr;
}

void resetOnFirstRun() {
    Settings* settings = Settings::getInstance();
    if (settings->getInt("webViewYear") >= FIRST_WEB_VIEW_YEAR) return;
    // The stored year keeps this from running at the next start. The zero time below makes a
    // return to the foreground end early, as if no time had been stored.
    settings->setInt("webViewYear", FIRST_WEB_VIEW_YEAR);
    settings->setInt("webViewMonth", 1);
    settings->setInt("webViewDay", 1);
    settings->setInt("currentTimeForBattle", 0);
    settings->flush();
}

// Has to run before startSession() and the first scene, so that both find the slots filled.
void openDoors() {
    doors().title = [](const std::string& message) { return TitleScene::scene(message); };
    doors().chatWindow = EntireChatLayer::create;
    doors().itemInfo = [](Item* item) { return ItemInfoPopup::createWithAllData(item); };
    doors().diamondShop = CashLayer::open;
    doors().walletShop = CashLayer::openFromWallet;
    doors().shareCode = ShareCodeLayer::create;
    if (IS_DEVELOPER_BUILD) doors().developerScreens = DeveloperScreens::open;
}

}  // namespace

bool AppDelegate::applicationDidFinishLaunching() {
    setUpFiles();
    resetOnFirstRun();
    setUpStage();
    openDoors();
    startSession();

    // Both store handlers are set before the prices are requested, so that no answer can come
    // while nothing listens.
    javaEvents().productInfo = [](const std::string& prices) {
        CashManager::receivePrices(JsonDocument::parse(prices));
    };
    javaEvents().receipt = [](const StoreReceipt& receipt) { CashManager::getInstance()->buyCashItem(receipt); };
    CashManager::getInstance()->start();
    store().requestPrices();
    javaEvents().facebookLogin = [](const std::string& id) { LoginManager::getInstance()->didFinishFacebookLogin(id); };
    javaEvents().gpgsLogin = [](const std::string& id) { LoginManager::getInstance()->didFinishGPGSLogin(id); };
    javaEvents().kakaoAnswer = [](const std::string& answer) { KakaoNativeExtension::getInstance()->onAnswer(answer); };

    Director* director = Director::getInstance();
    director->setAnimationInterval(1.0f / 60);
    director->replaceScene(VandrellScene::scene());
    decodeAtlasesAhead();
    // Blue with an opacity of 0, so it covers the stage unseen.
    ColorLayer* overlay = ColorLayer::create({0, 0, 255, 0}, DESIGN_SIZE);
    overlay->setTag(NOTIFICATION_NODE_TAG);
    director->setNotificationNode(overlay);
    return true;
}

void AppDelegate::applicationDidEnterBackground() {
    Director::getInstance()->stopAnimation();
    setAllSoundControl(false);
    const Screen* open = findOpen(MAIN_SCREENS);
    if (!open) return;
    Settings::getInstance()->setInt("currentTimeForBattle", Clock::getSeconds());
    // Written out at once, as the system may end a process in the background without a further
    // call.
    Settings::getInstance()->flush();

    const BattleData* battle = battleData();
    if (open->getRole() == ScreenRole::Battle && battle && battle->isOwner()) request::giveupOwner(battle->getRoomNo());
}

void AppDelegate::applicationWillEnterForeground() {
    Director::getInstance()->startAnimation();
    setAllSoundControl(true);
    if (screens().getAll().empty()) return;
    // A purchase in the store takes as long as it takes.
    if (store().isBuying) {
        // Cleared so that only this one return is excused; the next pause counts again.
        store().isBuying = false;
        return;
    }
    if (!findOpen(MAIN_SCREENS)) return;

    const int left = Settings::getInstance()->getInt("currentTimeForBattle");
    if (left <= 0) return;
    const int pause = Clock::getSeconds() - left;
    LOG_INFO("Back after %d seconds", pause);
    // A clock that was set back gives a negative pause, which counts as short too.
    if (pause <= SHORT_PAUSE) return;
    // After 60 seconds the connection is closed but may be opened again, unless a lobby screen is
    // open; after 120 it is only closed. The leave is given first, so that it already holds when
    // the connection closes.
    if (pause <= LONG_PAUSE && !findOpen(LOBBY_SCREENS)) NetworkManager::getInstance()->setReopens(true);
    NetworkManager::getInstance()->disconnect();
}

// Effects are stopped for good, while the music is only paused and later goes on from where it
// was.
void AppDelegate::setAllSoundControl(bool on) {
    SoundManager::setAllVolume(on ? 1 : 0);
    if (on) {
        SoundManager::resumeSound(CHANNEL_BGM);
    } else {
        SoundManager::stopSound(CHANNEL_EFFECT);
        SoundManager::pauseSound(CHANNEL_BGM);
    }
}

}  // namespace game
