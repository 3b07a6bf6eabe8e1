/*
 * Defines the gallery pages for the shop, gambling, the rewards of a battle and the offers that
 * open over the village. Most of them open a screen, put a ServerQuestion to the local server and
 * hand the reply to the gallery, so few replies are written out by hand. openShelf does this for a
 * tab of a building and openOverVillage for a popup. The question can carry the state of account
 * and character that the reply is to be based on.
 */
#include "core/Screens.h"
#include "core/Store.h"
#include "core/Texts.h"
#include "inventory/InvenLayer.h"
#include "market/DealOfDevilLayer.h"
#include "market/DevilCubeLayer.h"
#include "market/EventShopLayer.h"
#include "market/FreeDiamondLayer.h"
#include "market/PackageDealLayer.h"
#include "market/RewardShopLayer.h"
#include "market/ShopPage.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "screens/Building.h"
#include "screens/Gallery.h"
#include "screens/LocalServer.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/Layout.h"
#include "village/HotTimeLayer.h"
#include "village/VillageScene.h"

// Wherever players spend what they have earned.
namespace game {
namespace {

// --- Beside the bag ---

MenuLayer* openShelf(Gallery& gallery, int structureNo, int tab, const ServerQuestion& question) {
    // The wallet is set on the player directly, apart from the account that a question gives the
    // server. Where the two should agree, as with the 7 seals of devil_cube, the number has to be
    // given in both places.
    MenuLayer* menu = openBuilding(gallery, structureNo, tab);
    player().setWallet(JsonDocument::parse(R"({"gold": 48250, "diamond": 870, "seal": 7})"));
    gallery.receive(askServer(question));
    gallery.run(0.5f);
    return menu;
}

void touchGood(Gallery& gallery, const MenuLayer* menu, int slot) {
    // Expects a menu whose left page is a ShopPage with an ItemTableLayer as its drop area, as
    // neither cast is checked. The table is asked where the slot lies, so the tap follows the
    // layout.
    auto* page = dynamic_cast<ShopPage*>(menu->getLeft());
    gallery.tap(centreOf(dynamic_cast<const ItemTableLayer*>(page->getDropArea())->getSlotRect(slot)));
    gallery.run(0.5f);
}

const ServerQuestion GOODS{.module = "shop",
                           .request = "getSaleItemList",
                           .params = R"({"shopNo": 2})",
                           .account = R"({"structures": {"2": 5}})",
                           .character = R"({"level": 12})"};
const GalleryPage shop("shop", [](Gallery& gallery) { openShelf(gallery, STRUCTURE_SHOP, 2, GOODS); });

const GalleryPage shopMenu("shop_menu", [](Gallery& gallery) {
    touchGood(gallery, openShelf(gallery, STRUCTURE_SHOP, 2, GOODS), 5);
});

const GalleryPage shopQuestion("shop_question", [](Gallery& gallery) {
    touchGood(gallery, openShelf(gallery, STRUCTURE_SHOP, 2, GOODS), 5);
    gallery.tapText(text("0006"));
    gallery.run(1);
});

// gambles(2), for example, asks with {"gambleNo": 2} and leaves account and character at their
// defaults.
ServerQuestion gambles(int no) {
    return {.module = "gamble", .request = "getGambleItemList", .params = formatText(R"({"gambleNo": %d})", no)};
}

const GalleryPage gamble("gamble", [](Gallery& gallery) {
    touchGood(gallery, openShelf(gallery, STRUCTURE_GAMBLE, 1, gambles(1)), 4);
});

const GalleryPage gambleBoxes("gamble_boxes",
                              [](Gallery& gallery) { openShelf(gallery, STRUCTURE_GAMBLE, 2, gambles(2)); });

const GalleryPage gamblePrize("gamble_prize", [](Gallery& gallery) {
    openShelf(gallery, STRUCTURE_GAMBLE, 2, gambles(2));
    // No tap makes this purchase: its reply is handed in directly once the list has been received,
    // and the page stops 3.5 seconds later.
    gallery.receive(askServer({.module = "gamble", .request = "buyGambleItem", .params = R"({"rNo": 5101})"}));
    gallery.run(3.5f);
});

const GalleryPage devilCube("devil_cube", [](Gallery& gallery) {
    openShelf(gallery, STRUCTURE_GAMBLE, 3,
              {.module = "gamble", .request = "getDevilCubeList", .account = R"({"seal": 7, "devilCube": [
                    {"rNo": 1, "no": 18, "count": 1, "enchant": 7, "owner": 5},
                    {"rNo": 2, "no": 1412, "count": 1, "owner": 5}, {"rNo": 3, "no": 40, "count": 1, "owner": 6}]})"});
});

const GalleryPage rewardShop("reward_shop", [](Gallery& gallery) {
    // Behind it, the village would tell of itself.
    openBuilding(gallery, STRUCTURE_SHOP, 0)->removeFromParent();
    // The 5 is also the clearNo that the request below asks for and that each mail carries, so
    // they have to change together.
    gallery.show(RewardShopLayer::open(RewardSource::Battle, 5, {}));
    // The guide may not be there, so it is looked for first; it is taken away so that it does not
    // lie over the shop.
    if (auto* guide = screens().getRoot()->findChild<DescriptionLayer>()) guide->removeFromParent();
    fillBag(gallery, R"([{"no": 10, "slotNo": 1, "enchant": 3}, {"no": 26, "slotNo": 2},
                                      {"no": 57, "slotNo": 3, "count": 3}, {"no": 51, "slotNo": 4, "count": 24},
                                      {"no": 30, "slotNo": 5}, {"no": 33, "slotNo": 6}, {"no": 32, "slotNo": 7},
                                      {"no": 106, "slotNo": 8, "count": 2}])",
            8);
    gallery.receive(askServer({.module = "dungeonLobby",
                               .request = "getBattleRewardInvenList",
                               .params = R"({"clearNo": 5})",
                               .account = R"({"mail": [{"no": 1, "clearNo": 5, "place": 0, "itemNo": 18, "count": 1},
                                        {"no": 2, "clearNo": 5, "place": 1, "itemNo": 52, "count": 3},
                                        {"no": 3, "clearNo": 5, "place": 2, "itemNo": 313, "count": 1}]})"}));
    gallery.run(1);
});

