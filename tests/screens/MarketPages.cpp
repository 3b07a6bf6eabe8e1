/*
 * Shows the diamond shop as two gallery pages, with and without the purchase event. Prices and the
 * event flag are in place before CashLayer is created. The products come afterwards, as the reply
 * to getCashShopInfo.
 */
#include "core/Store.h"
#include "market/CashLayer.h"
#include "model/Player.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"

namespace game {
namespace {

// Each p_id needs a price under the same key in setPrices: rvk_diamond_3 pairs 1200 diamonds with
// ₩12,000. Products 1 and 2 have no i_ fields, while 3 to 5 bring an item too.
constexpr const char* PRODUCTS = R"({"itemList": [
    {"p_no": 1, "p_id": "rvk_diamond_1", "p_diamond_cnt": 100, "p_diamond_percent": 0},
    {"p_no": 2, "p_id": "rvk_diamond_2", "p_diamond_cnt": 550, "p_diamond_percent": 10},
    {"p_no": 3, "p_id": "rvk_diamond_3", "p_diamond_cnt": 1200, "p_diamond_percent": 20, "i_no": 2, "i_imgNo": 2,
     "i_type": "USE", "i_isBundle": 1, "i_cnt": 5, "i_grade": 2},
    {"p_no": 4, "p_id": "rvk_diamond_4", "p_diamond_cnt": 3900, "p_diamond_percent": 30, "i_no": 7, "i_imgNo": 7,
     "i_type": "ETC", "i_grade": 3},
    {"p_no": 5, "p_id": "rvk_diamond_5", "p_diamond_cnt": 7500, "p_diamond_percent": 50, "i_no": 9, "i_imgNo": 9,
     "i_type": "CONSUME", "i_grade": 5}]})";

template <bool IS_EVENT>
void showDiamondShop(Gallery& gallery) {
    loadGameData();
    store().setPrices(
        JsonDocument::parse(R"({"rvk_diamond_1": "₩1,200", "rvk_diamond_2": "₩5,900", "rvk_diamond_3": "₩12,000",
                                "rvk_diamond_4": "₩36,000", "rvk_diamond_5": "US$49.99"})"));
    gallery.showLandscape();
    // Written for both pages because player() is shared: without the false, a flag set by the
    // event page could linger.
    player().isPurchaseEventRunning = IS_EVENT;
    gallery.show(CashLayer::create());
    gallery.run(0.1f);
    gallery.answer("getCashShopInfo", PRODUCTS);
    gallery.run(2);
}

const GalleryPage diamondShop("diamond_shop", showDiamondShop<false>);
const GalleryPage diamondEvent("diamond_shop_event", showDiamondShop<true>);

}  // namespace
}  // namespace game
