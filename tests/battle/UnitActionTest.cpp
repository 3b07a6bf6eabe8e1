#include <gmock/gmock.h>

#include "battle/model/CellPlaces.h"
#include "battle/rules/Speeds.h"
#include "battle/unit/BattleManager.h"
#include "engine/action/Action.h"
#include "model/Skill.h"
#include "support/game/BattleSetup.h"
#include "support/game/FakeBattleField.h"
#include "support/game/GameTest.h"
#include "support/game/Printers.h"

namespace game {
namespace {

class UnitActionTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        // Both stand in row 20, ten cells apart, so the hero has room to walk and charge towards
        // the monster.
        battle = BattleSetup{.players = {{.cell = {20, 20}}}, .monsters = {{.cell = {30, 20}, .size = 2}}}.start();
        scene()->addChild(field.map);
        scene()->addChild(field.interface);
        hero = enter(battle->getHero(0));
        monster = enter(battle->getMonster(101));
    }
    void TearDown() override {
        // The units and the battle are let go before the manager's shared data is removed and the
        // base class tears down.
        hero = nullptr;
        monster = nullptr;
        battle = nullptr;
        BattleManager::getInstance()->removeBattleData();
        GameTest::TearDown();
    }

    template <class T>
    T* enter(T* unit) {
        // The field comes first, since the unit reports to it once it stands and acts.
        unit->setField(&field);
        unit->standOnMap(field.map, 0);
        unit->wait();
        return unit;
    }

    static Skill* skillOf(int no, float castTime) {
        // The text is split to splice the cast time in. The skill has a single level, and
        // setLevel(1) below selects the entry that holds that time.
        Skill* skill = Skill::create(JsonDocument::parse(R"({"skill_maxLevel": 1, "skill_descList": [{"lv": 1,
            "castTime": )" + std::to_string(castTime) + "}]}"));
        skill->setNo(no);
        skill->setLevel(1);
        return skill;
    }
    Vec2 placeOf(const Unit* unit) const { return unit->getRoot()->getPosition(); }

    FakeBattleField field;
    RefPtr<BattleData> battle;
    RefPtr<Hero> hero;
    RefPtr<Monster> monster;
};

TEST_F(UnitActionTest, AStepTakesTheCellAtOnceAndReportsItsEnd) {
    hero->setPath({{21, 20}, {22, 20}});
    hero->walk({20, 20}, {21, 20});
    EXPECT_EQ(hero->getCell(), (Cell{21, 20}));
    // The cell being walked to leaves the path at once; only {22, 20} remains.
    EXPECT_EQ(hero->getPath(), (std::vector<Cell>{{22, 20}}));
    EXPECT_EQ(hero->getDirection(), 1);

    const float seconds = secondsOfStep(hero->getMoveSpeed(), {});
    // Checks three frames before the expected end and, after six more, three frames past it.
    run(seconds - 3 * FRAME);
    EXPECT_TRUE(field.calls.empty());
    run(6 * FRAME);
    EXPECT_EQ(field.calls, (std::vector<std::string>{"onActionEnded C0"}));
    EXPECT_EQ(placeOf(hero), positionOf({21, 20}));
}

// Their steps come one by one, each a little after the one before is done.
TEST_F(UnitActionTest, TheOthersDoNotHaltAtEachCell) {
    constexpr int STRIDE = 7;  // goes with the motion that it runs beside
    monster->walk({30, 20}, {31, 20});
    // Stands for the walking motion. Its 9 seconds outlast the test, so it can only vanish by
    // being stopped.
    monster->getBody()->runAction(action::delay(9), STRIDE);
    run(secondsOfStep(monster->getMoveSpeed(), {}));
    monster->wait();
    run(0.05f);
    monster->walk({31, 20}, {32, 20});
    // The pause of 0.05 seconds between two steps isn't enough to end the motion, although wait()
    // was called; after 0.2 seconds without a new step it is gone.
    EXPECT_TRUE(monster->getBody()->findAction(STRIDE));
    monster->wait();
    run(0.2f);
    EXPECT_FALSE(monster->getBody()->findAction(STRIDE));
    EXPECT_EQ(placeOf(monster), positionOf({32, 20}));
}

TEST_F(UnitActionTest, WhatIsInterruptedReportsNothing) {
    hero->walk({20, 20}, {21, 20});
    monster->attack(hero, {});
    step();
    hero->wait();
    monster->wait();
    // Longer than the step and the attack would have taken, so a late report would be noticed.
    run(3);
    EXPECT_TRUE(field.calls.empty());
}

