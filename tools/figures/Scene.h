#pragma once

#include <limits>
#include <vector>

#include "Solid.h"

namespace figures {

constexpr float FAR = std::numeric_limits<float>::max();

// The nearest surface.
struct Touch {
    float distance = FAR;
    const Solid* solid = nullptr;
    Vector color;
};

// A solid with the ball that holds it, and how far its group's members melt together.
struct Member {
    const Solid* solid;
    Vector middle;
    float reach;
    float melt;
};

// Solids that stand together, in the order in which they were built.
class Scene {
public:
    Scene() = default;
    explicit Scene(const Solids& solids);

    const std::vector<Member>& getMembers() const { return _members; }
    // What lies within a radius of the line that runs through the point along z.
    Scene around(Vector point, float radius) const;
    // What lies within a radius of the ray that starts at the point.
    Scene along(Vector point, Vector direction, float radius) const;

    // The whole scene lies between these heights above the picture.
    float getFront() const { return _front; }
    float getBack() const { return _back; }

    Touch touch(Vector point) const;
    float distance(Vector point) const { return touch(point).distance; }

private:
    void add(const Member& member);

    std::vector<Member> _members;
    float _front = -FAR;
    float _back = FAR;
};

}  // namespace figures
