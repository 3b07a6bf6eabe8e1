#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/control/Control.h"
#include "engine/render/NinePatch.h"
#include "engine/text/Label.h"

namespace engine {

// A nine-patch with a title, each state with its own look; a state without one looks like the normal state.
class Button : public Control {
public:
    static Button* create(const std::string& picture = {}, Size size = {});

    bool init(const std::string& picture, Size size);

    void setPicture(ControlState state, const std::string& name);
    void setPicture(ControlState state, NinePatch* picture);
    NinePatch* getPicture(ControlState state) const;
    // Fixes the button's size; without one it follows picture and title.
    void setPreferredSize(Size size);

    // Writes the title. Without a font or a size it keeps its own.
    void setTitle(const std::string& text, const std::string& font = {}, float size = 0);
    void setTitle(ControlState state, const std::string& text);
    void setTitleColor(ControlState state, Color3B color);
    Label* getTitleLabel() const { return _title; }
    // Moves the title off the middle.
    void setTitleOffset(Vec2 offset);

    // Whether the button grows a little while it is held.
    void setZoomOnTouch(bool zoom) { _zoomOnTouch = zoom; }
    void setZoom(float scale, float seconds);

    void onClick(Handler handler) { setHandler(ControlEvent::TouchUpInside, std::move(handler)); }
    // Presses the button from the program, in any state, hidden or disabled too.
    virtual void press() { sendEvent(ControlEvent::TouchUpInside); }

    void setEnabled(bool enabled) override;
    void setSelected(bool selected) override;
    void setHighlighted(bool highlighted) override;
    // Opacity and colour pass to pictures and title.
    void setOpacity(int opacity) override;
    void setColor(Color3B color) override;

    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;
    void onExit() override;

protected:
    Button() = default;
    // Shows what belongs to the current state.
    void refresh();
    // Asked when a press ends on the button; a refused one counts as ended beside it.
    virtual bool acceptsClick() const { return true; }

private:
    static constexpr int ZOOM_ACTION = 0x5a4f4f4d;

    struct Look {
        RefPtr<NinePatch> picture;
        std::optional<std::string> title;
        std::optional<Color3B> titleColor;
    };

    const Look& look(ControlState state) const { return _looks[static_cast<size_t>(state)]; }
    Look& look(ControlState state) { return _looks[static_cast<size_t>(state)]; }
    void updateSize();
    void updateZoom();

    std::array<Look, CONTROL_STATE_COUNT> _looks;
    RefPtr<Label> _title;
    Size _preferredSize;
    Vec2 _titleOffset;
    float _zoomScale = 1.1f;
    float _zoomSeconds = 0.05f;
    float _restScaleX = 1;
    float _restScaleY = 1;
    bool _zoomOnTouch = true;
    bool _zoomed = false;
    bool _pushed = false;
};

}  // namespace engine
