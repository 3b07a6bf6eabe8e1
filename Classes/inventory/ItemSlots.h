#pragma once

#include <string>
#include <vector>

#include "model/Item.h"

namespace game {

// An item that lies on a work screen though the server still counts it to the bag.
struct TakenItem {
    int rNo = 0;       // the owned piece as a whole; or, with 0,
    std::string name;  // so many of a material, from whatever stacks there are
    int count = 0;
};

// The items of a bag, a storage page or a shop's shelf, each in its slot. Slots count from 0 here, `Item::getSlotNo`
// from 1 and on across the pages.
class ItemSlots {
public:
    ItemSlots() = default;
    // `cNo` owns what lies here, 0 in storages and shops; `before` is the number of slots on earlier pages.
    explicit ItemSlots(int count, int cNo = 0, int before = 0);

    // Reads items in place of what lay here. An item whose slot lies elsewhere is left out.
    void read(const JsonView& items);
    int getCount() const { return static_cast<int>(_items.size()); }
    int getSlotNo(int slot) const { return _before + slot + 1; }
    // The page's number, from 1; 0 before anything is known.
    int getPageNo() const { return _items.empty() ? 0 : _before / getCount() + 1; }

    // The item of a slot; null for an empty one.
    Item* at(int slot) const;
    Item* find(int rNo) const;
    int countItems() const;
    // The stack in which a need for so many of a material ends. Needs are met by one stack: split ones are to be
    // joined.
    int countFor(const Item& material) const;

    // Into the item's own slot.
    void put(Item* item);
    void remove(int rNo);
    // Joins the stack of its kind, or goes into its own slot.
    void add(Item* item);
    void setCount(int rNo, int count);
    // What is left when some of it lies elsewhere.
    ItemSlots without(const std::vector<TakenItem>& taken) const;

    // Moves `count` of an item to a slot there, as the server does: a stack of the same kind grows, any other item
    // changes places with it. A part of a stack that lies apart gets the number `partNo`. False without such an item.
    bool move(int rNo, int count, ItemSlots& there, int slotNo, int partNo);

private:
    bool has(int slot) const { return slot >= 0 && slot < getCount(); }
    RefPtr<Item>& slotOf(const Item& item) { return _items[static_cast<size_t>(item.getSlotNo() - _before - 1)]; }

    std::vector<RefPtr<Item>> _items;
    int _cNo = 0;
    int _before = 0;
};

}  // namespace game
