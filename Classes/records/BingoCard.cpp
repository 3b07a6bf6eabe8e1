/*
 * Keeps which numbers are marked and how each line stands, and works out from the marks which
 * lines have earned their reward.
 */
#include "records/BingoCard.h"

#include <algorithm>

namespace game {

std::array<int, BingoCard::SIDE> BingoCard::getCells(int line) {
    std::array<int, SIDE> cells{};
    for (int i = 0; i < SIDE; ++i)
        cells[static_cast<size_t>(i)] = isColumn(line) ? i * SIDE + line - SIDE + 1 : line * SIDE + i + 1;
    return cells;
}

void BingoCard::read(const JsonView& info) {
    _marks = {};
    for (const JsonView no : info["check_numbers"]) mark(no.asInt());
    const JsonView rewards = info["check_reward"];
    for (int no = 0; no < LINES; ++no) {
        const JsonView line = rewards[no];
        _lines[static_cast<size_t>(no)] = {line["reward"] ? Item::create(line["reward"]) : nullptr,
                                           line["isClear"].asInt() != 0, line["isReceive"].asInt() != 0};
    }
}

bool BingoCard::mark(int no) {
    if (no < 1 || no > CELLS || isMarked(no)) return false;
    _marks[static_cast<size_t>(no - 1)] = true;
    return true;
}

int BingoCard::countMarks() const {
    return static_cast<int>(std::ranges::count(_marks, true));
}

bool BingoCard::isComplete(int line) const {
    if (line == WHOLE_BOARD) return countMarks() == CELLS;
    return std::ranges::all_of(getCells(line), [this](int no) { return isMarked(no); });
}

std::vector<int> BingoCard::claimLines() {
    std::vector<int> claimed;
    for (int no = 0; no < LINES; ++no) {
        Line& line = _lines[static_cast<size_t>(no)];
        // A line counts as done if the server said so or if the marks complete it. Lines without a
        // reward, or with one already received, are passed over.
        if (!line.reward || line.isReceived || !(line.isDone || isComplete(no))) continue;
        line.isDone = line.isReceived = true;
        claimed.push_back(no);
    }
    return claimed;
}

}  // namespace game
