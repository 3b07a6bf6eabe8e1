/*
 * Turns a landed skill into the units it strikes, the hits to report and the cells to draw.
 * landSkill looks up the skill's rule, gathers caster, target and aim in a Landing, and passes
 * that to the rule's two functions: one fills the struck units and hits, the other returns the
 * blast cells. Most of these functions are templates that combine a loop over units with a test,
 * or a cell filter with a shape. Striking and drawing are worked out separately, so a change to
 * one doesn't move the other.
 */
#include "battle/rules/SkillLandings.h"

#include <algorithm>

#include "battle/rules/Reach.h"
#include "battle/rules/SkillAreas.h"
#include "battle/rules/SkillShapes.h"
#include "engine/base/Log.h"
#include "lib/Geometry.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

// Lives only during one landSkill call, as it refers to the caller's ground and caster. The target
// may be null.
struct Landing {
    const Battleground& ground;
    Combatant& caster;
    Combatant* target;
    int skillNo;
    Aim aim;

    Cell getTargetCell() const { return target ? target->getCell() : Cell(); }
    // Heroes are reached as far as the blast goes, monsters as far as the range.
    int getReach(const Combatant& unit) const { return unit.getUnitType() == UnitType::Hero ? aim.blast : aim.range; }
};

// --- Whom it strikes ---

void strike(Combatant& unit, SkillResult& result) {
    // Both lists grow together, so the same index means the same unit in each. enemiesInWaves
    // depends on that.
    result.struck.emplace_back(&unit);
    result.hits.push_back({unit.getId()});
}

void target(const Landing& landing, SkillResult& result) {
    // Neither side nor life is checked here: a given target is struck even if it is an ally or
    // dead.
    if (landing.target) strike(*landing.target, result);
}

// The server hears of it, but it is drawn nowhere.
void targetUnseen(const Landing& landing, SkillResult& result) {
    // Adds a hit without a struck unit, so after this the two lists no longer match by index.
    if (landing.target) result.hits.push_back({landing.target->getId()});
}

using Test = bool (*)(const Landing& landing, const Combatant& unit);

bool isStruck(const Landing& landing, const Combatant& unit, bool enemy, Test test) {
    // Passing false for enemy selects the caster's own side, which includes the caster itself. The
    // dead are left out either way.
    return isEnemy(&landing.caster, &unit) == enemy && !unit.isDead() && test(landing, unit);
}

// The test is a template argument, so that each combination becomes a plain function whose address
// fits in the rule table.
template <Test test>
void enemies(const Landing& landing, SkillResult& result) {
    for (Combatant* unit : landing.ground.getCombatants(UnitType::None))
        if (isStruck(landing, *unit, true, test)) strike(*unit, result);
}

template <Test test>
void allies(const Landing& landing, SkillResult& result) {
    for (Combatant* unit : landing.ground.getCombatants(UnitType::None))
        if (isStruck(landing, *unit, false, test)) strike(*unit, result);
}

bool isAnywhere(const Landing&, const Combatant&) {
    return true;
}

bool isAroundTargetUnit(const Landing& landing, const Combatant& unit) {
    // Measured from the target unit's own cell, not from the aimed cell.
    return isInRange(landing.aim.blast, landing.getTargetCell(), &unit);
}

bool isAroundCaster(const Landing& landing, const Combatant& unit) {
    // Counted from the caster's edge, as isInRange adds the half sizes of both units to the blast.
    return isInRange(landing.aim.blast, &landing.caster, &unit);
}

bool isOutsideOfBlast(const Landing& landing, const Combatant& unit) {
    // Goes by the unit's centre cell alone. A wide unit that merely touches the shelter with its
    // edge is still struck.
    return !isWithin(unit.getCell(), landing.aim.at, landing.aim.blast);
}

bool isInItsCharge(const Landing& landing, const Combatant& unit) {
    return isInCharge(landing.aim.at, landing.caster, unit);
}

