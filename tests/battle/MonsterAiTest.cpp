/*
 * Puts a boar and some heroes into a battle by JSON, lets the boar think a number of times and
 * compares the orders that come out with texts such as "sendMonster 36:20 101 yes". Orders are
 * read with takeCalls() and changes of pattern with takeReports(), so a test drains both before
 * the part it looks at. startWith() or startFighting() has to come first; calling one again begins
 * a new battle, whose boar needs its target set anew. One think() stands for a quarter of a second
 * of AI time, which turns numbers of ticks into the expected times.
 */
#include "BehaviourTest.h"
#include "constants/RelayTypes.h"

namespace game {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::StartsWith;

class MonsterAiTest : public BehaviourTest {
protected:
    // A boar at 40:20 that sees ten cells far, with these patterns and the skills 1 to 4.
    void startWith(const std::string& patterns, const std::string& members = "\"m_roam\": 3", int distance = 5,
                   const std::string& otherUsers = "") {
        // Skill 1 reaches six cells and costs 10 mana, skill 3 reaches two cells around the boar
        // and skill 77 four. The tests below place heroes just inside and just outside of these
        // ranges, so a change here moves their limits.
        setSkills(R"([
            {"skill_no": 1, "skill_maxLevel": 1, "skill_targeting": "TARGET", "skill_targetType": "ENEMY",
             "skill_descList": [{"lv": 1, "range": 6, "needMana": 10}]},
            {"skill_no": 2, "skill_maxLevel": 1, "skill_targeting": "SELF", "skill_targetType": "TEAM",
             "skill_descList": [{"lv": 1}]},
            {"skill_no": 3, "skill_maxLevel": 1, "skill_targeting": "SELF_RANGE", "skill_targetType": "ENEMY",
             "skill_descList": [{"lv": 1, "range": 2}]},
            {"skill_no": 77, "skill_maxLevel": 1, "skill_targeting": "NON_TARGET", "skill_targetType": "ENEMY",
             "skill_descList": [{"lv": 1, "range": 4}]}])");
        // The distance counts columns to the left of the boar, in its own row: 5 puts the hero at
        // 35:20. The text for other users continues the same JSON object and therefore has to
        // begin with a comma. The start cell 44:20 differs from where the boar stands, so that
        // going home shows as a step.
        start(R"("0": {"c_no": 1, "hp": 50, "y": 20, "owner": 1, "onOff": 1, "x": )" + std::to_string(40 - distance) +
                  "}" + otherUsers,
              R"("101": {"m_no": 101, "hp": 400, "mp": 100, "x": 40, "y": 20, "startX": 44, "startY": 20,
                 "m_sight": 100, "m_attRange": 1, "m_patternFactorN": 1, )" +
                  members + R"(, "m_pattern": {"skillList": "|1|2|3|77|", "pattern": [)" + patterns + "]}}");
    }
    // A boar that has chosen the hero already.
    void startFighting(const std::string& patterns, int distance = 5, const std::string& otherUsers = "") {
        startWith(patterns, "\"m_roam\": 3", distance, otherUsers);
        boar()->setTarget(hero());
    }

    std::vector<std::string> tick(int times = 1) {
        // Drops what was ordered before, so that the result holds nothing but the orders of these
        // ticks.
        takeCalls();
        for (int i = 0; i < times; ++i) boar()->getAi().think();
        return takeCalls();
    }

    // AI times at which a pattern with one useless step begins.
    std::vector<float> beginnings(int ticks) {
        std::vector<float> times;
        for (int i = 0; i < ticks; ++i) {
            // Reset before each tick, so that standby time has no share in the times measured.
            boar()->getAi().setStandbyTime(0);
            boar()->getAi().think();
            // Index 0 is the single pattern of the tests that call this. Reports with another
            // index, such as the -1 for no pattern, are passed over.
            for (const JsonDocument& report : takeReports(TYPE_UPDATE_PATTERN))
                if (report["patternIndex"].asInt() == 0) times.push_back(report["aiTime"].asFloat());
        }
        return times;
    }
};

// --- Without patterns ---

