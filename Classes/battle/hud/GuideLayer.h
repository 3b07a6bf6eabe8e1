#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace game {

// The tutorial points at things, one after the other. The battle hands the touches on.
class GuideLayer : public Layer {
public:
    enum class Shape { None, Circle, Rect };
    struct Step {
        Shape shape = Shape::None;
        std::string text;
        // Of the thing; on the visible screen.
        Vec2 centre;
        Size size;
    };
    struct Options {
        std::vector<Step> steps;
        // After the last step; `removeLayer` then fades it out.
        std::function<void()> endGuideList;
        std::function<void()> didCloseLayer;
    };
    static GuideLayer* create(Options options) { return make<GuideLayer>(std::move(options)); }
    bool init(Options options) {
        _options = std::move(options);
        return Layer::init();
    }

    void touchEnded() {}
    void removeLayer() {}

private:
    Options _options;
};

}  // namespace game
