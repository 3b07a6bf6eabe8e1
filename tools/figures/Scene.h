#pragma once

#include <limits>
#include <vector>

#include "Solid.h"

namespace figures {

constexpr float FAR = std::numeric_limits<float>::max();

/// The nearest surface.
struct Touch {
    float distance = FAR;
    const Solid* solid = nullptr;
    Vector color;
};

/// A solid with the ball that holds it, and how far its group's members melt together.
struct Member {
    const Solid* solid;
    Vector middle;
    float reach;
    float melt;
};

/// Solids that stand together, in the order in which they were built.
class Scene {
public:
    Scene() = default;
    explicit Scene(const Solids& solids);

    void add(const Member& member) { _members.push_back(member); }
    const std::vector<Member>& getMembers() const { return _members; }

    Touch touch(Vector point) const;
    float distance(Vector point) const { return touch(point).distance; }

private:
    std::vector<Member> _members;
};

}  // namespace figures
