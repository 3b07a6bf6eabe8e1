#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/model/Battleground.h"
#include "battle/model/TileObject.h"
#include "engine/base/Ref.h"
#include "lib/JsonView.h"
#include "lib/Numbers.h"

namespace game {

class Hero;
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
    double wholeTime = 0;
};

// What a touch on the map orders the player's hero to do.
enum class OrderMode {
    Normal,   // walk, or attack
    Aiming,   // use the chosen skill there
    Casting,  // break the cast off, then as `Normal`
};

// The battle that is running, as this client knows it.
class BattleData : public Battleground {
public:
    using Heroes = std::map<int, RefPtr<Hero>>;
    using Monsters = std::map<int, RefPtr<Monster>>;

    static BattleData* create();
    bool init() { return true; }

    // Takes in a part of the battle's detail; what it does not hold stays.
    void setBattleData(const JsonView& json);
    // Takes in those who join a running battle.
    void addMembers(const JsonView& json);
    // Takes in a change of a hero's connection or place.
    void editHero(int slot, const JsonView& json);

    // Whether events still go out to the others.
    void setReporting(bool broadcast) { _isReporting = broadcast; }
    bool isReporting() const { return _isReporting; }
    void setAltar(bool altar) { _isAltar = altar; }
    bool isAltar() const { return _isAltar; }
    bool isTutorial() const { return _isTutorial; }
    int getRoomNo() const { return _roomNo; }
    int getDungeonNo() const { return _dungeonNo; }
    const std::string& getDungeonName() const { return _dungeonName; }
    int getBossNo() const { return _bossNo; }
    const std::string& getDifficulty() const { return _difficulty; }
    bool isChallenge() const { return _isChallenge; }
    int64_t getRevivalPrice() const { return _revivalPrice; }
    // The server time, in milliseconds, when the battle's detail was made.
    int getServerTime() const { return _serverTime; }
    void setClearTime(int milliseconds) { _clearTime = milliseconds; }
    int getClearTime() const { return _clearTime; }
    void updateClearTime(int milliseconds) { _clearTime = addSafely(_clearTime, milliseconds); }
    void setOrderMode(OrderMode mode) { _orderMode = mode; }
    OrderMode getOrderMode() const { return _orderMode; }

    // Names the running battle's screen; null before and after. It tells when it leaves.
    void setField(BattleField* field) { _field = field; }
    BattleField* getField() const { return _field; }

    std::vector<CoolTime>& getCoolTimes() { return _coolTimes; }
    // How long something rests; null for what can be used.
    const CoolTime* findCoolTime(std::string_view key) const;
    // Lets something rest, in place of what was known of it.
    void addCoolTime(CoolTime coolTime);
    void resetCoolTimes();
    std::vector<RefPtr<TileObject>>& getTileObjects() { return _tileObjects; }

    // All heroes by slot.
    const Heroes& getAllHeroes() const { return _heroes; }
    // All monsters by number; an arena's opponents by slot.
    const Monsters& getAllMonsters() const { return _monsters; }
    int getMySlotNo() const { return _mySlot; }
    // The hero of a slot, or null.
    Hero* getHero(int slot) const;
    Hero* getMyHero() const { return getHero(_mySlot); }
    Monster* getMonster(int no) const;
    std::vector<Combatant*> getCombatants(UnitType kind) const override;
    Unit* getUnit(UnitId id) const;
    Unit* getUnitOfSlot(int no) const;
    // The units on the side of a unit, and those on the other one.
    std::vector<Unit*> getTeamOf(UnitId id) const;
    std::vector<Unit*> getEnemiesOf(UnitId id) const;
    // Whether this client runs the shared simulation.
    bool isOwner() const;

    // Whether a player from outside may still join.
    bool isOpenToOthers() const;

    // How many heroes are connected.
    int countPlayers() const;
    int countLivingPlayers() const;
    Cell getStartCell(int slot) const;

    // The hero whose foot board a point of the stage touches, or null.
    Hero* getTouchedHero(Vec2 point) const;
    Monster* getTouchedMonster(Vec2 point) const;
    Unit* getTouchedUnit(Vec2 point) const;

protected:
    ~BattleData() override;

private:
    void readMap(const JsonView& map);
    void readDungeon(const JsonView& json);
    void addHeroes(const JsonView& users);
    void addHero(int slot, const JsonView& user);
    void addMonsters(const JsonView& monsters);
    void addMonster(int no, const JsonView& record);
    void addCoolTimes(const JsonView& list);
    void letGo(Unit* unit);

    bool _isReporting = true;
    bool _isTutorial = false;
    bool _isAltar = false;
    int _roomNo = 0;
    int _dungeonNo = 0;
    std::string _difficulty = "null";
    bool _isChallenge = false;
    int _bossNo = 0;
    int _clearTime = 0;
    int _serverTime = 0;
    std::string _dungeonName = "null";
    int64_t _revivalPrice = 0;
    OrderMode _orderMode = OrderMode::Normal;
    int _mySlot = -1;
    Heroes _heroes;
    Monsters _monsters;
    std::vector<Cell> _startCells;
    std::vector<CoolTime> _coolTimes;
    std::vector<RefPtr<TileObject>> _tileObjects;
    BattleField* _field = nullptr;
};

}  // namespace game
