#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

#include "constants/Screen.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "core/GameSetup.h"
#include "core/JsonView.h"
#include "core/UserManager.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "network/NetworkManager.h"
#include "support/EngineTest.h"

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
        network()->setState(NetworkManager::SERVER_MAIN);
        network()->setWire([this](const std::string& text) { sent.push_back(text); });
        network()->setIsConnect(true);
    }

    void TearDown() override {
        network()->setWire({});
        network()->removeLoading();
        network()->setIsConnect(false);
        network()->setIsUsingReconnect(false);
        DataManager::getInstance()->removeAllLayerList();
        DataManager::getInstance()->setKey("");
        UserManager::getInstance()->setCharacter(nullptr);
        EngineTest::TearDown();
        std::filesystem::remove_all(folder);
    }

    static NetworkManager* network() { return NetworkManager::getInstance(); }

    // The last request, without the mark at its end.
    JsonDocument lastRequest() const {
        return sent.empty() ? JsonDocument() : JsonDocument::parse(sent.back().substr(0, sent.back().size() - 3));
    }
    // Hands a server message in as if it had just arrived.
    static void receive(const std::string& json) { network()->onMessage(json); }

    template <class T>
    static T* show(T* screen) {
        scene()->addChild(screen);
        return screen;
    }

    std::vector<std::string> sent;
    std::filesystem::path folder;
};

}  // namespace game
