/*
 * Simulates particles in the node's own coordinates and draws each as one turned quad. A Recipe,
 * either built in or read from a property list, says how particles begin and end; bear turns it
 * into one particle with start values and changes per second. update first moves and removes the
 * living, then bears those that are due, and draw only reads the result. Recipe, particles and
 * timers live together in State.
 */
#include "engine/render/ParticleSystem.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/render/PropertyList.h"
#include "engine/render/Renderer.h"
#include "engine/render/SpriteFrame.h"

namespace engine {
namespace {

// Bounds both the number a system may hold and the births that one update can work through.
constexpr int MOST_PARTICLES = 10000;

using Color = std::array<float, 4>;

// A value and how far each particle may lie from it.
struct Spread {
    float value = 0;
    float variance = 0;

    // A random number of 0.5 gives the value itself; {4, 1} with 0.25 gives 4 + 1 * (0.5 - 1) =
    // 3.5. Without variance no random number is drawn.
    float pick() const { return variance == 0 ? value : value + variance * (2 * randomFloat() - 1); }
};

struct ColorSpread {
    Color value{255, 255, 255, 255};
    Color variance{};

    // Each channel is picked on its own, so a variance can shift the hue as well as the
    // brightness.
    Color pick() const {
        Color color;
        for (size_t i = 0; i < color.size(); ++i)
            color[i] = std::clamp(Spread{value[i], variance[i]}.pick(), 0.0f, 255.0f);
        return color;
    }
};

// How the particles of a system are born and what becomes of them. Angles are counter-clockwise.
struct Recipe {
    int maximum = 250;
    // Seconds during which particles are born; a negative value means without end.
    float duration = -1;
    // Births per second.
    float rate = 0;
    bool additive = false;
    Spread life{1};
    // Births are spread up to this far to each side of the node's origin.
    Vec2 area;
    Spread angle, speed;
    Vec2 gravity;
    // Accelerations away from the origin and counter-clockwise around it. A negative radial value
    // pulls inwards.
    Spread radial, tangential;
    // The width of the picture in points; its height follows from the frame's proportions.
    Spread startSize, endSize;
    Spread startSpin, endSpin;
    ColorSpread startColor, endColor;
};

struct Particle {
    Vec2 place;
    Vec2 velocity;
    float radial, tangential;
    // This change and those of spin and color are per second.
    float size, sizeChange;
    float spin, spinChange;
    Color color, colorChange;
    // Seconds left; at 0 or below the particle is removed.
    float life;
};

Vec2 getDirection(float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return {std::cos(angle), std::sin(angle)};
}

Color parseColor(const std::string& text, Color fallback) {
    unsigned int red = 0, green = 0, blue = 0, alpha = 0;
    // Needs all four channels: #FF800080 is read, while #FF8000 yields three and gives the
    // fallback.
    if (std::sscanf(text.c_str(), "#%2x%2x%2x%2x", &red, &green, &blue, &alpha) != 4) return fallback;
    return {static_cast<float>(red), static_cast<float>(green), static_cast<float>(blue), static_cast<float>(alpha)};
}

Color4B getShownColor(const Color& color, Color3B tint, int opacity) {
    const auto toByte = [](float value) { return static_cast<uint8_t>(std::clamp(value, 0.0f, 255.0f)); };
    const uint8_t alpha = toByte(color[3] * static_cast<float>(opacity) / 255);
    if (tint == WHITE) return {toByte(color[0]), toByte(color[1]), toByte(color[2]), alpha};
    // The brightest channel sets how strong the tint is: {150, 62, 22} has 150 / 255, so a tint of
    // pure green shows as a green of about 150.
    const float brightness = std::max({color[0], color[1], color[2]}) / 255;
    return {toByte(tint.r * brightness), toByte(tint.g * brightness), toByte(tint.b * brightness), alpha};
}

Recipe readRecipe(const PropertyList::Dictionary& list) {
    const auto spread = [&list](const char* name) {
        // The variance is looked up under the same name with Variance added, as in speed and
        // speedVariance.
        return Spread{list.getFloat(name), list.getFloat((std::string(name) + "Variance").c_str())};
    };
    const auto colors = [&list](const char* name) {
        // An unreadable color becomes opaque white, an unreadable variance becomes none.
        return ColorSpread{parseColor(list.getText(name), {255, 255, 255, 255}),
                           parseColor(list.getText((std::string(name) + "Variance").c_str()), {})};
    };
    Recipe recipe{.maximum = std::clamp(list.getInt("maxParticles"), 0, MOST_PARTICLES),
                  .duration = list.getFloat("duration"),
                  .rate = list.getFloat("emissionRate"),
                  .additive = list.getBool("additive"),
                  .life = spread("life"),
                  .area = {list.getFloat("xVariance"), list.getFloat("yVariance")},
                  .angle = spread("angle"),
                  .speed = spread("speed"),
                  .gravity = {list.getFloat("gravityX"), list.getFloat("gravityY")},
                  .radial = spread("radial"),
                  .tangential = spread("tangential"),
                  .startSize = spread("startSize"),
                  .endSize = spread("endSize"),
                  .startSpin = spread("startSpin"),
                  .endSpin = spread("endSpin"),
                  .startColor = colors("startColor"),
                  .endColor = colors("endColor")};
    // Without a rate, births are set to balance deaths at the maximum: 250 particles that live 4
    // seconds need 62.5 a second. The lower limit keeps a life of 0 from dividing by zero.
    if (recipe.rate <= 0) recipe.rate = static_cast<float>(recipe.maximum) / std::max(recipe.life.value, 0.1f);
    return recipe;
}

// An angle of 90 with a variance of 180 covers the full circle. The inward pull and the equal
// sideways push bend the paths into a swirl.
const Recipe GALAXY{.additive = true,
                    .life = {4, 1},
                    .angle = {90, 180},
                    .speed = {60, 10},
                    .radial = {-80},
                    .tangential = {80},
                    .startSize = {18, 8},
                    .endSize = {6, 2},
                    .startColor = {{40, 70, 190, 200}, {20, 30, 50, 0}},
                    .endColor = {{120, 30, 150, 0}, {}}};

// Rises within 12 degrees of straight up from a low, wide strip, shrinking and fading to no alpha.
const Recipe FIRE{.additive = true,
                  .life = {1.6f, 0.5f},
                  .area = {26, 4},
                  .angle = {90, 12},
                  .speed = {62, 22},
                  .radial = {-12, 8},
                  .startSize = {34, 10},
                  .endSize = {8, 4},
                  .startColor = {{150, 62, 22, 190}, {10, 10, 5, 0}},
                  .endColor = {{90, 12, 0, 0}, {}}};

const Recipe SNOW{.life = {9, 2},
                  .area = {260, 0},
                  .angle = {-90, 8},
                  .speed = {38, 12},
                  .gravity = {0, -1},
                  .tangential = {0, 1.5f},
                  .startSize = {6, 3},
                  .endSize = {5, 2},
                  .startColor = {{255, 255, 255, 230}, {0, 0, 0, 25}},
                  .endColor = {{255, 255, 255, 150}, {}}};

const Recipe& getRecipe(ParticleKind kind) {
    switch (kind) {
        case ParticleKind::Galaxy:
            return GALAXY;
        case ParticleKind::Fire:
            return FIRE;
        case ParticleKind::Snow:
            return SNOW;
    }
    return SNOW;
}

// A round spot that fades towards its edge, shared by all systems without a picture.
Texture* getSpot() {
    // The pointer itself is created once and never destroyed, so the texture is not released
    // during the program's exit.
    static RefPtr<Texture>& spot = *new RefPtr<Texture>;
    if (spot) return spot;
    constexpr int SIDE = 32;
    // White everywhere with full alpha; the loops change only the alpha, so a particle's color
    // shows unaltered.
    Image image{SIDE, SIDE, std::vector<uint8_t>(size_t{4} * SIDE * SIDE, 255)};
    for (int y = 0; y < SIDE; ++y) {
        for (int x = 0; x < SIDE; ++x) {
            // 15.5 is the middle of the pixels 0 to 31. The distance reaches 1 at the edge and
            // more in the corners, which the next line turns into 0.
            const float distance = std::hypot(static_cast<float>(x) - 15.5f, static_cast<float>(y) - 15.5f) / 15.5f;
            const float strength = std::max(1 - distance, 0.0f);
            // Smooths the straight slope at both ends: half way out the strength stays 0.5, but
            // the spot has no hard rim and no sharp peak.
            image.pixels[4 * ((SIDE * y) + x) + 3] =
                static_cast<uint8_t>(255 * strength * strength * (3 - 2 * strength));
        }
    }
    spot = Texture::create(std::move(image));
    return spot;
}

}  // namespace

struct ParticleSystem::State {
    Recipe recipe;
    std::vector<Particle> particles;
    RefPtr<SpriteFrame> frame;
    // Seconds of activity, compared with the recipe's duration; it stands still once births have
    // ended.
    float age = 0;
    // Parts of a particle that are due.
    float due = 0;
    bool isActive = true;

