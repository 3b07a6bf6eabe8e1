/*
 * Drives the auction screens by touch and plays the server's part: a test opens a layer, feeds it
 * answers in JSON and then looks at the texts on screen or at the last request sent. The helpers
 * build numbered offers, so that a single one can be sought by its name. Several answers come
 * late, twice or after the list has changed, since the screens must match them to the right offer.
 */
#include "core/Texts.h"
#include "market/AuctionAdminLayer.h"
#include "market/AuctionFilterPanel.h"
#include "market/AuctionRegisterLayer.h"
#include "market/AuctionSearchLayer.h"
#include "model/Item.h"
#include "support/FindText.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"
#include "toolkit/QuantityInputPopup.h"

namespace game {
namespace {

// Offers of the given numbers, each named "offer" and its number.
std::string list(int first, int count, const std::string& more = "") {
    std::string offers;
    // The name ends in a full stop because findText() also finds parts of a text: without it, a
    // search for offer2 would be content with offer20. Whatever is passed as more stands before
    // the closing brace and so has to begin with a comma.
    for (int no = first; no < first + count; ++no)
        offers += (offers.empty() ? "" : ", ") + (R"({"r_no": )" + std::to_string(no) + R"(, "i_name": "offer)" +
                                                  std::to_string(no) + R"(.", "i_cnt": 0, "i_price": 10)" + more + "}");
    return offers;
}

class AuctionTest : public EmptyScreenTest {
protected:
    static void answerList(const std::string& offers, const std::string& key = "getAuctionList") {
        answer(key, R"({"auctionList": [)" + offers + "]}");
    }
    // Down to the end of what has been sent.
    void scrollDown() const {
        for (int i = 0; i < 12; ++i) swipe({200, 40}, {200, 155}, 2);
        run(1);
    }
    bool sees(int no) const { return findText(root, "offer" + std::to_string(no) + ".") != nullptr; }
    std::string asked(const char* member) const { return lastRequest()[member].asText(); }
    int askedNumber(const char* member) const { return lastRequest()[member].asInt(); }
};

TEST_F(AuctionTest, SearchesForWhatThePlayerHasChosen) {
    open(AuctionSearchLayer::create());
    EXPECT_EQ(asked("grade"), "|1|2|3|4|5|");
    EXPECT_EQ(askedNumber("useJob"), -1);
    EXPECT_EQ(askedNumber("maxLv"), 30);
    EXPECT_EQ(askedNumber("limit"), 20);
    answerList("");
    EXPECT_TRUE(findText(root, text("0099")));

    const RefPtr<Item> sample = Item::create();
    // Each touch turns a grade off or on. From |1|2|3|4|5| the touches on 1 and 2 leave |3|4|5|,
    // the first on 3 leaves |4|5|, and the second puts 3 back at the end, hence |4|5|3| below.
    for (const int grade : {1, 2, 3, 3}) {
        sample->setGrade(grade);
        press(sample->getGradeName());
    }
    press(text("0649"));
    press(text("0483"));
    press(text("0485"));
    press("30");
    auto* pad = root->findChild<QuantityInputPopup>();
    ASSERT_TRUE(pad);
    pad->pressKey(9);
    pad->pressKey(QuantityInputPopup::KEY_OK);
    run(0.5f);
    const size_t before = sent.size();
    press(text("0096"));
    EXPECT_EQ(sent.size(), before + 1);
    EXPECT_EQ(asked("grade"), "|4|5|3|");
    EXPECT_EQ(asked("type") + asked("part"), "EQUIPNECK");
    EXPECT_EQ(askedNumber("maxLv"), 9);
    answerList("");

    // Not again for three seconds.
    press(text("0096"));
    EXPECT_EQ(sent.size(), before + 1);
    run(3);
    press(text("0096"));
    EXPECT_EQ(sent.size(), before + 2);
}

