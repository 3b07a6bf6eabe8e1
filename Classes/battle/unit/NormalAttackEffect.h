#pragma once

#include <vector>

#include "battle/unit/FlyingEffect.h"

namespace game {

// One normal attack: a bullet that follows its target, or a blow at once; then whom it struck.
class NormalAttackEffect : public FlyingEffect {
public:
    static NormalAttackEffect* create() { return make<NormalAttackEffect>(); }

    void setIsSpk(bool special) { _isSpecial = special; }
    bool getIsSpk() const { return _isSpecial; }

    void startAnimation(float delay);

protected:
    void joinAnimation() override;
    void endAnimation() override;
    const Effect* getBulletEffect() const override;

private:
    void hitAnimation(int effectNo, size_t hits);
    void blastAnimation(int effectNo, const std::vector<BlastCell>& cells);

    bool _isSpecial = false;
};

}  // namespace game
