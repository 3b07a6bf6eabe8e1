/*
 * Keeps items in numbered slots and works out what adding, moving and setting aside does to them.
 * An item carries the slot number that decides where it lies: `put` subtracts the slots of earlier
 * pages, and `add`, `setCount` and `move` place items through it. A new count swaps in a copy of
 * the item, which lets `without` work on a copy of the slots and leave the original items as they
 * were.
 */
#include "inventory/ItemSlots.h"

#include <algorithm>

#include "lib/Numbers.h"

namespace game {
namespace {

bool isSameStack(const Item& one, const Item& other) {
    return one.getNo() == other.getNo() && one.isStackable();
}

}  // namespace

ItemSlots::ItemSlots(int count, int cNo, int before)
    : _items(static_cast<size_t>(std::max(count, 0))), _cNo(cNo), _before(before) {}

void ItemSlots::read(const JsonView& items) {
    std::ranges::fill(_items, nullptr);
    for (const JsonView item : items) put(Item::create(item));
}

Item* ItemSlots::at(int slot) const {
    return has(slot) ? _items[static_cast<size_t>(slot)].get() : nullptr;
}

Item* ItemSlots::find(int rNo) const {
    const auto item = std::ranges::find_if(_items, [rNo](const auto& one) { return one && one->getRNo() == rNo; });
    return item == _items.end() ? nullptr : item->get();
}

int ItemSlots::countItems() const {
    return static_cast<int>(std::ranges::count_if(_items, [](const auto& item) { return item != nullptr; }));
}

// Gives the stack reached, not a sum: with stacks of 10 and 25, a need of 30 leaves 20 after the
// first and ends in the second, giving 25. A need that is not met gives the last stack's count, or
// 0 without any stack.
int ItemSlots::countFor(const Item& material) const {
    int count = 0;
    int needed = material.getCount();
    for (const auto& item : _items) {
        if (!item || item->getName() != material.getName()) continue;
        count = item->getCount();
        needed -= count;
        if (needed <= 0) break;
    }
    return count;
}

// With 20 slots before, slot number 21 lands at index 0. The check has to come first, as `slotOf`
// indexes unchecked. What lay there is replaced.
void ItemSlots::put(Item* item) {
    if (has(item->getSlotNo() - _before - 1)) slotOf(*item) = item;
}

void ItemSlots::remove(int rNo) {
    for (auto& item : _items)
        if (item && item->getRNo() == rNo) item = nullptr;
}

void ItemSlots::add(Item* item) {
    const auto stack =
        std::ranges::find_if(_items, [item](const auto& one) { return one && isSameStack(*one, *item); });
    if (stack == _items.end()) {
        put(item);
    } else {
        setCount((*stack)->getRNo(), addSafely((*stack)->getCount(), item->getCount()));
    }
}

void ItemSlots::setCount(int rNo, int count) {
    Item* item = find(rNo);
    if (!item) return;
    if (count <= 0) {
        remove(rNo);
        return;
    }
    // Screens may still show the old one.
    Item* changed = Item::clone(*item);
    changed->setCount(count);
    put(changed);
}

ItemSlots ItemSlots::without(const std::vector<TakenItem>& taken) const {
    ItemSlots rest = *this;
    for (const auto& [rNo, name, count] : taken) {
        if (rNo != 0) {
            rest.remove(rNo);
            continue;
        }
        // A need of 30 from stacks of 20 and 25: the first falls to -10 and is removed, 10 are
        // still needed, and the second keeps 15.
        int needed = count;
        for (int slot = 0; slot < getCount() && needed > 0; ++slot) {
            const RefPtr<Item> item = rest.at(slot);
            if (!item || item->getName() != name) continue;
            rest.setCount(item->getRNo(), item->getCount() - needed);
            needed -= item->getCount();
        }
    }
    return rest;
}

bool ItemSlots::move(int rNo, int count, ItemSlots& there, int slotNo, int partNo) {
    // Held here, since `remove` and `setCount` drop the slot's own reference.
    const RefPtr<Item> item = find(rNo);
    const int slot = slotNo - there._before - 1;
    if (!item || !there.has(slot)) return false;
    const RefPtr<Item> other = there.at(slot);
    if (item == other) return true;

    // The slot number has to be set before `put`, which reads it.
    const auto settle = [](ItemSlots& slots, Item* settled, int newSlotNo) {
        settled->setSlotNo(newSlotNo);
        settled->setCharacterNo(slots._cNo);
        slots.put(settled);
    };
    if (other && isSameStack(*other, *item)) {
        setCount(rNo, item->getCount() - count);
        there.setCount(other->getRNo(), addSafely(other->getCount(), count));
    } else if (other || count >= item->getCount() || !item->isStackable()) {
        const int before = item->getSlotNo();
        // Clearing comes before settling: within one page, a later `remove` would take the item
        // out of its new slot as well.
        remove(rNo);
        if (other) settle(*this, other, before);
        settle(there, item, slotNo);
    } else {
        setCount(rNo, item->getCount() - count);
        Item* part = Item::clone(*item);
        part->setRNo(partNo);
        part->setCount(count);
        settle(there, part, slotNo);
    }
    return true;
}

}  // namespace game
