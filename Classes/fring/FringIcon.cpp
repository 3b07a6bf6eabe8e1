/*
 * Stacks a fring's icon from a black base, the background of its grade and its picture, which can
 * bob.
 */
#include "fring/FringIcon.h"

#include <algorithm>

#include "core/DownloadedPicture.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "model/Fring.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"

namespace game {

Node* makeFringIcon(const Fring& fring, bool bobs) {
    constexpr float BOB = 0.5f;
    Sprite* icon = Sprite::create("item_empty2.png");
    icon->setColor(BLACK);
    // Keeps the file name within the existing grades: grade 0 takes background 1.
    const int grade = std::clamp(fring.getGrade(), 1, Fring::MAX_GRADE);
    addAt(icon, Sprite::create("item_bg" + std::to_string(grade) + "_2.png"), centreOf(icon), ANCHOR_CENTER, 2);
    Sprite* picture = createSpriteOrEmpty("fring/" + fring.getImageFileName(), ITEM_ICON_SIZE);
    addAt(icon, picture, centreOf(icon), ANCHOR_CENTER, 5);
    // The two moves cancel out, so the picture does not drift however long it bobs.
    if (bobs)
        picture->runAction(
            action::repeatForever(action::sequence({action::moveBy(0.4f, {0, BOB}), action::moveBy(0.4f, {0, -BOB})})));
    return icon;
}

}  // namespace game
