/*
 * Feeds the results of blows, buffs, cool times and revival counts into a running battle and
 * checks the units, the numbers drawn over them and the reports. Much of it turns on ownership:
 * the owner's client ends buffs and counts the dead back, while the others wait to be told. Tests
 * that repeat a battle for several owners put an empty scene in its place after each round.
 */
#include <limits>

#include "battle/hud/RevivalLayer.h"
#include "constants/Colours.h"
#include "constants/RelayTypes.h"
#include "core/Texts.h"
#include "engine/text/Label.h"
#include "support/game/BattleTest.h"

namespace game {
namespace {

class BattleUpdateTest : public BattleTest {
protected:
    // Floating numbers are recognised as labels at depth 400 directly below the unit's root, so
    // other labels on the unit are not counted.
    static std::vector<Label*> numbersOver(const Unit* unit) {
        std::vector<Label*> labels;
        for (const auto& child : unit->getRoot()->getChildren())
            if (auto* label = dynamic_cast<Label*>(child.get()); label && child->getZOrder() == 400)
                labels.push_back(label);
        return labels;
    }
    static Buff* buff(const char* json) { return Buff::create(JsonDocument::parse(json)); }
};

TEST_F(BattleUpdateTest, HitPointsChangeStepByStepUnderFloatingNumbers) {
    start();
    layer->getUpdates().updateHp(hero(0), monster(), 90,
                                 {{"normalDmg", -30}, {"criticalDmg", -20}, {"avoid", 0}, {"none", -5}});
    // The changes are applied to the 90 that is passed in: 90 - 30 - 20 - 0 - 5 = 35. The "none"
    // entry lowers the hit points as well but gets no number, which leaves three labels for four
    // changes.
    EXPECT_EQ(monster()->getHp(), 35);
    const auto labels = numbersOver(monster());
    ASSERT_EQ(labels.size(), 3u);
    EXPECT_EQ(labels[0]->getText(), "-30");
    EXPECT_EQ(labels[0]->getColor(), (Color3B{255, 255, 0}));
    EXPECT_EQ(labels[1]->getText(), "-20!!");
    EXPECT_EQ(labels[1]->getColor(), COLOR_SCARLET);
    EXPECT_EQ(labels[2]->getText(), text("0662"));

    run(0.1f);
    // The numbers appear one after another: after a tenth of a second the first can be seen and
    // the second is still transparent. By 1.6 seconds they have been removed.
    EXPECT_GT(labels[0]->getOpacity(), 0);
    EXPECT_EQ(labels[1]->getOpacity(), 0);
    run(1.5f);
    EXPECT_TRUE(numbersOver(monster()).empty());
}

TEST_F(BattleUpdateTest, ALateBlowWakesNobodyUp) {
    start();
    // Only the state is changed, so the hit points stay at 100 and any effect of the late blow
    // would show.
    monster()->setState(UnitState::Dead);
    layer->getUpdates().updateHp(hero(0), monster(), 90, {{"normalDmg", -30}});
    layer->getUpdates().updateMp(hero(0), monster(), 50, 50);
    EXPECT_EQ(monster()->getHp(), 100);
    EXPECT_TRUE(numbersOver(monster()).empty());
    // Without a sender and a target the call has nothing to change; it is enough that it returns.
    layer->getUpdates().updateHp(nullptr, nullptr, 90, {{"normalDmg", -30}});
}

TEST_F(BattleUpdateTest, HugeNumbersStayNumbers) {
    constexpr int HUGE_NUMBER = std::numeric_limits<int>::max();
    start();
    layer->getUpdates().updateHp(nullptr, monster(), HUGE_NUMBER, {{"normalHeal", HUGE_NUMBER}, {"normalDmg", -1}});
    // Each step is limited before the next one is applied: the heal stops at the largest int, then
    // the blow takes 1 away. Adding everything first and limiting the sum would give the largest
    // int itself.
    EXPECT_EQ(monster()->getHp(), HUGE_NUMBER - 1);
    layer->getUpdates().updateMp(nullptr, monster(), HUGE_NUMBER, 50);
    EXPECT_EQ(monster()->getMp(), HUGE_NUMBER);
    battle->setClearTime(HUGE_NUMBER);
    // Adding 16 to the largest int would overflow, which is undefined for signed numbers; the
    // clock has to stay where it is.
    battle->updateClearTime(16);
    EXPECT_EQ(battle->getClearTime(), HUGE_NUMBER);
}

TEST_F(BattleUpdateTest, OnlyTheOwnerEndsABuff) {
    constexpr const char* HASTE = R"({"kind": "ADD", "no": 3, "type": "TERRAIN", "buffKey": "T3", "time": 0.5})";
    for (const int owner : {0, 1}) {
        start({.players = std::vector<BattleSetup::Player>(2), .owner = owner});
        layer->getUpdates().updateBuff(hero(0), buff(HASTE));
        ASSERT_EQ(hero(0)->getBuffList().size(), 1u);
        // The buff lasts 0.5 seconds. At 0.6 the owner has removed and reported it, while another
        // client still keeps it.
        run(0.6f);
        EXPECT_EQ(hero(0)->getBuffList().size(), owner == 0 ? 0u : 1u);
        EXPECT_EQ(reports(TYPE_END_BUFF).size(), owner == 0 ? 1u : 0u);
        // The order to remove names the buff by its key alone and takes effect on both clients.
        // For the owner the buff is already gone, which must do no harm.
        layer->getUpdates().updateBuff(hero(0), buff(R"({"kind": "REMOVE", "buffKey": "T3"})"));
        EXPECT_TRUE(hero(0)->getBuffList().empty());
        showScene(Scene::create());
    }
}

TEST_F(BattleUpdateTest, CoolTimesThatEndTogetherAreToldOnceEach) {
    start();
    battle->getCoolTimes() = {{.key = "SKILL12", .coolTime = 0.5},
                              {.key = "-100", .coolTime = 0.5},
                              {.key = "SKILL13", .useTime = 9000, .coolTime = 10}};
    step();
    // Used at 9000 and read at 12000, the third has spent 3 of its 10 seconds, which leaves 7.
    EXPECT_NEAR(battle->getCoolTimes()[2].coolTime, 7, 0.01);  // the server's clock says 12000
    run(0.6f);
    EXPECT_EQ(battle->getCoolTimes().size(), 1u);
    // Two entries end in the same stretch of time. Removing one must not skip the other or report
    // it twice.
    EXPECT_EQ(reports(TYPE_END_COOL_TIME).size(), 2u);
}

TEST_F(BattleUpdateTest, TheOwnerCountsTheDeadBackToLife) {
    start({.players = std::vector<BattleSetup::Player>(2)});
    // The hero in slot 1 is alive, so the count for it is dropped and nothing is reported.
    layer->getUpdates().updateRevivalCount({UnitType::Hero, 1}, 9, 5);
    run(1.1f);
    EXPECT_TRUE(reports(TYPE_REVIVAL_COUNT).empty()) << "it lives";

    // The hero has to be dead before the count arrives. The offer is then created at once but
    // stays hidden at first; after 1.1 seconds it is visible and one count has been reported.
    hero(0)->setState(UnitState::Dead);
    layer->getUpdates().updateRevivalCount({UnitType::Hero, 0}, 9, 5);
    auto* revival = scene()->findChild<RevivalLayer>();
    ASSERT_TRUE(revival);
    EXPECT_FALSE(revival->isVisible());
    run(1.1f);
    EXPECT_TRUE(revival->isVisible());
    EXPECT_EQ(reports(TYPE_REVIVAL_COUNT).size(), 1u);

    // The party wins without them: nothing covers the rewards.
    layer->getMonsterActions().die(monster());
    layer->openRewards(BattleField::ClearType::Dungeon, {});
    // A count that arrives late, after the rewards have opened, must neither keep the old offer
    // nor create a new one.
    layer->getUpdates().updateRevivalCount({UnitType::Hero, 0}, 8, 5);
    step();
    EXPECT_FALSE(scene()->findChild<RevivalLayer>());
}

TEST_F(BattleUpdateTest, ANewOwnerGoesOnCountingAtTheSamePace) {
    start({.players = std::vector<BattleSetup::Player>(3), .owner = 1});
    // The dead hero is neither the old nor the new owner, so handing over changes just who counts.
    hero(2)->setState(UnitState::Dead);
    layer->getUpdates().updateRevivalCount({UnitType::Hero, 2}, 9, 5);
    run(0.5f);
    // The old owner steps down before the new one takes over, so there are never two at a time.
    // The 1.5 seconds that follow bring exactly one report.
    hero(1)->setOwner(false);
    hero(0)->setOwner(true);
    layer->getSimulation().startSimulation();
    run(1.5f);
    EXPECT_EQ(reports(TYPE_REVIVAL_COUNT).size(), 1u);
}

}  // namespace
}  // namespace game
