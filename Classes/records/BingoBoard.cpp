/*
 * Draws the card as a grid of cells, with a reward at the end of each row, below each column and,
 * for the whole board, in the corner. init builds everything from the card once; after that the
 * board doesn't read the card again and changes only through its public calls. In a draw these are
 * frame for each stop, mark for the number, complete for the finished lines and then celebrate for
 * one line at a time. mark and celebrate hand control back through their callback when the
 * animation is over.
 */
#include "records/BingoBoard.h"

#include <algorithm>

#include "constants/Colours.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/ItemButton.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr int SIDE = BingoCard::SIDE;
constexpr int WHOLE_BOARD = BingoCard::WHOLE_BOARD;

constexpr Size CELL{32, 32};
constexpr float PITCH = CELL.width + 1;
constexpr Vec2 FIRST_CELL{30.5f, 195};
constexpr float REWARD_X = 196.5f;  // at the end of the rows
constexpr float REWARD_Y = 29;      // below the columns

// Bars lie over the cells but under the check signs, so a check stays visible on a linked line.
// The frame is on top, and presentReward lifts a reward to the same depth while it swells.
enum Depth { Z_LIGHT = 39, Z_CELL = 40, Z_BAR = 42, Z_SIGN = 44, Z_BURST = 45, Z_ARROW = 50, Z_FRAME = 60 };

constexpr int BAR_OPACITY = 190;
// Five cells span 4 * 33 + 32 = 164, so a bar centred on them ends two points short of either
// edge.
constexpr float BAR_LENGTH = 160;
constexpr float BAR_THICKNESS = 8;
constexpr float CHECK_SCALE = 0.75f;

constexpr float BLINK_SECONDS = 2;
constexpr int BLINKS = 3;
constexpr float STEP_SECONDS = 0.2f;  // from one cell of a line to the next
constexpr float TURN_SECONDS = 20;    // of a light, for half a turn

Vec2 getCellPlace(int no) {
    const int row = (no - 1) / SIDE;
    const int column = (no - 1) % SIDE;
    return FIRST_CELL + Vec2{PITCH * static_cast<float>(column), -PITCH * static_cast<float>(row)};
}

// A row's reward takes its height from the row's first cell, a column's its x from the column's
// first cell. The whole board is tested first, because getCells works out rows and columns only.
Vec2 getRewardPlace(int line) {
    if (line == WHOLE_BOARD) return {REWARD_X, REWARD_Y};
    const Vec2 first = getCellPlace(BingoCard::getCells(line).front());
    return BingoCard::isColumn(line) ? Vec2{first.x, REWARD_Y} : Vec2{REWARD_X, first.y};
}

// Every third number brings more diamonds.
bool isRich(int no) {
    // Decides only the label on the cell; the amount announced after a draw comes from the server.
    return no % 3 == 0;
}

Action* turnForever(float degrees) {
    return action::repeatForever(action::rotateBy(TURN_SECONDS, degrees));
}

// Covers a box and checks it. The sign may stand on another one in the same place.
void check(Node* box, Node* signBox, int kind, bool blinks) {
    // The kind picks the pictures: 1 for a number, 2 for the reward of a line, 3 for that of the
    // whole board.
    const std::string no = std::to_string(kind) + ".png";
    Sprite* cover = addAt(box, Sprite::create("box_bingo_cover" + no), centreOf(box), ANCHOR_CENTER, 50);
    Sprite* sign = addAt(signBox, Sprite::create("box_bingo_check" + no), centreOf(signBox), ANCHOR_CENTER, 60);
    sign->setScale(CHECK_SCALE);
    if (!blinks) return;
    for (Node* part : {cover, sign}) part->runAction(action::blink(BLINK_SECONDS, BLINKS));
}

// Lets boxes swell one after the other, and tells how long that takes.
float runAlong(const std::vector<Node*>& boxes) {
    // Each box starts when the one before has reached its full size. Five boxes start at 0, 0.2,
    // 0.4, 0.6 and 0.8, so 1.0 is returned; the last one then still has 0.1 seconds to spring
    // back.
    float start = 0;
    for (Node* box : boxes) {
        box->runAction(action::sequence({action::delay(start), action::scaleTo(STEP_SECONDS, 1.3f),
                                         action::ease(Ease::ElasticOut, action::scaleTo(0.1f, 1))}));
        start += STEP_SECONDS;
    }
    return start;
}

}  // namespace

