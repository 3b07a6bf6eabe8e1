#include <algorithm>
#include <limits>
#include <map>
#include <ostream>
#include <set>
#include <vector>

#include "battle/scene/BattleEnd.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/BattleReports.h"
#include "model/Item.h"
#include "model/Player.h"
#include "model/TerrainNumbers.h"
#include "support/ChildProcess.h"
#include "support/game/BattleTest.h"
#include "title/GameDocument.h"

namespace game {
namespace {

constexpr int USER_NO = 7;
constexpr int CHARACTER_NO = 1;
constexpr int HEALTH_POTION = -100;
constexpr int LONGEST_WAY = 14;  // in cells
constexpr float FRAME_TIME = 1 / 30.f;

struct Fight {
    int job;
    int dungeon = 1;
    int level = 1;
    std::vector<int> bossSkills = {};
};

void PrintTo(const Fight& fight, std::ostream* out) {
    *out << "job " << fight.job << " in dungeon " << fight.dungeon;
}

// The battle as it is played, with the local server's numbers: both sides must understand each other.
class WholeBattleTest : public GameTest, public testing::WithParamInterface<Fight> {
protected:
    void SetUp() override {
        GameTest::SetUp();
        Files::getInstance()->setWritablePath(engine::getProjectPath("build/download/"));
        Settings::getInstance()->setInt("userNo", USER_NO);
        Character* character = Character::create();
        character->setNo(CHARACTER_NO);
        player().setCharacter(character);

        GameDocument::apply(JsonDocument::parse(server.readLine()));
        battle = BattleManager::getInstance()->createBattleData();
        listen([this](const std::string& part) { battle->setBattleData(JsonDocument::parse(part)); });
        show(EmptyScreen::create(ScreenRole::BattleScene));
        layer = show(BattleLayer::create());
        me = battle->getMyHero();
    }
    void TearDown() override {
        GameTest::TearDown();
        BattleManager::getInstance()->removeBattleData();
    }

    template <class F>
    void listen(F hear) {
        for (std::string line = server.readLine(); !line.empty(); line = server.readLine()) {
            if (line.find(R"("sKey":"fault")") != std::string::npos) ADD_FAILURE() << line;
            hear(line);
        }
    }

    // A frame on both sides.
    void fight() {
        if (!me->isDead()) {
            chooseTarget();
            drink();
        }
        runFrame();
    }

    void runFrame() {
        step(FRAME_TIME);
        for (std::string& request : sent) {
            std::replace(request.begin(), request.end(), '\n', ' ');
            server.writeLine(request);
        }
        sent.clear();
        server.writeLine("TICK " + std::to_string(FRAME_TIME * 1000));
        listen([this](const std::string& message) {
            note(message);
            receive(message);
        });
        time += FRAME_TIME;
    }

    void note(const std::string& message) {
        const JsonDocument document = JsonDocument::parse(message);
        for (const JsonView item : document["mq"]) {
            if (item["skillType"].asText() == "startSkill") skills.insert(item["skillNo"].asInt());
            const JsonView change = item["recUnitList"][0]["valueList"][0];
            if (item["unitType"].asText() == "none" && change["valueType"].asText() == "normalDmg")
                isHurtByNobody = true;
        }
    }

    void chooseTarget() {
        if (me->getTarget() && !me->getTarget()->isDead() && me->getState() != UnitState::Wait) return;
        Monster* nearest = nullptr;
        int shortest = std::numeric_limits<int>::max();
        for (const auto& [no, monster] : battle->getAllMonsters()) {
            const int x = monster->getCell().x - me->getCell().x;
            const int y = monster->getCell().y - me->getCell().y;
            if (monster->isDead() || x * x + y * y >= shortest) continue;
            shortest = x * x + y * y;
            nearest = monster;
        }
        if (nearest && shortest > LONGEST_WAY * LONGEST_WAY) {
            walkTowards(nearest->getCell());
        } else {
            me->setTarget(nearest);
            me->startAi();
        }
    }

    // Nobody finds a way to what lies beyond the screen; a player walks there in stages.
    void walkTowards(Cell cell) {
        if (me->getState() != UnitState::Wait) return;
        const auto near = [](int from, int to) {
            return from + std::clamp(to - from, -LONGEST_WAY / 2, LONGEST_WAY / 2);
        };
        Cell stage{near(me->getCell().x, cell.x), near(me->getCell().y, cell.y)};
        while (!battle->getGrid().isFree(stage) && stage.x < cell.x) ++stage.x;
        layer->getHeroActions().sendHero(stage, me->getSlotNo(), true);
    }

    void drink() {
        if (me->getHp() > me->getMaxHp() / 2 || time < thirstyAt) return;
        thirstyAt = time + 10;
        for (const auto& item : me->getCharacter()->getItemList())
            if (item->getSlotNo() == HEALTH_POTION && item->getCount() > 0)
                report::useQuickSlot(me->getId(), HEALTH_POTION, item->getCount());
    }

