/*
 * Draws the player's active and passive skills as two grids of buttons, with the skill points and
 * a button for a paid reset below them. The base class calls showCharacter on an empty board and
 * then showChosen, which passes the chosen skill to the page beside it. A tap on a skill goes to
 * choose, which draws everything again, so the glow moves without any button being changed. The
 * reset goes from the button through an alert to the server, and the base class handles the reply.
 */
#include "growth/SkillBoard.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "growth/SkillInfoLayer.h"
#include "lib/Numbers.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "model/Skill.h"
#include "network/CharacterInfoRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/SkillIcon.h"

namespace game {
namespace {

constexpr float ACTIVE_TOP = 230;
constexpr float PASSIVE_TOP = 157;
constexpr float WIDTH = 160;
constexpr float ACTIVE_HEIGHT = 53;
// A row takes 42.2, so there is room for one row of active skills and two of passive ones. With
// four columns, a fifth active or a ninth passive skill would need a taller box.
constexpr float PASSIVE_HEIGHT = 96;

constexpr int COLUMNS = 4;
constexpr float SCALE = 0.95f;
constexpr Vec2 STEP{38.2f, 42.2f};

constexpr Size RESET{72, 26};
constexpr Vec2 RESET_PLACE{50, 25};
constexpr float POINTS_Y = 19;  // of what is left; above it what is used

int64_t getResetPrice() {
    const GameConfig& config = gameData().getGameConfig();
    const int discount = config.resetSkillDiscount;
    // The product is formed before the division, so that the fraction is dropped only once, at the
    // end. A discount of 0 or less leaves the full price.
    return discount > 0 ? multiplySafely(config.resetSkillDiamonds, discount) / 100 : config.resetSkillDiamonds;
}

void addPoints(Node* board, float y, const char* caption, int points, Color3B color) {
    Node* line = sideBySide(
        {makeLabel(text(caption), 8, color), makeLabel(std::to_string(points), 8, color, SHADOW_SMALL, FONT_NUMBER)},
        4);
    addAt(board, line, {board->getWidth() - 14, y}, ANCHOR_RIGHT);
}

// The chosen skill glows.
RVKControlButton* makeSkillButton(const Skill& skill, bool isChosen, std::function<void()> onClick) {
    constexpr float GLOW = 10;
    Node* icon = makeSkillIcon(skill, false, false, true);
    const Size size = icon->getContentSize();
    RVKControlButton* button = makeButton({.size = size, .onClick = std::move(onClick)});
    // The glow is added before the icon, so it lies behind it and shows 5 beyond each edge.
    if (isChosen)
        addAt(button, NinePatch::create("item_glow.png", {size.width + GLOW, size.height + GLOW}), centreOf(button));
    addAt(button, icon, centreOf(button));
    return button;
}

}  // namespace

void SkillBoard::showCharacter(Node* board, const Character& me) {
    addSkills(addSection(board, ACTIVE_TOP, {WIDTH, ACTIVE_HEIGHT}, text("0051")), me.getActiveSkillList());
    addSkills(addSection(board, PASSIVE_TOP, {WIDTH, PASSIVE_HEIGHT}, text("0052")), me.getPassiveSkillList());
    addPoints(board, POINTS_Y + 12, "0062", me.getUsedSkillPoint(), WHITE);
    addPoints(board, POINTS_Y, "0063", me.getSkillPoint(), COLOR_GOLD);
    addResetButton(board);
}

void SkillBoard::addSkills(Node* box, const std::vector<RefPtr<Skill>>& skills) {
    const int count = static_cast<int>(skills.size());
    // Rounds up, so that a row that is only partly filled counts: 6 skills give 9 / 4 = 2 rows.
    const int rows = (count + COLUMNS - 1) / COLUMNS;
    for (int i = 0; i < count; ++i) {
        const Skill& skill = *skills[static_cast<size_t>(i)];
        // Column and row are counted from the middle of the box. Of 6 skills, the last is in
        // column 1 and row 1, which gives -0.5 and 0.5, so it lies 19.1 left of the centre and
        // 21.1 below it. A short last row fills from the left and isn't centred.
        const float column = static_cast<float>(i % COLUMNS) - (COLUMNS - 1) / 2.0f;
        const float row = static_cast<float>(i / COLUMNS) - static_cast<float>(rows - 1) / 2;
        // The callback keeps the number rather than the skill, so it doesn't rely on the list
        // staying as it is.
        const int no = skill.getNo();
        Node* button = makeSkillButton(skill, no == getChosenNo(), [this, no] { choose(no); });
        addAt(box, button, centreOf(box) + Vec2{column * STEP.x, -row * STEP.y})->setScale(SCALE);
    }
}

int SkillBoard::getFirstNo(const Character& me) const {
    // 0 tells refresh that there is nothing to choose yet. Passive skills are not chosen by
    // themselves.
    return me.getActiveSkillList().empty() ? 0 : me.getActiveSkillList().front()->getNo();
}

void SkillBoard::showChosen(const Character& me) {
    auto* page = findPage<SkillInfoLayer>();
    if (!page) return;
    // The chosen skill may be in either list. If it is in neither, the page is not updated and
    // keeps what it shows.
    for (const auto* skills : {&me.getActiveSkillList(), &me.getPassiveSkillList()})
        for (const auto& skill : *skills)
            if (skill->getNo() == getChosenNo()) page->updateUi(*skill, me.getSkillPoint());
}

// --- Reset ---

void SkillBoard::addResetButton(Node* board) {
    RVKControlButton* button =
        makeButton({.picture = "button4s.png", .size = RESET, .onClick = [this](const RefPtr<Control>& pressed) {
                        onClickResetBtn(pressed);
                    }});
    // The price is worked out anew with each board, so a refresh also brings the tag up to date.
    addCaptionRow(button,
                  {makeLabel(text("0844"), 9, WHITE, SHADOW_MEDIUM), makePriceTag(Currency::Diamond, getResetPrice())},
                  3);
    addAt(board, button, RESET_PLACE);

    const int discount = gameData().getGameConfig().resetSkillDiscount;
    if (discount <= 0) return;
    // The note is a child of the button and goes with it when the board is replaced, along with
    // its endless movement.
    Label* note = addAt(button, makeLabel(text("0845", discount), 7, COLOR_GOLD, SHADOW_MEDIUM),
                        {RESET.width / 2, RESET.height + 3}, ANCHOR_CENTER, 2);
    // The two moves cancel each other out, so the note floats up and down by 1.5 without drifting
    // away.
    note->runAction(
        action::repeatForever(action::sequence({action::moveBy(1, {0, 1.5f}), action::moveBy(1, {0, -1.5f})})));
}

void SkillBoard::onClickResetBtn(const RefPtr<Control>& button) {
    const int64_t price = getResetPrice();
    if (player().getDiamond() <= price) {
        showNotEnoughDiamonds();
        return;
    }
    // The price is fixed before the question, so the request carries the amount that the player
    // saw. The button is held by a reference, as the board may be drawn again while the alert is
    // open.
    Alert::show({.message = text("0846"),
                 .label1 = text("0002"),
                 .currency = Currency::Diamond,
                 .amount = price,
                 .onButton2 =
                     [this, price, button] {
                         if (startWaiting(this, KEY_RESET_SKILL, button)) request::resetSkill(price);
                     },
                 .asker = this});
}

}  // namespace game