TEST_F(MonsterAiTest, StrikesWhomItReachesAndRunsToWhomItSees) {
    startWith("");
    // The hero is at 35:20 and the boar strikes one cell far, so it heads for the cell next to
    // him, 36:20. The same tick makes him its target.
    EXPECT_THAT(tick(), ElementsAre("sendMonster 36:20 101 yes"));
    EXPECT_EQ(boar()->getTarget(), hero());
    EXPECT_THAT(tick(), ElementsAre("sendMonster 36:20 101 no"));
    // Diagonally next to the boar at 40:20, which counts as within a reach of 1.
    hero()->setCell({39, 21});
    EXPECT_THAT(tick(), ElementsAre("attack M101 -1:-1"));
    hero()->setState(UnitState::Dead);
    tick();
    EXPECT_FALSE(boar()->getTarget());
}

TEST_F(MonsterAiTest, RoamsWhenNobodyComes) {
    // Twenty columns away is beyond the ten cells that the boar sees.
    startWith("", "\"m_roam\": 1", 20);
    EXPECT_THAT(tick(), IsEmpty());
    boar()->getAi().setIdleTime(4.5f);
    // Roaming is measured from the start cell: with m_roam 1, 45:21 is one column and one row from
    // 44:20.
    EXPECT_THAT(tick(), ElementsAre("sendMonster 45:21 101 yes"));
}

TEST_F(MonsterAiTest, GivesUpWhomItCannotGetAt) {
    startFighting("");
    boar()->setState(UnitState::Walk);
    // Forty ticks are ten seconds of walking without getting there. The target outlasts them and
    // is dropped on the tick after, when the boar turns to a column in the forties, away from the
    // hero at 35.
    tick(40);
    EXPECT_TRUE(boar()->getTarget());
    takeReports("");
    EXPECT_THAT(tick(), ElementsAre(StartsWith("sendMonster 4")));
    EXPECT_FALSE(boar()->getTarget());
    const auto reports = takeReports(TYPE_UPDATE_PATTERN);
    ASSERT_EQ(reports.size(), 1);
    EXPECT_EQ(reports[0]["patternIndex"].asInt(), -1);
}

TEST_F(MonsterAiTest, ThinksFourTimesASecondUntilItIsToldToStop) {
    startWith("", "\"m_roam\": 0");
    boar()->startAi();
    // The second start must not add a second clock: that would give eight orders in the second
    // instead of four.
    boar()->startAi();
    run(1.01f);
    EXPECT_EQ(takeCalls().size(), 4);
    boar()->endAi();
    run(1);
    EXPECT_THAT(takeCalls(), IsEmpty());
}

// --- When patterns begin ---

TEST_F(MonsterAiTest, ALoopBeginsOnTheDot) {
    const char* LOOP = R"({"condition": "normalLoop", "detail": [{"type": "move"}]})";
    startFighting(LOOP);
    // A hundred ticks are 25 seconds, so a beginning at 32 is out of their reach.
    EXPECT_THAT(beginnings(100), ElementsAre(8, 16, 24));
    // Two heroes make it faster, but never faster than the data says.
    startWith(LOOP, "\"m_patternFactorN\": 3", 5, R"(, "1": {"c_no": 2, "hp": 9, "x": 36, "y": 20})");
    // startWith() leaves the new boar without a target, unlike startFighting().
    boar()->setTarget(hero());
    EXPECT_THAT(beginnings(100), ElementsAre(20));
}

TEST_F(MonsterAiTest, SomePatternsBeginOnlySoOften) {
    startFighting(R"({"condition": "timeout", "limitTime": 3, "patternCnt": 2, "detail": [{"type": "move"}]})");
    // patternCnt 2 allows two beginnings: the first at the limit of 3 seconds, the next two ticks
    // later, and then none for the rest of the 25 seconds.
    EXPECT_THAT(beginnings(100), ElementsAre(3, 3.5));

    startFighting(R"({"condition": "lowHP", "hpCondition": 50, "detail": [{"type": "move"}]})");
    EXPECT_THAT(beginnings(10), IsEmpty());
    boar()->updateHp(200);
    // 200 of 400 hp is exactly the 50 percent of the condition, so the limit itself counts. Ten
    // ticks have brought the clock to 2.5, and the next one makes it 2.75.
    EXPECT_THAT(beginnings(10), ElementsAre(2.75));
}

