/*
 * Follows objects lying on the battle's ground from their arrival to their removal. SetUp fills
 * the shared game data with two terrains and an effect; the tests then start a battle, feed it
 * messages through tell(), let time run, and look at the battle's list of objects and at the
 * reports sent out.
 */
#include "constants/RelayTypes.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "support/game/BattleTest.h"

namespace game {
namespace {

class TileObjectTest : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        const JsonDocument terrains = JsonDocument::parse(R"([
            {"t_no": 1, "t_effectData": {}}, {"t_no": 2, "t_interval": 1.5, "t_effectData": {"bullet": 166}}])");
        gameData().setTerrains(readRecords<Terrain>(terrains));
        // The vector copies one pointer 200 times, so its entries share a single Effect. The first
        // needs an object of its own before it gets its number, or all 200 would become 166.
        std::vector<RefPtr<Effect>> effects(200, Effect::create());
        effects[0] = Effect::create();
        effects[0]->setNo(166);
        gameData().setEffects(std::move(effects));
    }
    void TearDown() override {
        BattleTest::TearDown();
        // The tables outlive a single test, so they are emptied here, after the base class has
        // torn down.
        gameData().setTerrains({});
        gameData().setEffects({});
    }

    const std::vector<RefPtr<TileObject>>& objects() const { return battle->getTileObjects(); }
    void tell(const char* json) { layer->getGround().updateTileObject(TileObject::create(JsonDocument::parse(json))); }

    static constexpr const char* ADD =
        R"({"kind": "ADD", "tileObjectKey": "k", "type": "TERRAIN", "no": 1, "time": 5, "xyList": [{"x": 50, "y": 36}]})";
    static constexpr const char* ADD_FALLING =
        R"({"kind": "ADD", "tileObjectKey": "f", "type": "TERRAIN", "no": 2, "time": 60,
            "xyList": [{"x": 50, "y": 36}]})";
};

TEST_F(TileObjectTest, TimeThatPassedBeforeTheBattleWasEnteredIsTakenOff) {
    start({.tileObjects = R"([{"tileObjectKey": "k", "type": "TERRAIN", "no": 1, "time": 30, "addTime": 5000}])"});
    run(0.12f);
    // 7 of the 30 seconds are gone at the first check; from there it is a plain countdown, 22 one
    // second later.
    EXPECT_NEAR(objects()[0]->time, 23, 0.01);
    run(1);
    EXPECT_NEAR(objects()[0]->time, 22, 0.11);
}

TEST_F(TileObjectTest, TheOwnerAsksForTheEndUntilItComes) {
    start();
    tell(ADD);
    run(4.8f);
    EXPECT_TRUE(reports(TYPE_END_TILE_OBJECT).empty());
    // Now 5.3 seconds have passed for an object that lasts 5. The report is repeated while no
    // answer comes, and only the REMOVE message takes the object off the list.
    run(0.5f);
    EXPECT_GE(reports(TYPE_END_TILE_OBJECT).size(), 2u);
    tell(R"({"kind": "REMOVE", "tileObjectKey": "k"})");
    EXPECT_TRUE(objects().empty());
}

TEST_F(TileObjectTest, OneOfTheSameKeyTakesThePlaceOfTheOther) {
    start();
    tell(ADD);
    tell(ADD);
    EXPECT_EQ(objects().size(), 1u);
}

TEST_F(TileObjectTest, WhatFallsStrikesBeforeItIsRemoved) {
    start();
    tell(ADD_FALLING);
    run(2.1f);
    const auto begun = reports(TYPE_BEGIN_TILE_ANIMATION);
    ASSERT_EQ(begun.size(), 1u);
    // The interval may not exceed the terrain's own t_interval, 1.5.
    EXPECT_GE(begun[0]["interval"].asFloat(), 0.1f);
    EXPECT_LE(begun[0]["interval"].asFloat(), 1.5f);
    EXPECT_GE(begun[0]["duration"].asFloat(), 0.5f);
    EXPECT_LE(begun[0]["duration"].asFloat(), 0.9f);

    layer->getGround().letFall("f", 0.5f, 0.5f);
    ASSERT_TRUE(objects()[0]->bullet);
    tell(R"({"kind": "REMOVE", "tileObjectKey": "f"})");
    run(0.8f);
    // The removal arrives during the fall. The two halves of a second given to letFall() make 1.0:
    // after 0.8 seconds the object is still listed, after 1.2 it is gone.
    EXPECT_EQ(objects().size(), 1u);
    run(0.4f);
    EXPECT_TRUE(objects().empty());
}

}  // namespace
}  // namespace game
