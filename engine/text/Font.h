#pragma once

#include <array>
#include <string>
#include <unordered_map>

namespace engine {

class FontFace;

// A character as a font draws it, measured in parts of the font size.
struct Letter {
    FontFace* face = nullptr;  // null where there is nothing to draw
    uint32_t glyph = 0;
    float advance = 0;
};

// A font by name. What it lacks comes from the default one; without any font file there are still usable measures.
class Font {
public:
    // The font of a name, never destroyed. An unknown or empty name gives the default font.
    static Font& get(const std::string& name);

    const Letter& getLetter(char32_t code);
    float getAscent() const { return _ascent; }
    float getLineHeight() const { return _lineHeight; }

private:
    explicit Font(FontFace* face);
    Letter findLetter(char32_t code) const;

    FontFace* _face;
    float _ascent = 0.9f;
    float _lineHeight = 1.15f;
    std::unordered_map<char32_t, Letter> _letters;
    // The letters of the most frequent characters, which need no search.
    std::array<Letter, 128> _ascii;
};

// How much closer two letters stand than their advance says, or farther, in parts of the font size.
float getKerning(const Letter& left, const Letter& right);

// What a letter looks like: one byte of coverage a pixel, rows from top to bottom.
struct LetterPicture {
    int width = 0;
    int height = 0;
    int left = 0;  // from the pen to the first column
    int top = 0;   // from the base line up to the first row
    std::string coverage;
};

// How a letter is drawn.
struct LetterLook {
    int size = 0;  // in 1/64 pixels
    int blur = 0;  // in pixels
    int step = 0;  // how far right of a whole pixel the pen is, in parts of one
    static constexpr int STEPS = 4;
};

LetterPicture drawLetter(const Letter& letter, const LetterLook& look);
int getFaceNumber(const FontFace* face);

}  // namespace engine
