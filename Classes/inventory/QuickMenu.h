#pragma once

#include <functional>

#include "inventory/ItemPanel.h"
#include "model/Item.h"

namespace engine {
class NinePatch;
}

namespace game {

class RVKControlButton;

// What a player can do with an item. Its details the menu opens by itself.
enum class ItemAction {
    None = 0,
    Info = 1,
    Buy = 2,
    Sell = 3,
    Move = 4,
    Equip = 5,     // or put into a quick slot
    Unequip = 6,   // off the character
    Register = 7,  // onto the work screen
    TakeOut = 8,   // off the work screen
    Cancel = 9,    // an offer at the auction
    Use = 11,
};

// Where the item lies and what stands beside it; each type has its own buttons, listed in QuickMenu.cpp.
enum QuickMenuKind {
    MENU_SHOP = 0,
    MENU_GOODS = 1,
    MENU_GOODS_BESIDE_STORAGE = 2,
    MENU_GAMBLE = 3,
    MENU_GEAR_BESIDE_CHARACTER = 4,
    MENU_GOODS_BESIDE_CHARACTER = 5,
    MENU_WORN = 6,
    MENU_TO_LOOK_AT = 7,
    MENU_WANTED = 8,
    MENU_NOT_WANTED = 9,
    MENU_ON_WORK_SCREEN = 10,
    MENU_BESIDE_AUCTION = 11,
    MENU_MY_OFFER = 12,
    MENU_OFFER = 13,
    MENU_OFFER_OF_MY_ACCOUNT = 14,
    MENU_REWARD_SHOP = 15,
    MENU_CONSUMABLE = 16,
    MENU_CONSUMABLE_BESIDE_AUCTION = 17,
    MENU_CONSUMABLE_BESIDE_SMITHY = 18,
    MENU_CONSUMABLE_BESIDE_CHARACTER = 19,
    MENU_FRING_FOOD = 20,
    MENU_GOODS_BESIDE_FRINGS = 21,
    MENU_CONSUMABLE_BESIDE_FRINGS = 22,
    MENU_BESIDE_FRINGS = 23,
    MENU_FED = 24,
    MENU_IN_DEVIL_CUBE = 25,
};

struct QuickMenuOptions {
    QuickMenuKind type = MENU_SHOP;
    RefPtr<Item> item;
    Rect slot;  // of the stage, where the item is seen; the menu points at it
    ItemInfoKind infoType = ITEM_INFO_ANY;
    // The menu has closed by then.
    std::function<void(ItemAction action)> onAction;
    // Runs when the menu closes, after whatever was chosen.
    std::function<void()> onClose = {};
};

// The small menu beside an item that was tapped: its name, price and what can be done with it. A touch anywhere else
// closes it.
class QuickMenu : public Node {
public:
    // Opens the menu on a panel, within its width.
    static QuickMenu* open(Node* panel, QuickMenuOptions options);

    bool init(QuickMenuOptions options);

    void close();

    void onEnter() override;
    bool onTouchBegan(Touch* touch) override;

private:
    void makePanel();
    void placePanel();
    void makeInfo();
    void makeButtons();
    RVKControlButton* addButton(ItemAction action, const char* picture, Vec2 place, Size size, const char* caption);
    void onClickBtn(ItemAction action);

    QuickMenuOptions _options;
    NinePatch* _bg = nullptr;
};

}  // namespace game
