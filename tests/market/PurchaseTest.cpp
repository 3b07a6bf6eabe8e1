/*
 * Buys, sells and trades in every shop of the village, with the server's answers written by hand.
 * A shop page stands beside the bag and needs an answer for the bag as well as one for its own
 * list; the event shop and the devil's deals open as popups without a bag. One table takes seven
 * kinds of purchase through a second touch, a refusal and a lost answer. The tests after it treat
 * what is peculiar to a single shop. In all of them the wallet follows the server, and requests
 * are told apart by their keys.
 */
#include <functional>
#include <string>
#include <vector>

#include "core/Texts.h"
#include "lib/Strings.h"
#include "market/DealOfDevilLayer.h"
#include "market/DevilCubeLayer.h"
#include "market/EventShopLayer.h"
#include "market/GambleLayer.h"
#include "market/RewardShopLayer.h"
#include "market/ShopLayer.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "network/GambleRequests.h"
#include "support/FindText.h"
#include "support/game/BesideBagTest.h"
#include "support/game/ItemEntry.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"
#include "toolkit/QuantityInputPopup.h"
#include "village/MenuLayer.h"

namespace game {
namespace {

// One item with the members that the different lists ask for, so the same text can fill the shop,
// the gamble, the rewards, the cube, the event shop and the bag. Its numbers differ (26, 5001, 31,
// 9), which shows which of them a request has used.
constexpr const char* CAP =
    R"({"i_no": 26, "i_name": "Cap", "i_type": "EQUIP", "i_slotNo": 1, "i_cnt": 1, "gambleNo": 5001,
    "i_price": 60, "i_priceType": "GOLD", "rewardNo": 31, "r_no": 9, "i_ownerNo": 5, "type": "ITEM", "eventPrice": 60,
    "maxCnt": 9})";
// The bundle flag makes the shops ask how many are wanted; the cap is bought without that
// question.
constexpr const char* POTION = R"({"i_no": 51, "i_name": "Potion", "i_type": "USE", "i_isBundle": 1, "i_slotNo": 1,
    "i_cnt": 1, "gambleNo": 5111, "i_price": 60, "i_priceType": "GOLD"})";
// The count reached equals the count required, and the deal is open and in time, so only the cost
// of 60 is left to settle.
constexpr const char* DEAL = R"({"dv_no": 1, "dv_title": "Pact", "dv_cost": 60, "dv_seal": 3, "dv_clear_cnt": 3,
    "clear_cnt": 3, "isOpen": 1, "isTimeValid": 1, "isCntValid": 1, "rewardInfo": {"i_no": 26, "i_name": "Cap"}})";

class PurchaseTest : public BesideBagTest {
protected:
    PurchaseTest() : BesideBagTest(ScreenRole::Village) {}

    void SetUp() override {
        BesideBagTest::SetUp();
        Settings::getInstance()->setBool("TEMPSHOP", true);
        // The same number of slots as in the answers for the bag.
        gameData().getGameConfig().invenSlotCount = 8;
        signIn(R"({"c_no": 5, "c_level": 10, "j_no": 1})");
        setWallet(100, 100);
    }
    void TearDown() override {
        setWallet(0, 0);
        BesideBagTest::TearDown();
    }

    static void answerBag() {
        answer("getInvenList", std::string(R"({"slotCnt": 8, "invenItemList": [)") + CAP + "]}");
    }
    template <class T>
    void openShop(int structureNo, T* page) {
        // Whatever was open before goes first; otherwise touches and searches for texts could
        // reach the old page. The page's own list is not answered here, which is left to the
        // caller.
        root->removeAllChildren();
        openBesideBag(structureNo, page);
        answerBag();
    }
    void openOver(Popup* popup) {
        root->removeAllChildren();
        open(popup);
    }

    // The first slot of the page beside the bag.
    static void touchGood() {
        tap(Vec2{30, 215});
        run(0.3f);
    }
};

