/*
 * Plays the five actions that move goods or money between players: buying, offering and
 * withdrawing at the auction, and taking and sending mail. Each has a method that brings its
 * screen to the point of decision and one that touches what a player would touch. The main test
 * runs every pair through the same course: a second touch, a refusal, a repeated answer and a lost
 * connection. After each step it compares the number of requests sent and the wallet, which may
 * change only through an answer.
 */
#include "core/Texts.h"
#include "market/AuctionRegisterLayer.h"
#include "market/AuctionSearchLayer.h"
#include "market/MyAuctionLayer.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "social/PostDetailPopup.h"
#include "social/PostSendLayer.h"
#include "support/FindText.h"
#include "support/game/BesideBagTest.h"
#include "toolkit/Alert.h"
#include "toolkit/QuantityInputPopup.h"

namespace game {
namespace {

// Serves as an item in the bag, an offer at the auction and the contents of a letter. The expected
// numbers below rest on its count of 10 and its price of 300.
constexpr const char* ORE = R"({"r_no": 3, "i_no": 42, "i_name": "ore", "i_type": "MATERIAL", "i_slotNo": 1,
    "i_cnt": 10, "i_isBundle": 1, "c_no": 5, "i_price": 300, "i_priceType": "GOLD", "i_canAuction": 1})";

// Everything that moves money or goods between players.
class MoneyTest : public BesideBagTest {
protected:
    void SetUp() override {
        BesideBagTest::SetUp();
        Settings::getInstance()->setInt("userNo", 5);
        signIn(R"({"c_no": 5})");
        setWallet(1000, 100);
    }
    void TearDown() override {
        // The player outlives a single test, so the wallet is emptied for whoever comes next.
        setWallet(0, 0);
        BesideBagTest::TearDown();
    }

    static std::string wallet() {
        return std::to_string(player().getGold()) + " " + std::to_string(player().getDiamond());
    }

    // What is not there can't be touched.
    void tryToPress(const std::string& words) const {
        // A missing label is no failure here, because the actions are repeated on purpose when
        // their buttons may be gone. The tests judge by the requests that were sent.
        if (const Node* label = findText(root, words)) tap(label);
        run(0.6f);
    }
    void tryToConfirm(const std::string& words) const {
        auto* alert = root->findChild<Alert>();
        // Looks inside the alert only; the same words, such as the price, may also stand on the
        // page behind it.
        if (const Node* label = alert ? findText(alert, words) : nullptr) tap(label);
        run(0.6f);
    }

