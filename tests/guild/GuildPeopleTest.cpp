/*
 * Plays the server for two tabs of the guild's building, the members and the applicants, and
 * checks who may do what there. Rights come from the server as g_permission, either in a list or
 * in the answer about the own membership, and an announcement makes the pages doubt what they know
 * and ask again. GuildPeopleTest starts each test with the list of members already answered, while
 * in GuildRequestTest the test picks its own permission through showRequests().
 */
#include "core/Texts.h"
#include "guild/GuildTest.h"
#include "model/Me.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// One member of each rank. The ranks rise with the number: promoting Naru, who has 0, asks for 1,
// and 2 is the master.
constexpr const char* PEOPLE = R"({"maxPeopleCnt": 12, "guildPeople": [
    {"c_no": 5, "c_name": "Garam", "g_permission": 2}, {"c_no": 6, "c_name": "Naru", "g_permission": 0},
    {"c_no": 7, "c_name": "Haneul", "g_permission": 1}]})";

class GuildPeopleTest : public GuildTest {
protected:
    void SetUp() override {
        GuildTest::SetUp();
        joinGuild(3);
        open(1);
        answer("getGuildPeople", PEOPLE);
    }
    // The card stands beside the sheet, which the server sends.
    void openCard(const std::string& name) {
        press(name);
        // The sheet speaks of number 7 whoever was pressed. A request about Naru that carries 6
        // therefore took its number from the member's row and not from the sheet.
        answer("getCharacterDetail", R"({"character": {"c_no": 7, "c_name": "somebody"}, "equipList": []})");
        run(1);
        sent.clear();
    }
};

TEST_F(GuildPeopleTest, TheMasterPromotesDemotesAndExpels) {
    openCard("Naru");
    std::string promote = text("0236", "");
    if (promote.back() == ' ') promote.pop_back();  // the rank is a label of its own
    press(promote);
    // This button declines, so nothing may be sent; the second round agrees.
    press(Alert::BUTTON_1);
    EXPECT_TRUE(sent.empty());
    press(promote);
    confirm();
    EXPECT_EQ(lastSent("request_cNo") + " " + lastRequest()["permission"].asText(), "editGuildPeoplePermission 6 1");
    answer("editGuildPeoplePermission");
    sent.clear();
    // sent was emptied after the answer, so the list is asked for once the player has closed the
    // notice.
    press(Alert::BUTTON_1);
    EXPECT_EQ(lastSent(), "getGuildPeople ");
    answer("getGuildPeople", PEOPLE);

    openCard("Haneul");
    press(text("0239"));
    confirm();
    EXPECT_EQ(lastSent("request_cNo"), "exileGuildCharacter 7");
    refuse("exileGuildCharacter");
    press(Alert::BUTTON_1);
    EXPECT_TRUE(canRead(text("0239"))) << "the card stays after a refusal";
}

TEST_F(GuildPeopleTest, WhoLosesTheLeadWhileTheirPageIsOpenManagesNobody) {
    openCard("Naru");
    // The open card loses its button on the announcement alone, before a new list has come.
    announce("changedGuildPermission");
    run(0.5f);
    EXPECT_FALSE(canRead(text("0239")));
    answer("updateGuildPeople", R"({"type": "update", "cNo": 7})");
    EXPECT_EQ(lastSent(), "getGuildPeople ");
    // Haneul and Garam have swapped ranks. Pressing Haneul now shows the master's card, without
    // the button to expel.
    answer("getGuildPeople", R"({"guildPeople": [{"c_no": 7, "c_name": "Haneul", "g_permission": 2},
                                                {"c_no": 5, "c_name": "Garam", "g_permission": 1}]})");
    openCard("Haneul");
    EXPECT_TRUE(canRead(text("0240")));
    EXPECT_FALSE(canRead(text("0239")));
}

TEST_F(GuildPeopleTest, WhoIsThrownOutFindsTheBuildingClosed) {
    press("Garam");
    answer("getGuildMessage", R"({"g_no": 3, "g_msg": "hi", "g_taxRate": 5, "g_minTaxRate": 5, "g_permission": 0})");
    EXPECT_TRUE(canRead(text("0205")));
    announce("exileGuildMyCharacter");
    run(2);
    EXPECT_EQ(myGuildNo(), 0);
    EXPECT_FALSE(village->getMenu());
}

