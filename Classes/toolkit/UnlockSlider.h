#pragma once

#include <functional>
#include <vector>

#include "engine/control/Slider.h"
#include "engine/render/SpriteFrame.h"
#include "lib/Game.h"

namespace game {

// A padlock that is drawn along a bar, which is its owner's to show. It opens near the end; let go there, it unlocks,
// and anywhere else it returns.
class UnlockSlider : public Slider {
public:
    static UnlockSlider* create(std::function<void()> onUnlock);

    bool init(std::function<void()> onUnlock);

    // Closes the padlock and puts it back.
    void reset();
    bool isLocked() const { return _locked; }

    bool isTouchable(Vec2 stagePoint) const override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

protected:
    void layout() override;

private:
    void setLocked(bool locked);

    std::function<void()> _onUnlock;
    std::vector<RefPtr<SpriteFrame>> _lockFrames;  // from closed to open
    bool _locked = true;
};

}  // namespace game
