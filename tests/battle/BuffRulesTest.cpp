/*
 * Checks what buffs do to units: which deeds they forbid, who provokes whom, what a mark does when
 * it ends, and how they change the time of attacks, casts and steps. The tests also cover tile
 * objects. Rules are called directly on the data of the battle; where they act on the field, the
 * text of the recorded call is compared. Buffs added in a test stay on the unit unless it removes
 * them, so the later steps of a test build on the earlier ones.
 */
#include "BattleRulesTest.h"

#include "battle/rules/BuffRules.h"
#include "battle/rules/Speeds.h"
#include "battle/rules/TileRules.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Marks.h"

namespace game {
namespace {

class BuffRulesTest : public BattleRulesTest {
protected:
    // What the unit may do under that buff alone: order, attack, move, skill, charge, escape skill, item.
    std::string getDeeds(Unit* unit, const char* option) {
        // Held by a reference of its own, so the buff is still valid while it is taken off the
        // unit.
        const RefPtr<Buff> buff = addBuff(unit, option);
        // Range and blast are the same for every skill tried here, so the answers differ only by
        // number and buff.
        const auto mayUse = [unit](int skillNo) { return canUseSkill(unit, makeSkill(skillNo, 1, 1)); };
        // The order must match the letters below, position by position: 13 stands for S, 146 for C
        // and 40 for E. Under a stun only the first and the sixth are true, which gives "O----E-".
        const bool deeds[] = {canTakeOrders(unit), canAttack(unit), canMove(unit),   mayUse(13),
                              mayUse(146),         mayUse(40),      canUseItem(unit)};
        unit->getBuffs().removeBuff(buff);
        std::string letters = "OAMSCEI";
        for (size_t i = 0; i < letters.size(); ++i)
            if (!deeds[i]) letters[i] = '-';
        return letters;
    }
};

TEST_F(BuffRulesTest, WhatBuffsForbid) {
    // One hero and one monster with the defaults of the setup, since some buffs treat the two
    // differently: a provoked hero takes no orders but a monster does, and concentration restricts
    // only the monster.
    start({{}}, {{}});
    const struct {
        const char* option;
        const char* hero;
        const char* monster;
    } CASES[] = {
        {"anything", "OAMSCEI", "OAMSCEI"},      {"stun", "O----E-", "O----E-"},
        {"nightmare", "--M----", "--M----"},     {"provoke", "-AMSCEI", "OAMSCEI"},
        {"concentration", "OAMSCEI", "O------"}, {"dimensionalMovement", "O-M-C--", "O-M-C--"},
        {"bind", "OA-S-EI", "OA-S-EI"},          {"silence", "OAM--E-", "OAM--E-"},
    };
    for (const auto& c : CASES) {
        EXPECT_EQ(getDeeds(hero(), c.option), c.hero) << c.option;
        EXPECT_EQ(getDeeds(monster(), c.option), c.monster) << c.option;
    }
    // The last case of the table was a silence. That it is gone shows that getDeeds leaves the
    // unit as it found it.
    EXPECT_FALSE(monster()->hasBuff("silence"));
    addBuff(monster(), "silence");
    EXPECT_TRUE(monster()->hasBuff("silence"));
    // The player's own unit rests between two strikes.
    hero()->setRest(0.2f);
    EXPECT_FALSE(canAttack(hero()));
    EXPECT_TRUE(canAttack(monster()));
}

TEST_F(BuffRulesTest, TheLastProvokerUnlessOneIsStronger) {
    start({{}}, {{.no = 1}, {.no = 2}, {.no = 3}});
    EXPECT_EQ(hero()->findProvoker(), nullptr);
    const auto provokeBy = [](int no, const char* option) {
        // The sender is filled in after the buff has been added, because the search for a provoker
        // goes by the sender.
        addBuff(hero(), option)->sender = {UnitType::Monster, no};
        return hero()->findProvoker();
    };
    EXPECT_EQ(provokeBy(1, "provoke"), monster(1));
    EXPECT_EQ(provokeBy(2, "provoke"), monster(2));
    EXPECT_EQ(provokeBy(3, "highProvoke"), monster(3));
    // A plain provocation that comes later does not replace the high one. Among plain ones the
    // last wins, as 2 did over 1.
    EXPECT_EQ(provokeBy(1, "provoke"), monster(3));
    monster(3)->setState(UnitState::Dead);
    // With monster 3 dead nobody provokes the hero, although 1 and 2 are alive and their buffs are
    // still there: the search does not fall back to a weaker one.
    EXPECT_EQ(hero()->findProvoker(), nullptr);
}

TEST_F(BuffRulesTest, ActingEndsAConcentration) {
    start({{}}, {{}});
    // Without a concentration the call must send nothing.
    hero()->endConcentration();
    EXPECT_TRUE(sent.empty());
    addBuff(hero(), "concentration");
    hero()->endConcentration();
    EXPECT_FALSE(hero()->hasBuff("concentration"));
    // The key comes from addBuff: the hero had no buffs, so the number at its end is 0.
    EXPECT_EQ(lastRequest()["buffKey"].asText(), "concentration0");
    EXPECT_EQ(field->calls.size(), 2u);
}

TEST_F(BuffRulesTest, MarksStrikeWhenTheyEnd) {
    // With a range of 2 a mark on slot 0 reaches slots 1 and 2, each one cell away, but not slot 3
    // at {30, 30}.
    start({{.cell = {10, 10}}, {.cell = {11, 10}}, {.cell = {10, 11}}, {.cell = {30, 30}}}, {{.cell = {10, 9}}});
    const auto endMark = [&](const char* option, const char* color) {
        Buff* mark = addBuff(hero(0), option);
        mark->sender = {UnitType::Monster, 101};
        mark->no = 17;
        mark->range = 2;
        mark->color = color;
        // Calls from earlier marks are cleared, so the text shows what this one did. A mark
        // without a strike leaves it empty, as the stun does with "0 ".
        field->calls.clear();
        const size_t hits = strikeWithMark(*hero(0), *mark).size();
        return std::to_string(hits) + " " + (field->calls.empty() ? "" : field->calls.back());
    };
    EXPECT_EQ(endMark("stun", ""), "0 ");
    EXPECT_EQ(endMark("markOfDestruction", ""), "3 strikeThroughBuff M101 92 10:10 C0+C1+C2");
    // Friends nearby take the harm off.
    EXPECT_EQ(endMark("markOfFriendship", ""), "3 strikeThroughBuff M101 17  ");

    addBuff(hero(1), "markOfBlackAndWhite")->color = "white";
    addBuff(hero(2), "markOfBlackAndWhite")->color = "black";
    // The strike names C1, whose mark has the other colour, and then the bearer. C2 carries black
    // like the bearer and is not named, though the count of hits is 3.
    EXPECT_EQ(endMark("markOfBlackAndWhite", "black"), "3 strikeThroughBuff M101 94  C1+C0");

    // Both friends move out of range, so the same mark now finds only its bearer.
    hero(1)->setCell({40, 40});
    hero(2)->setCell({40, 40});
    EXPECT_EQ(endMark("markOfFriendship", ""), "1 strikeThroughBuff M101 17  C0");
    // Only one client acts on it.
    hero(0)->setOwner(false);
    // The hit is still found, but no strike is sent, because this client's hero is no longer the
    // owner.
    EXPECT_EQ(endMark("markOfFriendship", ""), "1 ");
}

TEST_F(BuffRulesTest, WhomTileObjectsReach) {
    // Each of the two cells of the object has a hero on it and a monster one cell beside it, so
    // the names show both which side is reached and at how many cells.
    start({{.cell = {10, 10}}, {.cell = {20, 10}}}, {{.no = 1, .cell = {11, 10}}, {.no = 2, .cell = {21, 10}}});
    const auto tick = [](TileObject::Type type, const char* option, Cell target = {}) {
        TileObject* object = TileObject::create();
        object->type = type;
        object->optionKey = option;
        object->sender = {UnitType::Hero, 0};
        object->range = 1;
        object->cells = {{10, 10}, {20, 10}};
        object->terrain = Terrain::create();
        object->terrain->setRange(1);
        object->target = target;
        std::string names;
        // The names keep the order of the hits: "C0 M1 C1 M2 " shows that the object goes cell by
        // cell.
        for (const Hit& hit : strikeAround(*battleData(), *object).hits)
            names += letterOf(hit.unit.type) + std::to_string(hit.unit.no) + " ";
        return names;
    };
    const auto SKILL = TileObject::Type::Skill;
    const auto TERRAIN = TileObject::Type::Terrain;
    // The totem reaches only C0, although C1 stands on its second cell. Fire reaches the monsters,
    // as its sender is a hero, and the healing tile reaches both sides.
    EXPECT_EQ(tick(SKILL, "healTotem"), "C0 ");
    EXPECT_EQ(tick(SKILL, "tileFire"), "M1 M2 ");
    EXPECT_EQ(tick(SKILL, "tileHeal"), "C0 M1 C1 M2 ");
    EXPECT_EQ(tick(SKILL, "anything"), "");
    EXPECT_EQ(tick(TERRAIN, ""), "C0 C1 ");
    EXPECT_EQ(tick(TERRAIN, "", {50, 50}), "C0 C1 ");
    // The same call that just reached both heroes finds nobody once its target cell is blocked.
    block({50, 50});
    EXPECT_EQ(tick(TERRAIN, "", {50, 50}), "");
}

TEST_F(BuffRulesTest, SecondsOfAttacksCastsAndSteps) {
    start({{}}, {{}});
    // A list with one buff that belongs to no unit, because these functions take the buffs as an
    // argument.
    const auto buffs = [](const char* option, int value) {
        Buff* buff = Buff::create();
        buff->optionKey = option;
        buff->value = value;
        return BuffList{buff};
    };
    const auto attack = [](int speed, const BuffList& list = {}) { return secondsOfAttack(*monster(), speed, list); };
    // The expected values are rounded to three decimals, so they may be off by 0.0005; the rest
    // leaves room for float arithmetic.
    constexpr float NEAR = 0.0006f;
    const std::pair<int, float> ATTACKS[] = {{0, 1.465f},   {100, 0.914f}, {200, 0.646f},
                                             {400, 0.333f}, {600, 0.283f}, {1000, 0.27f}};
    for (const auto& [speed, seconds] : ATTACKS) EXPECT_NEAR(attack(speed), seconds, NEAR) << speed;
    EXPECT_NEAR(attack(100, buffs("upAttSpd", 50)), 0.764f, NEAR);
    // Taking 200 from a speed of 100 must not go below zero: the result is the 1.465 of speed 0.
    EXPECT_NEAR(attack(100, buffs("downAttSpd", 200)), 1.465f, NEAR);
    // However fast, an attack takes time.
    for (const int speed : {1950, 2200, 2000000000}) EXPECT_GE(attack(speed), 0.05f) << speed;

    EXPECT_NEAR(secondsOfCast(100, 2, {}), 1.02f, NEAR);
    EXPECT_NEAR(secondsOfCast(0, 2, {}), 1.98f, NEAR);
    // A bonus of 100 on a speed of 0 takes as long as a speed of 100 without one.
    EXPECT_NEAR(secondsOfCast(0, 2, buffs("castSpeed", 100)), 1.02f, NEAR);

    const std::pair<int, float> STEPS_TAKE[] = {{0, 0.52f},   {50, 0.39f},  {100, 0.34f}, {200, 0.29f},
                                                {300, 0.25f}, {500, 0.21f}, {1000, 0.15f}};
    for (const auto& [speed, seconds] : STEPS_TAKE) EXPECT_NEAR(secondsOfStep(speed, {}), seconds, NEAR) << speed;
    // Here 50 is a share and not a number of points: 0.34 grows by half to 0.51, where a speed of
    // 50 would give 0.39.
    EXPECT_NEAR(secondsOfStep(100, buffs("moveSpdDown", 50)), 0.51f, NEAR);
    // Taking 80 percent off 0.34 would leave 0.068. The result stays at 0.15, the same as for a
    // speed of 1000.
    EXPECT_NEAR(secondsOfStep(100, buffs("moveSpdUp", 80)), 0.15f, NEAR);
    // This buff changes the speed itself: 100 - 500 is held at 0, which gives the 0.52 of speed 0.
    EXPECT_NEAR(secondsOfStep(100, buffs("moveSpeed", -500)), 0.52f, NEAR);
}

}  // namespace
}  // namespace game