    engine::ChildProcess server{{"node", engine::getProjectPath("server/support/soloBattle.js"),
                                 std::to_string(GetParam().job), std::to_string(GetParam().dungeon),
                                 std::to_string(GetParam().level)}};
    RefPtr<BattleData> battle;
    BattleLayer* layer = nullptr;
    Hero* me = nullptr;
    std::set<int> skills;  // that were cast to the end
    bool isHurtByNobody = false;
    float time = 0;
    float thirstyAt = 0;
};

TEST_P(WholeBattleTest, ANewHeroWinsTheFirstDungeon) {
    while (!layer->getEnd().isOver() && time < 300) fight();
    EXPECT_TRUE(battle->getMonster(battle->getBossNo())->isDead());
    EXPECT_GT(time, 45) << "too easy";
    EXPECT_LT(time, 240) << "too hard";
}

// A knight, a mage and a thief: near, far and quick.
INSTANTIATE_TEST_SUITE_P(Jobs, WholeBattleTest, testing::Values(Fight{1}, Fight{2}, Fight{6}));

class LastBossTest : public WholeBattleTest {};

// Against a hero who only stands there.
TEST_P(LastBossTest, UsesItsSkills) {
    const std::vector<int>& expected = GetParam().bossSkills;
    const auto isCast = [this](int skill) { return skills.contains(skill); };
    while (time < 300 && !std::ranges::all_of(expected, isCast)) runFrame();
    for (const int skill : expected) EXPECT_TRUE(isCast(skill)) << skill;
}

// At the end of each chapter.
INSTANTIATE_TEST_SUITE_P(Chapters, LastBossTest,
                         testing::Values(Fight{1, 3, 400, {159}}, Fight{1, 6, 400, {124}}, Fight{1, 9, 400, {155, 159}},
                                         Fight{1, 12, 400, {147, 155}}));

class GroundTest : public WholeBattleTest {
protected:
    void put(Cell cell) { server.writeLine("PUT " + std::to_string(cell.x) + " " + std::to_string(cell.y)); }

    std::map<int, Cell> findGrounds() const {
        std::map<int, Cell> places;
        for (const auto& tile : battle->getTileObjects()) places.emplace(tile->no, tile->cells.front());
        return places;
    }

    // What becomes of a hero who stands there for some seconds.
    std::string standOn(Cell cell) {
        put(cell);
        isHurtByNobody = false;
        std::set<std::string> felt;
        for (const float end = time + 8; time < end && felt.empty();) {
            runFrame();
            if (isHurtByNobody) felt.insert("hurt");
            if (me->findBuff("moveSpdDown")) felt.insert("slower");
            if (me->findBuff("moveSpdUp")) felt.insert("faster");
            for (const auto& buff : me->getBuffList())
                if (buff->key == "TERRAIN6") felt.insert("in the fog");
            if (time > end - 7 && me->getCell() != cell) felt.insert("elsewhere");
        }
        return felt.empty() ? "as before" : *felt.begin();
    }
};

TEST_P(GroundTest, DoesWhatItLooksLike) {
    const std::map<int, std::string> FEELS{{1, "hurt"},    {2, "hurt"},       {3, "slower"},    {4, "slower"},
                                           {5, "hurt"},    {6, "in the fog"}, {7, "hurt"},      {8, "hurt"},
                                           {10, "faster"}, {9, "elsewhere"},  {22, "elsewhere"}};
    std::map<int, Cell> grounds = findGrounds();
    for (const int spring : {TERRAIN_HEALING_SPRING, TERRAIN_MANA_SPRING}) grounds.erase(spring);
    EXPECT_FALSE(grounds.empty()) << "has none of its own";
    for (const auto& [no, cell] : grounds) EXPECT_EQ(standOn(cell), FEELS.at(no)) << no;
}

INSTANTIATE_TEST_SUITE_P(Dungeons, GroundTest,
                         testing::Values(Fight{1, 2, 60}, Fight{1, 3, 60}, Fight{1, 4, 60}, Fight{1, 5, 60},
                                         Fight{1, 6, 60}, Fight{1, 7, 60}, Fight{1, 8, 60}, Fight{1, 9, 60},
                                         Fight{1, 10, 60}, Fight{1, 11, 60}, Fight{1, 12, 60}));

class RuneTest : public GroundTest {};

TEST_P(RuneTest, HealsAndRests) {
    constexpr int THORNS = 1;
    constexpr int RUNE = -9;
    put(findGrounds().at(THORNS));
    while (me->getHp() > me->getMaxHp() * 3 / 4 && time < 60) runFrame();
    const int before = me->getHp();
    report::useQuickSlot(me->getId(), RUNE, 1);
    runFrame();
    EXPECT_GT(me->getHp(), before + me->getMaxHp() / 20);
    const CoolTime* rest = battle->findCoolTime(std::to_string(RUNE));
    ASSERT_TRUE(rest);
    EXPECT_NEAR(rest->coolTime, 30, 0.5);
}

INSTANTIATE_TEST_SUITE_P(Knight, RuneTest, testing::Values(Fight{1, 2}));

}  // namespace
}  // namespace game
