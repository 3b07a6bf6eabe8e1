#pragma once

#include <array>
#include <functional>

#include "engine/scene/Node.h"

namespace engine {

enum class ControlEvent {
    TouchDown,
    DragInside,
    DragOutside,
    DragEnter,
    DragExit,
    TouchUpInside,
    TouchUpOutside,
    TouchCancel,
    ValueChanged,
};
inline constexpr int CONTROL_EVENT_COUNT = 9;

enum class ControlState { Normal, Highlighted, Disabled, Selected };
inline constexpr int CONTROL_STATE_COUNT = 4;

// What a player touches: placed by its centre, hears only touches that begin inside, and swallows them.
class Control : public Node {
public:
    using Handler = std::function<void(Control*)>;

    bool init() override;

    // Sets the one handler of an event; an empty one takes it away.
    void setHandler(ControlEvent event, Handler handler);
    // Runs an event's handler as if it had happened, whatever the control's state. The control outlives the call.
    void sendEvent(ControlEvent event);

    // A disabled control looks different and hears no touches. `setTouchEnabled` stops the touches alone.
    virtual void setEnabled(bool enabled);
    bool isEnabled() const { return _enabled; }
    virtual void setSelected(bool selected);
    bool isSelected() const { return _selected; }
    virtual void setHighlighted(bool highlighted);
    bool isHighlighted() const { return _highlighted; }
    ControlState getState() const;

    bool isTouchable(Vec2 stagePoint) const override;

protected:
    Control() = default;

private:
    std::array<Handler, CONTROL_EVENT_COUNT> _handlers;
    bool _enabled = true;
    bool _selected = false;
    bool _highlighted = false;
};

}  // namespace engine
