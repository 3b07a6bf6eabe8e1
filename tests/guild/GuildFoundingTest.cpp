/*
 * Covers founding a guild, editing its emblem and changing its settings, all played through the
 * village menu. The fixtures build on each other: one prepares a player who can just afford a
 * guild, EmblemTest adds a guild with the emblem editor open, and GuildSettingTest opens the
 * settings page. Many tests cut the connection or remove a page while a request is open, to check
 * that nothing is paid twice, lost or left blocked. The result is read from the last request, the
 * guild held in memory and the texts on screen.
 */
#include "core/Texts.h"
#include "engine/control/EditBox.h"
#include "guild/BuyEmblemLayer.h"
#include "guild/GuildTest.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "model/Player.h"
#include "network/GuildRequests.h"
#include "toolkit/RVKControlSlider.h"

namespace game {
namespace {

// Parts with a price of 0 are open to all. Shape 2 costs 30 and has g_no 0, so it must be bought,
// while number 7 has a price but already belongs to guild 3. For colours, rgb holds the three
// channels.
constexpr const char* ITEMS = R"({"itemList": [
    {"no": 1, "type": "SHAPE", "code": 1, "price": 0}, {"no": 2, "type": "SHAPE", "code": 2, "price": 30, "g_no": 0},
    {"no": 3, "type": "FRAME", "code": 1, "price": 0}, {"no": 4, "type": "PATTERN", "code": 1, "price": 0},
    {"no": 5, "type": "SIGIL", "code": 1, "price": 0}, {"no": 6, "type": "SIGIL", "code": 2, "price": 0},
    {"no": 7, "type": "SPECIAL", "code": 1, "price": 90, "g_no": 3},
    {"no": 8, "type": "SIGIL_COLOR", "code": 1, "price": 0, "rgb": "1|2|3"},
    {"no": 9, "type": "SIGIL_COLOR", "code": 2, "price": 70, "rgb": "4|5|6"}]})";

class GuildFoundingTest : public GuildTest {
protected:
    static constexpr Vec2 CREATE{369, 231};
    static constexpr Vec2 NAME{148, 107};
    static constexpr Vec2 SECOND_SLOT{322, 218};

    // The player owns exactly the price of a guild, which is enough. The whole configuration is
    // replaced, so the other settings have their defaults.
    void SetUp() override {
        GuildTest::SetUp();
        GameConfig config;
        config.createGuildPrice = 100;
        gameData().setGameConfig(config);
        player().setGold(100);
    }
    Node* getEditor() const { return village->getMenu()->getLeft()->findChild<GuildOverlay>(); }
    void type(const std::string& name) {
        // The first edit box found is used, so the editor has to be open. A failed assertion
        // leaves just this function, not the test that called it.
        EditBox* box = findBelow<EditBox>(village);
        ASSERT_TRUE(box);
        box->setText("");
        box->open();
        box->insertText(name);
        box->pressReturn();
        run(0.2f);
    }
};

TEST_F(GuildFoundingTest, ANameAndAnEmblemMakeAGuild) {
    player().setGold(99);
    open(0);
    tap(CREATE);
    EXPECT_TRUE(sent.empty());
    EXPECT_TRUE(canRead(text("0144")));

    player().setGold(100);
    run(3);
    tap(CREATE);
    // lastSent() joins the key, a space and the value of the member asked for. Without a member
    // the space remains at the end.
    EXPECT_EQ(lastSent(), "getEmblemItemList ");
    answer("getEmblemItemList", ITEMS);
    run(1);
    sent.clear();
    press(text("0279"), getEditor());
    EXPECT_TRUE(sent.empty()) << "without a name";
    // A name of one syllable is refused on the device; the three syllables typed next are
    // accepted.
    type("가");
    press(text("0279"), getEditor());
    EXPECT_TRUE(sent.empty()) << "one syllable is too short";
    type("새벽별");
    press(text("0276"));
    tap(SECOND_SLOT);
    press(text("0279"), getEditor());
    EXPECT_EQ(lastSent("guildName"), "createGuild 새벽별");
    // The emblem travels as JSON text inside the request, so it has to be parsed once more. The
    // sigil is the one tapped, the shape is the first of its kind, and the blue of 3 comes from
    // "1|2|3", the first colour.
    const JsonDocument emblem = JsonDocument::parse(lastRequest()["emblem"].asText());
    EXPECT_EQ(emblem["sigil"].asInt(), 2);
    EXPECT_EQ(emblem["shape"].asInt(), 1);
    EXPECT_EQ(emblem["sColor"]["b"].asInt(), 3);

    answer("createGuild", R"({"gold": 0, "msg": "founded", "guildInfo": {"g_no": 3, "g_name": "새벽별"}})");
    EXPECT_EQ(myGuildNo(), 3);
    EXPECT_EQ(player().getGold(), 0);
    // The building is reopened when the alert is closed, not when the answer arrives.
    press(Alert::BUTTON_1);
    EXPECT_EQ(lastSent("guildNo"), "getGuildInfo 3") << "the building opens again, as a member's";
}

