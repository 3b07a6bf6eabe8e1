/*
 * Ends effects that have reached their goal: works out whom they hit, shows it and reports it.
 * Each client shows the effect, but a report is sent only by the one responsible for it, so that
 * the same hit is not told several times. A skill passes through landSkill, whose one result goes
 * both to the effects on the screen and to the report.
 */
#include "battle/scene/BattleLandings.h"

#include "battle/scene/BattleEffects.h"
#include "core/SoundManager.h"

#include "battle/unit/BattleData.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/Monster.h"
#include "battle/unit/MonsterActions.h"
#include "battle/unit/NormalAttackEffect.h"
#include "battle/unit/SkillEffect.h"
#include "model/EffectNumbers.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

// Fills in only the id of each hit; the other values keep their defaults. The order of the units
// is kept, and an empty list gives no hits.
std::vector<Hit> toHits(const std::vector<RefPtr<Combatant>>& units) {
    std::vector<Hit> hits;
    for (const auto& unit : units) hits.push_back({unit->getId()});
    return hits;
}

}  // namespace

void BattleLandings::endNormalAttackEffect(NormalAttackEffect* effect, const std::vector<RefPtr<Combatant>>& hit,
                                           bool special) {
    if (_battle.isOwner())
        report::normalAttack(
            {.st = ST_PROCESS, .unit = effect->getUnit()->getId(), .recUnitList = toHits(hit), .special = special});
    // Comes last, as the report still asks the effect for its unit.
    effect->removeSoon();
}

void BattleLandings::endSkillEffect(SkillEffect* effect) {
    // Own references keep caster, target and skill alive to the end of the method, even if the
    // landing makes others let go of them. The target may be null.
    const RefPtr<Unit> caster = effect->getUnit();
    const RefPtr<Unit> target = effect->getTarget();
    const RefPtr<Skill> skill = effect->getSkill();
    const SkillResult result = landSkill(_battle, *skill, *caster, target, effect->getTargetCell());
    _effects.showSkill(*effect, result);
    reportSkillEnd(*effect, result);
    // Chain lightning goes on from its target. Only the owner lets the monster send it further,
    // but the sound on a struck hero is stopped on each client.
    if (skill->getNo() == SKILL_CHAIN_LIGHTNING) {
        auto* monster = dynamic_cast<Monster*>(caster.get());
        if (monster && _battle.isOwner())
            _monsters.leap(monster, skill->getNo(), target, nullptr, effect->getTargetCell(),
                           skill->getChainLightningCount());
        if (target && target->getUnitType() == UnitType::Hero)
            SoundManager::stopEffect(target->getSoundId(EFFECT_CHAIN_LIGHTNING));
    }
    effect->removeSoon();
}

// The player's client tells of their own skills, the owner's of the monsters'.
void BattleLandings::reportSkillEnd(const SkillEffect& effect, const SkillResult& result) const {
    const Unit* caster = effect.getUnit();
    const bool isMonster = dynamic_cast<const Monster*>(caster);
    // A monster's skill is reported by the owner alone, a hero's by the client it belongs to; the
    // others leave here.
    if (isMonster ? !_battle.isOwner() : !caster->isMine()) return;
    const int no = effect.getSkill()->getNo();
    report::UseSkill report{.st = ST_BOTH,
                            .unit = caster->getId(),
                            .skillType = "endSkill",
                            .skillNo = no,
                            .targetUnit = effect.getTarget(),
                            .target = effect.getTargetCell(),
                            .recUnitList = result.hits};
    // These leave nothing on the ground.
    if (!isOneOf(no,
                 {SKILL_WAVE_BREAKER, SKILL_ODD_RINGS, SKILL_EVEN_RINGS, SKILL_GROUND_SLAM, SKILL_STOMP, SKILL_QUAKE}))
        for (const auto& [cell, delay] : result.cells) report.blastPtList.push_back(cell);
    // After a monster's skill the state of all monsters goes along, not only that of the caster.
    if (isMonster)
        for (const auto& [number, monster] : _battle.getAllMonsters()) report.syncDataList.push_back(monster);
    report::useSkill(report);
}

void BattleLandings::strikeThroughBuff(UnitId sender, int skillNo, const std::vector<Cell>& cells,
                                       const std::vector<Unit*>& units) {
    // Copied into counted references, the form that both toHits and showBuffEffect are given.
    const std::vector<RefPtr<Combatant>> struck(units.begin(), units.end());
    if (_battle.isOwner()) report::strikeThroughBuff(sender, skillNo, cells, toHits(struck));
    _effects.showBuffEffect(sender, skillNo, cells, struck);
}

}  // namespace game
