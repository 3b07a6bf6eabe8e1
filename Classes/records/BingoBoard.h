#pragma once

#include <array>
#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "records/BingoCard.h"

namespace game {

class RVKControlButton;

// The attendance board as the player sees it: its numbers, the reward at the end of each line, and how they light up.
class BingoBoard : public Node {
public:
    static constexpr Size SIZE{216, 240};

    static BingoBoard* create(const BingoCard& card) { return make<BingoBoard>(card); }
    bool init(const BingoCard& card);

    // Frames a number as the draw runs over it; 0 takes the frame away.
    void frame(int no);
    // Marks a number, which blinks before `then` runs.
    void mark(int no, std::function<void()> then);
    // Lets the mark on a line's reward blink.
    void complete(int line);
    // Runs along a complete line up to its reward.
    void celebrate(int line, std::function<void()> then);
    // The lights behind the reward for the whole board.
    void showLights(bool shown);

private:
    static constexpr size_t LINES = BingoCard::LINES;

    void addCell(int no);
    void coverCell(int no, bool blinks);
    void addLine(const BingoCard& card, int line);
    void addWholeBoard();
    void coverReward(int line, bool blinks);
    void linkUp(int line);
    void presentReward(int line, std::function<void()> then);

    std::array<Node*, BingoCard::CELLS> _cells{};
    std::array<Node*, BingoCard::CELLS> _signs{};
    std::array<RVKControlButton*, LINES> _rewards{};
    std::array<std::vector<Node*>, LINES> _bars;
    std::array<std::vector<Node*>, LINES> _arrows;
    std::vector<Node*> _lights;
    Node* _frame = nullptr;
};

}  // namespace game
