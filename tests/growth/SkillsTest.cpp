/*
 * Checks how skills and talents are put into words, and how points and diamonds are spent on them.
 * The first tests call describeLevel directly; the later ones open the skill or talent tab, press
 * buttons, confirm and hand in the answer. The character's levels, the badges counted by countNews
 * and the texts on screen must then agree. Several tests compare the size of `sent` before and
 * after, to show that a refused step stays on the device.
 */
#include "core/Texts.h"
#include "growth/GrowthTest.h"
#include "growth/InfoPopup.h"
#include "growth/SkillLines.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "model/Skill.h"
#include "model/Talent.h"
#include "network/CharacterInfoRequests.h"
#include "toolkit/RVKControlButton.h"
#include "village/MenuPages.h"

namespace game {
namespace {

// The positions of these tabs in the character's menu, also used as the second argument of
// countNews.
enum Tab { SKILLS = 2, TALENTS = 3 };

constexpr int SHIELD_BASH = 5;
constexpr int HEAVY_SHIELD = 1;

// What the option says on a skill of that number.
std::string describeOption(const std::string& option, int skillNo = 1) {
    // Wraps the option in a skill with one level. Unless exactly one line comes back the result is
    // "?", which matches no case and so makes the comparison fail.
    const RefPtr<Skill> skill = Skill::create();
    skill->setNo(skillNo);
    skill->setLevels(JsonDocument::parse(R"([{"lv": 1, "options": [)" + option + "]}]"));
    const std::vector<SkillLine> lines = describeLevel(*skill, 1);
    return lines.size() == 1 ? lines.front().value : "?";
}

class SkillsTest : public GrowthTest {
protected:
    // The row has to exist and hold a talent, as nothing is checked here.
    static int learnedTalent(size_t row) { return me()->getTalentList()[row]->getNo(); }
};

TEST_F(SkillsTest, WritesEachNumberWithItsUnit) {
    const std::string seconds = text("0421");
    const struct {
        const char* option;
        std::string words;
        // Matters for repeatDmgP: skill 37 gets "-" where skill 1 gets numbers, though the option
        // is the same.
        int skillNo = 1;
    } CASES[] = {
        {R"({"key": "dmgP", "value": 20, "factor": 150})", "20+150%"},
        {R"({"key": "dmgP", "value": 0, "factor": 150})", "150%"},
        {R"({"key": "dmgP", "value": 2.5, "factor": 150})", "2.5+150%"},
        {R"({"key": "stun", "time": 2.0, "value": 30, "blastRange": 2})",
         "2.0" + seconds + "/30" + formatText(text("0430"))},
        {R"({"key": "repeatDmgP", "repeatCnt": 3, "reduceValue": 10})",
         "10" + formatText(text("0425")) + "/3" + text("0424")},
        {R"({"key": "repeatDmgP", "repeatCnt": 3, "reduceValue": 10})", "-", 37},
        {R"({"key": "pasHp ", "value": 4})", "4%"},
        {R"({"key": "coolTime", "value": 2})", "2" + seconds},
        {R"({"key": "dotHeal", "a": "text", "time": 8, "value": 14})", "8" + seconds + "/14"},
        {R"({"key": "hpDown", "time": 8, "value": 14})", "8/14" + text("0431")},
        {R"({"key": "unheardOf", "time": 8, "value": 14})", "8/14"},
    };
    // The cases fix these rules: a value of 0 is dropped before a factor, 2.0 keeps its decimal
    // while 8 has none, and blastRange and members that are not numbers are left out. "pasHp " is
    // known despite its trailing space, and an unknown key still shows its numbers, without units.
    for (const auto& [option, words, skillNo] : CASES) EXPECT_EQ(describeOption(option, skillNo), words) << option;
}

// Nothing that a player is told about a skill may be empty, in any job.
TEST_F(SkillsTest, EverySkillOfTheGameCanBeRead) {
    for (const auto& skill : gameData().getSkills()) {
        const bool isActive = skill->getType() == "ACTIVE";
        for (int level = 1; level <= skill->getMaxLevel(); ++level) {
            const std::vector<SkillLine> lines = describeLevel(*skill, level);
            // An active skill needs at least four lines at each level, a passive one at least one.
            EXPECT_GT(lines.size(), isActive ? 3u : 0u) << skill->getName();
            for (const auto& [name, value] : lines)
                EXPECT_TRUE(!name.empty() && !value.empty() && value != "-") << name;
        }
        // One level past the highest has no description, and asking for it must give an empty list
        // instead of failing.
        EXPECT_TRUE(describeLevel(*skill, skill->getMaxLevel() + 1).empty());
    }
}

TEST_F(SkillsTest, SpendsAPointOnTheChosenSkill) {
    openTab(SKILLS);
    EXPECT_EQ(lastKey(), "getCharacterSkillInfo");
    answer("getCharacterSkillInfo");
    press(text("0034") + ":");
    confirm();
    // Nothing was selected before the press, so the page starts with the first active skill
    // chosen.
    EXPECT_EQ(lastRequest()["skillNo"].asInt(), SHIELD_BASH);
    answer("upgradeSkill", R"({"skillPoint": 0, "skillType": "ACTIVE", "newSkillList": "|2|5|0|0|"})");
    EXPECT_EQ(me()->getActiveSkillList().front()->getLevel(), 2);
    // Used points are the sum of the levels, 2 + 5 = 7.
    EXPECT_EQ(me()->getUsedSkillPoint(), 7);
    EXPECT_EQ(countNews(STRUCTURE_CHARACTER, SKILLS), 0);

    // From here on both buttons must answer on the device. The first is refused for want of
    // points; the second is pressed after choosing "5", the level at which the second skill
    // stands.
    const size_t before = sent.size();
    press(text("0440"));  // no points left
    EXPECT_TRUE(canRead(text("0443")));
    press("5");
    press(text("0417"));
    EXPECT_EQ(sent.size(), before);
}

TEST_F(SkillsTest, ResetsForMoreDiamondsThanItCosts) {
    // A reference, so the changes below reach the game data at once. Each round sets price and
    // purse before it opens the menu.
    auto& config = gameData().getGameConfig();
    config.resetSkillDiamonds = 301;
    const struct {
        int discount;
        int diamonds;
        // The player must own more than the price: 302 is enough for 301, but 301 is not. Half of
        // 301 is 150.5, cut to 150, so 151 is enough and 150 is not. A negative discount counts as
        // none, which leaves 301.
        int price;  // 0 when the player is told that they have too few
    } CASES[] = {{0, 302, 301}, {0, 301, 0}, {50, 151, 150}, {50, 150, 0}, {-5, 302, 301}};
    for (const auto& [discount, diamonds, price] : CASES) {
        SCOPED_TRACE(std::to_string(discount) + " " + std::to_string(diamonds));
        config.resetSkillDiscount = discount;
        player().setDiamond(diamonds);
        openTab(SKILLS);
        answer("getCharacterSkillInfo");
        press(text("0844"));
        if (price > 0) {
            confirm();
            EXPECT_EQ(lastRequest()["price"].asInt(), price);
            // Refusing keeps the skills as they were, so the next round starts from the same
            // character.
            refuse("resetSkill");
        } else {
            EXPECT_TRUE(canRead(text("0142")));
            // The request made on opening is still the last one, so no reset was sent.
            EXPECT_EQ(lastKey(), "getCharacterSkillInfo");
        }
        closeAlerts();
        menu->removeFromParent();
    }
}

TEST_F(SkillsTest, AsksForBillionsAndSendsThem) {
    // Above 2,147,483,647, the most a 32-bit int can hold, so price, purse, texts and request all
    // need 64 bits. The purse holds one more because the exact price is not enough for a reset.
    gameData().getGameConfig().resetSkillDiamonds = 3'000'000'000;
    player().setDiamond(3'000'000'001);
    openTab(SKILLS);
    answer("getCharacterSkillInfo");
    EXPECT_TRUE(canRead("3,000,000,000"));
    press(text("0844"));
    EXPECT_TRUE(canRead("3000000000"));
    confirm();
    EXPECT_EQ(lastRequest()["price"].asInt64(), 3'000'000'000);
}

TEST_F(SkillsTest, AResetShowsTheCharacterAnew) {
    openTab(SKILLS);
    answer("getCharacterSkillInfo");
    // Sent directly and not by the button, so the page has to react to the answer alone.
    request::resetSkill(1);
    answer("resetSkill", R"({"skillInit": 1, "diamond": 7})");
    EXPECT_EQ(player().getDiamond(), 7);
    // The 6 points spent and the 2 left make 8 as soon as the reset is answered, before the new
    // sheet arrives. That sheet says 8 as well, and the count must not add the two together.
    EXPECT_EQ(countNews(STRUCTURE_CHARACTER, SKILLS), 8);
    EXPECT_EQ(lastKey(), "getCharacterSkillInfo");
    answer("getCharacterSkillInfo", R"({"c_actSkill": "|0|0|0|0|", "c_skillPoint": 8})");
    EXPECT_EQ(countNews(STRUCTURE_CHARACTER, SKILLS), 8);
    // With all active skills at level 0, none can take a talent, so that tab has no news.
    EXPECT_EQ(countNews(STRUCTURE_CHARACTER, TALENTS), 0);
}

TEST_F(SkillsTest, ASkillTakesOneTalentAndKeepsIt) {
    openTab(TALENTS);
    answer("getCharacterSkillInfo");
    // Two active skills have been learned and neither has a talent. Each one filled takes one off
    // the count.
    EXPECT_EQ(countNews(STRUCTURE_CHARACTER, TALENTS), 2);
    press(text("0049"));
    confirm();
    EXPECT_EQ(lastRequest()["attNo"].asInt(), HEAVY_SHIELD);
    answer("upgradeAttribute", R"({"newAttributList": "|1|-1|-1|-1|"})");
    EXPECT_EQ(learnedTalent(0), HEAVY_SHIELD);
    EXPECT_EQ(countNews(STRUCTURE_CHARACTER, TALENTS), 1);

    const size_t before = sent.size();
    press(text("0581"));
    EXPECT_TRUE(canRead(text("0583"))) << "already learned";
    press("B");  // the other one of the same skill
    press(text("0581"));
    EXPECT_TRUE(canRead(text("0584", "무거운 방패")));
    EXPECT_EQ(sent.size(), before);

    // Skills at level 0 lose their talents. Pressing the button again now names the skill that has
    // to be learned first, without sending a request.
    answer("getCharacterSkillInfo", R"({"c_actSkill": "|0|0|0|0|", "c_attribute": "|-1|-1|-1|-1|"})");
    EXPECT_FALSE(canRead(text("0050"))) << "forgotten with the reset";
    press(text("0049"));
    EXPECT_TRUE(canRead(text("0586", "방패 강타")));
    EXPECT_EQ(sent.size(), before);
}

TEST_F(SkillsTest, ATapClosesWhatIsReadOfASkillAndScrollingDoesNot) {
    openTab(TALENTS);
    answer("getCharacterSkillInfo");
    const auto* picture = findText(menu, "방패 강타")->getParent()->findChild<RVKControlButton>();
    ASSERT_TRUE(picture);
    tap(picture);
    run(0.6f);
    auto* popup = root->findChild<InfoPopup>();
    ASSERT_TRUE(popup);
    const Node* mana = findText(popup, text("0419"));
    ASSERT_TRUE(mana) << "what it costs at its level";
    // Taken before the drag, as scrolling moves the label. The tap afterwards goes to the same
    // point of the screen, inside the popup.
    const Vec2 place = centreOf(mana);
    drag(place, place + Vec2{0, 60});
    run(1);
    EXPECT_TRUE(root->findChild<InfoPopup>());
    tap(place);
    EXPECT_FALSE(root->findChild<InfoPopup>());
}

TEST_F(SkillsTest, TellsOfATalentWhetherItIsLearned) {
    const RefPtr<Talent> talent = gameData().getTalents().front();
    // chosenNo alone decides the wording: an empty slot gives text 0580, the talent's own number
    // gives 0050.
    for (const int chosenNo : {Talent::EMPTY_SLOT, talent->getNo()}) {
        InfoPopup* popup = showTalent(*talent, *me()->getActiveSkillList().front(), chosenNo);
        run(0.1f);
        EXPECT_TRUE(findText(popup, "[방패 강타] 무거운 방패"));
        EXPECT_TRUE(findText(popup, text(chosenNo == Talent::EMPTY_SLOT ? "0580" : "0050")));
        tap(Vec2{5, 5});
        EXPECT_FALSE(root->findChild<InfoPopup>());
    }
}

TEST_F(SkillsTest, ATalentCanBeLearnedWhereItIsShown) {
    const RefPtr<Talent> talent = gameData().getTalents().front();
    // A copy, because the loop changes the level and the character's own skill must stay as it is.
    const RefPtr<Skill> skill = Skill::clone(*me()->getActiveSkillList().front());
    // Level 0 comes first and must bring no question. Level 1 comes last because its question has
    // to be still open for the confirm() after the loop.
    for (const int level : {0, 1}) {
        skill->setLevel(level);
        sent.clear();
        InfoPopup* popup = showTalent(*talent, *skill, Talent::EMPTY_SLOT);
        run(1);
        tap(findText(popup, text("0049")));
        run(1);
        EXPECT_FALSE(root->findChild<InfoPopup>());
        Node* question = findText(root, text("0585", talent->getName()));
        ASSERT_EQ(question != nullptr, level > 0);
    }
    confirm();
    EXPECT_EQ(lastKey(), "upgradeAttribute");
    EXPECT_EQ(lastRequest()["attNo"].asInt(), talent->getNo());
}

}  // namespace
}  // namespace game
