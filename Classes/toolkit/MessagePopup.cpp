/*
 * Builds a popup around a framed box and sees to it that callbacks run only after the popup has
 * gone. `makeBox` comes first: it makes the panel and the box, from whose upper edge the other
 * helpers measure downwards. A click on a button goes to `close`, which takes the popup away and
 * then calls the button's function, followed by the one given to `init`. Both are dropped if the
 * asker has left the stage.
 */
#include "toolkit/MessagePopup.h"

#include <algorithm>
#include <utility>

#include "core/Texts.h"
#include "engine/action/Action.h"
#include "model/Item.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float BOX_MARGIN = 14;   // from the panel's sides
constexpr float TEXT_MARGIN = 10;  // from the box's sides
constexpr float BOX_TOP_GAP = 13;
constexpr Size BUTTON{79, 28};
constexpr float BUTTON_BOTTOM = 12;
constexpr float BUTTON_ROW = 31;

const Shadow MESSAGE_SHADOW{SHADOW_SIZE_SMALL, SHADOW_OPACITY_SMALL, 2};

}  // namespace

bool MessagePopup::init(Node* asker, std::function<void()> onClose) {
    _asker = asker;
    _onClose = std::move(onClose);
    return Popup::init();
}

void MessagePopup::onExit() {
    // The asker may well be this popup's parent.
    _asker = nullptr;
    _onClose = nullptr;
    // A popup that was taken off the stage by something other than `close` stays silent if `close`
    // is called later.
    _isHeard = false;
    Popup::onExit();
}

// Everything needed later is copied first: the removal can run `onExit`, which clears these
// members, and may destroy the popup. After it no member may be touched. The exchange also keeps a
// second call from running `_onClose` again.
void MessagePopup::close(std::function<void()> first) {
    const RefPtr<Node> asker = _asker;
    const auto onClose = std::exchange(_onClose, nullptr);
    const bool isHeard = _isHeard;
    removeFromParent();
    // The asker is checked anew before each function, since the first may itself take the asker
    // off the stage. Without an asker there is nothing to check.
    for (const auto& function : {first, onClose})
        if (function && isHeard && (!asker || asker->isRunning())) function();
}

// --- Panel and box ---

void MessagePopup::makeBox(const BoxOptions& options) {
    Size size = options.size;
    if (!options.message.empty()) {
        _message = Label::create({.text = options.message,
                                  .size = options.fontSize,
                                  .box = {size.width - 2 * TEXT_MARGIN, 0},
                                  .shadow = MESSAGE_SHADOW});
        // The given height is a minimum: a message 50 high with 10 above and below needs 70, so a
        // box of 40 grows to 70.
        size.height = std::max(size.height, options.above + _message->getHeight() + options.below);
    }
    const float row = options.hasButtons ? BUTTON_ROW : 0;
    // The box of 70 then makes a panel of 70 + 28 + 31 = 129 with buttons and no head.
    makePanel({.size = {size.width + 2 * BOX_MARGIN, size.height + 2 * BOX_MARGIN + row + options.head},
               .picture = options.picture,
               .dims = options.dims,
               .closeButton = false,
               .growFrom = 0.85f});
    getPanel()->setOpacity(196);
    getPanel()->runAction(action::fadeIn(0.5f));

    const Vec2 top{getCentreX(), getPanel()->getHeight() - BOX_TOP_GAP - options.head};
    _box = addAt(getPanel(), NinePatch::create("popup_box.png", size), top, ANCHOR_TOP, 10);
    addAt(getPanel(), NinePatch::create("popup_box_frame.png", size), top, ANCHOR_TOP, 20);
    // The middle of the room between the two margins. With 30 above, 10 below and a message of 50
    // the box is 90 high and the centre lies at 55, so the text runs from 30 to 80.
    if (_message) addBelowTop(_message, (options.above + size.height - options.below) / 2, 30);
    takeBackKey(this);
}

float MessagePopup::getBoxTop() const {
    // The box is anchored at its top, so its position is already the upper edge.
    return _box->getPositionY();
}

void MessagePopup::addToPanel(Node* node, float distance, int zOrder) {
    addAt(getPanel(), node, {getCentreX(), getBoxTop() - distance}, ANCHOR_CENTER, zOrder);
}

Sprite* MessagePopup::addTurningGlow(const std::string& picture, float scale, float distance, float turn) {
    // One step below the default order of 40, so that what is added there covers the glow.
    Sprite* glow = addBelowTop(Sprite::create(picture), distance, 39);
    glow->setOpacity(125);
    glow->setScale(scale);
    glow->runAction(action::repeatForever(action::rotateBy(20, turn)));
    return glow;
}

Label* MessagePopup::addItemName(const Item* item, float distance) {
    Label* name = makeLabel(item->getName(), 10, item->getGradeColor(), SHADOW_MEDIUM);
    fitWidth(name, _box->getWidth() - 2 * TEXT_MARGIN);
    return addBelowTop(name, distance);
}

// --- Buttons ---

RVKControlButton* MessagePopup::addButton(int tag, const std::string& label, const std::string& picture,
                                          std::function<void()> onClick) {
    RVKControlButton* button = makeButton({.picture = picture,
                                           .size = BUTTON,
                                           .text = label,
                                           .tag = tag,
                                           .onClick = [this, onClick = std::move(onClick)] { close(onClick); }});
    return addAt(getPanel(), button, {getCentreX(), BUTTON_BOTTOM + BUTTON.height / 2}, ANCHOR_CENTER, 40);
}

RVKControlButton* MessagePopup::addOnlyButton(const std::string& label) {
    const std::string caption = label.empty() ? text(TEXT_OK) : label;
    RVKControlButton* button = addButton(BUTTON_1, caption, "button3.png");
    // Decided by the caption's words. For the receiving caption the key stays with the popup, as
    // `makeBox` left it, and `onBackKey` does nothing.
    if (caption != text(TEXT_RECEIVE)) takeBackKey(button);
    return button;
}

}  // namespace game
