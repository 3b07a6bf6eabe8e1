#pragma once

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "lib/JsonView.h"
#include "model/Item.h"

namespace game {

// The next level that is worth something, and what it brings. A touch shows the reward or, once the level is reached,
// hands it over.
class QuestLine : public Node {
public:
    // Makes the line, the first row of which has room for that width.
    static QuestLine* create(float width) { return make<QuestLine>(width); }
    bool init(float width);

    // Shows the reply to `getQuestInfo`; a level below 0 ends the line.
    void show(const JsonView& quest);
    // Congratulates on the reward that has just been received, and shows what comes next.
    void receive(const JsonView& next);
    // Shows the quest for the level that the character has now.
    void refresh();

private:
    void onClick();

    float _width = 0;
    int _level = -1;
    RefPtr<Item> _reward;
    Node* _lines = nullptr;
};

}  // namespace game
