/*
 * Plays the server for the tabs of the guild's building: a test opens a tab, feeds JSON with
 * answer() and then looks at the texts on screen or at the requests gathered in sent. open()
 * empties sent once the tab is open, so the checks that follow see what the test itself has
 * caused. joinGuild() changes the membership on the spot, even under a page that is already open.
 * Some tests let answers arrive after the page that asked has been closed, or shuffle a list while
 * a question is open.
 */
#include "core/Texts.h"
#include "guild/GuildDetailPopup.h"
#include "guild/GuildTest.h"

namespace game {
namespace {

TEST_F(GuildTest, ARequestIsWithdrawnByItsGuild) {
    open(6);
    answer("getMyRequestGuildList", R"({"guildList": [{"g_no": 3, "g_name": "Dawn", "reject_flag": 0},
                                                     {"g_no": 4, "g_name": "Dusk", "reject_flag": 1}]})");
    press(text("0002"));
    // The rows change places while the question is still open. The request must carry the guild
    // chosen at the press, number 3, and not the one that now stands in its row.
    answer("getMyRequestGuildList", R"({"guildList": [{"g_no": 4, "g_name": "Dusk", "reject_flag": 1},
                                                     {"g_no": 3, "g_name": "Dawn", "reject_flag": 0}]})");
    confirm();
    EXPECT_EQ(lastSent("guildNo"), "deleteMyRequestGuild 3");
    answer("deleteMyRequestGuild");
    EXPECT_FALSE(canRead("Dawn"));
    EXPECT_TRUE(canRead("Dusk"));
}

TEST_F(GuildTest, OnlyThoseWithoutAGuildMayAskToJoin) {
    open(4);
    answer("getGuildRecruitList", R"({"guildList": [{"g_no": 4, "g_name": "Dusk"}]})");
    press("Dusk");
    EXPECT_EQ(lastSent("guildNo"), "getGuildDetail 4");
    answer("getGuildDetail", R"({"guild": {"g_no": 4, "g_name": "Dusk", "c_name": "Oakley"}})");
    press(text("0265"));
    EXPECT_EQ(lastSent("guildNo"), "requestJoinGuild 4");
    answer("requestJoinGuild");
    press(Alert::BUTTON_1);

    // The same guild and the same answer as above, so the membership alone can make the
    // difference.
    joinGuild(3);
    press("Dusk");
    answer("getGuildDetail", R"({"guild": {"g_no": 4, "g_name": "Dusk", "c_name": "Oakley"}})");
    // The name shows that the popup has been filled. Without this check the missing button below
    // would prove nothing.
    EXPECT_TRUE(canRead("Oakley"));
    EXPECT_FALSE(canRead(text("0265")));
}

TEST_F(GuildTest, APageAsksAgainAfterABreak) {
    joinGuild(3);
    const std::pair<int, const char*> pages[] = {{0, "getGuildInfo"},        {1, "getGuildPeople"},
                                                 {2, "getGuildRequestList"}, {3, "getGuildHistory"},
                                                 {4, "getGuildRecruitList"}, {5, "getGuildEventRankList"}};
    // open() has emptied sent, so what is counted here was asked because of the reconnect.
    for (const auto& [tab, request] : pages) {
        open(tab);
        reconnect();
        EXPECT_GT(countSent(request), 0u) << request;
        village->getMenu()->close();
        run(1);
    }
}

TEST_F(GuildTest, HistoryGrowsPageByPage) {
    joinGuild(3);
    open(3);
    // Numbers the events from first on: page(20, 3) holds event20 to event22.
    const auto page = [](int first, int count) {
        std::string events;
        for (int i = first; i < first + count; ++i)
            events += (events.empty() ? "" : ", ") + (R"({"content": "event)" + std::to_string(i) + "\"}");
        return R"({"guildHistoryList": [)" + events + "]}";
    };
    answer("getGuildHistory", page(0, 20));
    EXPECT_TRUE(sent.empty()) << "the end is not in view yet";
    // Follows the nesting of the sheet down to the list, so a change of that layout ends in the
    // assertion below.
    auto* list = village->getMenu()->getLeft()->findChild<NinePatch>()->findChild<NinePatch>()->findChild<ListView>();
    ASSERT_TRUE(list);
    list->setContentOffset(list->getMaximumOffset());
    run(0.5f);
    // With 20 events held, the next request names 40 as its limit, while the answer to it brings
    // just the events that follow.
    EXPECT_EQ(lastSent("limit"), "getGuildHistory 40");
    sent.clear();
    reconnect();
    EXPECT_EQ(countSent("getGuildHistory"), 1u) << "the list asks only once for a page";
    answer("getGuildHistory", page(20, 3));
    // Three events are less than the page of 20 before. The list takes that for the end, and
    // scrolling down again sends nothing.
    sent.clear();
    list->setContentOffset(list->getMaximumOffset());
    run(0.5f);
    EXPECT_TRUE(canRead("event22"));
    EXPECT_TRUE(sent.empty());
}

