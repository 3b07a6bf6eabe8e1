#pragma once

#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

// The signs on the village's island that stay readable, however near it is shown.
class MapPlates : public Node {
public:
    static MapPlates* create() { return make<MapPlates>(); }

    // A building's name, under its place.
    void addName(const std::string& name, Vec2 place);
    // Shows the sign of a hot time; without a title it has no words.
    void showHotTime(const std::string& title);
    void hideHotTime();

    // Fits the signs to the zoom at which the map is shown now.
    void setPlateScale(float scale);

private:
    struct Name {
        Node* plate;
        Vec2 place;
    };

    void keepNamesApart();

    std::vector<Name> _names;  // the nearest first
    Node* _hotTime = nullptr;
    float _plateScale = 1;
};

}  // namespace game
