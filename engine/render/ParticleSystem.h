#pragma once

#include <memory>
#include <string>

#include "engine/scene/Node.h"

namespace engine {

enum class ParticleKind { Galaxy, Fire, Snow };

// Many small pictures that fly, fade and are born anew. Any colour but white takes the place of their own, whose
// brightness stays.
class ParticleSystem : public Node {
public:
    // Reads a property list of the particle folder; an empty system, with one log line, when it is missing or broken.
    static ParticleSystem* create(const std::string& plist);
    static ParticleSystem* create(ParticleKind kind, int particles = 250);

    int getParticleCount() const;

    void onEnter() override;
    void update(float dt) override;
    void draw(Renderer& renderer, const Transform& toStage) override;

private:
    ParticleSystem();
    ~ParticleSystem() override;

    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace engine