TEST_F(GuildTest, TheRankingShowsTheOwnPlaceBelowTheBest) {
    joinGuild(3);
    // Not through open(), which would empty sent and with it the request checked here.
    village->openMenu(STRUCTURE_HONOR, 3);
    run(1);
    EXPECT_EQ(lastSent(), "getGuildRankList ");
    // The own guild is missing from rankList, so its name can come from myGuildInfo alone.
    answer("getGuildRankList", R"({"rankList": [{"g_no": 4, "g_name": "Dusk", "g_exp": 1234567}],
                                  "myGuildInfo": {"g_no": 3, "g_name": "Dawn", "rank": 57}, "eventInfo": null})");
    EXPECT_TRUE(canRead("Dawn"));
    EXPECT_TRUE(canRead("1,234,567"));
    EXPECT_FALSE(canRead(text("0102")));
    // At rank 1 the own guild gets no extra row below, even though the list is empty here.
    answer("getGuildRankList", R"({"rankList": [], "myGuildInfo": {"g_no": 3, "g_name": "Dawn", "rank": 1},
                                  "eventInfo": {"e_no": 2, "title": "Contest", "reward": {"gold": [4], "10": [5]}}})");
    EXPECT_FALSE(canRead("Dawn"));
    EXPECT_TRUE(canRead(text("0103")));
    press(text("0102"));
    EXPECT_EQ(lastSent(), "getRewardInfo ");
    // The reward groups its numbers under two keys, [4] and [5]; the request gathers both into one
    // list.
    EXPECT_EQ(lastRequest()["rewardNoList"].size(), 2);
    answer("getRewardInfo",
           R"({"rewardList": [{"reward_no": 4, "i_name": "Chest"}, {"reward_no": 5, "i_name": "Bread"}]})");
    EXPECT_TRUE(canRead("Chest"));
    EXPECT_TRUE(canRead(text("0631", 6, 10)));
}

// What was asked before the page was closed is answered to the next one.
TEST_F(GuildTest, APageThatIsOpenedAnewHearsTheOneBefore) {
    open(6);
    const char* guilds = R"({"guildList": [{"g_no": 3, "g_name": "Dawn"}, {"g_no": 4, "g_name": "Dusk"}]})";
    answer("getMyRequestGuildList", guilds);
    press(text("0002"));
    confirm();
    village->getMenu()->close();
    run(1);
    open(6);
    answer("deleteMyRequestGuild");
    answer("getMyRequestGuildList", guilds);

    // Two details are asked for, and the first popup is gone before its answer comes. The popup
    // for guild 3 hears the answer about guild 4 first and has to tell by g_no that it isn't
    // meant.
    press("Dusk");
    findBelow<GuildDetailPopup>(scene())->removeFromParent();
    press("Dawn");
    answer("getGuildDetail", R"({"guild": {"g_no": 4, "c_name": "Oakley"}})");
    EXPECT_FALSE(canRead("Oakley")) << "leads another guild";
    answer("getGuildDetail", R"({"guild": {"g_no": 3, "c_name": "Mirae"}})");
    EXPECT_TRUE(canRead("Mirae"));
    findBelow<GuildDetailPopup>(scene())->removeFromParent();
    village->getMenu()->close();
    run(1);

    joinGuild(3);
    open(3);
    village->getMenu()->close();
    run(1);
    open(3);
    // One answer for the closed page and one for the new one, both with the same event.
    for (int i = 0; i < 2; ++i) answer("getGuildHistory", R"({"guildHistoryList": [{"content": "founded"}]})");
    // Takes away one label; if the event had been added twice, the other would still be found.
    findText(scene(), "founded")->removeFromParent();
    EXPECT_FALSE(canRead("founded")) << "twice";
}

}  // namespace
}  // namespace game
