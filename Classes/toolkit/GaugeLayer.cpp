/*
 * Draws a bar from a background, a stretched fill, a number and a title. The options hold the
 * current state: the setters change them and then redraw what depends on them. `refresh` is the
 * common path for the value, the type and the size, and it lays out the number and the title again
 * too.
 */
#include "toolkit/GaugeLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "engine/render/NinePatch.h"
#include "engine/text/BitmapLabel.h"
#include "toolkit/Labels.h"

namespace game {
namespace {

// Indexed by `GaugeColor`, so the order has to match that enum.
constexpr const char* BAR_PICTURES[] = {"bar.png", "bar2.png", "bar3.png", "bar4.png", "bar5.png"};
// So that the smallest value still shows both ends of the bar.
constexpr float SMALLEST_BAR = 4;
constexpr float NUMBER_SCALE = 0.6f;
constexpr float TITLE_SIZE = 6;
// Where a number or title stands, and which part of it; in parts of the gauge's width.
constexpr struct {
    // The entries are indexed by `NumberAlignment`: left, centre, right. `NUMBER_NONE` has no
    // entry and must be handled before the lookup.
    float x;
    float anchor;
} PLACES[] = {{0.05f, 0}, {0.5f, 0.5f}, {0.95f, 1}};

}  // namespace

GaugeLayer* GaugeLayer::create(GaugeOptions options) {
    return make<GaugeLayer>(std::move(options));
}

bool GaugeLayer::init(GaugeOptions options) {
    _options = std::move(options);
    _background = NinePatch::create("bar_bg2.png", _options.size);
    _bar = NinePatch::create(BAR_PICTURES[_options.color]);
    for (NinePatch* part : {_background, _bar}) {
        part->setAnchorPoint({0, 0});
        addChild(part);
    }
    // Half a unit in from the corner; with the fill one unit smaller than the gauge, the
    // background shows as a thin edge on every side.
    _bar->setPosition(0.5f, 0.5f);
    _number = BitmapLabel::create({.font = BM_FONT_PRICE, .scale = NUMBER_SCALE});
    addChild(_number, 2);
    _title = makeLabel("", TITLE_SIZE, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    addChild(_title, 2);
    // Calls the base class, as `setValue` on the next line does the one refresh that is needed. By
    // then all four parts have to exist.
    Node::setContentSize(_options.size);
    setValue(_options.value, _options.maximum);
    return Node::init();
}

void GaugeLayer::setType(GaugeColor color, NumberAlignment number) {
    // Compared before the new colour is stored; the other way round the picture would never
    // change.
    if (color != _options.color) _bar->setFrame(findPicture(BAR_PICTURES[color]));
    _options.color = color;
    _options.number = number;
    refresh();
}

void GaugeLayer::setValue(int64_t value, int64_t maximum) {
    // The maximum is settled first because it limits the value. A negative maximum becomes 0 and
    // takes the value to 0 with it.
    _options.maximum = std::max<int64_t>(0, maximum);
    _options.value = std::clamp<int64_t>(value, 0, _options.maximum);
    refresh();
}

void GaugeLayer::setTitle(const std::string& title) {
    _options.title = title;
    refreshTitle();
}

void GaugeLayer::setContentSize(Size size) {
    Node::setContentSize(size);
    refresh();
}

void GaugeLayer::refresh() {
    const Size size = getContentSize();
    _background->setContentSize(size);
    _bar->setVisible(_options.value > 0);
    // A value above 0 means a maximum above 0 as well, so the division below cannot be by zero.
    if (_options.value > 0) {
        const float part =
            static_cast<float>(static_cast<double>(_options.value) / static_cast<double>(_options.maximum));
        // At the default width of 77, 50 of 100 gives 38, while 1 of 100 would give 0.76 and is
        // raised to 4.
        _bar->setContentSize({std::max(SMALLEST_BAR, (size.width - 1) * part), size.height - 1});
    }
    refreshNumber();
    refreshTitle();
}

void GaugeLayer::refreshNumber() {
    _number->setVisible(_options.number != NUMBER_NONE);
    // Returns before the lookup in `PLACES`, which has no place for this case.
    if (_options.number == NUMBER_NONE) return;
    const auto& place = PLACES[_options.number];
    _number->setColor(_options.color == GAUGE_GREY ? COLOR_SILVER : WHITE);
    _number->setText(std::to_string(_options.value) + " / " + std::to_string(_options.maximum));
    _number->setAnchorPoint({place.anchor, 0.5f});
    _number->setPosition(getWidth() * place.x, getHeight() * 0.55f);
}

void GaugeLayer::refreshTitle() {
    // The title takes the middle only when no number is shown; otherwise it stands on the left.
    const auto& place = PLACES[_options.number == NUMBER_NONE ? NUMBER_CENTER : NUMBER_LEFT];
    _title->setText(_options.title);
    _title->setAnchorPoint({place.anchor, 0.5f});
    _title->setPosition(getWidth() * place.x, getHeight() / 2);
}

}  // namespace game
