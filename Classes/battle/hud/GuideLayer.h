#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace engine {
class Sprite;
}  // namespace engine

namespace game {

class FocusLayer;

struct GuideStep {
    enum class Shape { None, Circle, Rect };
    Shape shape = Shape::None;
    std::string text;
    // Where the thing that is explained lies on the visible screen.
    Vec2 centre;
    Size size;
};

// The tutorial points at things, one after the other. The battle hands the touches on.
class GuideLayer : public Layer {
public:
    struct Options {
        std::vector<GuideStep> steps;
        // A touch has come after the last step; `removeLayer` then fades it out.
        std::function<void()> endGuideList;
        std::function<void()> didCloseLayer;
    };
    static GuideLayer* create(Options options);
    bool init(Options options);

    // Goes on to the next step. False while the player can't have read this one yet.
    bool touchEnded();
    void removeLayer();

protected:
    GuideLayer();
    ~GuideLayer() override;

private:
    void showNextStep();
    void showArrow(const GuideStep& step);

    Options _options;
    size_t _next = 0;
    bool _isTouchAllowed = false;
    FocusLayer* _focus = nullptr;
};

}  // namespace game
