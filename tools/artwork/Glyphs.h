#pragma once

#include <istream>
#include <string>

#include "Canvas.h"

namespace artwork {

// Where a glyph goes: the middle and side length of its square, in pixels, and its turn in degrees clockwise.
struct GlyphPlace {
    float x = 0, y = 0, size = 0, turn = 0;
};

// Reads the book of drawings (format in README.md). Throws std::runtime_error with name and line.
void readGlyphs(std::istream& input, const std::string& name);

// Everything the glyph covers.
Mask glyphShape(const Canvas& canvas, const std::string& glyph, const GlyphPlace& place);

// The glyph in its own materials, rounded and lit, with a dark outline.
void drawGlyph(Canvas& canvas, const std::string& glyph, const GlyphPlace& place);

// The glyph in one material.
void drawGlyph(Canvas& canvas, const std::string& glyph, const GlyphPlace& place, const Material& material);

}  // namespace artwork