    void bear();
    void move(float dt);
};

void ParticleSystem::State::bear() {
    // At least a hundredth of a second, because the changes below are divided by it.
    const float life = std::max(recipe.life.pick(), 0.01f);
    const float size = std::max(recipe.startSize.pick(), 0.0f);
    const float spin = recipe.startSpin.pick();
    const Color color = recipe.startColor.pick();
    const Color endColor = recipe.endColor.pick();
    Particle particle{.place = {Spread{0, recipe.area.x}.pick(), Spread{0, recipe.area.y}.pick()},
                      .velocity = getDirection(recipe.angle.pick()) * recipe.speed.pick(),
                      .radial = recipe.radial.pick(),
                      .tangential = recipe.tangential.pick(),
                      .size = size,
                      .sizeChange = (std::max(recipe.endSize.pick(), 0.0f) - size) / life,
                      .spin = spin,
                      .spinChange = (recipe.endSpin.pick() - spin) / life,
                      .color = color,
                      .life = life};
    for (size_t i = 0; i < color.size(); ++i) particle.colorChange[i] = (endColor[i] - color[i]) / life;
    particles.push_back(particle);
}

void ParticleSystem::State::move(float dt) {
    for (Particle& particle : particles) {
        particle.life -= dt;
        const float distance = particle.place.length();
        // A particle exactly on the origin has no direction outwards, so only gravity acts on it
        // in this step.
        const Vec2 outwards = distance > 0 ? particle.place / distance : Vec2();
        const Vec2 around{-outwards.y, outwards.x};
        // The velocity changes before the place does, so this step already moves with the new
        // velocity.
        particle.velocity += (outwards * particle.radial + around * particle.tangential + recipe.gravity) * dt;
        particle.place += particle.velocity * dt;
        particle.size += particle.sizeChange * dt;
        particle.spin += particle.spinChange * dt;
        for (size_t i = 0; i < particle.color.size(); ++i) particle.color[i] += particle.colorChange[i] * dt;
    }
    // Removal waits until the loop is done, since erasing inside it would invalidate the
    // iteration.
    std::erase_if(particles, [](const Particle& particle) { return particle.life <= 0; });
}

ParticleSystem::ParticleSystem() : _state(std::make_unique<State>()) {}

ParticleSystem::~ParticleSystem() = default;

ParticleSystem* ParticleSystem::create(const std::string& plist) {
    const PropertyList list(plist);
    // Serves as an empty shell: the recipe is replaced at once, but the round spot stays as the
    // frame when the list names no picture or it is not found.
    auto* system = create(ParticleKind::Snow, 0);
    system->_state->recipe = readRecipe(list.getRoot());
    system->_state->particles.reserve(system->_state->recipe.maximum);
    const std::string picture = list.getRoot().getText("texture");
    if (SpriteFrame* frame = picture.empty() ? nullptr : findPicture(picture)) system->_state->frame = frame;
    return system;
}

ParticleSystem* ParticleSystem::create(ParticleKind kind, int particles) {
    auto* system = new ParticleSystem();
    system->autorelease();
    State& state = *system->_state;
    state.recipe = getRecipe(kind);
    state.recipe.maximum = std::clamp(particles, 0, MOST_PARTICLES);
    // Replaces the rate of 0 in the built-in recipes so that births balance deaths near the
    // maximum: 250 flakes living 9 seconds on average need about 28 a second.
    state.recipe.rate = static_cast<float>(state.recipe.maximum) / state.recipe.life.value;
    state.particles.reserve(state.recipe.maximum);
    state.frame = SpriteFrame::create(getSpot());
    return system;
}

int ParticleSystem::getParticleCount() const {
    return static_cast<int>(_state->particles.size());
}

void ParticleSystem::onEnter() {
    Node::onEnter();
    scheduleUpdate();
}

void ParticleSystem::update(float dt) {
    State& state = *_state;
    // Comes before the births, so that newborn particles start with their full life and are not
    // moved by time that passed before them.
    state.move(dt);
    if (state.isActive) {
        // Those that find no room are never born.
        state.due = std::min(state.due + state.recipe.rate * dt, static_cast<float>(MOST_PARTICLES));
        for (; state.due >= 1; --state.due) {
            if (getParticleCount() < state.recipe.maximum) state.bear();
        }
        state.age += dt;
        // Only births end here; move still runs in later updates until the last particle has died.
        if (state.recipe.duration >= 0 && state.age >= state.recipe.duration) state.isActive = false;
    }
}

void ParticleSystem::draw(Renderer& renderer, const Transform& toStage) {
    const State& state = *_state;
    if (!state.frame) return;
    const SpriteFrame& frame = *state.frame;
    const Size picture = frame.getSize();
    // Height per width, so a picture of 32 x 64 gives 2 and its particles are twice as high as
    // their size.
    const float shape = picture.width > 0 ? picture.height / picture.width : 1;
    const Blend blend = state.recipe.additive ? Blend::Additive : Blend::Alpha;
    const Color3B tint = getColor();
    for (const Particle& particle : state.particles) {
        // Half the width, turned by the spin. The vector up stands at a right angle to it, and the
        // two reach all four corners from the centre.
        const Vec2 along = getDirection(particle.spin) * std::max(particle.size / 2, 0.0f);
        const Vec2 up = Vec2{-along.y, along.x} * shape;
        const Color4B color = getShownColor(particle.color, tint, getOpacity());
        const auto corner = [&](Vec2 offset, Vec2 at) {
            // The place is relative to the node, so living particles move along when the node
            // does.
            const Vec2 point = toStage.apply(particle.place + offset);
            return Vertex{point.x, point.y, at.x, at.y, color};
        };
        const Vec2* corners = frame.getPlacement().corners;
        renderer.drawQuad(frame.getTexture(),
                          {corner(-along - up, corners[0]), corner(along - up, corners[1]),
                           corner(up - along, corners[2]), corner(along + up, corners[3])},
                          blend);
    }
}

}  // namespace engine
