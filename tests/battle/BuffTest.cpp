/*
 * Checks what a buff does to a hero or a monster, from the moment it is added until it is removed
 * or its time is over. Buffs are built from JSON members and given to units of a small battle.
 * After that, addBuff, countDown and removeBuff are called by hand, so that the passing of time is
 * under the test's control. The outcome is read from the unit's buff list and nodes, from the
 * reports taken by type and from the recorded calls. Taking reports or calls empties their record,
 * so an expectation covers what has happened since the last taking.
 */
#include "BehaviourTest.h"
#include "battle/model/CellPlaces.h"
#include "constants/RelayTypes.h"
#include "model/GameData.h"
#include "toolkit/EffectSprite.h"

namespace game {
namespace {

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Not;

class BuffTest : public BehaviourTest {
protected:
    // Skills 3 and 55 have the same effect data, so where they behave differently it is by their
    // number. Effect 1 is a message and effect 2 is not, which lets a test see by the message tag
    // which one was chosen. Hero 0 is the owner, and hero 2 starts dead with hp 0.
    void SetUp() override {
        BehaviourTest::SetUp();
        setSkills(R"([{"skill_no": 3, "skill_effectData": {"mes": 1}}, {"skill_no": 55, "skill_effectData": {"mes": 1}},
                      {"skill_no": 40}, {"skill_no": 7, "skill_effectData": {"mes": 2, "mes_stun": 1, "bodyColor": "9:8:7"}}])");
        setEffects(R"([{"effect_no": 1, "type": "MES", "desc": "Dizzy"}, {"effect_no": 2, "type": "TILE"}])");
        start(R"("0": {"c_no": 1, "hp": 9, "x": 20, "y": 20, "owner": 1, "onOff": 1},
                 "1": {"c_no": 2, "hp": 9, "x": 21, "y": 20, "onOff": 1},
                 "2": {"c_no": 3, "hp": 0, "x": 20, "y": 21, "onOff": 1})",
              R"("101": {"m_no": 101, "hp": 9, "x": 40, "y": 20, "m_sight": 900},
                 "102": {"m_no": 102, "hp": 9, "x": 43, "y": 20}})");
    }

    // Adds the outer braces, so that a test writes down just the members it cares about.
    static Buff* buff(const std::string& members) { return Buff::create(parse("{" + members + "}")); }
    // Keeps the order of the list, so that ElementsAre also checks the place of a buff.
    static std::vector<std::string> keysOf(const Unit* unit) {
        std::vector<std::string> keys;
        for (const auto& buff : unit->getBuffList()) keys.push_back(buff->key);
        return keys;
    }
};

