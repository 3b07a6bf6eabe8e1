#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

#include "core/GameSetup.h"
#include "engine/storage/Files.h"
#include "model/Player.h"
#include "support/EngineTest.h"

namespace game {

// Records with the game's texts and pictures, but nothing downloaded yet.
class RecordTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Files::getInstance()->setResourceRoot(std::getenv("GAME_RESOURCES"));
        Files::getInstance()->setWritablePath(std::filesystem::temp_directory_path() / "no-downloads");
        setUpFiles();
        setUpStage();
    }
    void TearDown() override {
        player().setCharacter(nullptr);
        EngineTest::TearDown();
    }

    // A record from JSON with ' in place of ".
    template <class T>
    static RefPtr<T> make(const std::string& json) {
        return T::create(parse(json));
    }
    static JsonDocument parse(std::string json) {
        std::replace(json.begin(), json.end(), '\'', '"');
        return JsonDocument::parse(json);
    }
};

}  // namespace game
