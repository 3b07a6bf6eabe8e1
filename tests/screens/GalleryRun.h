#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/base/Types.h"

namespace game {

// Draws pages to files in a folder, one after another, as one process of the gallery does.
class GalleryRun {
public:
    explicit GalleryRun(std::filesystem::path folder) : _folder(std::move(folder)) {}
    ~GalleryRun();

    static std::vector<std::string> getNames();

    // The game as it starts, but without a server, and with the downloads already there.
    bool start(engine::Size window);
    // False when the page has a fault; it is told then.
    bool draw(const std::string& name, int language);
    // Lets the pictures come in that are decoded beside the frames.
    static void waitForPictures();

private:
    std::filesystem::path _folder;
    std::filesystem::path _settings;
};

}  // namespace game