bool isInItsArea(const Landing& landing, const Combatant& unit) {
    // The reach differs from unit to unit, so the area is built anew for each one tested.
    return isInArea(landing.skillNo, landing.getReach(unit), landing.aim.at, landing.caster, unit);
}

bool isInItsRings(const Landing& landing, const Combatant& unit) {
    // Takes the range for heroes and monsters alike, unlike isInItsArea. It becomes the number of
    // rings around the middle that are looked at.
    return isInArea(landing.skillNo, landing.aim.range, landing.aim.at, landing.caster, unit);
}

bool isInItsCross(const Landing& landing, const Combatant& unit) {
    return isInCross(landing.skillNo, landing.aim.at, landing.caster, unit);
}

bool isInItsWaves(const Landing& landing, const Combatant& unit) {
    return countWaves(landing.aim.blast, landing.caster, unit) > 0;
}

void enemiesInWaves(const Landing& landing, SkillResult& result) {
    enemies<isInItsWaves>(landing, result);
    // Needs the hits and struck units from the line above, index for index. Each unit was let in
    // with a count above 0, so every hit here counts at least 1.
    for (size_t i = 0; i < result.hits.size(); ++i)
        result.hits[i].count = countWaves(landing.aim.blast, landing.caster, *result.struck[i]);
}

// Only its target, and that only while an eye is upon it.
void beholder(const Landing& landing, SkillResult& result) {
    // The buff is looked for on the target, not on the caster. The target must also be a living
    // enemy within the blast, counted from the caster's edge.
    if (landing.target && landing.target->hasBuff("beholder") &&
        isStruck(landing, *landing.target, true, isAroundCaster))
        strike(*landing.target, result);
}

// Who stands between two of the blasts is struck by both.
void enemiesAtAnchors(const Landing& landing, SkillResult& result) {
    // A unit near two anchors gets two entries in both lists, so the hits must not be thinned out
    // to one per unit. isAnywhere leaves only the checks of side and life to isStruck; the
    // distance to each anchor is tested beside it.
    for (const Cell anchor : anchorsAroundTarget(landing.aim))
        for (Combatant* unit : landing.ground.getCombatants(UnitType::None))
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
    // Cells stay in the list even when blocked or off the grid. A shape that yields at least one
    // cell therefore keeps its place on the cells in landSkill.
    return atOnce(getCells(landing.aim));
}

template <Cells (*getCells)(const Aim& aim)>
std::vector<BlastCell> onGround(const Landing& landing) {
    Cells cells = getCells(landing.aim);
    // Can empty the list when all the ground is blocked.
    std::erase_if(cells, [&](Cell cell) { return !landing.ground.getGrid().isFree(cell); });
    return atOnce(cells);
}

// A unit may stand where the ground is blocked.
template <Cells (*getCells)(const Aim& aim)>
std::vector<BlastCell> onGroundOrUnits(const Landing& landing) {
    Cells cells = getCells(landing.aim);
    std::erase_if(cells, [&](Cell cell) {
        // Being on the grid is asked first, so a cell outside is dropped even if a unit is said to
        // stand there.
        return !BattleGrid::contains(cell) || !(landing.ground.getGrid().isFree(cell) || landing.ground.isTaken(cell));
    });
    return atOnce(cells);
}

// The delay from one wave to the next, shared by rings, straight waves and sweeps.
constexpr float WAVE_DELAY = 0.1f;

template <Cells (*getCells)(const Aim& aim)>
std::vector<BlastCell> spreading(const Landing& landing) {
    std::vector<BlastCell> blast = onGroundOrUnits<getCells>(landing);
    const Aim& aim = landing.aim;
    // The middle square, as wide as the caster, is not drawn, and the rings are counted outwards
    // from its edge.
    std::erase_if(blast, [&](const BlastCell& cell) { return isWithin(cell.cell, aim.at, aim.half); });
    for (BlastCell& cell : blast) {
        const Cell offset = cell.cell - aim.at;
        // With half 1 and an offset of {4, 2}, the ring is 4 - 1 = 3 and the delay (3 + 1) / 2 = 2
        // waves, or 0.2. Rings 1 and 2 both give 1 wave, so odd and even rings spread at the same
        // pace.
        const int ring = std::max(std::abs(offset.x), std::abs(offset.y)) - aim.half;
        cell.delay = static_cast<float>((ring + 1) / 2) * WAVE_DELAY;
    }
    return blast;
}

