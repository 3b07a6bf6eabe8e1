// What buffs do to monsters only.

#include "battle/model/BattleManager.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/Landings.h"
#include "battle/unit/Monster.h"
#include "battle/unit/MonsterActions.h"
#include "battle/unit/UnitEffects.h"
#include "core/SoundManager.h"
#include "network/BattleReports.h"

namespace game {
namespace {

constexpr std::string_view CAST_BREAKERS[] = {"silence",   "stun",  "freezing",
                                              "nightmare", "wrath", "dimensionalMovement"};
constexpr std::string_view HINDRANCES[] = {"bind", "trap", "moveSpdDown"};

}  // namespace

void Monster::orderWait() {
    if (_field) _field->getMonsterActions().monsterActionWait(this);
}

// The owner's client walks the monsters, the others hear of their steps.
void Monster::orderWalk(Cell cell) {
    const BattleData* battle = battleData();
    if (_field && battle && battle->isOwner()) _field->getMonsterActions().monsterSetMovePath(cell, _no, false);
}

void Monster::orderCastCancel() {
    if (_field) _field->getMonsterActions().monsterActionCastCancel(this);
}

bool Monster::acceptsBuff(const Buff&) const {
    return !isDead();
}

bool Monster::isCastBrokenBy(const Buff& buff) const {
    return (_state == kUnitState::Cast || isRunningCast()) && buff.isOneOf(CAST_BREAKERS);
}

void Monster::onBuffAdded(const Buff& buff, bool) {
    if (buff.isOneOf(HINDRANCES)) _patterns.hinder();
}

void Monster::onBuffShown(const Buff& buff, BuffPictures& pictures, bool refresh) {
    if (buff.source == Buff::Source::Skill) {
        if (buff.no == 39 || (buff.no == 63 && !refresh)) playEffectSound(39);
        if (buff.no == 163) pictures.bodyColor.reset();
    }
    if (!buff.color.empty() && pictures.main > 0)
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_122.mp3", false, 1.5f, 0, 1);
}

void Monster::tickBuff(const Buff& buff) {
    const BattleData* battle = battleData();
    const auto report = [this, &buff](const std::vector<Unit*>& reached) {
        const std::vector<Hit> hits = toHits(reached);
        BattleReports::dotCycle(getId(), buff.key, &hits);
    };
    if (buff.is("spiritLink")) {
        const std::vector<Unit*> linked = findLivingWithin(buff.range, battle->getAllTeam(getId()));
        if (!buff.isLink && !linked.empty()) report(linked);
        return;
    }
    if (buff.is("fireArmor") || buff.is("holyArmor")) {
        const std::vector<Unit*> reached = findLivingWithin(getHalfSize() + 1, battle->getAllEnemy(getId()));
        if (!reached.empty()) {
            if (_field) _field->getLandings().actionAddEffectForBuff(getId(), 97, {}, reached);
            report(reached);
        }
    }
    if (buff.is("wrath")) report(findLivingWithin(getHalfSize() + 1, battle->getAllEnemy(getId())));
    BattleReports::dotCycle(getId(), buff.key);  // and what it does to the monster itself
}

}  // namespace game
