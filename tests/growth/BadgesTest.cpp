/*
 * Drives the badge list and the popup that raises a badge's level. The list is answered in SetUp;
 * ticking a row leads through a question to useBadge, and pressing a name opens the popup, which
 * asks for terms and then sends enchantBadge. Neither of the popup's replies names its badge in
 * these tests, so the later ones check what happens when a reply arrives after the player has
 * moved on to another badge or closed the popup.
 */
#include "constants/Colours.h"
#include "core/Texts.h"
#include "growth/BadgeLayer.h"
#include "growth/BadgeUpgradeLayer.h"
#include "growth/GrowthTest.h"
#include "toolkit/BackKey.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr int TAB_BADGES = 5;
// First is earned and one step below the top level, Second is not earned, and Third is earned but
// still at level 0 and without a value.
constexpr const char* BADGES = R"({"badgeList": [
    {"b_no": 1, "b_name": "First", "ach_desc": "a", "isComplete": 1, "b_level": 19, "b_optAbil": 7, "b_optValue": 30},
    {"b_no": 2, "b_name": "Second", "ach_desc": "b", "isComplete": 0, "b_level": 0, "b_optAbil": 99},
    {"b_no": 3, "b_name": "Third", "ach_desc": "c", "isComplete": 1, "b_level": 0, "b_optAbil": 7}]})";

class BadgesTest : public GrowthTest {
protected:
    void SetUp() override {
        GrowthTest::SetUp();
        // Has to come before the tab is opened, because the list is built around the badge that is
        // worn.
        me()->setBadge(1);
        openTab(TAB_BADGES);
        answer("getBadgeList", BADGES);
    }
    // Goes from the label to its row and taps the button there, since every row has a button of
    // its own.
    static void tick(const std::string& name) {
        const Node* row = findText(scene(), name)->getParent();
        tap(row->findChild<RVKControlButton>());
        run(0.6f);
    }
};

TEST_F(BadgesTest, OpensWhereTheWornOneStands) {
    std::string badges;
    for (int no = 1; no <= 30; ++no)
        badges += formatText(R"(%s{"b_no": %d, "b_name": "b", "isComplete": 1})", no > 1 ? "," : "", no);
    constexpr float ROW = 35;
    // Pairs of the worn badge and the rows hidden below the view. With 30 rows, badge 12 leaves 27
    // - 12 = 15 hidden, an offset of -525, and badge 25 leaves 2. From 26 on the list simply
    // stands at its end.
    for (const auto& [worn, hiddenBelow] : {std::pair{12, 15.0f}, {27, 0.0f}, {26, 0.0f}, {25, 2.0f}}) {
        // Each round needs a new menu, as the starting place is chosen when the list is filled.
        menu->removeFromParent();
        me()->setBadge(worn);
        openTab(TAB_BADGES);
        answer("getBadgeList", R"({"badgeList": [)" + badges + "]}");
        const Node* list = findText(menu, "b");
        while (!dynamic_cast<const ListView*>(list)) list = list->getParent();
        EXPECT_EQ(dynamic_cast<const ListView*>(list)->getContentOffset().y, -hiddenBelow * ROW) << worn;
    }
}

TEST_F(BadgesTest, WearsOneAtATime) {
    EXPECT_TRUE(findText(menu, "2 / 3"));
    // A ticked row is recognised by the gold colour of its name.
    const auto isTicked = [this](const char* name) { return findText(menu, name)->getColor() == COLOR_GOLD; };
    tick("Third");
    EXPECT_TRUE(canRead(text("0464", "Third", "First")));
    // The tick moves before the question is answered, so both a no and a refusal have to move it
    // back.
    EXPECT_TRUE(isTicked("Third"));
    handleBackKey();
    EXPECT_TRUE(isTicked("First")) << "the player has thought better of it";
    run(0.6f);
    tick("Third");
    confirm();
    EXPECT_EQ(lastRequest()["badgeNo"].asInt(), 3);
    refuse("useBadge");
    EXPECT_EQ(me()->getBadge(), 1);
    EXPECT_TRUE(isTicked("First"));
    root->findChild<Alert>()->removeFromParent();

    tick("First");
    confirm();
    // Ticking the worn badge again sends 0. The fallback of -1 tells a missing badgeNo from a real
    // 0.
    EXPECT_EQ(lastRequest()["badgeNo"].asInt(-1), 0) << "takes it off";
    answer("useBadge");
    EXPECT_EQ(me()->getBadge(), 0);
    tick("Third");
    // With no badge worn, text 0463 takes the place of the old badge's name in the question.
    EXPECT_TRUE(canRead(text("0464", "Third", text("0463"))));
}

