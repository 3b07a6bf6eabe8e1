// The game as a program of this machine.

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <string_view>
#include <thread>

#include "core/Deployment.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "platform/AppDelegate.h"
#include "platform/JavaCallbacks.h"

namespace {

namespace fs = std::filesystem;

// The 3 given for the seconds repeats the default in `Options`; change both together.
constexpr const char* USAGE =
    "game [--server ADDRESS [--us-server ADDRESS]] [--home FOLDER] [--screenshot FILE [--seconds N]] [--verbose]\n"
    "  --server      where the game's servers are\n"
    "  --us-server   where those of the region US-East are, when elsewhere\n"
    "  --home        where downloads and settings are kept\n"
    "  --screenshot  write what the window shows after N seconds (3), and end\n";

// `valid` turns false for an unknown option or a missing value, and `main` then prints the usage
// and ends.
struct Options {
    std::string server;
    std::string usServer;
    fs::path home;
    std::string screenshot;
    float seconds = 3;
    bool verbose = false;
    bool valid = true;
};

// With XDG_DATA_HOME at /data this is /data/rvk; with only HOME at /home/me it is
// /home/me/.local/share/rvk. With neither, the folder lies below the current one.
fs::path defaultHome() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return data ? fs::path(data) / "rvk" : fs::path(home ? home : ".") / ".local/share/rvk";
}

Options readOptions(int count, char** arguments) {
    Options options{.home = defaultHome()};
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        if (option == "--verbose") {
            options.verbose = true;
            continue;
        }
        // Every option but `--verbose` takes the next argument as its value, and `++i` steps over
        // it. As the last argument, an option has no value and ends in the invalid branch.
        const char* value = i + 1 < count ? arguments[++i] : nullptr;
        if (value && option == "--server") {
            options.server = value;
        } else if (value && option == "--us-server") {
            options.usServer = value;
        } else if (value && option == "--home") {
            options.home = value;
        } else if (value && option == "--screenshot") {
            options.screenshot = value;
        } else if (value && option == "--seconds") {
            // Text that is no number gives 0, and the picture is then taken without running a
            // frame.
            options.seconds = std::strtof(value, nullptr);
        } else {
            options.valid = false;
        }
    }
    return options;
}

// Downloads may not reach the settings, so these lie beside their folder.
void useHome(const fs::path& home) {
    // Has to come before the game starts, as this decides where its files are found. A home of /h
    // gives /h/files/ for downloads and /h/settings for the settings.
    engine::Files::getInstance()->setResourceRoot(GAME_RESOURCES);
    engine::Files::getInstance()->setWritablePath((home / "files/").string());
    engine::Settings::getInstance()->open((home / "settings").string());
}

// At the usual pace, since the servers keep theirs.
int takeScreenshot(game::AppDelegate& game, const Options& options) {
    constexpr float FRAME = 1.0f / 60;
    // This mode does not go through `runApplication`, so the steps of a start are called here by
    // hand, in the order of launch and then foreground.
    if (!game.applicationDidFinishLaunching()) return 1;
    game.applicationWillEnterForeground();
    // Counts frames, not the clock: 3 seconds are about 180 frames, and slow frames make the wait
    // longer.
    for (float time = 0; time < options.seconds; time += FRAME) {
        std::this_thread::sleep_for(std::chrono::duration<float>(FRAME));
        engine::runFrame(FRAME);
    }
    return engine::Director::getInstance()->saveScreenshot(options.screenshot) ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
    const Options options = readOptions(count, arguments);
    if (!options.valid) {
        std::fputs(USAGE, stderr);
        // The exit code is 2 for wrong options and 1 when the window or display is missing;
        // otherwise the run itself decides.
        return 2;
    }
    engine::setLogLevel(options.verbose ? engine::LogLevel::Debug : engine::LogLevel::Warning);
    useHome(options.home);
    game::Deployment::setServer(options.server, options.usServer);
    // The result is ignored on purpose: without Java the bridge gives its default answers, and the
    // game starts all the same.
    game::startJava(GAME_JAVA_CLASSES);

    game::AppDelegate game;
    if (!engine::openWindow({.title = "RVK"})) return 1;
    // Whoever names a driver without one means it.
    if (!engine::hasDisplay() && options.screenshot.empty() && !std::getenv("SDL_VIDEODRIVER")) {
        // Reached only when someone wants to play; a screenshot goes ahead without a display.
        std::fputs(
            "There is no display to play on. Start the game on a desktop, or let it write a picture:\n"
            "    ./play --screenshot FILE\n",
            stderr);
        return 1;
    }
    // A screenshot gives 0 when the picture was saved and 1 when the launch or the saving failed.
    const int result = options.screenshot.empty() ? engine::runApplication() : takeScreenshot(game, options);
    engine::closeWindow();
    return result;
}
