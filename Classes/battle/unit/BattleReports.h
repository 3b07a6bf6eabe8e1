#pragma once

#include <string>
#include <vector>

#include "battle/model/UnitId.h"

namespace game {

class Monster;
class Unit;
struct TileImpact;

// What the server does with a report: shows it to the others, works on it, or both.
enum ReportUse { ST_SHOW, ST_PROCESS, ST_BOTH };

// What a client tells the others, and the server, of the running battle. Nothing leaves once the battle is over.
namespace report {

void move(int st, UnitId unit, Cell from, Cell to);

struct NormalAttack {
    int st = 0;
    UnitId unit;
    int orgAttSpd = 0;
    float forAttSpd = 0;
    std::vector<Hit> recUnitList;
    // Units whose cells are told besides.
    std::vector<const Unit*> syncDataList;
    Cell target;
    bool special = false;
};
void normalAttack(const NormalAttack& attack);

struct UseSkill {
    int st = 0;
    UnitId unit;
    // How far the skill is: "casting", "castCancel", "startSkill" or "endSkill".
    const char* skillType = "";
    int skillNo = 0;
    const Unit* targetUnit = nullptr;
    Cell target;
    std::vector<Hit> recUnitList;
    std::vector<Cell> blastPtList;
    std::vector<const Unit*> syncDataList;
};
void useSkill(const UseSkill& use);
void actionAddEffect(UnitId unit, int skillNo, const Unit* before, const Unit* next, Cell target,
                     int chainLightningCnt);
// Reports the effect of a buff skill. Without cells their list is left out.
void strikeThroughBuff(UnitId unit, int skillNo, const std::vector<Cell>& blastPtList,
                       const std::vector<Hit>& recUnitList);

void revival(UnitId unit);
void revivalCount(UnitId unit, Cell start);
struct Recovery {
    UnitId unit;
    bool isRoaming = false;
};
void regeneration(const std::vector<Recovery>& units);
void updateClearTime();
void symbol(UnitId unit, const std::string& symbolType);
void useQuickSlot(UnitId unit, int itemSlotNo, int count);
void tileImpact(const std::vector<TileImpact>& impacts);
void endTileObject(const std::string& key);
void beginTileAnimation(const std::string& key, float interval, float duration);
void endBuff(UnitId unit, const std::string& buffKey, const std::vector<Hit>& recUnitList);
void endCoolTime(UnitId unit, const std::string& key);
// Reports a tick of a buff. Without a list it concerns the unit alone.
void buffTick(UnitId unit, const std::string& buffKey, const std::vector<Hit>* recUnitList = nullptr);
void sendAggro(const Monster* monster);
void surrender(const char* unitType, int slot, bool vote);
void updatePattern(UnitId monster, float aiTime, int patternIndex, int patternDetailIndex);
// Reports where a unit stands here, since this client can't follow another one's move.
void syncError(UnitId unit, Cell cell);

}  // namespace report

}  // namespace game
