/*
 * Pins down the messages by which a client tells the others what its units do. The fixture starts
 * a battle with known numbers, a report function is called, and its last message is read back as
 * JSON. One test covers the members shared by the reports, a table covers those of single kinds,
 * and the last one covers what is left out or not sent at all.
 */
#include "battle/rules/TileRules.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/BattleReports.h"
#include "engine/storage/Settings.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

class BattleReportsTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        // The client's own user number is 71, the one that start gives to slot 0, which makes slot
        // 0 the player of this client.
        Settings::getInstance()->setInt("userNo", 71);
        start(0);
    }
    void TearDown() override {
        BattleManager::getInstance()->removeBattleData();
        GameTest::TearDown();
    }
    // May be called again within a test to change the owner; battle then points to the new data.
    // The fixed values turn up in the reports: 5000 as ct, 71 and 72 as users, {8, 9} as the place
    // of slot 1.
    void start(int owner) {
        battle = BattleSetup{.players = {{}, {.cell = {8, 9}}}, .owner = owner}.start();
        battle->setClearTime(5000);
        battle->getHero(0)->getCharacter()->setUserNo(71);
        battle->getHero(1)->getCharacter()->setUserNo(72);
    }

    // Replaced by each start and of no use after TearDown, which removes the battle through the
    // manager.
    BattleData* battle = nullptr;
};

constexpr UnitId ME{UnitType::Hero, 0};
// No monsters are named in start, so 101 is the one that the setup brings by default.
constexpr UnitId FOE{UnitType::Monster, 101};

TEST_F(BattleReportsTest, SayWhoReportsAndToWhom) {
    report::symbol(ME, "help");
    const JsonDocument ofOwner = lastRequest();
    EXPECT_EQ(ofOwner["sKey"].asText(), "bfb");
    EXPECT_EQ(ofOwner["type"].asText(), "8");
    // The expected value is 0, so the fallback of -1 tells a member that says 0 from one that is
    // missing.
    EXPECT_EQ(ofOwner["st"].asInt(-1), 0);
    EXPECT_EQ(ofOwner["roomNo"].asInt(), 7);
    EXPECT_EQ(ofOwner["userNo"].asInt(), 71);
    EXPECT_EQ(ofOwner["slotNo"].asInt(-1), 0);
    EXPECT_EQ(ofOwner["ct"].asInt(), 5000);
    EXPECT_EQ(ofOwner["userList"][1].asInt(), 72);
    EXPECT_FALSE(ofOwner["cNo"]);

    // With slot 1 as owner this client still reports, but without the clear time.
    start(1);
    report::symbol(ME, "help");
    EXPECT_FALSE(lastRequest()["ct"]) << "only the owner tells the time";
    battle->setReporting(false);
    // Earlier reports are still recorded; without clearing them the silence could not be seen.
    sent.clear();
    report::symbol(ME, "help");
    EXPECT_TRUE(sent.empty());
}

