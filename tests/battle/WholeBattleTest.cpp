/*
 * Plays whole battles frame by frame with the local server's numbers. The base fixture builds a
 * SoloBattle from the suite's SoloFight parameter, and each test runs frames until something has
 * happened or a limit of battle time is reached. The suites ask whether a new hero can win,
 * whether bosses hit with their skills, and whether shelters, grounds and a rune do what they
 * should. Some parameters are fixed, others are listed from the dungeon data.
 */
#include <algorithm>
#include <fstream>
#include <map>
#include <memory>
#include <ostream>
#include <set>
#include <sstream>

#include "model/GameData.h"
#include "model/SkillNumbers.h"
#include "model/TerrainNumbers.h"
#include "support/game/BossDiary.h"
#include "support/game/SoloPlayer.h"

namespace game {

// Stands outside the unnamed namespace, so that googletest can find it by argument-dependent
// lookup and name the fight in its messages.
void PrintTo(const SoloFight& fight, std::ostream* out) {
    *out << "job " << fight.job << " in dungeon " << fight.dungeon;
}

namespace {

// The battle as it is played, with the local server's numbers: both sides must understand each other.
class WholeBattleTest : public GameTest, public testing::WithParamInterface<SoloFight> {
protected:
    void SetUp() override {
        GameTest::SetUp();
        solo = std::make_unique<SoloBattle>(GetParam());
    }
    void TearDown() override {
        // Faults gathered during the battle become failures here, while solo still exists. The
        // battle is then destroyed before the base class tears down, and the manager's data goes
        // last.
        for (const std::string& fault : solo->faults) ADD_FAILURE() << fault;
        solo = nullptr;
        GameTest::TearDown();
        BattleManager::getInstance()->removeBattleData();
    }