TEST_F(PurchaseTest, GoodsMayCostBillions) {
    setWallet(3'000'000'000, 0);
    openShop(STRUCTURE_SHOP, ShopLayer::create(1));
    // 3,000,000,000 doesn't fit into a signed 32-bit number, whose highest value is 2,147,483,647.
    // The wallet holds exactly the price, so a wrapped number on either side would show in the
    // texts or stop the purchase.
    answer("getSaleItemList",
           R"({"shopItemList": [)" + replaceAll(CAP, R"("i_price": 60)", R"("i_price": 3000000000)") + "]}");
    touchGood();
    EXPECT_TRUE(canRead("3,000,000,000"));
    press(text("0006"));
    EXPECT_TRUE(canRead("3000000000"));
    confirm();
    EXPECT_EQ(lastKey(), "buyShopItem");
}

TEST_F(PurchaseTest, TheShopTradesAsManyAsWereTyped) {
    const auto type = [this](int count) {
        auto* pad = root->findChild<QuantityInputPopup>();
        // A failed ASSERT leaves only this lambda; the test itself goes on.
        ASSERT_TRUE(pad);
        pad->pressKey(count);
        pad->pressKey(QuantityInputPopup::KEY_OK);
        run(0.3f);
    };
    setWallet(250, 0);
    openShop(STRUCTURE_SHOP, ShopLayer::create(1));
    answer("getSaleItemList", std::string(R"({"shopItemList": [)") + POTION + "]}");
    touchGood();
    press(text("0006"));
    // Three potions cost 180 of the 250 gold. The typed number is agreement enough for buying,
    // while the sale below asks once more.
    type(3);
    EXPECT_EQ(lastKey(), "buyShopItem");
    EXPECT_EQ(lastRequest()["count"].asInt(), 3);

    refuse("buyShopItem");
    closeAlerts();
    answer("getInvenList", R"({"slotCnt": 8, "invenItemList": [)" +
                               describeItem({.rNo = 4, .no = 42, .type = "MATERIAL", .slotNo = 1, .count = 9}) + "]}");
    tap(slotOf(0));
    // The search is limited to the bag, as the page beside it may show the same word.
    press(text("0005"), bag);
    type(2);
    confirm();
    EXPECT_EQ(lastKey(), "sellInvenItem");
    EXPECT_EQ(lastRequest()["count"].asInt(), 2);
}

// Whoever pays, pays once: a second touch does nothing while the answer is under way, a refusal leaves everything as it
// was, a lost answer is made up for by what the server says afterwards, and the player can always go on.
TEST_F(PurchaseTest, MoneyIsNeverLostDoubledOrInvented) {
    const std::string cap = std::string("[") + CAP + "]";
    const auto buyGood = [this] {
        touchGood();
        press(text("0006"));
        confirm();
    };
    // The actions are closures, hence std::function. They refer to cap and to the fixture, so the
    // table is of use only within this test.
    const struct {
        const char* key;
        std::function<void()> open;
        std::function<void()> act;
        const char* askedAgain;  // after a lost answer
    } CASES[] = {
        {"buyShopItem",
         [&] {
             openShop(STRUCTURE_SHOP, ShopLayer::create(1));
             answer("getSaleItemList", R"({"shopItemList": )" + cap + "}");
         },
         buyGood, "getInvenList"},
        {"buyGambleItem",
         [&] {
             openShop(STRUCTURE_GAMBLE, GambleLayer::create(1));
             answer("getGambleItemList", R"({"gambleItemList": )" + cap + "}");
         },
         buyGood, "getGambleItemList"},
        {"getBattleRewardItem",
         [&] {
             openShop(STRUCTURE_SHOP, make<RewardShopLayer>(RewardSource::Battle, 5));
             answer("getBattleRewardInvenList", R"({"rewardList": )" + cap + "}");
         },
         [this] {
             touchGood();
             press(text("0007"));
             confirm();
         },
         "getBattleRewardInvenList"},
        {"takeoutDevilCube",
         [&] {
             openShop(STRUCTURE_GAMBLE, DevilCubeLayer::create());
             answer("getDevilCubeList", R"({"itemList": )" + cap + "}");
         },
         [this] {
             // The place of the first item in the cube.
             tap(Vec2{58, 180});
             run(0.3f);
             press(text("devilCubeTakeOut"));
             confirm();
         },
         "getDevilCubeList"},
        {"registerDevilCube", [&] { openShop(STRUCTURE_GAMBLE, DevilCubeLayer::create()); },
         [this] {
             tap(slotOf(0));
             run(0.3f);
             press(text("0008"));
             // The cube names its price first; only after this answer is there a question to
             // confirm.
             answer("getPriceDevilCube", R"({"devilCubePrice": 2})");
             confirm();
         },
         "getDevilCubeList"},
        {"buyEventShopItem",
         [&] {
             openOver(EventShopLayer::create());
             answer("getEventShopInfo", R"({"eventItemCnt": 200, "rewardList": )" + cap + "}");
         },
         [this] {
             press("Cap");
             confirm();
         },
         "getEventShopInfo"},
        {"dealOfDevil",
         [&] {
             openOver(DealOfDevilLayer::create());
             answer("getDealOfDevilList", std::string(R"({"devilShopList": [)") + DEAL + "]}");
         },
         [this] {
             // After a refusal the deal may still be unfolded. Then it must not be touched again,
             // and the cost can be pressed at once.
             if (!findText(root, text("0958"))) press("Pact");
             press("60");
         },
         "getDealOfDevilList"},
    };
    for (const auto& [key, open, act, askedAgain] : CASES) {
        SCOPED_TRACE(key);
        setWallet(100, 100);
        open();
        sent.clear();
        act();
        ASSERT_EQ(lastKey(), key);

        // What others say ends no waiting.
        push("chatMsg", R"({"msg": "hello"})");
        closeAlerts();
        // Touches whichever button this shop has, and agrees if a question comes up. Still only
        // one request may have been sent.
        for (const char* label : {"0006", "0007", "0960"})
            if (Node* button = findText(root, text(label))) tap(button);
        if (root->findChild<Alert>()) confirm();
        EXPECT_EQ(countSent(key), 1u);

        refuse(key, "no", R"({"gold": 100})");
        EXPECT_TRUE(findText(root, "no"));
        // Nothing was deducted when the request went out, so there is nothing to give back.
        EXPECT_EQ(player().getGold(), 100);
        closeAlerts();

        act();
        EXPECT_EQ(countSent(key), 2u) << "again after a refusal";
        sent.clear();
        // The second purchase went through, but its answer was lost with the connection. The
        // wallet that comes with the new sign-in shows it, 100 less 60 being 40, and the page asks
        // once for its list to learn the rest.
        reconnect(R"({"gold": 40, "diamond": 100})");
        run(0.6f);
        EXPECT_EQ(countSent(askedAgain), 1u);
        EXPECT_EQ(player().getGold(), 40);
        EXPECT_FALSE(network()->isLoading() && countSent(askedAgain) == 0);
    }
}

TEST_F(PurchaseTest, WhoeverHasTooLittleIsToldAndSendsNothing) {
    const std::string cap = std::string("[") + CAP + "]";
    openShop(STRUCTURE_SHOP, ShopLayer::create(1));
    answer("getSaleItemList", R"({"shopItemList": )" + cap + "}");
    // One gold too few, and further down exactly enough: the first touch ends with a message, the
    // second with a question.
    setWallet(59, 0);
    sent.clear();
    touchGood();
    press(text("0006"));
    EXPECT_TRUE(findText(root, text("0144")));
    EXPECT_TRUE(sent.empty());
    setWallet(60, 0);
    touchGood();
    press(text("0006"));
    EXPECT_TRUE(findText(root, text("0151")));
}

TEST_F(PurchaseTest, StacksAreBoughtByTheNumberOfTheirPlace) {
    openShop(STRUCTURE_GAMBLE, GambleLayer::create(2));
    answer("getGambleItemList", std::string(R"({"gambleItemList": [)") + POTION + "]}");
    setWallet(250, 0);
    // 250 gold pay for 4 potions at 60, as a fifth would need 300. Zero closes the pad without a
    // request.
    for (const int count : {0, 4}) {
        sent.clear();
        touchGood();
        press(text("0006"));
        auto* pad = root->findChild<QuantityInputPopup>();
        ASSERT_TRUE(pad);
        EXPECT_EQ(pad->getMaximum(), 4);
        pad->pressKey(count);
        pad->pressKey(QuantityInputPopup::KEY_OK);
        run(0.3f);
        EXPECT_EQ(sent.empty(), count == 0);
    }
    EXPECT_EQ(lastKey(), "buyShopItem");
    // The request carries the gambleNo, not the i_no of 51, though it goes out under the key of
    // the ordinary shop.
    EXPECT_EQ(lastRequest()["iNo"].asInt(), 5111);
    EXPECT_EQ(lastRequest()["count"].asInt(), 4);
}

TEST_F(PurchaseTest, GoldWonHasANameForItsSize) {
    openShop(STRUCTURE_GAMBLE, GambleLayer::create(2));
    // Items 7 and 17 are both gold. Ranks 1 and 5 have a name of their own, while at rank 6 the
    // name sent by the server stands.
    const struct {
        const char* prize;
        std::string name;
    } CASES[] = {{R"({"i_no": 7, "i_name": "Gold", "i_cnt": 90, "rank": 1})", text("0291")},
                 {R"({"i_no": 17, "i_name": "Gold", "i_cnt": 90, "rank": 5})", text("0970")},
                 {R"({"i_no": 7, "i_name": "Gold", "i_cnt": 90, "rank": 6})", "Gold"}};
    for (const auto& [prize, name] : CASES) {
        // Sent without touching the page, since only the showing of the prize matters here. The
        // gold of 190 is a total, 90 more than the 100 at the start, and remains so after three
        // prizes.
        request::buyGambleItem(1);
        answer("buyGambleItem", std::string(R"({"gold": 190, "buyItemList": [)") + prize + "]}");
        run(3);
        EXPECT_TRUE(findText(root, name)) << name;
        press(text("0001"));
    }
    EXPECT_EQ(player().getGold(), 190);
}

TEST_F(PurchaseTest, ADealToldTwiceIsCelebratedOnce) {
    openOver(DealOfDevilLayer::create());
    answer("getDealOfDevilList", std::string(R"({"devilShopList": [)") + DEAL + "]}");
    press("Pact");
    press("60");
    // A second celebration would lie under the first and still be found after the single press at
    // the end.
    for (int i = 0; i < 2; ++i) answer("dealOfDevil", R"({"gold": 100})");
    run(1);
    reconnect();
    EXPECT_TRUE(findText(root, text("0965"))) << "a break doesn't cut it short";
    press(text("0001"));
    EXPECT_FALSE(findText(root, text("0965")));
}

TEST_F(PurchaseTest, WhatIsDroppedOnAShopIsSoldWhole) {
    openShop(STRUCTURE_SHOP, ShopLayer::create(1));
    const Vec2 item = slotOf(0);
    // A drag in its real order: the finger rests on the item for a moment, moves over the shop and
    // is lifted there. No number is asked for on the way.
    finger().touchBegan(0, item);
    run(0.2f);
    finger().touchMoved(0, {100, 130});
    lift(Vec2{100, 130});
    confirm();
    EXPECT_EQ(lastKey(), "sellInvenItem");
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 9);
}

