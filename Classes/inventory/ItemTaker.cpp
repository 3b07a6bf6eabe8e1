#include "inventory/ItemTaker.h"

#include "inventory/InvenLayer.h"

namespace game {

void ItemTaker::refreshBag() const {
    if (_bag) _bag->refresh();
}

int ItemTaker::countInBag(const Item& material) const {
    return _bag ? _bag->getItemTable()->getItems().countFor(material) : 0;
}

Item* ItemTaker::findInBag(int rNo) const {
    return _bag ? _bag->getItemTable()->getItems().find(rNo) : nullptr;
}

int ItemTaker::countFreeSlots() const {
    if (!_bag) return 0;
    const ItemTableLayer* table = _bag->getItemTable();
    return table->getOpenCount() - table->getItems().countItems();
}

}  // namespace game
