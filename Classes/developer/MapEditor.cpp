/*
 * Edits battlefields and keeps them as JSON files. The drop-down sets the current property, a tap
 * is turned into a cell, and checkPoint changes the map data there. The labels on the tiles are
 * drawn from that data and hold nothing of their own, so a change has to be followed by a refresh
 * of the cells it touched. In build, the map pictures come first because the scroll room and the
 * tile layer take their sizes from them.
 */
#include "developer/MapEditor.h"

#include <algorithm>
#include <cstdlib>

#include "battle/model/BattleGrid.h"
#include "battle/model/BattleJson.h"
#include "battle/model/CellPlaces.h"
#include "core/DownloadedPicture.h"
#include "engine/base/Log.h"
#include "engine/render/RenderTexture.h"
#include "engine/storage/Files.h"
#include "model/Dungeon.h"
#include "toolkit/DropDown.h"
#include "toolkit/Layout.h"
#include "toolkit/MapScrollView.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/TextField.h"

namespace game {
namespace {

// The tags of the buttons, and of the map's halves.
enum Tag { TAG_LEFT = 100, TAG_RIGHT, TAG_LOAD = 100, TAG_SAVE, TAG_INDEX, TAG_CAPTURE, TAG_BLOCK_ALL };

constexpr int PICTURES = 28;
constexpr Size HALF_MAP{560, 740};  // where a picture is missing
constexpr float ROOM_AROUND = 1.2f;
constexpr int Z_TILES = 99;
constexpr int TILE_OPACITY = 40;
// The cell whose tile gets a small red mark. It has to be one that isShown accepts; here the
// difference is -15 and the sum 69.
constexpr Cell ORIGIN_MARK{27, 42};

constexpr Color3B HERO_COLOR = COLOR_SKY_BLUE;
constexpr Color3B MONSTER_COLOR = COLOR_SALMON;
constexpr Color3B BLOCK_COLOR = COLOR_YELLOW;
constexpr Color3B TERRAIN_COLOR = COLOR_LIGHT_GREEN;

// The number goes into the map data, the entry into the drop-down and the short label onto the
// tile.
struct TerrainKind {
    int no;
    const char* entry;
    const char* label;
};

// A drop-down tag holds the place in this table, not the number: the last row has place 11 but
// number 22.
constexpr TerrainKind TERRAINS[] = {
    {1, "가시넝쿨(1x1) [T1]", "가시"}, {2, "회오리(1x1) [T2]", "회오리"},  {3, "고드름(1x1) [T3]", "고드름"},
    {4, "눈보라(3x3) [T4]", "눈보라"}, {5, "늪(3x3) [T5]", "늪"},          {6, "스모그(1x1) [T6]", "스모그"},
    {7, "화염(1x1) [T7]", "불덩이"},   {8, "유성(3x3) [T8]", "유성"},      {9, "번개(3x3) [T9]", "번개"},
    {10, "덫(1x1) [T10]", "덫"},       {-1, "버프랜덤 [T-1]", "버프랜덤"}, {22, "순간이동포탈 [T22]", "텔포"},
};

// The cells that the map's picture shows.
bool isShown(Cell cell) {
    // Difference and sum run along the grid's diagonals, so the limits cut a slanted rectangle out
    // of it. {27, 42} lies inside; {20, 40}, with a difference of -20, doesn't.
    const int across = cell.x - cell.y;
    const int away = cell.x + cell.y;
    return BattleGrid::contains(cell) && across >= -17 && across <= 70 && away >= 66 && away <= 124;
}

std::vector<DropDownEntry> makeEntries() {
    std::vector<DropDownEntry> entries;
    // Tags 0 to 4 are the heroes and double as indexes into the hero points, while the captions
    // count from 1.
    for (int i = 0; i < MapEditor::MONSTER_1; ++i) {
        const std::string no = std::to_string(i + 1);
        entries.push_back({"유저캐릭터" + no + " [C" + no + "]", i, HERO_COLOR});
    }
    entries.push_back({"몬스터1 [M1]", MapEditor::MONSTER_1, MONSTER_COLOR});
    entries.push_back({"몬스터2 [M2]", MapEditor::MONSTER_2, MONSTER_COLOR});
    entries.push_back({"보스 [Boss]", MapEditor::BOSS, MONSTER_COLOR});
    entries.push_back({"블럭지역 [X]", MapEditor::BLOCK, BLOCK_COLOR});
    // TERRAIN is 9, so the terrains get the tags 10 to 21, which the drop-down's handler turns
    // back into places in the table.
    DropDownEntry terrains{"지형지물 [T~]", MapEditor::TERRAIN, TERRAIN_COLOR};
    // Their tags go on behind the properties.
    for (const TerrainKind& kind : TERRAINS)
        terrains.subEntries.push_back(
            {kind.entry, MapEditor::TERRAIN + 1 + static_cast<int>(&kind - TERRAINS), TERRAIN_COLOR});
    entries.push_back(std::move(terrains));
    return entries;
}

std::string pathOf(const char* name, int no, const char* type) {
    return Files::getInstance()->getWritablePath() + name + std::to_string(no) + type;
}

void report(const std::string& words) {
    LOG_INFO("%s", words.c_str());
    showError(words);
}

}  // namespace

std::string MapEditor::getTerrainName(int no) {
    // Numbers below -1 share the label of -1. An unknown number such as 40 is called "T40".
    const auto* kind = std::ranges::find(TERRAINS, std::max(no, -1), &TerrainKind::no);
    return kind != std::end(TERRAINS) ? kind->label : "T" + std::to_string(no);
}

// --- What it shows ---

void MapEditor::build() {
    hideChat();
    takeBackKey(this);
    Node* ground = coverScreen(this, 255);
    _mapContainer = Node::create();
    makeMap(1);
    // The room is 1.2 times as large as the map, which stands in its middle: a tenth of the map's
    // size stays free on each side.
    Node* room = Node::create();
    room->setContentSize(_mapContainer->getContentSize() * ROOM_AROUND);
    addAt(room, _mapContainer, centreOf(room));
    _scrollView = MapScrollView::create(ground->getContentSize(), room);
    _scrollView->setContentOffset({});
    ground->addChild(_scrollView);
    makeTiles();
    makeButtons();
}

void MapEditor::makeMap(int no) {
    // Battlefields above 28 use the pictures a second time: number 30 shows picture 2. One step
    // back serves numbers up to 56.
    const int picture = no > PICTURES ? no - PICTURES : no;
    // The former halves are taken out by their tags; the tiles, marks and cell labels in the same
    // container stay.
    for (const int tag : {TAG_LEFT, TAG_RIGHT}) _mapContainer->removeChildByTag(tag);
    Sprite* left = createSpriteOrEmpty(Dungeon::getMapFile(picture, "left"), HALF_MAP);
    Sprite* right = createSpriteOrEmpty(Dungeon::getMapFile(picture, "right"), HALF_MAP);
    // The height is that of the left half, and both halves meet at the middle of the width.
    _mapContainer->setContentSize({left->getWidth() + right->getWidth(), left->getHeight()});
    const Vec2 middle{_mapContainer->getWidth() / 2, 0};
    addAt(_mapContainer, left, middle, ANCHOR_BOTTOM_RIGHT)->setTag(TAG_LEFT);
    addAt(_mapContainer, right, middle, ANCHOR_BOTTOM_LEFT)->setTag(TAG_RIGHT);
}

void MapEditor::makeTiles() {
    _tileLayer = Node::create();
    // This size is taken once, from the first map, and is also the size of the picture that
    // captureImage saves.
    _tileLayer->setContentSize(_mapContainer->getContentSize());
    _mapContainer->addChild(_tileLayer, Z_TILES);
    for (int x = 0; x < BattleGrid::WIDTH; ++x) {
        for (int y = 0; y < BattleGrid::HEIGHT; ++y) {
            // Cells without a tile are missing from the table, so loops over it visit just the
            // cells that can be seen.
            if (!isShown({x, y})) continue;
            Sprite* tile = addAt(_tileLayer, Sprite::create("tile_area.png"), positionOf({x, y}));
            tile->setOpacity(TILE_OPACITY);
            _tiles[{x, y}] = tile;
        }
    }
    // The index operator would add an empty entry for a missing cell, which is why the mark's cell
    // must have a tile.
    Node* tile = _tiles[{ORIGIN_MARK.x, ORIGIN_MARK.y}];
    addAt(tile, ColorLayer::create({255, 0, 0, 255}, {2, 2}), {tile->getWidth() / 2, 0}, ANCHOR_BOTTOM);
}

void MapEditor::makeButtons() {
    Node* panel = coverScreen(this);
    const float w = panel->getWidth();
    const float h = panel->getHeight();
    addAt(panel,
          DropDown::create({.entries = makeEntries(),
                            .onChoose =
                                [this](const DropDownEntry& entry) {
                                    // Tag 10 gives place 0 and terrain 1, tag 21 gives place 11
                                    // and terrain 22. Tags up to 9 come out negative and are
                                    // properties themselves.
                                    const int terrain = entry.tag - TERRAIN - 1;
                                    if (terrain < 0) return setProperty(entry.tag);
                                    setProperty(TERRAIN, TERRAINS[terrain].no);
                                }}),
          {0.05f * w, 0.85f * h}, ANCHOR_BOTTOM_LEFT);
    _dungeonBox = addAt(panel, makeTextField({70, 20}, "던전번호", 4, 8), {0.55f * w, 0.935f * h}, ANCHOR_TOP_RIGHT);

    struct {
        Tag tag;
        const char* text;
        const char* picture;
        float width;
        Vec2 place;  // as shares of the screen
        std::function<void()> onClick;
    } const buttons[] = {
        {TAG_BLOCK_ALL, "All block", "button2.png", 50, {0.34f, 0.9f}, [this] { blockAll(); }},
        {TAG_LOAD, "LOAD", "button3.png", 60, {0.65f, 0.9f}, [this] { load(getNumber()); }},
        {TAG_SAVE, "SAVE", "button2.png", 60, {0.9f, 0.9f}, [this] { save(getNumber()); }},
        {TAG_INDEX, "INDEX", "button1.png", 50, {0.9f, 0.06f}, [this] { showIndex(); }},
        {TAG_CAPTURE, "CAPTURE", "button1.png", 60, {0.1f, 0.06f}, [this] { captureImage(getNumber()); }},
    };
    // Places are shares of the panel: with a width of 480, a share of 0.65 puts the centre of LOAD
    // at 312.
    for (const auto& [tag, text, picture, width, place, onClick] : buttons)
        addAt(panel,
              makeButton({.picture = picture, .size = {width, 27}, .text = text, .tag = tag, .onClick = onClick}),
              {place.x * w, place.y * h});
}

// Thousands of labels, made for those who want them.
void MapEditor::showIndex() {
    // The first click builds the labels; later ones just hide or show them.
    if (_indexLayer) return _indexLayer->setVisible(!_indexLayer->isVisible());
    _indexLayer = Node::create();
    // As part of the map container the labels scroll with the tiles.
    _mapContainer->addChild(_indexLayer, Z_TILES);
    for (const auto& [place, tile] : _tiles) {
        Label* label = makeLabel(formatCell({place.first, place.second}), 7);
        label->setOpacity(96);
        addAt(_indexLayer, label, tile->getPosition());
    }
}

int MapEditor::getNumber() const {
    // An empty field or other text gives 0, which load and save turn down.
    return std::atoi(_dungeonBox->getText().c_str());
}

// --- Drawing ---

void MapEditor::setProperty(int property, int terrainNo) {
    // Both values change together: a property chosen without a terrain number sets that number
    // back to 0.
    _property = property;
    _terrainNo = terrainNo;
}

void MapEditor::checkPoint(Cell cell) {
    // A tap beside the visible cells changes nothing, so no mark can be put where it couldn't be
    // seen.
    if (!isShown(cell)) return;
    // A hero, monster or boss stands on one cell at a time. The exchange stores the new cell first
    // and then redraws the old one, which by then has lost the mark; the new cell is redrawn at
    // the end.
    const auto move = [this, cell](Cell& point) { refresh(std::exchange(point, cell)); };
    // The comparisons rely on the order of the properties: 0 to 4 are heroes, 5 and 6 monsters, 7
    // the boss, 8 a block. Property 6 thus moves monster point 1.
    if (_property < MONSTER_1) {
        move(_map.heroPoints[static_cast<size_t>(_property)]);
    } else if (_property < BOSS) {
        move(_map.monsterPoints[static_cast<size_t>(_property - MONSTER_1)]);
    } else if (_property == BOSS) {
        move(_map.bossPoint);
    } else if (_property == BLOCK) {
        _map.toggleBlock(cell);
    } else {
        _map.toggleTerrain(cell, _terrainNo);
    }
    refresh(cell);
}

void MapEditor::blockAll() {
    // Each visible cell goes through the same toggle as a tap with the block property. Drawing
    // waits until all of them are done.
    for (const auto& [place, tile] : _tiles) _map.toggleBlock({place.first, place.second});
    refreshAll();
}

void MapEditor::removeAllProperties() {
    // The map data is emptied, but the chosen property stays for the next tap.
    _map = {};
    refreshAll();
}

void MapEditor::refresh(Cell cell) {
    const auto found = _tiles.find({cell.x, cell.y});
    // A loaded map may name cells that have no tile; they stay in the data without being drawn.
    if (found == _tiles.end()) return;
    // A tile can carry several labels, so they are removed until none is found. The red mark is no
    // label and stays.
    Node* tile = found->second;
    while (Label* old = tile->findChild<Label>()) old->removeFromParent();

    const auto mark = [tile](const std::string& words, Color3B color) {
        addAt(tile, makeLabel(words, 12, color, SHADOW_MEDIUM, FONT_BOLD), centreOf(tile), ANCHOR_CENTER, 10);
    };
    // Marks don't exclude each other: a cell that is both the first hero's and blocked gets "C1"
    // and "X", one over the other.
    for (size_t i = 0; i < _map.heroPoints.size(); ++i)
        if (_map.heroPoints[i] == cell) mark("C" + std::to_string(i + 1), HERO_COLOR);
    for (size_t i = 0; i < _map.monsterPoints.size(); ++i)
        if (_map.monsterPoints[i] == cell) mark("M" + std::to_string(i + 1), MONSTER_COLOR);
    if (_map.bossPoint == cell) mark("Boss", MONSTER_COLOR);
    if (std::ranges::find(_map.blockList, cell) != _map.blockList.end()) mark("X", BLOCK_COLOR);
    // Terrain names are drawn at 999, above the other marks at 10.
    for (const MapFile::Terrain& terrain : _map.terrainList)
        if (terrain.cell == cell)
            addAt(tile, makeLabel(getTerrainName(terrain.no), 10, TERRAIN_COLOR, SHADOW_MEDIUM), centreOf(tile),
                  ANCHOR_CENTER, 999);
}

void MapEditor::refreshAll() {
    for (const auto& [place, tile] : _tiles) refresh({place.first, place.second});
}

// --- Files ---

void MapEditor::load(int no) {
    if (no < 1) return;
    // The picture changes before the file is read. If there is no file, the new picture appears
    // with the former map data still on it.
    makeMap(no);
    LOG_INFO("load dungeon : %d", no);
    const std::string path = pathOf("mapData_", no, ".json");
    const auto text = Files::getInstance()->readText(path);
    if (!text) return report("open file error!");
    LOG_INFO("readBytes : %zu\n%s", text->size(), text->c_str());
    const JsonDocument json = JsonDocument::parse(*text);
    // The data is replaced even when the text can't be parsed; the report then says so.
    _map = MapFile::read(json);
    refreshAll();
    report(json ? "[LOADED!] [" + path + "]" : "parse error!");
}

void MapEditor::save(int no) {
    if (no < 1) return report("던전번호가 음슴");
    const std::string path = pathOf("mapData_", no, ".json");
    // The number goes into the file's contents as well as into its name.
    report(Files::getInstance()->write(path, _map.write(no)) ? "[SAVED!] [" + path + "]" : "write error!");
}

void MapEditor::captureImage(int no) {
    // Just the tile layer with its marks is drawn, without the map's pictures or the cell labels.
    // The number isn't checked: 0 gives "map_property_0.png".
    RenderTexture* canvas = RenderTexture::create(_tileLayer->getContentSize());
    canvas->clear();
    canvas->drawNode(_tileLayer);
    const std::string path = pathOf("map_property_", no, ".png");
    report(canvas->savePng(path) ? "[CAPTURED!] [" + path + "]" : "write error!");
}

// --- Touches; the scroll view gets all of them ---

bool MapEditor::onTouchBegan(Touch* touch) {
    _scrollView->onTouchBegan(touch);
    return true;
}

void MapEditor::onTouchMoved(Touch* touch) {
    _scrollView->onTouchMoved(touch);
}

void MapEditor::onTouchEnded(Touch* touch) {
    // Asked before the scroll view deals with the end of the touch, which may reset it. A touch
    // that has scrolled the map draws nothing.
    const bool isMoved = _scrollView->isTouchMoved();
    _scrollView->onTouchEnded(touch);
    // The conversion into the container's space takes account of how far the map has been
    // scrolled.
    if (!isMoved) checkPoint(touchedCell(_mapContainer->convertToNodeSpace(touch->getLocation())));
}

void MapEditor::onTouchCancelled(Touch* touch) {
    // A cancelled touch goes to the scroll view alone and never changes a cell.
    _scrollView->onTouchCancelled(touch);
}

}  // namespace game
