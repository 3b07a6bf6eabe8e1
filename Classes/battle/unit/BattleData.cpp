/*
 * Keeps this client's picture of a running battle and answers questions about it. JSON from the
 * server comes in through setBattleData, addMembers or editHero and ends up in two maps, heroes by
 * slot and monsters by number. An arena's opponents sit in the monster map although their type is
 * Hero, and the lookups allow for that. Units point at each other, so letGo has to run for a unit
 * before its map entry is erased or overwritten.
 */
#include "battle/unit/BattleData.h"

#include <algorithm>

#include "battle/model/BattleJson.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "engine/base/Director.h"
#include "lib/Colour.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/Me.h"

namespace game {
namespace {

constexpr int FULL_PARTY = 5;

// A missing key leaves the flag as it was, so a partial detail can't reset it; a value other than
// 1 clears it.
void readFlag(const JsonView& json, const char* key, bool& flag) {
    if (const JsonView value = json[key]) flag = value.asInt() == 1;
}

template <class T>
T* find(const std::map<int, RefPtr<T>>& units, int no) {
    const auto found = units.find(no);
    return found != units.end() ? found->second.get() : nullptr;
}

template <class T>
std::vector<Unit*> listOf(const std::map<int, RefPtr<T>>& units) {
    std::vector<Unit*> list;
    for (const auto& [no, unit] : units) list.push_back(unit);
    return list;
}

// By the drawn part of its foot board.
bool isTouched(const Unit* unit, Vec2 point) {
    const Node* root = unit->getRoot();
    const Node* board = unit->getFootBoard();
    if (!root || !board || !board->getBoundingBox().contains(root->convertToNodeSpace(point))) return false;
    const Vec2 onBoard = board->convertToNodeSpace(point);
    // The box was only a rough test; the picture's alpha decides. The height is turned round
    // because the node's y grows upwards while the picture's rows run downwards: on a board 60
    // high, a touch at y = 10 asks for 50.
    return pixelAt("footBoard_" + std::to_string(unit->getSize()) + ".png", {onBoard.x, board->getHeight() - onBoard.y},
                   Director::getInstance()->getContentScaleFactor())
               .a != 0;
}

}  // namespace

BattleData* BattleData::create() {
    return make<BattleData>();
}

// The units point at each other; none would ever go by itself.
BattleData::~BattleData() {
    for (Unit* unit : listOf(_heroes)) letGo(unit);
    for (Unit* unit : listOf(_monsters)) letGo(unit);
}

// --- What the server tells ---

void BattleData::setBattleData(const JsonView& json) {
    readFlag(json, "isTutorial", _isTutorial);
    readFlag(json, "isAltar", _isAltar);
    // Has to be known before the users are read: addHeroes takes slots from HERO_SLOT_LIMIT on
    // only in an arena.
    readFlag(json, "isArena", _isArena);
    read(json, "roomNo", _roomNo);
    read(json, "currentTime", _serverTime);
    read(json, "clearTime", _clearTime);
    readDungeon(json);
    // The map goes before the users, since addHero needs the start cells for heroes whose record
    // has no cell.
    if (const JsonView map = json["mapData"]) readMap(map);
    if (const JsonView users = json["userData"]) {
        // These users replace the whole party, so even a character who stays gets a new Hero. The
        // map is cleared afterwards because it has to hold the units while letGo works on them.
        for (Unit* unit : listOf(_heroes)) letGo(unit);
        _heroes.clear();
        addHeroes(users);
    }
    if (const JsonView monsters = json["monsterData"]) {
        // An arena's opponents came with the players.
        std::erase_if(_monsters, [this](const auto& entry) {
            if (entry.second->getUnitType() == UnitType::Hero) return false;
            letGo(entry.second);
            return true;
        });
        addMonsters(monsters);
    }
    if (const JsonView objects = json["tileObjectInfo"]) {
        _tileObjects.clear();
        for (const JsonView element : objects) {
            TileObject* object = TileObject::create(element);
            if (const JsonView time = element["addTime"]) object->addTime = time.asInt();
            _tileObjects.emplace_back(object);
        }
    }
    read(json["config"], "needRevivalPrice", _revivalPrice);
}

void BattleData::addMembers(const JsonView& json) {
    addHeroes(json["userData"]);
    addMonsters(json["monsterData"]);
}

void BattleData::editHero(int slot, const JsonView& json) {
    Hero* hero = getHero(slot);
    if (!hero) return;
    const bool wasConnected = hero->isConnected();
    hero->readDetail(json);
    hero->getCharacter()->setSlotNo(slot);
    // The server doesn't count it any more, not even after a return.
    if (!hero->isConnected()) hero->setVotesSurrender(false);
    if (hero->isConnected() != wasConnected) hero->updateHp(hero->getHp());
}

void BattleData::readDungeon(const JsonView& json) {
    read(json, "d_no", _dungeonNo);
    if (const JsonView name = json["d_name"]) {
        _dungeonName = name.asText();
        // The number was read above, so the name and the boss belong to the same dungeon. An
        // unknown dungeon gives boss number 0.
        const Dungeon* dungeon = gameData().findDungeon(_dungeonNo);
        _bossNo = dungeon ? dungeon->getBossNo() : 0;
    }
    read(json, "difficulty", _difficulty);
    readFlag(json, "isChallenge", _isChallenge);
}

void BattleData::readMap(const JsonView& map) {
    for (const JsonView cell : map["blockArea"]) _grid.setCost(parseCell(cell.asText()), BattleGrid::BLOCKED);
    _startCells.clear();
    // The order counts: a cell's place in this list is the slot that getStartCell looks up.
    for (const JsonView cell : map["characterIndex"]) _startCells.push_back(parseCell(cell.asText()));
}

// The keys carry the slots; a negative number or an empty record is passed over. Slots from
// HERO_SLOT_LIMIT on become monsters in an arena and are dropped elsewhere.
void BattleData::addHeroes(const JsonView& users) {
    if (!users.isObject()) return;
    for (auto user = users.begin(); user != users.end(); ++user) {
        const int slot = numberIn(user.key());
        if (slot < 0 || !*user) continue;
        if (slot < HERO_SLOT_LIMIT) {
            addHero(slot, *user);
        } else if (_isArena) {
            addMonster(slot, *user);
        }
    }
}

// The same character in the same slot is only edited, which keeps the Hero that others point to
// and leaves the cool times alone. For another character, the old hero is let go before the map
// drops it.
void BattleData::addHero(int slot, const JsonView& user) {
    Hero* present = getHero(slot);
    if (present && present->getCharacter()->getNo() == user["c_no"].asInt()) {
        editHero(slot, user);
        return;
    }
    if (present) letGo(present);

    Hero* hero = Hero::create(user);
    hero->getCharacter()->setSlotNo(slot);
    if (hero->getCell().isNone()) hero->setCell(getStartCell(slot));
    hero->loadPictures();
    _heroes[slot] = hero;

    // The player's own hero is known by the character's number; the slot is learnt from it here.
    // Cool times of other heroes are not taken in.
    const Character* me = myCharacter();
    if (!me || me->getNo() != hero->getCharacter()->getNo()) return;
    _mySlot = slot;
    addCoolTimes(user["coolTimeInfo"]);
}

void BattleData::addMonsters(const JsonView& monsters) {
    if (!monsters.isObject()) return;
    for (auto monster = monsters.begin(); monster != monsters.end(); ++monster)
        if (const int no = numberIn(monster.key()); no >= 0 && *monster) addMonster(no, *monster);
}

// A living monster stays as it is and the record is ignored. For a dead one, a record with hp 0
// changes nothing, while hp 500 puts a new Monster in its place.
void BattleData::addMonster(int no, const JsonView& record) {
    if (Monster* present = getMonster(no)) {
        // Only a dead one comes anew.
        if (!present->isDead() || record["hp"].asInt() < 1) return;
        letGo(present);
    }
    Monster* monster = Monster::createForBattle(record);
    monster->loadPictures();
    _monsters[no] = monster;
}

void BattleData::addCoolTimes(const JsonView& list) {
    for (const JsonView element : list) {
        CoolTime coolTime{.key = element["coolTimeKey"].asText(),
                          .coolTime = element["coolTime"].asDouble(),
                          .wholeTime = element["coolTime"].asDouble()};
        if (const JsonView useTime = element["useTime"]) coolTime.useTime = useTime.asInt();
        addCoolTime(std::move(coolTime));
    }
}

// The pointer leads into the list, so it must not be kept across a call of addCoolTime.
const CoolTime* BattleData::findCoolTime(std::string_view key) const {
    const auto found = std::find_if(_coolTimes.begin(), _coolTimes.end(),
                                    [key](const CoolTime& coolTime) { return coolTime.key == key; });
    return found == _coolTimes.end() ? nullptr : &*found;
}

void BattleData::addCoolTime(CoolTime coolTime) {
    std::erase_if(_coolTimes, [&](const CoolTime& other) { return other.key == coolTime.key; });
    _coolTimes.push_back(std::move(coolTime));
}

// Cuts the ties only: the caller still has to take the unit out of its map or put another in its
// place. Until this has run, the map must go on holding the unit.
void BattleData::letGo(Unit* unit) {
    unit->leaveBattle();
    if (Node* root = unit->getRoot()) root->removeFromParent();
    for (const auto& [slot, hero] : _heroes) hero->forget(unit);
    for (const auto& [no, monster] : _monsters) monster->forget(unit);
}

void BattleData::resetCoolTimes() {
    for (CoolTime& coolTime : _coolTimes) coolTime.coolTime = 0;
}

// --- Who is there ---

Hero* BattleData::getHero(int slot) const {
    return find(_heroes, slot);
}

Monster* BattleData::getMonster(int no) const {
    return find(_monsters, no);
}

// A Hero id can mean an arena's opponent, who is kept among the monsters, so it is looked up by
// slot.
Unit* BattleData::getUnit(UnitId id) const {
    if (id.type == UnitType::None) return nullptr;
    if (id.type == UnitType::Hero) return getUnitOfSlot(id.no);
    return getMonster(id.no);
}

Unit* BattleData::getUnitOfSlot(int no) const {
    if (no < HERO_SLOT_LIMIT) return getHero(no);
    return getMonster(no);
}

// The kind picks the map, not the units' own type: Monster also gives an arena's opponents. A kind
// that is neither Hero nor Monster gives both, heroes first.
std::vector<Combatant*> BattleData::getCombatants(UnitType kind) const {
    std::vector<Combatant*> list;
    if (kind != UnitType::Monster)
        for (const auto& [slot, hero] : _heroes) list.push_back(hero);
    if (kind != UnitType::Hero)
        for (const auto& [no, monster] : _monsters) list.push_back(monster);
    return list;
}

std::vector<Unit*> BattleData::getTeamOf(UnitId id) const {
    return isOnPlayersSide(id) ? listOf(_heroes) : listOf(_monsters);
}

std::vector<Unit*> BattleData::getEnemiesOf(UnitId id) const {
    return isOnPlayersSide(id) ? listOf(_monsters) : listOf(_heroes);
}

bool BattleData::isOwner() const {
    const Hero* me = getMyHero();
    return me && me->isOwner();
}

// One vote to give up closes the battle, as do five heroes, connected or not, and a boss below
// full HP, say 900 of 1000. A boss who isn't there counts as unhurt.
bool BattleData::isOpenToOthers() const {
    const bool isGivingUp =
        std::any_of(_heroes.begin(), _heroes.end(), [](const auto& entry) { return entry.second->votesSurrender(); });
    const Monster* boss = getMonster(_bossNo);
    const bool isBossHurt = boss && boss->getHp() < boss->getMaxHp();
    return !isGivingUp && !isBossHurt && _heroes.size() < FULL_PARTY;
}

int BattleData::countPlayers() const {
    return static_cast<int>(
        std::count_if(_heroes.begin(), _heroes.end(), [](const auto& entry) { return entry.second->isConnected(); }));
}

int BattleData::countLivingPlayers() const {
    return static_cast<int>(std::count_if(_heroes.begin(), _heroes.end(), [](const auto& entry) {
        return entry.second->isConnected() && !entry.second->isDead();
    }));
}

// With three start cells, slots 0 to 2 get theirs, while slots 3 and -1 get a default Cell.
Cell BattleData::getStartCell(int slot) const {
    const auto index = static_cast<size_t>(slot);
    return slot >= 0 && index < _startCells.size() ? _startCells[index] : Cell();
}

// --- What a touch hits ---

Hero* BattleData::getTouchedHero(Vec2 point) const {
    // Where boards overlap, the lowest slot wins. Dead heroes can be touched, unlike dead
    // monsters.
    for (const auto& [slot, hero] : _heroes)
        if (isTouched(hero, point)) return hero;
    return nullptr;
}

Monster* BattleData::getTouchedMonster(Vec2 point) const {
    for (const auto& [no, monster] : _monsters)
        if (!monster->isDead() && isTouched(monster, point)) return monster;
    return nullptr;
}

Unit* BattleData::getTouchedUnit(Vec2 point) const {
    if (Monster* monster = getTouchedMonster(point)) return monster;
    return getTouchedHero(point);
}

}  // namespace game
