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

namespace request {

void getCashShopInfo();
void getPackageDealInfo();
void getSaleItemList(int shopNo, int jNo);
void buyItem(int iNo, int count);
void sellItem(int rNo, int slotNo, int count);
// Moves an item. `key` is KEY_INVEN_MOVE_ITEM within the bag or KEY_STORAGE_MOVE_ITEM with the storage.
void moveItem(const char* key, const ItemMove& move);
void getEventShopInfo();
void buyEventShopItem(const std::string& type, int no);

}  // namespace request

}  // namespace game
