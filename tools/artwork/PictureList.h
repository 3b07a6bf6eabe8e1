#pragma once

#include <istream>
#include <stdexcept>
#include <string>
#include <vector>

#include "Picture.h"

namespace artwork {

// The pictures of one folder or one atlas.
struct Section {
    bool isAtlas = false;
    std::string path;  // below the output folder: "images/item", or "images/btn/btn" for an atlas
    std::vector<Picture> pictures;
};

// A mistake in a list; the text begins with the file and the line.
class ListError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Reads one list; its format is described in README.md. `name` appears in messages.
std::vector<Section> readPictureList(std::istream& input, const std::string& name);

}  // namespace artwork
