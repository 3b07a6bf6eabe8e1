/*
 * Keeps the enabled, selected and highlighted flags of a control, derives one state from them and
 * runs the handler stored for an event. The setters only store their flag here; a subclass that
 * changes its look with the state overrides them.
 */
#include "engine/control/Control.h"

#include <utility>

namespace engine {

bool Control::init() {
    setAnchorPoint({0.5f, 0.5f});
    setTouchEnabled(true);
    setSwallowsTouches(true);
    return Node::init();
}

void Control::setHandler(ControlEvent event, Handler handler) {
    _handlers[static_cast<size_t>(event)] = std::move(handler);
}

void Control::sendEvent(ControlEvent event) {
    const RefPtr<Control> kept = this;
    // A copy, as the call may put another handler in its place.
    if (const Handler handler = _handlers[static_cast<size_t>(event)]) handler(kept);
}

void Control::setEnabled(bool enabled) {
    _enabled = enabled;
}

void Control::setSelected(bool selected) {
    _selected = selected;
}

void Control::setHighlighted(bool highlighted) {
    _highlighted = highlighted;
}

// Disabled outranks highlighted, and highlighted outranks selected: a selected control that is
// held reports Highlighted.
ControlState Control::getState() const {
    if (!_enabled) return ControlState::Disabled;
    if (_highlighted) return ControlState::Highlighted;
    return _selected ? ControlState::Selected : ControlState::Normal;
}

bool Control::isTouchable(Vec2 stagePoint) const {
    return _enabled && isVisible() && containsStagePoint(stagePoint);
}

}  // namespace engine
