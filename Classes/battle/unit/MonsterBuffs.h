/*
 * Answers the questions and carries out the orders that UnitBuffs leaves to the kind of unit, for
 * a monster.
 */
#pragma once

#include "battle/unit/UnitBuffs.h"

namespace game {

class Monster;

// The buffs of a monster.
class MonsterBuffs : public UnitBuffs {
public:
    explicit MonsterBuffs(Monster& monster);

private:
    void orderWait() override;
    void orderWalk(Cell cell) override;
    void orderCastCancel() override;
    bool acceptsBuff(const Buff& buff) const override;
    void onBuffAdded(const Buff& buff, bool refresh) override;
    void onBuffShown(const Buff& buff, BuffPictures& pictures, bool refresh) override;
    bool isCastBrokenBy(const Buff& buff) const override;
    void tickBuff(const Buff& buff) override;

    // The same unit that the base class gets, kept with its full type for the patterns and
    // MonsterActions.
    Monster& _monster;
};

}  // namespace game
