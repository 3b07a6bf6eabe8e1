#pragma once

#include <functional>

#include "engine/control/Slider.h"
#include "lib/Game.h"

namespace engine {
class Label;
}

namespace game {

struct PercentageOptions {
    float minimum = 0;
    float maximum = 100;
    float value = 0;
    std::function<void(float value)> onChange;
};

// Chooses a percentage. A bubble on the thumb shows it, and both ends of the bar their limits.
class RVKControlSlider : public Slider {
public:
    static RVKControlSlider* create(PercentageOptions options);

    bool init(PercentageOptions options);

    void setEnabled(bool enabled) override;

protected:
    void layout() override;

private:
    void addDecoration();

    Label* _valueLabel = nullptr;
};

}  // namespace game
