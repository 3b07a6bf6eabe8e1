/*
 * Puts together skill and talent icons from layers: a ground, an optional picture, a frame and,
 * for skills, an optional level box. Whether something counts as learned picks between the
 * coloured and the grey picture and between two frames. Both kinds of skill icon share fillIcon()
 * and differ only in the node used as ground.
 */
#include "toolkit/SkillIcon.h"

#include "constants/Colours.h"
#include "constants/Fonts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "engine/text/Label.h"
#include "model/Skill.h"
#include "model/Talent.h"
#include "toolkit/GreyscaleSprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr const char* PLACE_PICTURE = "skill_bg.png";
constexpr Size ICON_SIZE{36, 36};

void addLevelBox(Node* frame, int level) {
    auto* box = Sprite::create(level > 0 ? "box_level3.png" : "box_level2.png");
    addAt(box, makeLabel(std::to_string(level), 8, level > 0 ? COLOR_GOLD : COLOR_GREY, SHADOW_LARGE, FONT_NUMBER),
          centreOf(box));
    // The place is counted from the frame's lower right corner, as the box is the frame's child.
    addAt(frame, box, {frame->getWidth() - 7, 4});
}

void addPicture(Node* icon, const std::string& name, bool learned) {
    addAt(icon, learned ? Sprite::create(name) : makeGreyscaleSprite(name), centreOf(icon));
}

Node* addFrame(Node* icon, bool learned) {
    return addAt(icon, Sprite::create(learned ? "skill_frame.png" : "skill_frame_2.png"), centreOf(icon));
}

Node* fillIcon(Node* icon, const Skill& skill, bool frameOnly, bool asLearned, bool showLevel) {
    // The flag affects only picture and frame. A skill of level 0 shown as learned has both in
    // their learned look, but its level box still reads a grey 0.
    const bool learned = asLearned || skill.getLevel() > 0;
    icon->setColor(BLACK);
    if (!frameOnly) addPicture(icon, skill.getImageFileName(), learned);
    Node* frame = addFrame(icon, learned);
    if (showLevel) addLevelBox(frame, skill.getLevel());
    return icon;
}

}  // namespace

Node* makeSkillIcon(const Skill& skill, bool frameOnly, bool asLearned, bool showLevel) {
    return fillIcon(Sprite::create(PLACE_PICTURE), skill, frameOnly, asLearned, showLevel);
}

Node* makeStretchableSkillIcon(const Skill& skill, bool frameOnly, bool asLearned, bool showLevel) {
    // The nine-patch gets its size here, before fillIcon() centres the layers on it.
    return fillIcon(NinePatch::create(PLACE_PICTURE, ICON_SIZE), skill, frameOnly, asLearned, showLevel);
}

Sprite* makeTalentIcon(const Talent& talent, bool frameOnly, bool learned) {
    auto* icon = Sprite::create(PLACE_PICTURE);
    icon->setColor(BLACK);
    if (!frameOnly) addPicture(icon, talent.getImageFileName(), learned);
    // An empty talent frame is always the unlearned one, even if `learned` is set. A skill's frame
    // follows its learned state with or without a picture.
    addFrame(icon, learned && !frameOnly);
    return icon;
}

}  // namespace game
