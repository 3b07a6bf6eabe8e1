/*
 * Shows the altar's points and counts them up one after the other. init only prepares the texts,
 * the hero and the box; touching the chest starts countPoints, which counts the honor and then
 * unfolds all lines but the total. From there countLine calls itself line by line, brings in the
 * total as the last one and hands over to showTotalPoints. The steps are chained by callbacks and
 * delays, so each relies on the one before having run.
 */
#include "battle/result/AltarResult.h"

#include "battle/result/ResultEffects.h"
#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float FIRST_LINE = 11;  // from the box's upper edge
constexpr float LINE_HEIGHT = 13;
constexpr float MARGIN = 8;
constexpr float CHARACTER_TOTAL_Y = 14;

constexpr float UNFOLD_SECONDS = 0.5f;
constexpr float LINE_DELAY = 0.1f;

}  // namespace

bool AltarResult::init(const BattleResult& result) {
    if (!ResultView::init(result)) return false;
    const auto& points = _result.altar;
    // The last entry has to be the sum of the honor and the four lines above it: it is shown as
    // the total and also used for the character's figure.
    _lines = {{{"0684", points.clearTime},
               {"0685", points.survival},
               {"0686", points.survivalAll},
               {"", points.lucky},
               {"0357", points.honor + points.clearTime + points.survival + points.survivalAll + points.lucky}}};
    addClearTime();
    addHero(HERO_GROUND - 12);
    const int honor = _result.character->getHonorPoint();
    _characterTotal =
        addFigure("0470", honor > 0 ? std::to_string(honor) : "-", CHARACTER_TOTAL_Y, 1.55f, "fx_bingo.mp3");
    _pointBox = addBox(RIGHT_BOX);
    const bool isWon = _result.isWon();
    const float y = RIGHT_BOX.size.height - FIRST_LINE;
    addAt(_pointBox, makeLabel(text(isWon ? "0447" : "0390"), 9, COLOR_GOLD), {MARGIN, y}, ANCHOR_LEFT);
    _honor = makeLabel(isWon ? "0" : "", 10, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    addAt(_pointBox, _honor, {RIGHT_BOX.size.width - MARGIN, y}, ANCHOR_RIGHT);
    return true;
}

void AltarResult::addLine(int line, float after) {
    const float y = RIGHT_BOX.size.height - FIRST_LINE - LINE_HEIGHT * static_cast<float>(line + 1);
    const bool isTotal = line == LINES - 1;
    const char* title = _lines[line].title;
    Label* word = makeLabel(*title ? text(title) : "BONUS", isTotal ? 10 : 9, isTotal ? COLOR_GOLD : COLOR_SILVER);
    addAt(_pointBox, word, {MARGIN, y}, ANCHOR_LEFT);
    unfold(word, after, "fx_button02.mp3");
    Label* value = makeLabel("0", isTotal ? 10 : 9, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    addAt(_pointBox, value, {RIGHT_BOX.size.width - MARGIN, y}, ANCHOR_RIGHT);
    unfold(value, after);
    // countLine takes a label that is set as the sign that the line is already on show.
    _lines[line].value = value;
}

void AltarResult::countPoints() {
    countUp(_honor, 0, _result.altar.honor, [this] {
        float after = UNFOLD_SECONDS;
        // The total is left out here; countLine adds it when its turn comes.
        for (int line = 0; line < LINES - 1; ++line) {
            addLine(line, after);
            after += LINE_DELAY;
        }
        // The four lines start at 0.5, 0.6, 0.7 and 0.8 seconds, which leaves after at 0.9, so
        // counting begins at 1.4.
        runAction(action::sequence({action::delay(after + UNFOLD_SECONDS), action::call([this] { countLine(0); })}));
    });
}

// Each line that has been counted leads to the next; the total appears when it is its turn.
void AltarResult::countLine(int line) {
    if (line == LINES) {
        runAction(action::sequence({action::delay(0.5f), action::call([this] { showTotalPoints(); })}));
        return;
    }
    const auto count = [this, line] {
        // The label is looked up only when this runs, so it also works for the total, whose label
        // addLine makes further down.
        countUp(_lines[line].value, 0, _lines[line].points, [this, line] { countLine(line + 1); });
    };
    if (_lines[line].value) {
        count();
        return;
    }
    addLine(line, UNFOLD_SECONDS);
    // The total starts to unfold after half a second, and its counting waits for a whole one.
    runAction(action::sequence({action::delay(2 * UNFOLD_SECONDS), action::call(count)}));
}

void AltarResult::showTotalPoints() {
    countUp(_characterTotal, _result.character->getHonorPoint(), _lines.back().points);
}

}  // namespace game