    void openShop(int structureNo, Node* page) {
        openBesideBag(structureNo, page);
        fillBag(1);
    }
    static void fillBag(int items) {
        std::string list = ORE;
        // The ore is there in any case and takes slot 1. Slot 2 gets the number 52 and so on, far
        // from the ore's 3; fillBag(8) fills all 8 slots of the answer.
        for (int slot = 2; slot <= items; ++slot)
            list += R"(, {"r_no": )" + std::to_string(50 + slot) + R"(, "i_slotNo": )" + std::to_string(slot) +
                    R"(, "c_no": 5, "i_type": "EQUIP"})";
        answer("getInvenList", R"({"slotCnt": 8, "invenItemList": [)" + list + "]}");
    }
    void takeOre() const {
        tap(slotOf(0));
        tryToPress(text("0008"));
    }

public:  // for the table of cases
    // --- The screens ---
    void openSearch() {
        root->addChild(AuctionSearchLayer::create());
        answer("getAuctionList", std::string(R"({"auctionList": [)") + ORE + "]}");
        // An empty page tells the list that there is nothing more to load.
        answer("getAuctionList", R"({"auctionList": []})");
    }
    void buy() const {
        tryToPress("ore");
        tryToPress(text("0006"));
        tryToConfirm("300");
    }
    void openSale() {
        openShop(STRUCTURE_AUCTION, AuctionRegisterLayer::create());
        takeOre();
        // The price offered is 40 for each of 10 pieces, thus 400. The fee of 2 is paid in
        // diamonds and leaves 98 of 100.
        answer("getRegistItemInfo", std::string(R"({"avgPrice": 40, "registerPrice": 2, "itemInfo": )") + ORE + "}");
    }
    void sell() const {
        tryToPress(text("0094"));
        tryToConfirm(text("0650"));
    }
    void openMine() {
        root->addChild(MyAuctionLayer::create());
        answer("getMyAuctionList", std::string(R"({"auctionList": [)") + ORE + "]}");
    }
    void withdraw() const {
        tryToPress("ore");
        tryToPress(text("0545"));
        tryToConfirm(text("0003"));
    }
    void openLetter() {
        openPopup(PostDetailPopup::create(9));
        answer("readPost", std::string(R"({"postInfo": {"r_no": 9, "title": "a#b", "itemInfo": )") + ORE + "}}");
        fillBag(1);
    }
    void take() const { tryToPress(text("0007")); }
    void openSending() {
        openShop(STRUCTURE_POST, PostSendLayer::create());
        // Meant for the page that was open before.
        answer("getPostItemInfo", std::string(R"({"itemInfo": )") + ORE + "}");
        answer("getSendPostPrice", R"({"sendPostPrice": 5})");
        // send() needs an item, the price of sending and a receiver who was found, so all three
        // are settled here in turn.
        takeOre();
        answer("getPostItemInfo", std::string(R"({"itemInfo": )") + ORE + "}");
        tryToPress(text("0828"));
        EditBox::getOpenBox()->insertText("Moon");
        EditBox::getOpenBox()->pressReturn();
        tryToPress(text("0739"));
        answer("searchCharacter", R"({"cName": "Moon", "userNo": 7})");
    }
    void send() const {
        tryToPress(text("0740"));
        tryToConfirm("5");
    }
};

TEST_F(MoneyTest, IsNeverLostOrSpentTwice) {
    const struct {
        const char* key;
        void (MoneyTest::*open)();
        void (MoneyTest::*act)() const;
        const char* request;  // its own members
        const char* gain;     // of the answer
    } CASES[] = {
        {"buyAuctionItem", &MoneyTest::openSearch, &MoneyTest::buy, R"("rNo":3,"type":0)", R"("gold": 700)"},
        {"registrationItem", &MoneyTest::openSale, &MoneyTest::sell, R"("rNo":3,"count":10,"price":400)",
         R"("diamond": 98)"},
        {"cancelAuctionItem", &MoneyTest::openMine, &MoneyTest::withdraw, R"("rNo":3)", R"("msg": "")"},
        {"receivePost", &MoneyTest::openLetter, &MoneyTest::take, R"("rNo":9)", R"("gold": 1500)"},
        {"sendPost", &MoneyTest::openSending, &MoneyTest::send, R"("targetUserNo":7,"rNo":3,"count":10)",
         R"("diamond": 95)"},
    };
    for (const auto& [key, open, act, request, gain] : CASES) {
        SCOPED_TRACE(key);
        // The capture copies the structured binding, since not every compiler lets a lambda
        // capture one by name.
        const auto openAnew = [&, open = open] {
            showScene(Scene::create());
            root = show(EmptyScreen::create());
            setWallet(1000, 100);
            (this->*open)();
            // Opening a screen sends requests of its own; from here on only those of the action
            // count.
            sent.clear();
        };

        // A second touch while the answer is late asks nothing more.
        openAnew();
        (this->*act)();
        ASSERT_EQ(countSent(key), 1U);
        const JsonDocument wanted = JsonDocument::parse("{" + std::string(request) + "}");
        // Members that the case doesn't name are compared as well. A price in a request that
        // should have none is noticed unless it reads the same as a missing one.
        for (const char* member : {"rNo", "type", "count", "price", "targetUserNo"})
            EXPECT_EQ(lastRequest()[member].asInt(), wanted[member].asInt()) << member;
        closeAlerts();
        (this->*act)();
        EXPECT_EQ(countSent(key), 1U);
        // The answer is still out, so nothing may have been deducted in advance.
        EXPECT_EQ(wallet(), "1000 100");

        // What is refused costs nothing. Whoever opens a letter that can't be taken is led out of it.
        closeAlerts();
        refuse(key);
        EXPECT_TRUE(findText(root, "no"));
        EXPECT_EQ(wallet(), "1000 100");

        // The wallet is what the server says, however often it says so.
        openAnew();
        (this->*act)();
        const std::string done = std::string(R"({"msg": "done", )") + gain + "}";
        // The answer names what is left, not what was paid: buying for 300 gives 700, and hearing
        // it again must not make it 400.
        answer(key, done);
        const std::string after = wallet();
        answer(key, done);
        EXPECT_EQ(wallet(), after);
        closeAlerts();
        sent.clear();
        (this->*act)();
        EXPECT_EQ(countSent(key), 0U) << "what is done can't be done again";

        // Without a connection nothing happens, and the player can go on once there is one.
        openAnew();
        network()->setConnected(false);
        (this->*act)();
        EXPECT_EQ(countSent(key), 0U);
        EXPECT_EQ(wallet(), "1000 100");
        // The next case needs the connection again.
        network()->setConnected(true);
    }
}

TEST_F(MoneyTest, AFullBagKeepsItemsInTheMail) {
    // 42 stands for goods and 7 for money. With all 8 slots taken, only the letter with 7 may send
    // a request.
    for (const int itemNo : {42, 7}) {
        openPopup(PostDetailPopup::create(9));
        answer("readPost", R"({"postInfo": {"r_no": 9, "title": "a", "itemInfo": {"i_cnt": 1, "i_no": )" +
                               std::to_string(itemNo) + "}}}");
        fillBag(8);
        sent.clear();
        take();
        // Money needs no room.
        EXPECT_EQ(countSent("receivePost"), itemNo == 7 ? 1U : 0U);
        root->findChild<PostDetailPopup>()->removeFromParent();
    }
}

TEST_F(MoneyTest, NobodyBuysWhatTheyCannotPay) {
    openSearch();
    // One gold less than the ore costs.
    setWallet(299, 0);
    buy();
    EXPECT_EQ(countSent("buyAuctionItem"), 0U);
    EXPECT_TRUE(findText(root, text("0144")));
}

TEST_F(MoneyTest, NothingIsAgreedToForAnItemThatCameLater) {
    constexpr const char* CAP =
        R"({"avgPrice": 2, "registerPrice": 2, "itemInfo": {"r_no": 4, "i_name": "cap", "i_cnt": 1}})";
    openSale();
    tryToPress(text("0094"));
    ASSERT_TRUE(root->findChild<Alert>());
    // The question on screen was about the ore. Were it left open, a confirmation would agree to
    // terms the player has never seen; so it closes, and sell() has to ask anew, now for item 4 at
    // 2.
    answer("getRegistItemInfo", CAP);
    EXPECT_FALSE(root->findChild<Alert>());
    sell();
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 4);
    EXPECT_EQ(lastRequest()["price"].asInt(), 2);

    // Nor is a price that was being typed.
    showScene(Scene::create());
    root = show(EmptyScreen::create());
    openSale();
    tryToPress("40");
    ASSERT_TRUE(root->findChild<QuantityInputPopup>());
    answer("getRegistItemInfo", CAP);
    EXPECT_FALSE(root->findChild<QuantityInputPopup>());

    showScene(Scene::create());
    root = show(EmptyScreen::create());
    openSending();
    tryToPress(text("0740"));
    ASSERT_TRUE(root->findChild<Alert>());
    answer("getPostItemInfo", CAP);
    EXPECT_FALSE(root->findChild<Alert>());
    EXPECT_EQ(countSent("sendPost"), 0U);
}

TEST_F(MoneyTest, MailGoesToTheNameThatStandsThere) {
    openSending();
    const auto lookUpWith = [this](const char* more) {
        tryToPress("Moon");
        EditBox::getOpenBox()->insertText(more);
        EditBox::getOpenBox()->pressReturn();
        // Takes away the loading screen of the search before, so that a second one can start while
        // the first is unanswered.
        network()->removeLoading();
        tryToPress(text("0739"));
    };
    lookUpWith("y");
    lookUpWith("a");
    ASSERT_EQ(lastRequest()["targetName"].asText(), "Moonya");
    // This answers the first search, but the field reads Moonya by now. Taking user 8 from it
    // would send the mail to somebody else, so there is still no receiver and nothing is sent.
    answer("searchCharacter", R"({"cName": "Moony", "userNo": 8})");
    send();
    EXPECT_EQ(countSent("sendPost"), 0U);
    answer("searchCharacter", R"({"cName": "Moonya", "userNo": 9})");
    send();
    EXPECT_EQ(lastRequest()["targetUserNo"].asInt(), 9);
}

}  // namespace
}  // namespace game
