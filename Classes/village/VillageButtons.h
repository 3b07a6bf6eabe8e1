#pragma once

#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class CountBubble;
class RVKControlButton;

// The round buttons at the village's edges. Each opens a screen over the village; which one, and when the button is
// there, is listed in VillageButtons.cpp.
class VillageButtons : public Node {
public:
    static VillageButtons* create() { return make<VillageButtons>(); }
    bool init() override;

    // What is there to be opened now, and what is new in it.
    void refresh();

private:
    struct Row;
    struct Entry {
        const Row* row;
        RVKControlButton* button;
        CountBubble* news;
    };
    static const Row ROWS[];

    void add(const Row& row);
    void addToColumn(RVKControlButton* button, const char* caption, Vec2 place);

    std::vector<Entry> _entries;
};

}  // namespace game
