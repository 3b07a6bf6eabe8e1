/*
 * Turns a model and a moment of a movement into solids that stand in place. A movement blends its
 * two nearest keys into a pose, the pose bends the bones, and each part follows its bone and takes
 * its colour by name. Keys must be in order of time, and parents must come before their children.
 */
#include "Model.h"

#include <stdexcept>

namespace figures {
namespace {

const Surface& findColor(const std::string& name, const Colors& own, const Colors& shared) {
    for (const Colors* colors : {&own, &shared}) {
        if (const auto found = colors->find(name); found != colors->end()) return found->second;
    }
    throw std::runtime_error("there is no colour " + name);
}

}  // namespace

int Model::findBone(const std::string& name) const {
    for (size_t i = 0; i < bones.size(); ++i) {
        if (bones[i].name == name) return static_cast<int>(i);
    }
    return -1;
}

Pose Movement::at(float moment) const {
    if (keys.empty()) return {};
    size_t next = 0;
    while (next < keys.size() && keys[next].first <= moment) ++next;
    if (!isLoop && (next == 0 || next == keys.size())) return next == 0 ? keys.front().second : keys.back().second;

    // A loop runs on from the last key to the first. With keys at 0 and 0.5, moment 0.75 lies 0.25
    // into a span of 0 - 0.5 + 1 = 0.5, so the share is a half.
    const auto& [fromTime, from] = keys[next == 0 ? keys.size() - 1 : next - 1];
    const auto& [toTime, to] = keys[next == keys.size() ? 0 : next];
    const float span = toTime > fromTime ? toTime - fromTime : toTime - fromTime + 1;
    float share = (moment >= fromTime ? moment - fromTime : moment - fromTime + 1) / span;
    // Eases in and out at each key: a share of 0.25 becomes 0.156.
    share = share * share * (3 - 2 * share);

    Pose pose;
    // A bone that only one of the two poses names fades from or to its rest.
    for (const auto& [bone, motion] : from) pose[bone] = {motion.turn * (1 - share), motion.shift * (1 - share)};
    for (const auto& [bone, motion] : to) {
        Motion& sum = pose[bone];
        sum = {sum.turn + motion.turn * share, sum.shift + motion.shift * share};
    }
    return pose;
}

std::vector<Place> placeBones(const Model& model, const Pose& pose) {
    std::vector<Place> places;
    for (const Bone& bone : model.bones) {
        Place place = bone.rest;
        if (const auto found = pose.find(bone.name); found != pose.end()) {
            place.at = place.at + found->second.shift;
            place.turn = place.turn * turnBy(found->second.turn);
        }
        // The parent's place is final by now, because it stands earlier in the list.
        places.push_back(bone.parent < 0 ? place : places[static_cast<size_t>(bone.parent)] * place);
    }
    return places;
}

Solids build(const Model& model, const Pose& pose, const Colors& own, const Colors& shared) {
    const std::vector<Place> places = placeBones(model, pose);
    Solids solids;
    for (const Part& part : model.parts) {
        Solid& solid = solids.emplace_back(part.solid);
        if (part.bone >= 0) solid.place = places[static_cast<size_t>(part.bone)] * solid.place;
        // A solid that cuts has no surface, and its colour word need not exist.
        if (!solid.cuts) solid.surface = findColor(part.color, own, shared);
    }
    return solids;
}

}  // namespace figures