TEST_F(MonsterAiTest, ARandomLoopKeepsWithinItsBounds) {
    startFighting(
        R"({"condition": "randLoop", "minRepeatTime": 2.1, "maxRepeatTime": 5, "detail": [{"type": "move"}]})");
    const std::vector<float> times = beginnings(400);
    // 400 ticks are 100 seconds; even with 5.5 seconds between beginnings, some 18 fit in. The
    // bounds are wider than the data because beginnings fall on quarters of a second.
    ASSERT_GT(times.size(), 15);
    for (size_t i = 1; i < times.size(); ++i) {
        EXPECT_GE(times[i] - times[i - 1], 2);
        EXPECT_LE(times[i] - times[i - 1], 5.5);
    }
    startFighting(R"({"condition": "randLoop", "minRepeatTime": 0, "maxRepeatTime": 0, "detail": [{"type": "move"}]})");
    // A repeat time of 0 switches the loop off instead of starting it on each tick.
    EXPECT_THAT(beginnings(50), IsEmpty());
}

TEST_F(MonsterAiTest, EachHindranceGivesOneChance) {
    startFighting(R"({"condition": "debuff", "randCondition": 100, "detail": [{"type": "move"}]})");
    EXPECT_THAT(beginnings(10), IsEmpty());
    for (const char* key : {"a", "b"}) {
        boar()->getBuffs().addBuff(
            Buff::create(parse(std::string(R"({"optionKey": "moveSpdDown", "buffKey": ")") + key + "\"}")));
        // Exactly one beginning in ten ticks: a hindrance is used up by the pattern it sets off,
        // and a second one with another buffKey gives a new chance.
        EXPECT_EQ(beginnings(10).size(), 1);
    }
}

// --- What they do ---

TEST_F(MonsterAiTest, StepsFollowOneAnother) {
    startFighting(R"({"condition": "timeout", "limitTime": 1, "detail": [
        {"type": "wait", "waitTime": 2}, {"type": "useSkill", "skillNo": 2}, {"type": "move", "coordType": "start"}]})");
    // The limit of one second is reached on the fourth tick, so three pass without a word. The
    // wait of two seconds then takes eight ticks: seven silent ones and the one that goes on to
    // the skill.
    tick(3);
    EXPECT_THAT(tick(), ElementsAre("wait M101"));
    EXPECT_THAT(tick(7), IsEmpty());
    EXPECT_THAT(tick(), ElementsAre("wait M101", "cast M101 2 M101 -1:-1"));
    boar()->setState(UnitState::Cast);
    // The next step is held back as long as the boar is casting, however many ticks go by.
    EXPECT_THAT(tick(5), IsEmpty());
    boar()->setState(UnitState::Wait);
    EXPECT_THAT(tick(), ElementsAre("wait M101", "sendMonster 44:20 101 yes"));
}

TEST_F(MonsterAiTest, APatternWaitsUntilTheMonsterIsIdle) {
    startFighting(R"({"condition": "timeout", "detail": [{"type": "useSkill", "skillNo": 2}]})");
    boar()->setState(UnitState::NormalAttack);
    EXPECT_THAT(tick(5), IsEmpty());
    run(0.1f);
    EXPECT_THAT(takeCalls(), IsEmpty());
    boar()->setState(UnitState::Wait);
    // The test makes no tick here: the pattern that became due during the attack begins as time
    // runs, soon after the boar is idle.
    run(0.1f);
    EXPECT_THAT(takeCalls(), ElementsAre("wait M101", "cast M101 2 M101 -1:-1"));
}

