/*
 * Answers how far a point is from the nearest surface of many solids, and which solid and colour
 * are found there. Each solid is kept with a ball around it, so that queries can skip distant ones
 * and smaller scenes can be cut out for one line or ray. Solids of a group must stand next to each
 * other, because they are folded in order into one body. Scenes only point at the solids, so the
 * list must outlive them and their cut-outs.
 */
#include "Scene.h"

#include <map>

namespace figures {
namespace {

// With `soft` 0.4 and both distances 0.1, the overlap is 0.4 and the result 0.1 - 0.16 / 1.6 = 0:
// the surface bulges where they meet. An empty group has no overlap, so `soft` may be 0 there.
void join(Touch& group, const Solid& solid, float distance) {
    const float overlap = group.solid ? solid.soft - std::abs(group.distance - distance) : 0;
    if (solid.cuts) {
        group.distance = std::max(group.distance, -distance);
    } else if (overlap > 0) {
        // Where two bodies melt together, their colours do so too.
        const float share = 0.5f + 0.5f * (group.distance - distance) / solid.soft;
        group.color = mix(group.color, solid.surface.color, std::clamp(2 * share - 0.5f, 0.0f, 1.0f));
        if (share >= 0.5f) group.solid = &solid;
        group.distance = std::min(group.distance, distance) - overlap * overlap / (4 * solid.soft);
    } else if (distance < group.distance) {
        group = {distance, &solid, solid.surface.color};
    }
}

}  // namespace

Scene::Scene(const Solids& solids) {
    std::map<int, float> melt;
    // A later solid can bulge an earlier one, so each member carries the largest `soft` of its
    // group.
    for (const Solid& solid : solids) melt[solid.group] = std::max(melt[solid.group], solid.soft);
    for (const Solid& solid : solids) add({&solid, solid.getMiddle(), solid.getReach(), melt[solid.group]});
}

void Scene::add(const Member& member) {
    _members.push_back(member);
    _front = std::max(_front, member.middle.z + member.reach);
    _back = std::min(_back, member.middle.z - member.reach);
}

Scene Scene::around(Vector point, float radius) const {
    Scene scene;
    scene._members.reserve(_members.size());
    for (const Member& member : _members) {
        const float x = member.middle.x - point.x, y = member.middle.y - point.y;
        const float reach = member.reach + member.melt + radius;
        if (x * x + y * y <= reach * reach) scene.add(member);
    }
    return scene;
}

Scene Scene::along(Vector point, Vector direction, float radius) const {
    Scene scene;
    for (const Member& member : _members) {
        const Vector way = member.middle - point;
        const float ahead = dot(way, direction);
        const float reach = member.reach + member.melt + radius;
        // The difference is the squared distance from the ray's line, provided that the direction
        // has length 1.
        if (ahead > -reach && dot(way, way) - ahead * ahead <= reach * reach) scene.add(member);
    }
    return scene;
}

Touch Scene::touch(Vector point) const {
    Touch nearest, group;
    int number = -1;
    for (const Member& member : _members) {
        const Solid& solid = *member.solid;
        if (solid.group != number) {
            if (group.distance < nearest.distance) nearest = group;
            group = {};
            number = solid.group;
        }
        if (!solid.cuts) {
            const Vector way = point - member.middle;
            // Beyond this limit a solid can neither come nearest nor melt in. A negative limit is
            // caught first, because squaring would hide its sign.
            const float limit = std::min(group.distance, nearest.distance) + solid.soft + member.reach;
            if (limit < 0 || dot(way, way) > limit * limit) continue;
        }
        join(group, solid, solid.distance(point));
    }
    return group.distance < nearest.distance ? group : nearest;
}

}  // namespace figures
