#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "lib/Game.h"

namespace game {

// Keeps the frames of a downloaded sheet loaded for as long as anyone holds this.
class PictureSheet : public Ref {
public:
    // The sheet of a property list in the writable directory. Null when it is missing or broken.
    static PictureSheet* get(const std::string& name);

private:
    explicit PictureSheet(const std::string& path) : _path(path) {}
    ~PictureSheet() override;

    std::string _path;
};

}  // namespace game
