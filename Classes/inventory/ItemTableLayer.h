#pragma once

#include <functional>

#include "inventory/ItemSlots.h"
#include "inventory/QuickMenu.h"
#include "toolkit/RVKTableView.h"

namespace game {

class ItemHand;

// A shop's goods are shown without enchantments, the gamble shop's also without counts.
enum class ItemTableLook { Bag, Storage, Shop, Gamble };

struct ItemTableOptions {
    ItemTableLook look = ItemTableLook::Storage;
    // Chooses the menu of the item that is tapped; see QuickMenu.h.
    std::function<QuickMenuKind(const Item& item)> chooseMenu;
    std::function<void(ItemAction action, Item* item)> onAction;
    ItemInfoKind infoType = ITEM_INFO_ANY;
    // What lifts and moves items; without it, or while it is null, they stay where they are.
    std::function<ItemHand*()> getHand = {};
    // A bag's first closed row is a button.
    std::function<void()> onClickUnlock = {};
};

// The scrolling grid of slots of every screen that holds items: bag, storage, gamble shop and shop. A tap opens an
// item's menu, a long press lifts the item.
class ItemTableLayer : public Node, private RVKTableViewDelegate {
public:
    static constexpr Size SIZE{158, 204};

    // Puts the slots in a box at the lower edge of a page's panel.
    static ItemTableLayer* addTo(Node* panel, ItemTableOptions options);

    bool init(ItemTableOptions options);

    // What lies here. After a change `refresh` shows it.
    ItemSlots& getItems() { return _items; }
    const ItemSlots& getItems() const { return _items; }
    void setItems(ItemSlots items);
    // What is not shown meanwhile, since it lies on a work screen.
    void setTakenItems(std::vector<TakenItem> taken) { _taken = std::move(taken); }
    // Only in a bag: how many slots its owner has.
    void setOpenCount(int count) { _openCount = count; }
    int getOpenCount() const;
    void refresh();

    // The item that a slot shows; null for an empty slot and for what lies on a work screen.
    Item* getShownItem(int slot) const { return _shown.at(slot); }
    // The slot of an item that is in the player's hand looks empty.
    void hideLifted(int rNo);
    void showLifted(int rNo);

    // Empty slots blink while an item looks for its place.
    void setShowsPlaces(bool shows);
    // The open slot at that point of the stage, or -1.
    int findSlot(Vec2 stagePoint) const;
    // Where a slot lies on the stage.
    Rect getSlotRect(int slot) const;

    void onExit() override;

private:
    bool isBag() const { return _options.look == ItemTableLook::Bag; }
    bool isOpen(int slot) const { return slot < getOpenCount(); }
    ItemHand* getHand() const { return _options.getHand ? _options.getHand() : nullptr; }

    int numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, int index) override;
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    void tableCellTouched(TableView* table, TableViewCell* cell, Vec2 point) override;
    void tableOnTouchBegan(Touch* touch, TableViewCell* cell) override;
    void tableOnTouchMoved(Touch* touch) override;
    void tableOnTouchEnded(Touch* touch) override;
    void tableOnTouchCancelled(Touch* touch) override;
    bool isDragging() override { return _isDragging; }

    Node* makeSlot(int slot) const;
    Node* makeClosedRow(bool isFirst) const;
    void waitForLongPress(Touch* touch);
    void lift(Touch* touch);
    void touchSlot(int slot);
    void openMenu(int slot);
    void select(int slot);

    ItemTableOptions _options;
    ItemSlots _items;
    ItemSlots _shown;
    std::vector<TakenItem> _taken;
    int _openCount = 0;
    bool _showsPlaces = false;
    int _liftedRNo = 0;
    int _selected = -1;
    bool _isDragging = false;
    RVKTableView* _table = nullptr;
};

}  // namespace game
