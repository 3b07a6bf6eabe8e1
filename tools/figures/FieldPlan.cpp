/*
 * Reads a battlefield's drawing and answers what lies in a cell or, smoothly, around a point. The
 * marks in the drawing are replaced once while it is read, so later questions meet only ground.
 * All of them go through at(), which treats what lies outside as blocked, so callers may ask
 * beyond the rim.
 */
#include "FieldPlan.h"

#include <cmath>
#include <stdexcept>
#include <string_view>

namespace figures {

FieldPlan::FieldPlan(std::istream& input) {
    int count = 0;
    for (std::string line; std::getline(input, line); ++count) {
        // Tested before storing, so the index stays within _lines. A 60th line is refused even if
        // it is empty, but a short line passes.
        if (count >= LINES || line.size() > COLUMNS) throw std::runtime_error("a battlefield's drawing is too large");
        // Keeps the marks, as coverMarks changes only _lines.
        _text += line + '\n';
        _lines[static_cast<size_t>(count)] = line;
    }
    if (count < LINES) throw std::runtime_error("a battlefield's drawing has too few lines");
    coverMarks();
}

// Where a place is marked, a path goes on that leads straight over it.
void FieldPlan::coverMarks() {
    constexpr std::string_view GROUND = " .:#~";
    for (int line = 0; line < LINES; ++line) {
        std::string& cells = _lines[static_cast<size_t>(line)];
        for (int column = 0; column < static_cast<int>(cells.size()); ++column) {
            char& cell = cells[static_cast<size_t>(column)];
            if (GROUND.find(cell) != std::string_view::npos) continue;
            const auto leadsOn = [&](int side) {
                // Only diagonals count. Marks above have already been replaced, while one below is
                // still a mark and no path.
                return at(column - side, line - 1) == ':' && at(column + side, line + 1) == ':';
            };
            cell = leadsOn(-1) || leadsOn(1) ? ':' : '.';
        }
    }
}

char FieldPlan::at(int column, int line) const {
    if (line < 0 || line >= LINES || column < 0) return '#';
    const std::string& cells = _lines[static_cast<size_t>(line)];
    return static_cast<size_t>(column) < cells.size() ? cells[static_cast<size_t>(column)] : '#';
}

// Every second column lies between two cells of its own line, one above and one below.
float FieldPlan::cellShare(char kind, int column, int line) const {
    const auto is = [&](int c, int l) { return at(c, l) == kind ? 1.0f : 0.0f; };
    // A blank takes the mean of its four neighbours: two of water make 0.5.
    if (at(column, line) != ' ') return is(column, line);
    return (is(column - 1, line) + is(column + 1, line) + is(column, line - 1) + is(column, line + 1)) / 4;
}

float FieldPlan::shareOf(char kind, float column, float line) const {
    constexpr float BLUR = 0.8f;  // so that the cells' corners do not show
    return (shareBetween(kind, column - BLUR, line - BLUR) + shareBetween(kind, column + BLUR, line - BLUR) +
            shareBetween(kind, column - BLUR, line + BLUR) + shareBetween(kind, column + BLUR, line + BLUR)) /
           4;
}

float FieldPlan::shareBetween(char kind, float column, float line) const {
    // floor, unlike a cast, is right left of the grid too: -0.3 gives cell -1 and a remainder of
    // 0.7.
    const int c = static_cast<int>(std::floor(column)), l = static_cast<int>(std::floor(line));
    const float right = column - static_cast<float>(c), down = line - static_cast<float>(l);
    return std::lerp(std::lerp(cellShare(kind, c, l), cellShare(kind, c + 1, l), right),
                     std::lerp(cellShare(kind, c, l + 1), cellShare(kind, c + 1, l + 1), right), down);
}

}  // namespace figures
