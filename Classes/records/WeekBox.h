#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "lib/JsonView.h"

namespace game {

class RVKControlButton;

// The week that a ranking is about, between arrows that lead to the weeks before and after it.
class WeekBox : public Node {
public:
    static constexpr Size SIZE{275, 48};

    // Puts the box on top of a page's frame. `turn` gets 1 for an older week and -1 for a newer one.
    static WeekBox* addTo(Node* frame, std::function<void(int weeks)> turn);
    bool init(std::function<void(int weeks)> turn);

    // The lines stand beside the picture, before a button to the rewards.
    void show(Node* picture, const std::vector<Node*>& lines, const JsonView& reward);
    // Off while the answer to a turn is under way.
    void setArrowsEnabled(bool enabled);

private:
    Node* _content = nullptr;
    std::vector<RVKControlButton*> _arrows;
};

}  // namespace game
