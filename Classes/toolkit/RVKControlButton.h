#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/control/Button.h"
#include "lib/Game.h"
#include "toolkit/Labels.h"

namespace game {

// The game's push button: it grows gently, and a press that begins right after its last click is no click, however
// long it is held.
class RVKControlButton : public Button {
public:
    static RVKControlButton* create(const std::string& picture = {}, Size size = {});

    bool init(const std::string& picture, Size size);

    // Whether clicks may follow each other quickly, as on keys that are typed on.
    void setTakesQuickClicks(bool quick) { _takesQuickClicks = quick; }
    // Lets the next press click however soon it comes, as after the button has got another job.
    void allowNextClick() { _lastClickTime = 0; }
    // Whether the button swings by an action of its own, which pressing it then leaves alone.
    void setStaysFlat(bool flat) { setZoomOnTouch(!flat); }
    // Clicks the button from the program, as the back key does.
    void click() { sendEvent(ControlEvent::TouchUpInside); }

    bool onTouchBegan(Touch* touch) override;
    void press() override;

protected:
    RVKControlButton() = default;
    bool acceptsClick() const override { return _takesQuickClicks || _lastClickTime == 0; }

private:
    int64_t _lastClickTime = 0;
    bool _takesQuickClicks = false;
};

struct ButtonOptions {
    std::string picture;
    Size size;
    std::string text;
    float fontSize = 9;
    Color3B textColor = WHITE;
    const char* font = FONT_REGULAR;
    Shadow shadow = SHADOW_MEDIUM;
    int tag = -1;
    Control::Handler onClick;
};

// A button as the screens use it: it sounds, then acts. A long text is drawn smaller.
RVKControlButton* makeButton(ButtonOptions options);
// A picture to press, without a sound of its own. It turns paler while it is held.
RVKControlButton* makePictureButton(SpriteFrame* picture, std::function<void()> onClick);
// Puts texts and pictures side by side in place of a button's title, drawn smaller where the button is narrow.
void addCaptionRow(RVKControlButton* button, const std::vector<Node*>& parts, float gap);

}  // namespace game