std::vector<BlastCell> waves(const Landing& landing) {
    const Cell step = STEPS[static_cast<size_t>(landing.caster.getDirection()) % STEPS.size()];
    std::vector<BlastCell> blast = atOnce(ray(landing.aim.from, step, landing.aim.half, landing.aim.blast));
    // The ray lists its cells from near to far, so the index is the wave's number. The first one
    // has no delay.
    for (size_t i = 0; i < blast.size(); ++i) blast[i].delay = static_cast<float>(i) * WAVE_DELAY;
    return blast;
}

std::vector<BlastCell> sweeping(const Landing& landing) {
    // The caster's half size serves as the width of the sweep too.
    return sweepOnGround(landing.ground.getGrid(), landing.aim, landing.aim.half, WAVE_DELAY);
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
    // Far enough that the two squares don't overlap. A caster of half 1 and a target of half 0
    // give a ring of radius 2, which has 16 cells.
    const int distance = landing.aim.half + 1 + (landing.target ? landing.target->getHalfSize() : 0);
    Cell best{0, 0};
    int shortest = 99999;
    for (const Cell cell : ringAround(landing.aim.from, distance)) {
        // Only the centre cell has to be free. Of two cells equally near, the one met first stays,
        // because an equal distance is skipped.
        if (!landing.ground.getGrid().isFree(cell) || distanceInTenths(cell, goal) >= shortest) continue;
        shortest = distanceInTenths(cell, goal);
        best = cell;
    }
    // With no free cell on the ring, this is still {0, 0}, so the list holds one cell in any case.
    return {{best}};
}

// --- What each skill does ---

struct SkillRule {
    // A rule without strikeUnits strikes nobody on landing, and one without getBlast leaves the
    // cell list empty.
    std::initializer_list<int> skills;
    BlastPlace place = BlastPlace::Nowhere;
    void (*strikeUnits)(const Landing& landing, SkillResult& result) = nullptr;
    std::vector<BlastCell> (*getBlast)(const Landing& landing) = nullptr;
};

constexpr auto NOWHERE = BlastPlace::Nowhere;
constexpr auto ON_UNITS = BlastPlace::OnUnits;
constexpr auto ON_CELLS = BlastPlace::OnCells;

