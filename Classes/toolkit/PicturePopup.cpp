/*
 * Sizes a popup's box to its picture, but no narrower than the button: a picture of 50 by 60 gets
 * 79 by 81.
 */
#include "toolkit/PicturePopup.h"

#include <algorithm>

#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float NARROWEST = 79;  // as the button
constexpr float MARGIN = 21;

}  // namespace

void PicturePopup::build() {
    makeBox({.size = {std::max(_picture->getWidth(), NARROWEST), _picture->getHeight() + MARGIN}});
    addAt(getBox(), _picture.get(), centreOf(getBox()), ANCHOR_CENTER, 40);
    addOnlyButton({});
}

}  // namespace game