TEST_F(BuffTest, TheDeadTakeOnlyWhatTheSystemGives) {
    // The first key is refused by the dead hero and the second is taken. The dead monster takes
    // neither.
    for (const char* key : {"3", "SYSTEM1"}) {
        hero(2)->getBuffs().addBuff(buff(std::string(R"("type": "SKILL", "no": 3, "buffKey": ")") + key + '"'));
        // Its hp is still 9, so it has to be declared dead by hand.
        boar()->setState(UnitState::Dead);
        boar()->getBuffs().addBuff(buff(std::string(R"("type": "SKILL", "no": 3, "buffKey": ")") + key + '"'));
    }
    EXPECT_THAT(keysOf(hero(2)), ElementsAre("SYSTEM1"));
    EXPECT_THAT(keysOf(boar()), IsEmpty());
}

TEST_F(BuffTest, DeathAndRevivalLeaveTheSystemsBuffs) {
    // The word may stand anywhere in the key: "xSYSTEMx" stays, while "TERRAIN3" and "5" go.
    for (const char* key : {"TERRAIN3", "xSYSTEMx", "5"})
        hero()->getBuffs().addBuff(buff(std::string(R"("buffKey": ")") + key + '"'));
    hero()->getBuffs().removeAllBuffs();
    EXPECT_THAT(keysOf(hero()), ElementsAre("xSYSTEMx"));
}

TEST_F(BuffTest, ARenewedBuffKeepsItsPlaceAndItsClock) {
    hero()->getBuffs().addBuff(buff(R"("type": "SKILL", "no": 3, "buffKey": "a", "time": 9)"));
    hero()->getBuffs().addBuff(buff(R"("buffKey": "b")"));
    // The renewal puts another buff into the list and takes the old picture off the hero. Holding
    // both keeps them alive, so that they can still be asked afterwards.
    const RefPtr<Buff> old = hero()->getBuffList()[0];
    const RefPtr<Node> picture = old->sprites[0];
    ASSERT_TRUE(picture && picture->getParent() == hero()->getRoot());
    EXPECT_TRUE(picture->findChild(EFFECT_MESSAGE_TAG));
    // An odd value that a new buff would not have by itself. Finding it again after the renewal
    // proves that the clock was carried over, while the time comes from the new buff: 5, not what
    // was left of 9.
    old->tick = -0.5f;

    hero()->getBuffs().addBuff(buff(R"("type": "SKILL", "no": 3, "buffKey": "a", "time": 5)"));
    EXPECT_THAT(keysOf(hero()), ElementsAre("a", "b"));
    const Buff* renewed = hero()->getBuffList()[0];
    EXPECT_EQ(renewed->time, 5);
    EXPECT_EQ(renewed->tick, -0.5f);
    EXPECT_FALSE(picture->getParent());
    ASSERT_TRUE(renewed->sprites[0]);
    EXPECT_FALSE(renewed->sprites[0]->findChild(EFFECT_MESSAGE_TAG)) << "its name is told once";
}

TEST_F(BuffTest, SomePicturesGoOnWhenTheBuffIsRenewed) {
    // Added twice, so that the picture remembered below is already that of a renewed buff. The
    // third adding must leave the very same node in place, where skill 3 would get a new one.
    for (int i = 0; i < 2; ++i) boar()->getBuffs().addBuff(buff(R"("type": "SKILL", "no": 55, "buffKey": "a")"));
    const RefPtr<Node> picture = boar()->getBuffList()[0]->sprites[0];
    boar()->getBuffs().addBuff(buff(R"("type": "SKILL", "no": 55, "buffKey": "a")"));
    EXPECT_EQ(boar()->getBuffList()[0]->sprites[0], picture);
    boar()->getBuffs().removeBuff("a");
    EXPECT_FALSE(picture->getParent());
}

TEST_F(BuffTest, TheOptionChoosesThePictureAndTheSkillTintsTheBody) {
    // The option "stun" picks mes_stun, which is effect 1 with a message, over mes, which is
    // effect 2 without one.
    boar()->getBuffs().addBuff(buff(R"("type": "SKILL", "no": 7, "buffKey": "a", "optionKey": "stun")"));
    EXPECT_TRUE(boar()->getBuffList()[0]->sprites[0]->findChild(EFFECT_MESSAGE_TAG));
    run(0.1f);
    boar()->getBuffs().removeBuff("a");
    // The colour may take a moment to go back, so white is expected half a second after the
    // removal and not at once.
    run(0.5f);
    EXPECT_EQ(boar()->getBody()->getColor(), WHITE);
}

TEST_F(BuffTest, ABuffFromBeforeTheEntryHasLessTimeLeft) {
    hero()->getBuffs().addBuff(buff(R"("buffKey": "a", "time": 10, "useTime": 6000)"));
    // The first countdown settles how much is left and takes nothing off for its own half second:
    // 10 becomes 7, not 6.5. The second one then counts normally, from 7 to 6.5. Nothing has run
    // out, so no buff is returned.
    EXPECT_FALSE(hero()->getBuffs().countDown(0.5f));
    EXPECT_DOUBLE_EQ(*hero()->getBuffList()[0]->time, 7);
    hero()->getBuffs().countDown(0.5f);
    EXPECT_DOUBLE_EQ(*hero()->getBuffList()[0]->time, 6.5);
    // With this later useTime nothing is lost before the start, and the first countdown leaves the
    // full 10.
    boar()->getBuffs().addBuff(buff(R"("buffKey": "later", "time": 10, "useTime": 60000)"));
    boar()->getBuffs().countDown(0.5f);
    EXPECT_DOUBLE_EQ(*boar()->getBuffList()[0]->time, 10);
}

TEST_F(BuffTest, WhatHasRunOutStopsTheOthersUntilItIsTaken) {
    for (const char* members :
         {R"("buffKey": "for ever")", R"("buffKey": "a", "time": 1)", R"("buffKey": "b", "time": 9)"})
        hero()->getBuffs().addBuff(buff(members));
    for (int i = 0; i < 3; ++i) {
        // The countdown returns the buff that has run out but leaves it in the list, so the same
        // one comes back until the caller removes it. It also goes no further in the list: "b"
        // stands behind "a" and still has its 9 seconds after three rounds.
        const Buff* over = hero()->getBuffs().countDown(1);
        ASSERT_TRUE(over);
        EXPECT_EQ(over->key, "a");
    }
    EXPECT_EQ(hero()->getBuffList()[2]->time, 9);
}

TEST_F(BuffTest, DamageOverTimeTicksAtOnceAndThenEverySecond) {
    boar()->getBuffs().addBuff(buff(R"("buffKey": "poison", "isDot": 1, "time": 3.5)"));
    // Counts down in steps of 0.1 and returns how many reports came of it. The calls build on one
    // another, as the buff keeps its clock between them.
    const auto ticksIn = [this](float seconds) {
        for (float time = 0; time < seconds; time += 0.1f) boar()->getBuffs().countDown(0.1f);
        return takeReports(TYPE_DOT_CYCLE).size();
    };
    // The first step reports at once. The next eight bring the clock to about 0.9, too early for
    // another. Then the ticks at about 1, 2 and 3 seconds follow, and the time of 3.5 is over
    // before a fourth.
    EXPECT_EQ(ticksIn(0.1f), 1);
    EXPECT_EQ(ticksIn(0.75f), 0);
    EXPECT_EQ(ticksIn(4), 3);
    hero()->setOwner(false);
    // A renewal would keep the old clock. Removing the buff first makes the new one due at once,
    // so the silence can come from nothing but the lost ownership.
    boar()->getBuffs().removeAllBuffs();
    boar()->getBuffs().addBuff(buff(R"("buffKey": "poison", "isDot": 1, "time": 3.5)"));
    EXPECT_EQ(ticksIn(1), 0) << "only the owner's client reports";
}

TEST_F(BuffTest, FireArmourBurnsWhoStandsNextToIt) {
    const char* ARMOUR = R"("buffKey": "f", "no": 97, "isDot": 1, "optionKey": "fireArmor")";
    hero()->getBuffs().addBuff(buff(ARMOUR));
    // The boar is twenty cells away, so the tick finds nobody and reports nothing.
    hero()->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeReports(TYPE_DOT_CYCLE), IsEmpty());

    boar()->setCell({21, 21});
    // Makes the next countdown a tick, without waiting for the second to pass.
    hero()->getBuffList()[0]->tick = 0;
    takeCalls();
    hero()->getBuffs().countDown(0.1f);
    const auto reports = takeReports(TYPE_DOT_CYCLE);
    ASSERT_EQ(reports.size(), 1);
    EXPECT_EQ(reports[0]["recUnitList"].size(), 1);
    EXPECT_EQ(reports[0]["recUnitList"][0]["recNo"].asInt(), BOAR);
    EXPECT_THAT(takeCalls(), ElementsAre("strikeThroughBuff C0 97  M101"));

    // A monster's also acts on itself, whether it burns somebody or not.
    boar()->getBuffs().addBuff(buff(ARMOUR));
    boar()->getBuffs().countDown(0.1f);
    // One report is for the heroes next to it and one for itself. Far away at 60:60 the one for
    // itself remains.
    EXPECT_EQ(takeReports(TYPE_DOT_CYCLE).size(), 2);
    boar()->setCell({60, 60});
    boar()->getBuffList()[0]->tick = 0;
    boar()->getBuffs().countDown(0.1f);
    EXPECT_EQ(takeReports(TYPE_DOT_CYCLE).size(), 1);
}

TEST_F(BuffTest, AStunBreaksWhatIsBeingAimedOrCast) {
    // Takes the last stun off before giving a new one, and drops the calls made so far, so that
    // what it returns comes from this stun alone.
    const auto cancels = [this](int skillNo) {
        hero()->setSelectedSkill(gameData().findSkill(skillNo));
        hero()->getBuffs().removeAllBuffs();
        takeCalls();
        hero()->getBuffs().addBuff(buff(R"("buffKey": "s", "optionKey": "stun")"));
        return takeCalls();
    };
    EXPECT_THAT(cancels(3), ElementsAre("cancelCast C0"));
    EXPECT_THAT(cancels(40), IsEmpty());

    // A monster that stands idle has nothing to break. When it is found casting later on, the
    // countdown cancels the cast, so the stun works as long as it lasts and not just when it is
    // added.
    boar()->getBuffs().addBuff(buff(R"("buffKey": "s", "optionKey": "stun")"));
    EXPECT_THAT(takeCalls(), IsEmpty());
    boar()->setState(UnitState::Cast);
    boar()->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeCalls(), ElementsAre("cancelCast M101"));
}

TEST_F(BuffTest, AKnockBackPutsTheUnitThere) {
    // Gives it a way to go, so that the knock back has something to clear. Otherwise the unit
    // would walk on from a place where it no longer is.
    boar()->getPath() = {{41, 20}};
    boar()->getBuffs().addBuff(buff(R"("buffKey": "k", "x": 45, "y": 22)"));
    EXPECT_THAT(takeCalls(), ElementsAre("wait M101"));
    EXPECT_EQ(boar()->getCell(), (Cell{45, 22}));
    EXPECT_EQ(boar()->getRoot()->getPosition(), positionOf({45, 22}));
    EXPECT_THAT(boar()->getPath(), IsEmpty());
}

TEST_F(BuffTest, TheProvokedRunsToWhoProvokedIt) {
    // The sender is named by type and number, and the hero is sent to the cell where that monster
    // stands, 40:20.
    hero()->getBuffs().addBuff(
        buff(R"("buffKey": "p", "optionKey": "provoke", "sendUnitType": "M", "sendUnitNo": 101)"));
    hero()->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeCalls(), ElementsAre("sendHero 40:20 0 yes"));
    hero()->getPath() = {{21, 20}, {40, 20}};
    hero()->setState(UnitState::Walk);
    hero()->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeCalls(), IsEmpty()) << "it is on its way";
    // The path still leads to the monster, but the hero no longer walks it. A path alone is
    // therefore not enough to hold back the next call.
    hero()->setState(UnitState::NormalAttack);
    hero()->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeCalls(), ElementsAre("sendHero 40:20 0 yes")) << "it has stopped to shoot";
    // Diagonally next to the hero at 20:20, which counts as arrived.
    boar()->setCell({21, 21});
    hero()->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeCalls(), IsEmpty()) << "it is there";
    // The others' clients walk their own units.
    hero(1)->getBuffs().addBuff(
        buff(R"("buffKey": "p", "optionKey": "provoke", "sendUnitType": "M", "sendUnitNo": 102)"));
    hero(1)->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeCalls(), IsEmpty());
}

