/*
 * Feeds server messages as JSON text to the battle's network callback and checks three outcomes:
 * the state of the battle data, the calls recorded by a fake field, and the requests in the log of
 * sent messages. start() has to come first, because it builds the battle and hands the field to
 * its units. Battle events go through relay(), which wraps them in a queue and returns only the
 * calls they caused, while room messages go through hear() as they are. Many tests run the same
 * message once as owner and once as follower, since only the owner judges and answers.
 */
#include <gmock/gmock.h>

#include "battle/scene/BattleController.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/BattleReports.h"
#include "model/GameData.h"
#include "model/Skill.h"
#include "network/NetworkManager.h"
#include "support/game/BattleSetup.h"
#include "support/game/FakeBattleField.h"
#include "support/game/GameTest.h"
#include "title/EnterGameLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using Calls = std::vector<std::string>;

// Two players and two monsters; the first player is the test's own.
class BattleControllerTest : public GameTest {
protected:
    // The address cases below use 71 as the player's own number and 5 as somebody else's.
    static constexpr int MY_USER = 71;

    void SetUp() override {
        GameTest::SetUp();
        gameData().setSkills({Skill::create(JsonDocument::parse(R"({"skill_no": 4,
            "skill_type": "ACTIVE"})"))});
    }
    void TearDown() override {
        // The manager is a singleton that outlives the test, so a battle left in it would still be
        // there for the next one. The skills are emptied for the same reason.
        BattleManager::getInstance()->removeBattleData();
        gameData().setSkills({});
        GameTest::TearDown();
    }

    // Builds a fresh battle, so a test may call it again to repeat a message in the other role.
    // The test's own hero has slot 0 and hero 1 stands at 10:10. With isOwner false the ownership
    // goes to slot 1.
    void start(bool isOwner) {
        battle = BattleSetup{.players = {{}, {.cell = {10, 10}}},
                             .monsters = {{.no = 101, .cell = {20, 20}}, {.no = 102, .cell = {30, 30}}},
                             .owner = isOwner ? 0 : 1}
                     .start();
        // The battle and its units each get the field separately. Units that a message creates
        // later don't pass through here, and the tests set their field themselves.
        battle->setField(&field);
        battle->getMyHero()->getCharacter()->setUserNo(MY_USER);
        for (const auto& [no, monster] : battle->getAllMonsters()) {
            monster->setField(&field);
            // Each monster begins with an aggro of 10 against both heroes, which is the base for
            // the sums in the aggro test.
            for (const auto& [slot, hero] : battle->getAllHeroes()) monster->getAggro()[slot] = {hero, 10};
        }
        for (const auto& [slot, hero] : battle->getAllHeroes()) hero->setField(&field);
        // Whatever the setup itself caused must not count as the effect of the first message.
        field.calls.clear();
        sent.clear();
    }

    // Calls the callback directly, so the effects can be checked as soon as this returns, with no
    // network or waiting in between.
    static void hear(const std::string& json) {
        const ServerMessage message(json);
        BattleController::onNetworkCallback(message);
    }
    // What the items of one message led to.
    Calls relay(const std::string& items) {
        // Clearing before and taking the calls out afterwards keeps one message's calls apart from
        // the next one's. The log of sent requests is not touched here and grows over several
        // relays until a test empties it.
        field.calls.clear();
        hear(makeAnswer("bfb", R"({"mq": [)" + items + "]}"));
        return std::exchange(field.calls, {});
    }
    // Empties the log while reading it, so a second call reports only what was sent since the
    // first.
    std::vector<std::string> sentTypes() {
        std::vector<std::string> types;
        for (const std::string& text : std::exchange(sent, {})) types.push_back(readRequest(text)["type"].asText());
        return types;
    }

    // Declared before the battle and therefore destroyed after it, because the units are given its
    // address.
    FakeBattleField field;
    RefPtr<BattleData> battle;
};

TEST_F(BattleControllerTest, PlaysWhatTheOthersReport) {
    // As a follower, the test's player carries out what the owner has decided instead of checking
    // it.
    start(false);
    // An empty list means that the event leads to no call, as with a refused step (result -1), an
    // attack whose st is 1, or the end of a skill. Entries that can't be resolved drop out singly:
    // the strike keeps cell 1:2 and M101 but loses x 999 and monster 555. A change of a hero's hit
    // points is followed by an update of the party list, a monster's is not. Several values for
    // one receiver are joined, as in a1+b2.
    const struct {
        const char* item;
        Calls calls;
    } CASES[] = {
        {R"({"type": "1", "result": 1, "unitType": "M", "no": 101, "targetX": 21, "targetY": 20})",
         {"sendMonster 21:20 101 yes"}},
        {R"({"type": "1", "result": 1, "unitType": "C", "no": 1, "x": 9, "y": 9, "targetX": 10, "targetY": 9})",
         {"sendHero 10:9 1 yes"}},
        {R"({"type": "1", "result": -1, "unitType": "C", "no": 1, "targetX": 10, "targetY": 9})", {}},
        {R"({"type": "4", "st": 0, "unitType": "C", "no": 1, "spk": 1, "recUnitList": [{"recUnitType": "M",
             "recNo": 102}]})",
         {"attack C1 yes"}},
        {R"({"type": "4", "st": 1, "unitType": "C", "no": 1})", {}},
        {R"({"type": "4", "st": 0, "unitType": "M", "no": 101, "targetX": 5, "targetY": 6})", {"attack M101 5:6"}},
        {R"({"type": "8", "unitType": "C", "no": 1, "symbolType": "help"})", {"startSymbol C1 help"}},
        {R"({"type": "12", "skillType": "castCancel", "unitType": "M", "no": 101})", {"cancelCast M101"}},
        {R"({"type": "12", "skillType": "endSkill", "unitType": "M", "no": 101})", {}},
        {R"({"type": "17", "unitType": "character", "no": 1, "surren": 1})", {"updateSurrenderLayer"}},
        {R"({"type": "20", "unitType": "M", "no": 101, "skillNo": 143, "beforeTargetUnitType": "none",
             "nextTargetUnitType": "C", "nextTargetNo": 1, "targetX": 1, "targetY": 2,
             "dataList": {"chainLightningCnt": 3}})",
         {"leap M101 143 nobody C1 1:2 3"}},
        {R"({"type": "21", "unitType": "C", "no": 1, "skillNo": 7, "blastPtList": [{"x": 1, "y": 2}, {"x": 999, "y": 2}],
             "recUnitList": [{"recUnitType": "M", "recNo": 101}, {"recUnitType": "M", "recNo": 555}]})",
         {"strikeThroughBuff C1 7 1:2 M101"}},
        {R"({"type": "22", "unitType": "M", "no": 101, "recUnitList": [
             {"recUnitType": "C", "recNo": 1, "beforeHp": 90, "valueType": "normalDmg", "value": -7},
             {"recUnitType": "M", "recNo": 102, "beforeHp": 80, "valueList": [{"valueType": "a", "value": 1},
                                                                             {"valueType": "b", "value": 2}]}]})",
         {"updateHp M101 C1 90 normalDmg-7", "updatePartyHp C1", "updateHp M101 M102 80 a1+b2"}},
        {R"({"type": "23", "unitType": "none", "no": -1, "recUnitList": [{"recUnitType": "C", "recNo": 1,
             "beforeMp": 5, "value": 6}]})",
         {"updateMp nobody C1 5 6"}},
        {R"({"type": "25", "unitType": "C", "no": 1, "count": 9, "price": 30})", {"updateRevivalCount C1 9 30"}},
        {R"({"type": "29", "recUnitList": [{"recUnitType": "C", "recNo": 1, "buffInfo": {"kind": "ADD",
             "buffKey": "TERRAIN2"}}]})",
         {"updateBuff C1 ADD/TERRAIN2"}},
        {R"({"type": "34", "tileObjectList": [{"kind": "ADD", "tileObjectKey": "a"}, {"kind": "REMOVE",
             "tileObjectKey": "b"}]})",
         {"updateTileObject ADD/a", "updateTileObject REMOVE/b"}},
        {R"({"type": "36", "unitType": "C", "no": 1, "x": 3, "y": 4, "valueType": "tile", "valueNo": 9})",
         {"teleport C1 3:4 tile 9"}},
        {R"({"type": "30"})", {}},
        {R"({"type": "16", "unitType": "M", "no": 101})", {}},
    };
    // The cases share one battle and run in order, so a case may build on the state left by an
    // earlier one.
    for (const auto& [item, calls] : CASES) EXPECT_EQ(relay(item), calls) << item;
    // The attack reported for hero 1 named monster 102 as its receiver, and that has become the
    // hero's target.
    EXPECT_EQ(battle->getHero(1)->getTarget(), battle->getMonster(102));
    // The accepted step carried 9:9 as its start and 10:9 as its goal, and the data takes the
    // start. The later teleport to 3:4 doesn't show here, because it is passed to the field, which
    // only records it.
    EXPECT_EQ(battle->getHero(1)->getCell(), (Cell{9, 9})) << "where the step began";
}