// The members that the receivers look for; what is not listed is checked by name only where it matters.
TEST_F(BattleReportsTest, CarryTheMembersOfTheirKind) {
    // The aggro report further down reads this entry: slot 1 with a value of 12.
    battle->getMonster(101)->getAggro()[1] = {battle->getHero(1), 12};
    const struct {
        // A plain function pointer, so the lambdas may capture nothing. That is why they reach the
        // units through battleData() and not through the fixture.
        void (*report)();
        const char* type;
        int st;
        const char* members;
    } CASES[] = {
        {[] {
             report::move(2, ME, {1, 2}, {3, 4});
         },
         "1", 2, R"({"unitType": "C", "no": 0, "x": 1, "y": 2, "targetX": 3, "targetY": 4})"},
        {[] {
             // The target is a cell here, so its x of 5 is sent as targetX.
             report::normalAttack({.unit = FOE, .forAttSpd = 0.5f, .recUnitList = {{ME}}, .target = {5, 6}});
         },
         "4", 0, R"({"unitType": "M", "no": 101, "forAttSpd": 0.5, "recUnitList": [{"recUnitType": "C", "recNo": 0}],
                     "targetX": 5})"},
        {[] {
             // The target is a unit, so it is named by type and number, and targetX stays at -1. A
             // hit on the same unit with a count of 2 is sent as recCnt.
             report::useSkill({.st = 1,
                               .unit = ME,
                               .skillType = "startSkill",
                               .skillNo = 37,
                               .targetUnit = battleData()->getHero(1),
                               .recUnitList = {{FOE, 2}},
                               .blastPtList = {{1, 2}},
                               .syncDataList = {battleData()->getHero(1)}});
         },
         "12", 1,
         R"({"skillType": "startSkill", "skillNo": 37, "targetUnitType": "C", "targetNo": 1, "targetX": -1,
             "recUnitList": [{"recUnitType": "M", "recNo": 101, "recCnt": 2}], "blastPtList": [{"x": 1, "y": 2}],
             "syncDataList": [{"unitType": "C", "no": 1, "x": 8, "y": 9}]})"},
        {[] {
             // For skill 155 the units hit carry their number as recUnitNo, where skill 37 above
             // has recNo. Without a target the type is "none" and the number -1.
             report::useSkill({.st = 1, .unit = FOE, .skillType = "startSkill", .skillNo = 155, .recUnitList = {{ME}}});
         },
         "12", 1,
         R"({"targetUnitType": "none", "targetNo": -1, "recUnitList": [{"recUnitType": "C", "recUnitNo": 0}]})"},
        {[] {
             // The roaming flag is written just for the unit that roams; the hero's entry goes
             // without it.
             report::regeneration({{ME, false}, {FOE, true}});
         },
         "7", 1,
         R"({"recUnitList": [{"recUnitType": "C", "recNo": 0}, {"recUnitType": "M", "recNo": 101, "isRoaming": 1}]})"},
        {[] {
             // A skill names its sender and number. Terrain has no sender, which is written as an
             // empty type with 0 for both numbers.
             report::tileImpact(
                 {{.tileObjectKey = "a", .type = TileObject::Type::Skill, .sender = FOE, .skillNo = 8, .hits = {{ME}}},
                  {.tileObjectKey = "b", .type = TileObject::Type::Terrain, .hits = {{ME}}}});
         },
         "10", 1,
         R"({"tileImpactList": [{"tileObjectKey": "a", "type": "SKILL", "sendUnitType": "M", "sendUnitNo": 101,
             "skillNo": 8, "recUnitList": [{"recUnitType": "C", "recNo": 0}]},
             {"tileObjectKey": "b", "type": "TERRAIN", "sendUnitType": "", "sendUnitNo": 0,
             "skillNo": 0, "recUnitList": [{"recUnitType": "C", "recNo": 0}]}]})"},
        {[] { report::sendAggro(battleData()->getMonster(101)); }, "16", 1,
         R"({"unitType": "M", "no": 101, "recUnitList": {"1": {"recUnitType": "C", "recNo": 1, "aggro": 12}}})"},
        {[] { report::surrender("character", 0, true); }, "17", 2,
         R"({"unitType": "character", "no": 0, "surren": 1})"},
        {[] { report::updateClearTime(); }, "39", 0, R"({"ct": 5000})"},
        {[] {
             report::syncError(ME, {1, 2});
         },
         "syncError", 2, R"({"syncDataList": [{"unitType": "C", "no": 0, "x": 1, "y": 2}]})"},
    };
    for (const auto& [report, type, st, members] : CASES) {
        // Prints the expected members with a failure, which tells the cases of the table apart.
        SCOPED_TRACE(members);
        report();
        const Value found = readValue(lastRequest());
        EXPECT_EQ(found.map()["type"].text(), type);
        EXPECT_EQ(found.map()["st"].asInt(-1), st);
        const Value expected = parseValue(members);
        // Members beyond the expected ones are allowed at the top level. A listed member is
        // compared as a whole, so nested lists and objects must match in full.
        for (const auto& [name, value] : expected.map()) EXPECT_TRUE(found.map()[name] == value) << name;
    }
}

TEST_F(BattleReportsTest, LeaveOutWhatThereIsNot) {
    report::normalAttack({.unit = ME});
    EXPECT_FALSE(lastRequest()["spk"]);
    report::normalAttack({.unit = ME, .special = true});
    EXPECT_EQ(lastRequest()["spk"].asInt(), 1);
    // Searches the raw text for the quoted name, because an empty list has to be told from a
    // member that is not there.
    const auto has = [this](const char* member) {
        return sent.back().find("\"" + std::string(member) + "\"") != std::string::npos;
    };
    // A skill without hits still sends its three lists, empty. The strike of a buff keeps
    // recUnitList but drops blastPtList, and a tick has no list of units.
    report::useSkill({.unit = ME, .skillType = "casting"});
    EXPECT_TRUE(has("recUnitList") && has("blastPtList") && has("syncDataList"));
    report::strikeThroughBuff(ME, 7, {}, {});
    EXPECT_TRUE(has("recUnitList") && !has("blastPtList"));
    report::buffTick(ME, "a");
    EXPECT_FALSE(has("recUnitList"));
    sent.clear();
    // With nothing to tell, these two send no message at all rather than one with an empty list.
    report::regeneration({});
    report::tileImpact({});
    EXPECT_TRUE(sent.empty());
}

}  // namespace
}  // namespace game
