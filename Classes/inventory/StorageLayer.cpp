#include "inventory/StorageLayer.h"

#include <utility>

#include "core/Texts.h"
#include "inventory/InvenLayer.h"
#include "model/GameData.h"
#include "network/StorageRequests.h"
#include "toolkit/ShortMessages.h"

namespace game {

bool StorageLayer::init(int storageNo) {
    _storageNo = storageNo;
    return ListPage::init();
}

void StorageLayer::build() {
    makeFrame(text("0019"), HALF_WIDTH);
    _table = ItemTableLayer::addTo(
        getFrame(),
        {.look = ItemTableLook::Storage,
         .chooseMenu = [](const Item& item) { return item.getType() == "CONSUME" ? MENU_CONSUMABLE : MENU_GOODS; },
         .onAction = [this](ItemAction action, Item* item) { act(action, item); },
         .getHand = [this] { return getBag() ? &getBag()->getHand() : nullptr; }});
}

void StorageLayer::ask() {
    request::getStorageItemList(_storageNo);
}

void StorageLayer::act(ItemAction action, Item* item) {
    if (action == ItemAction::Use) {
        showError(text("0920"));
    } else if (getBag()) {
        getBag()->act(action, item, _table);
    }
}

// Moves and sales come back to the bag, which keeps the books of both.
void StorageLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<StorageLayer> REPLIES[] = {{KEY_GET_STORAGE_ITEM_LIST, &StorageLayer::onList}};
    // The player may have turned to another tab meanwhile.
    if (message.mayAnswer("storageNo", _storageNo)) answer(this, REPLIES, message);
}

void StorageLayer::onList(const ServerMessage& message) {
    const int pageSize = gameData().getGameConfig().storageSlotCount;
    ItemSlots items(pageSize, 0, (_storageNo - 1) * pageSize);
    items.read(message["storageItemList"]);
    _table->setItems(std::move(items));
}

}  // namespace game
