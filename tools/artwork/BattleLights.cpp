/*
 * Computes the brightness of battle effects, one point and one moment at a time. findLight picks a
 * function by name, and drawBattleLight calls it for the pixels of a cell, with x and y from -1 to
 * 1 before any lift, y growing downwards, and time from 0 to just below 1. Zero is clear, while
 * white sets in at about 0.8 and is full at about 2.6, hence the factors above 1. Nothing is kept
 * between calls: chance comes from the seed, so pixels and frames agree on their shapes. Some
 * looks return to their start as time nears 1, others fade out by then.
 */
#include "BattleLights.h"

#include <algorithm>
#include <numbers>
#include <stdexcept>

#include "Color.h"
#include "Noise.h"

namespace artwork {
namespace {

// A full circle in radians: an angle that grows by time * TURN is back where it began when the
// frames repeat.
constexpr float TURN = 2 * std::numbers::pi_v<float>;

// 1 in the middle, about 0.37 at one width from it and 0.02 at two. The width must not be zero.
float bell(float value, float width) {
    return std::exp(-value * value / (width * width));
}

// Noise that streams past and is back at its start when the time is.
float stream(const Spot& spot, float x, float y, float speedX, float speedY) {
    // The sampling point moves, so the pattern itself drifts against the speed: a positive speedY
    // makes it rise.
    const auto at = [&](float time) { return clouds(x + speedX * time, y + speedY * time, spot.seed, 4); };
    // Fades between two samples one cycle apart. At time 0 only at(0) counts, and towards time 1
    // the second sample becomes at(0) too, which closes the loop for whatever speed. At 0.25 it is
    // three quarters of at(0.25) and one quarter of at(-0.75).
    return std::lerp(at(spot.time), at(spot.time - 1), spot.time);
}

// A long thin ray along each axis plus a round core, which add up to 3 in the middle. The size
// must not be zero.
float star(float x, float y, float size) {
    const float dx = std::abs(x) / size, dy = std::abs(y) / size;
    return std::exp(-dx * 4 - dy * dy * 60) + std::exp(-dy * 4 - dx * dx * 60) + std::exp(-(dx * dx + dy * dy) * 16);
}

float lightOrb(const Spot& spot) {
    const float r = spot.radius();
    // The noise is sampled along a circle, so it has no seam where the angle jumps from half a
    // turn to minus half a turn, and it closes after one cycle.
    const float swirl = clouds(3 + 2 * std::cos(spot.angle() + spot.time * TURN),
                               3 + 2 * std::sin(spot.angle() + spot.time * TURN) + r * 3, spot.seed, 3);
    // With the larger edge first, smoothstep falls instead of rising: here from 1 at radius 0.6 to
    // 0 at radius 1, so that the cell's border does not cut the glow.
    return 2.2f * bell(r, 0.26f) + 1.5f * swirl * std::exp(-r * 3) * smoothstep(1, 0.6f, r);
}

// The size swings between 0.15 and 0.85, so it never reaches the zero that star could not divide
// by.
float lightSpark(const Spot& spot) {
    return star(spot.x, spot.y, 0.5f + 0.35f * std::sin(spot.time * TURN)) * 1.6f * smoothstep(1, 0.8f, spot.radius());
}

// A blade's trail that sweeps down to the right.
float lightSlash(const Spot& spot) {
    const float r = std::hypot(spot.x + 0.1f, spot.y - 0.1f);
    const float angle = std::atan2(spot.y - 0.1f, spot.x + 0.1f);
    // The head arrives at about time 0.56, and the rest of the time is left for fading.
    const float head = std::lerp(-0.9f, 1.5f, std::min(1.0f, spot.time * 1.8f));
    // Brightest one radian behind the head and thinning out both ways. The tail starts at -0.9 -
    // 2.2 = -3.1, just inside the -3.14 where atan2 jumps, so the trail is not torn.
    const float along = smoothstep(head - 2.2f, head - 1, angle) * smoothstep(head, head - 1, angle);
    return 3 * along * bell(r - 0.7f, 0.02f + 0.08f * along) * smoothstep(1, 0.55f, spot.time);
}

float lightImpact(const Spot& spot) {
    const float r = spot.radius();
    // The root makes the ring start fast and slow down: 0.25 at the start, 0.6 after a quarter of
    // the time, 0.95 at the end.
    const float reach = 0.25f + 0.7f * std::sqrt(spot.time);
    // Nine rays around the circle. The noise shifts them out of step, and the power of six makes
    // them narrow.
    const float rays =
        std::pow(0.5f + 0.5f * std::cos(spot.angle() * 9 + noise(spot.angle() * 2, 1, spot.seed) * 4), 6.0f);
    const float fade = 1 - spot.time;
    return fade *
           (2.2f * bell(r, 0.16f + 0.1f * fade) + 1.8f * rays * bell(r - reach * 0.7f, 0.22f) + bell(r - reach, 0.07f));
}

float lightBlast(const Spot& spot) {
    const float grown = 0.3f + 0.6f * std::sqrt(spot.time);
    // Dividing by the grown size lets the billows swell together with the ball instead of sliding
    // through it.
    const float billow = clouds(spot.x * 2.4f / grown, spot.y * 2.4f / grown + spot.time, spot.seed, 5);
    const float edge = smoothstep(1, 0.45f, spot.radius() / grown - (billow - 0.5f) * 0.7f);
    // The threshold climbs with time. At first a billow of 0.35 glows fully, at the end one needs
    // more than 0.6 to glow at all, so the ball breaks up from its darker parts.
    const float burnt = smoothstep(0.25f, 0.75f, billow + (1 - spot.time) * 0.75f - 0.35f);
    return 2.3f * edge * burnt * (1 - spot.time * spot.time);
}

// A ring that runs over the ground.
float lightWave(const Spot& spot) {
    // Stretching y before measuring flattens the ring into an ellipse, centred a little below the
    // middle at y = 0.19.
    const float r = std::hypot(spot.x, spot.y * 1.6f - 0.3f);
    const float reach = 0.12f + 0.8f * std::sqrt(spot.time);
    const float dust = 0.5f + clouds(spot.angle() * 2 + 9, r * 4, spot.seed, 3);
    return (1 - spot.time) * dust * (2 * bell(r - reach, 0.08f) + 0.8f * smoothstep(reach, 0, r) * (1 - spot.time));
}

// Cracked ice that encloses what stands there.
float lightIce(const Spot& spot) {
    // A diamond with jagged sides. Along the axes the value 0.78, where the bright rim lies, is
    // reached at about 0.68 to the sides and 0.86 up and down.
    const float edge =
        std::abs(spot.x) * 1.15f + std::abs(spot.y) * 0.72f + 0.16f * std::abs(std::sin(spot.angle() * 5));
    const float cracks = smoothstep(0.62f, 0.85f, ridges(spot.x * 1.6f, spot.y * 1.2f, spot.seed, 3));
    // The sum stays within 1.5 for x and y up to 1, so the stripe starts and ends at 1.8 outside
    // the picture and its jump back is not seen.
    const float glint = bell(spot.x + spot.y * 0.5f - std::lerp(-1.8f, 1.8f, spot.time), 0.12f);
    return smoothstep(0.86f, 0.78f, edge) * (0.5f + 0.9f * cracks + 0.8f * glint + 0.7f * bell(edge - 0.78f, 0.05f));
}

// Crosses that rise in a soft column of light.
float lightHealing(const Spot& spot) {
    float light = 0.55f * bell(spot.x, 0.4f) * smoothstep(-1, 0.4f, spot.y) * smoothstep(1, 0.75f, spot.y);
    // Seeded anew in each call, so all pixels and frames draw the same numbers. Changing the order
    // or count of the draws changes the picture.
    Random random(spot.seed);
    for (int i = 0; i < 8; ++i) {
        const float x = random.between(-0.65f, 0.65f), start = random.unit(), size = random.between(0.07f, 0.13f);
        const float way = std::fmod(start + spot.time, 1.0f);
        const float dx = std::abs(spot.x - x), dy = std::abs(spot.y - std::lerp(0.8f, -0.85f, way));
        // The larger of the two bars, not their sum, or the middle of the cross would be twice as
        // bright.
        const float cross = std::max(smoothstep(size, size * 0.8f, dx) * smoothstep(size * 0.36f, size * 0.25f, dy),
                                     smoothstep(size, size * 0.8f, dy) * smoothstep(size * 0.36f, size * 0.25f, dx));
        // The sine is zero at both ends of the way, which hides the jump from the top back to the
        // bottom.
        light += 2 * (cross + 0.3f * bell(std::hypot(dx, dy), size * 1.3f)) * std::sin(way * TURN / 2);
    }
    return light;
}

// Flames of strength around a body.
float lightAura(const Spot& spot) {
    // The absolute value mirrors the flames left and right, and the positive speed makes them
    // rise.
    const float flames = stream(spot, std::abs(spot.x) * 2.6f, spot.y * 1.3f, 0, 2);
    const float body = std::hypot(spot.x * 1.25f, spot.y * 0.9f - 0.12f);
    return 2.6f * smoothstep(0.42f, 0.75f, flames) * bell(body - 0.62f, 0.2f) * smoothstep(-1, -0.4f, spot.y) *
           smoothstep(1, 0.6f, spot.y) * smoothstep(1, 0.8f, body);
}

// Stars that circle over a head.
float lightDizziness(const Spot& spot) {
    // The faint orbit of the stars: 0.68 / 2.6 gives the 0.26 used for their height below.
    float light = 0.35f * bell(std::hypot(spot.x, spot.y * 2.6f) - 0.68f, 0.05f);
    for (int i = 0; i < 4; ++i) {
        // A quarter turn per cycle is enough, since each star then stands where the next one
        // began.
        const float angle = (static_cast<float>(i) + spot.time) * TURN / 4;
        // Stars in front, lower in the picture, are at 1 and those at the back at 0.5, which
        // scales both size and light.
        const float depth = 0.75f + 0.25f * std::sin(angle);
        light += depth * 1.8f * star(spot.x - 0.68f * std::cos(angle), spot.y - 0.26f * std::sin(angle), 0.3f * depth);
    }
    return light;
}

float lightShield(const Spot& spot) {
    const float r = spot.radius() / 0.92f;
    const float glint = bell(spot.x * 0.6f + spot.y - std::lerp(-1.6f, 1.6f, spot.time), 0.16f);
    const float inside = smoothstep(1, 0.96f, r);
    // The seventh power keeps the light at the rim: at half the radius it is below 0.01.
    return inside * (0.14f + 1.5f * std::pow(std::min(r, 1.0f), 7.0f) + 0.5f * glint +
                     0.9f * bell(std::hypot(spot.x + 0.4f, spot.y + 0.45f), 0.12f));
}

// Flies to the left and draws its flames behind it.
float lightComet(const Spot& spot) {
    // Distance behind the head, which stays at x = -0.45 while the flames stream away to the
    // right.
    const float behind = spot.x + 0.45f;
    const float flames = stream(spot, spot.x * 2, spot.y * 3, -2, 0);
    const float width = 0.3f * smoothstep(1.5f, -0.1f, behind);
    // The width shrinks to zero at the tail's end, and the added 0.01 keeps bell from dividing by
    // zero there.
    const float tail = smoothstep(-0.2f, 0.3f, behind) * bell(spot.y, width + 0.01f) *
                       smoothstep(0.3f, 0.65f, flames + 0.3f - behind * 0.25f);
    return 2.4f * bell(std::hypot(behind, spot.y), 0.27f) + 1.8f * tail * smoothstep(1.4f, 0.9f, behind);
}

// Three claws tear downwards.
float lightClaws(const Spot& spot) {
    // Axes turned by 45 degrees, with 0.7 for the root of one half: along points down to the
    // right, across up to the right.
    const float along = (spot.x + spot.y) * 0.7f, across = (spot.x - spot.y) * 0.7f;
    const float head = std::lerp(-1.0f, 1.4f, std::min(1.0f, spot.time * 2));
    float light = 0;
    for (const float claw : {-0.34f, 0.0f, 0.34f}) {
        const float curve = claw * (1 - 0.25f * along) + 0.12f * along * along;
        // The middle claw reaches 0.8 from the centre, the outer ones only about 0.6.
        const float reach = 0.8f - std::abs(claw) * 0.6f;
        const float cut = smoothstep(reach, reach * 0.3f, std::abs(along)) * smoothstep(head, head - 0.5f, along);
        light += 3 * cut * bell(across - curve, 0.015f + 0.055f * cut);
    }
    return light * smoothstep(1, 0.5f, spot.time);
}

// A column of light that rises from the ground and closes again.
float lightPillar(const Spot& spot) {
    // Starts at about 0.37, is fully open near time 0.35 and closed at 0.8. The limit of 1 keeps
    // the sine from turning negative after that.
    const float open = std::sin(std::min(1.0f, spot.time * 1.1f + 0.12f) * TURN / 2);
    const float streaks = 0.4f + 1.1f * stream(spot, spot.x * 5, spot.y * 0.8f, 0, 2);
    const float column =
        bell(spot.x, 0.1f + 0.34f * open) * smoothstep(-0.7f, 0.3f, spot.y) * smoothstep(0.86f, 0.7f, spot.y);
    const float ground = std::hypot(spot.x, (spot.y - 0.72f) * 3.4f);
    return open * (1.7f * column * streaks + 1.3f * bell(ground - 0.3f - 0.5f * spot.time, 0.09f) + bell(ground, 0.4f));
}

// A ring on the ground, from which a wall of light rises: who stands inside stays in sight.
float lightShelter(const Spot& spot) {
    constexpr float GROUND = 0.6f;
    const float across = std::abs(spot.x) / 0.72f;
    // Exactly 1 on an ellipse around (0, 0.6) that is 0.72 wide and 0.3 high to each side.
    const float ground = std::hypot(across, (spot.y - GROUND) / 0.3f);
    const float streaks = 0.4f + 1.1f * stream(spot, spot.x * 5, spot.y * 0.8f, 0, 2);
    // Straight sides above the ground line, the ellipse's front below it. Both measures agree on
    // the line itself, so the outline has no step. The fourth power leaves the middle at 0.3 of
    // the sides' light.
    const float wall = smoothstep(1.05f, 0.95f, spot.y > GROUND ? ground : across) * smoothstep(-1, 0.3f, spot.y) *
                       (0.3f + 0.7f * std::pow(across, 4.0f));
    // A second ring that shrinks from the outline to the middle as it fades.
    const float wave = bell(ground - 1 + spot.time, 0.08f) * (1 - spot.time);
    return wall * streaks + 2.4f * bell(ground - 1, 0.07f) + wave;
}

// Dust that hurried feet leave behind.
float lightDust(const Spot& spot) {
    Random random(spot.seed);
    float light = 0;
    for (int i = 0; i < 7; ++i) {
        const float side = std::lerp(-0.6f, 0.6f, static_cast<float>(i) / 6), lift = random.between(0.1f, 0.7f);
        const float size = random.between(0.08f, 0.24f) + 0.2f * spot.time;
        // The puffs start within 0.24 of the middle, spread to 0.72 and rise, each at its own
        // speed.
        const float x = spot.x - side * (0.4f + 0.8f * spot.time), y = spot.y - 0.45f + lift * spot.time;
        light += smoothstep(size, size * 0.4f, std::hypot(x, y));
    }
    // The limit keeps overlapping puffs from burning out to a bright spot.
    return 0.9f * std::min(light, 1.3f) * (1 - spot.time);
}

// Spikes that burst out of the ground and sink back.
float lightSpikes(const Spot& spot) {
    constexpr float GROUND = 0.75f;
    // Up during the first 0.3 of the time, down during the last 0.3.
    const float grown = smoothstep(0, 0.3f, spot.time) * smoothstep(1, 0.7f, spot.time);
    Random random(spot.seed);
    float light = 0;
    for (int i = 0; i < 7; ++i) {
        const float foot = std::lerp(-0.62f, 0.62f, static_cast<float>(i) / 6);
        // Spikes near the middle are taller. The 0.01 keeps the next line from dividing by zero
        // while they are still in the ground.
        const float height = random.between(0.8f, 1.45f) * (1.2f - std::abs(foot)) * grown + 0.01f;
        const float up = (GROUND - spot.y) / height;
        const float width = 0.13f * (1 - up), away = std::abs(spot.x - foot * (1 + 0.4f * up));
        // Comes after the draw, so that a spike that misses this pixel still uses up its number
        // and the later ones stay the same.
        if (up < 0 || up > 1) continue;
        light = std::max(light, smoothstep(width, width * 0.7f, away) * (0.7f + 1.3f * bell(away, 0.03f) + 0.5f * up));
    }
    return light;
}

// Glowing cracks that run outwards over the ground.
float lightCracks(const Spot& spot) {
    const float r = std::hypot(spot.x, spot.y * 1.15f);
    // The cracks have reached their full length at time 0.4.
    const float reach = std::min(1.0f, 0.2f + 2 * spot.time);
    const float cracks = smoothstep(0.66f, 0.88f, ridges(spot.x * 2.2f, spot.y * 2.4f, spot.seed, 3));
    return 2.4f * (cracks + 0.35f * bell(r, 0.4f)) * smoothstep(reach, reach * 0.6f, r) *
           smoothstep(1, 0.6f, spot.time);
}

// Breath of fire or frost that shoots to the right.
float lightBreath(const Spot& spot) {
    // The front passes the right side at time 0.45, and the soft edge behind it by 0.6, before the
    // fading starts at 0.7.
    const float way = (spot.x + 1) / 2, head = spot.time * 2.2f;
    const float flames = stream(spot, spot.x * 2, spot.y * 2.5f, 3, 0);
    const float width = 0.08f + 0.55f * way;
    return 3 * bell(spot.y, width) * smoothstep(0.3f, 0.7f, flames + 0.35f * (1 - way)) *
           smoothstep(head, head - 0.3f, way) * smoothstep(1, 0.82f, way) * smoothstep(1, 0.7f, spot.time);
}

// A burning rock on its way down to the left.
float lightMeteor(const Spot& spot) {
    // Nearly a unit vector, so the comet is turned without being visibly scaled. Its head comes to
    // rest at about (-0.14, 0.43), with the tail up to the right.
    constexpr float LEFT = 0.32f, DOWN = 0.95f;
    Spot flight = spot;
    flight.x = spot.x * LEFT - spot.y * DOWN;
    flight.y = spot.x * DOWN + spot.y * LEFT;
    return lightComet(flight);
}

// A diamond with its corners at 1, full up to 0.8.
float onTile(const Spot& spot) {
    return smoothstep(1, 0.8f, std::abs(spot.x) + std::abs(spot.y));
}

// Ground that reaches into the tiles around it, so that several of them are one: lights add up to the whole.
float onGround(const Spot& spot) {
    // Falls off evenly along both diagonals. Copies shifted by 1 in x + y complete each other: at
    // 0.3 one gives 0.7 and its neighbour 0.3.
    return std::max(0.0f, 1 - std::abs(spot.x + spot.y)) * std::max(0.0f, 1 - std::abs(spot.x - spot.y));
}

float lightBurningTile(const Spot& spot) {
    return 2.8f * onTile(spot) * smoothstep(0.4f, 0.78f, stream(spot, spot.x * 2.5f, spot.y * 2, 0, 1.5f));
}

float lightFrozenTile(const Spot& spot) {
    const float cracks = smoothstep(0.6f, 0.86f, ridges(spot.x * 3, spot.y * 3, spot.seed, 4));
    // Starts and ends beyond the diamond that onGround leaves lit, so the jump at the loop stays
    // dark.
    const float glint = bell(spot.x + spot.y - std::lerp(-1.1f, 1.1f, spot.time), 0.08f);
    return onGround(spot) * (0.55f + 1.3f * cracks + 0.9f * glint);
}

float lightBlessedTile(const Spot& spot) {
    const float r = spot.radius();
    const float pulse = spot.time;
    // Eight signs on a ring, which move on by one sign per cycle and so close the loop.
    const float signs = 0.5f + 0.5f * std::cos(spot.angle() * 8 + spot.time * TURN);
    return onTile(spot) * (0.35f + 1.2f * bell(r - 0.5f, 0.04f) + 0.9f * signs * bell(r - 0.36f, 0.06f) +
                           (1 - pulse) * bell(r - pulse * 0.8f, 0.08f));
}

float lightBolt(const Spot& spot) {
    // Six steps per cycle. The shape stands still within a step and jumps to another part of the
    // noise at the next.
    const float frame = std::floor(spot.time * 6);
    const auto path = [&](float branch) {
        // The sway narrows from the top downwards, so that the bolt strikes near the glow on the
        // ground at (0, 0.72).
        return (noise(spot.y * 3.5f + frame * 7, branch, spot.seed) - 0.5f) * 0.8f * (1.1f - spot.y * 0.9f) / 1.4f;
    };
    const float away = std::abs(spot.x - path(0.5f));
    // A branch that leaves it on the way down, in every other picture to the other side.
    const float turn = std::fmod(frame, 2.0f) > 0 ? 0.8f : -0.8f;
    const float side = std::abs(spot.x - path(0.5f) - (spot.y + 0.4f) * turn);
    // Limits the branch to the stretch from about -0.4, where its line meets the bolt, down to
    // 0.35.
    const float branch = smoothstep(-0.42f, -0.38f, spot.y) * smoothstep(0.35f, -0.1f, spot.y);
    const float fade = smoothstep(1, 0.6f, spot.time);
    const float ground = bell(std::hypot(spot.x, (spot.y - 0.72f) * 2.8f), 0.3f);
    return fade *
           (1.6f * std::exp(-away * 26) + 0.8f * std::exp(-away * 7) + branch * std::exp(-side * 30) + 1.4f * ground) *
           smoothstep(1, 0.7f, std::abs(spot.x));
}

// Time plays no part, so the cloud looks the same in all frames.
float lightPuff(const Spot& spot) {
    return 1.6f * smoothstep(0.95f, 0.2f, spot.radius() + (clouds(spot.x * 2, spot.y * 2, spot.seed, 4) - 0.5f) * 0.9f);
}

// Mist that drifts over the ground.
float lightMist(const Spot& spot) {
    const float drift = stream(spot, spot.x * 1.4f, spot.y * 2, 1.2f, 0.3f);
    return 1.3f * smoothstep(1.05f, 0.35f, std::hypot(spot.x, spot.y)) * smoothstep(0.3f, 0.65f, drift);
}

// Lightning that jumps about on the ground.
float lightChargedTile(const Spot& spot) {
    // Moves the noise six times per cycle, while the even glow of 0.35 holds the tile together
    // between the jumps.
    const float frame = std::floor(spot.time * 6) * 5;
    const float jumps = smoothstep(0.72f, 0.9f, ridges(spot.x * 3 + frame, spot.y * 3, spot.seed, 3));
    return onGround(spot) * (0.35f + 4 * jumps);
}

float lightThornyTile(const Spot& spot) {
    Random random(spot.seed);
    float light = 0.4f * onGround(spot);
    for (int i = 0; i < 12; ++i) {
        const float x = random.between(-0.5f, 0.5f), foot = random.between(-0.4f, 0.45f) * (1 - std::abs(x));
        // The third draw also has to come before the skip below, or the following thorns would
        // change from pixel to pixel.
        const float up = (foot - spot.y) / random.between(0.3f, 0.5f);
        if (up < 0 || up > 1) continue;
        // Grows with the height, so the foot stays put. The phase depends on x, which keeps the
        // thorns from swaying in step.
        const float sway = 0.04f * std::sin(spot.time * TURN + x * 18) * up + 0.3f * x * up;
        // Dividing by 1.1 - up narrows the thorn from about 0.055 at the foot to 0.005 at the tip,
        // and never divides by less than 0.1.
        const float thorn = smoothstep(0.05f, 0.03f, std::abs(spot.x - x - sway) / (1.1f - up));
        light = std::max(light, thorn * (0.7f + 0.5f * up));
    }
    return light;
}

// Mud or poison with bubbles that swell and burst.
float lightBubblingTile(const Spot& spot) {
    Random random(spot.seed);
    float light = 0.7f + 0.5f * stream(spot, spot.x * 3, spot.y * 3, 0.6f, 0);
    for (int i = 0; i < 5; ++i) {
        const float x = random.between(-0.5f, 0.5f), y = random.between(-0.5f, 0.5f) * (1 - std::abs(x));
        // Each bubble begins at its own point of the cycle, grows from 0.03 to 0.1 and has faded
        // out when it starts over.
        const float life = std::fmod(random.unit() + spot.time, 1.0f), size = 0.03f + 0.07f * life;
        const float r = std::hypot(spot.x - x, (spot.y - y) * 0.9f);
        light += (1 - life) * (1.6f * bell(r - size, 0.015f) +
                               1.2f * bell(std::hypot(spot.x - x + size / 2, spot.y - y + size / 2), 0.02f));
    }
    return onGround(spot) * light;
}

// Wind that turns over a spot.
float lightWhirl(const Spot& spot) {
    float light = 0;
    for (int i = 0; i < 6; ++i) {
        // Six flat rings, from a narrow one at y = 0.68 to a wide one at y = -0.57.
        const float up = static_cast<float>(i) / 5, width = 0.22f + 0.55f * up, y = spot.y - 0.68f + 1.25f * up;
        const float x = spot.x - 0.08f * std::sin(spot.time * TURN + up * 5);
        const float angle = std::atan2(y * 3.4f, x);
        // The bright side of a ring turns once per cycle, and up * 4 twists it from ring to ring.
        const float gust = 0.35f + 0.65f * std::pow(0.5f + 0.5f * std::cos(angle - spot.time * TURN + up * 4), 2.0f);
        light += gust * bell(std::hypot(x, y * 3.4f) - width, 0.07f);
    }
    return 1.3f * light;
}

// Arrows that lead up and away.
float lightLiftingTile(const Spot& spot) {
    // Equal along lines that slope down to both sides, which makes arrowheads pointing up. Adding
    // the time lifts them by exactly one spacing per cycle.
    const float way = spot.y * 0.9f - std::abs(spot.x) * 0.8f + spot.time;
    const float arrows = smoothstep(0.35f, 0.7f, std::cos(way * TURN) * 0.5f + 0.5f);
    return onTile(spot) * (0.3f + 1.4f * arrows * smoothstep(0.75f, 0.4f, std::abs(spot.x)));
}

float lightShadow(const Spot& spot) {
    return 0.7f * smoothstep(1, 0.2f, spot.radius());
}

// A whirl in the ground that draws everything into its middle.
float lightPortal(const Spot& spot) {
    const float r = spot.radius();
    // Three spiral arms, which turn by a third of a circle per cycle. The 0.08 keeps the logarithm
    // finite in the middle.
    const float arms = 0.5f + 0.5f * std::cos(spot.angle() * 3 + 5 * std::log(r + 0.08f) + spot.time * TURN);
    return smoothstep(0.95f, 0.6f, r) * (0.5f + 1.5f * arms * arms + 1.8f * bell(r, 0.2f));
}

struct Look {
    const char* name;
    Light light;
};
// The names are what a picture gives as its look. A new light needs an entry here to be found, and
// of two equal names the first wins.
constexpr Look LOOKS[] = {
    {"orb", lightOrb},
    {"spark", lightSpark},
    {"slash", lightSlash},
    {"claws", lightClaws},
    {"impact", lightImpact},
    {"blast", lightBlast},
    {"wave", lightWave},
    {"ice", lightIce},
    {"healing", lightHealing},
    {"aura", lightAura},
    {"dizziness", lightDizziness},
    {"shield", lightShield},
    {"pillar", lightPillar},
    {"shelter", lightShelter},
    {"dust", lightDust},
    {"spikes", lightSpikes},
    {"cracks", lightCracks},
    {"breath", lightBreath},
    {"comet", lightComet},
    {"meteor", lightMeteor},
    {"bolt", lightBolt},
    {"puff", lightPuff},
    {"burning", lightBurningTile},
    {"frozen", lightFrozenTile},
    {"blessed", lightBlessedTile},
    {"charged", lightChargedTile},
    {"thorny", lightThornyTile},
    {"bubbling", lightBubblingTile},
    {"lifting", lightLiftingTile},
    {"mist", lightMist},
    {"whirl", lightWhirl},
    {"shadow", lightShadow},
    {"portal", lightPortal},
};

}  // namespace

Light findLight(const std::string& name) {
    // Compares as strings, since the table holds bare character pointers. drawBattleLight looks up
    // once per picture, not per pixel, so a linear search will do.
    const auto* look = std::ranges::find(LOOKS, name, [](const Look& each) { return std::string(each.name); });
    if (look == std::end(LOOKS)) throw std::invalid_argument("there is no look " + name);
    return look->light;
}

}  // namespace artwork
