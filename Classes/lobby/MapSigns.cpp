/*
 * Makes the small signs for maps and dungeon pictures, some of which move without end from the
 * moment they are made, and fades or hides whole trees of nodes. A caller that wants a tree to
 * fade in calls hideWithChildren first and fadeWithChildren after it.
 */
#include "lobby/MapSigns.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "model/Dungeon.h"
#include "toolkit/DungeonPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Shade.h"

namespace game {
namespace {

constexpr int FADE_ACTION = 5601;
constexpr float LOCK_SCALE = 0.35f;
constexpr Color3B VEILED{110, 100, 120};
// Keeps words readable on bright land.
const Shadow HALO{{0.5f, -0.5f}, 255, 1.5f};

}  // namespace

Node* makeRockingWords(const std::string& words) {
    Label* label = makeLabel(words, 8, COLOR_GOLD, HALO, FONT_BOLD);
    label->setRotation(-10);
    // Starts from the -10 set above and ends there, so the loop has no jump; one swing takes two
    // seconds.
    label->runAction(action::repeatForever(action::sequence({action::rotateTo(1, -20), action::rotateTo(1, -10)})));
    return label;
}

Node* makeChoiceHint() {
    Label* hint = makeLabel(text("0044"), 10, WHITE, SHADOW_LARGE, FONT_BOLD);
    addShade(hint);
    hint->runAction(action::repeatForever(action::sequence({action::fadeTo(0.7f, 100), action::fadeTo(0.7f, 255)})));
    return hint;
}

Node* makeMapLock() {
    Sprite* lock = Sprite::create("lock_one.png");
    lock->setScale(LOCK_SCALE);
    lock->setColor(COLOR_RED);
    return lock;
}

Node* makeSecretMark(float scale) {
    Sprite* mark = Sprite::create("gamble_qmark.png");
    mark->setScale(scale);
    // One round takes four turns of 0.4 seconds and a rest of 0.5, which makes 2.1 seconds.
    const auto turn = [](float degrees) { return action::rotateTo(0.4f, degrees); };
    mark->runAction(
        action::repeatForever(action::sequence({turn(-8), turn(0), turn(8), turn(0), action::delay(0.5f)})));
    return mark;
}

Sprite* makeSecretPicture() {
    // As no dungeon stands for the altar, its picture comes from an empty one.
    Sprite* picture = makeHonorThumb();
    picture->setColor(VEILED);
    return picture;
}

void fadeWithChildren(Node* node, float delay, float seconds, int opacity) {
    // Two fades on one node would both set its opacity, so the earlier one goes first. The tag
    // spares its other actions, such as the rocking of words.
    node->stopActionByTag(FADE_ACTION);
    node->runAction(action::sequence({action::delay(delay), action::fadeTo(seconds, opacity)}), FADE_ACTION);
    for (const auto& child : node->getChildren()) fadeWithChildren(child, delay, seconds, opacity);
}

void hideWithChildren(Node* node) {
    node->setOpacity(0);
    for (const auto& child : node->getChildren()) hideWithChildren(child);
}

}  // namespace game
