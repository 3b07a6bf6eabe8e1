#pragma once

#include <string>

namespace game {

// An item on its way from one slot to another; `storageNo` is the storage page beside the bag, 0 for none.
struct ItemMove {
    int rNo = 0;
    int itemCNo = 0;
    int slotNo = 0;
    int count = 0;
    int targetSlotNo = 0;
    int storageNo = 0;
};

struct ShopRequests {
    static void getCashShopInfo();
    static void getPackgeDealInfo();
    static void saleItemList(int shopNo, int jNo);
    static void buyItem(int iNo, int count);
    static void sellItem(int rNo, int slotNo, int count);
    // Moves an item. `key` is KEY_INVEN_MOVE_ITEM within the bag or KEY_STORAGE_MOVE_ITEM with the storage.
    static void moveItem(const char* key, const ItemMove& move);
    static void getEventShopInfo();
    static void buyEventShopItem(const std::string& type, int no);
};

}  // namespace game
