/*
 * Asks for the items of one storage page, with the loading icon.
 */
#include "network/StorageRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void getStorageItemList(int storageNo) {
    ask("storage", KEY_GET_STORAGE_ITEM_LIST, {{"storageNo", storageNo}});
}

}  // namespace request
}  // namespace game