TEST_F(UnitActionTest, WhoeverIsStoppedOrCorrectedWithinAStepSoonStandsOnTheCell) {
    const struct {
        const char* name;
        std::function<void()> act;
        Cell end;
    } CASES[] = {
        {"attack", [this] { hero->attack(monster, false); }, {21, 20}},
        {"wait", [this] { hero->wait(); }, {21, 20}},
        {"death", [this] { hero->die(); }, {21, 20}},
        {"correction",
         [this] {
             hero->correctCell({21, 21});
         },
         {21, 21}},
    };
    const float half = secondsOfStep(hero->getMoveSpeed(), {}) / 2;
    for (const auto& [name, act, end] : CASES) {
        // The case before may have left the hero dead or on another cell, so cell, picture and
        // state are all set back.
        hero->setCell({20, 20});
        hero->standOnCell();
        hero->setState(UnitState::Wait);
        hero->walk({20, 20}, {21, 20});
        run(half);
        const Vec2 before = placeOf(hero);
        act();
        // The picture stays where it was at the moment of the interruption, then reaches the cell
        // within 0.15 seconds. That is {21, 20}, taken when the step began, except after the
        // correction, which names {21, 21}.
        EXPECT_EQ(placeOf(hero), before) << name << " jumps";
        run(0.15f);
        EXPECT_EQ(placeOf(hero), positionOf(end)) << name;
    }
}

TEST_F(UnitActionTest, ACastEndsWhenItsGaugeIsFull) {
    hero->cast(skillOf(1, 1), monster, {});
    EXPECT_EQ(hero->getState(), UnitState::Cast);
    EXPECT_TRUE(hero->isCasting());
    EXPECT_EQ(field.interface->getChildrenCount(), 1);
    run(2);
    // The note names the caster, the skill, the target and the aimed cell, here -1:-1 because none
    // was given.
    EXPECT_EQ(field.calls, (std::vector<std::string>{"onCastEnded C0 1 M101 -1:-1"}));
    EXPECT_EQ(field.interface->getChildrenCount(), 0);

    field.calls.clear();
    hero->cast(skillOf(1, 1), monster, {});
    run(0.3f);
    hero->cancelCast();
    run(2);
    EXPECT_FALSE(hero->isCasting());
    // The cancelled cast would have ended within these 2 seconds, yet nothing is reported.
    EXPECT_TRUE(field.calls.empty());
}

TEST_F(UnitActionTest, AMonstersAttackLandsBeforeItEnds) {
    const float seconds = secondsOfAttack(*monster, monster->getAttackSpeed(), {});
    const int before = field.map->getChildrenCount();
    monster->attack(hero, {});
    EXPECT_EQ(monster->getDirection(), 5);
    // The blow has to land between 0.5 and 0.65 of the attack's duration, seen by something new on
    // the map. The last check comes at 1.05, just past the end.
    run(seconds * 0.5f);
    EXPECT_EQ(field.map->getChildrenCount(), before);
    run(seconds * 0.15f);
    EXPECT_GT(field.map->getChildrenCount(), before);
    run(seconds * 0.4f);
    EXPECT_EQ(field.calls.back(), "onActionEnded M101");
}

TEST_F(UnitActionTest, AChargeRunsUntilItsAimAndBumps) {
    hero->useSkill(skillOf(6, 0), nullptr, {24, 20});
    // Each step is shorter than the one before: 0.1, 0.075, 0.05 and 0.025 seconds.
    run(0.15f);
    // The first step ends at 0.1 and the second is under way at 0.15, so its cell, 22, is already
    // taken. All four steps need 0.25 seconds, so at 0.3 the hero has the last cell.
    EXPECT_EQ(hero->getCell(), (Cell{22, 20}));
    run(0.15f);
    EXPECT_EQ(hero->getCell(), (Cell{24, 20}));
    run(0.3f);
    EXPECT_THAT(field.calls, ::testing::Contains("onSkillEnded C0 6"));
    EXPECT_EQ(placeOf(hero), positionOf({24, 20}));
}

TEST_F(UnitActionTest, AChargeStopsBeforeAnEnemy) {
    hero->useSkill(skillOf(6, 0), monster, {});
    run(2);
    // Two cells short of the monster's own cell, 30; the monster has a size of 2.
    EXPECT_EQ(hero->getCell(), (Cell{28, 20}));
}

