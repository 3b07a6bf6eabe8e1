/*
 * Runs the gallery: it collects the pages that register themselves, starts the game without a
 * server, and draws a page in one language to a picture. A call of start() has to succeed before
 * draw(). For each page, draw() resets what could differ between runs, lets the page act, waits
 * for its pictures, gathers the faults and then clears the stage for the next one. Warnings logged
 * meanwhile, a blank picture and faults in texts or particles make it return false.
 */
#include "screens/GalleryRun.h"
#include "core/BackKeyStack.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "model/Player.h"
#include "network/NetworkManager.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <mutex>
#include <thread>

#include "constants/Languages.h"
#include "core/GameSetup.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/base/LogListener.h"
#include "engine/platform/Application.h"
#include "engine/render/Renderer.h"
#include "engine/render/TextureCache.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "screens/Gallery.h"
#include "screens/TextCheck.h"
#include "session/Session.h"

namespace game {
namespace {

namespace fs = std::filesystem;

constexpr int64_t NOW = 1'577'872'800'000;  // 2020-01-01, 10:00 UTC

// Pages are globals of many files, and the order in which those are built isn't fixed. A static
// inside a function exists from the first call on, whichever page comes first.
std::map<std::string, GalleryPage::Show>& getPages() {
    static std::map<std::string, GalleryPage::Show> pages;
    return pages;
}

Director& director() {
    return *Director::getInstance();
}

void showScene(Scene* scene) {
    director().replaceScene(scene);
    // A step of no length brings the new scene in without time passing for it.
    director().step(0);
}

// Compares whole pixels of four bytes with the first one. An image without pixels counts as blank
// too.
bool isBlank(const Image& image) {
    const auto* first = reinterpret_cast<const uint32_t*>(image.pixels.data());
    return std::all_of(first, first + image.pixels.size() / 4, [first](uint32_t pixel) { return pixel == *first; });
}

// What the game complains about while a page is shown, each line once.
class Complaints {
public:
    static void start() {
        // Throws away what was logged before, so that a page isn't blamed for it.
        take();
        setLogListener([](LogLevel level, const std::string& line) {
            if (level < LogLevel::Warning) return;
            // Lines may be logged on one thread while another takes the list, so both go through
            // the lock.
            const std::lock_guard lock(mutex());
            if (std::find(lines().begin(), lines().end(), line) == lines().end()) lines().push_back(line);
        });
    }
    static std::vector<std::string> take() {
        const std::lock_guard lock(mutex());
        return std::exchange(lines(), {});
    }

private:
    static std::mutex& mutex() {
        static std::mutex mutex;
        return mutex;
    }
    static std::vector<std::string>& lines() {
        static std::vector<std::string> lines;
        return lines;
    }
};

}  // namespace

GalleryPage::GalleryPage(const char* name, Show show) {
    // Names have to be unique: emplace keeps the first page of a name and drops a second.
    getPages().emplace(name, show);
}

GalleryRun::~GalleryRun() {
    std::error_code ignored;
    // The form with an error code doesn't throw, which a destructor must not do.
    fs::remove(_settings, ignored);
}

std::vector<std::string> GalleryRun::getNames() {
    std::vector<std::string> names;
    // The map is sorted, so the names come in alphabetical order and not in that of the files.
    for (const auto& [name, show] : getPages()) names.push_back(name);
    return names;
}

bool GalleryRun::start(Size window) {
    // The variable GAME_RESOURCES must be set, as a path can't be made from null.
    const fs::path resources = std::getenv("GAME_RESOURCES");
    Files::getInstance()->setResourceRoot(resources);
    Files::getInstance()->setWritablePath(resources.parent_path() / "download/");
    // The process number keeps several processes that draw into one folder from sharing their
    // settings.
    _settings = _folder / ("settings" + std::to_string(getpid()));
    Settings::getInstance()->open(_settings);
    if (!openWindow({.title = "Gallery", .size = window, .hidden = true})) return false;
    director().setDrawing(true);
    setUpFiles();
    setUpStage();
    startSession();
    // What the game sends goes nowhere; the answers come from the pages through
    // Gallery::receive().
    NetworkManager::getInstance()->setWire([](const std::string&) {});
    NetworkManager::getInstance()->setConnected(true);
    return true;
}

bool GalleryRun::draw(const std::string& name, int language) {
    Settings::getInstance()->setInt("langNo", language);
    // The language has to be set before, so that the texts are read in the new one.
    texts().reload();
    // The same time and the same random numbers for each page, so its picture doesn't depend on
    // which pages were drawn before it.
    Clock::setForTest(NOW);
    seedRandom(1);
    director().setNotificationNode(ColorLayer::create({0, 0, 0, 0}));
    Gallery gallery(Scene::create());
    showScene(gallery._scene);
    Complaints::start();
    // Throws std::out_of_range for a name that no page has.
    getPages().at(name)(gallery);
    waitForPictures();

    // Taken only after the wait, so that a complaint about a picture that came in late still
    // counts.
    std::vector<std::string> faults = Complaints::take();
    const Image picture = director().getRenderer().readScreen();
    const std::string title = name + "_" + languageCode(language);
    if (isBlank(picture)) faults.emplace_back("It is blank");
    if (!picture.savePng(_folder / (title + ".png"))) faults.emplace_back("It cannot be written");
    if (!gallery._allowsCrowdedTexts)
        for (std::string& fault : findTextFaults(gallery._scene)) faults.push_back(std::move(fault));
    for (std::string& fault : findOpenParticles(gallery._scene)) faults.push_back(std::move(fault));
    for (const std::string& fault : faults) std::fprintf(stderr, "%s: %s\n", title.c_str(), fault.c_str());

    // The page's scene leaves first; then what it left in the game's shared objects is cleared, so
    // that the next page doesn't start with it.
    showScene(Scene::create());
    NetworkManager::getInstance()->removeLoading();
    screens().clear();
    backKeyStack().clear();
    player().setCharacter(nullptr);
    return faults.empty();
}

void GalleryRun::waitForPictures() {
    // Steps of no length let pictures come in while animations stand still. The first one also
    // runs when nothing is loading, and draws the page's last frame. The loop has no time limit.
    director().step(0);
    while (TextureCache::getInstance()->isLoading()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        director().step(0);
    }
}

}  // namespace game