TEST_F(BattleControllerTest, PassesOverWhatDoesNotExist) {
    // Every kind of event, about nobody, about somebody unknown, and about cells and numbers beyond all limits.
    const char* const NAMES[] = {
        "",
        R"(, "unitType": "C", "no": 77, "recUnitList": [{"recUnitType": "C", "recNo": 4}, 5, null])",
        R"(, "unitType": "M", "no": -1, "recUnitList": "x", "mq": {}, "syncDataList": [{"unitType": "M", "no": 3}])",
        R"(, "unitType": "C", "no": 1, "skillNo": 999, "x": 1000000, "y": -5, "targetX": 96, "targetY": 69, "slotNo": 8,
           "count": -3, "recUnitList": [{"recUnitType": "C", "recNo": 1, "beforeMaxHp": 2147483647, "maxValue": 5}],
           "syncDataList": [{"unitType": "C", "no": 1, "x": 96, "y": 0}], "updateData": {"newPoints": [{"x": -1, "y": 0}]})",
    };
    // Owner and follower handle the same event differently, so both have to get through the whole
    // series.
    for (const bool isOwner : {true, false}) {
        start(isOwner);
        // Combines 43 event types with four fragments and two skill phases, which makes 344
        // messages for each role. The results of relay() are ignored: what counts is that the
        // battle survives and keeps the values checked below.
        for (int type = 1; type <= 43; ++type)
            for (const char* name : NAMES)
                for (const char* phase : {"casting", "startSkill"})
                    relay(R"({"result": 1, "type": ")" + std::to_string(type) + R"(", "skillType": ")" + phase + "\"" +
                          name + "}");
        EXPECT_EQ(battle->getHero(1)->getCell(), (Cell{10, 10}));
        // The last fragment reports 2147483647 as the former maximum together with a value of 5.
        // The maximum must stay at the largest int instead of wrapping round to a negative number.
        EXPECT_EQ(battle->getHero(1)->getMaxHp(), 2147483647);
        // No fragment names an existing slot to take over, slotNo 8 being unknown, so the
        // ownership stays where start() put it.
        EXPECT_EQ(battle->getHero(1)->isOwner(), !isOwner);
    }
    // Text that can't be parsed, and then a message that arrives when the battle is already gone,
    // must both pass without a crash. There is nothing left to compare afterwards.
    hear("no JSON");
    BattleManager::getInstance()->removeBattleData();
    hear(makeAnswer("dungeonClear"));
}

