#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace engine {
class BitmapLabel;
class Label;
class NinePatch;
}  // namespace engine

namespace game {

// The picture that fills the gauge.
enum GaugeColor {
    GAUGE_GOLD = 0,
    GAUGE_RED = 1,
    GAUGE_BLUE = 2,
    GAUGE_GREEN = 3,
    GAUGE_GREY = 4,
};

enum NumberAlignment {
    NUMBER_LEFT = 0,
    NUMBER_CENTER = 1,
    NUMBER_RIGHT = 2,
    NUMBER_NONE = 3,
};

struct GaugeOptions {
    Size size{77, 8.5f};
    GaugeColor color = GAUGE_GOLD;
    NumberAlignment number = NUMBER_RIGHT;
    int64_t value = 0;
    int64_t maximum = 100;
    std::string title;  // on the left; in the middle when there is no number
};

// A bar that fills from the left, with "value / maximum" on it. It follows every change at once.
class GaugeLayer : public Node {
public:
    static GaugeLayer* create(GaugeOptions options = {});

    bool init(GaugeOptions options);

    void setType(GaugeColor color, NumberAlignment number);
    void setValue(int64_t value, int64_t maximum);
    void setValue(int64_t value) { setValue(value, _options.maximum); }
    int64_t getValue() const { return _options.value; }
    int64_t getMaximum() const { return _options.maximum; }
    void setTitle(const std::string& title);

    void setContentSize(Size size) override;

private:
    void refresh();
    void refreshNumber();
    void refreshTitle();

    GaugeOptions _options;
    NinePatch* _background = nullptr;
    NinePatch* _bar = nullptr;
    BitmapLabel* _number = nullptr;
    Label* _title = nullptr;
};

}  // namespace game
