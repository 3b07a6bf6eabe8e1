// The battle's rules: whom a landing skill strikes, and which cells its blast covers.

#include <algorithm>

#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/rules/BattleSkillLibrary.h"
#include "battle/rules/SkillShapes.h"
#include "battle/unit/SkillEffect.h"
#include "battle/unit/Unit.h"
#include "engine/base/Log.h"
#include "lib/Geometry.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

struct Landing {
    Unit& caster;
    Unit* target;
    int skillNo;
    Aim aim;
    const BattleGrid& grid;

    Cell getTargetCell() const { return target ? target->getCell() : Cell(); }
    // Player units are reached as far as the blast goes, monsters as far as the range.
    int getReach(const Unit& unit) const { return unit.getUnitType() == UnitType::Character ? aim.blast : aim.range; }
};

// --- Whom it strikes ---

void strike(Unit& unit, SkillResult& result) {
    result.targetUnitList.emplace_back(&unit);
    result.recUnitList.push_back({unit.getId()});
}

void target(const Landing& landing, SkillResult& result) {
    if (landing.target) strike(*landing.target, result);
}

// The server hears of it, but it is drawn nowhere.
void targetUnseen(const Landing& landing, SkillResult& result) {
    if (landing.target) result.recUnitList.push_back({landing.target->getId()});
}

using Test = bool (*)(const Landing& landing, const Unit& unit);

bool isStruck(const Landing& landing, const Unit& unit, bool enemy, Test test) {
    return BattleLibrary::isEnemy(&landing.caster, &unit) == enemy && !unit.isDead() && test(landing, unit);
}

template <Test test>
void enemies(const Landing& landing, SkillResult& result) {
    for (Unit* unit : BattleLibrary::getUnits(UnitType::None))
        if (isStruck(landing, *unit, true, test)) strike(*unit, result);
}

template <Test test>
void allies(const Landing& landing, SkillResult& result) {
    for (Unit* unit : BattleLibrary::getUnits(UnitType::None))
        if (isStruck(landing, *unit, false, test)) strike(*unit, result);
}

bool isAnywhere(const Landing&, const Unit&) {
    return true;
}

bool isAroundTargetUnit(const Landing& landing, const Unit& unit) {
    return BattleLibrary::isExistTargetInRange(landing.aim.blast, landing.getTargetCell(), &unit);
}

bool isAroundCaster(const Landing& landing, const Unit& unit) {
    return BattleLibrary::isExistTargetInCastRange(landing.aim.blast, &landing.caster, &unit);
}

bool isOutsideOfBlast(const Landing& landing, const Unit& unit) {
    return !isWithin(unit.getCell(), landing.aim.at, landing.aim.blast);
}

bool isInCharge(const Landing& landing, const Unit& unit) {
    return BattleLibrary::isExistTargetInRangeForCharge(landing.aim.at, &landing.caster, &unit);
}

bool isInArea(const Landing& landing, const Unit& unit) {
    return BattleLibrary::isExistTargetInRange2(landing.skillNo, landing.getReach(unit), landing.aim.at,
                                                &landing.caster, &unit);
}

bool isInRings(const Landing& landing, const Unit& unit) {
    return BattleLibrary::isExistTargetInRange2(landing.skillNo, landing.aim.range, landing.aim.at, &landing.caster,
                                                &unit);
}

bool isInCross(const Landing& landing, const Unit& unit) {
    return BattleLibrary::isExistTargetInRangeForCross(landing.skillNo, landing.aim.at, &landing.caster, &unit);
}

int countWaves(const Landing& landing, const Unit& unit) {
    return BattleLibrary::isExistTargetInRangeForBlowOfWave(landing.aim.blast, &landing.caster, &unit);
}

bool isInWaves(const Landing& landing, const Unit& unit) {
    return countWaves(landing, unit) > 0;
}

void enemiesInWaves(const Landing& landing, SkillResult& result) {
    enemies<isInWaves>(landing, result);
    for (size_t i = 0; i < result.recUnitList.size(); ++i)
        result.recUnitList[i].count = countWaves(landing, *result.targetUnitList[i]);
}

// Only its target, and that only while an eye is upon it.
void beholder(const Landing& landing, SkillResult& result) {
    if (BattleLibrary::isBeholder(landing.target) && isStruck(landing, *landing.target, true, isAroundCaster))
        strike(*landing.target, result);
}

