/*
 * Brings the player from the title, or back from a room, into the game behind a loading screen. A
 * fresh entry runs through a chain in which each reply or finished download starts the next step:
 * patch version, game data, patches, connection, and the request to enter. The server's answer
 * then leads to the character choice, a running battle or the village, with a detour through
 * chapters the character has opened but the device lacks. Failures of requests and downloads show
 * a message and go back to the title. One downloader and one gauge serve patches and chapters
 * alike.
 */
#include "title/EnterGameLayer.h"

#include <utility>

#include "battle/model/BattleEntry.h"
#include "battle/scene/BattleScene.h"
#include "constants/Colours.h"
#include "core/BackKeyStack.h"
#include "core/ServerAddresses.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/platform/Application.h"
#include "engine/render/Sprite.h"
#include "engine/render/TextureCache.h"
#include "engine/storage/Settings.h"
#include "growth/BadgeAlertLayer.h"
#include "model/Character.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "network/CommonRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "network/NetworkManager.h"
#include "network/RVKHttpRequest.h"
#include "network/VillageRequests.h"
#include "platform/JNIManager.h"
#include "title/ChapterIntro.h"
#include "title/CharacterSelectScene.h"
#include "title/FreeDiamondGames.h"
#include "title/GameDocument.h"
#include "title/PrologueView.h"
#include "title/TitleScene.h"
#include "toolkit/Alert.h"
#include "toolkit/GaugeLayer.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Reply.h"
#include "toolkit/ZOrders.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr int TAG_INTRO = 324;

// Where the status stands, in parts of the screen's height.
constexpr float STATUS_Y = 0.12f;
constexpr float GAUGE_Y = 0.05f;

constexpr const char* STORY_TOLD = "storyTold";
constexpr const char* STORY_LONG = "storyLong";
constexpr float STORY_SECONDS = 45;

constexpr const char* DOWNLOAD_ERRORS[] = {"0522", "0523", "0524"};  // by `DownloadError`

Action* blinkForever() {
    return action::repeatForever(
        action::sequence({action::fadeOut(0.3f), action::delay(0.5f), action::fadeIn(0.3f), action::delay(0.5f)}));
}

}  // namespace

// Has to be called before build() to make a return from a room begin with chapters. It names a run
// of them: a first of 3 and a count of 2 mean chapters 3 and 4. checkChapter() uses it too, and
// setting the index to 0 lets a second run start from its beginning.
void EnterGameLayer::prepareChapterDownload(int firstChapter, int count) {
    _chaptersFirst = true;
    _firstChapter = firstChapter;
    _chapterCount = count;
    _chapterIndex = 0;
}

void EnterGameLayer::build() {
    // It covers whatever the back key could act on.
    backKeyStack().clear();
    makeUi();
    TextureCache::getInstance()->removeAll();
    // Only a return from a room skips the version checks; it still has its connection, so it can
    // ask to enter at once or after the chapters.
    if (NetworkManager::getInstance()->getState() != NetworkManager::RETURN_ROOM) {
        post("/getData/patchVer", &EnterGameLayer::onPatchVer);
    } else if (_chaptersFirst) {
        downloadChapter();
    } else {
        SoundManager::unloadEffects();
        sendEnterGame();
    }
}

void EnterGameLayer::onExit() {
    // The download's steps capture this layer, so the layer lets go of the download when it leaves
    // the screen.
    _downloader = nullptr;
    Screen::onExit();
}

Sprite* EnterGameLayer::addPicture(Node* cover) {
    Sprite* picture = addAt(cover, Sprite::create("intro2.jpg"), centreOf(cover));
    picture->setOpacity(100);
    return picture;
}

void EnterGameLayer::makeUi() {
    _background = coverScreen(this, 255);
    const Size size = _background->getContentSize();
    // The tag lets checkPatchVer() take this picture away once the prologue is ready to replace
    // it.
    addPicture(_background)->setTag(TAG_INTRO);
    _status = makeLabel("Loading data...", 9, WHITE, SHADOW_SMALL, FONT_NUMBER);
    addAt(_background, _status, {size.width / 2, size.height * 0.13f - 10}, ANCHOR_CENTER, 10);
}

void EnterGameLayer::showFailure(const std::string& message) {
    showMessage(this, message, [] { Director::getInstance()->replaceScene(TitleScene::scene()); });
}

