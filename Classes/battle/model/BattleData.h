#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/model/BattleGrid.h"
#include "battle/model/TileObject.h"
#include "battle/model/UnitId.h"
#include "engine/base/Ref.h"
#include "lib/JsonView.h"
#include "lib/Numbers.h"

namespace game {

class BCharacter;
class BattleField;
class Monster;
class Unit;

// What the player can't use again yet.
struct CoolTime {
    // What is resting: "SKILL" and a skill's number, or a quick slot's number.
    std::string key;
    // The server time, in milliseconds, when it was used; only until the first countdown.
    std::optional<int> useTime;
    double coolTime = 0;
    double coolTimeOrigin = 0;
};

// What a touch on the map means.
enum class kUnitMode { Normal, Skill, Cast };

// The battle that is running, as this client knows it.
class BattleData : public Ref {
public:
    // Slots below this are the player's own side.
    static constexpr int CHARACTER_SLOT_LIMIT = 5;

    using Characters = std::map<int, RefPtr<BCharacter>>;
    using Monsters = std::map<int, RefPtr<Monster>>;

    static BattleData* create();
    bool init() { return true; }

    // Takes in a part of the battle's detail; what it does not hold stays.
    void setBattleData(const JsonView& json);
    // Takes in those who join a running battle.
    void addBattleData(const JsonView& json);
    // Takes in a change of a character's connection or place.
    void editCharacter(int slot, const JsonView& json);

    // Whether events still go out to the others.
    void setIsBroadcast(bool broadcast) { _isBroadcast = broadcast; }
    bool getIsBroadcast() const { return _isBroadcast; }
    void setIsAltar(bool altar) { _isAltar = altar; }
    bool getIsAltar() const { return _isAltar; }
    void setIsArena(bool arena) { _isArena = arena; }
    bool getIsArena() const { return _isArena; }
    bool getIsTutorial() const { return _isTutorial; }
    int getRoomNo() const { return _roomNo; }
    int getDungeonNo() const { return _dungeonNo; }
    const std::string& getDungeonName() const { return _dungeonName; }
    int getBossNo() const { return _bossNo; }
    const std::string& getDifficulty() const { return _difficulty; }
    int getIsChallenge() const { return _isChallenge; }
    int getNeedRevivalDiamond() const { return _needRevivalDiamond; }
    // The server time, in milliseconds, when the battle's detail was made.
    int getServerTime() const { return _serverTime; }
    void setClearTime(int milliseconds) { _clearTime = milliseconds; }
    int getClearTime() const { return _clearTime; }
    void updateClearTime(int milliseconds) { _clearTime = addSafely(_clearTime, milliseconds); }
    void setUnitMode(kUnitMode mode) { _unitMode = mode; }
    kUnitMode getUnitMode() const { return _unitMode; }

    // Names the running battle's screen; null before and after. It tells when it leaves.
    void setBattleLayer(BattleField* field) { _battleLayer = field; }
    BattleField* getBattleLayer() const { return _battleLayer; }

    std::vector<CoolTime>& getCoolTimeList() { return _coolTimes; }
    // How long something rests; null for what can be used.
    const CoolTime* findCoolTime(std::string_view key) const;
    // Lets something rest, in place of what was known of it.
    void addCoolTime(CoolTime coolTime);
    void resetAllCoolTime();
    std::vector<RefPtr<TileObject>>& getTileObjectList() { return _tileObjects; }
    const BattleGrid& getMatrixDataList() const { return _grid; }
    void updateMatrixData2(Cell cell, int cost) { _grid.setCost(cell, cost); }

    // All characters by slot.
    const Characters& getAllCharacters() const { return _characters; }
    // All monsters by number; an arena's opponents by slot.
    const Monsters& getAllMonsters() const { return _monsters; }
    int getMySlotNo() const { return _mySlot; }
    // The character of a slot, or null.
    BCharacter* getCharacter(int slot) const;
    BCharacter* getMyCharacter() const { return getCharacter(_mySlot); }
    Monster* getMonster(int no) const;
    Unit* getUnit(UnitId id) const;
    Unit* getUnitOnlySlotNo(int no) const;
    // Whether a unit is on the player's side; whatever else stands there fights it.
    static bool isOnPlayersSide(UnitId id) { return id.type == UnitType::Character && id.no < CHARACTER_SLOT_LIMIT; }
    // The units on the side of a unit, and those on the other one.
    std::vector<Unit*> getAllTeam(UnitId id) const;
    std::vector<Unit*> getAllEnemy(UnitId id) const;
    // Whether this client runs the shared simulation.
    bool isOwner() const;

    // Whether a player from outside may still join.
    bool isOpenToOthers() const;

    // How many characters are connected.
    int getCurCharacterCnt() const;
    int getCurCharacterCntOfExceoptionDie() const;
    Cell getCharacterStartCoord(int slot) const;

    // The character whose foot board a point of the stage touches, or null.
    BCharacter* getTouchedCharacter(Vec2 point) const;
    Monster* getTouchedMonster(Vec2 point) const;
    Unit* getTouchedAllUnit(Vec2 point) const;

protected:
    ~BattleData() override;

private:
    void readMap(const JsonView& map);
    void readDungeon(const JsonView& json);
    void addCharacters(const JsonView& users);
    void addCharacter(int slot, const JsonView& user);
    void addMonsters(const JsonView& monsters);
    void addMonster(int no, const JsonView& record);
    void addCoolTimes(const JsonView& list);
    void letGo(Unit* unit);

    bool _isBroadcast = true;
    bool _isTutorial = false;
    bool _isAltar = false;
    bool _isArena = false;
    int _roomNo = 0;
    int _dungeonNo = 0;
    std::string _difficulty = "null";
    int _isChallenge = 0;
    int _bossNo = 0;
    int _clearTime = 0;
    int _serverTime = 0;
    std::string _dungeonName = "null";
    int _needRevivalDiamond = 0;
    kUnitMode _unitMode = kUnitMode::Normal;
    int _mySlot = -1;
    Characters _characters;
    Monsters _monsters;
    BattleGrid _grid;
    std::vector<Cell> _startCells;
    std::vector<CoolTime> _coolTimes;
    std::vector<RefPtr<TileObject>> _tileObjects;
    BattleField* _battleLayer = nullptr;
};

}  // namespace game
