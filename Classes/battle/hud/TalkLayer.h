#pragma once

#include <functional>
#include <string>
#include <vector>

#include "battle/unit/Unit.h"
#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace game {

// A dialogue of the tutorial, line by line. The battle hands the touches on.
class TalkLayer : public Layer {
public:
    struct Line {
        RefPtr<Unit> unit;
        Direction direction = 0;  // the corner of the screen it speaks from
        std::string text;
    };
    struct Options {
        std::vector<Line> lines;
        // After the last line; `removeLayer` then fades it out.
        std::function<void()> endTalkList;
        std::function<void()> didCloseLayer;
    };
    static TalkLayer* create(Options options) { return make<TalkLayer>(std::move(options)); }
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
