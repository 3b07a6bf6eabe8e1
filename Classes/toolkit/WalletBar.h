#pragma once

#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class WalletBox;

// What the player owns, on a bar that slides in over the foot of the screen.
class WalletBar : public Node {
public:
    static constexpr int Z_ORDER = 50;
    static constexpr float RISE = 27;  // how much of the foot it takes

    // `x` is its middle.
    static WalletBar* addTo(Node* layer, float x, float scale = 1);
    bool init() override;

    // Shows the amounts anew, after the player has paid or received something.
    void refresh();
    // Slides out and is gone.
    void leave();

private:
    std::vector<WalletBox*> _boxes;
};

}  // namespace game
