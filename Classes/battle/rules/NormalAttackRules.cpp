// The battle's rules: whom a normal attack strikes.

#include <algorithm>

#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/rules/BattleSkillLibrary.h"
#include "battle/rules/SkillShapes.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/Monster.h"
#include "battle/unit/NormalAttackEffect.h"
#include "model/MonsterNumbers.h"

namespace game {
namespace {

// Without a target the star and the blow centre on cell 0, 0.
Cell getTargetCell(const NormalAttackEffect& attack) {
    return attack.getTargetUnit() ? attack.getTargetUnit()->getCell() : Cell{0, 0};
}

// --- A wave that rolls from the attacker to the aimed cell ---

Aim aimWave(const NormalAttackEffect& attack) {
    const Unit& unit = *attack.getUnit();
    // Half the attack range, rounded down, becomes the range of the wave: 5 gives 2.
    return Aim::create(unit.getCell(), unit.getHalfSize(), attack.getTargetPt(), unit.getAttRange() / 2, 0);
}

constexpr float WAVE_DELAY = 0.05f;

// For drawing only: it is laid out with the grid, while isInWave tests the sweep without it.
std::vector<BlastCell> getWave(const NormalAttackEffect& attack) {
    const Aim aim = aimWave(attack);
    return sweepOnGround(battleData()->getMatrixDataList(), aim, aim.range, WAVE_DELAY);
}

bool isInWave(const NormalAttackEffect& attack, Cell cell) {
    const Aim aim = aimWave(attack);
    const std::vector<BlastCell> wave = sweep(aim, aim.range, WAVE_DELAY);
    // The attacker's own cells count too, so a unit on them is struck even where the sweep leaves
    // them out.
    return attack.getUnit()->covers(cell) ||
           std::any_of(wave.begin(), wave.end(), [cell](const BlastCell& blast) { return blast.cell == cell; });
}

// --- A star that grows around the target ---

std::vector<BlastCell> getStar(const NormalAttackEffect& attack) {
    std::vector<BlastCell> star;
    const Cell centre = getTargetCell(attack);
    // Cells next to the centre get 0 and those farther out 0.1, which makes the star grow
    // outwards.
    for (const Cell cell : starAround(centre)) star.push_back({cell, isWithin(cell, centre, 1) ? 0 : 0.1f});
    return star;
}

bool isInStar(const NormalAttackEffect& attack, Cell cell) {
    const Cells star = starAround(getTargetCell(attack));
    // The centre is asked for by itself, so it is struck whether or not starAround lists it.
    return cell == getTargetCell(attack) || std::find(star.begin(), star.end(), cell) != star.end();
}

// --- A blow that shakes the ground around the target ---

std::vector<BlastCell> getBlow(const NormalAttackEffect& attack) {
    return {{getTargetCell(attack)}};
}

bool isBesideBlow(const NormalAttackEffect& attack, Cell cell) {
    return isWithin(cell, getTargetCell(attack), 1);
}

// Bosses whose normal attack strikes more than its target.
struct WideAttack {
    int monsterNo;
    bool (*isStruck)(const NormalAttackEffect& attack, Cell cell);
    std::vector<BlastCell> (*getBlast)(const NormalAttackEffect& attack);
};
constexpr WideAttack WIDE_ATTACKS[] = {
    {ICE_DRAGON, isInWave, getWave},
    {FIRE_DRAGON, isInStar, getStar},
    {DARK_DRAGON, isBesideBlow, getBlow},
};

const WideAttack* findWideAttack(const NormalAttackEffect* attack) {
    // The wave reads the battle and the attacker without asking, so both must be there before an
    // entry is handed out.
    if (!battleData() || !attack || !attack->getUnit()) return nullptr;
    const UnitId attacker = attack->getUnit()->getId();
    const auto* found = std::find_if(std::begin(WIDE_ATTACKS), std::end(WIDE_ATTACKS), [attacker](const auto& wide) {
        // Type and number must both match: a character with the same number attacks normally.
        return attacker == UnitId{UnitType::Monster, wide.monsterNo};
    });
    return found == std::end(WIDE_ATTACKS) ? nullptr : found;
}

}  // namespace

bool BattleLibrary::isExistTargetInRangeForExceptNormalAtt(const NormalAttackEffect* effect, const Unit* target) {
    const WideAttack* wide = findWideAttack(effect);
    // Only the cell the target stands on is tested, not its whole square.
    return wide && target && wide->isStruck(*effect, target->getCell());
}

NormalAttackResult BattleSkillLibrary::getResultNormalAttackEffect(const NormalAttackEffect* effect) {
    NormalAttackResult result;
    const WideAttack* wide = findWideAttack(effect);
    if (!wide) {
        // An ordinary attack strikes its target alone, without asking whether it lives or is an
        // enemy, and leaves the blast cells empty.
        if (effect && effect->getTargetUnit()) result.recUnitList.emplace_back(effect->getTargetUnit());
        return result;
    }
    for (Unit* unit : BattleLibrary::getUnits(UnitType::Character)) {
        // The aimed target gets no special treatment: like the others it has to live, be an enemy
        // and stand in the shape.
        if (unit->isDead() || !BattleLibrary::isEnemy(effect->getUnit(), unit)) continue;
        if (BattleLibrary::isExistTargetInRangeForExceptNormalAtt(effect, unit)) result.recUnitList.emplace_back(unit);
    }
    // Filled even when nobody is struck.
    result.blastPtList = wide->getBlast(*effect);
    return result;
}

}  // namespace game
