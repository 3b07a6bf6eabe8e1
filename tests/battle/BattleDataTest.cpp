/*
 * Hands details and join messages to the battle data as parsed JSON and checks which units, cells
 * and references result. A detail may come in parts that build on each other, while a join message
 * has to leave the present units as they are wherever it can. The battle belongs to the manager,
 * and the tests work on a borrowed pointer to it. Entries with impossible slots, cells or values
 * are expected to be skipped without harming their neighbours.
 */
#include "battle/unit/BattleManager.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

class BattleDataTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        // The battle finds the player's own hero by this number: whoever has c_no 5 in a detail is
        // the test's own.
        signIn(R"({"c_no": 5})");
        battle = BattleManager::getInstance()->createBattleData();
    }
    void TearDown() override {
        BattleManager::getInstance()->removeBattleData();
        // The game data is shared between tests, so the dungeon of one test must not supply the
        // boss of another.
        gameData().setDungeons({});
        GameTest::TearDown();
    }
    void tell(const char* detail) { battle->setBattleData(JsonDocument::parse(detail)); }
    void add(const char* message) { battle->addMembers(JsonDocument::parse(message)); }

    // A plain pointer that keeps nothing alive. It is valid until the manager removes the battle.
    BattleData* battle = nullptr;
};

TEST_F(BattleDataTest, EachPartOfTheDetailChangesOnlyWhatItHolds) {
    // The detail itself gives no boss, only d_no 3. The 12 comes from this record, which must
    // therefore be set before the detail is read.
    gameData().setDungeons({Dungeon::create(JsonDocument::parse(R"({"d_no": 3, "d_boss": 12})"))});
    // The map has to come before the heroes, whose start cells are taken from characterIndex by
    // slot. Of the blocked cells only 10:20 is usable.
    tell(R"({"roomNo": 8, "currentTime": 12000, "d_no": 3, "d_name": "Cave", "config": {"needRevivalPrice": 30},
             "mapData": {"blockArea": ["10:20", "96:0", "-1:3", "x:y", ""], "characterIndex": ["1:2", "3:4", "200:5"]}})");
    // Slots 9 and x are no valid places, which leaves three heroes. Slot 1 has -1:-1 as its cell
    // and so gets the second start cell, 3:4.
    tell(R"({"userData": {"1": {"c_no": 5, "hp": 9, "owner": 1, "x": -1, "y": -1, "coolTimeInfo":
                              [{"coolTimeKey": "SKILL3", "useTime": 9000, "coolTime": 4.5}]},
                          "0": {"c_no": 6, "hp": 9, "x": 7, "y": 8}, "2": {"c_no": 7}, "9": {"c_no": 8}, "x": {}}})");
    tell(R"({"monsterData": {"12": {"m_no": 12, "hp": 3}, "13": null}})");
    tell(R"({"tileObjectInfo": [{"tileObjectKey": "a", "type": "TERRAIN", "no": 1, "addTime": 0, "time": 30,
                                 "xyList": [{"x": 1, "y": 2}, {"x": 500, "y": 2}]}]})");

    EXPECT_EQ(battle->getRoomNo(), 8);
    EXPECT_EQ(battle->getBossNo(), 12);
    EXPECT_EQ(battle->getRevivalPrice(), 30);
    EXPECT_FALSE(battle->getGrid().isFree({10, 20}));
    EXPECT_TRUE(battle->getGrid().isFree({11, 20}));

    EXPECT_EQ(battle->getAllHeroes().size(), 3u);
    EXPECT_EQ(battle->getMySlotNo(), 1);
    EXPECT_TRUE(battle->isOwner());
    EXPECT_EQ(battle->getMyHero()->getCell(), (Cell{3, 4})) << "on the start cell";
    EXPECT_EQ(battle->getHero(0)->getCell(), (Cell{7, 8}));
    EXPECT_TRUE(battle->getHero(2)->getCell().isNone()) << "that start cell is outside of the map";
    ASSERT_EQ(battle->getCoolTimes().size(), 1u);
    EXPECT_EQ(battle->getCoolTimes()[0].useTime, 9000);
    // Monster 13 came as null and is left out.
    EXPECT_EQ(battle->getAllMonsters().size(), 1u);
    ASSERT_EQ(battle->getTileObjects().size(), 1u);
    EXPECT_EQ(battle->getTileObjects()[0]->addTime, 0);
    // Of the two cells, 500:2 lies outside the map and is dropped, but the object keeps the other
    // one.
    EXPECT_EQ(battle->getTileObjects()[0]->cells.size(), 1u);

    EXPECT_EQ(battle->getUnit({UnitType::Monster, 12}), battle->getMonster(12));
    EXPECT_EQ(battle->getUnit({UnitType::Monster, 1}), nullptr) << "a slot is no monster's number";
    EXPECT_EQ(battle->getUnit({UnitType::None, 12}), nullptr);
    EXPECT_EQ(battle->getEnemiesOf({UnitType::Hero, 0}).size(), 1u);
}

