#pragma once

#include <string>

namespace game {

inline constexpr const char* KEY_GET_SALE_ITEM_LIST = "getSaleItemList";
inline constexpr const char* KEY_BUY_SHOP_ITEM = "buyShopItem";
inline constexpr const char* KEY_SELL_INVEN_ITEM = "sellInvenItem";
inline constexpr const char* KEY_INVEN_MOVE_ITEM = "invenMoveItem";
inline constexpr const char* KEY_STORAGE_MOVE_ITEM = "storageMoveItem";
inline constexpr const char* KEY_GET_CASH_SHOP_INFO = "getCashShopInfo";
inline constexpr const char* KEY_GET_PACKAGE_DEAL_INFO = "getPackageDealInfo";
inline constexpr const char* KEY_GET_EVENT_SHOP_INFO = "getEventShopInfo";
inline constexpr const char* KEY_BUY_EVENT_SHOP_ITEM = "buyEventShopItem";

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
