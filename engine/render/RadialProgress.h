#pragma once

#include "engine/render/Sprite.h"

namespace engine {

// A picture of which a sector, clockwise from the top, is shown.
class RadialProgress : public Node {
public:
    static RadialProgress* create(Sprite* sprite);

    // How much of the picture is shown, from 0 to 100.
    void setPercentage(float percentage);
    void setReversed(bool reversed) { _reversed = reversed; }
    Sprite* getSprite() const { return _sprite; }

    void setOpacity(int opacity) override;
    void setColor(Color3B color) override;
    void draw(Renderer& renderer, const Transform& toStage) override;

private:
    RefPtr<Sprite> _sprite;
    float _percentage = 0;
    bool _reversed = false;
};

}  // namespace engine
