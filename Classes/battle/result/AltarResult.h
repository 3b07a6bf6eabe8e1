#pragma once

#include <array>

#include "battle/result/ResultView.h"

namespace game {

// The altar of honor: points for how the battle went, counted line by line.
class AltarResult : public ResultView {
public:
    static AltarResult* create(const BattleResult& result) { return make<AltarResult>(result); }
    bool init(const BattleResult& result);

    void onChestTouched() override { countPoints(); }

private:
    // How many lines there are; the last one is the total.
    static constexpr int LINES = 5;
    struct Line {
        const char* title;
        int64_t points = 0;
        Label* value = nullptr;
    };

    void addLine(int line, float after);
    void countPoints();
    void countLine(int line);
    void showTotalPoints();

    Node* _pointBox = nullptr;
    Label* _honor = nullptr;
    Label* _characterTotal = nullptr;
    std::array<Line, LINES> _lines{};
};

}  // namespace game