// An item without bType, or with "A", is meant for all. "W" leaves out the user in bValue, and "O"
// reaches only that user.
TEST_F(BattleControllerTest, TakesOnlyWhatIsAddressedToIt) {
    start(false);
    // A symbol of hero 1 leads to a call on the field whenever it is accepted, so an empty result
    // means that the item was passed over.
    const auto isTaken = [this](const std::string& address) {
        return !relay(R"({"type": "8", "unitType": "C", "no": 1, "symbolType": "go")" + address + "}").empty();
    };
    EXPECT_TRUE(isTaken(""));
    EXPECT_TRUE(isTaken(R"(, "bType": "A")"));
    EXPECT_TRUE(isTaken(R"(, "bType": "W", "bValue": 5)"));
    EXPECT_FALSE(isTaken(R"(, "bType": "W", "bValue": 71)"));
    EXPECT_TRUE(isTaken(R"(, "bType": "O", "bValue": 71)"));
    EXPECT_FALSE(isTaken(R"(, "bType": "O", "bValue": 5)"));
}

TEST_F(BattleControllerTest, TheOwnerRefusesAStepThatCantBe) {
    constexpr const char* STEP =
        R"({"type": "1", "result": 1, "unitType": "C", "no": 1, "userNo": 9, "slotNo": 0, "x": 12,
                                     "y": 12, "targetX": 13, "targetY": 12})";
    // start() doesn't reset this, so there is no way in either half of the test and only the role
    // makes the difference.
    field.hasWay = false;
    start(true);
    relay(STEP);
    EXPECT_EQ(battle->getHero(1)->getCell(), (Cell{10, 10}));
    // Checked with ASSERT because the next lines read the last request, which has to exist.
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(lastRequest()["type"].asText(), "syncError");
    // The answer carries the owner's own position, 10, and not the reported 12, so that the others
    // can put the hero back.
    EXPECT_EQ(lastRequest()["syncDataList"][0]["x"].asInt(), 10);
    // The step names unit 1 but carries slotNo 0. Taking that slot over would turn the hero into
    // somebody else.
    EXPECT_EQ(battle->getHero(1)->getSlotNo(), 1) << "the reporter's own slot is another matter";

    // The new battle puts the hero back to 10:10. A follower takes the reported 12:12 without
    // asking the field for a way and sends nothing.
    start(false);
    relay(STEP);
    EXPECT_EQ(battle->getHero(1)->getCell(), (Cell{12, 12}));
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(BattleControllerTest, TheOwnerKeepsTheAggro) {
    // Only the middle entry can count. The first has no number, and the last names no monster that
    // the 99 should apply to.
    constexpr const char* OF_ONE =
        R"({"type": "32", "recUnitList": [{"recUnitType": "M"}, {"recUnitType": "C", "recNo": 1,
        "aggroType": "normal", "value": 5, "targetUnitType": "M", "targetUnitNo": 101},
        {"recUnitType": "C", "recNo": 0, "aggroType": "replace", "value": 99}]})";
    const auto aggro = [this](int monster, int slot) { return battle->getMonster(monster)->getAggro()[slot].aggro; };
    start(true);
    relay(OF_ONE);
    // 10 from the start plus the reported 5. The other hero and the other monster keep their 10.
    EXPECT_EQ(aggro(101, 1), 15);
    EXPECT_EQ(aggro(101, 0), 10);
    EXPECT_EQ(aggro(102, 1), 10);
    // The owner passes the changed table on in one message, for the one monster concerned.
    EXPECT_THAT(sentTypes(), ElementsAre("16"));

    // A hero at 0 has not been noticed yet. The first hit then gives each hero 1 before its own
    // value is added: 0 + 1 + 5 = 6 for slot 1 and 10 + 1 = 11 for slot 0.
    battle->getMonster(101)->getAggro()[1].aggro = 0;
    relay(OF_ONE);
    EXPECT_EQ(aggro(101, 1), 6) << "the monster has noticed everyone";
    EXPECT_EQ(aggro(101, 0), 11);
    // The report on the second hit is dropped here so that the count after the death starts from
    // nothing.
    sent.clear();

    // A death wipes the hero from the tables of both monsters, and each changed table is sent on
    // its own, hence two messages.
    EXPECT_THAT(relay(R"({"type": "3", "unitType": "C", "no": 1})"), ElementsAre("die C1"));
    EXPECT_EQ(aggro(102, 1), 0);
    EXPECT_THAT(sentTypes(), ElementsAre("16", "16"));

    // The others follow.
    constexpr const char* TABLE =
        R"({"type": "33", "unitType": "M", "no": 101, "recUnitList": {"0": {"recNo": 0, "aggro": 44}}})";
    // The owner's table is the reference, so a table from outside is ignored and the 11 stays.
    relay(TABLE);
    EXPECT_EQ(aggro(101, 0), 11);
    // With the roles exchanged a follower doesn't add up hits itself, so the 10 stays. It takes
    // the 44 from the owner's table and sends nothing.
    start(false);
    relay(OF_ONE);
    EXPECT_EQ(aggro(101, 1), 10);
    relay(TABLE);
    EXPECT_EQ(aggro(101, 0), 44);
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(BattleControllerTest, HandsTheSimulationOver) {
    start(false);
    // Slot 0 is the player's own, so this device has to start calculating. Slot 4 belongs to
    // nobody and changes nothing, and slot 1 takes the work away again.
    EXPECT_THAT(relay(R"({"type": "37", "slotNo": 0})"), Contains("startSimulation"));
    EXPECT_TRUE(battle->isOwner());
    EXPECT_FALSE(battle->getHero(1)->isOwner());
    EXPECT_THAT(relay(R"({"type": "37", "slotNo": 4})"), IsEmpty());
    EXPECT_THAT(relay(R"({"type": "37", "slotNo": 1})"), Contains("stopSimulation"));
    EXPECT_FALSE(battle->isOwner());

    // Builds a room message in which both players are online and one of them is marked as owner.
    // It isn't a queued battle event, so it goes through hear() and the calls are cleared by hand.
    const auto leave = [this](const char* key, int owner) {
        field.calls.clear();
        const auto entry = [owner](int slot) {
            return R"({"slotNo": )" + std::to_string(slot) + R"(, "onOff": 1, "owner": )" +
                   (owner == slot ? "1}" : "0}");
        };
        hear(std::string(R"({"sKey": ")") + key + R"(", "roomInfo": {"userList": [)" + entry(0) + "," + entry(1) +
             "]}}");
        return std::exchange(field.calls, {});
    };
    // The player was not the owner before this message, so taking over starts the simulation.
    EXPECT_THAT(leave("battleDisconnectAlert", 0),
                ElementsAre("makePartyLayer ", "updateSurrenderLayer", "updateMyOwnerMark", "startSimulation"));
    // The same owner is named again, and the running simulation must not be started a second time.
    EXPECT_THAT(leave("exitBattleEscapeAlert", 0),
                ElementsAre("makePartyLayer ", "updateSurrenderLayer", "updateMyOwnerMark"));
    EXPECT_THAT(leave("exitBattleEscapeAlert", 1), Contains("stopSimulation"));
}

TEST_F(BattleControllerTest, ShowsThoseWhoJoin) {
    start(true);
    // Monster 101 is already in the battle and gets no second figure. Only 103 is made, and its
    // buff follows once the figure exists.
    EXPECT_THAT(relay(R"({"type": "42", "monsterData": {"101": {"m_no": 101, "hp": 5}, "103": {"m_no": 103, "hp": 5,
                          "buffInfo": [{"kind": "ADD", "buffKey": "a"}]}}})"),
                ElementsAre("makeMonster M103", "updateBuff M103 ADD/a"));
    battle->getMonster(103)->setField(&field);

    const std::string join = R"({"sKey": "addQuickUser", "userData": {"1": {"c_no": 1002, "hp": 5}, "3": {"c_no": 9,
                                 "hp": 5, "buffInfo": [{"kind": "ADD", "buffKey": "b"}]}}})";
    hear(join);
    // Slot 1 is already taken by the same player, so only slot 3 counts as new. The hero is made
    // first, then entered with all three monsters, and the party layer is told just the new slot.
    EXPECT_THAT(field.calls, ElementsAre("makeHero C3", "addMonsterAggro M101 C3", "addMonsterAggro M102 C3",
                                         "addMonsterAggro M103 C3", "updateBuff C3 ADD/b", "makeAggroLayer",
                                         "updateAggroGauge nobody", "makePartyLayer 3"));
    battle->getHero(3)->setField(&field);
    field.calls.clear();
    // The same message may arrive twice, and by then nobody in it is new.
    hear(join);
    EXPECT_THAT(field.calls, IsEmpty());
}

