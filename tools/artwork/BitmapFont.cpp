/*
 * Draws each character from space to tilde on its own small canvas, trims it, lays the trimmed
 * pictures out in rows and writes the sheet as a PNG beside its text description. Frames, places
 * and advances are parallel lists in character order, so one index means the same letter in each.
 * The border added around a letter for drawing is taken off again in the written offsets, which
 * keeps the text on its baseline.
 */
#include "BitmapFont.h"

#include <cmath>
#include <fstream>
#include <stdexcept>
#include <vector>

#include "Atlas.h"
#include "Canvas.h"
#include "Fonts.h"

namespace artwork {
namespace {

// Both ends are drawn. The loop over them counts in a char, so LAST has to stay below 127: with
// 127 a signed char could not pass it and the loop would not end.
constexpr char FIRST = ' ';
constexpr char LAST = '~';

Image drawLetter(const BitmapFontStyle& style, const std::string& letter, int advance, int lineHeight, int baseline) {
    // The same sum stands in writeBitmapFont, which subtracts it from the offsets, so change both
    // together. With outline 2 and advance 10 the canvas is 10 + 2 * 3 = 16 pixels wide.
    const int border = style.outline + 1;
    Canvas canvas(advance + 2 * border, lineHeight + 2 * border);
    const Mask shape = canvas.shape([&](Pen& pen) {
        pen.moveTo(static_cast<float>(border), static_cast<float>(border + baseline));
        appendText(pen.getContext(), letter, style.fontFile, static_cast<float>(style.size));
        pen.fill();
    });
    if (style.outline > 0) canvas.outline(shape, static_cast<float>(style.outline), palette::INK.withAlpha(0.9f));
    // The gradient ends on the baseline. With size 20, baseline 18 and border 3, top is 1, so the
    // colour changes between rows 5 and 21.
    const auto top = static_cast<float>(border + baseline - style.size);
    canvas.paint(shape, style.outline > 0
                            ? vertical(rgb(0xffffff), rgb(0xc9ccd6), top + 4, top + static_cast<float>(style.size))
                            : Paint(rgb(0xffffff)));
    return canvas.toImage();
}

// The format knows no rotated letters, so they stand in plain rows.
Packing packInRows(const std::vector<Frame>& frames) {
    constexpr int SHEET_WIDTH = 504;  // no power of two, like other sheets
    Packing packing;
    int x = 1;
    int y = 1;
    int rowHeight = 0;
    for (const Frame& frame : frames) {
        // Wraps before the letter is placed: at x 480 a width of 23 makes 505, more than 504, so
        // the letter opens a new row.
        if (x + frame.image.width + 2 > SHEET_WIDTH) {
            x = 1;
            y += rowHeight + 2;
            rowHeight = 0;
        }
        packing.places.push_back({x, y, false});
        x += frame.image.width + 2;
        rowHeight = std::max(rowHeight, frame.image.height);
    }
    // Leaves one clear row below the last letters, as y starting at 1 does above the first.
    packing.sheet = {SHEET_WIDTH, y + rowHeight + 1};
    return packing;
}

}  // namespace

void writeBitmapFont(const BitmapFontStyle& style, const std::filesystem::path& folder) {
    // Both measures come from the size alone, so they are equal for each letter: size 20 gives a
    // line height of 23 and a baseline of 18.
    const int lineHeight = static_cast<int>(std::lround(static_cast<float>(style.size) * 1.15f));
    const int baseline = static_cast<int>(std::lround(static_cast<float>(style.size) * 0.92f));
    const int border = style.outline + 1;
    std::vector<Frame> frames;
    std::vector<int> advances;
    for (char letter = FIRST; letter <= LAST; ++letter) {
        const std::string text(1, letter);
        const float width = measureText(text, style.fontFile, static_cast<float>(style.size));
        // Borders of neighbouring letters may overlap.
        advances.push_back(static_cast<int>(std::lround(width)) + (style.outline > 0 ? 1 : 0));
        // Reads the advance that was just stored, so the push has to come first.
        frames.push_back(trimFrame(text, drawLetter(style, text, advances.back(), lineHeight, baseline)));
    }
    const Packing packing = packInRows(frames);
    writeImage(composeSheet(frames, packing), folder / (style.name + ".png"));

    std::ofstream out(folder / (style.name + ".fnt"));
    out << "info face=\"" << style.name << "\" size=" << style.size
        << " bold=0 italic=0 charset=\"\" unicode=1 stretchH=100 smooth=1 aa=1 padding=0,0,0,0 spacing=2,2\n"
        << "common lineHeight=" << lineHeight << " base=" << baseline << " scaleW=" << packing.sheet.width
        << " scaleH=" << packing.sheet.height << " pages=1 packed=0\n"
        << "page id=0 file=\"" << style.name << ".png\"\n"
        << "chars count=" << frames.size() << "\n";
    // The id is the character code, 65 for A. An offset of 2 with a border of 3 is written as -1,
    // so the outline may reach back over the letter before.
    for (size_t i = 0; i < frames.size(); ++i) {
        const Frame& frame = frames[i];
        out << "char id=" << static_cast<int>(frame.name[0]) << " x=" << packing.places[i].x
            << " y=" << packing.places[i].y << " width=" << frame.image.width << " height=" << frame.image.height
            << " xoffset=" << frame.offsetX - border << " yoffset=" << frame.offsetY - border
            << " xadvance=" << advances[i] << " page=0 chnl=15\n";
    }
    // A stream keeps its error state, so this one check also catches a file that could not be
    // opened.
    if (!out) throw std::runtime_error("cannot write the font " + style.name);
}

}  // namespace artwork
