#pragma once

#include <vector>

#include "core/Screen.h"

namespace engine {
class EditBox;
}

namespace game {

// Plays the battle effect of the typed number on units of every size, for ever. Its height can be tried out too.
class AniTestLayer : public Screen {
public:
    static AniTestLayer* create() { return make<AniTestLayer>(); }

    void onEnter() override;
    void showEffect(int no);

private:
    struct Unit {
        int size;
        Node* figure;
    };
    void addUnit(int size, Vec2 position);

    std::vector<Unit> _units;
    EditBox* _number = nullptr;
    EditBox* _height = nullptr;
};

}  // namespace game
