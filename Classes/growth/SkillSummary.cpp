/*
 * Builds a box with a row for each active skill: its icon as a button, and beside it the name
 * above the description. The rows share a single glow; a tap on an icon moves the glow there and
 * shows it, and changes nothing else.
 */
#include "growth/SkillSummary.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "model/Character.h"
#include "model/Item.h"
#include "model/Skill.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/SkillIcon.h"

namespace game {

Node* makeSkillSummary(const Character& character) {
    constexpr Size BOX{170, 215};
    constexpr float MARGIN = 8;
    constexpr float HEADING = 20;
    constexpr float ROW_HEIGHT = 48;
    constexpr float TEXT_X = MARGIN + 42;

    Node* box = NinePatch::create("info_bg.png", BOX);
    addAt(box, makeLabel(text("0051"), 8, COLOR_GOLD, SHADOW_MEDIUM), {BOX.width / 2, BOX.height - HEADING / 2});
    const Size icon = ITEM_ICON_SIZE;
    // Lies around the skill that was touched last.
    Node* glow = addAt(box, NinePatch::create("item_glow.png", {icon.width + 10, icon.height + 10}), {});
    // Hidden until the first tap, because it has no useful place before that.
    glow->setVisible(false);
    // The middle of the first row, 215 - 20 - 24 = 171. The next ones are at 123, 75 and 27, so
    // four rows fit and a fifth would fall below the box.
    float y = BOX.height - HEADING - ROW_HEIGHT / 2;
    for (const auto& skill : character.getActiveSkillList()) {
        Node* picture = makeSkillIcon(*skill, false, false, true);
        const Vec2 place{MARGIN + picture->getWidth() / 2, y};
        // glow and place are copied, as the function runs long after this call. The glow is a
        // child of the same box as the buttons.
        RVKControlButton* button = makeButton({.size = picture->getContentSize(), .onClick = [glow, place] {
                                                   glow->setPosition(place);
                                                   glow->setVisible(true);
                                               }});
        addAt(button, picture, centreOf(button));
        addAt(box, button, place);
        // A skill below level 1 is listed too, with its name in silver.
        Label* name = makeLabel(skill->getName(), 8.5f, skill->getLevel() > 0 ? WHITE : COLOR_SILVER, SHADOW_MEDIUM);
        fitWidth(name, BOX.width - TEXT_X - MARGIN);
        Label* desc = makeParagraph(skill->getDesc(), 6.5f, COLOR_SILVER, BOX.width - TEXT_X - MARGIN);
        addAt(box, oneBelowAnother({name, desc}, 1), {TEXT_X, y}, ANCHOR_LEFT);
        y -= ROW_HEIGHT;
    }
    return box;
}

}  // namespace game