TEST_F(BuffTest, FearDrivesWhoStands) {
    boar()->getBuffs().addBuff(buff(R"("buffKey": "n", "optionKey": "nightmare")"));
    boar()->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeCalls(), ElementsAre(HasSubstr("sendMonster")));
    // Closes 25 cells, from 39:19 to 43:23, among them the boar's own at 40:20 and those around
    // it.
    for (int x = 39; x <= 43; ++x)
        for (int y = 19; y <= 23; ++y) battle->setCost({x, y}, BattleGrid::BLOCKED);
    boar()->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeCalls(), IsEmpty()) << "there is nowhere to go";
}

TEST_F(BuffTest, InTheOtherDimensionNobodySeesAnybody) {
    const char* POTION = R"("type": "ITEM", "no": 20135, "buffKey": "d", "time": 5)";
    hero()->setTarget(boar());
    boar()->setTarget(hero());
    // Gives the boar somebody else to turn to. When hero 0 vanishes, its target must become hero 1
    // and not stay empty.
    boar()->getAggro()[1].aggro = 3;
    hero()->getBuffs().addBuff(buff(POTION));
    hero()->getBuffs().countDown(0.1f);
    EXPECT_FALSE(boar()->getRoot()->isVisible());
    EXPECT_FALSE(hero(1)->getRoot()->isVisible());
    EXPECT_TRUE(hero()->getRoot()->isVisible());
    EXPECT_FALSE(hero()->getTarget());
    EXPECT_EQ(boar()->getTarget(), hero(1));
    EXPECT_THAT(takeCalls(), Contains("showOtherDimension yes"));

    // It may end before its time.
    hero()->getBuffs().removeBuff("d");
    EXPECT_TRUE(boar()->getRoot()->isVisible());
    EXPECT_FALSE(hero()->isInOtherDimension());
    EXPECT_THAT(takeCalls(), Contains("showOtherDimension no"));

    // Somebody else's: they are gone, and the monsters lose them, too.
    field.targetBoxUnit = hero(1);
    hero(1)->getBuffs().addBuff(buff(POTION));
    hero(1)->getBuffs().countDown(0.1f);
    EXPECT_FALSE(hero(1)->getRoot()->isVisible());
    EXPECT_EQ(boar()->getTarget(), hero());
    EXPECT_THAT(takeCalls(), ElementsAre("removeTargetBox"));
    // Nobody removes the buff here. Once its 5 seconds are counted down, the hero must be seen
    // again by that alone.
    for (int i = 0; i < 5; ++i) hero(1)->getBuffs().countDown(1);
    EXPECT_TRUE(hero(1)->getRoot()->isVisible());
}

