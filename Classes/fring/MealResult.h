#pragma once

#include "fring/FringResultLayer.h"

namespace game {

// A fring and its food come together, and the fring grows.
class MealResult : public FringResultLayer {
protected:
    void playOpening() override;
    void playOutcome() override;

private:
    void join(Node* node);

    Node* _eater = nullptr;
};

}  // namespace game