bool BingoBoard::init(const BingoCard& card) {
    setContentSize(SIZE);
    for (int no = 1; no <= BingoCard::CELLS; ++no) {
        addCell(no);
        if (card.isMarked(no)) coverCell(no, false);
    }
    // Comes before the loop, because addLine hides the bars made here or, if the whole board is
    // done, shows them through linkUp.
    addWholeBoard();
    for (int line = 0; line <= WHOLE_BOARD; ++line) addLine(card, line);
    _frame = addAt(this, Sprite::create("box_bingo_cover4.png"), {}, ANCHOR_CENTER, Z_FRAME);
    frame(0);
    return Node::init();
}

void BingoBoard::addCell(int no) {
    Node* cell = NinePatch::create("box_bingo1.png", CELL);
    addAt(cell, makeCurrencyIcon(Currency::Diamond), centreOf(cell), ANCHOR_CENTER, 1)->setScale(0.9f);
    addAt(cell,
          makeLabel(isRich(no) ? "3" : "1", 6, isRich(no) ? COLOR_GOLD : COLOR_LIGHT_GREY, SHADOW_SMALL, FONT_NUMBER),
          {CELL.width * 0.75f, CELL.height * 0.25f}, ANCHOR_CENTER, 2);
    const auto index = static_cast<size_t>(no - 1);
    _cells[index] = addAt(this, cell, getCellPlace(no), ANCHOR_CENTER, Z_CELL);
    // The bars of complete lines run between the cells and their signs.
    _signs[index] = addAt(this, Node::create(), getCellPlace(no), ANCHOR_CENTER, Z_SIGN);
    _signs[index]->setContentSize(CELL);
}

void BingoBoard::coverCell(int no, bool blinks) {
    const auto index = static_cast<size_t>(no - 1);
    check(_cells.at(index), _signs.at(index), 1, blinks);
}

void BingoBoard::addLine(const BingoCard& card, int line) {
    const auto index = static_cast<size_t>(line);
    const bool isWhole = line == WHOLE_BOARD;
    const Vec2 place = getRewardPlace(line);
    const auto& [item, isDone, isReceived] = card.getLine(line);
    RVKControlButton* reward =
        makeButton({.picture = isWhole ? "box_bingo3.png" : "box_bingo2.png", .size = CELL, .onClick = [item = item] {
                        showItemDetails(item);
                    }});
    if (item) addAt(reward, makeItemIcon(*item, true, false), centreOf(reward), ANCHOR_CENTER, 1)->setScale(0.6f);
    _rewards[index] = addAt(this, reward, place, ANCHOR_CENTER, Z_CELL);

    if (!isWhole) {
        const bool isColumn = BingoCard::isColumn(line);
        const Vec2 middle = getCellPlace(BingoCard::getCells(line)[SIDE / 2]);
        const Size size = isColumn ? Size{BAR_THICKNESS, BAR_LENGTH} : Size{BAR_LENGTH, BAR_THICKNESS};
        _bars[index] = {addAt(this, ColorLayer::create({COLOR_GOLD, BAR_OPACITY}, size), middle, ANCHOR_CENTER, Z_BAR)};
        Sprite* arrow = Sprite::create("arrow_bingo1.png");
        arrow->setScale(0.7f);
        arrow->setRotation(isColumn ? 90 : 0);
        // The arrow sits half a pitch before the reward, on the side of the cells: above it for a
        // column, left of it for a row.
        const Vec2 before = isColumn ? Vec2{0, PITCH / 2} : Vec2{-PITCH / 2, 0};
        _arrows[index] = {addAt(this, arrow, place + before, ANCHOR_CENTER, Z_ARROW)};
    }
    // Until a line is linked up its arrows show and its bars don't; linkUp swaps the two.
    for (Node* bar : _bars[index]) bar->setVisible(false);
    if (!isDone) return;
    coverReward(line, false);
    linkUp(line);
}

// Its own bars run through the rewards of all lines, which lead to it.
void BingoBoard::addWholeBoard() {
    const Vec2 place = getRewardPlace(WHOLE_BOARD);
    // The middle number of a board with an odd side: for 25 cells, 25 / 2 + 1 = 13.
    const Vec2 centre = getCellPlace(BingoCard::CELLS / 2 + 1);
    const Color4B gold{COLOR_GOLD, BAR_OPACITY};
    _bars[WHOLE_BOARD] = {
        addAt(this, ColorLayer::create(gold, {BAR_THICKNESS, BAR_LENGTH}), {place.x, centre.y}, ANCHOR_CENTER, Z_BAR),
        addAt(this, ColorLayer::create(gold, {BAR_LENGTH, BAR_THICKNESS}), {centre.x, place.y}, ANCHOR_CENTER, Z_BAR)};
    for (const bool isDown : {true, false}) {
        Sprite* arrow = Sprite::create("arrow_bingo2.png");
        arrow->setScale(0.7f);
        arrow->setRotation(isDown ? 90 : 0);
        const Vec2 before = isDown ? Vec2{0, PITCH / 2} : Vec2{-PITCH / 2, 0};
        _arrows[WHOLE_BOARD].push_back(addAt(this, arrow, place + before, ANCHOR_CENTER, Z_ARROW));
    }
    for (const float turn : {180.0f, -180.0f}) {
        Sprite* light = addAt(this, Sprite::create("bg_light2_2.png"), place, ANCHOR_CENTER, Z_LIGHT);
        light->setScale(0.4f);
        light->setOpacity(125);
        light->runAction(turnForever(turn));
        _lights.push_back(light);
    }
}