// --- The server's versions and the game data ---

void EnterGameLayer::post(const char* path,
                          void (EnterGameLayer::*done)(const std::string& body, const JsonDocument& reply)) {
    RVKHttpRequest{.address = serverAddresses().game + path}.send(this, [this, done](const HttpResponse& response) {
        const JsonDocument reply = JsonDocument::parse(response.body);
        if (!response.success) {
            showFailure(describeFailure(response));
        } else if (reply["result"].asInt() != 1) {
            showFailure(text("0121") + (reply.isObject() ? "4." : "5."));
        } else {
            (this->*done)(response.body, reply);
        }
    });
}

void EnterGameLayer::onPatchVer(const std::string&, const JsonDocument& reply) {
    const JsonView versions = reply["patchVer"];
    _reqPatchVer = versions[JNI::JNIManager::getMarketType()].asInt();
    _reqDataVer = versions["defaultData"].asInt();
    requestFreeDiamondGames();
    checkDefaultDataVer();
}

void EnterGameLayer::checkDefaultDataVer() {
    const bool isCurrent =
        !NetworkManager::isOnDevelopmentServer() && Settings::getInstance()->getInt("defulatDataVer") >= _reqDataVer;
    // The kept data is used only if its version is high enough and it is whole. With 12 kept, a
    // demand for 12 loads it and a demand for 13 fetches anew; on the development server it is
    // fetched each time. A damaged file thus leads to a download, not to a failure.
    if (const JsonDocument kept = isCurrent ? GameDocument::load() : JsonDocument(); GameDocument::isWhole(kept)) {
        GameDocument::apply(kept);
        checkPatchVer();
    } else {
        post("/getData/defaultData", &EnterGameLayer::onDefaultData);
    }
}

void EnterGameLayer::onDefaultData(const std::string& body, const JsonDocument& reply) {
    if (!GameDocument::isWhole(reply)) {
        showFailure(text("0121") + "6.");
        return;
    }
    // Failing to save does not stop the entry, as the data is applied from the reply in memory.
    if (!GameDocument::save(body, _reqDataVer)) showMessageBox("defaultData.json open error", "error");
    GameDocument::apply(reply);
    checkPatchVer();
}

// --- Patches and chapters ---

void EnterGameLayer::checkPatchVer() {
    // Runs once after the game data and again after each completed patch download, and ends when
    // the stored number has reached the server's. It therefore relies on that number having risen
    // by the time a download completes. With 5 installed and 7 wanted, the status reads 6/7.
    const int installed = Settings::getInstance()->getInt("patchVer");
    if (installed >= _reqPatchVer) {
        // With nothing fetched the player goes straight on; after a download a touch is awaited.
        if (_patchesStarted == 0) {
            startGame();
        } else {
            waitForTouch();
        }
        return;
    }
    // The count is raised on each round, but the music and the prologue start only in the first.
    // Whether this is a newcomer must also be settled here, since the stored number is no longer 0
    // in later rounds.
    if (_patchesStarted++ == 0) {
        SoundManager::playSound(CHANNEL_BGM, "bgm_prologue.mp3", true);
        _prologueMusic = true;
        _isNewcomer = installed == 0;
        PrologueView::loadAhead(this, [this] {
            _background->removeChildByTag(TAG_INTRO);
            _background->addChild(PrologueView::create(_background->getContentSize()), 5);
        });
    }
    showDownload("Downloading resources... (" + std::to_string(installed + 1) + "/" + std::to_string(_reqPatchVer) +
                 ")");
    _downloader = ResourceDownload::create();
    _downloader->updateResource(_reqPatchVer, makeSteps(&EnterGameLayer::checkPatchVer));
}

// True means the entry must wait: the download begins when the alert is closed. A device that has
// stored nothing counts as having chapter 1. With 2 installed and 4 open, the run starts at 3 and
// has 2 chapters.
bool EnterGameLayer::checkChapter(const Character& character) {
    const int installed = Settings::getInstance()->getInt("chapter", 1);
    const int lastOpen = character.getLastOpenChapter();
    if (lastOpen <= installed) return false;
    prepareChapterDownload(installed + 1, lastOpen - installed);
    Alert* alert = Alert::create(
        {.message = text("0406"), .label1 = text("0082"), .onClose = [this] { downloadChapter(); }, .asker = this});
    // The battle's badges come first.
    addChild(alert, Z_ALERT - 1);
    return true;
}

