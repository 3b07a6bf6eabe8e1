/*
 * Builds the cards that introduce skills and talents. Both kinds are reduced to the same plain
 * description, an InfoCard, from which makeInfoCard lays out the slab: picture, title, a line for
 * state and kind, and a sheet of paper with the text. A talent is shown as two such cards with a
 * plus between them. Blank entries, with a number below 0, go the same way with dashes in place of
 * what they lack.
 */
#include "growth/InfoCard.h"

#include <string>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "model/Skill.h"
#include "model/Talent.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/SkillIcon.h"

namespace game {
namespace {

// Heights are measured from the slab's lower edge. The paper reaches from 3 to 42, the line for
// state and kind is centred at 50, and the title hangs from 76, so a taller paper would run into
// that line.
constexpr float HEIGHT = 84;
constexpr float MARGIN = 5;
constexpr float TEXT_X = 45;
constexpr float TITLE_Y = HEIGHT - 8;
constexpr float STATE_Y = HEIGHT - 34;
constexpr float PAPER_HEIGHT = 39;
constexpr float PAPER_MARGIN = 5;

struct InfoCard {
    Node* picture = nullptr;
    std::string title;
    Color3B titleColor;
    Node* state = nullptr;  // below the title; none when null
    std::string kind;       // at the right end of the same line
    Color3B kindColor;
    std::string description;
};

Node* makeLevel(const Skill& skill) {
    // The blank one is sorted out first, because its level would otherwise let it pass for a skill
    // that isn't learned yet.
    if (skill.getNo() < 0) return makeLabel("-", 9);
    if (skill.getLevel() < 1) return makeLabel(text("0053"), 9);
    return sideBySide(
        {makeLabel("LV", 9), makeLabel(std::to_string(skill.getLevel()), 9, WHITE, SHADOW_SMALL, FONT_NUMBER)}, 3);
}

Node* makeInfoCard(const InfoCard& card, float width) {
    NinePatch* slab = NinePatch::create("list_bg3.png", {width, HEIGHT});
    addAt(slab, card.picture, {MARGIN, HEIGHT - 4}, ANCHOR_TOP_LEFT);

    Label* title = makeLabel(card.title, 9, card.titleColor, SHADOW_MEDIUM);
    // Long names are fitted between the picture and the right margin: on a card 161.5 wide that
    // leaves 111.5.
    fitWidth(title, width - TEXT_X - MARGIN);
    addAt(slab, title, {TEXT_X, TITLE_Y}, ANCHOR_TOP_LEFT);
    addAt(slab, card.state, {TEXT_X, STATE_Y}, ANCHOR_LEFT);
    addAt(slab, makeLabel(card.kind, 9, card.kindColor), {width - MARGIN, STATE_Y}, ANCHOR_RIGHT);

    const Size paper{width - 6, PAPER_HEIGHT};
    NinePatch* sheet = addAt(slab, NinePatch::create("list_bg3_2.png", paper), {width / 2, 3}, ANCHOR_BOTTOM);
    // The text is anchored at the middle of its left side, so a short description sits halfway up
    // the paper instead of at its top.
    addAt(sheet,
          Label::create({.text = card.description,
                         .font = FONT_REGULAR,
                         .size = 7.5f,
                         .color = COLOR_CHARCOAL,
                         .box = {paper.width - 2 * PAPER_MARGIN, 0},
                         .align = HAlign::Left}),
          {PAPER_MARGIN, paper.height / 2}, ANCHOR_LEFT);
    return slab;
}

// Smaller than a skill's, in a frame of its own.
Node* makeTalentPicture(const Talent& talent) {
    Sprite* frame = Sprite::create("talent_frame.png");
    addAt(frame, makeTalentIcon(talent, talent.getNo() < 0, true), centreOf(frame))->setScale(0.85f);
    return frame;
}

Node* makeTalentCard(const Talent& talent, const Skill& skill, bool isLearned, float width) {
    const bool isBlank = talent.getNo() < 0;
    return makeInfoCard({.picture = makeTalentPicture(talent),
                         .title = isBlank ? "-" : "[" + skill.getName() + "] " + talent.getName(),
                         .titleColor = COLOR_YELLOW,
                         .kind = isBlank ? "" : text(isLearned ? "0050" : "0580"),
                         .kindColor = isLearned ? COLOR_LEAF_GREEN : COLOR_CORAL,
                         .description = talent.getDesc()},
                        width);
}

}  // namespace

Node* makeSkillCard(const Skill& skill, float width, std::function<void()> onClickPicture) {
    const bool isBlank = skill.getNo() < 0;
    Node* picture = makeSkillIcon(skill, isBlank, !isBlank, false);
    // A blank skill stays a plain picture even when a callback is given, since there is nothing to
    // open.
    if (onClickPicture && !isBlank) {
        RVKControlButton* button =
            makeButton({.size = picture->getContentSize(), .onClick = std::move(onClickPicture)});
        // The button takes the picture's size and becomes its parent, so the card can place either
        // of them in the same way.
        addAt(button, picture, centreOf(button));
        picture = button;
    }
    return makeInfoCard({.picture = picture,
                         .title = skill.getName(),
                         .titleColor = COLOR_GOLD,
                         .state = makeLevel(skill),
                         .kind = skill.getTypeName(),
                         .kindColor = WHITE,
                         .description = skill.getDesc()},
                        width);
}

Node* makeTalentCards(const Talent& talent, const Skill& skill, int chosenNo, float width,
                      std::function<void()> onClickSkill) {
    constexpr float GAP = 2;
    // The plus has a node of the full width, which keeps it in the middle of the column. With two
    // cards of 84, this 18 and two gaps of 2, the whole is 190 high.
    Node* plus = Node::create();
    plus->setContentSize({width, 18});
    addAt(plus, Sprite::create("icon_plus.png"), centreOf(plus));
    const bool isLearned = talent.getNo() == chosenNo;
    return oneBelowAnother(
        {makeSkillCard(skill, width, std::move(onClickSkill)), plus, makeTalentCard(talent, skill, isLearned, width)},
        GAP);
}

}  // namespace game
