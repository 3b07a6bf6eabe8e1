#pragma once

#include <vector>

#include "Vector.h"

namespace figures {

// What a wall or a roof is built of.
enum class Masonry { NONE, BRICKS, BOARDS, TILES };

// How a surface looks.
struct Surface {
    Vector color{0.5f, 0.5f, 0.5f};
    float shine = 0.1f;  // 1 is polished metal
    float glow = 0;      // light of its own
    Masonry masonry = Masonry::NONE;
};

enum class Form {
    BALL,  // size: the three radii
    BOX,   // size: half the edges; `round` corners
    ROD,   // from y = 0 to size.y with round ends; radii size.x and size.z
    CONE,  // as ROD, but with flat ends and `round` edges
    RING,  // in the x-z plane; radius size.x, thickness size.y, and size.z flattens it
    ROOF,  // stands on y = 0, size.y high, with its ridge along x; size.x and size.z are half its edges
    TENT,  // as ROOF, but it rises to a point
};

// A simple body somewhere in space.
struct Solid {
    Form form = Form::BALL;
    Place place;
    Vector size;
    float round = 0;
    float soft = 0;     // how far it melts into the solids of its group that came before it
    bool cuts = false;  // takes its form away from them instead
    int group = 0;
    Surface surface;

    float distance(Vector point) const;
    // The radius of a ball around the middle that holds it all.
    float getReach() const;
    Vector getMiddle() const;
    // How bright the surface's stones, boards or tiles are at a point; the joints between them are dark.
    float toneAt(Vector point, Vector normal) const;
};

using Solids = std::vector<Solid>;

}  // namespace figures
