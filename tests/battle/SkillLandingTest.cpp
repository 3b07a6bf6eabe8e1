/*
 * Checks whom and which cells skills and normal attacks strike, with what delay, which cells the
 * board marks beforehand and where monsters aim. land() and strike() run the rules on the battle
 * that start() has set up, and namesOf() and cellsOf() turn the results into something short to
 * compare. The marks are drawn as text, so that a wrong shape can be seen in the failure. Skills
 * are made from a number, a range and a blast; the number decides the shape.
 */
#include "BattleRulesTest.h"
#include "battle/model/CellPlaces.h"
#include "battle/rules/NormalAttacks.h"
#include "battle/rules/SkillAims.h"
#include "battle/rules/SkillLandings.h"
#include "battle/unit/BattleManager.h"

namespace game {
namespace {

class SkillLandingTest : public BattleRulesTest {
protected:
    static SkillResult land(Unit* caster, Skill* skill, Cell cell, Unit* target = nullptr) {
        return landSkill(*battleData(), *skill, *caster, target, cell);
    }

    // The target must not be null, since the attack is aimed at its cell.
    static NormalAttackResult strike(Unit* attacker, Unit* target) {
        return landNormalAttack({*battleData(), *attacker, target, target->getCell()});
    }

    // In the order of the hits, with a blank after each: hero 0 with a count of 1 gives "C0x1 ". A
    // count of 0 is left out.
    static std::string namesOf(const SkillResult& result) {
        std::string names;
        for (const Hit& hit : result.hits)
            names += letterOf(hit.unit.type) + std::to_string(hit.unit.no) +
                     (hit.count > 0 ? "x" + std::to_string(hit.count) : "") + " ";
        return names;
    }

    // A negative delay takes all cells. Others are compared with a small tolerance, because the
    // delays are fractions that needn't be exact.
    static std::vector<Cell> cellsOf(const std::vector<BlastCell>& blast, float delay = -1) {
        std::vector<Cell> cells;
        for (const BlastCell& cell : blast)
            if (delay < 0 || std::abs(cell.delay - delay) < 0.001f) cells.push_back(cell.cell);
        return cells;
    }

