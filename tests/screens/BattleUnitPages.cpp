/*
 * Gallery pages that check how heroes and monsters look on the grid, with no battle started.
 * showGrid lays faint tiles around a middle cell, makeHero and makeMonster build units from small
 * JSON records, and put places them on the map and hands them to the gallery to keep. Each page
 * then sets its units in motion and runs briefly, so that they are caught in the middle of it. The
 * game data has to be loaded before any unit is made.
 */
#include "battle/model/CellPlaces.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "engine/render/Sprite.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "toolkit/Labels.h"

// Units on the battlefield's grid, without a battle around them.
namespace game {
namespace {

constexpr Color4B GROUND{74, 92, 62, 255};

// The grid with the given cell in the middle of the screen.
Node* showGrid(Gallery& gallery, Cell middle) {
    gallery.show(ColorLayer::create(GROUND));
    Node* map = gallery.show(Node::create());
    map->setPosition(Vec2{240, 150} - positionOf(middle));
    // 25 by 25 tiles, so units may stand up to 12 cells from the middle on either axis and still
    // have a tile under them.
    for (int x = -12; x <= 12; ++x) {
        for (int y = -12; y <= 12; ++y) {
            auto* tile = Sprite::create("tile_area.png");
            tile->setPosition(positionOf(middle + Cell{x, y}));
            tile->setOpacity(40);
            map->addChild(tile);
        }
    }
    return map;
}

// Cell and direction are set before the pictures are loaded and the unit is stood on the map. The
// order shrinks as y grows: at y 150 it is 9850, at y 100 it is 9900, so the lower unit is drawn
// in front.
template <class T>
T* put(Gallery& gallery, Node* map, T* unit, Cell cell, Direction direction) {
    unit->setCell(cell);
    unit->setDirection(direction);
    unit->loadPictures();
    unit->standOnMap(map, 10000 - static_cast<int>(positionOf(cell).y));
    return gallery.keep(unit);
}

Hero* makeHero(int job, const std::string& name) {
    // The job's number also picks the skin. The name is pasted into the JSON as it is, so it must
    // not contain quotes or backslashes.
    const std::string number = std::to_string(job);
    return Hero::create(JsonDocument::parse(R"({"c_name": ")" + name + R"(", "j_no": )" + number +
                                            R"(, "c_jobSkin": )" + number +
                                            R"(, "hp": 70, "maxHp": 100, "onOff": 1, "slotNo": 0})"));
}

void showDirections(Gallery& gallery) {
    loadGameData();
    const Cell middle{40, 40};
    Node* map = showGrid(gallery, middle);
    for (int i = 0; i < 8; ++i) {
        // A ring around the middle, each hero 4 steps out in its own direction. The index serves
        // as the direction, the name and, plus one, the job; the walk leads one step further the
        // same way.
        const Cell cell = middle + STEPS[static_cast<size_t>(i)] * 4;
        Hero* hero = put(gallery, map, makeHero(i + 1, std::to_string(i)), cell, i);
        hero->getFootBoard()->setVisible(true);
        hero->walk(cell, cell + STEPS[static_cast<size_t>(i)]);
    }
    gallery.run(0.2f);
}

// One hero in each state, one row for each of three sides.
void showStates(Gallery& gallery) {
    loadGameData();
    const Cell middle{40, 40};
    Node* map = showGrid(gallery, middle);
    RefPtr<Skill> skill = Skill::clone(*gameData().findSkill(1));
    skill->setLevel(1);
    // Twice as long as the run of 0.5 at the end, so the skill motions are still going on when the
    // page is done.
    skill->setMotionSeconds(1);
    constexpr Direction SIDES[] = {1, 3, 5};
    constexpr const char* NAMES[] = {"wait", "attack", "cast", "skill 1", "skill 2", "die", "offline"};
    for (int row = 0; row < 3; ++row) {
        // A column moves one cell along x and one back along y, a row three cells back on both.
        // Column -6 of row 0 is the middle plus {-3, 9}, column 6 of row 2 the middle plus {3,
        // -9}.
        const auto place = [&](int column) { return middle + Cell{column - row * 3 + 3, -column - row * 3 + 3}; };
        const auto hero = [&](int column) {
            // Indexes 0 to 6 become the columns -6 to 6 in steps of two, and the jobs 1 to 7.
            return put(gallery, map, makeHero(column + 1, NAMES[column]), place(column * 2 - 6), SIDES[row]);
        };
        hero(0)->wait();
        hero(1)->attack(nullptr, false);
        hero(2)->cast(skill, nullptr, {});
        for (int motion : {1, 2}) {
            // A copy for each motion, so the number set on it leaves the skill that the casting
            // hero was given as it is.
            skill = Skill::clone(*skill);
            skill->setAnimationNo(motion);
            hero(2 + motion)->useSkill(skill, nullptr, {});
        }
        hero(5)->die();
        Hero* absent = hero(6);
        absent->setConnected(false);
        absent->updateHp(40);
        absent->wait();
    }
    gallery.run(0.5f);
}

// The scale comes as text and enters the JSON unchanged: "1.3" stays 1.3, where std::to_string
// would write 1.300000.
Monster* makeMonster(int pictures, int size, const char* scale) {
    const std::string json = R"({"m_no": 101, "m_name": "Monster", "hp": 80, "maxHp": 100, "m_imgNo": )" +
                             std::to_string(pictures) + R"(, "m_size": )" + std::to_string(size) + R"(, "m_scale": )" +
                             scale + "}";
    return Monster::createForBattle(JsonDocument::parse(json));
}

// As large as the game data has them; the last one is dead.
void showMonsters(Gallery& gallery) {
    loadGameData();
    const Cell middle{40, 40};
    Node* map = showGrid(gallery, middle);
    const struct {
        int pictures, size;
        const char* scale;
        Cell offset;
    } MONSTERS[] = {{1, 1, "1", {-3, 7}},  {2, 1, "1", {2, 2}},     {4, 3, "1.3", {7, -3}}, {8, 1, "1", {-9, 4}},
                    {13, 3, "1", {-5, 0}}, {20, 5, "1.3", {1, -6}}, {10, 1, "1", {1, 7}}};
    // The offset is added to the middle, so {1, -6} puts the monster of size 5 on cell {41, 34}.
    // Pictures 10 mark the dead one.
    for (const auto& row : MONSTERS) {
        Monster* monster = put(gallery, map, makeMonster(row.pictures, row.size, row.scale), middle + row.offset, 5);
        monster->getFootBoard()->setVisible(true);
        if (row.pictures == 10)
            monster->showAsDead();
        else
            monster->wait();
    }
    gallery.run(0.2f);
}

const GalleryPage directions("battle_unit_directions", showDirections);
const GalleryPage states("battle_unit_states", showStates);
const GalleryPage monsters("battle_unit_monsters", showMonsters);

}  // namespace
}  // namespace game
