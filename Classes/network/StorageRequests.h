#pragma once

namespace game {

inline constexpr const char* KEY_GET_STORAGE_ITEM_LIST = "getStorageItemList";

namespace request {

void getStorageItemList(int storageNo);

}  // namespace request

}  // namespace game
