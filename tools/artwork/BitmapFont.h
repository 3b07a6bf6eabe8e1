#pragma once

#include <filesystem>
#include <string>

namespace artwork {

struct BitmapFontStyle {
    std::string name;
    std::string fontFile;
    int size = 0;     // pixels
    int outline = 0;  // pixels of dark border; 0 gives flat white letters for tinting
};

// Writes NAME.fnt (AngelCode text format) and NAME.png with all printable ASCII characters.
void writeBitmapFont(const BitmapFontStyle& style, const std::filesystem::path& folder);

}  // namespace artwork