TEST_F(GuildFoundingTest, WhoIsLetInWhileLookingFindsTheGuild) {
    open(4);
    // Nobody asked for this message; it comes while the player is looking at tab 4. The menu must
    // be rebuilt on tab 0, as the player now belongs to guild 4.
    announce("acceptGuildCharacter", R"({"msg": "welcome", "guildInfo": {"g_no": 4, "g_name": "Dawn"}})");
    run(2);
    ASSERT_TRUE(village->getMenu());
    EXPECT_EQ(village->getMenu()->getTab(), 0);
    EXPECT_EQ(myGuildNo(), 4);
}

TEST_F(GuildFoundingTest, WhoLosesTheAnswerFindsTheGuildAfterwards) {
    open(0);
    tap(CREATE);
    answer("getEmblemItemList", ITEMS);
    run(1);
    // The data that comes with the new connection brings both the guild and the purse. No
    // createGuild was sent in this test, so the membership can come from nowhere else.
    reconnect(R"({"gold": 0,
        "guildInfo": {"g_no": 3, "g_name": "Dawn"}})");
    run(2);
    EXPECT_EQ(myGuildNo(), 3);
    EXPECT_EQ(lastSent("guildNo"), "getGuildInfo 3");
}

class EmblemTest : public GuildFoundingTest {
protected:
    // Permission 2 is the master, 1 an ordinary member. Each part of the emblem starts as number
    // 1, the special one included, so a change to 2 or 0 shows up clearly.
    void openEditor(int permission) {
        joinGuild(3);
        open(0);
        answer("getGuildInfo", R"({"guild": {"g_no": 3, "g_name": "Dawn", "g_emblem": {"shape": 1, "frame": 1,
            "pattern": 1, "sigil": 1, "special": 1}, "g_peopleList": [{"c_no": 5, "g_permission": )" +
                                   std::to_string(permission) + "}]}}");
        press("touch!");
        answer("getEmblemItemList", ITEMS);
        run(1);
        sent.clear();
    }
};

TEST_F(EmblemTest, PartsAreBoughtForTheGuildAndThenChosen) {
    openEditor(2);
    // Exactly the price of shape 2, which must be enough.
    player().setDiamond(30);
    press(text("0273"));
    tap(SECOND_SLOT);
    run(1);
    // The search is limited to the popup, as the price also belongs to the list behind it.
    press("30", findBelow<BuyEmblemLayer>(village));
    EXPECT_TRUE(canRead(text("0289")));
    EXPECT_EQ(lastSent("emblemNo"), "buyEmblem 2");
    answer("buyEmblem", R"({"diamond": 0, "msg": "bought"})");
    EXPECT_EQ(player().getDiamond(), 0);
    press(Alert::BUTTON_1);
    sent.clear();
    // The same tap as before now chooses the part, because the purchase has made it the guild's.
    tap(SECOND_SLOT);
    run(1);
    press(text("0202"));
    const JsonDocument emblem = JsonDocument::parse(lastRequest()["emblem"].asText());
    EXPECT_EQ(emblem["shape"].asInt(), 2);
    EXPECT_EQ(emblem["special"].asInt(), 0) << "parts take the special emblem's place";
    // The answer has no content, so the guild's emblem must be taken from what was sent.
    answer("editEmblem");
    EXPECT_EQ(me->getGuild()->getEmblem()["shape"].asInt(), 2);
}

