#pragma once

#include "core/Screen.h"

namespace game {

// Each touch makes and destroys thousands of maps, to be watched with a memory profiler.
class TestScene : public Screen {
public:
    static TestScene* create() { return make<TestScene>(); }

    void onTouchEnded(Touch* touch) override;

protected:
    void build() override;
};

}  // namespace game
