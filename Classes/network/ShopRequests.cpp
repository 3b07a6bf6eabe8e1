/*
 * Sends the requests of the "shop" module. Cash shop and package deals are asked for the account
 * alone, while buying and selling items go through `trade`, whose answers update gold and
 * diamonds.
 */
#include "network/ShopRequests.h"

#include "model/Me.h"
#include "network/Request.h"
#include "platform/JNIManager.h"

namespace game {
namespace {

constexpr int SLOTS_A_STORAGE = 20;

}  // namespace

namespace request {

void getCashShopInfo() {
    askAsAccount("shop", KEY_GET_CASH_SHOP_INFO, {{"type", JNI::JNIManager::getMarketType()}});
}

void getPackageDealInfo() {
    askAsAccount("shop", KEY_GET_PACKAGE_DEAL_INFO, {{"type", JNI::JNIManager::getMarketType()}});
}

void getSaleItemList(int shopNo, int jNo) {
    ask("shop", KEY_GET_SALE_ITEM_LIST, {{"shopNo", shopNo}, {"jNo", jNo}});
}

void buyItem(int iNo, int count) {
    trade("shop", KEY_BUY_SHOP_ITEM, {{"iNo", iNo}, {"count", count}});
}

void sellItem(int rNo, int slotNo, int count) {
    trade("shop", KEY_SELL_INVEN_ITEM, {{"rNo", rNo}, {"slotNo", slotNo}, {"count", count}});
}

void moveItem(const char* key, const ItemMove& move) {
    // Compares the characters, so a key with the same text from elsewhere counts too.
    const bool inBag = std::string_view(key) == KEY_INVEN_MOVE_ITEM;
    // The server counts the slots through all storage pages, 20 a page: slot 5 of page 3 is (3 -
    // 1) * 20 + 5 = 45. In the bag, or with page 0, the slot stays as it is.
    const int firstSlot = inBag || move.storageNo == 0 ? 0 : (move.storageNo - 1) * SLOTS_A_STORAGE;
    ask("shop", key,
        {{"rNo", move.rNo},
         {"itemCNo", move.itemCNo},
         {"slotNo", move.slotNo},
         {"count", move.count},
         {"storageNo", move.storageNo},
         {"targetcNo", inBag ? myNo() : 0},
         {"targetSlotNo", firstSlot + move.targetSlotNo}});
}

void getEventShopInfo() {
    ask("shop", KEY_GET_EVENT_SHOP_INFO);
}

void buyEventShopItem(const std::string& type, int no) {
    ask("shop", KEY_BUY_EVENT_SHOP_ITEM, {{"type", type}, {"no", no}});
}

}  // namespace request
}  // namespace game