void EnterGameLayer::downloadChapter() {
    if (_chapterIndex >= _chapterCount) {
        waitForTouch();
        return;
    }
    // The index is raised before the status is written, so the first of two reads 1/2. Each
    // completed download calls this method again, until the index reaches the count; a count of 0
    // goes straight to the touch.
    const int chapter = _firstChapter + _chapterIndex++;
    showDownload("Downloading chapters... (" + std::to_string(_chapterIndex) + "/" + std::to_string(_chapterCount) +
                 ")");
    ChapterIntro::show(_background, chapter);
    _downloader = ResourceDownload::create();
    _downloader->updateChapter(chapter, makeSteps(&EnterGameLayer::downloadChapter));
}

void EnterGameLayer::showDownload(const std::string& status) {
    const Size size = _background->getContentSize();
    _status->setText(status);
    _status->setPosition(size.width / 2, size.height * STATUS_Y);
    // The gauge and its percentage are made for the first download and used again for those that
    // follow.
    if (_gauge) return;
    _gauge = GaugeLayer::create({.size = {220, 8.5f}, .number = NUMBER_NONE});
    _gauge->setScale(1.2f);
    _gauge->setPosition((size.width - _gauge->getWidth()) / 2, size.height * GAUGE_Y);
    _background->addChild(_gauge, 10);
    _percentage = makeLabel("", 6, WHITE, SHADOW_SMALL, FONT_NUMBER);
    addAt(_gauge, _percentage, centreOf(_gauge), ANCHOR_CENTER, 10);
}

void EnterGameLayer::waitForTouch() {
    if (_gauge) _gauge->removeFromParent();
    // The percentage is the gauge's child and goes with it, so both pointers are cleared together;
    // showProgress() takes a null gauge to mean there is nothing to update.
    _gauge = nullptr;
    _percentage = nullptr;
    _status->setText({});
    if (!_isNewcomer) {
        offerWayOn("touch to continue");
        return;
    }
    // The story comes first, unless somebody stays on one of its pages.
    const auto goOn = [this] { offerWayOn(text("toCharacters")); };
    // Two timers race: one gives up after 45 seconds, the other keeps looking whether the story is
    // told. Whichever comes first offers the way on and cancels the other. If the prologue has not
    // been put up yet, the search finds nothing and the long timer still lets the player through.
    scheduleOnce(STORY_LONG, STORY_SECONDS, [goOn](float) { goOn(); });
    schedule(STORY_TOLD, 0, [this, goOn](float) {
        const auto* story = _background->findChild<PrologueView>();
        if (story && story->isTold()) goOn();
    });
}

void EnterGameLayer::offerWayOn(const std::string& words) {
    unschedule(STORY_LONG);
    unschedule(STORY_TOLD);
    // The place is read before the old label is removed, because the new one takes it over, 10
    // lower.
    const Vec2 place = _status->getPosition() - Vec2{0, 10};
    _status->removeFromParent();
    _status = addAt(_background, makeLabel(words, 9, COLOR_CREAM), place, ANCHOR_CENTER, 10);
    _status->runAction(blinkForever());
    _waitsForTouch = true;
}

void EnterGameLayer::showProgress(int percentage) {
    if (!_gauge) return;
    _gauge->setValue(percentage);
    _percentage->setText(std::to_string(percentage) + "%");
}

DownloadSteps EnterGameLayer::makeSteps(void (EnterGameLayer::*next)()) {
    return {.onProgress = [this](int percentage) { showProgress(percentage); },
            .onComplete =
                [this, next] {
                    // Cleared before the next step, which may store a new download here; clearing
                    // it afterwards would drop that one.
                    _downloader = nullptr;
                    (this->*next)();
                },
            .onError =
                [this](DownloadError error) {
                    _downloader = nullptr;
                    // The error's number is the index, so the table needs an entry for each value,
                    // in the order of the enum.
                    showFailure(text(DOWNLOAD_ERRORS[static_cast<size_t>(error)]));
                }};
}

