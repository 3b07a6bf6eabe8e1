#pragma once

#include "fring/FringResultLayer.h"

namespace game {

// An egg shakes, light swallows it, and out of the light comes a fring.
class SummonResult : public FringResultLayer {
protected:
    void playOpening() override;
    void playOutcome() override;
};

}  // namespace game
