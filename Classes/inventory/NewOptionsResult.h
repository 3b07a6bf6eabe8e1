#pragma once

#include "inventory/EnchantResultLayer.h"

namespace engine {
class Button;
}

namespace game {

// An item's options before and after they were drawn anew, and the offer to try once more.
class NewOptionsResult : public EnchantResultLayer {
protected:
    void playOutcome() override;

private:
    struct Pace;

    void carryCloud(bool isRetry, Vec2 origin);
    void showOptions(const Pace& pace);
    void addRetryButton();
    void offerRetry();

    Button* _retry = nullptr;
};

}  // namespace game
