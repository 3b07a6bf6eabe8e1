#pragma once

#include <memory>
#include <string>

#include "engine/render/Sprite.h"

namespace engine {

enum class ParticleKind { Galaxy, Fire, Snow };

// Many small pictures that fly, fade and are born anew. Any colour but white takes the place of their own, whose
// brightness stays.
class ParticleSystem : public Node {
public:
    // From a property list of the particle folder; an empty system, with one log line, when it is missing or broken.
    static ParticleSystem* create(const std::string& plist);
    static ParticleSystem* create(ParticleKind kind, int particles = 250);

    void setTexture(Texture* texture);
    // Ends the births; the living particles finish.
    void stopSystem();
    int getParticleCount() const;
    void setRemovedWhenFinished(bool removed);

    void onEnter() override;
    void update(float dt) override;
    void draw(Renderer& renderer, const Transform& toStage) override;

private:
    ParticleSystem();
    ~ParticleSystem() override;

    struct State;
    std::unique_ptr<State> _state;
};

// A picture of which a sector, clockwise from the top, is shown.
class RadialProgress : public Node {
public:
    static RadialProgress* create(Sprite* sprite);

    // 0 to 100.
    void setPercentage(float percentage);
    float getPercentage() const { return _percentage; }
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

// A picture over a 5 x 5 grid whose corners tremble for a while.
class ShakingPicture : public Sprite {
public:
    static ShakingPicture* create(const std::string& name);

    void shake(float seconds, float range);
    void draw(Renderer& renderer, const Transform& toStage) override;

private:
    float _range = 0;
};

}  // namespace engine
