/*
 * Checks what heroes and monsters make of the JSON records they are created from: identity, cell,
 * hit points, skills and fighting numbers. The skill and job tables are loaded beforehand, because
 * the records refer to skills and jobs by number. Each test creates units from a short record and
 * reads them through their getters, including records that are partial, out of range or describe
 * an arena opponent.
 */
#include "battle/unit/Hero.h"
#include "lib/Strings.h"
#include "model/GameData.h"

#include <array>

#include "battle/unit/Monster.h"
#include "model/Job.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

class UnitRecordTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        // Skill 1 is active and costs 50 or 100 mana by level; skill 2 is passive and lowers the
        // cost by 20.
        const JsonDocument skills = JsonDocument::parse(R"([
            {"skill_no": 1, "skill_useJob": 1, "skill_type": "ACTIVE", "skill_maxLevel": 2,
             "skill_descList": [{"lv": 1, "needMana": 50}, {"lv": 2, "needMana": 100}]},
            {"skill_no": 2, "skill_useJob": 1, "skill_type": "PASSIVE", "skill_maxLevel": 1,
             "skill_descList": [{"lv": 1, "options": [{"key": "pasDecMpCost", "value": 20}]}]}])");
        gameData().setSkills(readRecords<Skill>(skills));
        // The range and speed factor reach a hero through j_no; the hero's record itself has
        // neither.
        const JsonDocument jobs = JsonDocument::parse(R"([{"j_no": 1, "j_attRange": 5, "j_attSpdFactor": 4}])");
        gameData().setJobs(readRecords<Job>(jobs));
    }
    void TearDown() override {
        gameData().setSkills({});
        gameData().setJobs({});
        GameTest::TearDown();
    }

    static Hero* hero(const char* json) { return Hero::create(JsonDocument::parse(json)); }
    static Monster* monster(const char* json) { return Monster::createForBattle(JsonDocument::parse(json)); }
};

TEST_F(UnitRecordTest, HeroOfTheBattleDetail) {
    const Hero* unit = hero(R"({"c_name": "Rook", "slotNo": 3, "j_no": 1, "isAI": 1, "hp": 40, "maxHp": 50,
        "x": 12, "y": 34, "owner": 1, "onOff": 1, "revivalCount": 7,
        "skillAddEffect": [{"key": "skillAddEffect", "optionKey": "triAtk"}]})");
    // The suffix comes from isAI, and the number in the id is slotNo.
    EXPECT_EQ(unit->getName(), "Rook[AI]");
    EXPECT_EQ(unit->getId(), (UnitId{UnitType::Hero, 3}));
    EXPECT_EQ(unit->getCell(), (Cell{12, 34}));
    EXPECT_EQ(unit->getHp(), 40);
    EXPECT_EQ(unit->getAttackRange(), 5);
    EXPECT_FLOAT_EQ(unit->getAttackSpeedFactor(), 4);
    EXPECT_TRUE(unit->isOwner() && unit->isConnected());
    EXPECT_EQ(unit->getRevivalCount(), 7);
    EXPECT_EQ(unit->getState(), UnitState::Walk);
}

TEST_F(UnitRecordTest, WhoHasNoHitPointsIsDead) {
    EXPECT_TRUE(hero(R"({"hp": 0})")->isDead());
    EXPECT_TRUE(monster(R"({"m_no": 1, "hp": 0})")->isDead());
    EXPECT_FALSE(monster(R"({"m_no": 1, "hp": 1})")->isDead());
}

TEST_F(UnitRecordTest, EveryThirdAttackOfThoseWhoLearnedItIsSpecial) {
    const auto specialsOf = [](Hero* unit) {
        std::vector<int> specials;
        // The question is asked before blow i is counted, so i is the number of the blow to come:
        // the third, sixth and ninth.
        for (int i = 1; i <= 9; ++i, unit->countBlow())
            if (unit->isNextBlowSpecial()) specials.push_back(i);
        return specials;
    };
    EXPECT_EQ(specialsOf(hero(R"({"hp": 1, "skillAddEffect": [{"key": "skillAddEffect", "optionKey": "triAtk"}]})")),
              (std::vector{3, 6, 9}));
    // The option alone isn't enough: the entry's key must be skillAddEffect as well.
    EXPECT_TRUE(specialsOf(hero(R"({"hp": 1, "skillAddEffect": [{"key": "other", "optionKey": "triAtk"}]})")).empty());
}

TEST_F(UnitRecordTest, APassiveSkillMakesTheOthersCheaper) {
    Hero* unit = hero(R"({"hp": 1, "j_no": 1, "c_actSkill": "|2|", "c_pasSkill": "|1|"})");
    ASSERT_TRUE(unit->getSkill(1));
    // "|2|" puts the first active skill at level 2, which costs 100; the passive one takes off 20
    // and leaves 80. The passive skill itself isn't found through getSkill().
    EXPECT_EQ(unit->getSkill(1)->getManaCost(), 80);
    EXPECT_FALSE(unit->getSkill(2));
    // What changes later changes no price.
    unit->readDetail(JsonDocument::parse(R"({"onOff": 1})"));
    // The later record has no skill lists, so the skills must survive it, and the reduction must
    // not be taken off a second time.
    EXPECT_EQ(unit->getSkill(1)->getManaCost(), 80);
}

