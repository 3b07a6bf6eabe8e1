#pragma once

#include "core/Screen.h"

namespace game {

// Each touch makes and destroys thousands of maps, to be watched with a memory profiler.
class MemoryTestLayer : public Screen {
public:
    static MemoryTestLayer* create() { return make<MemoryTestLayer>(); }

    void onTouchEnded(Touch* touch) override;

protected:
    void build() override;
};

}  // namespace game
