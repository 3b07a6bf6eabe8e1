#pragma once

#include <array>
#include <functional>

#include "engine/scene/Layer.h"
#include "lib/Game.h"
#include "model/Item.h"

namespace game {

class BattleButton;
class RVKControlButton;

// The items at hand, on a strip that folds away: four to use up and a rune.
class BattleQuickSlotLayer : public Layer {
public:
    struct Options {
        std::function<void(Item*)> onClickQuickSlot;
        // An item is being held; its description points to that place on the stage.
        std::function<void(Item*, Vec2)> beginLongTouch;
        std::function<void()> endLongTouch;
    };
    static BattleQuickSlotLayer* create(Options options) { return make<BattleQuickSlotLayer>(std::move(options)); }
    bool init(Options options);

    // Lets a slot's item rest, and with it all that do the same.
    void beginCoolTime(int slotNo);
    // Counts the rest of each item down, every frame.
    void updateCoolTime();
    void refreshItem(Item* item);

private:
    static constexpr std::array SLOTS{-100, -101, -102, -103, -9};

    void makeToggle();
    void addSlot(size_t place);
    // Folds the strip in or out.
    void updateAnimation();
    void setSlotsEnabled(bool enabled);
    void onClick(int slotNo);

    Options _options;
    bool _isOn = false;
    RVKControlButton* _toggle = nullptr;
    Node* _strip = nullptr;
    std::array<BattleButton*, SLOTS.size()> _buttons{};
};

}  // namespace game
