/*
 * Lets monsters walk, strike, cast and die through the monster actions of a running battle. The
 * outcome is checked on the units and in the reports the client sends. Which client owns the
 * battle decides whether anything is reported, while the actions are played either way. Time
 * passes through run, so a cast can be looked at halfway, broken, or left to end.
 */
#include "battle/model/BattleJson.h"
#include "battle/rules/Reach.h"
#include "battle/scene/BattleEnd.h"
#include "constants/RelayTypes.h"
#include "core/Texts.h"
#include "lib/Geometry.h"
#include "model/Skill.h"
#include "support/FindText.h"
#include "support/game/BattleTest.h"
#include "support/game/Printers.h"

namespace game {
namespace {

// What monsters do, and what is reported of it.
class MonsterActionTest : public BattleTest {
protected:
    // A skill with one level and a cast time of 2 seconds. Range and blast stand in the
    // description of that level, hence the level has to be set. The number matters too, since
    // several skills below are told apart by it.
    static Skill* skillOf(int no, const std::string& targeting, int range = 4, int blast = 1) {
        Skill* skill =
            Skill::create(JsonDocument::parse(R"({"skill_maxLevel": 1, "skill_descList": [{"lv": 1,
            "castTime": 2, "range": )" + std::to_string(range) +
                                              R"(, "options": [{"blastRange": )" + std::to_string(blast) + "}]}]}"));
        skill->setNo(no);
        skill->setLevel(1);
        skill->setTargeting(targeting);
        return skill;
    }

