// gallery [--out DIR] [--size WIDTHxHEIGHT] [NAME...]: draws the screens of those names, or all, to PNG files, in each
// language. The size is the window's, in pixels.

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <vector>

#include "constants/Languages.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "core/GameSetup.h"
#include "core/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/platform/Application.h"
#include "engine/render/Renderer.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "network/NetworkManager.h"
#include "screens/Gallery.h"

namespace game {
namespace {

namespace fs = std::filesystem;

constexpr float FRAME = 1.0f / 60;
constexpr int64_t NOW = 1'577'872'800'000;  // 2020-01-01, 10:00 UTC

std::map<std::string, GalleryPage::Show>& getPages() {
    static std::map<std::string, GalleryPage::Show> pages;
    return pages;
}

Director& director() {
    return *Director::getInstance();
}

void showScene(Scene* scene) {
    director().replaceScene(scene);
    director().step(0);
}

bool isBlank(const Image& image) {
    const auto* first = reinterpret_cast<const uint32_t*>(image.pixels.data());
    return std::all_of(first, first + image.pixels.size() / 4, [first](uint32_t pixel) { return pixel == *first; });
}

}  // namespace

GalleryPage::GalleryPage(const char* name, Show show) {
    getPages().emplace(name, show);
}

// Only the last frame is looked at.
void Gallery::run(float seconds) {
    director().setDrawing(false);
    for (float time = 0; time < seconds; time += FRAME) director().step(FRAME);
    director().setDrawing(true);
}

void Gallery::receive(const std::string& json) {
    NetworkManager::getInstance()->onMessage(nullptr, json);
    director().step(0);
}

class GalleryRun {
public:
    explicit GalleryRun(fs::path folder) : _folder(std::move(folder)) { fs::create_directories(_folder); }

    // The game as it starts, but without a server, and with the downloads already there.
    bool start(Size window) {
        const fs::path resources = std::getenv("GAME_RESOURCES");
        Files::getInstance()->setResourceRoot(resources);
        Files::getInstance()->setWritablePath(resources.parent_path() / "download/");
        Settings::getInstance()->open(_folder / "settings");
        if (!openWindow({.title = "Gallery", .size = window, .hidden = true})) return false;
        director().setDrawing(true);
        setUpFiles();
        setUpStage();
        NetworkManager::getInstance()->setWire([](const std::string&) {});
        NetworkManager::getInstance()->setIsConnect(true);
        return true;
    }

    bool draw(const std::string& name, GalleryPage::Show show, int language) {
        Settings::getInstance()->setInt("langNo", language);
        ConfigManager::getInstance()->languageChange();
        Clock::setForTest(NOW);
        seedRandom(1);
        director().setNotificationNode(ColorLayer::create({0, 0, 0, 0}));
        Gallery gallery(Scene::create());
        showScene(gallery._scene);
        show(gallery);
        director().step(0);

        const Image picture = director().getRenderer().readScreen();
        const fs::path file = _folder / (name + "_" + languageCode(language) + ".png");
        const char* fault = isBlank(picture) ? "is blank" : picture.savePng(file) ? nullptr : "cannot be written";
        if (fault) std::fprintf(stderr, "%s %s\n", file.c_str(), fault);

        showScene(Scene::create());
        DataManager::getInstance()->removeAllLayerList();
        DataManager::getInstance()->removeAllNodeList();
        UserManager::getInstance()->setCharacter(nullptr);
        return !fault;
    }

private:
    fs::path _folder;
};

int runGallery(const std::vector<std::string>& arguments) {
    fs::path folder = "pictures";
    Size window{960, 640};
    std::vector<std::string> names;
    for (size_t i = 0; i < arguments.size(); ++i) {
        if (arguments[i] == "--out" && i + 1 < arguments.size()) {
            folder = arguments[++i];
        } else if (arguments[i] == "--size" && i + 1 < arguments.size() &&
                   std::sscanf(arguments[i + 1].c_str(), "%fx%f", &window.width, &window.height) == 2) {
            ++i;
        } else if (getPages().contains(arguments[i])) {
            names.push_back(arguments[i]);
        } else {
            std::fprintf(stderr, "There is no page %s. There are:\n", arguments[i].c_str());
            for (const auto& [name, show] : getPages()) std::fprintf(stderr, "  %s\n", name.c_str());
            return EXIT_FAILURE;
        }
    }
    if (names.empty())
        for (const auto& [name, show] : getPages()) names.push_back(name);

    GalleryRun run(folder);
    if (!run.start(window)) return EXIT_FAILURE;
    bool complete = true;
    for (const std::string& name : names)
        for (int language = 0; language < static_cast<int>(LANGUAGE_CODES.size()); ++language)
            complete &= run.draw(name, getPages().at(name), language);
    return complete ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace game

int main(int count, char** arguments) {
    return game::runGallery({arguments + 1, arguments + count});
}
