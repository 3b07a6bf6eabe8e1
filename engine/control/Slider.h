#pragma once

#include "engine/control/Control.h"

namespace engine {

class Sprite;
class SpriteFrame;

// A thumb on a bar. Every change of the value sends `ValueChanged`.
class Slider : public Control {
public:
    bool init(Sprite* background, Sprite* progress, Sprite* thumb);

    void setRange(float minimum, float maximum);
    float getMinimum() const { return _minimum; }
    float getMaximum() const { return _maximum; }
    void setValue(float value);
    float getValue() const { return _value; }

    Sprite* getThumb() const { return _thumb; }
    Sprite* getBackground() const { return _background; }

    void setEnabled(bool enabled) override;
    bool isTouchable(Vec2 stagePoint) const override;
    bool onTouchBegan(Touch* touch) override;
    void onTouchMoved(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

protected:
    Slider();
    ~Slider() override;

    float valueAt(Vec2 stagePoint) const;
    virtual void layout();

    RefPtr<Sprite> _background;
    RefPtr<Sprite> _progress;
    RefPtr<Sprite> _thumb;

private:
    RefPtr<SpriteFrame> _wholeProgress;
    float _minimum = 0;
    float _maximum = 1;
    float _value = 0;
};

}  // namespace engine
