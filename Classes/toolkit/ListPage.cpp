#include "toolkit/ListPage.h"

#include "engine/render/NinePatch.h"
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

ListView* ListPage::makeList(float boxHeight, ListOptions options) {
    if (_list) _list->getParent()->removeFromParent();
    const Rect place{BOX_MARGIN, BOX_BOTTOM, _frame->getWidth() - 2 * BOX_MARGIN, boxHeight};
    _list = addListBox(_frame, place, ListBox::Plain, std::move(options));
    return _list;
}

}  // namespace game
