/*
 * Shows the glossary as a framed list in a popup. `build` pairs the words with their meanings and
 * gives the list box the entries with one function to make a row and one to measure it. Both
 * describe the meaning through `describeMeaning`, so the measured height fits the text that is
 * drawn.
 */
#include "toolkit/ExplanationLayer.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size PANEL{330, 240};
constexpr float MARGIN = 20;
constexpr float TITLE_HEIGHT = 40;

constexpr float WORD_SIZE = 8;
constexpr float MEANING_SIZE = 7;
constexpr float ROW_MARGIN = 8;
constexpr float ROW_GAP = 5;
constexpr const char* DASH = "-";
constexpr float DASH_GAP = 3;  // on both sides

// Where the explanation begins, behind the word.
float getIndent(const std::string& word) {
    // Has to use the font and size that the word and dash are drawn with, or the meaning would
    // overlap them or stand too far away.
    const auto widthOf = [](const std::string& text) { return Label::getNaturalWidth(text, FONT_REGULAR, WORD_SIZE); };
    return ROW_MARGIN + widthOf(word) + widthOf(DASH) + 2 * DASH_GAP;
}

// The meaning gets what is left of the row. In a width of 290, with a word of 40 and a dash of 4,
// the indent is 58 and the text is 224 wide.
LabelOptions describeMeaning(const std::string& word, const std::string& meaning, float width) {
    return {.text = meaning,
            .font = FONT_REGULAR,
            .size = MEANING_SIZE,
            .box = {width - getIndent(word) - ROW_MARGIN, 0},
            .align = HAlign::Left,
            .shadow = SHADOW_SMALL};
}

}  // namespace

void ExplanationLayer::build() {
    // The two text lists are matched by index and the word list gives the count, so both must keep
    // the same order.
    for (int i = 0; i < texts().getListSize("glossaryWord"); ++i) {
        _entries.push_back({texts().getFromList("glossaryWord", i), texts().getFromList("glossary", i)});
    }
    makePanel({.size = PANEL, .title = text("0931")});
    // Leaves the title's strip free at the top: the list is 290 wide and 180 high.
    const Rect place{MARGIN, MARGIN, PANEL.width - 2 * MARGIN, PANEL.height - MARGIN - TITLE_HEIGHT};
    addListBox(getPanel(), place, ListBox::Framed, &_entries, {.makeRow = makeEntry, .getRowHeight = getRowHeight});
}

float ExplanationLayer::getRowHeight(const Entry& entry, float width) {
    const float word = Label::getLineHeight(FONT_REGULAR, WORD_SIZE);
    const float meaning = Label::measure(describeMeaning(entry.word, entry.meaning, width)).height;
    // A short meaning can be lower than its word, so the taller one counts.
    return std::max(word, meaning) + ROW_GAP;
}

Node* ExplanationLayer::makeEntry(const Entry& entry, RowPlace place) {
    Node* word = sideBySide({makeLabel(entry.word, WORD_SIZE, COLOR_GOLD), makeLabel(DASH, WORD_SIZE)}, DASH_GAP);
    Label* meaning = Label::create(describeMeaning(entry.word, entry.meaning, place.width));
    Node* row = Node::create();
    // The height without `ROW_GAP`, which only `getRowHeight` adds; the difference is the space
    // between rows.
    row->setContentSize({place.width, std::max(word->getHeight(), meaning->getHeight())});
    addAt(row, word, {ROW_MARGIN, row->getHeight()}, ANCHOR_TOP_LEFT);
    // Both first lines stand on one base line.
    addAt(row, meaning, {getIndent(entry.word), row->getHeight() - (WORD_SIZE - MEANING_SIZE)}, ANCHOR_TOP_LEFT);
    return row;
}

}  // namespace game
