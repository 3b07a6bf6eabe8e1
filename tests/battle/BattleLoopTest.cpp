/*
 * Plays whole battles on simulated time and checks who drives them, how units settle and what ends
 * them. A test sets up its battle, lets time pass with run or step, then reads the units or the
 * messages recorded in sent, picked out by reports and requests. Clearing sent halfway makes the
 * next counts begin at that moment. Times sit a little beyond a round number, so that the last
 * beat of a second falls inside the run.
 */
#include "battle/model/BattleEntry.h"
#include "battle/model/CellPlaces.h"
#include "battle/scene/BattleController.h"
#include "battle/scene/BattleEnd.h"
#include "battle/unit/BattleManager.h"
#include "constants/PushKeys.h"
#include "constants/RelayTypes.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "network/BattleRequests.h"
#include "support/FindText.h"
#include "support/game/BattleTest.h"

namespace game {
namespace {

using Player = BattleSetup::Player;
using Foe = BattleSetup::Foe;

class BattleLoopTest : public BattleTest {
protected:
    // Value-initialised players keep the defaults of the setup, so only their number matters.
    static std::vector<Player> party(size_t members) { return std::vector<Player>(members); }
};

TEST_F(BattleLoopTest, OnlyTheOwnerRunsWhatActsByItself) {
    start({.players = party(2), .owner = 1});
    // In 5.1 seconds the requests for KEY_RUD come five times, one a second, though this client
    // does not own the battle.
    run(5.1f);
    EXPECT_TRUE(reports(TYPE_REGENERATION).empty());
    EXPECT_TRUE(reports(TYPE_SEND_AGGRO).empty());
    EXPECT_EQ(requests(KEY_RUD).size(), 5u);

    // Becoming the owner comes before starting the simulation. The same 5.1 seconds then bring
    // five recoveries and one aggro report; a simulation running twice would bring ten and two.
    hero(0)->setOwner(true);
    layer->getSimulation().startSimulation();
    layer->getSimulation().startSimulation();  // once more changes nothing
    sent.clear();
    run(5.1f);
    EXPECT_EQ(reports(TYPE_REGENERATION).size(), 5u);
    EXPECT_EQ(reports(TYPE_SEND_AGGRO).size(), 1u);

    // The hero still owns the battle here, so the silence that follows comes from the stop alone.
    layer->getSimulation().stopSimulation();
    sent.clear();
    run(5.1f);
    EXPECT_TRUE(reports(TYPE_REGENERATION).empty());
}

TEST_F(BattleLoopTest, AfterAHandOverMonstersLeaveTheirOldWays) {
    // The monster has two reasons to move, a walk of four cells and its roaming. After the
    // hand-over neither goes on: it ends at {41, 36}, one cell from its start, and waits.
    start({.players = party(2), .monsters = {{.cell = {40, 36}, .roam = 9}}});
    ASSERT_TRUE(layer->getMonsterActions().sendMonster({44, 36}, BOSS, true));
    layer->stopSimulation();
    hero(0)->setOwner(false);
    run(5);
    EXPECT_EQ(monster()->getCell(), (Cell{41, 36}));
    EXPECT_EQ(monster()->getState(), UnitState::Wait);
}

TEST_F(BattleLoopTest, WhoHasArrivedElsewhereIsShownThere) {
    // As after a charge: the report begins where it ends.
    constexpr Cell PLACE{47, 36};
    const std::string place = R"("x": 47, "y": 36, "targetX": 47, "targetY": 36)";
    // Both slots are tried, one coming from x = 50 and the other from x = 46, so the unit is moved
    // from either side onto the reported cell.
    for (const int slot : {0, 1}) {
        start({.players = {{.cell = {50, 36}}, {.cell = {46, 36}}}, .owner = 1});
        run(0.5f);
        BattleController::onNetworkCallback(
            ServerMessage(makeAnswer(KEY_BFB, R"({"mq": [{"type": "1", "st": 1, "result": 1, "unitType": "C", "no": )" +
                                                  std::to_string(slot) + ", " + place + "}]}")));
        run(3);
        EXPECT_EQ(hero(slot)->getCell(), PLACE);
        // The cell alone could be right while the picture still stood at the old place, so the
        // drawn position is compared too.
        EXPECT_EQ(hero(slot)->getRoot()->getPosition(), positionOf(PLACE));
    }
}

TEST_F(BattleLoopTest, WhoInheritsADecidedBattleHasNothingToRun) {
    start({.players = party(2), .owner = 1});
    // The boss dies while another player owns the battle. Taking over and starting the simulation
    // must not set the recoveries going again, and 1.5 seconds are long enough for one to show.
    layer->getMonsterActions().die(monster());
    run(0.1f);
    hero(0)->setOwner(true);
    layer->getSimulation().startSimulation();
    run(1.5f);
    EXPECT_TRUE(reports(TYPE_REGENERATION).empty());
}

TEST_F(BattleLoopTest, TheLivingRecoverAndIdleMonstersRoam) {
    start({.players = {{}, {.hp = 0}}, .monsters = {{.no = 101}, {.no = 102, .hp = 0}}});
    run(6.1f);
    const auto recoveries = reports(TYPE_REGENERATION);
    // One recovery a second gives six. The last lists just the living, C0 and M101; the hero and
    // the monster with no hit points are left out.
    ASSERT_EQ(recoveries.size(), 6u);
    const JsonView last = recoveries.back()["recUnitList"];
    ASSERT_EQ(last.size(), 2);
    EXPECT_EQ(last[0]["recUnitType"].asText() + last[0]["recNo"].asText(), "C0");
    EXPECT_EQ(last[1]["recUnitType"].asText() + last[1]["recNo"].asText(), "M101");
    EXPECT_EQ(last[1]["isRoaming"].asInt(), 1);
    // The first recovery still finds the monster standing, so the flag in the last one shows that
    // it began to roam in between.
    EXPECT_FALSE(recoveries.front()["recUnitList"][1]["isRoaming"].asBool());
}

TEST_F(BattleLoopTest, TheClockKeepsItsPace) {
    start();
    run(10);
    // The clock counts milliseconds. Dropped fractions would add up: at 60 frames a second, taking
    // 16 for 16.67 would lose 400 over the ten seconds, far outside the tolerance of 2.
    EXPECT_NEAR(battle->getClearTime(), 10'000, 2);
}

TEST_F(BattleLoopTest, WhoStandsLowerIsDrawnOverTheOthersAndTheDeadBelow) {
    // Row 35 lies below row 36, so slot 1 is drawn over slot 0. Slot 2 shares the cell of slot 1
    // but is dead, which puts it 30 further down.
    start({.players = {{.cell = {50, 36}}, {.cell = {49, 35}}, {.cell = {49, 35}, .hp = 0}}});
    step();
    const auto depth = [](int slot) { return hero(slot)->getRoot()->getZOrder(); };
    EXPECT_LT(depth(0), depth(1));
    EXPECT_EQ(depth(2), depth(1) - 30);
}

// --- The end ---

struct Vote {
    int members;
    int votes;
    bool passes;
};

TEST_F(BattleLoopTest, AMajorityGivesUp) {
    // More than half is needed: 2 of 4 fails, while 3 of 5 passes.
    for (const Vote& vote :
         {Vote{1, 1, true}, {2, 1, false}, {3, 2, true}, {4, 2, false}, {5, 3, true}, {5, 0, false}}) {
        start({.players = party(static_cast<size_t>(vote.members))});
        for (int slot = 0; slot < vote.votes; ++slot) hero(slot)->setVotesSurrender(true);
        step();
        EXPECT_EQ(layer->getEnd().isOver(), vote.passes) << vote.votes << " of " << vote.members;
        // The request follows the decision after a delay, which 2.1 seconds cover.
        run(2.1f);
        const auto end = requests(KEY_DUNGEON_CLEAR);
        ASSERT_EQ(end.size(), vote.passes ? 1u : 0u);
        if (vote.passes) {
            // The fallback of -9 differs from the expected 0, so a missing member cannot pass for
            // a surrender.
            EXPECT_EQ(end[0]["clearType"].asInt(-9), 0);
        }
        showScene(Scene::create());
    }
}

TEST_F(BattleLoopTest, ARefusedSurrenderLetsTheBattleGoOn) {
    start({.players = party(2)});
    for (const int slot : {0, 1}) hero(slot)->setVotesSurrender(true);
    run(2.1f);
    ASSERT_EQ(requests(KEY_DUNGEON_CLEAR).size(), 1u);
    // One vote is withdrawn before the refusal arrives; with both still standing there would be a
    // majority again at once. Clearing sent drops the first request, so the count at the end is
    // that of the second surrender.
    hero(1)->setVotesSurrender(false);
    sent.clear();
    BattleController::onNetworkCallback(ServerMessage(makeRefusal(KEY_DUNGEON_CLEAR, "")));
    run(2.1f);
    EXPECT_TRUE(layer->acceptsOrders());
    EXPECT_EQ(reports(TYPE_REGENERATION).size(), 2u);
    EXPECT_EQ(requests(KEY_RUD).size(), 2u);

    hero(1)->setVotesSurrender(true);
    run(2.1f);
    EXPECT_EQ(requests(KEY_DUNGEON_CLEAR).size(), 1u);
}

TEST_F(BattleLoopTest, NobodyConnectedIsNoMajority) {
    // With the only player away there are no votes and no voters, and zero of zero must not pass
    // as a majority.
    start({.players = {{.isConnected = false}}});
    step();
    EXPECT_FALSE(layer->getEnd().isOver());
}

TEST_F(BattleLoopTest, AVoteWithoutMajorityIsTakenBackAfterTenSeconds) {
    // Two of four is no majority, so the votes stay until they expire, between 9.9 and 10.2
    // seconds. Four reports go out, as many as there are players, though two had voted.
    start({.players = party(4)});
    hero(1)->setVotesSurrender(true);
    hero(2)->setVotesSurrender(true);
    run(9.9f);
    EXPECT_TRUE(hero(1)->votesSurrender());
    run(0.3f);
    EXPECT_FALSE(hero(1)->votesSurrender());
    EXPECT_EQ(reports(TYPE_SURRENDER).size(), 4u);
}

TEST_F(BattleLoopTest, OnlyTheOwnerTakesVotesBack) {
    start({.players = party(4)});
    hero(1)->setVotesSurrender(true);
    run(5);
    // The owner is lost after 5 seconds, before the votes expire. At 11 seconds the vote still
    // stands.
    hero(0)->setOwner(false);
    run(6);
    EXPECT_TRUE(hero(1)->votesSurrender());
}

TEST_F(BattleLoopTest, TheBossDecidesADungeonAndTheLastMonsterAnAltar) {
    const std::vector<Foe> monsters{{.no = BOSS}, {.no = 102}};
    // Monster 102 falls first in both kinds of battle and decides neither. The boss then ends
    // both, being the boss in the dungeon and the last one alive at the altar.
    for (const bool isAltar : {false, true}) {
        start({.monsters = monsters, .isAltar = isAltar});
        monster(102)->setState(UnitState::Dead);
        layer->getEnd().checkClear(monster(102));
        EXPECT_FALSE(layer->getEnd().isOver());
        monster(BOSS)->setState(UnitState::Dead);
        layer->getEnd().checkClear(monster(BOSS));
        EXPECT_TRUE(layer->getEnd().isOver());
        // After a victory the request is still held back at 1.9 seconds, and by 6.9 seconds it has
        // gone out exactly once.
        run(1.9f);
        EXPECT_TRUE(requests(KEY_DUNGEON_CLEAR).empty());
        run(5);
        const auto end = requests(KEY_DUNGEON_CLEAR);
        ASSERT_EQ(end.size(), 1u);
        EXPECT_EQ(end[0]["clearType"].asInt(), 1);
        showScene(Scene::create());
    }
}

TEST_F(BattleLoopTest, NobodyWalksAboutBehindTheVictory) {
    start({.monsters = {{.cell = {56, 36}}, {.no = 102, .cell = {60, 40}, .roam = 3}}});
    Monster* other = monster(102);
    // The monster is sent ten cells away and the hero is walking too when the boss dies. Both must
    // wait a second later, with the monster still short of x = 63.
    ASSERT_TRUE(layer->getMonsterActions().sendMonster({70, 40}, 102, true));
    layer->getHeroActions().sendHero({40, 36}, 0, true);
    layer->getMonsterActions().die(monster());
    run(1);
    // The casts give the list a single element type, which cannot be deduced from a Monster and a
    // Hero pointer together.
    for (const Unit* unit : {static_cast<Unit*>(other), static_cast<Unit*>(hero(0))})
        EXPECT_EQ(unit->getState(), UnitState::Wait);
    EXPECT_LT(other->getCell().x, 63);
}

TEST_F(BattleLoopTest, AnHourIsTooLong) {
    start();
    battle->setClearTime(3'599'990);
    hero(0)->setVotesSurrender(true);  // counts less than the time
    step(0.009f);
    EXPECT_TRUE(layer->getEnd().isOver());
    showScene(Scene::create());

    start();
    battle->setClearTime(3'599'990);
    // The limit is 3,600,000 milliseconds. From 3,599,990 this step reaches 3,599,999 and the
    // battle goes on; the next one passes the hour with 3,600,008.
    step(0.009f);
    EXPECT_FALSE(layer->getEnd().isOver());
    step(0.009f);
    run(0.1f);
    EXPECT_TRUE(findText(screens().getRoot(), text("battleTimeOut")));
    run(2);
    ASSERT_EQ(requests(KEY_DUNGEON_CLEAR).size(), 1u);
    EXPECT_EQ(requests(KEY_DUNGEON_CLEAR)[0]["clearType"].asInt(), -1);
}

TEST_F(BattleLoopTest, ABattleWhoseBossIsDeadEndsAtOnceAfterComingBack) {
    battleEntry() = ENTRY_INTO_RUNNING;
    // Hero and boss are dead from the outset, so no death happens during the battle that could end
    // it. The end has to be found from the state it starts with.
    battle = BattleSetup{.players = {{.hp = 0}}, .monsters = {{.no = BOSS, .hp = 0}}}.start();
    layer = show(BattleLayer::create());
    EXPECT_EQ(requests(KEY_CHECK_CHARACTER_STATE).size(), 1u);
    run(2.1f);
    EXPECT_EQ(requests(KEY_DUNGEON_CLEAR).size(), 1u);
}

TEST_F(BattleLoopTest, ALostArenaBattleEndsAfterComingBack) {
    // The whole party is dead at the start while an opponent lives, which counts as a defeat, -1.
    start({.players = {{.hp = 0}, {.hp = 0}}, .monsters = {}, .opponents = {{}}});
    run(2.1f);
    ASSERT_EQ(requests(KEY_DUNGEON_CLEAR).size(), 1u);
    EXPECT_EQ(requests(KEY_DUNGEON_CLEAR)[0]["clearType"].asInt(), -1);
}

TEST_F(BattleLoopTest, LeavingTheStageEndsTheBattle) {
    start();
    // The reference keeps the monster alive beyond its battle, so the test can see that its
    // pointer to the field was cleared.
    const RefPtr<Monster> survivor = monster();
    layer->leaveStage();
    step();
    EXPECT_EQ(battleData(), nullptr);
    EXPECT_EQ(survivor->getField(), nullptr);
}

}  // namespace
}  // namespace game
