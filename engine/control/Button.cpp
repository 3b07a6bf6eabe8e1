/*
 * A push button that shows a picture and a title for its current state and reports touches as
 * control events. Each state has a look with optional parts, and whatever is missing is taken from
 * the normal state. Setters store their value and call refresh(), which brings the child nodes,
 * the size and the positions in line with the state. A touch sets the highlight, which drives both
 * the look and the zoom, and ends in a press, a release outside or a cancel.
 */
#include "engine/control/Button.h"

#include <algorithm>

#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"

namespace engine {
namespace {

constexpr float DEFAULT_TITLE_SIZE = 12;
// Between the title and the edges of a button that has no size of its own.
constexpr Size TITLE_MARGIN{12, 8};

// Scales one colour channel by another, with 255 as the neutral factor: 128 and 128 give 64.
uint8_t multiply(uint8_t a, uint8_t b) {
    return static_cast<uint8_t>(a * b / 255);
}

}  // namespace

Button* Button::create(const std::string& picture, Size size) {
    return make<Button>(picture, size);
}

bool Button::init(const std::string& picture, Size size) {
    if (!Control::init()) return false;
    _preferredSize = size;
    if (!picture.empty()) setPicture(ControlState::Normal, picture);
    refresh();
    return true;
}

// --- Looks ---

void Button::setPicture(ControlState state, const std::string& name) {
    setPicture(state, name.empty() ? nullptr : NinePatch::create(name));
}

void Button::setPicture(ControlState state, NinePatch* picture) {
    // Holds on to the old picture until it has been compared and removed, though its look no
    // longer does.
    const RefPtr<NinePatch> old = look(state).picture;
    look(state).picture = picture;
    // Several states may share one picture.
    const bool isUsed = std::any_of(_looks.begin(), _looks.end(), [&](const Look& l) { return l.picture == old; });
    if (old && !isUsed) removeChild(old);
    // A picture already used by another state is a child by now and must not be added twice. It
    // goes below the title, which has order 1.
    if (picture && picture->getParent() != this) {
        addChild(picture, -1);
        picture->setOpacity(getOpacity());
        picture->setColor(getColor());
    }
    refresh();
}

// Null if neither this state nor the normal one has a picture.
NinePatch* Button::getPicture(ControlState state) const {
    const auto& own = look(state).picture;
    return own ? own : look(ControlState::Normal).picture;
}

void Button::setPreferredSize(Size size) {
    _preferredSize = size;
    refresh();
}

void Button::setTitle(const std::string& text, const std::string& font, float size) {
    if (!_title) {
        _title = Label::create({.text = text, .font = font, .size = size > 0 ? size : DEFAULT_TITLE_SIZE});
        _title->setOpacity(getOpacity());
        addChild(_title, 1);
    } else {
        // An empty font or a size of 0 leaves the present setting of the title alone.
        if (!font.empty()) _title->setFont(font);
        if (size > 0) _title->setFontSize(size);
    }
    setTitle(ControlState::Normal, text);
}

void Button::setTitle(ControlState state, const std::string& text) {
    look(state).title = text;
    if (_title) {
        refresh();
    } else {
        // Without a label yet, this creates one with the normal title. That call comes back here
        // with the label in place and so ends in refresh().
        setTitle(look(ControlState::Normal).title.value_or(std::string()));
    }
}

void Button::setTitleColor(ControlState state, Color3B color) {
    look(state).titleColor = color;
    refresh();
}

void Button::setTitleOffset(Vec2 offset) {
    _titleOffset = offset;
    refresh();
}

// The order counts: the text decides the size of the title, that may decide the size of the
// button, and the positions follow from it.
void Button::refresh() {
    const Look& normal = look(ControlState::Normal);
    const Look& current = look(getState());
    if (_title) {
        _title->setText((current.title ? current.title : normal.title).value_or(std::string()));
        const Color3B color = (current.titleColor ? current.titleColor : normal.titleColor).value_or(WHITE);
        // The title's own colour is tinted by the button's, so it has to be mixed anew whenever
        // either changes.
        _title->setColor(
            {multiply(color.r, getColor().r), multiply(color.g, getColor().g), multiply(color.b, getColor().b)});
    }
    updateSize();
    const Vec2 middle{getWidth() / 2, getHeight() / 2};
    const NinePatch* shown = getPicture(getState());
    for (const Look& look : _looks) {
        if (!look.picture) continue;
        // Compares pictures and not states, so one that is shared by several states stays visible
        // for each of them.
        look.picture->setVisible(look.picture == shown);
        look.picture->setContentSize(getContentSize());
        look.picture->setPosition(middle);
    }
    if (_title) _title->setPosition(middle + _titleOffset);
}

void Button::updateSize() {
    Size size = _preferredSize;
    // Only a size of 0 by 0 means automatic. The normal picture is measured whatever the state, so
    // that a change of picture does not resize the button. A 40 by 20 picture with a 50 by 14
    // title gives 62 by 22.
    if (size == Size()) {
        if (const NinePatch* picture = getPicture(ControlState::Normal)) size = picture->getOriginalSize();
        if (_title) {
            size.width = std::max(size.width, _title->getWidth() + TITLE_MARGIN.width);
            size.height = std::max(size.height, _title->getHeight() + TITLE_MARGIN.height);
        }
    }
    setContentSize(size);
}

void Button::setEnabled(bool enabled) {
    Control::setEnabled(enabled);
    // A disabled button must not stay pressed in; this also starts the way back from the zoom.
    if (!enabled && isHighlighted()) setHighlighted(false);
    refresh();
}

void Button::setSelected(bool selected) {
    Control::setSelected(selected);
    refresh();
}

void Button::setOpacity(int opacity) {
    Control::setOpacity(opacity);
    for (const Look& look : _looks) {
        if (look.picture) look.picture->setOpacity(opacity);
    }
    if (_title) _title->setOpacity(opacity);
}

void Button::setColor(Color3B color) {
    Control::setColor(color);
    for (const Look& look : _looks) {
        if (look.picture) look.picture->setColor(color);
    }
    // Pictures take the colour as it is, whereas the title needs the mixing done in refresh().
    refresh();
}

// --- Pressing ---

void Button::setZoom(float scale, float seconds) {
    // Takes effect at the next change of the highlight; a zoom already running keeps its target.
    _zoomScale = scale;
    _zoomSeconds = seconds;
}

void Button::setHighlighted(bool highlighted) {
    Control::setHighlighted(highlighted);
    refresh();
    updateZoom();
}

void Button::updateZoom() {
    const bool zooms = _zoomOnTouch && isHighlighted() && isEnabled() && !isSelected();
    if (zooms == _zoomed) return;
    // The resting scale is read only while no zoom runs. With a zoom scale of 1.1, a second press
    // during the way back might find 1.05 and take that for the resting size, so the button would
    // grow with each quick press.
    if (zooms && !findAction(ZOOM_ACTION)) {
        _restScaleX = getScaleX();
        _restScaleY = getScaleY();
    }
    _zoomed = zooms;
    const float factor = zooms ? _zoomScale : 1;
    stopActionByTag(ZOOM_ACTION);
    runAction(action::scaleTo(_zoomSeconds, _restScaleX * factor, _restScaleY * factor), ZOOM_ACTION);
}

// Returning false leaves the touch unclaimed. The state is set before the event goes out, so a
// handler already sees the button highlighted.
bool Button::onTouchBegan(Touch* touch) {
    if (!isTouchable(touch->getLocation())) return false;
    _pushed = true;
    setHighlighted(true);
    sendEvent(ControlEvent::TouchDown);
    return true;
}

void Button::onTouchMoved(Touch* touch) {
    if (!_pushed || !isEnabled()) return;
    // The highlight doubles as the memory of whether the touch was inside at the last move.
    // Together with the new position it picks one of four events: staying in, coming in, leaving
    // or staying out.
    const bool wasInside = isHighlighted();
    const bool isInside = containsStagePoint(touch->getLocation());
    if (isInside != wasInside) setHighlighted(isInside);
    if (isInside) {
        sendEvent(wasInside ? ControlEvent::DragInside : ControlEvent::DragEnter);
    } else {
        sendEvent(wasInside ? ControlEvent::DragExit : ControlEvent::DragOutside);
    }
}

void Button::onTouchEnded(Touch* touch) {
    // A button disabled during the touch reports a cancel instead of a click.
    if (!isEnabled()) {
        onTouchCancelled(touch);
        return;
    }
    const bool isInside = containsStagePoint(touch->getLocation()) && acceptsClick();
    // The pressed state is cleared before press(), so that handlers find the button released.
    _pushed = false;
    setHighlighted(false);
    if (isInside) {
        press();
    } else {
        sendEvent(ControlEvent::TouchUpOutside);
    }
}

void Button::onTouchCancelled(Touch*) {
    _pushed = false;
    setHighlighted(false);
    sendEvent(ControlEvent::TouchCancel);
}

// Leaving the stage in the middle of a touch releases the button without sending an event.
// Dropping the highlight may start the zoom back, which the next step cuts short by setting the
// resting scale at once.
void Button::onExit() {
    if (_pushed) {
        _pushed = false;
        setHighlighted(false);
    }
    // The way back to the resting size may end with the node's actions.
    if (findAction(ZOOM_ACTION)) {
        stopActionByTag(ZOOM_ACTION);
        setScale(_restScaleX, _restScaleY);
    }
    Control::onExit();
}

}  // namespace engine