TEST_F(GuildPeopleTest, LeavingEndsTheMembershipAndClosesTheBuilding) {
    press("Garam");
    answer("getGuildMessage", R"({"g_no": 3, "g_msg": "hi", "g_taxRate": 5, "g_minTaxRate": 5, "g_permission": 0})");
    press(text("0205"));
    confirm();
    EXPECT_EQ(lastSent("guildNo"), "dropOutGuild 3");
    answer("dropOutGuild");
    // The membership ends with the answer, before the notice is closed. The building is looked at
    // after that, with a second for it to go.
    EXPECT_EQ(myGuildNo(), 0);
    press(Alert::BUTTON_1);
    run(1);
    EXPECT_FALSE(village->getMenu());
}

class GuildRequestTest : public GuildTest {
protected:
    void showRequests(int permission) {
        joinGuild(3);
        open(2);
        answerRequests(permission);
    }
    // Applicants and permission come in one answer, so a new list can also change what the player
    // may do.
    void answerRequests(int permission) {
        answer("getGuildRequestList",
               R"({"requestList": [{"c_no": 8, "c_name": "Eight"}, {"c_no": 9, "c_name": "Nine"}],
                                         "g_permission": )" +
                   std::to_string(permission) + "}");
    }
};

TEST_F(GuildRequestTest, OnlyThoseWhoLeadDecide) {
    showRequests(0);
    // The button is there for a plain member too, but leads to a message instead of a request.
    press(text("0228"));
    EXPECT_TRUE(sent.empty());
    EXPECT_TRUE(canRead(text("0226")));

    announce("changedGuildPermission");
    EXPECT_EQ(lastSent(), "getGuildRequestList ");
    answerRequests(1);
    press(text("0228"));
    EXPECT_EQ(lastSent("request_cNo"), "acceptGuildRequest 9") << "the last applicant stands on top";
}

TEST_F(GuildRequestTest, TheAnswerTakesAwayWhomItIsAbout) {
    showRequests(2);
    press(text("0227"));
    EXPECT_EQ(lastSent("request_cNo"), "rejectGuildRequest 9");
    // The list has changed by the time the answer is there.
    answer("getGuildRequestList", R"({"g_permission": 2, "requestList": [{"c_no": 9, "c_name": "Nine"},
                                     {"c_no": 8, "c_name": "Eight"}, {"c_no": 10, "c_name": "Ten"}]})");
    answer("rejectGuildRequest");
    // Nine was on top when pressed and is at the other end now, so the row has to be found by its
    // number and not by its place.
    EXPECT_FALSE(canRead("Nine"));
    EXPECT_TRUE(canRead("Eight"));

    press(Alert::BUTTON_1);
    sent.clear();
    // Three applicants less the rejected one leaves two. A badge of 2 agrees with the list and
    // asks for nothing; 3 means that somebody is missing.
    answer("getBadgeInfo", R"({"guildReqCount": 2})");
    EXPECT_TRUE(sent.empty());
    answer("getBadgeInfo", R"({"guildReqCount": 3})");
    EXPECT_EQ(lastSent(), "getGuildRequestList ");
}

TEST_F(GuildRequestTest, TwoDecisionsInOneBreathAreBothHeard) {
    showRequests(2);
    press(text("0228"));
    // A push takes the loading icon away, so the second tap gets through while the first answer is
    // still due.
    push("chatMsg");
    // The row below.
    tap({getStageRect(findText(scene(), text("0227"))).midX(), getStageRect(findText(scene(), "Eight")).midY()});
    EXPECT_EQ(lastSent("request_cNo"), "rejectGuildRequest 8");
    // Answers come in the order of the requests: this one is about Nine, the next about Eight.
    answer("acceptGuildRequest");
    EXPECT_FALSE(canRead("Nine"));
    EXPECT_TRUE(canRead("Eight")) << "may yet be refused";
    answer("rejectGuildRequest");
    EXPECT_FALSE(canRead("Eight"));
}

}  // namespace
}  // namespace game