// Who stands between two of the blasts is struck by both.
void enemiesAtAnchors(const Landing& landing, SkillResult& result) {
    for (const Cell anchor : anchorsAroundTarget(landing.aim))
        for (Unit* unit : BattleLibrary::getUnits(UnitType::None))
            if (isStruck(landing, *unit, true, isAnywhere) && isWithin(unit->getCell(), anchor, landing.aim.blast))
                strike(*unit, result);
}

// --- Which cells it covers ---

std::vector<BlastCell> atOnce(const Cells& cells) {
    std::vector<BlastCell> blast;
    for (const Cell cell : cells) blast.push_back({cell});
    return blast;
}

template <Cells (*getCells)(const Aim& aim)>
std::vector<BlastCell> untested(const Landing& landing) {
    return atOnce(getCells(landing.aim));
}

template <Cells (*getCells)(const Aim& aim)>
std::vector<BlastCell> onGround(const Landing& landing) {
    Cells cells = getCells(landing.aim);
    std::erase_if(cells, [&](Cell cell) { return !landing.grid.isFree(cell); });
    return atOnce(cells);
}

// A unit may stand where the ground is blocked.
template <Cells (*getCells)(const Aim& aim)>
std::vector<BlastCell> onGroundOrUnits(const Landing& landing) {
    Cells cells = getCells(landing.aim);
    std::erase_if(cells, [&](Cell cell) {
        return !BattleGrid::contains(cell) ||
               !(landing.grid.isFree(cell) || BattleLibrary::isExistAliveUnit(UnitType::None, cell));
    });
    return atOnce(cells);
}

constexpr float WAVE_DELAY = 0.1f;

template <Cells (*getCells)(const Aim& aim)>
std::vector<BlastCell> spreading(const Landing& landing) {
    std::vector<BlastCell> blast = onGroundOrUnits<getCells>(landing);
    const Aim& aim = landing.aim;
    std::erase_if(blast, [&](const BlastCell& cell) { return isWithin(cell.cell, aim.at, aim.half); });
    for (BlastCell& cell : blast) {
        const Cell offset = cell.cell - aim.at;
        const int ring = std::max(std::abs(offset.x), std::abs(offset.y)) - aim.half;
        cell.delay = static_cast<float>((ring + 1) / 2) * WAVE_DELAY;
    }
    return blast;
}

std::vector<BlastCell> waves(const Landing& landing) {
    const Cell step = STEPS[static_cast<size_t>(landing.caster.getDirection()) % STEPS.size()];
    std::vector<BlastCell> blast = atOnce(ray(landing.aim.from, step, landing.aim.half, landing.aim.blast));
    for (size_t i = 0; i < blast.size(); ++i) blast[i].delay = static_cast<float>(i) * WAVE_DELAY;
    return blast;
}

std::vector<BlastCell> sweeping(const Landing& landing) {
    return sweepOnGround(landing.grid, landing.aim, landing.aim.half, WAVE_DELAY);
}

Cells casterCell(const Aim& aim) {
    return {aim.from};
}

Cells targetCell(const Aim& aim) {
    return {aim.at};
}

// The free cell beside the caster that is nearest to the target, with room for both.
std::vector<BlastCell> besideCaster(const Landing& landing) {
    const Cell goal = landing.target ? landing.target->getCell() : Cell{0, 0};
    const int distance = landing.aim.half + 1 + (landing.target ? landing.target->getHalfSize() : 0);
    Cell best{0, 0};
    int shortest = 99999;
    for (const Cell cell : ringAround(landing.aim.from, distance)) {
        if (!landing.grid.isFree(cell) || distanceInTenths(cell, goal) >= shortest) continue;
        shortest = distanceInTenths(cell, goal);
        best = cell;
    }
    return {{best}};
}

// --- What each skill does ---

struct SkillRule {
    std::initializer_list<int> skills;
    BlastPlace place = BlastPlace::Nowhere;
    void (*strikeUnits)(const Landing& landing, SkillResult& result) = nullptr;
    std::vector<BlastCell> (*getBlast)(const Landing& landing) = nullptr;
};

constexpr auto NOWHERE = BlastPlace::Nowhere;
constexpr auto ON_UNITS = BlastPlace::OnUnits;
constexpr auto ON_CELLS = BlastPlace::OnCells;

