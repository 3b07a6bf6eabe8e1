#pragma once

#include "Canvas.h"

namespace artwork {

// The light and air of a scene: what every part of a landscape is tinted with.
struct Mood {
    Color zenith;   // the sky above
    Color horizon;  // the sky where it meets the land, and the haze before far things
    Color light;    // moon, sun or fire that strikes things from the upper left
    Color ground;   // near things in shadow
};

namespace moods {
constexpr Mood NIGHT = {rgb(0x0a0f24), rgb(0x4a5f96), rgb(0xcfdcff), rgb(0x070910)};
constexpr Mood DUSK = {rgb(0x141332), rgb(0xc4603a), rgb(0xffc890), rgb(0x0c0812)};
constexpr Mood MEADOW = {rgb(0x2a6ab0), rgb(0xd8e8d0), rgb(0xfff4c8), rgb(0x14301a)};
constexpr Mood SWAMP = {rgb(0x12282a), rgb(0x7f9a78), rgb(0xd8f0b0), rgb(0x0a1410)};
constexpr Mood TOMB = {rgb(0x120c1c), rgb(0x5a4a70), rgb(0xb8a0f0), rgb(0x08060c)};
constexpr Mood ICE = {rgb(0x22406a), rgb(0xc8dcec), rgb(0xffffff), rgb(0x101c2c)};
constexpr Mood FIRE = {rgb(0x1c0808), rgb(0xb0401a), rgb(0xffb060), rgb(0x0c0404)};
}  // namespace moods

// Fills the picture with sky, clouds that the light touches, and stars where it is dark.
void drawSky(Canvas& canvas, const Mood& mood, float horizon, uint32_t seed, float cloudiness = 0.5f);

void drawMoon(Canvas& canvas, const Mood& mood, float x, float y, float radius);

// A ridge of mountains whose foot is at `base`. `distance` runs from 0 (near) to 1 (lost in haze).
void drawMountains(Canvas& canvas, const Mood& mood, float base, float height, float distance, uint32_t seed);

// Rolling ground from `top` down to the lower edge, with grass and stones.
void drawGround(Canvas& canvas, const Mood& mood, float top, float relief, float distance, uint32_t seed);

// A row of firs that stands on a line from `base`.
void drawForest(Canvas& canvas, const Mood& mood, float base, float height, float distance, uint32_t seed);

// A castle on its rock, `width` wide, standing at `base`, with lit windows.
void drawCastle(Canvas& canvas, const Mood& mood, float x, float base, float width, float distance, uint32_t seed);

// Cracked stone within a shape, lit from the upper left; `scale` is the size of its boulders in pixels.
void paintRock(Canvas& canvas, const Mask& shape, const Mood& mood, float scale, uint32_t seed);

// A cloud of dust, smoke or storm that fills the picture and fades out at its edges.
void drawCloud(Canvas& canvas, Color bright, Color dark, float density, uint32_t seed);

// A very old tree. Its crown glows where `light` has alpha.
void drawGreatTree(Canvas& canvas, const Mood& mood, float x, float base, float height, Color leaves, uint32_t seed);

// Drifting mist around a height.
void drawFog(Canvas& canvas, const Mood& mood, float y, float thickness, float strength, uint32_t seed);

// Shafts of light from a point.
void drawLightShafts(Canvas& canvas, const Mood& mood, float x, float y, float reach, float strength, uint32_t seed);

// Darkens the corners and draws the eye to the middle.
void drawVignette(Canvas& canvas, float strength = 0.6f);

}  // namespace artwork