TEST_F(EmblemTest, NobodyPaysTwiceForAPartWhoseAnswerWasLost) {
    openEditor(2);
    // Enough for two purchases, so a second offer could not be held back by a lack of diamonds.
    player().setDiamond(60);
    press(text("0273"));
    tap(SECOND_SLOT);
    run(1);
    press("30", findBelow<BuyEmblemLayer>(village));
    ASSERT_EQ(lastSent("emblemNo"), "buyEmblem 2");
    reconnect();
    EXPECT_FALSE(findBelow<BuyEmblemLayer>(village));
    EXPECT_EQ(countSent("getEmblemItemList"), 1u);
    // The new list names guild 3 as the owner of shape 2: the purchase was heard although its
    // answer was lost. The tap must therefore choose the part instead of offering it again.
    answer("getEmblemItemList", R"({"itemList": [{"no": 2, "type": "SHAPE", "code": 2, "price": 30, "g_no": 3}]})");
    tap(SECOND_SLOT);
    run(1);
    EXPECT_FALSE(findBelow<BuyEmblemLayer>(village));
    press(text("0202"));
    EXPECT_EQ(JsonDocument::parse(lastRequest()["emblem"].asText())["shape"].asInt(), 2);
}

// The second colour costs 70 in the list, yet it is chosen and saved at once, without a purchase.
TEST_F(EmblemTest, ColorsAreOpenWhateverTheirPrice) {
    openEditor(2);
    press(text("0277"));
    tap(SECOND_SLOT - Vec2{0, 45});  // below the headings of all three kinds
    run(0.5f);
    press(text("0202"));
    EXPECT_EQ(JsonDocument::parse(lastRequest()["emblem"].asText())["sColor"]["code"].asInt(), 2);
}

TEST_F(EmblemTest, OnlyTheMasterChangesIt) {
    openEditor(1);
    // Without permission 2 the page shows text 0280 where the master has the button for saving,
    // and trying another sigil must not bring that button up.
    EXPECT_TRUE(canRead(text("0280")));
    EXPECT_FALSE(canRead(text("0202")));
    press(text("0276"));
    tap(SECOND_SLOT);
    run(0.5f);
    EXPECT_TRUE(canRead(text("0280"))) << "everybody may try the parts";
}

class GuildSettingTest : public GuildTest {
protected:
    static constexpr const char* VALUES = R"({"g_no": 3, "g_notice": "old", "g_intro": "hi", "g_permission": 2})";

    // Goes through the guild's page to its settings as the master. The notice starts as "old", the
    // word in `current`.
    void SetUp() override {
        GuildTest::SetUp();
        joinGuild(3);
        open(0);
        answer("getGuildInfo", R"({"guild": {"g_no": 3, "g_peopleList": [{"c_no": 5, "g_permission": 2}]}})");
        press(text("0256"));
        answer("getGuildMessage", VALUES);
        sent.clear();
    }
    void type(const std::string& words) {
        // The label is found by its present words, so `current` has to match the screen. That is
        // why it is updated after each entry.
        Node* label = findText(village->getMenu(), current);
        ASSERT_TRUE(label);
        tap(label);
        EditBox* box = EditBox::getOpenBox();
        ASSERT_TRUE(box);
        while (!box->getText().empty()) box->deleteBackward();
        box->insertText(words);
        // Return ends the typing but saves nothing; the test has to press the button for that.
        box->pressReturn();
        current = words;
        run(0.5f);
    }
    std::string current = "old";
};

// A change is measured against what was saved last. After "new" has been saved, going back to
// "old" is a change again and must be sent. When that is refused, the page asks the server for the
// values that really hold.
TEST_F(GuildSettingTest, WhatIsSavedIsWhatTheNextChangeStartsFrom) {
    press(text("0202"));
    EXPECT_TRUE(sent.empty()) << "nothing has changed";
    type("new");
    press(text("0202"));
    EXPECT_EQ(lastSent("notice"), "editGuildNotice new");
    answer("editGuildNotice");
    EXPECT_EQ(me->getGuild()->getNotice(), "new");
    press(Alert::BUTTON_1);
    type("old");
    press(text("0202"));
    EXPECT_EQ(lastSent("notice"), "editGuildNotice old");
    refuse("editGuildNotice");
    EXPECT_EQ(lastSent(), "getGuildMessage ");
}

TEST_F(GuildSettingTest, WhatIsSavedCountsThoughItsPageHasGone) {
    type("new");
    press(text("0202"));
    // Leaves the settings and opens them again while the request is open, so the page that sent it
    // no longer exists. The notice must still reach the guild, which can't depend on that page.
    press(text("0198"));
    press(text("0256"));
    answer("editGuildNotice");
    EXPECT_EQ(me->getGuild()->getNotice(), "new");

    // Sent with no editor open at all, and the emblem must be stored just the same.
    request::editEmblem(R"({"shape": 2})");
    answer("editEmblem");
    EXPECT_EQ(me->getGuild()->getEmblem()["shape"].asInt(), 2);
}

