/*
 * Draws the talents of the character's job in pairs, left and right of the active skill they
 * belong to. listRows joins skills, talents and learned choices by their index, and drawing, the
 * first choice and the info page all work from its rows, so a change of the pairing belongs there.
 * A tap on a talent passes its number to choose, and showChosen hands the chosen talent to the
 * TalentInfoLayer.
 */
#include "growth/TalentBoard.h"

#include <vector>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "growth/TalentInfoLayer.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/SkillIcon.h"

namespace game {
namespace {

constexpr float TOP = 230;
constexpr Size BOX{165, 204};
constexpr Size BUTTON{70, 45};
constexpr float FIRST_ROW = BOX.height - 30;
constexpr float ROW_STEP = 49;

// From the middle of a row.
constexpr float TALENT_X = 34;
constexpr float LETTER_X = 60;
constexpr float MARK_X = 76;

// Holds plain pointers and owns nothing, so a row is for use at once and must not outlive the
// character or the game data.
struct Row {
    const Skill* skill;
    const Talent* talents[2];
    int learnedNo;
};

// The job's talents come in pairs, in the order of its active skills.
std::vector<Row> listRows(const Character& me) {
    std::vector<const Talent*> talents;
    for (const auto& talent : gameData().getTalents())
        if (me.getJob() && talent->getUseJob() == me.getJob()->getNo()) talents.push_back(talent);
    std::vector<Row> rows;
    // Goes by the row as well. Where this list is shorter than the rows, the row counts as an
    // empty slot.
    const auto& learned = me.getTalentList();
    for (const auto& skill : me.getActiveSkillList()) {
        const size_t row = rows.size();
        // A row needs a full pair, so the remaining skills are dropped when the talents run out.
        // With seven talents, the fourth row would need index 7, and only three rows are made.
        if (2 * row + 1 >= talents.size()) break;
        rows.push_back({skill,
                        {talents[2 * row], talents[2 * row + 1]},
                        row < learned.size() ? learned[row]->getNo() : Talent::EMPTY_SLOT});
    }
    return rows;
}

struct Look {
    const char* picture;  // "1" plain, "2" learned, "3" closed
    Color3B letter;
    bool isLit;
};

// A skill below level 1 closes both of its talents, whatever was learned. With an empty slot both
// are lit, as either can still be picked; after that only the learned one is.
Look getLook(const Skill& skill, int talentNo, int learnedNo) {
    if (skill.getLevel() < 1) return {"3", COLOR_GREY, false};
    if (learnedNo == Talent::EMPTY_SLOT) return {"1", COLOR_SILVER, true};
    return learnedNo == talentNo ? Look{"2", WHITE, true} : Look{"1", COLOR_SILVER, false};
}

}  // namespace

void TalentBoard::showCharacter(Node* board, const Character& me) {
    Node* box = addSection(board, TOP, BOX, text("0048"));
    float y = FIRST_ROW;
    for (const auto& [skill, talents, learnedNo] : listRows(me)) {
        addTalent(box, y, Side::Left, *talents[0], *skill, learnedNo);
        addTalent(box, y, Side::Right, *talents[1], *skill, learnedNo);
        addAt(box, makeSkillIcon(*skill, false, false, false), {BOX.width / 2, y}, ANCHOR_CENTER, 2)->setScale(0.67f);
        y -= ROW_STEP;
    }
}

// Both sides share this code: outwards is -1 or 1 and mirrors each distance from the middle of the
// row.
void TalentBoard::addTalent(Node* box, float y, Side side, const Talent& talent, const Skill& skill, int learnedNo) {
    const bool isLeft = side == Side::Left;
    const float outwards = isLeft ? -1.0f : 1.0f;
    const auto [picture, letterColor, isLit] = getLook(skill, talent.getNo(), learnedNo);
    const float middle = BOX.width / 2;
    // The picture's name is put together from side and state, such as "btn_talent_left2.png" for a
    // learned talent on the left.
    RVKControlButton* button =
        makeButton({.picture = std::string("btn_talent_") + (isLeft ? "left" : "right") + picture + ".png",
                    .size = BUTTON,
                    .onClick = [this, no = talent.getNo()] { choose(no); }});
    addAt(box, button, {middle + outwards * BUTTON.width / 2, y});
    // Turns a distance from the row's middle into a point on the button, which counts from its own
    // left edge. A distance of 60 lands at 60 on the right button and at 35 - 25 = 10 on the left
    // one.
    const auto placeOnButton = [&](float x) {
        return Vec2{BUTTON.width / 2 + outwards * (x - BUTTON.width / 2), BUTTON.height / 2};
    };
    addAt(button, makeTalentIcon(talent, false, isLit), placeOnButton(TALENT_X))->setScale(0.85f);
    addAt(button, makeLabel(isLeft ? "A" : "B", 9, letterColor, SHADOW_MEDIUM, FONT_NUMBER), placeOnButton(LETTER_X));
    // The mark goes on the box and not on the button, and is flipped on the left side.
    if (talent.getNo() != getChosenNo()) return;
    Sprite* mark = addAt(box, Sprite::create("talent_selected.png"), {middle + outwards * MARK_X, y});
    mark->setFlippedX(isLeft);
}

// The left talent of the first row, or 0 if there is no row, as for a character without a job.
int TalentBoard::getFirstNo(const Character& me) const {
    const std::vector<Row> rows = listRows(me);
    return rows.empty() ? 0 : rows.front().talents[0]->getNo();
}

void TalentBoard::showChosen(const Character& me) {
    auto* page = findPage<TalentInfoLayer>();
    // The info page may not be there, and then there is nothing to update.
    if (!page) return;
    // The rows are listed again because the page needs the skill and the learned number along with
    // the talent. If no row has the chosen number, the page stays as it is.
    for (const auto& [skill, talents, learnedNo] : listRows(me))
        for (const Talent* talent : talents)
            if (talent->getNo() == getChosenNo()) page->updateUi(*talent, *skill, learnedNo);
}

}  // namespace game
