/*
 * Checks that the shop for real money can be left, tried again and filled with prices late, and
 * that receipts are stored until they are dealt with. The fixture holds the shop itself and puts
 * it on screen only when open() is called. Prices and stored orders live outside the screens, in
 * the store and the settings, so what one test leaves there can reach another.
 */
#include "core/ServerAddresses.h"
#include "core/Store.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "market/CashLayer.h"
#include "market/CashManager.h"
#include "market/PackageDealLayer.h"
#include "support/FindText.h"
#include "support/RunUntil.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

constexpr const char* PRODUCTS = R"({"itemList": [
    {"p_no": 1, "p_id": "rvk_diamond_1", "p_diamond_percent": 10}, {"p_no": 2, "p_id": "rvk_diamond_2", "i_no": 7}]})";

// Without a server for purchases.
class CashShopTest : public EmptyScreenTest {
protected:
    static constexpr Vec2 FIRST_PRODUCT{112, 77};

    void SetUp() override {
        EmptyScreenTest::SetUp();
        // Nothing is expected to listen at this local address, so an order really goes out and
        // fails, which is what waitForMessage() waits for.
        serverAddresses().game = "http://127.0.0.1:1";
        shop = CashLayer::create();
    }
    // Hides the open() of the base class. The RefPtr keeps the shop alive once it has left the
    // screen, so the same one can be opened twice and asked whether it is running.
    void open() const {
        root->addChild(shop);
        run(1);
    }
    bool waitForMessage() const {
        return runUntil([this] { return root->findChild<Alert>() != nullptr; });
    }

    RefPtr<CashLayer> shop;
};

TEST_F(CashShopTest, CanBeLeftWhateverTheServerSays) {
    open();
    EXPECT_EQ(lastKey(), "getCashShopInfo");
    refuse("getCashShopInfo", "closed");
    run(1);
    auto* refusal = root->findChild<Alert>();
    ASSERT_TRUE(refusal);
    handleBackKey();
    step();
    EXPECT_FALSE(shop->isRunning());

    open();
    // This time no answer has come at all, neither products nor a refusal.
    handleBackKey();
    step();
    EXPECT_FALSE(shop->isRunning());
}

TEST_F(CashShopTest, OffersItsProductsAgainWhenAnOrderFails) {
    open();
    answer("getCashShopInfo", PRODUCTS);
    run(1);
    for (int attempt = 1; attempt <= 2; ++attempt) {
        tap(FIRST_PRODUCT);
        ASSERT_TRUE(waitForMessage()) << attempt;
        root->findChild<Alert>()->removeFromParent();
        run(0.5f);
    }
}

// The store may take its time at the start of the game, or have been out of reach.
TEST_F(CashShopTest, ShowsPricesThatComeLate) {
    // The store is shared, so its prices are emptied here and again at the end. Until a price is
    // known, text 0143 stands in its place.
    store().setPrices(JsonDocument::parse("{}"));
    open();
    answer("getCashShopInfo", PRODUCTS);
    auto* offer = PackageDealLayer::create();
    root->addChild(offer);
    answer("getPackageDealInfo",
           R"({"packageInfo": {"p_no": 101, "p_id": "rvk_package_1"}, "itemList": [{"i_no": 8}]})");
    EXPECT_TRUE(findText(shop, text("0143")));

    CashManager::receivePrices(JsonDocument::parse(R"({"rvk_diamond_2": "$ 2", "rvk_package_1": "$ 5"})"));
    EXPECT_TRUE(findText(shop, "$ 2"));
    EXPECT_TRUE(findText(offer, text("0676", "$ 5")));
    store().setPrices(JsonDocument::parse("{}"));
}

TEST_F(CashShopTest, KeepsAReceiptUntilItIsAnswered) {
    const auto kept = [] { return Settings::getInstance()->getText("paidOrders"); };
    CashManager::getInstance()->buyCashItem({.recordNo = "7", .secretToken = "t", .message = "cancelled"});
    EXPECT_EQ(kept(), "");
    // The same order is delivered twice but kept once, told apart by its orderId. The quotation
    // marks are taken out of the message, while the receipt has to come back unchanged.
    for (int delivery = 0; delivery < 2; ++delivery)
        CashManager::getInstance()->buyCashItem(
            {.recordNo = "8", .secretToken = "t", .orderId = "A", .message = "a \"b\"", .receipt = "{\"x\": \"y\"}"});
    const JsonDocument orders = JsonDocument::parse(kept());
    ASSERT_EQ(orders.size(), 1);
    EXPECT_EQ(orders[0]["orderId"].asText(), "A");
    EXPECT_EQ(orders[0]["receipt"].asText(), "{\"x\": \"y\"}");
    EXPECT_EQ(orders[0]["msg"].asText(), "a b");
    CashManager::getInstance()->buyCashItem({.recordNo = "9", .secretToken = "t", .receipt = "r"});
    EXPECT_EQ(JsonDocument::parse(kept())[1]["orderId"].asText(), "NULL");
}

}  // namespace
}  // namespace game
