#pragma once

#include <functional>
#include <vector>

#include "model/Item.h"
#include "toolkit/MessagePopup.h"

namespace game {

struct RouletteOptions {
    std::vector<RefPtr<Item>> candidates;
    RefPtr<Item> won;
    // Runs when the player has closed the popup, if the screen that asked is still there.
    std::function<void()> onClose;
    RefPtr<Node> asker;
};

// The candidates of a draw flash by and stop at the one that was won. The music pauses until it is closed.
class RoulettePopup : public MessagePopup {
public:
    static RoulettePopup* create(RouletteOptions options) { return make<RoulettePopup>(std::move(options)); }

    bool init(RouletteOptions options);
    void onEnter() override;
    void onExit() override;

protected:
    void build() override;

private:
    void addCandidates();
    void addWonItem(float after);

    RouletteOptions _options;
};

}  // namespace game
