#pragma once

#include <array>
#include <vector>

#include "lib/JsonView.h"
#include "model/Item.h"

namespace game {

// What is marked on the attendance board, whose numbers 1 to 25 stand row by row. Lines are the five rows from the top,
// then the five columns from the left, then the whole board.
class BingoCard {
public:
    static constexpr int SIDE = 5;
    static constexpr int CELLS = SIDE * SIDE;
    static constexpr int WHOLE_BOARD = 2 * SIDE;
    static constexpr int LINES = WHOLE_BOARD + 1;

    struct Line {
        RefPtr<Item> reward;
        bool isDone = false;
        bool isReceived = false;
    };

    static bool isColumn(int line) { return line >= SIDE && line < WHOLE_BOARD; }
    // The cells of a row or a column, in order.
    static std::array<int, SIDE> getCells(int line);

    // Reads the "bingoInfo" of a reply. Numbers that are not on the board are left out.
    void read(const JsonView& info);

    // False for a number that can't be marked any more.
    bool mark(int no);
    bool isMarked(int no) const { return no >= 1 && no <= CELLS && _marks[static_cast<size_t>(no - 1)]; }
    int countMarks() const;

    bool isComplete(int line) const;
    const Line& getLine(int line) const { return _lines.at(static_cast<size_t>(line)); }
    // The complete lines whose reward is still to come. From now on they count as received.
    std::vector<int> claimLines();

private:
    std::array<bool, CELLS> _marks{};
    std::array<Line, LINES> _lines;
};

}  // namespace game
