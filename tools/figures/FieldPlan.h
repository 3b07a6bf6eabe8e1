#pragma once

#include <array>
#include <istream>
#include <string>

namespace figures {

// A battlefield as data/maps draws it: cells in columns and lines, the farthest first.
class FieldPlan {
public:
    static constexpr int COLUMNS = 88;
    static constexpr int LINES = 59;

    // Throws std::runtime_error when the drawing has another size.
    explicit FieldPlan(std::istream& input);

    const std::string& getText() const { return _text; }
    // What is not drawn is blocked.
    char at(int column, int line) const;
    bool isBlocked(int column, int line) const { return at(column, line) == '#' || at(column, line) == '~'; }
    // How much of the ground around a point is of that kind, from 0 to 1.
    float shareOf(char kind, float column, float line) const;

private:
    void coverMarks();
    float cellShare(char kind, int column, int line) const;
    float shareBetween(char kind, float column, float line) const;

    std::string _text;
    std::array<std::string, LINES> _lines;
};

}  // namespace figures
