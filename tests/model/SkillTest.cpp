/*
 * Checks how a Skill finds the data of its current level in the list it got as JSON text, and how
 * a clone can change its levels and costs without affecting the original. Level 0 means not
 * learned and has no data, so the getters return defaults until setLevel() chooses an entry.
 */
#include "model/Skill.h"

#include "support/game/RecordTest.h"

namespace game {
namespace {

class SkillTest : public RecordTest {
protected:
    // JSON within JSON, as the server sends it.
    static RefPtr<Skill> makeSkill(std::string levels) {
        // Puts a backslash before each quote. The quote moves to i + 1, so the search goes on at i
        // + 2; from i + 1 it would find the same quote forever.
        for (size_t i = levels.find('\''); i != std::string::npos; i = levels.find('\'', i + 2)) levels.insert(i, "\\");
        return make<Skill>("{'skill_no':69,'skill_descList':'" + levels + "'}");
    }
};

TEST_F(SkillTest, LooksUpItsLevel) {
    // Level 2 is listed twice and the first entry counts, so its mana is 5 and not 99. Values such
    // as blastRange may stand in any of the options, and the range 4.9 is cut to 4.
    const RefPtr<Skill> skill = makeSkill(
        "[{'lv':1,'needMana':25,'castTime':1.5,'range':4.9,'options':[{'key':'a'},{'blastRange':2,'repeatCnt':3}]},"
        "{'lv':2,'needMana':5,'options':[{'key':'pasDecMpCost','value':30}]},{'lv':2,'needMana':99}]");
    EXPECT_EQ(skill->getManaCost(), 0);  // not learned
    EXPECT_EQ(skill->getRepeatCount(), 1);
    EXPECT_FALSE(skill->getCurrentLevelData());

    skill->setLevel(1);
    EXPECT_EQ(skill->getManaCost(), 25);
    EXPECT_FLOAT_EQ(skill->getCastTime(), 1.5f);
    EXPECT_EQ(skill->getRange(), 4);
    EXPECT_EQ(skill->getBlastRange(), 2);
    EXPECT_EQ(skill->getRepeatCount(), 3);
    EXPECT_FALSE(skill->makesSkillsCheaper());

    skill->setLevel(2);
    EXPECT_EQ(skill->getManaCost(), 5);
    EXPECT_TRUE(skill->makesSkillsCheaper());
    EXPECT_EQ(skill->getValue(), 30);
    EXPECT_EQ(skill->getCurrentLevelData()["lv"].asInt(), 2);

    // Text that is not a list of objects costs no mana and must not fail.
    for (const char* broken : {"", "5", "{}", "[5,null]"}) EXPECT_EQ(makeSkill(broken)->getManaCost(), 0) << broken;
}

TEST_F(SkillTest, ChangesOnlyItsOwnLevels) {
    const RefPtr<Skill> known = makeSkill("[{'lv':1,'needMana':25},{'lv':2,'needMana':5}]");
    const RefPtr<Skill> own = Skill::clone(*known);
    own->setLevel(1);
    own->makeCheaper(30);
    // 30 % of 25 is 7.5, cut to 7, and 25 - 7 = 18.
    EXPECT_EQ(own->getManaCost(), 18);
    // The reduction also applies to new data: 30 % of 3 is cut to 0, so the cost is 3. Level 7 is
    // not in the list, and its data must not end up in another level.
    own->updateLevel(parse("{'lv':1,'needMana':3}"));
    own->updateLevel(parse("{'lv':7,'needMana':4}"));
    EXPECT_EQ(own->getManaCost(), 3);
    own->setLevel(2);
    EXPECT_EQ(own->getManaCost(), 4);  // 30 % of 5 is 1
    known->setLevel(1);
    EXPECT_EQ(known->getManaCost(), 25);
}

}  // namespace
}  // namespace game
