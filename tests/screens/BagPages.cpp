/*
 * Shows the storage and the small menus that open at an item's slot. The storage pages open the
 * building, answer its request for items and then play a finger on the bag at the right. The menu
 * pages need no building: showMenus sets up to six menus side by side, each on an empty node that
 * stands in for a page.
 */
#include <vector>

#include "constants/ScreenSizes.h"
#include "engine/base/Director.h"
#include "engine/scene/TouchDispatcher.h"
#include "inventory/InvenLayer.h"
#include "inventory/QuickMenu.h"
#include "model/StructureNo.h"
#include "screens/Building.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// The cast gives null if the right side is no InvenLayer; callers use the result unchecked.
InvenLayer* openStorage(Gallery& gallery) {
    MenuLayer* menu = openBuilding(gallery, STRUCTURE_STORAGE, 1);
    gallery.answer(
        "getStorageItemList",
        R"({"storageItemList": )" +
            describeItems(R"([{"no": 19, "slotNo": 1}, {"no": 2, "slotNo": 2, "count": 60}, {"no": 57, "slotNo": 4},
                          {"no": 44, "slotNo": 5, "enchant": 11, "grade": 5}, {"no": 48, "slotNo": 12}])",
                          0) +
            "}");
    return dynamic_cast<InvenLayer*>(menu->getRight());
}

void touch(Gallery& gallery, Vec2 from, Vec2 to, bool lets) {
    TouchDispatcher& fingers = Director::getInstance()->getTouchDispatcher();
    fingers.touchBegan(1, from);
    if (to != from) gallery.run(0.2f);
    fingers.touchMoved(1, to);
    if (lets) fingers.touchEnded(1, to);
    gallery.run(0.5f);
}

const GalleryPage storage("storage", [](Gallery& gallery) { openStorage(gallery); });

const GalleryPage storageMenu("storage_menu", [](Gallery& gallery) {
    const Vec2 slot = centreOf(openStorage(gallery)->getItemTable()->getSlotRect(4));
    touch(gallery, slot, slot, true);
});

const GalleryPage storageDrag("storage_drag", [](Gallery& gallery) {
    const InvenLayer* bag = openStorage(gallery);
    touch(gallery, centreOf(bag->getItemTable()->getSlotRect(2)), {150, 120}, false);
});

struct ShownMenu {
    QuickMenuKind type;
    // An index into the two items that showMenus makes: 0 is number 19, 1 is number 57.
    int item;  // a weapon or some bread
};

void showMenus(Gallery& gallery, const std::vector<ShownMenu>& menus) {
    // Comes before the items are made, so that the game's data is there for them.
    loadGameData();
    gallery.showLandscape();
    const JsonDocument items =
        JsonDocument::parse(describeItems(R"([{"no": 19, "slotNo": 1}, {"no": 57, "slotNo": 2, "count": 3}])", 5));
    const float bottom = Director::getInstance()->getVisibleOrigin().y;
    // The ratio of the visible height to the design's; it scales the nodes and the slots' places
    // alike, and is 1 where both heights are equal.
    const float low = Director::getInstance()->getVisibleSize().height / DESIGN_SIZE.height;
    int place = 0;
    for (const auto& [type, item] : menus) {
        Node* corner = gallery.show(Node::create());
        corner->setContentSize({171, 320});
        corner->setScale(0.85f * low);
        // All nodes stand at the bottom, in three columns: place 4 is in column 1, at x = 152.
        corner->setPosition(-8 + 160.0f * static_cast<float>(place % 3), bottom);
        // Only the slot tells the rows apart: places 0 to 2 have it at 298, the rest at 168. A
        // seventh menu would fall on the fourth.
        const Rect slot{corner->getPositionX() + 70 * low, bottom + (place < 3 ? 298.0f : 168.0f) * low, 36, 10 * low};
        QuickMenu::open(corner, {.type = type, .item = Item::create(items[item]), .slot = slot});
        ++place;
    }
}

// Some of the many kinds.
const GalleryPage menus("item_menus", [](Gallery& gallery) {
    showMenus(gallery, {{MENU_OFFER, 0},
                        {MENU_GOODS, 1},
                        {MENU_GEAR_BESIDE_CHARACTER, 0},
                        {MENU_BESIDE_AUCTION, 1},
                        {MENU_REWARD_SHOP, 0},
                        {MENU_OFFER_OF_MY_ACCOUNT, 0}});
});
const GalleryPage moreMenus("item_menus_more", [](Gallery& gallery) {
    // Six again, which fills both rows.
    showMenus(gallery, {{MENU_GOODS_BESIDE_STORAGE, 0},
                        {MENU_TO_LOOK_AT, 0},
                        {MENU_BESIDE_FRINGS, 1},
                        {MENU_FRING_FOOD, 1},
                        {MENU_FED, 1},
                        {MENU_IN_DEVIL_CUBE, 0}});
});

}  // namespace
}  // namespace game
