/*
 * Turns text into cairo outlines, one letter at a time, with fonts looked up by file name among
 * the installed ones. Measuring runs the same path on a throwaway surface of one pixel, so a
 * measured width agrees with what drawing would use. The loaded faces are shared by all callers
 * and kept for later calls. The lock is taken in appendText, so loadFace relies on its caller to
 * hold it.
 */
#include "Fonts.h"

#include <cairo-ft.h>

#include <map>
#include <mutex>
#include <stdexcept>

namespace artwork {
namespace {

namespace fs = std::filesystem;

constexpr const char* FONT_FOLDER = "/usr/share/fonts";
// FreeType faces must not be used by two threads at once.
std::mutex fontLock;

// Call with fontLock held, since the library handle and the map are shared. A failed load throws
// before the map is touched, so a later call tries again.
cairo_font_face_t* loadFace(const std::string& fileName) {
    static FT_Library library = nullptr;
    static std::map<std::string, cairo_font_face_t*> faces;
    if (const auto found = faces.find(fileName); found != faces.end()) return found->second;
    if (!library) FT_Init_FreeType(&library);
    FT_Face face = nullptr;
    const fs::path path = findFont(fileName);
    if (FT_New_Face(library, path.c_str(), 0, &face) != 0) throw std::runtime_error("cannot read " + path.string());
    return faces[fileName] = cairo_ft_font_face_create_for_ft_face(face, FT_LOAD_NO_HINTING);
}

// Cuts one UTF-8 character and moves position behind it. Bytes of the form 10xxxxxx continue a
// character, so "é" (c3 a9) comes back as two bytes. The position must lie inside the text.
std::string nextLetter(const std::string& text, size_t& position) {
    const size_t start = position++;
    while (position < text.size() && (static_cast<unsigned char>(text[position]) & 0xc0) == 0x80) ++position;
    return text.substr(start, position - start);
}

}  // namespace

fs::path findFont(const std::string& fileName) {
    // With the error code a missing folder gives an empty walk, which ends in the same error as a
    // missing font.
    std::error_code ignored;
    for (const auto& entry : fs::recursive_directory_iterator(FONT_FOLDER, ignored)) {
        if (entry.path().filename() == fileName) return entry.path();
    }
    throw std::runtime_error("the font " + fileName + " is not installed below " + FONT_FOLDER);
}

float appendText(cairo_t* context, const std::string& text, const std::string& fontFile, float size, float spacing) {
    const std::lock_guard guard(fontLock);
    cairo_set_font_face(context, loadFace(fontFile));
    cairo_set_font_size(context, size);
    double startX = 0;
    double x = 0;
    double y = 0;
    cairo_get_current_point(context, &startX, &y);
    x = startX;
    for (size_t i = 0; i < text.size();) {
        const std::string letter = nextLetter(text, i);
        cairo_text_extents_t extents;
        cairo_text_extents(context, letter.c_str(), &extents);
        cairo_move_to(context, x, y);
        cairo_text_path(context, letter.c_str());
        // The pen is moved by hand, so pairs of letters are not kerned.
        x += extents.x_advance + spacing;
    }
    cairo_set_font_face(context, nullptr);
    // The gap after the last letter does not count: three advances of 10 with a spacing of 2 give
    // 36 - 2 = 34.
    return static_cast<float>(x - startX) - spacing;
}

float measureText(const std::string& text, const std::string& fontFile, float size, float spacing) {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, 1, 1);
    cairo_t* context = cairo_create(surface);
    cairo_move_to(context, 0, 0);
    const float width = appendText(context, text, fontFile, size, spacing);
    cairo_destroy(context);
    cairo_surface_destroy(surface);
    return width;
}

}  // namespace artwork
