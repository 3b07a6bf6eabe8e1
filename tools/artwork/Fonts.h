#pragma once

#include <cairo.h>

#include <filesystem>
#include <string>

namespace artwork {

// The installed file of that name; ends the program's work with an error that names the missing font.
std::filesystem::path findFont(const std::string& fileName);

// Adds the text's outline to the path, starting at the current point, and returns how far the pen moved.
float appendText(cairo_t* context, const std::string& text, const std::string& fontFile, float size, float spacing = 0);

// Width of the text without drawing it.
float measureText(const std::string& text, const std::string& fontFile, float size, float spacing = 0);

}  // namespace artwork