TEST_F(BattleControllerTest, AsksWhoIsOutvotedWhetherHeLeavesAlone) {
    start(false);
    constexpr const char* CLEARED = R"({"type": "17", "unitType": "C", "no": 0, "surren": 0})";
    // The player has not voted, so the cleared vote only refreshes the display.
    EXPECT_THAT(relay(CLEARED), ElementsAre("updateSurrenderLayer"));
    // Having voted for surrender makes the difference: the player is asked, and the vote is
    // withdrawn so that the question isn't repeated.
    battle->getMyHero()->setVotesSurrender(true);
    EXPECT_THAT(relay(CLEARED), ElementsAre("askToLeave", "updateSurrenderLayer"));
    EXPECT_FALSE(battle->getMyHero()->votesSurrender());
}

TEST_F(BattleControllerTest, TheClockNeverRunsBackwards) {
    start(false);
    battle->setClearTime(5000);
    // 3000 lies before the 5000 already reached and is ignored, while the later 7000 is accepted.
    relay(R"({"type": "39", "ct": 3000})");
    EXPECT_EQ(battle->getClearTime(), 5000);
    relay(R"({"type": "39", "ct": 7000})");
    EXPECT_EQ(battle->getClearTime(), 7000);
}

TEST_F(BattleControllerTest, WhoGoesOfflineHasNoVoteAfterTheReturn) {
    start(true);
    battle->getHero(1)->setVotesSurrender(true);
    // The vote has to be gone after both messages. The test leaves open which of the two removes
    // it.
    hear(R"({"sKey": "battleDisconnectAlert", "roomInfo": {"userList": [{"slotNo": 1, "onOff": 0}]}})");
    hear(R"({"sKey": "reconnectOtherUser", "reconnectSlotNo": 1, "reconnectInfo": {"onOff": 1}})");
    EXPECT_TRUE(battle->getHero(1)->isConnected());
    EXPECT_FALSE(battle->getHero(1)->votesSurrender());
}

