/*
 * Checks how a Character is built from server JSON and resolved against the lists in gameData().
 * Numbers in the JSON become jobs, skins, skills and talents looked up there, so SetUp() has to
 * fill the lists before a test makes a character. Later JSON objects change the fields they carry
 * and leave the rest, and the character works on its own copies, so the shared lists keep their
 * values.
 */
#include "model/Character.h"
#include "model/GameData.h"

#include "model/Dungeon.h"
#include "model/Guild.h"
#include "model/Item.h"
#include "model/Job.h"
#include "model/Skill.h"
#include "model/Talent.h"
#include "support/game/RecordTest.h"

namespace game {
namespace {

class CharacterTest : public RecordTest {
protected:
    void SetUp() override {
        RecordTest::SetUp();
        gameData().setJobSkins({make<JobSkin>("{'js_no':3,'js_job':1}")});
        gameData().setJobs({make<Job>("{'j_no':1,'j_name':'knight'}"), make<Job>("{'j_no':2}")});
        // Skills of two jobs are mixed: for job 1 the active ones are 10 and 11, in that order,
        // and the passive ones are 1, which has job 0, and 12.
        gameData().setSkills({make<Skill>("{'skill_no':10,'skill_type':'ACTIVE','skill_useJob':1}"),
                              make<Skill>("{'skill_no':20,'skill_type':'ACTIVE','skill_useJob':2}"),
                              make<Skill>("{'skill_no':11,'skill_type':'ACTIVE','skill_useJob':1}"),
                              make<Skill>("{'skill_no':1,'skill_type':'PASSIVE','skill_useJob':0}"),
                              make<Skill>("{'skill_no':12,'skill_type':'PASSIVE','skill_useJob':1}")});
        // Both talents have number 7, so the job has to decide between them; the one for job 2
        // comes first to catch a search by number alone.
        gameData().setTalents({make<Talent>("{'att_no':7,'att_useJob':2}"),
                               make<Talent>("{'att_no':7,'att_useJob':1,'att_skillNo':11,'att_name':'own'}")});
        gameData().setDungeons({make<Dungeon>("{'d_no':1,'d_difficulty':'NORMAL','d_chapter':1}"),
                                make<Dungeon>("{'d_no':2,'d_difficulty':'NORMAL','d_chapter':1}"),
                                make<Dungeon>("{'d_no':3,'d_difficulty':'HERO','d_chapter':1,'d_isEnable':1}"),
                                make<Dungeon>("{'d_no':4,'d_difficulty':'HERO','d_chapter':2}")});
    }
};

TEST_F(CharacterTest, IsRefreshedByPartialObjects) {
    // When both spellings of the user number are present, user_no wins. The experience is larger
    // than 32 bits can hold.
    auto character = make<Character>(
        "{'c_no':5,'userNo':1,'user_no':2,'j_no':1,'c_jobSkin':3,'c_name':'Ann','c_level':12,'c_exp':5000000000,"
        "'c_criPer':1.5,'g_no':9,'g_name':'Owls','itemList':[{'i_no':1},{'i_no':2}],'c_badge':4,'login_date':'2020-02-"
        "01'}");
    EXPECT_EQ(character->getLoginDate(), "2020-02-01");
    EXPECT_EQ(character->getUserNo(), 2);
    EXPECT_EQ(character->getExp(), 5'000'000'000);
    EXPECT_EQ(character->getJob()->getName(), "knight");
    EXPECT_EQ(character->getJobSkin()->getNo(), 3);
    EXPECT_EQ(character->getGuild()->getName(), "Owls");
    ASSERT_EQ(character->getItemList().size(), 2u);

    // A null leaves the old name, and the absent itemList leaves the two items, but guild number 0
    // does replace the guild.
    character->setJsonData(parse("{'c_level':13,'c_name':null,'g_no':0}"));
    EXPECT_EQ(character->getName(), "Ann");
    EXPECT_EQ(character->getLevel(), 13);
    EXPECT_EQ(character->getGuild()->getNo(), 0);
    EXPECT_EQ(character->getItemList().size(), 2u);
    // Unlike an absent list, an empty one clears the items. Job 99 is not in the game data, so the
    // job becomes null and the picture name has to cope with that.
    character->setJsonData(parse("{'itemList':[],'j_no':99}"));
    EXPECT_TRUE(character->getItemList().empty());
    EXPECT_EQ(character->getJob(), nullptr);
    EXPECT_EQ(character->getImageFileName(), "");
}

TEST_F(CharacterTest, KeepsWhatItIsGivenBack) {
    auto character = make<Character>("{'j_no':1,'c_jobSkin':3,'g_no':9}");
    // Each setter receives the object the character already holds. One that let go of the old
    // value before taking the new one would be left with a destroyed object.
    character->setJob(character->getJob());
    character->getJob()->wearJobSkin(character->getJobSkin());
    character->setGuild(character->getGuild());
    character->setItemList(character->getItemList());
    EXPECT_EQ(character->getJob()->getNo(), 1);
    EXPECT_EQ(character->getJobSkin()->getNo(), 3);
    EXPECT_EQ(character->getGuild()->getNo(), 9);
    // The job is a copy, so changing its skin does not touch the job in the game data.
    EXPECT_NE(character->getJob(), gameData().findJob(1));
    // A null guild is replaced by a guild numbered 0, so callers can still read
    // getGuild()->getNo().
    character->setGuild(nullptr);
    EXPECT_EQ(character->getGuild()->getNo(), 0);
}

TEST_F(CharacterTest, ReadsSkillLevelsInTheOrderOfTheGameData) {
    // A level counts when a bar stands on both sides of it. "2|3|" has no opening bar, so skill 10
    // gets 0 and skill 11 gets 3; "|4|5" does not close the 5, so one skill is listed. Levels
    // beyond the job's two active skills are dropped.
    struct Case {
        const char* levels;
        std::vector<int> active;
    } cases[] = {
        {"|2|0|", {2, 0}}, {"|1|1|1|1|", {1, 1}}, {"2|3|", {0, 3}}, {"|4|5", {4}}, {"", {}},
    };
    auto character = make<Character>("{'j_no':1,'c_pasSkill':'|5|6|7|'}");
    ASSERT_EQ(character->getPassiveSkillList().size(), 2u);
    // Two passive skills fit job 1, so 5 + 6 = 11 points are used and the third level, 7, counts
    // for nothing.
    EXPECT_EQ(character->getUsedSkillPoint(), 11);
    for (const Case& c : cases) {
        character->setActiveSkillList(c.levels);
        std::vector<int> levels;
        for (const auto& skill : character->getActiveSkillList()) levels.push_back(skill->getLevel());
        EXPECT_EQ(levels, c.active) << c.levels;
    }
    // The levels were set on the character's copies; the shared skill stays unlearned.
    EXPECT_EQ(gameData().findSkill(10)->getLevel(), 0);
}

TEST_F(CharacterTest, ReadsTalentSlots) {
    // Each -1 stays as an empty slot, 7 finds the talent of job 1, and the unknown 99 is left out,
    // which makes three entries from four numbers.
    auto character = make<Character>("{'j_no':1,'c_attribute':'|-1|7|99|-1|'}");
    const auto& talents = character->getTalentList();
    ASSERT_EQ(talents.size(), 3u);
    EXPECT_EQ(talents[0]->getNo(), Talent::EMPTY_SLOT);
    EXPECT_EQ(talents[1]->getName(), "own");
    EXPECT_EQ(talents[1]->getSkillNo(), 11);
    EXPECT_EQ(talents[2]->getNo(), Talent::EMPTY_SLOT);
}

TEST_F(CharacterTest, OpensChaptersByClearedDungeons) {
    auto character = make<Character>("{'d_1':1,'d_2':0}");
    character->setClearedDungeons(parse("{'d_2':1}"));  // ignored: "d_1" is missing
    EXPECT_FALSE(character->isChapterOpen("NORMAL", 2));
    EXPECT_FALSE(character->hasClearedAll());
    character->setClearedDungeons(parse("{'d_1':1,'d_2':1}"));
    EXPECT_TRUE(character->isChapterOpen("NORMAL", 2));
    EXPECT_TRUE(character->hasClearedAll());

    // A chapter is closed while the chapter before it, in the same difficulty, has an uncleared
    // dungeon. HERO 2 waits for dungeon 3 and HERO 3 for dungeon 4, whether or not d_isEnable is
    // set. NORMAL 3 is open because NORMAL chapter 2 has no dungeons here.
    struct Case {
        const char* difficulty;
        int chapter;
        bool open;
    } cases[] = {{"NORMAL", 1, true}, {"NORMAL", 3, true}, {"HERO", 0, true}, {"HERO", 1, true},
                 {"HERO", 2, false},  {"HERO", 3, false},  {"OTHER", 9, true}};
    for (const Case& c : cases)
        EXPECT_EQ(Character::create()->isChapterOpen(c.difficulty, c.chapter), c.open) << c.difficulty << c.chapter;
}

}  // namespace
}  // namespace game
