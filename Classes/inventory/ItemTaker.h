#pragma once

#include <vector>

#include "inventory/ItemSlots.h"

namespace engine {
class Node;
}

namespace game {

class InvenLayer;
class ItemTableLayer;
struct AlertOptions;

// A screen beside the bag that takes items out of it. A page of a building's menu only has to derive from it:
//
//     class DismantleLayer : public ListPage, public ItemTaker {
//         bool wantsItem(const Item& item) const override { return item.getType() == "EQUIP"; }
//         const Node* getDropArea() const override { return _place; }
//         // Checks it, keeps it, asks the server and calls `refreshBag`.
//         bool takeItem(Item* item) override;
//         // The item, and the materials that the server has named.
//         std::vector<TakenItem> getTakenItems() const override;
//     };
//
// Nothing has to be given back: what the screen no longer lists is seen in the bag again. The bag knows which answers
// change it, and asks for itself anew. Counts are never remembered but asked of the bag when they are drawn, so it does
// not matter whether the server's answer or the bag comes first.
class ItemTaker {
public:
    virtual ~ItemTaker() = default;

    // --- What the bag asks ---
    // Whether the item's menu offers to hand it over. A wrong item may be dropped here all the same.
    virtual bool wantsItem(const Item& item) const = 0;
    // Whether it shows the place for an item in the player's hand.
    virtual bool hasPlaceFor(const Item& item) const { return wantsItem(item); }
    // The player has such an item in hand: a moment to show the place for it.
    virtual void onItemLifted(const Item&) {}
    // Lights up while an item is dragged.
    virtual const Node* getDropArea() const = 0;
    // False when it does not fit; the player has been told why.
    virtual bool takeItem(Item* item) = 0;
    // The same for an item that was dropped at a point of the stage, where that makes a difference.
    virtual bool takeDrop(Item* item, Vec2) { return takeItem(item); }
    // What lies here though the server still counts it to the bag.
    virtual std::vector<TakenItem> getTakenItems() const { return {}; }
    // The bag has changed, or is there for the first time: counts are drawn anew, and what has gone from it is dropped.
    virtual void onBagChanged() {}
    // While the player sees what comes of the work, the bag must not tell before.
    virtual bool keepsOutcome() const { return false; }
    // For a screen that keeps items in slots of its own, between which and the bag they can be moved.
    virtual ItemTableLayer* getItemTable() { return nullptr; }

protected:
    ItemTaker() = default;

    // --- What the screen asks of the bag; there is none until the menu has put it there ---
    InvenLayer* getBag() const { return _bag; }
    // Shows the bag anew after a change of `getTakenItems`.
    void refreshBag() const;
    // What the bag holds for a need of that material, what lies here included.
    int countInBag(const Item& material) const;
    // Finds an item of the bag; null when it has gone.
    Item* findInBag(int rNo) const;
    int countFreeSlots() const;

    // --- A popup about what lies here ---
    // The player answers for what they have read, so the page closes it as soon as something else lies here.
    void askAboutItem(AlertOptions question);
    void setQuestion(Node* popup) { _question = popup; }
    void closeQuestion();

private:
    friend class InvenLayer;
    InvenLayer* _bag = nullptr;
    RefPtr<Node> _question;
};

}  // namespace game
