/*
 * Follows a client from entering the battle scene until the battle opens or is given up. The test
 * plays the server: it answers the request to enter with the list of members, sends the detail of
 * the battle in two parts and pushes who has loaded. The scene answers with requests, whose keys
 * are taken and compared after each stage, so the order of the messages matters. The battle counts
 * as begun once its layer exists.
 */
#include <gmock/gmock.h>

#include "battle/model/BattleEntry.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/EnterBattleLayer.h"
#include "battle/unit/BattleManager.h"
#include "engine/audio/Audio.h"
#include "engine/storage/Settings.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"
#include "title/CharacterSelectScene.h"
#include "toolkit/Alert.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class EnterBattleTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        // This client is user 1, so the member with that number is the player himself.
        Settings::getInstance()->setInt("userNo", 1);
    }

    void enter(BattleEntry entry) {
        showScene(BattleScene::scene(entry));
        step();
    }
    // The slot is one less than the number, and user 1 leads unless told otherwise. What is passed
    // as more takes the place of the default onOff, so that member has none unless it is named
    // again. It stands at the end, after the owner written here.
    static std::string member(int no, const char* state, const char* more = R"("onOff": 1)") {
        const std::string digits = std::to_string(no);
        return R"({"userNo": )" + digits + R"(, "cNo": )" + digits + R"(, "slotNo": )" + std::to_string(no - 1) +
               R"(, "roomNo": 7, "owner": )" + (no == 1 ? "1" : "0") + R"(, "state": ")" + state + "\", " + more + "}";
    }
    // Announces two parts of detail, which is what sendDetail delivers.
    static void welcome(const std::string& members) {
        receive(
            makeAnswer("enterBattle", R"({"battleDetailPartCnt": 2, "roomInfo": {"userList": [)" + members + "]}}"));
    }
    // The users come first and the monsters second. The list of the dead names 101, whose hp says
    // 9, and 555, which neither part describes. The key is that of the request being answered.
    static void sendDetail(const char* key) {
        receive(makeAnswer(key, R"({"userData": {"0": {"c_no": 5, "hp": 9}}})"));
        receive(makeAnswer(key, R"({"monsterData": {"101": {"m_no": 101, "hp": 9}}, "d_monsterDieList": [101, 555]})"));
    }
    static void load(int userNo) {
        push("battleDataLoading", R"({"state": "DATALOADED", "loadedUserNo": )" + std::to_string(userNo) + "}");
    }
    static bool hasBegun() { return scene()->findChild<BattleScene>()->findChild<BattleLayer>() != nullptr; }
    static Alert* giveUpAlert() { return scene()->findChild<BattleScene>()->findChild<Alert>(); }
};

TEST_F(EnterBattleTest, BeginsASecondAfterTheLastOneIsThere) {
    enter(ENTRY_FROM_ROOM);
    EXPECT_THAT(sentKeys(), ElementsAre("enterBattle"));
    welcome(member(1, "READY") + "," + member(2, "READY") + "," + member(3, "READY", R"("isAI": 1)"));
    EXPECT_THAT(sentKeys(), ElementsAre("getBattleDetail"));
    sendDetail("getBattleDetail");
    // The computer's player is listed in the request too, though nobody ever reports that it has
    // loaded.
    EXPECT_EQ(lastRequest()["userList"].size(), 3);
    EXPECT_THAT(sentKeys(), ElementsAre("battleDataLoading"));
    load(1);
    // User 2 is still loading, so even two seconds change nothing. User 3 is not waited for, being
    // played by the computer.
    run(2);
    EXPECT_FALSE(hasBegun());
    load(2);
    // The second counts from the last report: nothing at 0.9, begun at 1.1.
    run(0.9f);
    EXPECT_FALSE(hasBegun());
    run(0.2f);
    EXPECT_TRUE(hasBegun());
    EXPECT_FALSE(scene()->findChild<BattleScene>()->findChild<EnterBattleLayer>());
}