// An opponent run by the computer comes with the users but is kept among the monsters. The later
// monster list must add to them and not replace them, and the opponent is still found as hero 7.
TEST_F(BattleDataTest, AnArenasOpponentsStayWhenItsMonstersCome) {
    tell(
        R"({"isArena": 1, "userData": {"0": {"c_no": 5, "hp": 9}, "7": {"c_no": 6, "isAI": 1, "slotNo": 7, "hp": 9}}})");
    tell(R"({"monsterData": {"101": {"m_no": 101, "hp": 9}}})");
    const Unit* opponent = battle->getUnit({UnitType::Hero, 7});
    ASSERT_TRUE(opponent);
    EXPECT_EQ(opponent->getId(), (UnitId{UnitType::Hero, 7}));
    EXPECT_EQ(battle->getUnitOfSlot(7), opponent);
    EXPECT_EQ(battle->getAllMonsters().size(), 2u);
    EXPECT_EQ(battle->getAllHeroes().size(), 1u);
}

TEST_F(BattleDataTest, ThoseWhoJoinLeaveTheOthersAlone) {
    tell(R"({"userData": {"0": {"c_no": 5, "hp": 9}, "1": {"c_no": 6, "hp": 9}},
             "monsterData": {"101": {"m_no": 101, "hp": 9}, "102": {"m_no": 102, "hp": 9}}})");
    // Holding these references keeps the old units alive after the change. Otherwise a new unit
    // could get the address of a deleted one and the comparisons would prove nothing.
    const RefPtr<Hero> me = battle->getMyHero();
    const RefPtr<Hero> leaver = battle->getHero(1);
    const RefPtr<Monster> monster = battle->getMonster(101);
    monster->setTarget(leaver);
    battle->getMonster(102)->setState(UnitState::Dead);
    // Choosing 102 and then 101 makes 102 the former target, which is about to be replaced.
    me->setTarget(battle->getMonster(102));
    me->setTarget(monster);
    // Slot 0 has the same c_no and is updated, slot 1 changes from 6 to 8 and is replaced. Monster
    // 101 is alive and keeps its 9 hit points although the message says 1, while the dead 102 is
    // made anew.
    add(R"({"userData": {"0": {"c_no": 5, "hp": 7}, "1": {"c_no": 8, "hp": 9}},
            "monsterData": {"101": {"m_no": 101, "hp": 1}, "102": {"m_no": 102, "hp": 8}}})");

    EXPECT_EQ(battle->getMyHero(), me);
    EXPECT_EQ(me->getHp(), 7);
    EXPECT_NE(battle->getHero(1), leaver) << "another player has taken the place";
    // The monster was after the player who left and must not go on to chase a hero outside the
    // battle.
    EXPECT_EQ(monster->getTarget(), nullptr);
    EXPECT_EQ(battle->getMonster(101), monster);
    EXPECT_EQ(monster->getHp(), 9);
    EXPECT_FALSE(battle->getMonster(102)->isDead()) << "it has come back";
    EXPECT_EQ(me->getTarget(), monster);
    EXPECT_EQ(me->getFormerTarget(), nullptr) << "who was there before is nobody's target";
}

TEST_F(BattleDataTest, UnitsThatPointAtEachOtherGoWithTheBattle) {
    tell(R"({"userData": {"0": {"c_no": 5, "hp": 9}}, "monsterData": {"101": {"m_no": 101, "hp": 9}}})");
    const RefPtr<Hero> me = battle->getMyHero();
    const RefPtr<Monster> monster = battle->getMonster(101);
    // Hero and monster now hold each other, and the aggro table holds the hero once more. Such a
    // ring would keep both alive unless the removal breaks it.
    me->setTarget(monster);
    monster->setTarget(me);
    monster->getAggro()[0] = {me, 3};
    BattleManager::getInstance()->removeBattleData();
    step();
    // The one reference left is the test's own.
    EXPECT_EQ(me->getReferenceCount(), 1);
    EXPECT_EQ(monster->getReferenceCount(), 1);
    // The battle is gone, so the pointer would dangle. TearDown asks for the removal once more and
    // finds nothing to remove.
    battle = nullptr;
}

}  // namespace
}  // namespace game
