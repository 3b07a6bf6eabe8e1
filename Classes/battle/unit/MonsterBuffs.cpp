/*
 * Ties the common handling of buffs to a monster: orders go to the field's MonsterActions, and a
 * tick works out whom the buff reaches around the monster. Strikes go to Landings and ticks are
 * reported through BattleReports. A new hindrance is passed on to the monster's patterns, which
 * may answer it.
 */
#include "battle/unit/MonsterBuffs.h"

#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/Landings.h"
#include "battle/unit/Monster.h"
#include "battle/unit/MonsterActions.h"
#include "battle/unit/UnitEffects.h"
#include "core/SoundManager.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

// Buffs that break off a cast under way.
constexpr std::string_view CAST_BREAKERS[] = {"silence",   "stun",  "freezing",
                                              "nightmare", "wrath", "dimensionalMovement"};
// MonsterPatterns::isHindered asks for the same three names; a name added here alone would arm a
// pattern that then finds no hindrance.
constexpr std::string_view HINDRANCES[] = {"bind", "trap", "moveSpdDown"};

}  // namespace

MonsterBuffs::MonsterBuffs(Monster& monster) : UnitBuffs(monster), _monster(monster) {}

void MonsterBuffs::orderWait() {
    if (BattleField* field = _monster.getField()) field->getMonsterActions().wait(&_monster);
}

// The owner's client walks the monsters, the others hear of their steps.
void MonsterBuffs::orderWalk(Cell cell) {
    const BattleData* battle = battleData();
    BattleField* field = _monster.getField();
    if (field && battle && battle->isOwner()) field->getMonsterActions().sendMonster(cell, _monster.getNo(), false);
}

void MonsterBuffs::orderCastCancel() {
    if (BattleField* field = _monster.getField()) field->getMonsterActions().cancelCast(&_monster);
}

bool MonsterBuffs::acceptsBuff(const Buff&) const {
    return !_monster.isDead();
}

bool MonsterBuffs::isCastBrokenBy(const Buff& buff) const {
    return (_monster.getState() == UnitState::Cast || _monster.isCasting()) && buff.isOneOf(CAST_BREAKERS);
}

// Arms the pattern that answers hindrances; whether it runs is decided at the next check of the
// patterns. A renewed buff arms it again.
void MonsterBuffs::onBuffAdded(const Buff& buff, bool) {
    if (buff.isOneOf(HINDRANCES)) _monster.getPatterns().hinder();
}

void MonsterBuffs::onBuffShown(const Buff& buff, BuffPictures& pictures, bool refresh) {
    constexpr int GAIN_SOUND = 39;
    if (buff.source == Buff::Source::Skill) {
        if (buff.no == SKILL_BATTLE_CRY || (buff.no == SKILL_ROOTS_OF_LIFE && !refresh)) playEffectSound(GAIN_SOUND);
        // The aura leaves the body's colour as it is.
        if (buff.no == SKILL_AURA) pictures.bodyColor.reset();
    }
    if (!buff.color.empty() && pictures.main > 0)
        SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_effect_122.mp3", false, 1.5f, 0, 1);
}

// Needs a battle. A tick can be reported twice, once with the units reached and once for the
// monster itself.
void MonsterBuffs::tickBuff(const Buff& buff) {
    const BattleData* battle = battleData();
    const UnitId id = _monster.getId();
    const auto report = [id, &buff](const std::vector<Unit*>& reached) {
        const std::vector<Hit> hits = toHits(reached);
        report::buffTick(id, buff.key, &hits);
    };
    if (buff.is("spiritLink")) {
        const std::vector<Unit*> linked = findLivingWithin(buff.range, battle->getTeamOf(id));
        // The linked units are told of by the buff that isn't itself a link. A spirit link returns
        // without the monster's own tick.
        if (!buff.isLink && !linked.empty()) report(linked);
        return;
    }
    if (buff.is("fireArmor") || buff.is("holyArmor")) {
        // Half the monster's size is added, so the reach of 1 counts from its edge.
        const std::vector<Unit*> reached = findLivingWithin(_monster.getHalfSize() + 1, battle->getEnemiesOf(id));
        if (!reached.empty()) {
            // Both armours strike with the number of the fire armour. Without a field the strike
            // is left out, but the tick is still reported.
            if (BattleField* field = _monster.getField())
                field->getLandings().strikeThroughBuff(id, SKILL_FIRE_ARMOR, {}, reached);
            report(reached);
        }
    }
    // Unlike the armours, wrath is reported even when it reaches nobody.
    if (buff.is("wrath")) report(findLivingWithin(_monster.getHalfSize() + 1, battle->getEnemiesOf(id)));
    report::buffTick(id, buff.key);  // and what it does to the monster itself
}

}  // namespace game
