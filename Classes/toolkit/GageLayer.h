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
enum ColorType {
    GAGE_GOLD = 0,
    GAGE_RED = 1,
    GAGE_BLUE = 2,
    GAGE_GREEN = 3,
    GAGE_GREY = 4,
};

enum NumberAlignment {
    NUMBER_LEFT = 0,
    NUMBER_CENTER = 1,
    NUMBER_RIGHT = 2,
    NUMBER_NONE = 3,
};

struct GageOptions {
    Size size{77, 8.5f};
    ColorType color = GAGE_GOLD;
    NumberAlignment number = NUMBER_RIGHT;
    int64_t value = 0;
    int64_t maximum = 100;
    std::string title;  // on the left; in the middle when there is no number
};

// A bar that fills from the left, with "value / maximum" on it. It follows every change at once.
class GageLayer : public Node {
public:
    static GageLayer* create(GageOptions options = {});

    bool init(GageOptions options);

    void setType(ColorType color, NumberAlignment number);
    void setValue(int64_t value, int64_t maximum);
    void setCurValue(int64_t value) { setValue(value, _options.maximum); }
    int64_t getCurValue() const { return _options.value; }
    int64_t getMaxValue() const { return _options.maximum; }
    void setTitle(const std::string& title);

    void setContentSize(Size size) override;

private:
    void refresh();
    void refreshNumber();
    void refreshTitle();

    GageOptions _options;
    NinePatch* _background = nullptr;
    NinePatch* _bar = nullptr;
    BitmapLabel* _number = nullptr;
    Label* _title = nullptr;
};

}  // namespace game
