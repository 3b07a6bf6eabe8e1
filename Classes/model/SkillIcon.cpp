/*
 * Assembles the icon nodes for skills and attributes. The background tile is the root that callers
 * receive; picture and frame are centred on it, and the level box hangs on the frame. Skills come
 * with a plain or a nine-patch background and share makeIcon() for the rest.
 */
#include "constants/Colours.h"
#include "constants/Fonts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "engine/text/Label.h"
#include "model/Attribute.h"
#include "model/Skill.h"
#include "toolkit/GreyscaleSprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

// Skills and talents look alike: a picture, grey while it is not learned, in a frame.
namespace game {
namespace {

constexpr const char* PLACE_PICTURE = "skill_bg.png";
constexpr Size ICON_SIZE{36, 36};

void addLevelBox(Node* frame, int level) {
    auto* box = Sprite::create(level > 0 ? "box_level3.png" : "box_level2.png");
    addAt(box, makeLabel(std::to_string(level), 8, level > 0 ? COLOR_GOLD : COLOR_GREY, SHADOW_LARGE, FONT_NUMBER),
          centreOf(box));
    // Placed from the frame's right edge, so it follows the frame's width: a frame 40 wide puts it
    // at x 33.
    addAt(frame, box, {frame->getWidth() - 7, 4});
}

void addPicture(Node* icon, const std::string& name, bool learned) {
    addAt(icon, learned ? Sprite::create(name) : createGreyscaleSprite(name), centreOf(icon));
}

Node* addFrame(Node* icon, bool learned) {
    return addAt(icon, Sprite::create(learned ? "skill_frame.png" : "skill_frame_2.png"), centreOf(icon));
}

}  // namespace

Node* Skill::getSkillImage(bool frameOnly, bool asLearned, bool showLevel) const {
    return makeIcon(Sprite::create(PLACE_PICTURE), frameOnly, asLearned, showLevel);
}

// Same icon, but the background is stretched to 36 by 36 whatever the picture's own size.
Node* Skill::getSkillImageScale9Sprite(bool frameOnly, bool asLearned, bool showLevel) const {
    return makeIcon(NinePatch::create(PLACE_PICTURE, ICON_SIZE), frameOnly, asLearned, showLevel);
}

Node* Skill::makeIcon(Node* icon, bool frameOnly, bool asLearned, bool showLevel) const {
    // Lets a caller show a skill in colour before it is learned. The level box still shows the
    // real level, so it then reads 0 in grey.
    const bool learned = asLearned || _lv > 0;
    icon->setColor(BLACK);
    if (!frameOnly) addPicture(icon, getImageFileName(), learned);
    Node* frame = addFrame(icon, learned);
    if (showLevel) addLevelBox(frame, _lv);
    return icon;
}

Sprite* Attribute::getAttributeImage(bool frameOnly, bool learned) const {
    auto* icon = Sprite::create(PLACE_PICTURE);
    icon->setColor(BLACK);
    if (!frameOnly) addPicture(icon, getImageFileName(), learned);
    // Without its picture an attribute gets the unlearned frame even when it is learned, whereas a
    // skill keeps the learned one.
    addFrame(icon, learned && !frameOnly);
    return icon;
}

}  // namespace game
