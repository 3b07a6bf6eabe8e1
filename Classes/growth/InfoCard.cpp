#include "growth/InfoCard.h"

#include "constants/Colours.h"
#include "core/ConfigManager.h"
#include "engine/render/NinePatch.h"
#include "model/Skill.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float HEIGHT = 84;
constexpr float MARGIN = 5;
constexpr float TEXT_X = 45;
constexpr float TITLE_Y = HEIGHT - 8;
constexpr float STATE_Y = HEIGHT - 34;
constexpr float PAPER_HEIGHT = 39;
constexpr float PAPER_MARGIN = 5;

Node* makeLevel(const Skill& skill) {
    if (skill.getNo() < 0) return makeLabel("-", 9);
    if (skill.getLv() < 1) return makeLabel(text("0053"), 9);
    return sideBySide(
        {makeLabel("LV", 9), makeLabel(std::to_string(skill.getLv()), 9, WHITE, SHADOW_SMALL, FONT_NUMBER)}, 3);
}

}  // namespace

NinePatch* makeInfoCard(const InfoCard& card, float width) {
    NinePatch* slab = NinePatch::create("list_bg3.png", {width, HEIGHT});
    addAt(slab, card.picture, {MARGIN, HEIGHT - 4}, ANCHOR_TOP_LEFT);

    Label* title = makeLabel(card.title, 9, card.titleColor, SHADOW_MEDIUM);
    fitWidth(title, width - TEXT_X - MARGIN);
    addAt(slab, title, {TEXT_X, TITLE_Y}, ANCHOR_TOP_LEFT);
    addAt(slab, card.state, {TEXT_X, STATE_Y}, ANCHOR_LEFT);
    addAt(slab, makeLabel(card.kind, 9, card.kindColor), {width - MARGIN, STATE_Y}, ANCHOR_RIGHT);

    const Size paper{width - 6, PAPER_HEIGHT};
    NinePatch* sheet = addAt(slab, NinePatch::create("list_bg3_2.png", paper), {width / 2, 3}, ANCHOR_BOTTOM);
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

NinePatch* makeSkillCard(const Skill& skill, float width) {
    const bool isBlank = skill.getNo() < 0;
    return makeInfoCard({.picture = skill.getSkillImage(isBlank, !isBlank, false),
                         .title = skill.getName(),
                         .titleColor = COLOR_GOLD,
                         .state = makeLevel(skill),
                         .kind = skill.getTypeString(),
                         .kindColor = WHITE,
                         .description = skill.getDesc()},
                        width);
}

}  // namespace game
