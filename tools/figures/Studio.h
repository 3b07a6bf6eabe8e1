#pragma once

#include <filesystem>
#include <functional>
#include <vector>

#include "Camera.h"
#include "Cast.h"
#include "artwork/Atlas.h"

namespace figures {

// One picture or sheet that is to be taken.
struct Shot {
    std::string path;          // below the studio's folder, without ".png"
    uint64_t fingerprint = 0;  // of all that can be seen on it
    std::function<void()> take;
};

// Knows which pictures each kind of role needs, and where the game looks for them.
class Studio {
public:
    // Battlefields are drawn in the folder of maps.
    Studio(const ModelBook& book, std::filesystem::path maps, std::filesystem::path folder)
        : _book(book), _maps(std::move(maps)), _folder(std::move(folder)) {}

    // The shots refer to the role.
    std::vector<Shot> plan(const Role& role) const;

private:
    Shot planField(const Role& role) const;
    Solids pose(const Role& role, const std::string& movement, float moment) const;
    uint64_t fingerprint(const Role& role, const std::string& movement) const;
    void save(artwork::Image picture, const std::string& path) const;
    void takePortrait(const Role& role, const std::string& path) const;
    void takeThing(const Role& role, const std::string& path) const;
    void takeFrontSheet(const Role& role, const std::string& path) const;
    void takeMapSheet(const Role& role, const std::string& move, const std::string& path) const;
    void film(const Role& role, const std::string& move, const Camera& camera, const std::string& prefix,
              std::vector<artwork::Frame>& frames) const;

    const ModelBook& _book;
    std::filesystem::path _maps;
    std::filesystem::path _folder;
};

}  // namespace figures