    // The marks on the map while it is cast, as drawn around a cell.
    std::string drawBoard(int skillNo, int range, int blast, int half, Cell from, Cell at, int radius) {
        const RefPtr<Skill> skill = makeSkill(skillNo, range, blast);
        BlastBoard board;
        board.show(*skill, half, from, at, BlastBoard::View::Mine);
        std::vector<Cell> cells;
        // The board hands out only drawn marks, so their positions are turned back into cells, and
        // that before clear() takes them away.
        for (const auto& mark : board.getMarks()) cells.push_back(cellAt(mark->getPosition()));
        board.clear();
        // The line break in front matches the one with which the expected raw strings begin.
        return "\n" + draw(cells, at, radius);
    }
};

TEST_F(SkillLandingTest, WhomSkillsStrike) {
    // The hero at (23, 20) has no hp and must not show up among the hits. The large monster covers
    // 24 to 26 and so shares a cell with the first one, and the third is far off, to be found only
    // by skills that don't depend on the distance.
    start({{.cell = {20, 20}}, {.cell = {22, 20}}, {.cell = {23, 20}, .hp = 0}},
          {{.no = 1, .cell = {24, 20}}, {.no = 2, .cell = {25, 20}, .size = 3}, {.no = 3, .cell = {40, 40}}});
    const struct {
        int skillNo;
        const char* hits;
        BlastPlace place;
    } CASES[] = {
        {5, "M1 ", BlastPlace::OnUnits},      {155, "M1 ", BlastPlace::Nowhere},
        {13, "M1 M2 ", BlastPlace::OnUnits},  {8, "C0 C1 ", BlastPlace::OnUnits},
        {74, "", BlastPlace::OnUnits},        {150, "M1 M2 M3 ", BlastPlace::OnUnits},
        {162, "C0 C1 ", BlastPlace::OnUnits}, {147, "M3 ", BlastPlace::Nowhere},
        {157, "M1 ", BlastPlace::Nowhere},    {124, "", BlastPlace::OnUnits},
        {9, "", BlastPlace::Nowhere},         {4, "", BlastPlace::Nowhere},
        {166, "", BlastPlace::Nowhere},       {16, "", BlastPlace::Nowhere},
    };
    for (const auto& c : CASES) {
        const SkillResult result = land(hero(0), makeSkill(c.skillNo, 5, 2), {24, 20}, monster(1));
        EXPECT_EQ(namesOf(result), c.hits) << c.skillNo;
        EXPECT_EQ(result.place, c.place) << c.skillNo;
        // What is hidden is told to the server alone.
        EXPECT_EQ(result.struck.size(), c.skillNo == 157 ? 0 : result.hits.size()) << c.skillNo;
    }
    // Without a target, a skill that strikes a single unit finds nobody, even though a monster
    // stands on the cell.
    EXPECT_EQ(namesOf(land(hero(0), makeSkill(5, 5, 2), {24, 20})), "");
    // The same skill of a monster.
    EXPECT_EQ(namesOf(land(monster(1), makeSkill(74, 5, 2), {24, 20})), "C1 ");

    // Skill 124 struck nobody above. It needs this buff on the unit, so the large monster beside
    // it is still spared.
    addBuff(monster(1), "beholder");
    EXPECT_EQ(namesOf(land(hero(0), makeSkill(124, 5, 4), {24, 20}, monster(1))), "M1 ");
}

TEST_F(SkillLandingTest, WavesRollOnFromTheEdge) {
    start({{.cell = {13, 7}}}, {{.cell = {10, 10}, .size = 3}});
    monster()->setDirection(2);
    const SkillResult result = land(monster(), makeSkill(37, 5, 3), {30, 30});
    // The monster's direction counts, not the aimed cell. Its square ends at (11, 9) that way, so
    // the wave begins at (12, 8) and rolls on for 3 cells, 0.1 seconds apart.
    EXPECT_EQ(cellsOf(result.cells), (std::vector<Cell>{{12, 8}, {13, 7}, {14, 6}}));
    EXPECT_FLOAT_EQ(result.cells[2].delay, 0.2f);
    EXPECT_EQ(namesOf(result), "C0x1 ");
}

TEST_F(SkillLandingTest, ASweepGoesFrontByFront) {
    start({{.cell = {10, 10}}}, {{.cell = {30, 30}, .size = 3}});
    const auto sweepOf = [](Unit* unit, Cell at) { return land(unit, makeSkill(77, 4, 4), at).cells; };
    // A front follows the last one after 0.1 seconds. Seen from (10, 10), the cell (10, 14) is in
    // the fourth, hence 0.3.
    EXPECT_EQ(cellsOf(sweepOf(hero(), {10, 14}), 0.3f), (std::vector<Cell>{{10, 14}}));
    EXPECT_EQ(cellsOf(sweepOf(hero(), {12, 12})), (std::vector<Cell>{{11, 11}, {12, 12}}));
    // A front is as wide as the unit. The square ends at y 31, so the second front lies at 33.
    EXPECT_EQ(cellsOf(sweepOf(monster(), {30, 33}), 0.1f), (std::vector<Cell>{{29, 33}, {30, 33}, {31, 33}}));
    // Diagonally a front is a corner with an arm along either side of the square.
    EXPECT_EQ(cellsOf(sweepOf(monster(), {32, 32})),
              (std::vector<Cell>{{32, 32}, {31, 32}, {30, 32}, {32, 31}, {32, 30}}));
    // Walls stop all of it but the corners.
    block({32, 32});
    block({31, 32});
    EXPECT_EQ(cellsOf(sweepOf(monster(), {32, 32})), (std::vector<Cell>{{32, 32}, {30, 32}, {32, 31}, {32, 30}}));
}

// As it marks them: one with a long range and a small blast doesn't reach further.
TEST_F(SkillLandingTest, AConeOfAMonsterStrikesItsMarkedCells) {
    start({{.cell = {20, 14}}, {.cell = {21, 15}}, {.cell = {20, 16}}, {.cell = {23, 17}}}, {{.cell = {20, 10}}});
    // A blast of 2 gives the cone two rows, one cell at y 14 and three at y 15. The heroes at y 16
    // and 17 are beyond it, though the range is 4.
    EXPECT_EQ(namesOf(land(monster(), makeSkill(125, 4, 2), {20, 14})), "C0 C1 ");
}

TEST_F(SkillLandingTest, RingsSpread) {
    start({{.cell = {10, 10}}}, {{.no = 1, .cell = {32, 30}}, {.no = 2, .cell = {33, 30}}});
    const SkillResult odd = land(hero(), makeSkill(98, 3, 3), {30, 30});
    // Skill 98 takes the rings at the distances 1 and 3, skill 99 the one at 2. A ring has 8 cells
    // for each step of distance, which makes 8 and 24 here and 16 below.
    EXPECT_EQ(namesOf(odd), "M2 ");
    EXPECT_EQ(cellsOf(odd.cells, 0.1f).size(), 8u);
    EXPECT_EQ(cellsOf(odd.cells, 0.2f).size(), 24u);
    const SkillResult even = land(hero(), makeSkill(99, 3, 3), {30, 30});
    EXPECT_EQ(namesOf(even), "M1 ");
    EXPECT_EQ(cellsOf(even.cells, 0.1f).size(), 16u);
    EXPECT_EQ(even.cells.size(), 16u);
}

TEST_F(SkillLandingTest, WhoStandsBetweenTwoBlastsIsStruckTwice) {
    start({{.cell = {10, 10}}}, {{.cell = {32, 31}}});
    const SkillResult result = land(hero(), makeSkill(149, 3, 1), {30, 30});
    // Hits are kept for each blast and not merged by unit, so the same monster is listed twice.
    EXPECT_EQ(namesOf(result), "M101 M101 ");
    EXPECT_EQ(result.cells.size(), 8u);
}

TEST_F(SkillLandingTest, WhereThereIsRoomToLand) {
    start({{.cell = {10, 10}}}, {{.cell = {20, 20}}});
    const auto place = [](int skillNo, Cell cell) { return land(hero(), makeSkill(skillNo, 5, 1), cell, monster()); };
    block({20, 20});
    block({21, 20});
    // Both cells are blocked, but the one where the target stands is accepted all the same.
    EXPECT_EQ(place(32, {20, 20}).place, BlastPlace::OnCells);
    EXPECT_EQ(place(32, {21, 20}).place, BlastPlace::Nowhere);
    EXPECT_TRUE(place(32, {21, 20}).cells.empty());
    // Skill 91 lands beside the caster, on the side of the target, and moves to a neighbouring
    // cell when that one is blocked.
    EXPECT_EQ(cellsOf(place(91, {20, 20}).cells), (std::vector<Cell>{{11, 11}}));
    block({11, 11});
    EXPECT_EQ(cellsOf(place(91, {20, 20}).cells), (std::vector<Cell>{{11, 10}}));
}

TEST_F(SkillLandingTest, MarksShowWhatWillBeStruck) {
    start({{.cell = {60, 60}}}, {{.cell = {10, 12}}});
    // The aimed cell is in the middle of a drawing, and y grows upwards. This one lies across the
    // way from the caster.
    EXPECT_EQ(drawBoard(16, 5, 2, 0, {10, 10}, {14, 14}, 2), R"(
#....
.#...
..#..
...#.
....#
)");
    // The ring is the one that strikes at the distance 2; the mark in its middle is the aimed
    // cell.
    EXPECT_EQ(drawBoard(99, 5, 3, 0, {10, 10}, {14, 14}, 3), R"(
.......
.#####.
.#...#.
.#.#.#.
.#...#.
.#####.
.......
)");
    // The tip is on the aimed cell and the rows widen away from the caster, one for each step of
    // the blast.
    EXPECT_EQ(drawBoard(125, 5, 3, 0, {20, 10}, {20, 14}, 2), R"(
#####
.###.
..#..
.....
.....
)");
    EXPECT_EQ(drawBoard(125, 5, 2, 0, {20, 20}, {18, 22}, 2), R"(
..#..
.##..
###..
.....
.....
)");
    // The corner is at (22, 22), one step outside the caster's square, which reaches 1 cell from
    // (20, 20).
    EXPECT_EQ(drawBoard(76, 5, 0, 1, {20, 20}, {21, 21}, 3), R"(
.......
.......
#####..
.####..
..###..
...##..
....#..
)");
    EXPECT_EQ(drawBoard(148, 2, 1, 0, {20, 20}, {20, 20}, 2), R"(
#####
#...#
#...#
#...#
#####
)");
    EXPECT_EQ(drawBoard(101, 5, 0, 0, {20, 20}, {30, 30}, 1), "\n#.#\n.#.\n#.#\n");
    EXPECT_EQ(drawBoard(102, 5, 0, 0, {20, 20}, {30, 30}, 1), "\n.#.\n###\n.#.\n");
    // The shape is fixed at three by three; a blast of 5 doesn't widen it.
    EXPECT_EQ(drawBoard(82, 5, 5, 0, {20, 20}, {30, 30}, 2), "\n.....\n.###.\n.###.\n.###.\n.....\n");
    EXPECT_EQ(drawBoard(155, 5, 5, 0, {20, 20}, {30, 30}, 1), "\n...\n...\n...\n");
    // A charge: not where somebody stands.
    EXPECT_EQ(drawBoard(6, 5, 0, 0, {10, 10}, {10, 13}, 3), R"(
.......
.......
...#...
...#...
.......
...#...
.......
)");
}

TEST_F(SkillLandingTest, HugeNumbersFromOutsideAreHarmless) {
    start({{.cell = {10, 10}}}, {{}});
    // There is nothing to compare: the calls only have to come to an end. A range added to such a
    // cell would exceed an int, and a loop over the whole blast would hardly finish.
    for (const int skillNo : {16, 37, 77, 98, 125, 148, 149})
        land(hero(), makeSkill(skillNo, 2000000000, 2000000000), {-2000000000, 2000000000}, monster());
}

TEST_F(SkillLandingTest, NormalAttacksStrikeTheTargetAlone) {
    start({{.cell = {10, 10}}, {.cell = {11, 10}}}, {{.cell = {10, 12}}});
    EXPECT_EQ(strike(hero(0), monster()).struck, (std::vector<RefPtr<Combatant>>{monster()}));
    EXPECT_EQ(strike(monster(), hero(0)).struck, (std::vector<RefPtr<Combatant>>{hero(0)}));
    EXPECT_TRUE(strike(monster(), hero(0)).cells.empty());
}

TEST_F(SkillLandingTest, BossesStrikeMoreThanTheTarget) {
    start({{.cell = {20, 30}}, {.cell = {20, 32}}, {.cell = {21, 31}}},
          {{.no = 1300, .cell = {20, 27}}, {.no = 1301}, {.no = 1302}});
    // The wave starts at (20, 28), next to the boss, and reaches (20, 29) after 0.05 seconds. The
    // heroes near the target are not struck.
    const NormalAttackResult wave = strike(monster(1300), hero(0));
    EXPECT_EQ(wave.struck.size(), 1u);
    EXPECT_EQ(cellsOf(wave.cells, 0.05f), (std::vector<Cell>{{20, 29}}));
    const NormalAttackResult star = strike(monster(1301), hero(0));
    EXPECT_EQ(star.struck, (std::vector<RefPtr<Combatant>>{hero(0), hero(1)}));
    // The points of the star are 2 cells from the target, and the second hero stands on one of
    // them.
    EXPECT_EQ(cellsOf(star.cells, 0.1f), (std::vector<Cell>{{20, 28}, {20, 32}, {18, 30}, {22, 30}}));
    const NormalAttackResult blow = strike(monster(1302), hero(0));
    // The third hero is a diagonal neighbour of the target and is struck too, although only the
    // target's cell is in the blast.
    EXPECT_EQ(blow.struck, (std::vector<RefPtr<Combatant>>{hero(0), hero(2)}));
    EXPECT_EQ(cellsOf(blow.cells), (std::vector<Cell>{{20, 30}}));
}

TEST_F(SkillLandingTest, WhereMonstersAim) {
    start({{.cell = {40, 30}}}, {{.cell = {30, 30}, .size = 3}});
    // Moves the one hero and replaces the monster's skill at each call, so the order of the cases
    // doesn't matter until the walls are built.
    const auto aim = [](int skillNo, int range, int blast, Cell target) {
        hero()->setCell(target);
        monster()->setSelectedSkill(makeSkill(skillNo, range, blast));
        return aimSelectedSkill(battleData()->getGrid(), *monster(), hero());
    };
    // The range counts from the edge of the large square: 30 + 1 + 4 is 35.
    EXPECT_EQ(aim(77, 4, 1, {40, 30}), (Cell{35, 30}));
    EXPECT_EQ(aim(77, 4, 1, {40, 40}), (Cell{35, 35}));
    // The cone is aimed at the cell just outside the square, whatever the range; with the target
    // on the monster's own cell there is no side to choose.
    EXPECT_EQ(aim(125, 4, 1, {30, 20}), (Cell{30, 28}));
    EXPECT_TRUE(aim(125, 4, 1, {30, 30}).isNone());
    // Skill 147 is aimed away from the target, as far on the other side, and skill 159 at the
    // monster's own cell.
    EXPECT_EQ(aim(147, 4, 2, {30, 35}), (Cell{30, 25}));
    EXPECT_EQ(aim(159, 4, 2, {30, 35}), (Cell{30, 30}));
    EXPECT_EQ(aim(5, 4, 2, {30, 35}), (Cell{30, 35}));

    EXPECT_EQ(aim(157, 4, 1, {50, 50}), (Cell{50, 50}));
    EXPECT_EQ(aim(157, 4, 2, {50, 50}), (Cell{48, 48})) << "a wide one can be left";
    for (int y = 40; y < 60; ++y) block({51, y});
    EXPECT_EQ(aim(157, 4, 1, {50, 50}), (Cell{49, 49}));
    // A dead target gives no aim, neither for this skill nor for a plain one.
    hero()->setState(UnitState::Dead);
    EXPECT_TRUE(aim(157, 4, 1, {50, 50}).isNone());
    EXPECT_TRUE(aim(5, 4, 1, {50, 50}).isNone());
}

}  // namespace
}  // namespace game
