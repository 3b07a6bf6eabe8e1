#pragma once

#include <array>
#include <functional>
#include <type_traits>
#include <utility>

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
    // What an event leads to: a function that takes nothing or the control, as a `RefPtr`. A question to the player or
    // to the server may outlast the control's place on the stage, so whatever waits for the answer must keep it alive.
    class Handler {
    public:
        Handler() = default;
        template <class F>
        Handler(F function) {  // NOLINT: as a std::function is made
            static_assert(!std::is_invocable_v<F, PlainPointer>, "take the control as const RefPtr<Control>&");
            if constexpr (std::is_invocable_v<F, const RefPtr<Control>&>) {
                _function = std::move(function);
            } else if (std::function<void()> plain(std::move(function)); plain) {
                _function = [plain = std::move(plain)](const RefPtr<Control>&) { plain(); };
            }
        }

        explicit operator bool() const { return static_cast<bool>(_function); }
        void operator()(const RefPtr<Control>& control) const { _function(control); }

    private:
        struct PlainPointer {
            operator Control*() const;
        };

        std::function<void(const RefPtr<Control>&)> _function;
    };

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
