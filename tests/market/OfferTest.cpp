/*
 * Checks the offers that come up by themselves or for a limited time: when the package deal
 * appears and how it is left, what the event shop lets a player buy, and how the chain of devil
 * deals is drawn. The clock is set by hand and the answers are written here, while orders for real
 * money go to a local address where they fail. The popups belong to the root node, so a test that
 * looks at one after its removal must hold a RefPtr.
 */
#include "core/ServerAddresses.h"
#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "market/DealOfDevilLayer.h"
#include "market/EventShopLayer.h"
#include "market/PackageDealLayer.h"
#include "support/FindText.h"
#include "support/RunUntil.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

constexpr int THREE_HOURS = 10800;

class OfferTest : public EmptyScreenTest {
protected:
    void SetUp() override {
        EmptyScreenTest::SetUp();
        serverAddresses().game = "http://127.0.0.1:1";
    }
    PackageDealLayer* openPackage() const {
        auto* offer = PackageDealLayer::create();
        root->addChild(offer);
        // The answer comes after addChild(), as the offer has to be on screen before its contents
        // can arrive.
        answer("getPackageDealInfo", R"({"itemList": [{"i_no": 8}, {"i_no": 51}],
                    "packageInfo": {"p_no": 101, "p_id": "rvk_package_1", "p_name": "Bundle"}})");
        run(1);
        return offer;
    }
    template <class Popup>
    void openWith(const std::string& key, const std::string& content) const {
        // Clears away the popup of the round before, whose texts would otherwise still be found.
        root->removeAllChildren();
        open(Popup::create());
        answer(key, content);
    }
};

TEST_F(OfferTest, ComesOnceInThreeHours) {
    // The times add up, and the three hours count from the last showing. Exactly 10800 seconds are
    // too few, one more is enough, and then the count starts over. The last step sets the clock
    // back to one second after the start, 10800 before the last showing; a time that lies in the
    // future brings no offer either.
    const struct {
        int64_t secondsLater;
        bool isShown;
    } CASES[] = {{0, true}, {THREE_HOURS, false}, {1, true}, {THREE_HOURS, false}, {-2 * THREE_HOURS, false}};
    int64_t now = START_TIME;
    for (const auto& [secondsLater, isShown] : CASES) {
        // The steps are in seconds, the clock in milliseconds.
        now += secondsLater * 1000;
        Clock::setForTest(now);
        PackageDealLayer::offer();
        EXPECT_EQ(root->findChild<PackageDealLayer>() != nullptr, isShown) << secondsLater;
        root->removeAllChildren();
    }
}

TEST_F(OfferTest, IsLeftOnlyOnPurposeOrOnceItIsBought) {
    RefPtr<PackageDealLayer> offer = openPackage();
    handleBackKey();
    run(0.6f);
    ASSERT_TRUE(root->findChild<Alert>());
    tap(findText(root, text("0004")));
    run(0.6f);
    EXPECT_TRUE(offer->isRunning());
    // Something else that was paid for has arrived.
    offer->onPurchased();
    EXPECT_TRUE(offer->isRunning());

    // An order that comes to nothing can be made again.
    for (int attempt = 0; attempt < 2; ++attempt) {
        tap(findText(offer, text("0679")));
        ASSERT_TRUE(runUntil([this] { return root->findChild<Alert>() != nullptr; })) << attempt;
        root->findChild<Alert>()->removeFromParent();
        run(0.5f);
    }
    offer->onPurchased();
    EXPECT_FALSE(offer->isRunning());

    root->addChild(PackageDealLayer::create());
    sent.clear();
    reconnect();
    EXPECT_EQ(sent.size(), 1U) << "nobody is left behind an offer that never came";
    refuse("getPackageDealInfo", "none");
    EXPECT_TRUE(root->getChildren().empty());
}

TEST_F(OfferTest, TheEventShopSellsWhileThereAreRewardsAndPoints) {
    // With 50 points, Cheap can just be paid and Dear is one point short. The first badge has no
    // price, and the last entry is of a type the checks don't mention; neither may keep the others
    // from being shown.
    openWith<EventShopLayer>("getEventShopInfo", R"({"eventItemCnt": 50, "rewardList": [
        {"type": "BADGE", "ach_no": 1, "b_no": 1, "b_name": "Sovereign of all the seven seas", "maxCnt": 1},
        {"type": "ITEM", "i_no": 1, "i_name": "Cheap", "eventPrice": 50, "currentCnt": 1, "maxCnt": 2},
        {"type": "BADGE", "ach_no": 401, "b_no": 1, "b_name": "Dear", "eventPrice": 51, "maxCnt": 1},
        {"type": "RIDDLE", "eventPrice": 1, "maxCnt": 1}]})");
    EXPECT_TRUE(findText(root, "Sovereign"));
    EXPECT_FALSE(findText(root, "Sovereign of all the seven seas")) << "too long for its column";
    tap(findText(root, "Dear"));
    run(0.6f);
    EXPECT_TRUE(findText(root, text("0858")));
    tap(findText(root, "Cheap"));
    run(0.6f);
    confirm();
    EXPECT_EQ(lastRequest()["type"].asText(), "ITEM");
    EXPECT_EQ(lastRequest()["no"].asInt(), 1);
    // The answer carries no count. The shop itself goes from 1 to 2 of 2, and the next touch is
    // turned down with another text than the one for too few points.
    answer("buyEventShopItem");
    EXPECT_TRUE(findText(root, "(2/2)"));
    closeAlerts();
    tap(findText(root, "Cheap"));
    run(0.6f);
    EXPECT_TRUE(findText(root, text("0855")));
}

TEST_F(OfferTest, TheDevilsChainShowsWhatIsOverAndWhatIsLocked) {
    // Only the deal numbered openNo is open. With deals(2, 4) the one before it counts as complete
    // and those after it as locked; with 0 none is open, and so none is complete.
    const auto deals = [](int openNo, int count) {
        std::string list;
        for (int no = 1; no <= count; ++no)
            list += (no > 1 ? ", " : "") +
                    formatText(R"({"dv_no": %d, "dv_title": "Pact %d", "isOpen": %d})", no, no, no == openNo ? 1 : 0);
        return R"({"devilShopList": [)" + list + "]}";
    };
    openWith<DealOfDevilLayer>("getDealOfDevilList", deals(2, 4));
    EXPECT_TRUE(findText(root, "COMPLETE!"));
    EXPECT_TRUE(findText(root, text("0983")));
    // An empty chain must open as well, and of five deals the fifth is not shown.
    for (const int count : {0, 3, 5}) {
        openWith<DealOfDevilLayer>("getDealOfDevilList", deals(0, count));
        EXPECT_FALSE(findText(root, "COMPLETE!"));
        EXPECT_EQ(findText(root, "Pact 3") != nullptr, count >= 3);
        EXPECT_FALSE(findText(root, "Pact 5"));
    }
}

}  // namespace
}  // namespace game