TEST_F(BattleControllerTest, EndsWithTheRewardsAndTheWayBack) {
    Screen* root = show(EmptyScreen::create(ScreenRole::BattleScene));
    start(true);
    // A refused clear doesn't end the battle, so it goes on reporting.
    hear(R"({"sKey": "dungeonClear", "result": 0})");
    EXPECT_TRUE(battle->isReporting());
    // The number in the call depends on the flags. The altar goes before the arena: with both set
    // it is 2, and 3 needs isAltar to be 0.
    const std::pair<const char*, const char*> CASES[] = {
        {"", "openRewards 1 reply"},
        {R"(, "isAltar": 1, "isArena": 1)", "openRewards 2 reply"},
        {R"(, "isAltar": 0, "isArena": 1)", "openRewards 3 reply"},
    };
    for (const auto& [flags, call] : CASES) {
        start(true);
        // The message is heard twice and must open the rewards once. Each case needs a new battle,
        // because the former one is already over.
        for (int i = 0; i < 2; ++i) hear(makeAnswer("dungeonClear", std::string(R"({"clearNo": 4)") + flags + "}"));
        EXPECT_THAT(field.calls, ElementsAre(call));
    }
    report::updateClearTime();
    EXPECT_THAT(sent, IsEmpty()) << "the battle is over";
    EXPECT_EQ(network()->getState(), NetworkManager::RETURN_ROOM);
    // The rewards are still open, so the way back must wait until finishBattle arrives.
    EXPECT_FALSE(root->findChild<EnterGameLayer>());

    field.calls.clear();
    hear(makeAnswer("finishBattle"));
    EXPECT_THAT(field.calls, ElementsAre("leaveStage"));
    EXPECT_TRUE(root->findChild<EnterGameLayer>());
}

TEST_F(BattleControllerTest, LeavesForTheVillage) {
    start(true);
    // Even a refused exit takes the player out, since there is no battle to stay in from the
    // server's point of view.
    hear(makeRefusal("exitBattleRoom", "no"));
    step();
    EXPECT_THAT(field.calls, ElementsAre("leaveStage"));
    EXPECT_TRUE(scene()->findChild<VillageScene>());
    EXPECT_EQ(lastKey(), "enterVillage");
}

}  // namespace
}  // namespace game
