#pragma once

#include "inventory/ItemPanel.h"
#include "model/Item.h"
#include "toolkit/Popup.h"

namespace engine {
class ColorLayer;
}

namespace game {

// Shows an item, beside the one that the character wears in its place. A tap anywhere closes it.
class ItemInfoPopup : public Popup {
public:
    // Asks the server for all about the item.
    static ItemInfoPopup* create(Item* item, ItemInfoKind type = ITEM_INFO_ANY);
    // Shows an item that is complete, without asking the server.
    static ItemInfoPopup* createWithAllData(Item* item, ItemInfoKind type = ITEM_INFO_ANY);

    bool init(Item* item, ItemInfoKind type, bool isComplete);

    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void onItemInfo(const ServerMessage& message);
    bool isOfThisItem(const JsonView& item) const;
    void showPanels();
    ItemPanel* addPanel(const Item& item, const Item* worn, float x);
    void openTalk(const Item& item);
    bool isTalkOpen() const;

    RefPtr<Item> _item;
    RefPtr<Item> _equipItem;
    ItemInfoKind _type = ITEM_INFO_ANY;
    bool _isComplete = false;
    ColorLayer* _dimLayer = nullptr;
};

// Asks the server for all about an item, and shows it over everything else beside what the player wears in its place.
void lookUpItem(Item* item);

}  // namespace game