TEST_F(UnitRecordTest, MonsterOfTheBattleDetail) {
    // The pattern is JSON inside a JSON string, hence the escaped quotes. The record has no
    // maximum of hit points, so hp serves as both.
    const Monster* unit = monster(R"({"m_no": 101, "m_name": "Boar", "m_size": 4, "m_sight": 5, "hp": 300, "x": 70,
        "y": 40, "m_pattern": "{\"skillList\": \"|1|99|\", \"pattern\": [{\"condition\": \"hp\"}]}"})");
    EXPECT_EQ(unit->getId(), (UnitId{UnitType::Monster, 101}));
    EXPECT_EQ(unit->getMaxHp(), 300);
    EXPECT_EQ(unit->getImageFileName(), "monster/101/monster_101_thumb.png");
    // With size 4 around {70, 40}, a cell two away on both axes is covered, one three away is not.
    EXPECT_TRUE(unit->covers({72, 38}));
    EXPECT_FALSE(unit->covers({73, 40}));
    ASSERT_TRUE(unit->getSkill(1));
    // The record names no level; the expected 2 is the skill's skill_maxLevel. Number 99 is in no
    // table and is dropped.
    EXPECT_EQ(unit->getSkill(1)->getLevel(), 2);
    EXPECT_FALSE(unit->getSkill(99));
}

TEST_F(UnitRecordTest, OpponentOfAnArena) {
    // The % is a placeholder for the isAI value that each check fills in.
    const char* OPPONENT = R"({"isAI": %, "c_name": "Rook", "c_no": 1002, "slotNo": 7, "j_no": 1, "hp": 10})";
    const auto opponent = [&](const char* isAi) { return monster(replaceAll(OPPONENT, "%", isAi).c_str()); };
    // An opponent is held as a Monster but identified as a hero, by slotNo and not by c_no.
    EXPECT_EQ(opponent("1")->getId(), (UnitId{UnitType::Hero, 7}));
    EXPECT_EQ(opponent("1")->getName(), "Rook[AI]");
    EXPECT_EQ(opponent("0")->getUnitType(), UnitType::Hero);
    EXPECT_EQ(opponent("0")->getName(), "Rook");
}

TEST_F(UnitRecordTest, TellsWhatMonstersAndOpponentsFightWith) {
    const Monster::Strength boar = monster(R"({"m_no": 1, "hp": 300, "mp": 20, "m_att": 10, "m_criPer": 5,
        "m_criDmg": 150, "m_pDef": 6, "m_mDef": 7, "m_avoid": 3, "m_recHp": 1, "m_recMp": 2})")
                                       ->getStrength();
    // Compared as arrays in one fixed order; the sample values all differ, so two mixed-up fields
    // would be noticed.
    EXPECT_EQ((std::array{boar.hp, boar.mp, boar.att, boar.criPer, boar.criDmg, boar.pDef, boar.mDef, boar.avoid,
                          boar.recHp, boar.recMp}),
              (std::array{300, 20, 10, 5, 150, 6, 7, 3, 1, 2}));

    const Monster* opponent = monster(R"({"isAI": 1, "slotNo": 7, "user_no": 41, "hp": 80, "c_hp": 100, "c_mp": 50,
        "c_att": 12, "c_criPer": 7.9, "c_avoid": 2.5, "c_recHp": 4})");
    EXPECT_EQ(opponent->getUserNo(), 41);
    const Monster::Strength strength = opponent->getStrength();
    // Opponents use the c_ fields: the strength takes c_hp, 100, while the current hit points stay
    // at hp, 80. Fractions are cut off, not rounded: 7.9 becomes 7.
    EXPECT_EQ((std::array{strength.hp, strength.mp, strength.att, strength.criPer, strength.avoid, strength.recHp}),
              (std::array{100, 50, 12, 7, 2, 4}));
    EXPECT_EQ(opponent->getHp(), 80) << "wounded already";
}

TEST_F(UnitRecordTest, NumbersFromOutsideStayWithinTheirPictures) {
    // 2000000000 still fits a 32-bit int, so the cell has to be turned down by a check of its
    // range. The size is limited to 9 instead of being refused.
    const Monster* unit = monster(R"({"m_no": 1, "m_size": 1000, "m_impactFrame": -4, "x": 2000000000, "y": -5})");
    EXPECT_EQ(unit->getSize(), 9);
    EXPECT_TRUE(unit->getCell().isNone());
}

}  // namespace
}  // namespace game