TEST_F(PurchaseTest, TheCubeNamesThePriceOfWhatWasHandedOver) {
    openShop(STRUCTURE_GAMBLE, DevilCubeLayer::create());
    answer("getDevilCubeList", R"({"itemList": [{"r_no": 10, "i_no": 27, "i_name": "Hat", "i_type": "EQUIP"}]})");
    tap(slotOf(0));
    run(0.3f);
    press(text("0008"));
    ASSERT_EQ(lastKey(), "getPriceDevilCube");
    push("chatMsg", R"({"msg": "hello"})");
    // While the price for the cap is awaited, the hat that already lies in the cube is chosen and
    // taken out. By now the selected item is no longer the one the price belongs to.
    tap(Vec2{58, 180});
    run(0.3f);
    press(text("devilCubeTakeOut"));
    confirm();
    ASSERT_EQ(lastKey(), "takeoutDevilCube");
    // The price arrives in the middle of the other exchange. The question it raises must keep to
    // item 9 from the bag, through the message about the hat and the reloading of both lists.
    answer("getPriceDevilCube", R"({"devilCubePrice": 2})");
    answer("takeoutDevilCube");
    EXPECT_TRUE(canRead("Hat")) << "has been taken out";
    answer("getDevilCubeList");
    answerBag();
    confirm();
    EXPECT_EQ(lastKey(), "registerDevilCube");
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 9);
}

