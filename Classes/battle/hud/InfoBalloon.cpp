/*
 * Builds the balloon that describes an item or a skill: a title on the left, its kind on the
 * right, and a paragraph below. Both makeInfoBalloon functions only choose the texts and the
 * title's colour, and makeBalloon does the layout. The balloon is returned without a parent, for
 * the caller to add.
 */
#include "battle/hud/InfoBalloon.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "model/Item.h"
#include "model/Skill.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float WIDTH = 150;
constexpr float MARGIN = 4;
constexpr float GAP = 3;

Node* makeBalloon(const std::string& title, Color3B color, const std::string& kind, const std::string& description) {
    Label* titleLabel = makeLabel(title, 7.5f, color);
    Label* kindLabel = makeLabel(kind, 7.5f);
    // The kind keeps its width and the title gives way. Margins lie left, right and between them:
    // a kind 30 wide leaves the title 108.
    fitWidth(titleLabel, WIDTH - kindLabel->getWidth() - 3 * MARGIN);
    Label* text = makeParagraph(description, 7, WHITE, WIDTH - 2 * MARGIN);
    // The height follows the wrapped text, so the paragraph must be made first. A title of 9 and a
    // text of 24 give 44, with the title's line at 35.5.
    const float height = titleLabel->getHeight() + GAP + text->getHeight() + 2 * MARGIN;
    NinePatch* balloon = NinePatch::create("item_cover.png", {WIDTH, height});
    balloon->setColor(BLACK);
    balloon->setOpacity(170);
    balloon->setAnchorPoint(ANCHOR_BOTTOM);
    const float line = height - MARGIN - titleLabel->getHeight() / 2;
    addAt(balloon, titleLabel, {MARGIN, line}, ANCHOR_LEFT);
    addAt(balloon, kindLabel, {WIDTH - MARGIN, line}, ANCHOR_RIGHT);
    addAt(balloon, text, {MARGIN, MARGIN}, ANCHOR_BOTTOM_LEFT);
    return balloon;
}

}  // namespace

Node* makeInfoBalloon(const Item& item) {
    return makeBalloon(item.getName(), item.getGradeColor(), item.getPartName(), item.getDesc()["desc"].asText());
}

Node* makeInfoBalloon(const Skill& skill) {
    return makeBalloon(text("0665", skill.getName(), skill.getLevel()), COLOR_GOLD, text("0666", skill.getManaCost()),
                       skill.getDesc());
}

}  // namespace game