TEST_F(UnitActionTest, AChargeEndsBesideAnAimThatItCannotMeet) {
    hero->useSkill(skillOf(6, 0), nullptr, {24, 22});
    run(2);
    // The aim is 4 cells off in x but 2 in y, so no straight or diagonal line from {20, 20} meets
    // it. Three diagonal steps lead to {23, 23}, which touches the aim at a corner.
    EXPECT_EQ(hero->getCell(), (Cell{23, 23}));
}

TEST_F(UnitActionTest, WhoWasRevivedMeanwhileStandsUp) {
    const auto tell = [this](const char* state) {
        hero->readReturn(JsonDocument::parse(state));
        step();
    };
    tell(R"({"hp": 0})");
    EXPECT_TRUE(hero->isDead());
    // Clears the motions left from dying, so the one found running afterwards must have been
    // started by the return to life.
    hero->getBody()->stopAllActions();
    tell(R"({"hp": 5, "x": 10, "y": 10})");
    EXPECT_EQ(hero->getState(), UnitState::Wait);
    EXPECT_GT(hero->getBody()->getRunningActionsCount(), 0);
    EXPECT_EQ(placeOf(hero), positionOf({10, 10}));
}

TEST_F(UnitActionTest, TheDeadAreCarriedAwayAsTheyAre) {
    hero->die();
    // Being moved must not wake the dead: only revive() changes the state.
    hero->teleport({40, 40}, "skill", 15);
    EXPECT_TRUE(hero->isDead());
    EXPECT_EQ(placeOf(hero), positionOf({40, 40}));
    hero->revive({10, 10});
    run(1);
    EXPECT_EQ(hero->getState(), UnitState::Revival);
    EXPECT_EQ(hero->getRevivalCount(), -1);
    EXPECT_EQ(field.calls.back(), "onActionEnded C0");
}

TEST_F(UnitActionTest, WhoHasAnEnemyGoesThereAndStrikes) {
    hero->setTarget(monster);
    hero->startAi();
    run(0.15f);
    ASSERT_FALSE(field.calls.empty());
    EXPECT_TRUE(field.calls.back().starts_with("sendHero")) << field.calls.back();

    // Never in the middle of something.
    hero->walk({20, 20}, {21, 20});
    // The walk has begun, so whatever the hero does by itself during it would show up here.
    field.calls.clear();
    run(0.12f);
    EXPECT_TRUE(field.calls.empty());

    // Puts the hero next to the monster; now the same AI attacks instead of walking.
    hero->setCell({29, 20});
    hero->wait();
    run(0.15f);
    EXPECT_EQ(field.calls.back(), "attack C0 no");
    hero->endAi();
    field.calls.clear();
    run(1);
    EXPECT_TRUE(field.calls.empty());
}

TEST_F(UnitActionTest, ASkillIsAimedWhereItCanGo) {
    // Lies diagonally next to the hero and within the board's reach of 2. A reach of 2 spans 5 * 5
    // = 25 cells; for skill 15 this cell and the hero's own drop out, which leaves 23.
    battle->setCost({21, 21}, BattleGrid::BLOCKED);
    const auto countMarks = [this](int skillNo) {
        hero->setSelectedSkill(skillOf(skillNo, 0));
        hero->getCastBoard().show(2);
        return hero->getCastBoard().size();
    };
    EXPECT_EQ(countMarks(1), 25);   // anywhere
    EXPECT_EQ(countMarks(15), 23);  // not where somebody stands, the hero neither
    EXPECT_EQ(countMarks(6), 15);   // straight ahead only
    hero->getCastBoard().clear();
    EXPECT_EQ(hero->getCastBoard().size(), 0u);
}

TEST_F(UnitActionTest, HitPointsNeverFallBelowNothing) {
    hero->updateHp(-5);
    EXPECT_EQ(hero->getHp(), 0);
}

TEST_F(UnitActionTest, UnitsThatKnowEachOtherCanGo) {
    hero->setTarget(monster);
    monster->setTarget(hero);
    // Besides targeting each other, the two are linked by a cast still under way.
    monster->cast(skillOf(1, 1), hero, {});
    hero->leaveBattle();
    monster->leaveBattle();
    battle = nullptr;
    BattleManager::getInstance()->removeBattleData();
    step();
    // Only the fixture's own reference may be left. A higher count would mean that a target, the
    // cast or the battle still holds the unit.
    EXPECT_EQ(hero->getReferenceCount(), 1);
    EXPECT_EQ(monster->getReferenceCount(), 1);
}

}  // namespace
}  // namespace game
