#include "network/StorageRequests.h"

#include "constants/RequestKeys.h"
#include "network/Request.h"

namespace game {

void StorageRequests::getStorageItemList(int storageNo) {
    ask("storage", KEY_GET_STORAGE_ITEM_LIST, {{"storageNo", storageNo}});
}

}  // namespace game