TEST_F(EnterBattleTest, WaitsForNobodyWhoIsAwayOrLate) {
    enter(ENTRY_TUTORIAL);
    EXPECT_THAT(sentKeys(), ElementsAre("createTutorialRoom"));
    welcome(member(1, "READY") + "," + member(2, "READY") + "," + member(3, "READY", R"("onOff": 0)"));
    sendDetail("getBattleDetail");
    // User 2 is there but never reports, and user 3 is away. The battle must wait for user 2 for
    // more than 14.5 seconds, yet have begun without him by 16.5.
    load(1);
    run(14.5f);
    EXPECT_FALSE(hasBegun());
    run(2);
    EXPECT_TRUE(hasBegun());
}

TEST_F(EnterBattleTest, GoesBackIntoARunningBattleAtOnce) {
    enter(ENTRY_INTO_RUNNING);
    welcome(member(1, "INBATTLE") + "," + member(2, "INBATTLE"));
    // Comes before the detail has arrived. It must neither set off a second request nor stop the
    // entry.
    push("battleDisconnectAlert", R"({"roomInfo": {"userList": [{"userNo": 2, "cNo": 2, "onOff": 0}]}})");
    EXPECT_THAT(sentKeys(), ElementsAre("enterBattle", "requestBattleDetail"));
    sendDetail("requestBattleDetail");
    // The list of the dead outweighs the hp of 9 sent with it, and the unknown 555 does no harm.
    EXPECT_TRUE(battleData()->getMonster(101)->isDead());
    // Nobody reports loading for a battle that already runs.
    EXPECT_THAT(sentKeys(), IsEmpty());
    run(1.1f);
    EXPECT_TRUE(hasBegun());
}

// Between the detail and the first frame, the others fight on.
TEST_F(EnterBattleTest, HearsWhatHappensWhileTheBattleOpens) {
    enter(ENTRY_INTO_RUNNING);
    welcome(member(1, "INBATTLE") + "," + member(2, "INBATTLE"));
    sendDetail("requestBattleDetail");
    // There is no battle layer yet to act on these. Both last 60 seconds, so if one is missing
    // after the opening, it was lost and has not run out.
    receive(makeAnswer("bfb", R"({"mq": [
        {"type": "34", "tileObjectList": [{"kind": "ADD", "tileObjectKey": "fire", "time": 60}]},
        {"type": "29", "recUnitList": [{"recUnitType": "C", "recNo": 0,
            "buffInfo": {"kind": "ADD", "buffKey": "SKILL24_shield", "optionKey": "shield", "time": 60}}]}]})"));
    run(1.1f);
    ASSERT_TRUE(hasBegun());
    EXPECT_EQ(battleData()->getTileObjects().size(), 1u);
    EXPECT_TRUE(battleData()->getHero(0)->findBuff("shield"));
}

// The one who led it is gone before the battle opens.
TEST_F(EnterBattleTest, LeadsTheBattleOfWhoeverLeft) {
    enter(ENTRY_FROM_ROOM);
    welcome(member(1, "READY", R"("owner": 0)") + "," + member(2, "READY", R"("owner": 1)"));
    // Just one of the two announced parts, so the battle is known but not complete when the push
    // comes.
    answer("getBattleDetail", R"({"userData": {"0": {"c_no": 1, "hp": 9, "onOff": 1},
        "1": {"c_no": 2, "hp": 9, "onOff": 1, "owner": 1}}})");
    push("battleDisconnectAlert", R"({"roomInfo": {"userList": [
        {"userNo": 1, "cNo": 1, "slotNo": 0, "owner": 1, "onOff": 1},
        {"userNo": 2, "cNo": 2, "slotNo": 1, "owner": 0, "onOff": 0}]}})");
    EXPECT_TRUE(battleData()->getHero(0)->isOwner());
    EXPECT_FALSE(battleData()->getHero(1)->isOwner());
    EXPECT_FALSE(battleData()->getHero(1)->isConnected());
}

