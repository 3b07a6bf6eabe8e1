/*
 * Tests the editor in which maps are drawn, from touches on the stage to the saved file and on to
 * the server that fights on it. A property is chosen first and then a cell is touched; the result
 * is held in a MapFile, which is written to mapData_ plus the dungeon's number. Some tests use
 * real taps and swipes, the others call checkPoint() directly and name their cells. The last one
 * starts the server in Node and compares its report with the drawn map.
 */
#include "developer/MapEditor.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

#include "battle/model/BattleJson.h"
#include "engine/control/EditBox.h"
#include "support/ChildProcess.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

using testing::ElementsAre;

// readFile() names mapData_1.json outright, so a change here needs a change there.
constexpr int DUNGEON = 1;

class MapEditorTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        editor = show(MapEditor::create());
    }

    // Chooses what to place and touches each cell in turn, without going through stage
    // coordinates. A cell named twice is touched twice, which matters for blocks and terrain.
    void place(int property, std::initializer_list<Cell> cells, int terrainNo = 0) {
        editor->setProperty(property, terrainNo);
        for (const Cell cell : cells) editor->checkPoint(cell);
    }
    void placeAll() {
        // The five hero places are the properties 0 to 4, one cell for each.
        int no = 0;
        for (const Cell cell : {Cell{42, 40}, Cell{43, 40}, Cell{42, 41}, Cell{41, 40}, Cell{42, 39}})
            place(no++, {cell});
        place(MapEditor::MONSTER_1, {{54, 40}});
        place(MapEditor::MONSTER_2, {{60, 48}});
        place(MapEditor::BOSS, {{70, 40}});
        place(MapEditor::BLOCK, {{48, 40}, {48, 39}});
        place(MapEditor::TERRAIN, {{50, 30}}, 5);
        // Terrain -1 is saved as drawn; the server turns it into number 11, as the last test
        // shows.
        place(MapEditor::TERRAIN, {{60, 36}}, -1);
        place(MapEditor::TERRAIN, {{62, 36}}, 22);
    }
    std::string path(const char* name) const { return (folder / "files" / name).string(); }
    // A file that is absent is parsed as an empty text.
    JsonDocument readFile() const {
        return JsonDocument::parse(Files::getInstance()->readText(path("mapData_1.json")).value_or(""));
    }

    MapEditor* editor = nullptr;
};

TEST_F(MapEditorTest, ATapPlacesAndADragScrolls) {
    const Vec2 finger{300, 200};
    tap(finger);
    const Cell placed = editor->getMap().heroPoints[0];
    ASSERT_FALSE(placed.isNone());
    const Node* label = findText(editor, "C1");
    // The label's parent has to lie near the finger; the 50 units leave room for the move to a
    // whole cell.
    ASSERT_TRUE(label && label->getParent()->convertToStageSpace({}).distance(finger) < 50);

    // A drag must not place anything. It moves the picture, so the same finger position below
    // meets a different cell.
    swipe({350, 200}, {250, 150});
    run(1);
    EXPECT_EQ(editor->getMap().heroPoints[0], placed);
    tap(finger);
    EXPECT_NE(editor->getMap().heroPoints[0], placed);
}

TEST_F(MapEditorTest, TheDropDownSaysWhatATapPlaces) {
    // The first entry is the current choice, and tapping it opens the list. The second leads to
    // the terrains and the third picks terrain 5. Each needs a moment to appear before it can be
    // found.
    for (const char* entry : {"유저캐릭터1", "지형지물", "늪(3x3)"}) {
        ASSERT_TRUE(findText(editor, entry)) << entry;
        tap(findText(editor, entry));
        run(1);
    }
    tap({300, 200});
    ASSERT_EQ(editor->getMap().terrainList.size(), 1u);
    EXPECT_EQ(editor->getMap().terrainList[0].no, 5);
}

TEST_F(MapEditorTest, ASecondTouchTakesBlocksAndTerrainAway) {
    // The cell 48:40 is touched twice, so its block comes and goes, and only 48:39 is left.
    place(MapEditor::BLOCK, {{48, 40}, {48, 39}, {48, 40}});
    EXPECT_THAT(editor->getMap().blockList, ElementsAre(Cell{48, 39}));
    place(MapEditor::TERRAIN, {{48, 40}, {48, 40}}, 3);
    EXPECT_TRUE(editor->getMap().terrainList.empty());

    // Two calls cancel each other out: more than 2000 cells are blocked after the first, and after
    // the second just the one that was blocked before.
    editor->blockAll();
    const size_t all = editor->getMap().blockList.size();
    editor->blockAll();
    EXPECT_GT(all, 2000u);
    EXPECT_THAT(editor->getMap().blockList, ElementsAre(Cell{48, 39}));

    place(MapEditor::BLOCK, {{0, 0}, {95, 68}});
    EXPECT_EQ(editor->getMap().blockList.size(), 1u) << "they are not in the picture";
}

