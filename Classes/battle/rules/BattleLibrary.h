#pragma once

#include <string>
#include <vector>

#include "battle/model/BattleData.h"
#include "battle/model/Buff.h"
#include "battle/unit/AnimationProtocol.h"

namespace game {

class NormalAttackEffect;
class Skill;
class Unit;

// A tile object's tick, as it is reported to the server.
struct TileImpact {
    std::string tileObjectKey;
    TileObject::Type type = TileObject::Type::Other;
    UnitId sender;
    int skillNo = 0;
    std::vector<Hit> hits;
};

// The battle's rules: who reaches whom, what buffs forbid, how fast a unit is. They only read the running battle,
// except where a function says so. Unless noted, a null unit fails a test and a choice without candidates gives null or
// no cell.
class BattleLibrary {
public:
    // --- Cells ---
    static bool isValidOneCoord(const BattleGrid& grid, Cell cell) { return grid.isFree(cell); }
    // Whether a unit of that size that stands on `from` may stand on `to`.
    static bool isValidCoordInSize(const BattleGrid& grid, Cell from, Cell to, int size);

    // --- Reach: a unit is reached when its square of cells is touched ---
    static bool isExistTargetInAttRange(const Unit* unit, const Unit* target);
    static bool isExistTargetInCastRange(int range, const Unit* unit, const Unit* target);
    static bool isExistTargetInRange(int range, Cell cell, const Unit* target);
    static bool isExistTargetInSight(const Monster* monster, const BCharacter* character);

    // --- Who is there: None stands for both kinds, player units first ---
    static std::vector<Unit*> getUnits(UnitType type);
    static Unit* isExistUnit(UnitType type, Cell cell);
    static bool isExistAliveUnit(UnitType type, Cell cell);
    static std::vector<Hit> getUnitContainRange(int range, Cell cell, const std::vector<Unit*>& units, bool withDead);
    static Unit* getDistanceUnitContainRange(int range, const Unit* unit, const std::vector<Unit*>& units);
    static Unit* getNearUnitContainRange(int range, const Unit* unit, const std::vector<Unit*>& units);
    // The nearest living player unit, if the monster sees it.
    static BCharacter* getTargetCharacter(const Monster* monster);

    // --- Where a unit goes to reach a target; nowhere when it stands there already ---
    static Cell getTargetCoord(const BattleGrid& grid, Cell from, int range, Cell target, int size);
    // Where a unit that needs room itself goes to reach a target.
    static Cell getTargetCoord2(const BattleGrid& grid, Cell from, int range, Cell target, int size);
    static Cell getTargetCoordOfCharacter(const BCharacter* character, const Unit* target, bool useSkill);
    static Cell getTargetCoordForSkillRuin(const BCharacter* character, const Unit* target);

    // --- Sides ---
    static bool isEnemy(const Unit* a, const Unit* b);
    static bool isEnemy(UnitId a, const Unit* b);

    // --- Areas ---
    // Whether a charging unit may take one more step.
    static bool isValidCharge(UnitId unit, int half, Cell cell, Direction direction);
    static int getSkillRange(int skillNo, int range);
    // Where a unit's bullets begin: the point of the map before its hands.
    static Vec2 getBulletStartPt(const Unit* unit);
    static bool isExistTargetInRange2(int skillNo, int n, Cell point, const Unit* caster, const Unit* target);
    static bool isExistTargetInRangeForCross(int skillNo, Cell point, const Unit* caster, const Unit* target);
    static bool isExistTargetInRangeForCharge(Cell point, const Unit* caster, const Unit* target);
    // How many of a blow's waves reach the target.
    static int isExistTargetInRangeForBlowOfWave(int n, const Unit* caster, const Unit* target);
    static bool isExistTargetInRangeForExceptNormalAtt(const NormalAttackEffect* effect, const Unit* target);

    // --- What buffs forbid ---
    static bool isValidTouched(const Unit* unit);
    static bool isValidAttack(const Unit* unit);
    static bool isValidMove(const Unit* unit);
    static bool isValidUseSkill(const Unit* unit, const Skill* skill);
    static bool isValidUseItem(const Unit* unit);
    static bool isSilence(const Unit* unit);
    static bool isCurseOfWitch(const Unit* unit);
    static bool isBeholder(const Unit* unit);
    // Who provokes a unit; null when nobody does.
    static Unit* isProvoke(const Unit* unit);
    static bool isMagicUpgradeOfFireball(const Unit* unit);
    // Draws, with a chance in percent, whether a unit frees itself from what hinders its steps.
    static bool isValidPuriMove(const Unit* unit, int chancePercent);

    // --- Ends of buffs; these two act on the battle ---
    // Reports and removes a unit's concentration.
    static void checkConcentrationAndRemove(Unit* unit);
    // Whom the end of a mark reaches; on the owner's client it strikes them.
    static std::vector<Hit> getEndBuffImpact(Unit* unit, const Buff* buff);
    static TileImpact getTileImpactTickForTileObject(const TileObject& object);

    // --- Durations in seconds: of an attack, a cast, a step to the next cell ---
    static float getAttSpd(const Unit* unit, int attSpeed, const BuffList& buffs);
    static float getCastSpd(int castSpeed, float castTime, const BuffList& buffs);
    static float getMoveSpd(int moveSpeed, const BuffList& buffs);

    // What an emote says: in the bubble over a unit, or on its button.
    static std::string getSymbolName(std::string_view symbol, bool bubble);
};

}  // namespace game