TEST_F(BuffTest, SmogAndStrongerSkillsAreThePlayersOwn) {
    const char* SMOG = R"("type": "TERRAIN", "no": 6, "buffKey": "TERRAIN6", "time": 2, "upgradeSkillList": [13, 14])";
    hero(1)->getBuffs().addBuff(buff(SMOG));
    hero(1)->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeCalls(), IsEmpty());
    hero()->getBuffs().addBuff(buff(SMOG));
    // The skills are marked as soon as the buff is added, while the smog waits for the countdown.
    EXPECT_THAT(takeCalls(), ElementsAre("markUpgradedSkill 13 yes", "markUpgradedSkill 14 yes"));
    hero()->getBuffs().countDown(1);
    // After 1.1 of its 2 seconds the smog is already told to go, ahead of the buff's end. The
    // removal tells it once more, which also covers a buff that is taken away early.
    hero()->getBuffs().countDown(0.1f);
    EXPECT_THAT(takeCalls(), ElementsAre("showSmog yes", "showSmog no"));
    hero()->getBuffs().removeBuff("TERRAIN6");
    EXPECT_THAT(takeCalls(), ElementsAre("markUpgradedSkill 13 no", "markUpgradedSkill 14 no", "showSmog no"));
}

}  // namespace
}  // namespace game