TEST_F(MapEditorTest, AnEmptyMapNamesNoCells) {
    // Dungeon 0 stands for no dungeon, and nothing is written for it.
    editor->save(0);
    EXPECT_FALSE(Files::getInstance()->exists(path("mapData_0.json")));
    editor->save(DUNGEON);
    const JsonDocument file = readFile();
    EXPECT_EQ(file["dungeon"].asInt(), DUNGEON);
    // Lists of places keep their full length, five heroes and two monsters, with -1:-1 for those
    // not set. Blocks and terrain are simply empty lists.
    EXPECT_EQ(file["characterIndex"].size(), 5);
    EXPECT_EQ(file["characterIndex"][4].asText(), "-1:-1");
    EXPECT_EQ(file["monsterIndex"].size(), 2);
    EXPECT_EQ(file["bossIndex"].asText(), "-1:-1");
    EXPECT_EQ(file["blockArea"].size() + file["terrainObject"].size(), 0);
}

TEST_F(MapEditorTest, WhatWasSavedIsLoadedAgain) {
    placeAll();
    editor->save(DUNGEON);
    // Comparing the written text covers everything on the map at once.
    const std::string saved = editor->getMap().write(DUNGEON);
    editor->removeAllProperties();
    EXPECT_FALSE(findText(editor, "Boss"));

    editor->load(DUNGEON + 1);
    EXPECT_TRUE(editor->getMap().blockList.empty()) << "there is no such file";
    editor->load(DUNGEON);
    EXPECT_EQ(editor->getMap().write(DUNGEON), saved);
    for (const char* words : {"C5", "M2", "Boss", "X", "늪", "버프랜덤", "텔포"})
        EXPECT_TRUE(findText(editor, words)) << words;

    // The file breaks off in the middle of a value. Loading it must also clear the boss that is
    // still on the map from the load before.
    Files::getInstance()->write(path("mapData_1.json"), R"({"bossIndex": "70:)");
    editor->load(DUNGEON);
    EXPECT_TRUE(editor->getMap().bossPoint.isNone());
}

// The server plays a battle on what was drawn, and tells where everything stands.
TEST_F(MapEditorTest, TheServerFightsOnWhatWasDrawn) {
    placeAll();
    editor->save(DUNGEON);
    // The server gets the folder of the saved maps and reads the file from there, so the map must
    // be saved before it starts.
    engine::ChildProcess server{
        {"node", engine::getProjectPath("server/support/soloBattle.js"),
         R"({"job": 1, "dungeon": )" + std::to_string(DUNGEON) + R"(, "maps": ")" + path("") + "\"}"}};
    server.readLine();  // the game's data

    std::set<std::string> blocked;
    std::vector<Cell> heroes;
    std::vector<Cell> monsters;
    std::map<int, Cell> terrains;
    // Each line is one JSON part of the battle's start, and an empty one ends the reading. Cells
    // may be spread over several parts, so they are collected first and compared afterwards.
    for (std::string line = server.readLine(); !line.empty(); line = server.readLine()) {
        const JsonDocument part = JsonDocument::parse(line);
        for (const JsonView cell : part["mapData"]["blockArea"]) blocked.insert(cell.asText());
        for (const JsonView hero : part["userData"]) heroes.push_back(readCell(hero));
        for (const JsonView monster : part["monsterData"]) monsters.push_back(readCell(monster));
        for (const JsonView tile : part["tileObjectInfo"]) terrains[tile["no"].asInt()] = readCell(tile["xyList"][0]);
    }
    const MapFile& map = editor->getMap();
    // One player fights alone, so only the first of the five hero places is used.
    EXPECT_THAT(heroes, ElementsAre(map.heroPoints[0]));
    // The server may add monsters of its own; those drawn must be among them.
    EXPECT_THAT(monsters, testing::IsSupersetOf({map.monsterPoints[0], map.monsterPoints[1], map.bossPoint}));
    for (const Cell cell : map.blockList) EXPECT_TRUE(blocked.contains(formatCell(cell)));
    // A cell that was not drawn has to be free, or a server that blocks everything would pass as
    // well.
    EXPECT_FALSE(blocked.contains("48:42"));
    constexpr int SPRING = 11;
    for (const auto& [no, cell] : {std::pair{5, Cell{50, 30}}, {SPRING, Cell{60, 36}}, {22, Cell{62, 36}}})
        EXPECT_EQ(terrains[no], cell) << no;
}

}  // namespace
}  // namespace game