TEST_F(GuildSettingTest, WhatWasTypedOutlastsABreak) {
    type("new");
    press(text("0202"));
    sent.clear();
    // The break drops the open request but not the words typed. The page must also forget that it
    // has already sent them, or the second press would do nothing.
    reconnect();
    push("chatMsg");  // the page asks anew, and any message ends the waiting for that
    EXPECT_TRUE(canRead("new"));
    press(text("0202"));
    EXPECT_EQ(lastSent("notice"), "editGuildNotice new") << "the first answer won't come any more";
}

TEST_F(GuildSettingTest, AChosenRateOutlastsABreak) {
    auto* slider = findBelow<RVKControlSlider>(village->getMenu());
    ASSERT_TRUE(slider);
    const auto apply = [&] {
        // The button is found by its distance from the slider, 167 to the right and 5 up, turned
        // into a point on the stage.
        tap(slider->getParent()->convertToStageSpace(slider->getPosition() + Vec2{167, 5}));
        run(1);
    };
    // The tap on the slider sets a rate other than the present one, so the first press has
    // something to send.
    tap(slider);
    apply();
    EXPECT_EQ(lastSent(), "editGuildMinTaxRate ");
    sent.clear();
    // The same rate is already on its way, so pressing again sends nothing.
    apply();
    EXPECT_TRUE(sent.empty());
    reconnect();
    push("chatMsg");
    sent.clear();
    apply();
    EXPECT_EQ(lastSent(), "editGuildMinTaxRate ") << "the first answer won't come any more";
    answer("editGuildMinTaxRate");
    press(Alert::BUTTON_1);
    // This second break comes after the answer. The rate now counts as saved, and a new connection
    // must not make it look unsaved.
    reconnect();
    push("chatMsg");
    sent.clear();
    apply();
    EXPECT_TRUE(sent.empty()) << "it is saved";
}

TEST_F(GuildSettingTest, ARecruitingNoticeIsPaidFromWhatThePlayerSees) {
    GameConfig config;
    config.guildRecruitDiamonds = 20;
    gameData().setGameConfig(config);
    const auto canSeeWallet = [this] { return findBelow<WalletBar>(village->getMenu()) != nullptr; };
    // The price is 20: with 20 the request goes out, with 19 it doesn't. lastSent() then gives
    // just a space, as nothing has been sent in that round.
    for (const int diamonds : {20, 19}) {
        player().setDiamond(diamonds);
        press(text("0077"));
        // The purse shows while the question is open and has to be gone after the press, whether
        // or not the player could pay.
        EXPECT_TRUE(canSeeWallet());
        press(text("0217"), village->getMenu());
        EXPECT_FALSE(canSeeWallet());
        EXPECT_EQ(lastSent("type"), diamonds < 20 ? " " : "recruitGuild cash");
        answer("recruitGuild");
        if (diamonds == 20) press(Alert::BUTTON_1);
        sent.clear();
    }
}

TEST_F(GuildSettingTest, WhoLosesTheLeadLosesItsSettings) {
    EXPECT_TRUE(canRead(text("0213")));
    // The settings must close on this message alone, before the new list of members is known.
    announce("changedGuildPermission");
    run(0.5f);
    EXPECT_FALSE(canRead(text("0213")));
    answer("updateGuildPeople", R"({"type": "update", "cNo": 7})");
    // Now character 7 holds permission 2 and the player is not listed with it, so the way to the
    // settings must not come back.
    answer("getGuildInfo", R"({"guild": {"g_no": 3, "g_peopleList": [{"c_no": 7, "g_permission": 2}]}})");
    EXPECT_FALSE(canRead(text("0256")));
}

TEST_F(EmblemTest, APartIsBoughtThoughItsPopupHasGone) {
    openEditor(2);
    // Twice the price, so a second offer would not fail for lack of diamonds.
    player().setDiamond(60);
    press(text("0273"));
    tap(SECOND_SLOT);
    run(1);
    press("30", findBelow<BuyEmblemLayer>(village));
    // Removed between request and answer. The purchase has to be noted outside the popup, or the
    // part would still count as unpaid.
    findBelow<BuyEmblemLayer>(village)->removeFromParent();
    answer("buyEmblem", R"({"diamond": 30, "msg": "bought"})");
    closeAlerts();
    tap(SECOND_SLOT);
    run(1);
    EXPECT_FALSE(findBelow<BuyEmblemLayer>(village)) << "the part that is paid for is offered again";
}

}  // namespace
}  // namespace game
