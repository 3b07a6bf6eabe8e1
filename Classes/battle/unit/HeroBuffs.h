#pragma once

#include "battle/unit/UnitBuffs.h"

namespace game {

class Hero;

// The buffs of a hero, which also change what its player sees.
class HeroBuffs : public UnitBuffs {
public:
    explicit HeroBuffs(Hero& hero);

private:
    void orderWait() override;
    void orderWalk(Cell cell) override;
    void orderCastCancel() override;
    bool acceptsBuff(const Buff& buff) const override;
    void onBuffAdded(const Buff& buff, bool refresh) override;
    void onBuffShown(const Buff& buff, BuffPictures& pictures, bool refresh) override;
    void onBuffRemoved(const Buff& buff) override;
    void onBuffTime(const Buff& buff, float secondsLeft) override;
    bool isCastBrokenBy(const Buff& buff) const override;
    void tickBuff(const Buff& buff) override;
    void obeyBuff(const Buff& buff) override;
    void stayInOtherDimension(float secondsLeft);

    Hero& _hero;
};

}  // namespace game