    std::unique_ptr<SoloBattle> solo;
};

TEST_P(WholeBattleTest, ANewHeroWinsTheFirstDungeon) {
    SoloPlayer player(*solo);
    // The limit ends a battle that nobody wins. It lies above the 240 seconds allowed below, so a
    // slow victory is still told apart from none.
    while (!solo->isOver() && solo->time < 300) {
        player.play();
        solo->runFrame();
    }
    EXPECT_TRUE(solo->boss().isDead());
    EXPECT_GT(solo->time, 40) << "too easy";
    EXPECT_LT(solo->time, 240) << "too hard";
}

// A knight, a mage and a thief: near, far and quick.
INSTANTIATE_TEST_SUITE_P(Jobs, WholeBattleTest, testing::Values(SoloFight{1}, SoloFight{2}, SoloFight{6}));

// --- Bosses ---

// Each boss of the local server's data, met by a hero whom it can't hurt.
std::vector<SoloFight> listBosses(int distance) {
    // Runs while googletest registers the suites, before a fixture's SetUp, so it can't count on
    // loaded game data and reads the file itself.
    std::ifstream file(engine::getProjectPath("server/data/dungeons.json"));
    std::stringstream text;
    text << file.rdbuf();
    std::set<int> met;
    std::vector<SoloFight> fights;
    // Kept in a variable because the views in the loop refer to it.
    const JsonDocument dungeons = JsonDocument::parse(text.str());
    // insert() reports true only for a boss not met before, so each boss is fought in the first
    // enabled dungeon that has it. A disabled dungeon is skipped before its boss is noted.
    for (const JsonView dungeon : dungeons)
        if (dungeon["d_isEnable"].asInt() == 1 && met.insert(dungeon["d_boss"].asInt()).second)
            fights.push_back({.job = 1, .dungeon = dungeon["d_no"].asInt(), .level = 400, .distance = distance});
    return fights;
}

class BossTest : public WholeBattleTest {
protected:
    // Stays where the boss says it will strike.
    void seekDanger() const {
        Hero& me = solo->me();
        // A hero who is busy isn't sent anywhere, and one already on a marked cell stays to be
        // hit.
        if (me.getState() != UnitState::Wait || solo->isMarked(me.getCell())) return;
        const Cell goal = solo->findNearest([this](Cell cell) { return solo->isMarked(cell); });
        if (!goal.isNone()) solo->layer->getHeroActions().sendHero(goal, me.getSlotNo(), true);
    }
};

TEST_P(BossTest, UsesEachSkillAndHitsWithIt) {
    // Created before the first frame, so that no use of a skill is missed.
    const BossDiary diary(*solo);
    std::vector<int> skills;
    for (const auto& skill : gameData().getSkills())
        if (solo->boss().getSkill(skill->getNo())) skills.push_back(skill->getNo());
    const auto hasHit = [&](int skill) {
        const auto use = diary.getUses().find(skill);
        // Calling minions counts once it is used, since it needs no hit; the other skills must
        // have hit at least once.
        return use != diary.getUses().end() && (use->second.hits > 0 || skill == SKILL_CALL_MINIONS);
    };
    while (solo->time < 200 && !std::ranges::all_of(skills, hasHit)) {
        seekDanger();
        solo->runFrame();
    }
    // Without skills all_of() is true at once and the loop never runs, so an empty list has to
    // fail here.
    EXPECT_FALSE(skills.empty());
    for (const int skill : skills) EXPECT_TRUE(hasHit(skill)) << skill << " among " << diary.tell();
}

INSTANTIATE_TEST_SUITE_P(Dungeons, BossTest, testing::ValuesIn(listBosses(1)));

class FarBossTest : public WholeBattleTest {};

TEST_P(FarBossTest, HitsWhoeverKeepsAway) {
    const BossDiary diary(*solo);
    // The hero isn't moved in this test and stays as far off as the fight put him, so the boss has
    // to reach him. One hit by whichever skill is enough.
    const auto hasHit = [](const auto& use) { return use.second.hits > 0; };
    while (solo->time < 60 && std::ranges::none_of(diary.getUses(), hasHit)) solo->runFrame();
    EXPECT_TRUE(std::ranges::any_of(diary.getUses(), hasHit)) << diary.tell();
}

INSTANTIATE_TEST_SUITE_P(Dungeons, FarBossTest, testing::ValuesIn(listBosses(7)));

class ShelterTest : public WholeBattleTest {};

TEST_P(ShelterTest, ShinesInSightOfWhoeverStandsAtTheBoss) {
    // A reference, not a copy: the marks change as frames run, and isRaining() must see the
    // current ones.
    const auto& marks = solo->boss().getBlastBoard().getMarks();
    const auto isRaining = [&] {
        const Skill* skill = solo->boss().getSelectedSkill();
        return skill && skill->getNo() == SKILL_RAIN_OF_FIRE && !marks.empty();
    };
    while (solo->time < 60 && !isRaining()) solo->runFrame();
    ASSERT_TRUE(isRaining());
    // Lets 90 frames pass, so that a light which vanishes soon after appearing is caught.
    for (int frame = 0; frame < 90; ++frame) solo->runFrame();
    const Node* light = marks.back();
    EXPECT_GT(light->getHeight(), 100) << "it has a picture";
    EXPECT_TRUE(light->getParent()) << "which stays";
    const Rect screen{director()->getVisibleOrigin(), director()->getVisibleSize()};
    // Leaves out the last mark, checked above. A mark's position is relative to its parent, so the
    // parent has to convert it before it is compared with the screen.
    for (size_t i = 0; i + 1 < marks.size(); ++i)
        EXPECT_TRUE(screen.contains(marks[i]->getParent()->convertToStageSpace(marks[i]->getPosition()))) << i;
}

INSTANTIATE_TEST_SUITE_P(Dragon, ShelterTest, testing::Values(SoloFight{.dungeon = 12, .level = 400, .distance = 1}));

// --- What lies on the ground ---

class GroundTest : public WholeBattleTest {
protected:
    std::map<int, Cell> findGrounds() const {
        std::map<int, Cell> places;
        // emplace() keeps the first place found for each number; further tiles of the same kind
        // are passed over.
        for (const auto& tile : solo->battle->getTileObjects()) places.emplace(tile->no, tile->cells.front());
        return places;
    }

