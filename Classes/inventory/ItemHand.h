#pragma once

#include "inventory/ItemTaker.h"

namespace game {

class ItemTableLayer;
class ServerMessage;

// The player's hand: an item that a finger carries about, or one whose new slot the next tap chooses. What it puts into
// a slot of the bag or of the storage beside it stays there on trust until the server has agreed.
class ItemHand {
public:
    explicit ItemHand(InvenLayer& bag) : _bag(bag) {}
    ~ItemHand();
    ItemHand(const ItemHand&) = delete;
    ItemHand& operator=(const ItemHand&) = delete;

    bool isEmpty() const { return !_item; }
    // The server is being asked.
    bool isMoving() const { return _target != nullptr; }
    bool isChoosing() const { return _item && !_icon && !_target; }

    // --- By finger; points are those of the stage ---
    void lift(ItemTableLayer* from, int slot, Vec2 finger);
    void follow(Vec2 finger);
    void drop(Vec2 finger);

    // --- By menu ---
    void choosePlaceFor(ItemTableLayer* from, Item* item, int count);
    void putInto(ItemTableLayer* target, int slot);

    // The item is where it was, seen to return or at once.
    void flyBack();
    void letGo();

    // Whether the message answers the move. An earlier one may have been given up.
    bool awaits(const ServerMessage& message) const;
    // The server agrees. A part of a stack that lies apart has got that number. False when the item lies elsewhere by
    // now, so that nobody knows what has become of the slots.
    bool onMoved(int partNo);

private:
    void take(ItemTableLayer* from, Item* item, int count);
    void lightPlaces(bool lit);
    void sendMove() const;
    RefPtr<Node> release();

    InvenLayer& _bag;
    RefPtr<Item> _item;
    int _count = 0;
    RefPtr<ItemTableLayer> _from;
    RefPtr<ItemTableLayer> _target;
    int _targetSlotNo = 0;
    RefPtr<Node> _icon;  // under the finger
    Vec2 _start;
    RefPtr<Node> _light;
};

}  // namespace game
