/*
 * Works out whom an attack strikes on arrival and which cells show it. landNormalAttack looks the
 * attacker up in WIDE_ATTACKS: without an entry only the target is struck; with one, the entry's
 * test is put to the living enemies among the heroes, and its other function gives the cells. The
 * attack holds its ground and attacker as references, so both have to outlive the call.
 */
#include "battle/rules/NormalAttacks.h"

#include <algorithm>

#include "battle/rules/Reach.h"
#include "battle/rules/SkillShapes.h"
#include "model/MonsterNumbers.h"

namespace game {
namespace {

Cell getTargetCell(const NormalAttack& attack) {
    // A missing target puts the star and the blow at cell 0, 0.
    return attack.target ? attack.target->getCell() : Cell{0, 0};
}

// --- A wave that rolls from the attacker to the aimed cell ---

Aim aimWave(const NormalAttack& attack) {
    const Combatant& unit = attack.attacker;
    // An attack range of 7 gives a wave range of 3, as the division drops the rest.
    return Aim::create(unit.getCell(), unit.getHalfSize(), attack.cell, unit.getAttackRange() / 2, 0);
}

constexpr float WAVE_DELAY = 0.05f;

std::vector<BlastCell> getWave(const NormalAttack& attack) {
    const Aim aim = aimWave(attack);
    return sweepOnGround(attack.ground.getGrid(), aim, aim.range, WAVE_DELAY);
}

bool isInWave(const NormalAttack& attack, Cell cell) {
    const Aim aim = aimWave(attack);
    // Swept without the grid, unlike the wave that getWave gives for show.
    const std::vector<BlastCell> wave = sweep(aim, aim.range, WAVE_DELAY);
    return attack.attacker.covers(cell) ||
           std::any_of(wave.begin(), wave.end(), [cell](const BlastCell& blast) { return blast.cell == cell; });
}

// --- A star that grows around the target ---

std::vector<BlastCell> getStar(const NormalAttack& attack) {
    std::vector<BlastCell> star;
    const Cell centre = getTargetCell(attack);
    // The outer cells come 0.1 after the centre and its neighbours.
    for (const Cell cell : starAround(centre)) star.push_back({cell, isWithin(cell, centre, 1) ? 0 : 0.1f});
    return star;
}

bool isInStar(const NormalAttack& attack, Cell cell) {
    const Cells star = starAround(getTargetCell(attack));
    return cell == getTargetCell(attack) || std::find(star.begin(), star.end(), cell) != star.end();
}

// --- A blow that shakes the ground around the target ---

std::vector<BlastCell> getBlow(const NormalAttack& attack) {
    return {{getTargetCell(attack)}};
}

bool isBesideBlow(const NormalAttack& attack, Cell cell) {
    return isWithin(cell, getTargetCell(attack), 1);
}

// Bosses whose normal attack strikes more than its target.
struct WideAttack {
    int monsterNo;
    bool (*isStruck)(const NormalAttack& attack, Cell cell);
    std::vector<BlastCell> (*getBlast)(const NormalAttack& attack);
};
constexpr WideAttack WIDE_ATTACKS[] = {
    {ICE_DRAGON, isInWave, getWave},
    {FIRE_DRAGON, isInStar, getStar},
    {DARK_DRAGON, isBesideBlow, getBlow},
};

const WideAttack* findWideAttack(const Combatant& attacker) {
    const auto* found = std::find_if(std::begin(WIDE_ATTACKS), std::end(WIDE_ATTACKS), [&attacker](const auto& wide) {
        // A hero with a boss's number has another type and finds no entry.
        return attacker.getId() == UnitId{UnitType::Monster, wide.monsterNo};
    });
    return found == std::end(WIDE_ATTACKS) ? nullptr : found;
}

}  // namespace

NormalAttackResult landNormalAttack(const NormalAttack& attack) {
    NormalAttackResult result;
    const WideAttack* wide = findWideAttack(attack.attacker);
    if (!wide) {
        // Neither life nor side is tested here, and a missing target leaves the result empty.
        if (attack.target) result.struck.emplace_back(attack.target);
        return result;
    }
    for (Combatant* unit : attack.ground.getCombatants(UnitType::Hero))
        if (!unit->isDead() && isEnemy(&attack.attacker, unit) && wide->isStruck(attack, unit->getCell()))
            result.struck.emplace_back(unit);
    // Depends on the shape alone, so the cells are there even if nobody was struck.
    result.cells = wide->getBlast(attack);
    return result;
}

}  // namespace game
