#pragma once

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace engine {
class Sprite;
}

namespace game {

// What the village's island floats in: a sea of clouds, with some drifting below the island and some above it.
class MapSky : public Node {
public:
    static MapSky* create() { return make<MapSky>(); }
    bool init() override;

    // The clouds between the island and the player; the map adds them in front.
    Node* getFront() const { return _front; }
    // The way of the island from the middle of the view, and how many times larger than at its smallest it is shown.
    void follow(Vec2 way, float nearness);

private:
    void addCloud(int picture, bool isFirst);

    Sprite* _sea = nullptr;
    RefPtr<Node> _front;
    int _frontOpacity = 0;
};

}  // namespace game
