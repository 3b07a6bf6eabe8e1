/*
 * Declares the page that breaks down items of type EQUIP in two requests, one for what may come
 * out and one for the work itself.
 */
#pragma once

#include "inventory/SmithyPage.h"

namespace game {

// Breaks equipment up into materials.
class DismantleLayer : public SmithyPage {
public:
    static DismantleLayer* create() { return make<DismantleLayer>(); }

    bool wantsItem(const Item& item) const override { return item.getType() == "EQUIP"; }
    bool takeItem(Item* item) override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void draw() override;

private:
    void onClickStart();
    void dismantle();

    void onPossible(const ServerMessage& message);
    void onDismantled(const ServerMessage& message);

    // Set while an answer about the item is awaited, before it is on the page.
    RefPtr<Item> _asked;
    std::vector<RefPtr<Item>> _possible;  // what may come out
};

}  // namespace game
