/*
 * Loads scalable fonts through FreeType, measures their letters and draws them as coverage
 * pictures. `Font::get` finds or loads a face by name, and `getLetter` gives a glyph with its
 * advance, turning to the fallback font for what the face lacks. Measures are parts of the font
 * size and so hold for any size; only `drawLetter` works at a given size. Faces, once loaded, are
 * shared between fonts and stay for the life of the process.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace engine {

class FontFace {
public:
    FT_Face face = nullptr;
    // Counts from 1 in order of loading; 0 stands for no face.
    int number = 0;

    // A measure of the file in parts of the font size.
    float inParts(FT_Pos units) const {
        // With 1000 units to the em, 500 units give 0.5. The lower bound of 1 avoids a division by
        // zero.
        return static_cast<float>(units) / static_cast<float>(std::max<int>(face->units_per_EM, 1));
    }
};

namespace {

constexpr const char* FALLBACK_FONT = "fonts/NanumBarunGothic.ttf";

FontFace* loadFace(const std::string& path) {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) LOG_ERROR("The font library does not start");
        return made;
    }();
    static int count = 0;

    if (!library) return nullptr;
    auto loaded = std::make_unique<FontFace>();
    // The library reads what it needs: the Korean letters take megabytes.
    const FT_Error error = FT_New_Face(library, path.c_str(), 0, &loaded->face);
    // Fonts made only of fixed bitmaps are refused, since the measures rely on units per em.
    if (error || !FT_IS_SCALABLE(loaded->face)) {
        LOG_ERROR("The font %s cannot be read", path.c_str());
        // Deleting the `FontFace` would not close the library's face, so an opened one is closed
        // by hand.
        if (!error) FT_Done_Face(loaded->face);
        return nullptr;
    }
    loaded->number = ++count;
    return loaded.release();
}

// Null when there is none.
FontFace* findFace(const std::string& name) {
    static auto& faces = *new std::unordered_map<std::string, FontFace*>;
    const Files& files = *Files::getInstance();
    // "Title" is tried as "Title", "fonts/Title" and "fonts/Title.ttf". Faces are kept by full
    // path, so different names of one file share a face.
    for (const std::string& candidate : {name, "fonts/" + name, "fonts/" + name + ".ttf"}) {
        if (name.empty() || !files.exists(candidate)) continue;
        const std::string path = files.getFullPath(candidate);
        const auto [known, isNew] = faces.try_emplace(path, nullptr);
        // A failed load stays in the map as null, so a damaged file is tried and logged once; the
        // search then goes on to the next candidate.
        if (isNew) known->second = loadFace(path);
        if (known->second) return known->second;
    }
    return nullptr;
}

// Nothing where the font's file is damaged.
std::optional<Letter> measureGlyph(FontFace* face, FT_UInt glyph) {
    // Unscaled loading gives the advance in font units, whatever size `drawLetter` has set on the
    // face.
    if (FT_Load_Glyph(face->face, glyph, FT_LOAD_NO_SCALE) != 0) return std::nullopt;
    return Letter{face, glyph, face->inParts(face->face->glyph->metrics.horiAdvance)};
}

// Characters that only tell how others join or are shown.
bool isInvisible(char32_t code) {
    return code < U' ' || (code >= 0x200B && code <= 0x200F) || (code >= 0xFE00 && code <= 0xFE0F) || code == 0xFEFF;
}

// Spreads the coverage over its surroundings, which the picture has room for.
void blurLines(std::string& coverage, int lines, int length, int lineStep, int step, int radius) {
    // `sums[i]` is the total of the first i values, so an average costs one subtraction whatever
    // the radius. The sums are complete before the line is overwritten.
    std::vector<int> sums(length + 1);
    for (int line = 0; line < lines; ++line) {
        char* start = coverage.data() + (static_cast<ptrdiff_t>(line) * lineStep);
        for (int i = 0; i < length; ++i)
            sums[i + 1] = sums[i] + static_cast<uint8_t>(start[static_cast<ptrdiff_t>(i) * step]);
        for (int i = 0; i < length; ++i) {
            const int from = std::max(i - radius, 0);
            const int to = std::min(i + radius + 1, length);
            // Divides by the full span even at the ends, as if zeros lay outside. With radius 1,
            // the values 0 0 90 0 0 become 0 30 30 30 0.
            start[static_cast<ptrdiff_t>(i) * step] = static_cast<char>((sums[to] - sums[from]) / (2 * radius + 1));
        }
    }
}

LetterPicture blurPicture(const LetterPicture& sharp, int radius) {
    constexpr int PASSES = 2;  // of a plain average, which together look like a soft one
    // A pass spreads the coverage by one radius, so two need twice that on each side. With radius
    // 3, a picture of 10 by 12 becomes 22 by 24.
    const int margin = radius * PASSES;
    LetterPicture soft{
        sharp.width + 2 * margin, sharp.height + 2 * margin, sharp.left - margin, sharp.top + margin, {}};
    soft.coverage.resize(size_t(soft.width) * soft.height);
    for (int y = 0; y < sharp.height; ++y) {
        std::copy_n(sharp.coverage.begin() + static_cast<ptrdiff_t>(y) * sharp.width, sharp.width,
                    soft.coverage.begin() + static_cast<ptrdiff_t>(y + margin) * soft.width + margin);
    }
    for (int pass = 0; pass < PASSES; ++pass) {
        // Rows first, then columns: the same function runs down the columns when the two steps are
        // swapped.
        blurLines(soft.coverage, soft.height, soft.width, soft.width, 1, radius);
        blurLines(soft.coverage, soft.width, soft.height, 1, soft.width, radius);
    }
    return soft;
}

}  // namespace

Font::Font(FontFace* face) : _face(face) {
    if (face) {
        _ascent = face->inParts(face->face->ascender);
        // The descender is normally negative, so subtracting it adds the part below the baseline.
        // An ascender of 800, a descender of -200 and a height of 900 give 1000 units.
        _lineHeight = face->inParts(std::max<FT_Pos>(face->face->height, face->face->ascender - face->face->descender));
    }
    // Runs after `_face` is set, which `findLetter` reads. `getLetter` can then answer for these
    // codes by index alone.
    for (char32_t code = 0; code < _ascii.size(); ++code) _ascii[code] = findLetter(code);
}

Font& Font::get(const std::string& name) {
    // By the name that was asked for: what is unknown is looked for, and logged, once.
    static auto& fonts = *new std::unordered_map<std::string, std::unique_ptr<Font>>;
    static const std::string& usual = *new std::string(FALLBACK_FONT);
    const std::string& wanted = name.empty() ? usual : name;
    std::unique_ptr<Font>& font = fonts[wanted];
    if (font) return *font;

    FontFace* face = findFace(wanted);
    if (!face) {
        LOG_WARNING("There is no font %s", wanted.c_str());
        // If the fallback is missing too, the font has no face, and its letters have an advance
        // but no picture.
        face = findFace(FALLBACK_FONT);
    }
    font.reset(new Font(face));
    return *font;
}

const Letter& Font::getLetter(char32_t code) {
    if (code < _ascii.size()) return _ascii[code];
    const auto [letter, isNew] = _letters.try_emplace(code);
    if (isNew) letter->second = findLetter(code);
    return letter->second;
}

Letter Font::findLetter(char32_t code) const {
    // Comes before the next test, which would treat a tab as invisible.
    if (code == U'\t') code = U' ';
    if (isInvisible(code)) return {};
    // Without a face the advance is a guess, half the font size below 0x1100 and the whole size
    // from there on, so that text still takes up room.
    if (!_face) return {nullptr, 0, code < 0x1100 ? 0.5f : 1.0f};

    // Index 0 means that the face has no glyph for the code.
    const FT_UInt own = FT_Get_Char_Index(_face->face, code);
    if (const auto letter = own ? measureGlyph(_face, own) : std::nullopt) return *letter;
    // It lacks the letter, or its file is damaged there.
    FontFace* other = findFace(FALLBACK_FONT);
    const FT_UInt found = other ? FT_Get_Char_Index(other->face, code) : 0;
    if (const auto letter = found ? measureGlyph(other, found) : std::nullopt) return *letter;
    // Glyph 0 is the font's own sign for a missing character; if even that cannot be loaded, the
    // letter is empty.
    return measureGlyph(_face, 0).value_or(Letter());
}

float getKerning(const Letter& left, const Letter& right) {
    // Glyph numbers mean something only within their own face, so letters from two faces get no
    // kerning.
    if (!left.face || left.face != right.face || !FT_HAS_KERNING(left.face->face)) return 0;
    FT_Vector kerning{};
    FT_Get_Kerning(left.face->face, left.glyph, right.glyph, FT_KERNING_UNSCALED, &kerning);
    return left.face->inParts(kerning.x);
}

LetterPicture drawLetter(const Letter& letter, const LetterLook& look) {
    if (!letter.face) return {};
    const FT_Face face = letter.face->face;
    // At 72 dots per inch a point is a pixel, so `look.size` is in 64ths of a pixel.
    if (FT_Set_Char_Size(face, 0, look.size, 72, 72) != 0) return {};
    if (FT_Load_Glyph(face, letter.glyph, FT_LOAD_TARGET_LIGHT) != 0) return {};
    // Shifts the outline right by a fraction of a pixel before it is rendered: a step of half
    // `STEPS` gives 32 of 64 units, half a pixel. Glyphs that are already bitmaps cannot be
    // shifted this way.
    if (face->glyph->format == FT_GLYPH_FORMAT_OUTLINE)
        FT_Outline_Translate(&face->glyph->outline, look.step * 64 / LetterLook::STEPS, 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_LIGHT) != 0) return {};

    const FT_Bitmap& bitmap = face->glyph->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_GRAY) return {};
    LetterPicture picture{static_cast<int>(bitmap.width),
                          static_cast<int>(bitmap.rows),
                          face->glyph->bitmap_left,
                          face->glyph->bitmap_top,
                          {}};
    picture.coverage.resize(size_t(picture.width) * picture.height);
    for (int y = 0; y < picture.height; ++y) {
        // Copied row by row, because the library's rows may be longer than the picture is wide.
        std::copy_n(bitmap.buffer + static_cast<ptrdiff_t>(y) * bitmap.pitch, picture.width,
                    picture.coverage.begin() + static_cast<ptrdiff_t>(y) * picture.width);
    }
    return look.blur > 0 && picture.width > 0 ? blurPicture(picture, look.blur) : picture;
}

int getFaceNumber(const FontFace* face) {
    return face ? face->number : 0;
}

}  // namespace engine