// The result screen crosses out what is not among the rewards that were taken.
TEST_F(PurchaseTest, TheRewardShopTellsWhatWasTaken) {
    std::vector<int> taken;
    // The callback writes into a local vector, so it may run only as long as this test does.
    root->addChild(RewardShopLayer::open(RewardSource::Battle, 5, [&taken](const auto& items) {
        for (const auto& item : items) taken.push_back(item->getNo());
    }));
    run(1);
    const auto list = [](const std::vector<int>& numbers) {
        std::string rewards;
        // The rewardNo is 10 above the item's number, so the 11 requested below can't be mistaken
        // for an i_no.
        for (const int no : numbers)
            rewards += (rewards.empty() ? "" : ", ") + formatText(R"({"i_no": %d, "rewardNo": %d})", no, 10 + no);
        answer("getBattleRewardInvenList", R"({"rewardList": [)" + rewards + "]}");
    };
    list({1, 2, 3, 4});
    tap(Vec2{107, 231});
    run(0.3f);
    press(text("0007"));
    confirm();
    EXPECT_EQ(lastRequest()["rewardNo"].asInt(), 11);
    answer("getBattleRewardItem", R"({"gold": 100})");
    EXPECT_EQ(lastKey(), "getInvenList");
    // The second one came though its answer was lost.
    reconnect();
    // Item 1 is known to be taken. Item 2 was never answered for, but it is gone from the new
    // list, and that alone makes it count as taken.
    list({3, 4});

    auto* menu = root->findChild<MenuLayer>();
    ASSERT_TRUE(menu);
    // Now item 3 is first in the list. Its request stays unanswered while the player tries to
    // leave.
    tap(Vec2{107, 231});
    run(0.3f);
    press(text("0007"));
    confirm();
    const auto leave = [] {
        handleBackKey();
        confirm();
        run(1);
    };
    push("chatMsg", R"({"msg": "hello"})");
    leave();
    EXPECT_TRUE(menu->isRunning()) << "the last one may yet be refused";
    refuse("getBattleRewardItem");
    closeAlerts();
    leave();
    // 1 was granted by an answer and 2 was missing from the list; 3 was refused and 4 never asked
    // for. The callback has to report the first two, each once.
    EXPECT_EQ(taken, (std::vector<int>{1, 2}));
}

}  // namespace
}  // namespace game
