/*
 * Answers a work screen's questions about the bag, with 0 or null while there is no bag, and
 * remembers the popup last set so that it can be closed.
 */
#include "inventory/ItemTaker.h"

#include <utility>

#include "inventory/InvenLayer.h"
#include "toolkit/Alert.h"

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
    // Items that lie on the work screen still take up their slots here.
    return table->getOpenCount() - table->getItems().countItems();
}

void ItemTaker::askAboutItem(AlertOptions question) {
    setQuestion(Alert::show(std::move(question)));
}

void ItemTaker::closeQuestion() {
    // The member is cleared first, so a second call finds nothing to remove.
    if (const RefPtr<Node> question = std::exchange(_question, nullptr)) question->removeFromParent();
}

}  // namespace game