void BingoBoard::showLights(bool shown) {
    for (Node* light : _lights) light->setVisible(shown);
}

void BingoBoard::frame(int no) {
    _frame->setVisible(no > 0);
    if (no > 0) _frame->setPosition(getCellPlace(no));
}

void BingoBoard::mark(int no, std::function<void()> then) {
    frame(0);
    coverCell(no, true);
    // The wait equals the time of the blinking, so the callback runs as it stops.
    runAction(action::sequence({action::delay(BLINK_SECONDS), action::call(std::move(then))}));
}

// --- Complete lines ---

void BingoBoard::coverReward(int line, bool blinks) {
    Node* reward = _rewards.at(static_cast<size_t>(line));
    check(reward, reward, line == WHOLE_BOARD ? 3 : 2, blinks);
}

void BingoBoard::complete(int line) {
    coverReward(line, true);
}

void BingoBoard::linkUp(int line) {
    for (Node* bar : _bars.at(static_cast<size_t>(line))) bar->setVisible(true);
    for (Node* arrow : _arrows.at(static_cast<size_t>(line))) arrow->setVisible(false);
}

void BingoBoard::celebrate(int line, std::function<void()> then) {
    float seconds = 0;
    if (line == WHOLE_BOARD) {
        // The rewards of the rows and those of the columns swell at the same time. Both groups
        // hold SIDE boxes, so the time of the second serves for both; the whole board's own reward
        // is left out.
        runAlong({_rewards.begin(), _rewards.begin() + SIDE});
        seconds = runAlong({_rewards.begin() + SIDE, _rewards.begin() + WHOLE_BOARD});
    } else {
        const auto cells = BingoCard::getCells(line);
        // Cells and signs are separate nodes in the same places. Running over both with the same
        // delays keeps each sign in step with its cell.
        for (const auto& boxes : {_cells, _signs}) {
            std::vector<Node*> row;
            for (const int no : cells) row.push_back(boxes[static_cast<size_t>(no - 1)]);
            seconds = runAlong(row);
        }
    }
    runAction(action::sequence({action::delay(seconds), action::call([this, line, then = std::move(then)] {
                                    linkUp(line);
                                    presentReward(line, then);
                                })}));
}

void BingoBoard::presentReward(int line, std::function<void()> then) {
    const bool isWhole = line == WHOLE_BOARD;
    RVKControlButton* reward = _rewards.at(static_cast<size_t>(line));
    reward->setZOrder(Z_FRAME);
    Action* back = action::ease(Ease::ElasticOut, action::scaleTo(0.2f, 1));
    // The reward swells to 1.8 and springs back. The whole board's shrinks to 0.5 first, fades out
    // as it springs back and then fades in again; for other lines these extra steps are null, and
    // the code counts on sequence to pass over them. The depth is reset before the callback runs.
    reward->runAction(action::sequence(
        {action::scaleTo(0.5f, 1.8f), isWhole ? action::scaleTo(0.1f, 0.5f) : nullptr,
         isWhole ? action::together({back, action::fadeOut(0.2f)}) : back, isWhole ? action::fadeIn(0.1f) : nullptr,
         action::call([reward] { reward->setZOrder(Z_CELL); }), action::call(std::move(then))}));

    Sprite* light = addAt(this, Sprite::create(isWhole ? "bg_light2.png" : "bg_light2_2.png"), reward->getPosition(),
                          ANCHOR_CENTER, Z_BURST);
    light->setScale(0);
    light->runAction(turnForever(180));
    // Grows and shrinks within the first 0.7 seconds of the reward's own animation, then removes
    // itself, which also ends the endless turn.
    light->runAction(action::sequence({action::scaleTo(0.5f, 1), action::scaleTo(0.2f, 0), action::removeSelf()}));
}

}  // namespace game
