#pragma once

#include <map>
#include <string>
#include <vector>

#include "Solid.h"

namespace figures {

// A joint, and the place that it has on its parent when the figure stands straight.
struct Bone {
    std::string name;
    int parent = -1;  // always an earlier bone
    Place rest;
};

// A solid on a bone. Its colour is a name, so that one model can wear many clothes.
struct Part {
    int bone = -1;  // -1: it stays where it is
    Solid solid;
    std::string color;
};

struct Model {
    std::vector<Bone> bones;
    std::vector<Part> parts;
    int groups = 0;  // the number of the last group of solids

    // -1 when there is none.
    int findBone(const std::string& name) const;
};

// What a bone does in a moment of a movement.
struct Motion {
    Vector turn;  // degrees
    Vector shift;
};
using Pose = std::map<std::string, Motion>;

// A movement: poses at moments from 0 to 1.
struct Movement {
    bool isLoop = false;
    std::vector<std::pair<float, Pose>> keys;

    Pose at(float moment) const;
    // Goes there and back the same way.
    bool isSwing() const { return isLoop && keys.size() == 2 && keys[0].first == 0 && keys[1].first == 0.5f; }
};

using Colors = std::map<std::string, Surface>;

std::vector<Place> placeBones(const Model& model, const Pose& pose);

// The model as it stands in a pose. Colours are looked up in `own` first. Throws std::runtime_error when one is
// missing.
Solids build(const Model& model, const Pose& pose, const Colors& own, const Colors& shared);

}  // namespace figures
