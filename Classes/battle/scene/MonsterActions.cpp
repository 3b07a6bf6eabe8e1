/*
 * Lets a living monster wait, and strips a dying one of its buffs, cast, target and chosen skill
 * before its death is played.
 */
#include "battle/scene/BattleLayer.h"

namespace game {

void BattleLayer::monsterActionWait(Monster* monster) {
    if (monster && !monster->isDead()) monster->actionWait();
}

void BattleLayer::monsterActionDied(Monster* monster) {
    removeAllBuff(monster);
    monster->castCancel();
    monster->setTargetUnit(nullptr);
    monster->setSelectedSkill(nullptr);
    monster->actionDied();
    monster->updateHp(0);
    updateTargetInfo();
}

}  // namespace game