    // What becomes of a hero who stands there for some seconds.
    std::string standOn(Cell cell) {
        const Hero& me = solo->me();
        solo->put(cell);
        std::set<std::string> felt;
        // The handler writes to a local variable, so it must be taken off again before the
        // function returns.
        solo->onMessage = [&felt](const JsonDocument& message) {
            for (const JsonView item : message["mq"]) {
                const JsonView change = item["recUnitList"][0]["valueList"][0];
                // Only damage dealt by no unit counts, which keeps the boss's blows from passing
                // for the ground's.
                if (item["unitType"].asText() == "none" && change["valueType"].asText() == "normalDmg")
                    felt.insert("hurt");
            }
        };
        // Stops at the first thing felt, or after 8 seconds.
        for (const float end = solo->time + 8; solo->time < end && felt.empty();) {
            solo->runFrame();
            if (me.findBuff("moveSpdDown")) felt.insert("slower");
            if (me.findBuff("moveSpdUp")) felt.insert("faster");
            for (const auto& buff : me.getBuffList())
                if (buff->key == "TERRAIN6") felt.insert("in the fog");
            // The place is compared only after the first of the 8 seconds.
            if (solo->time > end - 7 && me.getCell() != cell) felt.insert("elsewhere");
        }
        solo->onMessage = {};
        // The set is sorted, so if two things are felt in the same frame the alphabetically first
        // is told: "elsewhere" before "hurt".
        return felt.empty() ? "as before" : *felt.begin();
    }
};

TEST_P(GroundTest, DoesWhatItLooksLike) {
    const std::map<int, std::string> FEELS{{1, "hurt"},    {2, "hurt"},       {3, "slower"},    {4, "slower"},
                                           {5, "hurt"},    {6, "in the fog"}, {7, "hurt"},      {8, "hurt"},
                                           {10, "faster"}, {9, "elsewhere"},  {22, "elsewhere"}};
    std::map<int, Cell> grounds = findGrounds();
    // Springs are taken out before the check for emptiness, so a dungeon with nothing else fails
    // it.
    for (const int spring : {TERRAIN_HEALING_SPRING, TERRAIN_MANA_SPRING}) grounds.erase(spring);
    EXPECT_FALSE(grounds.empty()) << "has none of its own";
    // at() throws for a number missing from FEELS, so a new kind of ground can't pass unnoticed.
    for (const auto& [no, cell] : grounds) EXPECT_EQ(standOn(cell), FEELS.at(no)) << no;
}

// All but the first dungeon have some.
std::vector<SoloFight> listGrounds() {
    // Relies on listBosses() keeping the order of the file, in which the first fight is the one
    // without grounds.
    std::vector<SoloFight> fights = listBosses(1);
    fights.erase(fights.begin());
    return fights;
}

INSTANTIATE_TEST_SUITE_P(Dungeons, GroundTest, testing::ValuesIn(listGrounds()));

class RuneTest : public GroundTest {};

TEST_P(RuneTest, HealsAndRests) {
    constexpr int THORNS = 1;
    constexpr int RUNE = -9;
    const Hero& me = solo->me();
    // The thorns wound the hero to three quarters of the maximum, so that there is something to
    // heal.
    solo->put(findGrounds().at(THORNS));
    while (me.getHp() > me.getMaxHp() * 3 / 4 && solo->time < 60) solo->runFrame();
    const int before = me.getHp();
    report::useQuickSlot(me.getId(), RUNE, 1);
    solo->runFrame();
    // A single frame must bring more than a twentieth of the maximum: over 10 points for a hero
    // with 200.
    EXPECT_GT(me.getHp(), before + me.getMaxHp() / 20);
    // Cool times are looked up by the number as text, here "-9". Half a second of tolerance covers
    // the frame that has already run.
    const CoolTime* rest = solo->battle->findCoolTime(std::to_string(RUNE));
    ASSERT_TRUE(rest);
    EXPECT_NEAR(rest->coolTime, 30, 0.5);
}

// With the plainest one.
INSTANTIATE_TEST_SUITE_P(Knight, RuneTest, testing::Values(SoloFight{.dungeon = 2, .level = 3, .distance = 1}));

}  // namespace
}  // namespace game
