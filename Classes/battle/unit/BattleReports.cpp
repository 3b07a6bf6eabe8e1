/*
 * Turns what happens in the battle into reports for the other clients and sends them. A public
 * function fills a map with what is special to its event; sendOfUnit adds the acting unit, and
 * broadcastForBattle adds the type, the state and, through address, the room, the sender and the
 * receivers, then passes the map to NetworkManager. Events without a single acting unit go to
 * broadcastForBattle directly. Without a battle, or while its reporting is off, a report is
 * dropped silently, so callers needn't check. Nothing here changes the battle itself.
 */
#include "battle/unit/BattleReports.h"

#include "battle/model/BattleJson.h"
#include "battle/rules/TileRules.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "constants/PushKeys.h"
#include "constants/RelayTypes.h"
#include "engine/storage/Settings.h"
#include "model/SkillNumbers.h"
#include "network/NetworkManager.h"

namespace game::report {
namespace {

// --- The parts of reports ---

void setUnit(ValueMap& report, UnitId unit, const char* type = "unitType", const char* no = "no") {
    report.set(type, letterOf(unit.type));
    report.set(no, unit.no);
}

// Null is allowed: the report then still has both keys, with the letter of UnitType::None and
// number -1.
void setUnit(ValueMap& report, const Unit* unit, const char* type, const char* no) {
    setUnit(report, unit ? unit->getId() : UnitId{UnitType::None, -1}, type, no);
}

void setTarget(ValueMap& report, Cell cell) {
    report.set("targetX", cell.x);
    report.set("targetY", cell.y);
}

Value hitList(const std::vector<Hit>& hits, const char* no = "recNo") {
    ValueList list;
    for (const Hit& hit : hits) {
        ValueMap entry;
        setUnit(entry, hit.unit, "recUnitType", no);
        // The count is left out unless it is positive: 3 gives "recCnt" 3, while 0 gives an entry
        // with only the unit.
        if (hit.count > 0) entry.set("recCnt", hit.count);
        list.emplace_back(std::move(entry));
    }
    return list;
}

Value cellList(const std::vector<Cell>& cells) {
    ValueList list;
    for (const Cell cell : cells) list.push_back(writeCell(cell));
    return list;
}

Value place(UnitId unit, Cell cell) {
    ValueMap entry{{"x", cell.x}, {"y", cell.y}};
    setUnit(entry, unit);
    return entry;
}

// The cells are read at this moment, so they tell where the units stand when the report is built.
// The list must not hold null.
Value placeList(const std::vector<const Unit*>& units) {
    ValueList list;
    for (const Unit* unit : units) list.push_back(place(unit->getId(), unit->getCell()));
    return list;
}

// Whatever is not a terrain goes out as a skill.
const char* nameOf(TileObject::Type type) {
    return type == TileObject::Type::Terrain ? "TERRAIN" : "SKILL";
}

Value impactEntry(const TileImpact& impact) {
    ValueMap entry{{"tileObjectKey", impact.tileObjectKey},
                   {"type", nameOf(impact.type)},
                   {"skillNo", impact.skillNo},
                   {"recUnitList", hitList(impact.hits)}};
    // A terrain is nobody's.
    const bool hasSender = impact.sender.type != UnitType::None;
    entry.set("sendUnitType", hasSender ? letterOf(impact.sender.type) : "");
    entry.set("sendUnitNo", impact.sender.no);
    return entry;
}

// --- Sending ---

// Says who reports, and to whom; the owner tells the time, too.
void address(ValueMap& report, const BattleData& battle) {
    report.set("sKey", KEY_BFB);
    report.set("roomNo", battle.getRoomNo());
    const int userNo = Settings::getInstance()->getInt("userNo");
    ValueList users;
    // Each hero's user becomes a receiver, the player's own and disconnected ones too; an arena's
    // opponents are not in this map. The sender's number and slot are set only if a hero belongs
    // to the user number in the settings.
    for (const auto& [slot, hero] : battle.getAllHeroes()) {
        const int user = hero->getCharacter()->getUserNo();
        users.emplace_back(user);
        if (user != userNo) continue;
        report.set("userNo", userNo);
        report.set("slotNo", slot);
        if (hero->isOwner()) report.set("ct", battle.getClearTime());
    }
    report.set("userList", std::move(users));
}

void broadcastForBattle(const char* type, int st, ValueMap report) {
    const BattleData* battle = battleData();
    // Checked before anything is added, since address needs a battle to read from.
    if (!battle || !battle->isReporting()) return;
    report.set("type", type);
    report.set("st", st);
    address(report, *battle);
    NetworkManager::getInstance()->send({std::move(report)}, false);
}

// Takes the keys "unitType" and "no" for the acting unit. Other units in the same report need keys
// of their own, such as "recNo" or "targetNo", or they would collide with it.
void sendOfUnit(const char* type, int st, UnitId unit, ValueMap report) {
    setUnit(report, unit);
    broadcastForBattle(type, st, std::move(report));
}

}  // namespace

// --- What units do ---

void move(int st, UnitId unit, Cell from, Cell to) {
    // "x" and "y" are where the step begins, "targetX" and "targetY" where it leads.
    ValueMap report{{"x", from.x}, {"y", from.y}};
    setTarget(report, to);
    sendOfUnit(TYPE_MOVE, st, unit, std::move(report));
}

void normalAttack(const NormalAttack& attack) {
    ValueMap report{{"orgAttSpd", attack.orgAttSpd},
                    {"forAttSpd", static_cast<double>(attack.forAttSpd)},
                    {"recUnitList", hitList(attack.recUnitList)},
                    {"syncDataList", placeList(attack.syncDataList)}};
    setTarget(report, attack.target);
    // The key is there only for a special attack; an ordinary one has no "spk" at all.
    if (attack.special) report.set("spk", 1);
    sendOfUnit(TYPE_NORMAL_ATTACK, attack.st, attack.unit, std::move(report));
}

// The target goes out both as a unit and as a cell. Only the key of the hit units' numbers varies:
// a monster's SKILL_UNLEASHED_POWER writes "recUnitNo", the same skill used by a hero "recNo".
void useSkill(const UseSkill& use) {
    // The receivers look for another name there.
    const bool isLiberty = use.skillNo == SKILL_UNLEASHED_POWER && use.unit.type == UnitType::Monster;
    ValueMap report{{"skillType", use.skillType},
                    {"skillNo", use.skillNo},
                    {"recUnitList", hitList(use.recUnitList, isLiberty ? "recUnitNo" : "recNo")},
                    {"blastPtList", cellList(use.blastPtList)},
                    {"syncDataList", placeList(use.syncDataList)}};
    setUnit(report, use.targetUnit, "targetUnitType", "targetNo");
    setTarget(report, use.target);
    sendOfUnit(TYPE_USE_SKILL, use.st, use.unit, std::move(report));
}

// Either end of the jump may be null and is then written as no unit with number -1, so the keys
// are there in each case.
void actionAddEffect(UnitId unit, int skillNo, const Unit* before, const Unit* next, Cell target,
                     int chainLightningCnt) {
    ValueMap report{{"skillNo", skillNo}, {"dataList", ValueMap{{"chainLightningCnt", chainLightningCnt}}}};
    setUnit(report, before, "beforeTargetUnitType", "beforeTargetNo");
    setUnit(report, next, "nextTargetUnitType", "nextTargetNo");
    setTarget(report, target);
    sendOfUnit(TYPE_ACTION_ADD_EFFECT, ST_SHOW, unit, std::move(report));
}

// The hit list is sent even when it is empty, the blast cells only when there are some.
void strikeThroughBuff(UnitId unit, int skillNo, const std::vector<Cell>& blastPtList,
                       const std::vector<Hit>& recUnitList) {
    ValueMap report{{"skillNo", skillNo}, {"recUnitList", hitList(recUnitList)}};
    if (!blastPtList.empty()) report.set("blastPtList", cellList(blastPtList));
    sendOfUnit(TYPE_ACTION_ADD_EFFECT_FOR_BUFF, ST_SHOW, unit, std::move(report));
}

void updatePattern(UnitId monster, float aiTime, int patternIndex, int patternDetailIndex) {
    sendOfUnit(TYPE_UPDATE_PATTERN, ST_SHOW, monster,
               {{"aiTime", static_cast<double>(aiTime)},
                {"patternIndex", patternIndex},
                {"patternDetailIndex", patternDetailIndex}});
}

// The unit stands only inside the list, in the same form as the entries of normalAttack and
// useSkill, and not at the top of the report. That is why this doesn't go through sendOfUnit.
void syncError(UnitId unit, Cell cell) {
    broadcastForBattle(KEY_SYNC_ERROR, ST_BOTH, {{"syncDataList", ValueList{place(unit, cell)}}});
}

// --- What the player does beside ---

void revival(UnitId unit) {
    sendOfUnit(TYPE_REVIVAL, ST_PROCESS, unit, {{"revivalType", "cash"}});
}

void symbol(UnitId unit, const std::string& symbolType) {
    sendOfUnit(TYPE_SYMBOL, ST_SHOW, unit, {{"symbolType", symbolType}});
}

void useQuickSlot(UnitId unit, int itemSlotNo, int count) {
    sendOfUnit(TYPE_USE_QUICK_SLOT, ST_PROCESS, unit, {{"itemSlotNo", itemSlotNo}, {"count", count}});
}

// Fills "unitType" and "no" itself, since it is given a letter and a slot instead of a UnitId.
void surrender(const char* unitType, int slot, bool vote) {
    broadcastForBattle(TYPE_SURRENDER, ST_BOTH, {{"unitType", unitType}, {"no", slot}, {"surren", vote ? 1 : 0}});
}

// --- What time does ---

void revivalCount(UnitId unit, Cell start) {
    sendOfUnit(TYPE_REVIVAL_COUNT, ST_PROCESS, unit, {{"startX", start.x}, {"startY", start.y}});
}

// All recoveries share one report, and none is sent for an empty list. "isRoaming" is written only
// where it is true.
void regeneration(const std::vector<Recovery>& units) {
    if (units.empty()) return;
    ValueList list;
    for (const auto& [unit, isRoaming] : units) {
        ValueMap entry;
        setUnit(entry, unit, "recUnitType", "recNo");
        if (isRoaming) entry.set("isRoaming", 1);
        list.emplace_back(std::move(entry));
    }
    broadcastForBattle(TYPE_REGENERATION, ST_PROCESS, {{"recUnitList", std::move(list)}});
}

// The battle is checked here as well, because its time is read before broadcastForBattle makes its
// own check. Setting "ct" here sends the time even if the player's hero is not the owner.
void updateClearTime() {
    if (const BattleData* battle = battleData())
        broadcastForBattle(TYPE_UPDATE_CLEAR_TIME, ST_SHOW, {{"ct", battle->getClearTime()}});
}

// Impacts are bundled: three of them make one report with three entries, and none make no report.
void tileImpact(const std::vector<TileImpact>& impacts) {
    if (impacts.empty()) return;
    ValueList list;
    for (const TileImpact& impact : impacts) list.push_back(impactEntry(impact));
    broadcastForBattle(TYPE_TILE_IMPACT, ST_PROCESS, {{"tileImpactList", std::move(list)}});
}

void endTileObject(const std::string& key) {
    broadcastForBattle(TYPE_END_TILE_OBJECT, ST_PROCESS, {{"tileObjectKey", key}});
}

void beginTileAnimation(const std::string& key, float interval, float duration) {
    broadcastForBattle(TYPE_BEGIN_TILE_ANIMATION, ST_PROCESS,
                       {{"tileObjectKey", key},
                        {"interval", static_cast<double>(interval)},
                        {"duration", static_cast<double>(duration)}});
}

void endBuff(UnitId unit, const std::string& buffKey, const std::vector<Hit>& recUnitList) {
    sendOfUnit(TYPE_END_BUFF, ST_PROCESS, unit, {{"buffKey", buffKey}, {"recUnitList", hitList(recUnitList)}});
}

void endCoolTime(UnitId unit, const std::string& key) {
    sendOfUnit(TYPE_END_COOL_TIME, ST_PROCESS, unit, {{"coolTimeKey", key}});
}

// Null and empty differ: null leaves "recUnitList" out, while an empty vector sends an empty list.
void buffTick(UnitId unit, const std::string& buffKey, const std::vector<Hit>* recUnitList) {
    ValueMap report{{"buffKey", buffKey}};
    if (recUnitList) report.set("recUnitList", hitList(*recUnitList));
    sendOfUnit(TYPE_DOT_CYCLE, ST_PROCESS, unit, std::move(report));
}

// Here "recUnitList" is a map keyed by slot, not a list as in the other reports. A row of slot 2
// with aggro 150 becomes "2" with "recNo" 2 and "aggro" 150. The unit type is fixed because the
// rows go by slot.
void sendAggro(const Monster* monster) {
    ValueMap table;
    for (const auto& [slot, row] : monster->getAggro())
        table.set(std::to_string(slot), ValueMap{{"recUnitType", "C"}, {"recNo", slot}, {"aggro", row.aggro}});
    sendOfUnit(TYPE_SEND_AGGRO, ST_PROCESS, monster->getId(), {{"recUnitList", std::move(table)}});
}

}  // namespace game::report