TEST_F(EnterBattleTest, BeginsNoBattleThatItDoesNotKnow) {
    enter(ENTRY_INTO_RUNNING);
    welcome(member(1, "DATALOADED") + "," + member(2, "DATALOADED"));
    EXPECT_THAT(sentKeys(), ElementsAre("enterBattle", "requestBattleDetail"));
    // Everybody has loaded, but without the detail there is nothing to open, however long it
    // takes.
    run(2);
    EXPECT_FALSE(hasBegun());
    sendDetail("requestBattleDetail");
    run(1.1f);
    EXPECT_TRUE(hasBegun());
}

TEST_F(EnterBattleTest, WhoIsReadyStaysSoWhenAnotherOneLeaves) {
    enter(ENTRY_FROM_ROOM);
    welcome(member(1, "READY") + "," + member(2, "READY") + "," + member(3, "READY"));
    sendDetail("getBattleDetail");
    load(1);
    load(2);
    // Repeats user 2 as READY although he has loaded, and leaves out user 1. Neither may undo what
    // was reported before. User 3 never loaded, but being away he no longer counts.
    push("battleDisconnectAlert",
         R"({"roomInfo": {"userList": [)" + member(2, "READY") + "," + member(3, "READY", R"("onOff": 0)") + "]}}");
    run(1.1f);
    EXPECT_TRUE(hasBegun());
}

TEST_F(EnterBattleTest, OffersToGiveUp) {
    enter(ENTRY_FROM_ROOM);
    welcome(member(1, "READY"));
    run(14.5f);
    EXPECT_FALSE(giveUpAlert());
    run(1);
    ASSERT_TRUE(giveUpAlert());
    // Cleared away, so that the next alert found can only be the one the refusal brings.
    giveUpAlert()->removeFromParent();
    sent.clear();

    refuse("enterBattle");
    ASSERT_TRUE(giveUpAlert());
    // The button gives up here because the members are known. Before that, the same button asks
    // again, as the next test shows.
    press(Alert::BUTTON_1);
    EXPECT_THAT(sentKeys(), IsEmpty()) << "the battle is known";
    // The way out is taken once the server has confirmed it.
    answer("exitBattleRoom");
    step();
    EXPECT_TRUE(scene()->findChild<CharacterSelectScene>());
    EXPECT_FALSE(battleData());
    EXPECT_EQ(Audio::getInstance()->getMusicVolume(), 1) << "the way into the battle has faded it out";
}

TEST_F(EnterBattleTest, AsksAgainForWhoeverDoesNotGiveUp) {
    enter(ENTRY_FROM_ROOM);
    // No welcome has come, so the button repeats the request. The second round shows that asking
    // again works more than once.
    for (int refused = 0; refused < 2; ++refused) {
        EXPECT_THAT(sentKeys(), ElementsAre("enterBattle"));
        refuse("enterBattle");
        press(Alert::BUTTON_1);
    }
    EXPECT_THAT(sentKeys(), ElementsAre("enterBattle"));
}

// What is sent while the connection is being reopened reaches nobody.
TEST_F(EnterBattleTest, AsksAgainOnceTheConnectionIsBack) {
    for (const auto& [entry, key] :
         {std::pair{ENTRY_FROM_ROOM, "enterBattle"}, {ENTRY_TUTORIAL, "createTutorialRoom"}}) {
        network()->setConnected(false);
        enter(entry);
        // Exactly one request is expected, the one for this way of entering, sent anew because the
        // first was lost.
        reconnect();
        EXPECT_THAT(sentKeys(), ElementsAre(key));
        welcome(member(1, "READY"));
        sent.clear();
        reconnect();
        EXPECT_THAT(sentKeys(), IsEmpty()) << "the battle is known";
    }
}

}  // namespace
}  // namespace game
