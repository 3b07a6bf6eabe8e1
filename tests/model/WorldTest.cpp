/*
 * Checks the records that make up the game world: jobs and skins, dungeons, monsters, effects,
 * terrains and buildings, and the Shake action. Most tests make a record from JSON, often add a
 * second partial object, and read back derived values such as file names, grid sizes and
 * positions. Several also clone a record to show which fields the copy shares, takes over or
 * loses.
 */
#include "engine/render/Sprite.h"
#include "lib/Shake.h"
#include "model/Dungeon.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/Item.h"
#include "model/Job.h"
#include "model/MonsterKind.h"
#include "model/Structure.h"
#include "model/Terrain.h"
#include "support/game/RecordTest.h"

namespace game {
namespace {

using WorldTest = RecordTest;

TEST_F(WorldTest, JobsShareTheirSkinUntilTheyChangeIt) {
    // Visibility 2 does not count as visible.
    gameData().setJobSkins({make<JobSkin>("{'js_no':3,'js_visible':2,'js_isNew':1,'bonusItemInfo':{'i_no':8}}")});
    const JobSkin* known = gameData().findJobSkin(3);
    EXPECT_FALSE(known->isVisible());
    EXPECT_TRUE(known->isNew());
    EXPECT_EQ(known->getBonusItem()->getNo(), 8);

    const RefPtr<Job> job = make<Job>("{'j_no':9}");
    EXPECT_EQ(job->getSoundPrefix(), "");
    // The skin is looked up by number in the game data, but the job gets a copy without the bonus
    // item and the mark for new skins.
    job->setJobSkin(3);
    EXPECT_EQ(job->getJobSkin()->getBonusItem(), nullptr);
    EXPECT_FALSE(job->getJobSkin()->isNew());
    const RefPtr<Job> copy = Job::clone(job);
    EXPECT_EQ(copy->getJobSkin(), job->getJobSkin());
    // Until here both jobs point to the same skin. An unknown number clears it for the copy alone,
    // so a change must replace the pointer and not edit the shared skin.
    copy->setJobSkin(77);
    EXPECT_EQ(copy->getJobSkin(), nullptr);
    EXPECT_NE(job->getJobSkin(), nullptr);
    EXPECT_EQ(Job::clone(nullptr), nullptr);
}

TEST_F(WorldTest, DungeonsAreMarkedByDifficulty) {
    auto dungeon = make<Dungeon>(
        "{'d_name':'Cave','d_difficulty':'HERO','d_imgNo':14,'d_monsters':'|3|7|','d_isEnable':1,"
        "'d_reward':{'gold':42},'d_challengeReward':{'gold':50}}");
    // The name shown is longer than the one sent, because something is added to it.
    EXPECT_GT(dungeon->getName().size(), std::string("Cave").size());
    EXPECT_EQ(dungeon->getIconFileName(0), "skull2.png");
    dungeon->setChallenge(true);
    EXPECT_EQ(dungeon->getIconFileName(0), "skull3.png");
    EXPECT_EQ(dungeon->getMonsters(), (std::vector{3, 7}));
    EXPECT_EQ(dungeon->getReward()["gold"].asInt(), 42);
    EXPECT_EQ(dungeon->getChallengeReward()["gold"].asInt(), 50);
    // The copy loses the enabled state and both rewards.
    const RefPtr<Dungeon> copy = Dungeon::clone(*dungeon);
    EXPECT_FALSE(copy->isEnabled());
    EXPECT_FALSE(copy->getReward() || copy->getChallengeReward());
    // An empty text clears the monsters, whereas an absent key would leave them.
    dungeon->setJsonData(parse("{'d_monsters':''}"));
    EXPECT_TRUE(dungeon->getMonsters().empty());

    // Pictures 14 and 6 share a place on the map, and numbers outside the known range give the
    // origin.
    EXPECT_EQ(dungeon->getPosition(), make<Dungeon>("{'d_imgNo':6}")->getPosition());
    for (const char* unknown : {"{'d_imgNo':0}", "{'d_imgNo':29}", "{'d_imgNo':-1}"})
        EXPECT_EQ(make<Dungeon>(unknown)->getPosition(), Vec2()) << unknown;
}

TEST_F(WorldTest, MonstersAreKnownByFaceVoiceAndLevel) {
    const RefPtr<MonsterKind> boar = make<MonsterKind>("{'m_no':7,'m_type':'BOAR','m_level':10}");
    EXPECT_EQ(boar->getImageFileName(), "monster/7/monster_7_thumb.png");
    EXPECT_EQ(boar->getDeathSound(), "fx_pig_die.mp3");
    EXPECT_EQ(boar->getHeroicLevel(*make<Dungeon>("{'d_orgLv':20}")), 26);
    // Until m_imgNo arrives, the monster's own number chooses the picture. GHOST has no death
    // sound, so the name is empty and not the one from before.
    boar->setJsonData(parse("{'m_imgNo':3,'m_type':'GHOST'}"));
    EXPECT_EQ(boar->getImageFileName(), "monster/3/monster_3_thumb.png");
    EXPECT_EQ(boar->getDeathSound(), "");
}

TEST_F(WorldTest, EffectSheetsAreCutByTheirFrames) {
    // The rows are the frames divided by the columns, rounded up: 17 frames in 5 columns need 4
    // rows. Effects 150 and 102 are cut into 3 columns, so there 17 frames need 6 rows. Four
    // frames make 3 by 2, although 2 by 2 would hold them. Without frames, or with a negative
    // number, there are 0 columns and 1 row, so the column count is no safe divisor.
    struct Case {
        int no, frames, columns, rows;
    } cases[] = {{1, 0, 0, 1},  {1, 1, 1, 1},  {1, 2, 2, 1},    {1, 4, 3, 2},    {1, 5, 3, 2},  {1, 9, 3, 3},
                 {1, 10, 4, 3}, {1, 17, 5, 4}, {150, 12, 3, 4}, {102, 17, 3, 6}, {27, 2, 2, 1}, {1, -5, 0, 1}};
    for (const Case& c : cases) {
        auto effect =
            make<Effect>("{'effect_no':" + std::to_string(c.no) + ",'frame_cnt':" + std::to_string(c.frames) + "}");
        EXPECT_EQ(effect->getColumnCount(), c.columns) << c.no << " " << c.frames;
        EXPECT_EQ(effect->getRowCount(), c.rows) << c.no << " " << c.frames;
    }
}

TEST_F(WorldTest, TerrainsReadWhatTheyDo) {
    auto terrain = make<Terrain>("{'t_no':8,'t_interval':2,'t_isConsume':1,'t_effectData':'{\\'tile\\':30}'}");
    // The second object carries the range alone; the interval and the effect data must stay and
    // reach the copy.
    terrain->setJsonData(parse("{'t_range':3}"));
    const RefPtr<Terrain> copy = Terrain::clone(*terrain);
    EXPECT_EQ(copy->getBuffFileName(), "buff_terrain_8.png");
    EXPECT_EQ(copy->getInterval(), 2);
    EXPECT_EQ(copy->getRange(), 3);
    EXPECT_TRUE(copy->isConsumed());
    EXPECT_EQ(copy->getEffectData()["tile"].asInt(), 30);
}

TEST_F(WorldTest, EffectsFollowTheUnitsSize) {
    auto effect = make<Effect>("{'type':'HIT','scale_factor':0.2,'pos_value':1,'pos_y':10}");
    // The scale is 1 at size 3. Size 4 adds the factor 0.2 once and size 1 takes it off once,
    // though it is two sizes smaller.
    EXPECT_FLOAT_EQ(effect->getScaleFor(4), 1.2f);
    EXPECT_FLOAT_EQ(effect->getScaleFor(3), 1);
    EXPECT_FLOAT_EQ(effect->getScaleFor(1), 0.8f);
    EXPECT_EQ(effect->getPositionFor(4, {40, 60}), (Vec2{20, 68}));
    effect->setType("TILE");
    // As a tile the effect sits at half the unit's width and height, 20 and 30. Without placing by
    // size, pos_y adds its 10 and gives 40.
    EXPECT_EQ(effect->getPositionFor(4, {40, 60}), (Vec2{20, 30}));
    effect->setPlacedBySize(false);
    EXPECT_EQ(effect->getPositionFor(4, {40, 60}), (Vec2{20, 40}));
}

TEST_F(WorldTest, BuildingsReadTheirListsAndWork) {
    // Costs are pairs of gold and diamonds, and the second amount needs more than 32 bits. The tab
    // 'a|b' contains a bar but must stay one entry.
    auto building = make<Structure>(
        "{'s_no':10,'s_grade':7,'s_costList':'[[100,0],[0,5000000000]]','s_subTabList':'[\\'a|b\\',\\'c\\']'}");
    // Grade 7 shows picture 5, while the next picture at grade 3 is number 4.
    EXPECT_EQ(building->getImageFileName(), "structure_1_5.png");
    ASSERT_EQ(building->getCostList().size(), 2u);
    EXPECT_EQ(building->getCostList()[0].gold, 100);
    EXPECT_EQ(building->getCostList()[1].diamond, 5'000'000'000);
    EXPECT_EQ(building->getSubTabList(), (std::vector<std::string>{"a|b", "c"}));
    building->setGrade(3);
    EXPECT_EQ(building->getNextImageFileName(), "structure_1_4.png");
}

TEST_F(WorldTest, ShakingEndsWhereItBegan) {
    auto* node = Node::create();
    node->setPosition(100, 50);
    scene()->addChild(node);
    // Lasts one second with strength 10 across and 0 upwards, so the node strays at most 5
    // sideways and keeps its height.
    node->runAction(Shake::createWithStrength(1, 10, 0));
    run(0.5f);
    EXPECT_NE(node->getPositionX(), 100);
    EXPECT_NEAR(node->getPositionX(), 100, 5.1);
    EXPECT_EQ(node->getPositionY(), 50);
    // Together 1.1 seconds have passed, so the action is over and must have put the node back
    // exactly.
    run(0.6f);
    EXPECT_EQ(node->getPosition(), (Vec2{100, 50}));
}

}  // namespace
}  // namespace game