    // The last report of that type by a monster.
    JsonDocument lastReport(std::string_view type) const {
        const auto found = reports(type);
        return found.empty() ? JsonDocument() : found.back();
    }
};

TEST_F(MonsterActionTest, OnlyThoseWhoRoamWalk) {
    // The boss has no roam and stays where it is, although it is sent as well. The two moves
    // reported belong to 102, whose way is two cells long.
    start({.monsters = {{.no = BOSS}, {.no = 102, .cell = {56, 40}, .roam = 5}}});
    layer->getMonsterActions().sendMonster({60, 36}, BOSS, true);
    layer->getMonsterActions().sendMonster({58, 40}, 102, true);
    run(3);
    EXPECT_EQ(monster()->getCell(), (Cell{56, 36}));
    EXPECT_EQ(monster(102)->getCell(), (Cell{58, 40}));
    EXPECT_EQ(reports(TYPE_MOVE).size(), 2u);
}

TEST_F(MonsterActionTest, StopsAtAPreyThatComesToMeetIt) {
    start({.players = {{.cell = {50, 36}}}, .monsters = {{.no = BOSS, .sight = 300, .roam = 5}}});
    monster()->setTarget(hero(0));
    // The goal lies behind the hero at 50:36. The monster has to stop in front of him, so its x
    // must remain the larger one.
    layer->getMonsterActions().sendMonster({46, 36}, BOSS, true);
    run(5);
    EXPECT_TRUE(isInAttackRange(monster(), hero(0)));
    EXPECT_GT(monster()->getCell().x, hero(0)->getCell().x);
}

TEST_F(MonsterActionTest, OthersOnlyPlayWhatTheOwnersMonstersDo) {
    // The other player's client leads this battle. Walking, striking and casting are seen here all
    // the same, but none of them may be reported.
    start({.players = {{}, {.cell = {48, 34}}}, .monsters = {{.no = BOSS, .roam = 5}}, .owner = 1});
    layer->getMonsterActions().sendMonster({57, 36}, BOSS, true);
    run(1);
    EXPECT_EQ(monster()->getCell(), (Cell{57, 36}));
    monster()->setTarget(hero(0));
    layer->getMonsterActions().attack(monster(), {});
    EXPECT_EQ(monster()->getState(), UnitState::NormalAttack);
    run(2);
    const RefPtr<Skill> skill = skillOf(93, "TARGET");
    layer->getMonsterActions().cast(monster(), skill, hero(0), {});
    // Longer than the cast of 2 seconds, so the monster must be back to waiting without the help
    // of a report.
    run(3);
    EXPECT_EQ(monster()->getState(), UnitState::Wait);
    for (const char* type : {TYPE_MOVE, TYPE_NORMAL_ATTACK, TYPE_USE_SKILL}) EXPECT_TRUE(reports(type).empty()) << type;
}

TEST_F(MonsterActionTest, TheIceDragonBreathesOnTheSideOfItsTarget) {
    constexpr int DRAGON = 1300;
    // The breath starts two cells from the middle, on the side of the target. A small offset
    // beside the line is ignored: 66:37 is one cell off and still gives 62:36, straight along x,
    // while 50:30 is far off on both axes and gives the diagonal 58:34.
    const struct {
        Cell target;
        Cell breath;
    } CASES[] = {
        {{60, 42}, {60, 38}},
        {{61, 30}, {60, 34}},
        {{66, 36}, {62, 36}},
        {{66, 37}, {62, 36}},
        {{50, 30}, {58, 34}},
        {{50, 42}, {58, 38}},
        {{61, 36}, {62, 36}},
        // It stands on its middle: wherever it looks.
        {{60, 36}, {58, 36}},
    };
    start({.monsters = {{.no = DRAGON, .cell = {60, 36}, .size = 3}}});
    Monster* dragon = monster(DRAGON);
    dragon->setTarget(hero(0));
    for (const auto& [target, breath] : CASES) {
        hero(0)->setCell(target);
        // Set anew for each case, because the last one has no side to turn to and falls back on
        // this direction, which points to 58:36.
        dragon->setDirection(5);
        layer->getMonsterActions().attack(dragon, {});
        const JsonDocument report = lastReport(TYPE_NORMAL_ATTACK);
        EXPECT_EQ((Cell{report["targetX"].asInt(), report["targetY"].asInt()}), breath) << target.x << ":" << target.y;
    }
}

TEST_F(MonsterActionTest, WarnsAsLongAsTheCastLasts) {
    start();
    const RefPtr<Skill> skill = skillOf(93, "TARGET");
    // The fixed words in front of the first placeholder, so the search does not depend on what is
    // filled in.
    const std::string warning = " " + text("0610").substr(0, text("0610").find(" %"));
    const auto isWarned = [&] { return findText(scene(), warning) != nullptr; };
    layer->getMonsterActions().cast(monster(), skill, hero(0), {});
    // Looks every tenth of a second, so a warning that vanishes before the cast ends is noticed.
    while (monster()->isCasting()) {
        ASSERT_TRUE(isWarned());
        run(0.1f);
    }
    run(1.2f);
    EXPECT_FALSE(isWarned()) << "it can be read, and goes";
}

TEST_F(MonsterActionTest, WarnsOfABrokenCastNoLongerThanTheNextBegins) {
    start();
    const RefPtr<Skill> broken = skillOf(93, "TARGET");
    const RefPtr<Skill> next = skillOf(94, "TARGET");
    // The names are what tells the two warnings apart on the screen.
    broken->setName("Bite");
    next->setName("Roar");
    layer->getMonsterActions().cast(monster(), broken, hero(0), {});
    run(0.5f);
    layer->getMonsterActions().cancelCast(monster());
    layer->getMonsterActions().cast(monster(), next, hero(0), {});
    // The first warning may still linger when the second cast begins, but a second later it has to
    // be gone.
    run(1);
    EXPECT_FALSE(findText(scene(), " Bite"));
    EXPECT_TRUE(findText(scene(), " Roar"));
}

TEST_F(MonsterActionTest, SmallMonstersDoNotPushTheBossesWarningAway) {
    start({.monsters = {{.no = BOSS}, {.no = 102, .cell = {56, 40}}, {.no = 103, .cell = {56, 32}}}});
    const auto cast = [this](int no, const char* name) {
        Skill* skill = skillOf(93, "TARGET");
        skill->setName(name);
        layer->getMonsterActions().cast(monster(no), skill, hero(0), {});
    };
    // The parent is measured, as it is what carries the line to its place. Zero stands for a line
    // that is not shown.
    const auto heightOf = [](const char* words) {
        const Node* line = findText(scene(), words);
        return line ? line->getParent()->getPositionY() : 0;
    };
    cast(BOSS, "Roar");
    cast(102, "Bite");
    // Remembered before the third cast: the boss must keep its height, and the newcomer must take
    // over that of the other small monster, whose warning goes.
    const std::pair places{heightOf(" Roar"), heightOf(" Bite")};
    cast(103, "Kick");
    EXPECT_EQ(std::pair(heightOf(" Roar"), heightOf(" Kick")), places);
    EXPECT_FALSE(findText(scene(), " Bite"));
}

TEST_F(MonsterActionTest, ABrokenCastIsOver) {
    start();
    const RefPtr<Skill> skill = skillOf(147, "ENTIRE");
    monster()->setSelectedSkill(skill);
    layer->getMonsterActions().cast(monster(), skill, nullptr, {52, 36});
    run(0.5f);
    EXPECT_FALSE(monster()->getBlastBoard().getMarks().empty());
    // Counted while the warning is up, so that the cancelling can be seen to remove exactly one
    // child.
    const int shown = layer->getChildrenCount();
    layer->getMonsterActions().cancelCast(monster());
    EXPECT_TRUE(monster()->getBlastBoard().getMarks().empty());
    EXPECT_EQ(layer->getChildrenCount(), shown - 1);  // the warning
    EXPECT_EQ(layer->getRunningActionsCount(), 0);    // the drums
    EXPECT_STREQ(lastReport(TYPE_USE_SKILL)["skillType"].asText().c_str(), "castCancel");
    // Well past the 2 seconds of the cast. The reports stay at two, the beginning and the
    // cancelling, so nothing lands afterwards.
    run(4);
    EXPECT_EQ(reports(TYPE_USE_SKILL).size(), 2u);
}

TEST_F(MonsterActionTest, LibertyThreatensAsManySidesAsThereArePlayers) {
    // The third player is dead and does not count, which leaves two sides to threaten.
    start({.players = {{}, {.cell = {50, 34}}, {.cell = {48, 30}, .hp = 0}}});
    const RefPtr<Skill> skill = skillOf(155, "ENTIRE", 3);
    layer->getMonsterActions().cast(monster(), skill, nullptr, {});
    const JsonDocument casting = lastReport(TYPE_USE_SKILL);
    ASSERT_EQ(casting["blastPtList"].size(), 2);
    EXPECT_NE(readCell(casting["blastPtList"][0]), readCell(casting["blastPtList"][1]));
    for (const JsonView entry : casting["blastPtList"])
        EXPECT_EQ(distanceInTenths(readCell(entry), monster()->getCell()), 30);

    // Nobody stands on the only stone.
    TileObject* stone = TileObject::create();
    // The key marks the tile object as a stone for this skill.
    stone->optionKey = "liberty";
    battle->getTileObjects().emplace_back(stone);
    layer->getMonsterActions().onCastEnded(monster(), skill, nullptr, {});
    // Both living players are struck, the dead one is not.
    EXPECT_EQ(lastReport(TYPE_USE_SKILL)["recUnitList"].size(), 2);

    Buff* buff = Buff::create();
    buff->key = buff->optionKey = "liberty";
    // The buff ties hero 0 to the stone. With the only stone held, the other hero is spared as
    // well.
    buff->tile = {52, 36};
    hero(0)->getBuffs().addBuff(buff);
    layer->getMonsterActions().onCastEnded(monster(), skill, nullptr, {});
    EXPECT_EQ(lastReport(TYPE_USE_SKILL)["recUnitList"].size(), 0);

    // Between walls there is nothing to threaten, so it isn't cast.
    monster()->wait();
    // The four cells at the skill's range of 3, straight along both axes.
    for (const Cell side : {Cell{3, 0}, Cell{-3, 0}, Cell{0, 3}, Cell{0, -3}})
        battle->setCost(monster()->getCell() + side, BattleGrid::BLOCKED);
    sent.clear();
    layer->getMonsterActions().cast(monster(), skill, nullptr, {});
    EXPECT_TRUE(reports(TYPE_USE_SKILL).empty());
    EXPECT_EQ(monster()->getState(), UnitState::Wait);
}

TEST_F(MonsterActionTest, DeathOfTheBossEndsTheBattle) {
    start();
    monster()->setTarget(hero(0));
    // No blow is needed: dying itself clears the hp and the target and, for the boss, ends the
    // battle.
    layer->getMonsterActions().die(monster());
    EXPECT_TRUE(monster()->isDead());
    EXPECT_EQ(monster()->getHp(), 0);
    EXPECT_EQ(monster()->getTarget(), nullptr);
    EXPECT_TRUE(layer->getEnd().isOver());
}

// --- What lands ---

TEST_F(MonsterActionTest, TheOwnersClientTellsWhomNormalAttacksStruck) {
    // Client 0 is the one under test. The same attack is played with it as the owner and then with
    // the other player as the owner.
    for (const int owner : {0, 1}) {
        start({.players = {{}, {.cell = {55, 36}}}, .owner = owner});
        monster()->setTarget(hero(1));
        layer->getMonsterActions().attack(monster(), {});
        run(1);
        std::vector<std::string> struck;
        for (const auto& report : reports(TYPE_NORMAL_ATTACK))
            if (report["st"].asInt() == 1) struck.push_back(report["recUnitList"][0]["recNo"].asText());
        EXPECT_EQ(struck, owner == 0 ? std::vector<std::string>{"1"} : std::vector<std::string>{});
        // Leaves the battle of this round before the next one is started.
        showScene(Scene::create());
    }
}

TEST_F(MonsterActionTest, RingsStrikeButLeaveNothingOnTheGround) {
    start({.players = {{.cell = {54, 36}}}});
    // The two skills differ here in their number alone. Both strike the hero two cells away, but
    // 98 reports no cells, while 117 does.
    for (const int no : {98, 117}) {
        const RefPtr<Skill> skill = skillOf(no, "SELF_RANGE", 3, 3);
        layer->getMonsterActions().useSkill(monster(), skill, nullptr, monster()->getCell());
        run(3);
        const JsonDocument report = lastReport(TYPE_USE_SKILL);
        EXPECT_EQ(report["skillType"].asText(), "endSkill");
        EXPECT_EQ(report["blastPtList"].size() > 0, no == 117) << no;
        EXPECT_EQ(report["syncDataList"].size(), 1);
    }
}

}  // namespace
}  // namespace game
