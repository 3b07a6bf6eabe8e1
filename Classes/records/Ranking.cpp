/*
 * Draws the parts that ranking rows share: the place in front, the dots before the player's own
 * row, and the column with the value. They fit their words to the room they are given, so long
 * numbers don't run into neighbours.
 */
#include "records/Ranking.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Color3B RANK_COLORS[] = {COLOR_OCHRE, COLOR_PALE_SILVER, COLOR_BEIGE};
constexpr float RANK_ROOM = 21;
constexpr float GAP = 6;

}  // namespace

Node* makeRank(int rank) {
    const std::string words = std::to_string(rank) + ".";
    // Also guards the index below: place 3 takes the colour at 2, while 4, 0 or a negative place
    // gets the plain label.
    const bool hasMedal = rank >= 1 && rank <= static_cast<int>(std::size(RANK_COLORS));
    Node* label = hasMedal ? static_cast<Node*>(BitmapLabel::create(
                                 {.text = words, .font = BM_FONT_PRICE, .color = RANK_COLORS[rank - 1]}))
                           : makeLabel(words, 10, COLOR_CHARCOAL, {}, FONT_NUMBER);
    fitWidth(label, RANK_ROOM);
    return label;
}

Node* makeRankingDots(RowPlace place) {
    Node* row = Node::create();
    row->setContentSize({place.width, place.height});
    // Shares of the row's height, so a row 40 high has its dots at 10, 20 and 30.
    for (const float height : {0.25f, 0.5f, 0.75f})
        addAt(row, Sprite::create("page2.png"), {place.width / 2, place.height * height});
    return row;
}

std::string getEmptyRankingText() {
    return text("0103");
}

// The title stands at the left just above the middle, the value at the right below it. Each has
// the column's width less a gap on both sides: from 160 to 320 that is 148.
void addRankValue(Node* row, float left, float right, const std::string& title, const std::string& value) {
    const float middle = row->getHeight() / 2;
    addSeparator(row, left);
    Label* name = makeLabel(title, 7.5f, COLOR_CHARCOAL, {});
    fitWidth(name, right - left - 2 * GAP);
    addAt(row, name, {left + GAP, middle + 3}, ANCHOR_BOTTOM_LEFT);
    Label* number = makeLabel(value, 10, COLOR_CHARCOAL, {}, FONT_NUMBER);
    fitWidth(number, right - left - 2 * GAP);
    addAt(row, number, {right - GAP, middle}, ANCHOR_TOP_RIGHT);
}

}  // namespace game
