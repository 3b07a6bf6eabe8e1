/*
 * Wraps an item's icon in a button of the same size, whose press passes the item to `showDetails`.
 */
#include "toolkit/ItemButton.h"

#include "core/Doors.h"
#include "model/Item.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/Popup.h"

namespace game {

RVKControlButton* makeItemButton(Item* item, bool showCount, void (*showDetails)(Item* item)) {
    Node* icon = makeItemIcon(*item, showCount, true);
    // The callback holds a reference of its own, so the item lives as long as the button can be
    // pressed.
    RVKControlButton* button = makeButton(
        {.size = icon->getContentSize(), .onClick = [showDetails, kept = RefPtr<Item>(item)] { showDetails(kept); }});
    addAt(button, icon, centreOf(button));
    return button;
}

void showItemDetails(Item* item) {
    // Without an item or a registered door nothing opens.
    if (item && doors().itemInfo) openPopup(doors().itemInfo(item));
}

}  // namespace game