// Searched from the top, and the first rule that lists the skill wins. Keep a skill in one rule
// only, or the later one has no effect.
const SkillRule RULES[] = {
    {{SKILL_UNLEASHED_POWER}, NOWHERE, target},
    {{SKILL_DRAG}, ON_UNITS, target, besideCaster},
    {{SKILL_CALL_MINIONS, SKILL_AURA, SKILL_UNSEEN_BLOW}, NOWHERE, targetUnseen, untested<targetCell>},
    {SKILLS_ON_OPEN_GROUND, NOWHERE, targetUnseen, untested<targetCell>},
    {{SKILL_STONE_GAZE}, ON_UNITS, beholder},

    {{SKILL_GUARDING_SHOUT, SKILL_STONE_SHELL, SKILL_MOUNTAINS_BLESSING}, ON_UNITS, allies<isAroundCaster>},
    {{SKILL_RALLY}, ON_UNITS, allies<isAnywhere>},
    {{SKILL_MARK_OF_BLACK_AND_WHITE}, NOWHERE, enemies<isAnywhere>},
    {SKILLS_ON_EVERYBODY, ON_UNITS, enemies<isAnywhere>},
    {{SKILL_SWEEP, SKILL_WHIRL, SKILL_ERUPTION, SKILL_THRASH}, ON_UNITS, enemies<isAroundCaster>},
    {{SKILL_GROUND_SLAM, SKILL_STOMP, SKILL_QUAKE}, ON_CELLS, enemies<isAroundCaster>, untested<casterCell>},
    {{SKILL_FIREBALL, SKILL_EXPLOSION}, ON_UNITS, enemies<isAroundTargetUnit>},
    {{SKILL_RAIN_OF_FIRE}, NOWHERE, enemies<isOutsideOfBlast>},

    {{SKILL_CHARGE, SKILL_RAM}, ON_UNITS, enemies<isInItsCharge>},
    {{SKILL_WAVE_BREAKER}, ON_CELLS, enemiesInWaves, waves},
    {{SKILL_SWIPE, SKILL_WILD_SWIPE, SKILL_FIRE_BREATH}, ON_UNITS, enemies<isInItsArea>},
    {{SKILL_BROAD_WAVE}, ON_CELLS, enemies<isInItsArea>, sweeping},
    {{SKILL_ODD_RINGS}, ON_CELLS, enemies<isInItsRings>, spreading<oddRings>},
    {{SKILL_EVEN_RINGS}, ON_CELLS, enemies<isInItsRings>, spreading<evenRings>},
    {{SKILL_DIAGONAL_CROSS}, ON_CELLS, enemies<isInItsCross>, onGroundOrUnits<diagonalCross>},
    {{SKILL_UPRIGHT_CROSS}, ON_CELLS, enemies<isInItsCross>, onGroundOrUnits<uprightCross>},
    {{SKILL_EIGHT_BLASTS}, ON_CELLS, enemiesAtAnchors, untested<anchorsAroundTarget>},

    // What they leave on the ground strikes later.
    {{SKILL_LEAP, SKILL_HEALING_TOTEM, SKILL_GALE_TOTEM}, ON_CELLS, nullptr, onGroundOrUnits<targetCell>},
    {{SKILL_WALL_OF_FIRE}, NOWHERE, nullptr, onGround<wallAtTarget>},
    {SKILLS_ON_GROUND, NOWHERE, nullptr, onGround<squareAroundTarget>},
    {SKILLS_ON_ONE_CELL, NOWHERE, nullptr, onGround<targetCell>},
    {SKILLS_ON_FRAME, NOWHERE, nullptr, onGround<frameAroundCaster>},
    {{SKILL_FIVE_SPOTS}, NOWHERE, nullptr, onGround<fiveAroundTarget>},
};
// Its skill list is empty, so the search can't find it; findRule returns it for used skills
// without a rule of their own.
const SkillRule ANY_OTHER{{}, ON_UNITS, target};

const SkillRule* findRule(int skillNo) {
    const auto* found = std::find_if(std::begin(RULES), std::end(RULES),
                                     [skillNo](const SkillRule& rule) { return isOneOf(skillNo, rule.skills); });
    if (found != std::end(RULES)) return found;
    // Null tells landSkill that the number belongs to no skill in use, which is logged instead of
    // striking the target.
    return isUsedSkill(skillNo) ? &ANY_OTHER : nullptr;
}

}  // namespace

SkillResult landSkill(const Battleground& ground, const Skill& skill, Combatant& caster, Combatant* target, Cell cell) {
    const SkillRule* rule = findRule(skill.getNo());
    if (!rule) {
        LOG_WARNING("No rule says what skill %d, %s, strikes", skill.getNo(), skill.getName().c_str());
        return {};
    }

    // Aim::create limits cell, range and blast, so the functions below work with the limited
    // numbers and not with those of the skill.
    const Landing landing{
        ground, caster, target, skill.getNo(),
        Aim::create(caster.getCell(), caster.getHalfSize(), cell, skill.getRange(), skill.getBlastRange())};
    SkillResult result;
    if (rule->strikeUnits) rule->strikeUnits(landing, result);
    if (rule->getBlast) result.cells = rule->getBlast(landing);
    // When the ground has left no cell to draw on, the place becomes Nowhere. The hits stay as
    // they are.
    const bool isBlocked = rule->place == BlastPlace::OnCells && result.cells.empty();
    result.place = isBlocked ? BlastPlace::Nowhere : rule->place;
    return result;
}

}  // namespace game
