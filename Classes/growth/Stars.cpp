/*
 * Draws a rating as a row of empty stars, each with a full one on top that is cut to its share.
 */
#include "growth/Stars.h"

#include <algorithm>

#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"

namespace game {

Node* makeStars(float rating, float scale) {
    constexpr float GAP = 1;
    std::vector<Node*> stars;
    for (int star = 0; star < STAR_COUNT; ++star) {
        Sprite* empty = Sprite::create("star_bg.png");
        empty->setScale(scale);
        stars.push_back(empty);
        // A rating of 3.4 gives the shares 1, 1, 1, 0.4 and 0. Below 0 all stars stay empty, and
        // above 5 all are full.
        const float share = std::clamp(rating - static_cast<float>(star), 0.0f, 1.0f);
        if (share <= 0) continue;
        Sprite* full = Sprite::create("star2.png");
        const Size size = full->getContentSize();
        full->setFrame(full->getFrame()->getPart({0, 0, size.width * share, size.height}));
        // Placed by its left edge, worked out from the uncut width, so that a part of a star
        // covers the left of the empty one.
        addAt(empty, full, {(empty->getWidth() - size.width) / 2, empty->getHeight() / 2}, ANCHOR_LEFT);
    }
    return sideBySide(stars, GAP);
}

}  // namespace game
