#pragma once

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "constants/Screen.h"
#include "core/GameSetup.h"
#include "core/MessageKey.h"
#include "core/Screens.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "lib/JsonView.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "session/Session.h"
#include "support/EngineTest.h"
#include "support/FindText.h"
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
        network()->setIsConnect(true);
    }

    void TearDown() override {
        network()->setWire({});
        network()->removeLoading();
        network()->setIsConnect(false);
        network()->setIsUsingReconnect(false);
        screens().clear();
        messageKey().set("");
        player().setCharacter(nullptr);
        EngineTest::TearDown();
        std::filesystem::remove_all(folder);
    }

    static NetworkManager* network() { return NetworkManager::getInstance(); }

    // --- What the game has asked the server ---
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
    // Hands a server message in as if it had just arrived.
    static void receive(const std::string& json) { network()->onMessage(json); }

    template <class T>
    static T* show(T* screen) {
        scene()->addChild(screen);
        return screen;
    }

    // --- What the player does ---
    static void press(const std::string& words) {
        const Label* label = findText(scene(), words);
        ASSERT_TRUE(label) << words;
        tap(label);
        run(0.6f);
    }
    // Says yes to the question that is open, once it has grown.
    static void confirm() {
        run(0.6f);
        const auto* question = findBelow<Alert>(scene());
        ASSERT_TRUE(question);
        tap(question->findChild<NinePatch>()->findChild(Alert::BUTTON_2));
        run(0.6f);
    }

    std::vector<std::string> sent;
    std::filesystem::path folder;

private:
    // Without the mark at its end.
    static JsonDocument readRequest(const std::string& text) {
        return JsonDocument::parse(text.substr(0, text.size() - 3));
    }
};

}  // namespace game
