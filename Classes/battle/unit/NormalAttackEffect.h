#pragma once

#include <vector>

#include "battle/unit/FlyingEffect.h"

namespace game {

// One normal attack: a bullet that follows its target, or a blow at once; then whom it struck.
class NormalAttackEffect : public FlyingEffect {
public:
    static NormalAttackEffect* create() { return make<NormalAttackEffect>(); }

    void setSpecial(bool special) { _isSpecial = special; }

    void startAnimation(float delay = 0);

protected:
    void joinAnimation() override;
    void endAnimation() override;

private:
    bool isShot() const;
    bool isStrong() const;
    void hitAnimation(int effectNo, const std::vector<RefPtr<Combatant>>& units) const;
    void blastAnimation(int effectNo, const std::vector<BlastCell>& cells) const;

    bool _isSpecial = false;
};

}  // namespace game
