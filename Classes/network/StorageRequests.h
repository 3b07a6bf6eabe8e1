#pragma once

namespace game {

namespace request {

void getStorageItemList(int storageNo);

}  // namespace request

}  // namespace game
