#pragma once

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "constants/ScreenSizes.h"
#include "core/GameSetup.h"
#include "core/MessageKey.h"
#include "core/Screens.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "lib/JsonView.h"
#include "model/Character.h"
#include "model/Me.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "session/Session.h"
#include "support/EngineTest.h"
#include "support/FindText.h"
#include "support/game/ServerMessages.h"
#include "toolkit/Alert.h"

namespace game {

// A screen with nothing on it.
class EmptyScreen : public Screen {
public:
    static EmptyScreen* create(ScreenRole role = ScreenRole::Other) {
        EmptyScreen* screen = make<EmptyScreen>();
        screen->_role = role;
        return screen;
    }
    ScreenRole getRole() const override { return _role; }

private:
    ScreenRole _role = ScreenRole::Other;
};

// The game without a window or a server: what is sent is kept, and replies are handed in. Files and settings go to a
// folder of the test's own.
class GameTest : public EngineTest {
protected:
    static constexpr float GROWTH = 0.6f;  // until a popup takes touches

    void SetUp() override {
        folder = std::filesystem::temp_directory_path() / ("game-test-" + std::to_string(getpid()));
        std::filesystem::create_directories(folder / "files");
        Files* files = Files::getInstance();
        if (const char* resources = std::getenv("GAME_RESOURCES")) files->setResourceRoot(resources);
        setUpFiles();
        files->setWritablePath((folder / "files/").string());
        Settings::getInstance()->open((folder / "settings").string());

        EngineTest::SetUp();
        ColorLayer* overlay = ColorLayer::create({0, 0, 255, 0}, DESIGN_SIZE);
        director()->setNotificationNode(overlay);
        sent.clear();
        startSession();
        network()->setState(NetworkManager::SERVER_MAIN);
        network()->setWire([this](const std::string& text) { sent.push_back(text); });
        network()->setConnected(true);
    }

    void TearDown() override {
        network()->setWire({});
        network()->endSession();
        screens().clear();
        messageKey().set("");
        player().setCharacter(nullptr);
        EngineTest::TearDown();
        std::filesystem::remove_all(folder);
    }

    static NetworkManager* network() { return NetworkManager::getInstance(); }

    // --- Who plays ---
    static Character* signIn(const std::string& character) {
        player().setCharacter(Character::create(JsonDocument::parse(character)));
        return myCharacter();
    }
    static void setWallet(int64_t gold, int64_t diamonds) {
        player().setGold(gold);
        player().setDiamond(diamonds);
    }

    // --- What the game has asked the server ---
    // Without the mark at its end.
    static JsonDocument readRequest(const std::string& text) {
        return JsonDocument::parse(text.substr(0, text.size() - 3));
    }
    JsonDocument lastRequest() const { return sent.empty() ? JsonDocument() : readRequest(sent.back()); }
    std::string lastKey() const { return lastRequest()["sKey"].asText(); }
    // Of all requests since it was called last.
    std::vector<std::string> sentKeys() {
        std::vector<std::string> keys;
        for (const std::string& text : std::exchange(sent, {})) keys.push_back(readRequest(text)["sKey"].asText());
        return keys;
    }
    size_t countSent(const std::string& key) const {
        return static_cast<size_t>(std::ranges::count_if(
            sent, [&](const std::string& text) { return readRequest(text)["sKey"].asText() == key; }));
    }

    // --- What the server says; `content` is a JSON object ---
    // To a request. What follows has then opened.
    static void answer(const std::string& key, const std::string& content = R"({"msg": "done"})") {
        receive(makeAnswer(key, content));
        run(GROWTH);
    }
    static void refuse(const std::string& key, const std::string& reason = "no", const std::string& content = "{}") {
        receive(makeRefusal(key, reason, content));
        run(GROWTH);
    }
    // Unasked, whatever the player is doing.
    static void push(const std::string& key, const std::string& content = "{}") { receive(makePush(key, content)); }
    static void announce(const std::string& key, const std::string& content = R"({"msg": "news"})") {
        receive(makeNotification(key, content));
    }
    // The connection was lost and is back.
    static void reconnect(const std::string& content = "{}") {
        receive(makeAnswer("updateSocketForReconnect", content));
    }
    // Any message, as if it had just arrived.
    static void receive(const std::string& json) { network()->onMessage(json); }

    template <class T>
    static T* show(T* screen) {
        scene()->addChild(screen);
        return screen;
    }

    // --- What the player sees and does ---
    static bool canRead(const std::string& words, Node* part = scene()) { return findText(part, words) != nullptr; }
    // Touches the first text that begins so.
    static void press(const std::string& words, Node* part = scene()) {
        const Node* label = findText(part, words);
        ASSERT_TRUE(label) << words;
        tap(label);
        run(GROWTH);
    }
    // Answers the question or message that is open, once it has grown: press(Alert::BUTTON_1).
    static void press(int alertButton) {
        run(GROWTH);
        const auto* alert = findBelow<Alert>(scene());
        ASSERT_TRUE(alert);
        tap(alert->findChild<NinePatch>()->findChild(alertButton));
        run(GROWTH);
    }
    // Says yes to the question that is open.
    static void confirm() { press(Alert::BUTTON_2); }
    static void closeAlerts() {
        while (auto* alert = findBelow<Alert>(scene())) alert->removeFromParent();
    }

    std::vector<std::string> sent;
    std::filesystem::path folder;
};

}  // namespace game
