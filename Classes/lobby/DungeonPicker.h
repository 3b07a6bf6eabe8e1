#pragma once

#include <functional>

#include "engine/scene/Node.h"
#include "lobby/DungeonChoice.h"

namespace game {

class RVKControlButton;

struct DungeonPickerOptions {
    int channelNo = 0;
    DungeonChoice choice = {};
    bool isFixed = false;  // the player can't choose another one
    std::function<void(const DungeonChoice& choice)> onChoose = {};
};

// The picture of the dungeon where the player is about to go. A touch opens the choice of another one, over the popup
// that carries the picture.
class DungeonPicker : public Node {
public:
    static constexpr Size SIZE{133, 81};

    static DungeonPicker* create(DungeonPickerOptions options);

    bool init(DungeonPickerOptions options);

    const DungeonChoice& getChoice() const { return _options.choice; }

private:
    void refresh();
    void openChoice();

    DungeonPickerOptions _options;
    RVKControlButton* _button = nullptr;
    Node* _picture = nullptr;
};

}  // namespace game
