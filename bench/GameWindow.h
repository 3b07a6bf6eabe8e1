/*
 * Opens the game for benchmarks, moves it on and closes it. openGame() comes first and needs
 * GAME_RESOURCES to be set, because a path cannot be made from null.
 */
#pragma once

#include <cstdlib>
#include <filesystem>

#include "core/GameSetup.h"
#include "engine/base/Director.h"
#include "engine/platform/Application.h"
#include "engine/scene/Layer.h"
#include "engine/storage/Files.h"
#include "lib/Game.h"
#include "session/Session.h"

// The game in a hidden window, frame by frame.
namespace game {

inline constexpr float FRAME = 1.0f / 60;

inline Director& director() {
    return *Director::getInstance();
}

inline void run(float seconds) {
    // Whole frames only, so the end may be passed: 0.02 seconds take two.
    for (float time = 0; time < seconds; time += FRAME) director().step(FRAME);
}

// Opens it with an empty stage.
inline void openGame() {
    const std::filesystem::path resources = std::getenv("GAME_RESOURCES");
    Files::getInstance()->setResourceRoot(resources);
    Files::getInstance()->setWritablePath(resources.parent_path() / "download/");
    openWindow({.title = "Benchmark", .size = {960, 640}, .hidden = true});
    director().setDrawing(true);
    setUpFiles();
    setUpStage();
    startSession();
    director().replaceScene(Scene::create());
    director().step(0);
}

inline void closeGame() {
    director().replaceScene(Scene::create());
    // Lets the empty scene take over while the window still exists.
    director().step(0);
    closeWindow();
}

}  // namespace game
