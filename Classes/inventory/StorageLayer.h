#pragma once

#include "inventory/ItemTableLayer.h"
#include "inventory/ItemTaker.h"
#include "toolkit/ListPage.h"

namespace game {

// A page of the storage, beside the bag. The account's characters share it.
class StorageLayer : public ListPage, public ItemTaker {
public:
    // Pages count from 1.
    static StorageLayer* create(int storageNo) { return make<StorageLayer>(storageNo); }

    bool init(int storageNo);

    bool wantsItem(const Item&) const override { return false; }
    const Node* getDropArea() const override { return nullptr; }
    bool takeItem(Item*) override { return false; }
    ItemTableLayer* getItemTable() override { return _table; }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void act(ItemAction action, Item* item);
    void onList(const ServerMessage& message);

    int _storageNo = 1;
    ItemTableLayer* _table = nullptr;
};

}  // namespace game
