/*
 * Sets up a page's frame and works out where its list goes. `makeFrame` has to run first, since
 * the list's place is measured from the frame.
 */
#include "toolkit/ListPage.h"

#include "toolkit/Layout.h"
#include "toolkit/Popup.h"

namespace game {
namespace {

constexpr float FRAME_MARGIN = 4;
constexpr float FRAME_HEIGHT = 265;
constexpr float BOX_MARGIN = 20;
constexpr float BOX_BOTTOM = 16;

}  // namespace

void ListPage::onEnter() {
    Screen::onEnter();
    setSwallowsTouches(false);
}

NinePatch* ListPage::makeFrame(const std::string& title, float width) {
    setContentSize({width, SIZE.height});
    _frame = addAt(this, NinePatch::create("popup1.png", {width - 2 * FRAME_MARGIN, FRAME_HEIGHT}), {FRAME_MARGIN, 0},
                   ANCHOR_BOTTOM_LEFT);
    addTitleStrip(_frame, title);
    return _frame;
}

Rect ListPage::getListPlace(float boxHeight) const {
    // At the default width the frame is 381 - 8 = 373 wide, leaving 333 for the box.
    return {BOX_MARGIN, BOX_BOTTOM, _frame->getWidth() - 2 * BOX_MARGIN, boxHeight};
}

}  // namespace game
