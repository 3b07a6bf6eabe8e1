#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "model/Item.h"
#include "toolkit/MessagePopup.h"

namespace game {

struct RewardBoxOptions {
    std::string message;  // for a moment, while the item is drawn
    RefPtr<Item> item;
    int64_t gold = -1;  // that comes with it; -1 for none
    std::string label;  // of the button; "OK" when empty
    // Runs when the player has closed the popup, if the screen that asked is still there.
    std::function<void()> onClose;
    RefPtr<Node> asker;
};

// An item comes out of a slot machine, with a burst of gold.
class RewardBoxPopup : public MessagePopup {
public:
    static RewardBoxPopup* create(RewardBoxOptions options) { return make<RewardBoxPopup>(std::move(options)); }

    bool init(RewardBoxOptions options);

protected:
    void build() override;

private:
    void rollPictures();
    void addGold(Vec2 itemPlace);

    RewardBoxOptions _options;
};

}  // namespace game