TEST_F(AuctionTest, PagesNeitherSkipNorRepeatNorLoseThePlace) {
    open(AuctionSearchLayer::create());
    answerList(list(1, 20));
    EXPECT_TRUE(sees(1));
    scrollDown();
    EXPECT_EQ(askedNumber("limit"), 40);
    EXPECT_TRUE(sees(20));

    // What is refused is asked for again.
    refuse("getAuctionList");
    root->findChild<Alert>()->removeFromParent();
    run(15);
    // The list is drawn back first, so that scrollDown() reaches the end anew.
    swipe({200, 155}, {200, 60});
    scrollDown();
    EXPECT_EQ(askedNumber("limit"), 40);
    // The answer runs from 20 to 39, so offer 20 comes a second time after ending the first page.
    // The limit still grows by whole pages, from 40 to 60, though only 39 different offers are
    // known.
    answerList(list(20, 20));
    EXPECT_TRUE(sees(20));
    scrollDown();
    EXPECT_EQ(askedNumber("limit"), 60);
    const size_t before = sent.size();
    answerList("");
    scrollDown();
    EXPECT_EQ(sent.size(), before);
    EXPECT_TRUE(sees(39));

    // What was sold while the connection was lost is gone, and nothing else.
    for (const bool isRefused : {true, false}) {
        // A reconnection asks for all 60 at once instead of the first 20, and a refusal doesn't
        // lower that. The second round leaves its request open for the answer below, in which 20
        // and 39 are missing.
        reconnect();
        EXPECT_EQ(askedNumber("limit"), 60);
        if (!isRefused) break;
        refuse("getAuctionList");
        root->findChild<Alert>()->removeFromParent();
    }
    answerList(list(1, 19) + ", " + list(21, 18));
    EXPECT_TRUE(sees(38));
    EXPECT_FALSE(sees(39));
    answerList("");

    // Sorting begins anew, and turns round with each touch.
    press(text("0468"));
    EXPECT_EQ(askedNumber("limit"), 20);
    EXPECT_EQ(askedNumber("orderType"), 2);
    EXPECT_EQ(askedNumber("order"), 0);
    answerList(list(50, 1));
    answerList("");
    EXPECT_TRUE(sees(50));
    EXPECT_FALSE(sees(39));
    press(text("0468"));
    EXPECT_EQ(askedNumber("order"), 1);
}

TEST_F(AuctionTest, ReviewsTheOfferThatWasTouched) {
    open(AuctionAdminLayer::create());
    answerList(list(1, 3, R"(, "limitPrice": 5)"), "getReviewList");
    press(text("auctionRefuse"));
    press(text("0003"));
    EXPECT_EQ(askedNumber("rNo"), 1);
    EXPECT_EQ(askedNumber("pass"), 0);
    // The list has changed by the time of the answer.
    answerList(list(2, 2) + ", " + list(1, 1), "getReviewList");
    // The list now reads 2, 3, 1, so the offer has to be removed by its number; by its old place 2
    // would go. The second answer finds nothing left to remove.
    answer("reviewAuctionItem");
    EXPECT_FALSE(sees(1));
    EXPECT_TRUE(sees(2) && sees(3));
    answer("reviewAuctionItem");
    EXPECT_TRUE(sees(2) && sees(3));
}

TEST_F(AuctionTest, TheNextItemStaysWhenTheOneBeforeIsOffered) {
    auto* page = open(AuctionRegisterLayer::create());
    const auto lay = [](int rNo) {
        answer("getRegistItemInfo", R"({"registerPrice": 0, "cheapestList": [{"i_price": 5}], "itemInfo": {"r_no": )" +
                                        std::to_string(rNo) + "}}");
    };
    lay(3);
    press(text("0095"));
    confirm();
    ASSERT_EQ(lastKey(), "registrationItem");
    // Item 4 is laid down before the answer for item 3 is there, and that answer may clear only
    // what was offered.
    lay(4);
    answer("registrationItem");
    ASSERT_EQ(page->getTakenItems().size(), 1u);
    EXPECT_EQ(page->getTakenItems()[0].rNo, 4);
}

TEST_F(AuctionTest, ADearOfferIsConfirmedTwiceAndNewTermsKeepThePrice) {
    auto* page = open(AuctionRegisterLayer::create());
    const auto answerTerms = [](int64_t price) {
        answer("getRegistItemInfo", R"({"registerPrice": 0, "i_limitPrice": 1000,
            "cheapestList": [{"i_price": )" +
                                        std::to_string(price) +
                                        R"(}], "itemInfo": {"r_no": 3, "i_cnt": 3, "i_isBundle": 1}})");
    };
    answerTerms(1000);
    press(text("0095"));
    confirm();
    // 1000 for each of 3 pieces. The price of a piece equals i_limitPrice, and one confirmation is
    // enough.
    EXPECT_EQ(askedNumber("price"), 3000);
    refuse("registrationItem");
    root->findChild<Alert>()->removeFromParent();
    run(0.5f);

    // The highest price of a stack holds for all of it.
    answerTerms(2'000'000'000);
    EXPECT_TRUE(page->getTakenItems().size() == 1);
    press(text("0095"));
    EXPECT_TRUE(findText(root, text("0493", "999,999,999")));
    const size_t before = sent.size();
    confirm();
    EXPECT_EQ(sent.size(), before);
    EXPECT_TRUE(findText(root, text("0948").substr(0, 10)));

    // The day's new challenge takes the question back.
    announce("changeTodayChallenge", R"({"msg": "new", "gameConfig": {}})");
    run(0.1f);
    EXPECT_FALSE(root->findChild<Alert>());
    EXPECT_EQ(lastKey(), "getRegistItemInfo");
    // At 5 a piece the new terms would give 15, but the price already set stays.
    answerTerms(5);
    press(text("0095"));
    EXPECT_TRUE(findText(root, text("0493", "999,999,999")));
}

}  // namespace
}  // namespace game
