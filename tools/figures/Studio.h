#pragma once

#include <filesystem>
#include <functional>
#include <vector>

#include "Camera.h"
#include "Cast.h"
#include "artwork/Atlas.h"

namespace figures {

/// Knows which pictures each kind of role needs, and where the game looks for them.
class Studio {
public:
    Studio(const ModelBook& book, std::filesystem::path folder) : _book(book), _folder(std::move(folder)) {}

    /// The pictures of a role, each ready to be taken. They refer to the role.
    std::vector<std::function<void()>> plan(const Role& role) const;

private:
    Solids pose(const Role& role, const std::string& movement, float moment) const;
    void takePortrait(const Role& role, const std::string& path) const;
    void takeThing(const Role& role, const std::string& path) const;
    void takeFrontSheet(const Role& role, const std::string& path) const;
    void takeMapSheet(const Role& role, const std::string& move, const std::string& prefix,
                      const std::string& path) const;
    void film(const Role& role, const std::string& move, const Camera& camera, const std::string& prefix,
              std::vector<artwork::Frame>& frames) const;
    void writePackData(const Role& role, const std::string& path) const;

    const ModelBook& _book;
    std::filesystem::path _folder;
};

}  // namespace figures