void EnterGameLayer::onTouchEnded(Touch*) {
    if (!_waitsForTouch) return;
    // Taken back with the first touch, so further touches cannot start the game twice.
    _waitsForTouch = false;
    _status->stopAllActions();
    // The blinking may have been stopped halfway through a fade, so the words are brought back to
    // full strength.
    _status->setOpacity(255);
    if (_prologueMusic) SoundManager::playSound(CHANNEL_BGM, "bgm_intro.mp3", true);
    startGame();
}

// --- Into the game ---

void EnterGameLayer::startGame() {
    // After a return from a room the connection is there and the request goes out directly;
    // otherwise onNetworkConnect() sends it once the connection stands.
    if (NetworkManager::getInstance()->getState() == NetworkManager::RETURN_ROOM) {
        sendEnterGame();
    } else {
        NetworkManager::getInstance()->connect();
    }
}

void EnterGameLayer::onNetworkConnect() {
    sendEnterGame();
}

void EnterGameLayer::sendEnterGame() {
    request::enterGame(Settings::getInstance()->getText("st"));
}

void EnterGameLayer::onNetworkCallback(const ServerMessage& message) {
    // Each row pairs a message key with the handler for success and the one for refusal.
    static constexpr Reply<EnterGameLayer> REPLIES[] = {
        {KEY_ENTER_GAME, &EnterGameLayer::onEnterGame, &EnterGameLayer::onEntryRefused},
        {KEY_GET_STRUCTURE_LIST, &EnterGameLayer::onStructureList, &EnterGameLayer::onStructureListRefused},
    };
    answer(this, REPLIES, message);
}

void EnterGameLayer::onEntryRefused(const ServerMessage&) {
    // A guest would lose everything; if their login is no longer good, the next one says so.
    if (!Settings::getInstance()->getBool("isGuest")) player().forgetLogin();
    showFailure(text("0521"));
}

void EnterGameLayer::onEnterGame(const ServerMessage& message) {
    const std::string state = message["userState"].asText();
    // An empty state means no battle to return to, so the character is chosen next. INBATTLE goes
    // back into the battle, FINBATTLE to the village by way of the badges, and an unknown state is
    // ignored.
    if (state.empty()) {
        NetworkManager::getInstance()->setState(NetworkManager::SERVER_MAIN);
        Director::getInstance()->replaceScene(CharacterSelectScene::scene());
        return;
    }
    const bool hasFought = state == "FINBATTLE";
    if (!hasFought && state != "INBATTLE") return;
    Character* character = Character::create(message["userCharacter"]);
    // Those that were missing before are here now.
    _chapterCount = 0;
    // The character comes again with the entry that follows the chapters.
    if (checkChapter(*character)) {
        // The badges lie above the chapter alert. While chapters are due, closing the last badge
        // does not lead to the village; the alert underneath carries on instead.
        if (hasFought) showBadges();
        return;
    }
    player().setCharacter(character);
    if (!hasFought) {
        request::getStructureList();
    } else if (!showBadges()) {
        enterVillage();
    }
}

void EnterGameLayer::onStructureListRefused(const ServerMessage& message) {
    showFailure(message.getText());
}

void EnterGameLayer::onStructureList(const ServerMessage& message) {
    // An empty list does not overwrite the one the player already has.
    if (auto structures = readRecords<Structure>(message["structureList"]); !structures.empty())
        player().setStructureList(std::move(structures));
    Director::getInstance()->replaceScene(BattleScene::scene(ENTRY_INTO_RUNNING));
}

// False when there is none to show.
bool EnterGameLayer::showBadges() {
    const std::vector<Node*> alerts = BadgeAlertLayer::createAll([this](bool shared) { onBadgeClosed(shared); });
    for (Node* alert : alerts) addChild(alert, Z_ALERT);
    _openBadges = alerts.size();
    return _openBadges > 0;
}

// The room is left only once, however many badges are shared. With two badges, both shared, the
// first sends the request and the second opens the village, unless chapters are still due.
void EnterGameLayer::onBadgeClosed(bool shared) {
    // Sharing leaves the game for a while; the others in the room must not wait.
    if (shared && !std::exchange(_hasShared, true)) request::exitRoom();
    if (--_openBadges > 0 || _chapterCount > 0) return;
    enterVillage();
}

void EnterGameLayer::enterVillage() {
    Director::getInstance()->replaceScene(VillageScene::scene());
}

}  // namespace game