TEST_F(MonsterAiTest, WalksIntoReachOfWhomItsSkillIsFor) {
    startFighting(R"({"condition": "timeout", "detail": [{"type": "randUseSkill", "detail": [
        {"skillNo": 1, "kTarget": "lowestHp"}, {"skillNo": 1, "kTarget": "lowestHp"}]}]})",
                  5, R"(, "1": {"c_no": 2, "hp": 9, "x": 30, "y": 20}, "2": {"c_no": 3, "hp": 0, "x": 41, "y": 20})");
    // The hero with 0 hp is nearest but dead, so the one with 9 hp at 30:20 is the lowest. He is
    // ten cells away and the skill reaches six. Both choices of the random step are alike, so the
    // draw doesn't matter.
    EXPECT_THAT(tick(), ElementsAre(StartsWith("sendMonster 31:")));
    boar()->setCell({36, 20});
    // From column 36 to 30 is six cells, just the range of skill 1.
    EXPECT_THAT(tick(), ElementsAre("wait M101", "cast M101 1 C1 -1:-1"));
}

TEST_F(MonsterAiTest, CastsOnlyWhatReachesSomebody) {
    struct Case {
        int skillNo;
        int distance;
        std::vector<std::string> calls;
    };
    const Case CASES[] = {
        {3, 2, {"wait M101", "cast M101 3 nobody 40:20"}},
        {3, 4, {}},
        {77, 4, {"wait M101", "cast M101 77 nobody 36:20"}},
        {77, 5, {}},
        {99, 1, {}},  // a skill that it does not have
    };
    for (const Case& c : CASES) {
        startFighting(R"({"condition": "timeout", "detail": [{"type": "useSkill", "skillNo": )" +
                          std::to_string(c.skillNo) + "}]}",
                      c.distance);
        EXPECT_EQ(tick(), c.calls) << c.skillNo << " from " << c.distance;
    }
    startFighting(R"({"condition": "timeout", "detail": [{"type": "useSkill", "skillNo": 1}]})");
    // One less than the 10 mana that skill 1 needs; the hero at five cells is within its range.
    boar()->updateMp(9);
    EXPECT_THAT(tick(), IsEmpty()) << "too little mana";
}

TEST_F(MonsterAiTest, GoesOnWithThePatternOfTheOwnerBefore) {
    startFighting(R"({"condition": "timeout", "limitTime": 99, "detail": [
        {"type": "move"}, {"type": "useSkill", "skillNo": 2}]})");
    // The detail index names the step already done: with 0, the next tick goes on with step 1, the
    // skill. The limit of 99 seconds keeps the pattern from beginning by itself.
    boar()->getPatterns().setPatternIndex(0);
    boar()->getPatterns().setPatternDetailIndex(0);
    EXPECT_THAT(tick(), ElementsAre("wait M101", "cast M101 2 M101 -1:-1"));
    // What isn't there is over.
    boar()->getPatterns().setPatternIndex(7);
    boar()->getPatterns().setPatternDetailIndex(-5);
    tick();
    EXPECT_EQ(takeReports(TYPE_UPDATE_PATTERN).back()["patternIndex"].asInt(), -1);
}

// --- Aggro ---

TEST_F(MonsterAiTest, TurnsToWhomItHatesMost) {
    startFighting("", 5,
                  R"(, "1": {"c_no": 2, "hp": 9, "x": 36, "y": 20}, "2": {"c_no": 3, "hp": 9, "x": 10, "y": 20})");
    AggroTable& aggro = boar()->getAggro();
    EXPECT_EQ(boar()->findMostHated(), hero(0)) << "the first of equals";
    aggro[1].aggro = 5;
    aggro[2].aggro = 9;
    // Hero 2 has more aggro, 9 against 5, but stands thirty columns away, and the boar sees ten
    // cells.
    EXPECT_EQ(boar()->findMostHated(), hero(1)) << "the other is out of sight";
    boar()->turnToMostHated();
    EXPECT_EQ(boar()->getTarget(), hero(1));
    hero(1)->setInOtherDimension(true);
    EXPECT_EQ(boar()->findMostHated(), hero(0));
    EXPECT_EQ(aggro.findLeastHated(boar()->getCell(), boar()->getSight()), hero(0));
    boar()->getBuffs().addBuff(
        Buff::create(parse(R"({"buffKey": "p", "optionKey": "provoke", "sendUnitType": "C", "sendUnitNo": 2})")));
    // Provocation outweighs both aggro and sight: hero 2 is still thirty columns away.
    EXPECT_EQ(boar()->findMostHated(), hero(2)) << "who provokes it comes first";
}

}  // namespace
}  // namespace game