// --- Over the village ---

template <class Popup>
void openOverVillage(Gallery& gallery, const ServerQuestion& question) {
    // Popup must have a create() that works without arguments. It gets half a second before the
    // reply and two seconds after it.
    gallery.enterVillage()->open(Popup::create());
    gallery.run(0.5f);
    gallery.receive(askServer(question));
    gallery.run(2);
}

// A format for formatText, whose %d becomes the number of clears. With deals(13) that number is 3
// above the 10 kept in devilDeals, and with deals(15) it is 5 above.
constexpr const char* CHAIN = R"({"devilDeals": {"phase": 2, "since": 1578291300000, "clears": 10},
    "achievements": {"ever": {"deeds": {"clear": %d}, "announced": [], "received": []}}})";
ServerQuestion deals(int clears) {
    return {.module = "gamble", .request = "getDealOfDevilList", .character = formatText(CHAIN, clears)};
}

const GalleryPage devilDeals("devil_deals",
                             [](Gallery& gallery) { openOverVillage<DealOfDevilLayer>(gallery, deals(13)); });

void openDeal(Gallery& gallery) {
    openOverVillage<DealOfDevilLayer>(gallery, deals(15));
    // This is a fixed point on the screen, so a change in the popup's layout can make the tap miss
    // the deal.
    gallery.tap({190, 180});
    gallery.run(2);
}

const GalleryPage devilDeal("devil_deal", openDeal);

const GalleryPage devilDealDone("devil_deal_done", [](Gallery& gallery) {
    openDeal(gallery);
    gallery.answer("dealOfDevil", R"({"gold": 48250, "diamond": 790})");
    gallery.run(2);
});

const GalleryPage eventShop("event_shop", [](Gallery& gallery) {
    openOverVillage<EventShopLayer>(gallery,
                                    {.module = "shop", .request = "getEventShopInfo", .account = R"({"eventPoints": 84,
                                                  "eventShop": {"month": "2020-01", "counts": {"107": 5}}})"});
});

const GalleryPage packageOffer("package_offer", [](Gallery& gallery) {
    // The prices are given to the store before the popup is created, as the question to the server
    // does not mention them.
    store().setPrices(
        JsonDocument::parse(R"({"rvk_package_1": "₩5,900", "rvk_package_2": "₩12,000", "rvk_package_3": "₩24,000",
                                "rvk_package_4": "₩36,000"})"));
    openOverVillage<PackageDealLayer>(gallery, {.module = "shop", .request = "getPackageDealInfo"});
});

const GalleryPage hotTime("hot_time", [](Gallery& gallery) {
    gallery.enterVillage()->open(HotTimeLayer::create());
    gallery.run(2);
});

const GalleryPage freeDiamonds("free_diamonds", [](Gallery& gallery) {
    VillageScene* village = gallery.enterVillage();
    // This comes after enterVillage and before the layer is created, so that the layer opens on
    // these three games: one marked new, one plain and one marked as received.
    gameData().setFreeDiamondGames(
        {{.number = 1, .cnt = 10, .isNew = 1, .name = inLanguage("등불지기의 밤", "The Lantern Keeper")},
         {.number = 2, .cnt = 10, .name = inLanguage("고래섬 낚시꾼", "Anglers of Whale Isle")},
         {.number = 3, .cnt = 5, .name = inLanguage("퍼즐 정원", "Puzzle Garden"), .isReceived = true}});
    village->open(FreeDiamondLayer::create());
    gallery.run(2);
});

}  // namespace
}  // namespace game
