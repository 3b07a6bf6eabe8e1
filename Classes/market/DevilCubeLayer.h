/*
 * A list page that also accepts items dropped on its frame. The three checks below tell whether an
 * item is of interest, whether it can go in and where it may be dropped; takeItem then starts the
 * exchange with the server.
 */
#pragma once

#include <vector>

#include "inventory/ItemTaker.h"
#include "toolkit/ListPage.h"

namespace game {

// The devil's cube: it takes gear that is bound to a character, for seals.
class DevilCubeLayer : public ListPage, public ItemTaker {
public:
    static DevilCubeLayer* create() { return make<DevilCubeLayer>(); }

    bool wantsItem(const Item& item) const override { return item.getType() == "EQUIP"; }
    // Looks at the item's owner number, not at the free slots: with 0 the item is turned down and
    // takeItem shows an error.
    bool hasPlaceFor(const Item& item) const override { return item.getOwnerNo() != 0; }
    const Node* getDropArea() const override { return getFrame(); }
    bool takeItem(Item* item) override;

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void updateCube(int64_t sealCount);
    Node* makeSlot(size_t slot);
    void openMenu(Item* item, const Node* slot);
    void askToTakeOut(Item* item);

    void onList(const ServerMessage& message);
    void onPrice(const ServerMessage& message);
    void onRegistered(const ServerMessage& message);
    void onTakenOut(const ServerMessage& message);
    void onMoved(const Item* item, const char* textKey);

    NinePatch* _cube = nullptr;
    Node* _seals = nullptr;
    // Counted references, which keep the items alive for the slot buttons that point to them.
    std::vector<RefPtr<Item>> _items;
};

}  // namespace game
