#pragma once

namespace game {

struct StorageRequests {
    static void getStorageItemList(int storageNo);
};

}  // namespace game