const SkillRule RULES[] = {
    {{5,   7,   14,  15,  21,  22,  23,  24,  29,  30,  31,  38,  39,  40,  45,  46,  47,  48,  53,  56,  61,
      63,  69,  70,  71,  72,  73,  75,  80,  81,  92,  93,  95,  97,  103, 104, 105, 107, 108, 109, 111, 112,
      114, 115, 118, 119, 120, 121, 123, 134, 136, 138, 139, 140, 141, 142, 143, 144, 145, 151, 154},
     ON_UNITS,
     target},
    {{155}, NOWHERE, target},
    {{91}, ON_UNITS, target, besideCaster},
    {{157, 159, 160, 163, 164, 165}, NOWHERE, targetUnseen, untested<targetCell>},
    {{124}, ON_UNITS, beholder},

    {{8, 62, 64}, ON_UNITS, allies<isAroundCaster>},
    {{162}, ON_UNITS, allies<isAnywhere>},
    {{94}, NOWHERE, enemies<isAnywhere>},
    {{126, 127, 128, 129, 130, 131, 132, 133, 150, 156}, ON_UNITS, enemies<isAnywhere>},
    {{74, 113, 135, 137}, ON_UNITS, enemies<isAroundCaster>},
    {{96, 106, 116}, ON_CELLS, enemies<isAroundCaster>, untested<casterCell>},
    {{13, 110}, ON_UNITS, enemies<isAroundTargetUnit>},
    {{147}, NOWHERE, enemies<isOutsideOfBlast>},

    {{6, 146}, ON_UNITS, enemies<isInCharge>},
    {{37}, ON_CELLS, enemiesInWaves, waves},
    {{76, 100, 125}, ON_UNITS, enemies<isInArea>},
    {{77}, ON_CELLS, enemies<isInArea>, sweeping},
    {{98}, ON_CELLS, enemies<isInRings>, spreading<oddRings>},
    {{99}, ON_CELLS, enemies<isInRings>, spreading<evenRings>},
    {{101}, ON_CELLS, enemies<isInCross>, onGroundOrUnits<diagonalCross>},
    {{102}, ON_CELLS, enemies<isInCross>, onGroundOrUnits<uprightCross>},
    {{149}, ON_CELLS, enemiesAtAnchors, untested<anchorsAroundTarget>},

    // What they leave on the ground strikes later.
    {{32, 54, 55}, ON_CELLS, nullptr, onGroundOrUnits<targetCell>},
    {{16}, NOWHERE, nullptr, onGround<wallAtTarget>},
    {{78, 79, 82, 83, 84, 86, 87, 89, 90, 117, 122}, NOWHERE, nullptr, onGround<squareAroundTarget>},
    {{85, 88}, NOWHERE, nullptr, onGround<targetCell>},
    {{148, 152, 161}, NOWHERE, nullptr, onGround<frameAroundCaster>},
    {{153}, NOWHERE, nullptr, onGround<fiveAroundTarget>},
};

const SkillRule* findRule(int skillNo) {
    const auto* found = std::find_if(std::begin(RULES), std::end(RULES),
                                     [skillNo](const SkillRule& rule) { return isOneOf(skillNo, rule.skills); });
    return found == std::end(RULES) ? nullptr : found;
}

}  // namespace

SkillResult BattleSkillLibrary::getResultSkillEffect(const SkillEffect* effect) {
    const BattleData* battle = battleData();
    const Skill* skill = effect ? effect->getSkill() : nullptr;
    if (!battle || !skill || !effect->getUnit()) return {};
    const SkillRule* rule = findRule(skill->getNo());
    if (!rule) {
        LOG_WARNING("BattleSkillLibrary::getResultSkillEffect()에다가 %s(%d) 스킬을 추가 하세요",
                    skill->getName().c_str(), skill->getNo());
        return {};
    }

    Unit& caster = *effect->getUnit();
    const Landing landing{caster, effect->getTargetUnit(), skill->getNo(),
                          Aim::create(caster.getCell(), caster.getHalfSize(), effect->getTargetPt(), skill->getRange(),
                                      skill->getBlastRange()),
                          battle->getMatrixDataList()};
    SkillResult result;
    if (rule->strikeUnits) rule->strikeUnits(landing, result);
    if (rule->getBlast) result.targetPtList = rule->getBlast(landing);
    const bool isBlocked = rule->place == BlastPlace::OnCells && result.targetPtList.empty();
    result.place = isBlocked ? BlastPlace::Nowhere : rule->place;
    return result;
}

}  // namespace game