TEST_F(BadgesTest, OnlyEarnedBadgesGrow) {
    press("Second");
    EXPECT_TRUE(canRead(text("0746")));
    EXPECT_FALSE(root->findChild<BadgeUpgradeLayer>());

    press("First");
    const auto terms = [](int level, const std::string& currency, int price) {
        answer("getBadgeEnchantInfo",
               formatText(R"({"b_level": %d, "optAbil": 7, "beforeValue": 30, "afterValue": 32, "enchantType": "%s",
                             "enchantPrice": %d})",
                          level, currency, price));
    };
    // One gold more than the player has, so the press is turned down; the next terms ask for
    // exactly what is there, and that must do.
    terms(19, "GOLD", 1001);
    press(text("0747"));
    EXPECT_TRUE(canRead(text("0144")));
    terms(19, "GOLD", 1000);
    press(text("0747"));
    confirm();
    EXPECT_EQ(lastKey(), "enchantBadge");
    answer("enchantBadge", R"({"gold": 0})");
    run(1);
    EXPECT_EQ(lastKey(), "getBadgeEnchantInfo") << "asks for the next level";
    // Level 20 is the top: neither price nor button may remain, although the reply still holds a
    // price of 0.
    terms(20, "GOLD", 0);
    EXPECT_TRUE(canRead(text("0749")));
    auto* popup = root->findChild<BadgeUpgradeLayer>();
    EXPECT_FALSE(findText(popup, text("0748")));
    const size_t before = sent.size();
    // Coming back to the popup must not ask for terms again at the top level.
    popup->resume();
    EXPECT_EQ(sent.size(), before) << "nothing is left to ask";
    handleBackKey();
    run(0.1f);
    EXPECT_EQ(lastKey(), "getBadgeList") << "the list shows the new level";
}

TEST_F(BadgesTest, AFreeLevelAndSealsAreLeftToTheServer) {
    press("Third");
    // A price of 0 puts text 0748 on the button instead of 0747, and the request is sent all the
    // same.
    answer("getBadgeEnchantInfo", R"({"b_level": 0, "optAbil": 7, "enchantType": "GOLD", "enchantPrice": 0})");
    press(text("0748"));
    confirm();
    refuse("enchantBadge");
    EXPECT_TRUE(canRead("no"));
    // A price in seals is not checked against anything here: 99999 still leads to one request, and
    // the server decides.
    answer("getBadgeEnchantInfo", R"({"b_level": 1, "optAbil": 7, "enchantType": "SEAL", "enchantPrice": 99999})");
    const size_t before = sent.size();
    press(text("0747"));
    confirm();
    EXPECT_EQ(sent.size(), before + 1);
}

TEST_F(BadgesTest, AnUpgradeOfTheBadgeBeforeMayBeAnsweredLate) {
    press("Third");
    // This popup has sent no enchantBadge, so the answer belongs to an earlier one. It still asks
    // for its terms anew, and closing it refreshes the list.
    answer("enchantBadge");
    EXPECT_EQ(lastKey(), "getBadgeEnchantInfo");
    handleBackKey();
    run(0.1f);
    EXPECT_EQ(lastKey(), "getBadgeList");
}

TEST_F(BadgesTest, ALateAnswerCelebratesNothingOnTheNextBadge) {
    // Plenty of gold, so that the price cannot be what stops the upgrade.
    player().setGold(999999);
    const auto open = [](const char* name) {
        press(name);
        answer("getBadgeEnchantInfo", R"({"b_level": 2, "optAbil": 7, "enchantType": "GOLD", "enchantPrice": 10})");
    };
    open("First");
    press(text("0747"));
    confirm();
    ASSERT_EQ(lastKey(), "enchantBadge");
    // The message lets the back key through while enchantBadge is outstanding.
    push("chatMsg", R"({"cNo": 1, "cName": "x", "msgType": "NORMAL_CHAT", "msg": "hi"})");
    handleBackKey();
    run(0.6f);
    open("Third");
    // Meant for First, but Third's popup is the one open now. It must stay and must not show the
    // rise of a level.
    answer("enchantBadge");
    ASSERT_TRUE(canRead("Third", root->findChild<BadgeUpgradeLayer>()));
    EXPECT_FALSE(canRead("+1"));
}

TEST_F(BadgesTest, TheListShowsALevelThatNobodyWaitedFor) {
    press("Third");
    handleBackKey();
    run(0.1f);
    // With the popup closed and earlier requests forgotten, the getBadgeList below can only come
    // from the late answer.
    sent.clear();
    answer("enchantBadge");
    EXPECT_EQ(lastKey(), "getBadgeList");
}

TEST_F(BadgesTest, TermsOfAnotherBadgeAreNotIts) {
    const auto terms = [](int price) {
        answer(
            "getBadgeEnchantInfo",
            formatText(
                R"({"b_level": 2, "optAbil": 7, "beforeValue": 1, "afterValue": 2, "enchantType": "GOLD", "enchantPrice": %d})",
                price));
    };
    player().setGold(999999);
    press("First");
    push("chatMsg", R"({"cNo": 1, "cName": "x", "msgType": "NORMAL_CHAT", "msg": "hi"})");
    handleBackKey();
    run(0.6f);
    press("Third");
    // Two requests for terms are open at once. The replies hold no badge number, so only their
    // order tells which popup each belongs to.
    ASSERT_EQ(countSent("getBadgeEnchantInfo"), 2u);
    terms(10);  // of the first badge
    auto* popup = root->findChild<BadgeUpgradeLayer>();
    EXPECT_FALSE(findText(popup, text("0747"))) << "the first badge's price stands on the third";
    // The rest matters only if a price did appear. Then the question asked about 10 must not turn
    // into a payment of 5000 when new terms arrive beneath it.
    if (!findText(popup, text("0747"))) return;
    press(text("0747"));
    terms(5000);
    if (findBelow<Alert>(scene())) confirm();
    EXPECT_EQ(countSent("enchantBadge"), 0u) << "yes to 10 pays 5000";
}

}  // namespace
}  // namespace game
