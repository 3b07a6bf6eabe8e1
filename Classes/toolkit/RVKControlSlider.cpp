/*
 * Shows a slider for percentages with a frame, a label at either end and a bubble that rides on
 * the thumb. init sets the range and value before addDecoration, which reads them for its labels.
 * After that, layout keeps the bubble's text in step with the value.
 */
#include "toolkit/RVKControlSlider.h"

#include "constants/Colours.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lib/TextFormat.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float FONT_SIZE = 7;
constexpr Size FRAME_MARGIN{6, 5};
constexpr float LIMIT_GAP = 12;  // leaves room for the thumb at either end

std::string percentage(float value) {
    // One decimal, and the doubled sign prints a single one: 12.34 gives "12.3%".
    return formatText("%.1f%%", value);
}

}  // namespace

RVKControlSlider* RVKControlSlider::create(PercentageOptions options) {
    return make<RVKControlSlider>(std::move(options));
}

bool RVKControlSlider::init(PercentageOptions options) {
    if (!Slider::init(Sprite::create("slider_bg.png"), Sprite::create("slider_bar.png"),
                      Sprite::create("slider_button.png")))
        return false;
    setRange(options.minimum, options.maximum);
    setValue(options.value);
    addDecoration();
    // Connected last, so that setting the starting value doesn't reach onChange. The handler
    // belongs to the slider and holds it by plain pointer; a counted reference would keep the
    // slider alive for good.
    if (options.onChange)
        setHandler(ControlEvent::ValueChanged,
                   [this, onChange = std::move(options.onChange)] { onChange(getValue()); });
    return true;
}

void RVKControlSlider::addDecoration() {
    const Vec2 middle = centreOf(this);
    const Size bar = getBackground()->getContentSize();
    NinePatch* frame =
        NinePatch::create("slider_frame.png", {bar.width + FRAME_MARGIN.width, bar.height + FRAME_MARGIN.height});
    addAt(this, frame, middle, ANCHOR_CENTER, 1);
    // Lifts the thumb above the frame, which has order 1.
    getThumb()->setZOrder(2);

    // A child of the thumb, so it moves along without further code.
    Sprite* bubble = addAt(getThumb(), Sprite::create("slider_box.png"),
                           {getThumb()->getWidth() / 2, getThumb()->getHeight() - 1}, ANCHOR_BOTTOM);
    _valueLabel = makeLabel(percentage(getValue()), FONT_SIZE, COLOR_DARK_GREY, {}, FONT_NUMBER);
    addAt(bubble, _valueLabel, {bubble->getWidth() / 2, bubble->getHeight() / 2 + 1});

    const auto makeLimit = [](float value) {
        return makeLabel(percentage(value), FONT_SIZE, COLOR_SILVER, {}, FONT_NUMBER);
    };
    // The limits are written once. A later change of the range would not show in these two labels.
    addAt(this, makeLimit(getMinimum()), {-LIMIT_GAP, middle.y}, ANCHOR_RIGHT);
    addAt(this, makeLimit(getMaximum()), {getWidth() + LIMIT_GAP, middle.y}, ANCHOR_LEFT);
}

void RVKControlSlider::layout() {
    Slider::layout();
    // The label is null until addDecoration has made it, and a layout may come before that.
    if (_valueLabel) _valueLabel->setText(percentage(getValue()));
}

void RVKControlSlider::setEnabled(bool enabled) {
    Slider::setEnabled(enabled);
    getThumb()->setColor(enabled ? WHITE : COLOR_GREY);
}

}  // namespace game
